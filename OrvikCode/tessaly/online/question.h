// What the server asks of the local player, one step of the round at a time: what begins another, or makes it
// needless, ends the one before. An answer counts for its own step alone. One that waits for the connection
// goes out when it stands again, and is dropped when the step is over by then.
//
// Which buttons the player has, and what can be done with the hand, follows from the open question alone.
#pragma once

#include <pybind11/pybind11.h>

#include <functional>
#include <optional>
#include <string>

#include "OrvikCode/tessaly/table/human_player.h"

namespace tessaly {

enum class Step { none, call, anti_call, bottom, play };

// From now on this is asked, in the server's `words`. Any thread.
void ask(Step step, const std::string& words = "");
// Whether the server only repeats what the player is about to answer or has answered. On a channel's thread.
bool is_asked_already(const std::string& words);
// It repeats the open question to a client that comes back, and no other.
void expect_repetition();

// The server has gone on from this step, or from any: it ends, if it is the one in progress. Any thread.
void end_step(Step step);
void end_step();
// The same without a word of the server, which may ask again.
void forget_question();
bool is_waiting_for(Step step);

// Asks, and runs `begin` on the UI thread unless something ends the step before. Any thread.
void post_step(Step step, const std::string& words, std::function<void()> begin);
// Work on the UI thread that concerns this step alone.
void post_for_step(const char* name, std::function<void()> work, double delay = 0);

// Looks ten times a second whether the player has chosen, until the step is over or the seat is given up;
// then runs `answer`. UI thread only.
void wait_for_player(Step step, std::function<bool(HumanPlayer&)> has_chosen,
                     std::function<void(HumanPlayer&)> answer);

// Draws the buttons anew: those that answer the open question. While there is one, the player's seat is lit.
// Any thread.
void show_answer_buttons();

// Makes this the table's channel that the answers go to.
void answer_over(const pybind11::object& channel);
// The channel was lost: nobody tells any more that the step is over.
void table_falls_silent();

// Tells of the others, on the status line; what the player is asked stays there until it is answered. Any
// thread.
void show_news(const std::string& text);
// What comes after a choice: this text, else what was told meanwhile. UI thread only.
void show_after_choice(const std::string& text = "");
// Lights the seat of this player, unless the local one is asked. Any thread.
void show_whose_turn(std::optional<int> player);

}  // namespace tessaly
