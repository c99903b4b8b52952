// The buttons that begin, save and load a game. UI thread only.
#pragma once

#include <pybind11/pybind11.h>

namespace tessaly {

void start_new_game();

// Has the server deal at the table where the user sits.
void start_new_game_multiplayer();

void save_game_state_local();

// Checks whether there is something to load and whether the player may; only then ends the running round.
void load_game();
void start_load_game(const pybind11::dict& saved_state);

// Asks how many of the finished tricks the player wants to see again, and shows them.
void show_trick_history();

}  // namespace tessaly
