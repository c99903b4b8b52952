// What a round at an online table brings the local user.
#pragma once

#include "OrvikCode/tessaly/records/experience.h"

namespace tessaly {

// Adds the round to the records, shows them and sends them to the server, on a thread of its own. With
// `ask_server` the total comes from the user's profile.
void on_round_results(const RoundResult& result, bool ask_server);

// Every round counts once. The server tells its result soon after the end; if that is lost, what this table
// has seen of the round counts instead.
void take_result(const RoundResult& result, bool ask_server);
void expect_result(std::optional<bool> host_wins = {});
void next_result_counts();

}  // namespace tessaly
