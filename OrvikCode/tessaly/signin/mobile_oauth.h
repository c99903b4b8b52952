// Signing in through the browser of a phone, which comes back to the application by a link of its own.
#pragma once

#include <pybind11/pybind11.h>

#include <optional>
#include <string>

#include "OrvikCode/tessaly/signin/redirect.h"

namespace tessaly {

namespace py = pybind11;

// "android" or "ios", in small letters; nothing for any other platform.
MaybeText phone(const std::string& platform);

class MobileOAuth {
  public:
    explicit MobileOAuth(std::string backend_base);

    // They open the browser and return at once: {"ok": True}, or {"error": ...} on no phone.
    py::dict start_google_login_mobile(const std::string& platform, const std::string& client_id);
    py::dict start_apple_login_mobile(const std::string& platform);

    // What the link says: a result for the server or an "error", with the "provider" that it belongs to.
    Fields handle_redirect_url(const py::object& url);

    // Lets go of the pending sign-in when the reading ended it.
    Fields take(PhoneReading reading);

    std::string backend_base;        // no "/" at its end
    std::optional<Fields> pending;   // the sign-in that waits for its link
    bool oauth_in_progress = false;  // a link may have arrived while the application slept
};

}  // namespace tessaly
