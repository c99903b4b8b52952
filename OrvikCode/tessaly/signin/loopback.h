// The small web server on this machine to which the browser brings the outcome of a desktop sign-in.
#pragma once

#include <pybind11/pybind11.h>

#include <functional>
#include <optional>
#include <string>

#include "OrvikCode/tessaly/signin/fields.h"
#include "kit/language.h"

namespace tessaly {

namespace py = pybind11;

// The one desktop sign-in that may be under way. The outcome stays until the next one begins.
namespace loopback {

inline std::string mode = "code";  // or "tokens": see read_callback
inline MaybeText state_expected;
inline MaybeText auth_code, auth_error;
inline std::optional<Fields> result;

// Answers false while another one is under way, and then changes nothing.
bool begin_flow(const std::string& mode, const std::string& state);
void end_flow();

}  // namespace loopback

// The handler of the server's requests; it shows the state above as its class attributes.
const py::object& OAuth_Callback_Local_Handler();

// A desktop sign-in: what it expects back, and where it sends the browser.
struct BrowserSignIn {
    const char* name;  // in the log
    const char* mode;
    kit::Text no_answer;  // said when nothing comes back in time
    std::function<std::string(const std::string& redirect_uri, const std::string& state)> page;
};

// Opens the page and waits, five minutes at most. Answers what came back, or an "error".
Fields sign_in_in_browser(const BrowserSignIn& sign_in);

}  // namespace tessaly
