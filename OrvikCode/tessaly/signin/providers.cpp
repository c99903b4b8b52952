/*
 * Picks the sign-in flow by platform. Phone flows belong to Python objects, and what they answer
 * goes straight back to the caller. The desktop flow runs to its end on the calling thread, hands
 * its fields to login_with and returns none.
 */
#include "OrvikCode/tessaly/signin/providers.h"

#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/signin/desktop.h"
#include "OrvikCode/tessaly/signin/exchange.h"
#include "OrvikCode/tessaly/signin/ios_apple.h"
#include "kit/log.h"

namespace tessaly {

using namespace pybind11::literals;

py::object start_google_login(const std::string& platform, const std::string& client_id) {
    // Any name but "desktop" goes to the phone flow, which answers "unsupported_platform" for one
    // it does not know.
    if (platform != "desktop")
        return mobile_oauth.attr("start_google_login_mobile")("platform"_a = platform,
                                                              "client_id"_a = client_id);
    kit::guarded("Signing in with Google",
                 [&] { login_with("google", platform, py::cast(start_google_login_desktop(client_id))); });
    return py::none();
}

py::object start_apple_login(const std::string& platform) {
    if (platform == "android") return mobile_oauth.attr("start_apple_login_mobile")("platform"_a = platform);
    if (platform == "ios") {
        return apple_oauth.attr("start_apple_login_ios")(py::cpp_function(&on_apple_login_result));
    }
    // Unlike the Google call, an unknown platform ends here with none instead of an error dict.
    if (platform != "desktop") {
        kit::log_info("[Apple Sign In] invalide platform: " + platform);
        return py::none();
    }
    kit::log_info("start apple login desktop");
    kit::guarded("Signing in with Apple", [&] {
        const Fields result = start_apple_login_desktop(platform);
        kit::log_info("start apple login desktop: got a result");
        login_with("apple", platform, py::cast(result));
    });
    return py::none();
}

}  // namespace tessaly
