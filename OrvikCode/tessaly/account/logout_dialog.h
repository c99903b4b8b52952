#pragma once

namespace tessaly {

// Asks a signed-in user whether to sign out.
void open_logout_dialog();

}  // namespace tessaly
