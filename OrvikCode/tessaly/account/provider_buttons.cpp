// The login dialog's way to Google and Apple.
#include "OrvikCode/tessaly/account/login_actions.h"
#include "OrvikCode/tessaly/common/dialogs.h"
#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/signin/mobile_oauth.h"
#include "OrvikCode/tessaly/signin/providers.h"
#include "kit/kivy.h"
#include "kit/log.h"
#include "kit/ui_thread.h"

namespace tessaly {

using namespace pybind11::literals;

const Provider google = {
    .waiting = {"正在使用谷歌登录，请稍候...", "Signing in with Google, please wait..."},
    .no_client_id = {"无法获取Google登录信息", "Failed to get Google login info"},
    .starting = {"", ""},
    .client_id = "get_google_client_id",
    .log_line = "Starting Google OAuth2 login for platform: ",
    .start = [](const std::string& platform,
                const std::string& client_id) { start_google_login(platform, client_id); },
};

// Apple's start takes no client id, yet log_in_with still asks for one and gives up when none
// comes.
const Provider apple = {
    .waiting = {"正在使用Apple登录，请稍候...", "Signing in with Apple, please wait..."},
    .no_client_id = {"无法获取Apple登录信息，请稍后再试。",
                     "Failed to get Apple login info, please try again later."},
    .starting = {"正在获取Apple登录信息...", "Obtaining client id for Apple sign in..."},
    .client_id = "get_apple_client_id",
    .log_line = "Starting Apple login for platform: ",
    .start = [](const std::string& platform, const std::string&) { start_apple_login(platform); },
};

void log_in_with(const Provider& provider, const py::object& dialog) {
    status_line(tr(provider.waiting));
    const std::string platform = phone(PLAT_FORM).value_or("desktop");
    // Stays None when the request raises, since guarded logs the error and goes on; a failed
    // request and an answer of None then end alike, with a message and the dialog still open.
    py::object client_id = py::none();
    kit::guarded("Asking for a client id",
                 [&] { client_id = api_client.attr(provider.client_id)(platform); });
    if (client_id.is_none()) return status_line(tr(provider.no_client_id));
    // A provider with an empty text here keeps the waiting message on the status line.
    if (const std::string starting = tr(provider.starting); !starting.empty()) status_line(starting);
    kit::log_info(provider.log_line + platform);

    // The provider is held by reference, so it must outlive the thread, as the two constants above
    // do. The id becomes a C++ string here, so that the thread needs no Python object for it.
    const auto start = [&provider, platform, id = py::str(client_id).cast<std::string>()] {
        provider.start(platform, id);
    };
    // The dialog closes as soon as the thread has started, whatever becomes of the sign-in.
    kit::from("threading", "Thread")("target"_a = kit::callback("sign-in elsewhere", start)).attr("start")();
    dialog.attr("dismiss")();
}

}  // namespace tessaly
