// What the local player chooses at an online table, step by step. Each choice is sent once.
#pragma once

#include <string>

#include "OrvikCode/tessaly/online/bottom_choice.h"
#include "OrvikCode/tessaly/table/human_player.h"

namespace tessaly {

// UI thread only.
void on_play_cards();
void on_assign_bottom(const CallingCards& calling_card_counts);

// Lights the buttons of the counter-calls that are open to the player, for half a minute, and soon asks
// whether to pass. `words` are the server's. Any thread.
void offer_anti_calls(HumanPlayer& seat, const std::vector<Suit>& calls, const std::string& words);

}  // namespace tessaly
