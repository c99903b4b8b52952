// What the address tells with which a provider sends the user back to the application.
#pragma once

#include <map>
#include <optional>
#include <string>

#include "OrvikCode/tessaly/signin/fields.h"
#include "kit/language.h"

namespace tessaly {

struct Redirect {
    std::string scheme, path;
    std::map<std::string, std::string> query;  // of a repeated name the first value; no empty ones

    MaybeText get(const std::string& name) const {
        const auto found = query.find(name);
        return found == query.end() ? std::nullopt : MaybeText(found->second);
    }
};

// What came back to the desktop, and what the browser then shows.
struct CallbackReading {
    Fields found;       // empty when the sign-in failed
    std::string error;  // its reason
    int status = 200;
    kit::Text page{};
};

// `mode` is "code" for a provider's authorization code, "tokens" for what the game's own web server hands on.
CallbackReading read_callback(const std::string& mode, const MaybeText& expected_state,
                              const Redirect& redirect);

// What came back to a phone.
struct PhoneReading {
    Fields result;
    bool is_over = false;  // the pending sign-in takes no further redirect
};

// `pending` is the sign-in that waits for its redirect, if one does.
PhoneReading read_phone_redirect(const std::optional<Fields>& pending, const Redirect& redirect);
PhoneReading read_google_redirect(const std::optional<Fields>& pending, const Redirect& redirect);
PhoneReading read_apple_redirect(const std::optional<Fields>& pending, const Redirect& redirect);

}  // namespace tessaly
