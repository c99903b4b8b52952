// The configuration table of the game, and the limits taken from it.
#pragma once

#include <pybind11/pybind11.h>

#include <initializer_list>
#include <string>

#include "kit/kept.h"

namespace tessaly {

namespace py = pybind11;

// A map of sections: "game", "network", "ui", "ad", "video". The server's copy takes the built-in one's
// place; an entry that it lacks, or that is unusable, keeps its former value.
inline py::object& game_params = kit::kept();

// A number or text of the table: game_number("ui", "num_leaderboard_entries").
int game_number(const char* section, const char* key);
// The same for an entry of any kind. What the table lacks is taken from the built-in one.
py::object game_entry(std::initializer_list<const char*> path);
std::string ad_unit(const std::string& kind);  // `int_id_str` or `rwd_id_str`, for this platform
// `which` is "demo_1" to "demo_4" or "more".
std::string video_link(const char* which, const std::string& in_language);

void set_game_parameters(py::object apiclient);

inline int NUM_TRICKS_TO_SHOW = 0;
inline int num_tricks_chosen = 0;
inline int EXP_BONUS = 0;
inline int MAX_LOAD_COUNT = 1;
inline int EXP_ADDITIONAL_MAX = 1000;
inline int BASE_LEVEL_EXP = 200;
inline int REGISTER_REMINDER_ROUNDS = 4;
inline int MAX_SKIPPED_REWARDED_AD = 3;

inline int register_reminder_count = 0;
inline int skipped_rewarded_ad = 0;

// Experience from a watched advertisement, added to the next finished round.
inline int AD_BONUS_EXP = 0;
inline const std::string int_id_str = "int_id_real";
inline const std::string rwd_id_str = "rwd_id_real";

// The advertising bridge; none on desktop systems.
inline py::object& AdMob = kit::kept();

// The callable that the clock repeats while a rewarded advertisement is on screen.
inline py::object& check_ad_reward = kit::kept();

}  // namespace tessaly
