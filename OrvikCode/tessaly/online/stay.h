// One stay at an online table lasts from taking the seat to losing it.
#pragma once

#include <functional>
#include <string>

#include "OrvikCode/tessaly/online/seats.h"

namespace tessaly {

// Whether the user sits at an online table, and sees it.
bool is_at_table();

// Work on the UI thread that concerns this stay alone: after it, nothing happens.
void post_for_stay(const char* name, std::function<void()> work, double delay = 0);
void post_face(const Face& face);

// Set while the table is silent, until it is told again who sits there.
inline bool may_have_left_unseen = false;

// Begins a stay. Its events wait until let_events_come(), when the table is on show.
void begin_stay();
void let_events_come();
// On a channel's thread: waits for that. Answers whether the stay is still the same one.
bool wait_for_table();

// The user's seat is gone: so are the round, and everybody else's seat.
void end_stay();

// Back to the table at home. UI thread only.
void show_single_player_table();

// The table is gone, or the seat there: the user is told at home. Any thread.
void lose_seat(const std::string& news);

}  // namespace tessaly
