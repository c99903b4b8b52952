// Whether a round is under way at the online table, and what depends on it. Any thread.
#pragma once

namespace tessaly {

void round_begins();

// However it ended: nothing waits for the player any more, the user may leave, the host may start again.
void round_is_over();

// The same for a table that is no longer on show.
void forget_round();

// Only the table's manager may start a round, one at a time, and mute players.
void show_manager_buttons();

}  // namespace tessaly
