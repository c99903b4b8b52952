// Whether the local player may play the selected cards.
#pragma once

#include <optional>

#include "OrvikCode/rulecraft/trick.h"

namespace tessaly {

// Numbered as the messages that explain them.
enum class Refusal {
    none = 0,
    nothing_selected = 1,
    mixed_suits = 2,
    wrong_count = 3,
    breaks_pattern = 4,  // a pair or tractor that has to be played is not
    breaks_suit = 5,     // a card of the led suit that has to be played is not
};

struct PlayVerdict {
    Refusal refusal = Refusal::none;
    // For a flush lead: whether another hand can beat a part of it, which must then be played alone.
    std::optional<rulecraft::FlushVerdict> flush = std::nullopt;
};

// `trick` is what has been played so far, `hands` the four hands by player number: only a flush lead is
// compared with them.
PlayVerdict check_play(int player, rulecraft::CardSpan hand, rulecraft::CardSpan selected,
                       const rulecraft::Trick& trick, std::span<const rulecraft::Cards> hands,
                       const rulecraft::Trump& trump);

// The same while any of these may be trump: refuses what none of them allows, and holds a flush lead to the
// part that can be beaten under one of them.
PlayVerdict check_play(int player, rulecraft::CardSpan hand, rulecraft::CardSpan selected,
                       const rulecraft::Trick& trick, std::span<const rulecraft::Cards> hands,
                       std::span<const rulecraft::Trump> trumps);

}  // namespace tessaly
