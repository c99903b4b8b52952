// What the online table waits for from the local player. There is one wait at a time: what begins another, or
// makes it needless, ends the one before, which then sends nothing any more.
#pragma once

#include <functional>

#include "OrvikCode/tessaly/online/bottom_choice.h"

namespace tessaly {

enum class Step { none, anti_call, bottom, play };

// Ends the wait for this, if it is the one in progress; answers whether it was. Any thread.
bool end_step(Step step);
void end_any_step();
bool is_waiting_for(Step step);

// From now on this is waited for; `begin` runs on the UI thread unless something ends the wait before. Any
// thread.
void post_step(Step step, std::function<void()> begin, double delay);

// UI thread: each lets the player choose, and sends the choice once.
void on_play_cards();
void on_assign_bottom(const CallingCards& calling_card_counts);

// Lights the buttons of the counter-calls that are open to the player, and soon asks whether to pass. Any
// thread.
void offer_anti_calls(const std::vector<Suit>& calls);

}  // namespace tessaly
