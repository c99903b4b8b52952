// What the status line of an online table says, where it takes more than one sentence to choose from.
#pragma once

#include <string>

namespace tessaly {

// `suit` is the suit's name; only a host who is the local player reads it.
std::string host_text(bool is_local, bool is_assigned, const std::string& nickname, const std::string& suit);

// `reason` is the server's.
std::string round_end_text(const std::string& reason);

// Somebody has joined or left; empty for any other `action`.
std::string seat_update_text(const std::string& nickname, const std::string& action, bool makes_user_manager);

}  // namespace tessaly
