// The bottom as the server is told about it.
#pragma once

#include "OrvikCode/rulecraft/seat.h"

namespace tessaly {

using rulecraft::CallingCards;
using rulecraft::Card;
using rulecraft::Cards;
using rulecraft::Suit;

struct BottomChoice {
    Cards cards;
    bool is_baguo = false;             // a host with both called cards has buried one, to play alone
    CallingCards calling_card_counts;  // that can still be shown
};

// `holds_both`: the player took up the bottom with both called cards in the hand.
BottomChoice choose_bottom(Cards cards, Card called_card, bool holds_both, CallingCards counts);

}  // namespace tessaly
