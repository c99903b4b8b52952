// How far the round at the online table has come, and what depends on it. Any thread.
//
// The server repeats nothing that was lost in an outage. So every event first tells how far the round is by
// then: what it has left behind ends, and where it has fallen back it is a new one.
#pragma once

namespace tessaly {

enum class Phase { deal, bottom, anti_calls, tricks, over };

// The channels know nothing of each other: only what the same one has told before is surely older.
enum class Teller { table, user };

void round_is_at(Phase phase, Teller teller);
// A new one, of which nothing before this phase was told.
void begin_round(Phase phase);
bool is_round_running();
bool is_dealing();
bool is_round_in_tricks();  // or was

// A round runs, wherever it is.
void round_begins();

// However it ended: nothing waits for the player any more, the user may leave, the host may start again.
void round_is_over();

// The channel was connected; events may have been lost before.
void is_heard_again(Teller teller);
// Who sits there was told: if a round runs, an outage notwithstanding, that is told right behind it.
void look_for_round();
// That was told; but the round may be as good as over, and its end is not told twice.
void round_still_runs();

// Only the table's manager may start a round, one at a time, and mute players; nobody leaves while cards are
// dealt, unless the table can't be reached.
void show_table_buttons();

}  // namespace tessaly
