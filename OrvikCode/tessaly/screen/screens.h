#pragma once

#include "OrvikCode/tessaly/screen/table_widgets.h"

namespace tessaly {

// What each of the two tables has of its own, and where it stands.
void furnish_single_player_table(const Table& table);
void furnish_multi_player_table(const Table& table);

}  // namespace tessaly
