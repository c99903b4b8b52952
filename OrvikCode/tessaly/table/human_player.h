// The local player's seat: the choices made at the table, on their way to the round.
#pragma once

#include <pybind11/pybind11.h>

#include <string>
#include <vector>

#include "OrvikCode/rulecraft/seat.h"
#include "kit/event_flag.h"

namespace tessaly {

namespace py = pybind11;

// Python knows it by std::shared_ptr. Whoever hands a choice over writes the choice first and sets the flag
// that the round waits for last.
struct HumanPlayer : rulecraft::Seat {
    using Seat::Seat;

    std::string nickname;

    // The cards raised in the hand fan, in the order in which they were tapped: card widgets, each with its
    // card as `card`.
    std::vector<py::object> selected_cards;

    bool has_anti_called = false;  // at an online table: has answered the offer
    bool skip_anti_call = false;
    bool is_anti_call_over = false;                     // set, a counter-call comes too late, or too early
    std::vector<rulecraft::Suit> anti_suits;            // what the server last offered for a counter-call
    rulecraft::Suit last_call = rulecraft::Suit::none;  // at an online table: sent in this round

    // Clear while the game waits for cards from the hand, to play or to lay into the bottom. Set, the hand is
    // locked: taps and the Play button change nothing.
    kit::EventFlag ready_to_play;
    kit::EventFlag ready_to_assign_bottom;
    kit::EventFlag ready_to_show_trick_history;

    py::object player_records = py::none();

    // What the game waits for: cards from the hand; these to be the bottom; an answer to the offer of a
    // counter-call. A choice counts only while its question is open.
    bool is_asked() const { return !ready_to_play.is_set(); }
    bool is_asked_for_bottom() const { return !ready_to_assign_bottom.is_set(); }
    bool may_anti_call() const { return !is_anti_call_over && !has_anti_called && !skip_anti_call; }
    void ask_nothing();

    // The selected cards, in the order of selection.
    rulecraft::Cards selection() const;
};

}  // namespace tessaly
