#pragma once

namespace tessaly {

// The login dialog; the question whether to sign out when the user is signed in. UI thread only.
void open_login_popup();

}  // namespace tessaly
