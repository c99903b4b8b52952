// Signing in on the desktop: the provider's page opens in the user's browser, which comes back to the
// loopback server. Both calls last until it does, five minutes at most; they answer what it brought, or an
// "error".
#pragma once

#include <string>

#include "OrvikCode/tessaly/signin/fields.h"

namespace tessaly {

Fields start_google_login_desktop(const std::string& client_id);
Fields start_apple_login_desktop(const std::string& platform = "desktop");

}  // namespace tessaly
