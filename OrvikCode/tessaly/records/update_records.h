// Turns a finished round into the local user's records.
#pragma once

#include "OrvikCode/tessaly/records/experience.h"

namespace tessaly {

LevelRules level_rules();  // in force

// Adds the round to `player_records`, says on the status line what it brought, and keeps the records on this
// device. With `ask_server` the records and the total come from the signed-in user's profile, when there is
// one. May wait for the server.
Award update_player_records(RoundResult result, bool ask_server);

}  // namespace tessaly
