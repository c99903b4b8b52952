// What the round at an online table rests on, shown as soon as it is known: from the event that tells it, or
// from whatever shows it later, if that event was lost.
#pragma once

#include <vector>

#include "OrvikCode/rulecraft/cards.h"

namespace tessaly {

void host_is(int player);
void suit_is_called(rulecraft::Suit suit);

void trump_is(rulecraft::Suit suit);
// Tricks are played: the last counter-call is trump, else the called suit.
void settle_trump();
// What else may be trump at the local player's turn, for want of news. Mostly nothing.
std::vector<rulecraft::Suit> other_trumps();

// Who plays with the host, or that nobody does. Only for when everybody may know.
void defense_is(const std::vector<int>& defense);
// The same, if that may have been missed and the hands of the local player's turn show that the called card
// has been played.
void look_for_defense();

// The attackers' points, now that it is known who they are.
void show_total(int total);

}  // namespace tessaly
