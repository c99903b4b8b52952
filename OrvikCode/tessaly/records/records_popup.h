// What a round brought, shown at its end: won or lost, level, title and statistics. UI thread only.
//
// The widgets that show the values belong to the table; the popup borrows them while it is open.
#pragma once

#include <string>

#include "OrvikCode/tessaly/records/experience.h"

namespace tessaly {

// The picture of a title.
std::string title_belt_file(int title_level);

void open_records_popup(bool is_in_winning_team = false, const std::string& language = "ENG");

// Brings the values up to date, whether or not a popup is open.
void update_records_popup(bool is_level_up, bool is_title_level_up);

// The animations and the sound of a new level or title. Any thread.
void celebrate(const Award& award, bool is_in_winning_team);

}  // namespace tessaly
