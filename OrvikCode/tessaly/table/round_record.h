// The state of the round in progress as a whole: put back for a new game, saved, and restored.
#pragma once

#include <pybind11/pybind11.h>

namespace tessaly {

// Puts everything back to what it is before any round; what belongs to the last one does nothing any more.
void reset_round();

// The same, and ends the round that runs: `shutdown_flag` is held set for a second.
void clear_game_state();

// The entries of a saved game, but for its "game_state_id". Later changes of the round leave the map alone.
pybind11::dict round_record();

// Whether the round in the map can be played on.
bool is_playable_record(const pybind11::dict& saved);

// Takes the round over from a saved game; what is missing or unreadable is as before any round.
void restore_round(const pybind11::dict& saved);

}  // namespace tessaly
