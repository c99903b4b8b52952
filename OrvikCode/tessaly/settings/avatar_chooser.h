#pragma once

#include <functional>

namespace tessaly {

// Lets the user give a player, by number, one of the application's avatars. `on_close` runs however it ends.
void open_avatar_chooser(int player, std::function<void()> on_close);

}  // namespace tessaly
