// The rules write into the application's log.
#pragma once

namespace kit {

// Lets them, at the level that the log has now.
void log_rules();

}  // namespace kit
