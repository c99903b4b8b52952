// The local player's seat in a single-player round.
#pragma once

#include "OrvikCode/tessaly/table/human_player.h"

namespace tessaly {

// What the computer plays in a seat; the UI thread goes on while it thinks.
rulecraft::Cards computer_play(const rulecraft::Seat& seat, const rulecraft::Trick& trick);

// What the player has chosen with the Play button, or is held to after a flush lead that can be beaten.
rulecraft::Cards player_choice(HumanPlayer& seat);

// On the round's worker: waits for the cards that the local player plays into the trick. With auto-play on,
// or after about a minute, a computer player chooses them. The hand keeps them. Empty when the round is
// stopped. `is_multi` leaves the auto-play button alone.
rulecraft::Cards play(const std::shared_ptr<HumanPlayer>& seat, const rulecraft::Trick& trick,
                      bool is_multi = false);

// The Auto button of the table.
void auto_play_toggle(const py::object& button);

// Shows the newest finished tricks, as many as the player asked for, and the one in progress again.
// Answers whether the caller may go on.
[[nodiscard]] bool replay_as_requested(const rulecraft::Trick& in_progress);

}  // namespace tessaly
