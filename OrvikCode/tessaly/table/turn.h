#pragma once

#include <optional>

namespace tessaly {

// Lights the seat whose turn it is; none when it is nobody's.
void light_seat(std::optional<int> player);  // UI thread only
void show_turn(std::optional<int> player);   // from a round's worker

}  // namespace tessaly
