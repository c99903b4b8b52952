// What a start does for signing in with Google and Apple on phones: there the answer comes back as a web
// address with which the system opens the application.
#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/startup/google_scheme.h"
#include "OrvikCode/tessaly/startup/room_call.h"
#include "OrvikCode/tessaly/startup/steps.h"
#include "kit/ui_thread.h"

namespace tessaly {

using namespace pybind11::literals;

namespace {

void listen_on_android(py::module_& module) {
    const py::object google_client_id = api_client.attr("get_google_client_id")(PLAT_FORM);
    py::set allowed_schemes;
    allowed_schemes.add("tessaly");
    if (py::bool_(google_client_id)) allowed_schemes.add(google_scheme(google_client_id.cast<std::string>()));

    const py::object dl_intent =
        call_room("AndroidDeepLinkIntent", "on_url"_a = py::cpp_function([](const py::str& url) {
                                               call_room("on_deep_link_url", "android", url);
                                           }),
                  "allowed_schemes"_a = allowed_schemes, "allowed_hosts"_a = py::set(), "debug"_a = DEBUG);
    dl_intent.attr("bind")();

    module.attr("google_client_id") = google_client_id;
    module.attr("allowed_schemes") = allowed_schemes;
    module.attr("dl_intent") = dl_intent;
}

void listen_on_ios() {
    call_room("ios_bind_deeplink_listener");
    kit::post(
        "pending_deep_link", [] { call_room("ios_consume_pending_deeplink", "platform"_a = "ios"); }, 0.5);
    apple_oauth = call_room("IOSMobileOAuth", "api_client"_a = api_client, "language"_a = preferred_language,
                            "install_id"_a = INSTALL_ID);
}

}  // namespace

void wire_sign_in(py::module_& module) {
    if (!IS_MOBILE || !has_room("MobileOAuth")) return;
    mobile_oauth = call_room("MobileOAuth", "backend_base"_a = SITE_BASE_URL);
    if (IS_ANDROID) listen_on_android(module);
    if (IS_IOS) listen_on_ios();
}

}  // namespace tessaly
