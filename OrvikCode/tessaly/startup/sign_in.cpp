// What a start does for signing in with Google and Apple on phones: there the answer comes back as a web
// address with which the system opens the application.
#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/signin/deep_link.h"
#include "OrvikCode/tessaly/signin/google_scheme.h"
#include "OrvikCode/tessaly/signin/mobile_oauth.h"
#include "OrvikCode/tessaly/startup/steps.h"
#include "kit/log.h"
#include "kit/ui_thread.h"

namespace tessaly {

using namespace pybind11::literals;

namespace {

void listen_on_android(py::module_& module) {
    const py::object google_client_id = api_client.attr("get_google_client_id")(PLAT_FORM);
    py::set allowed_schemes;
    allowed_schemes.add("tessaly");
    if (py::bool_(google_client_id)) allowed_schemes.add(google_scheme(google_client_id.cast<std::string>()));

    const py::object dl_intent = module.attr("AndroidDeepLinkIntent")(
        "on_url"_a = py::cpp_function([](const py::str& url) { on_deep_link_url("android", url); }),
        "allowed_schemes"_a = allowed_schemes, "allowed_hosts"_a = py::set(), "debug"_a = DEBUG);

    module.attr("google_client_id") = google_client_id;
    module.attr("allowed_schemes") = allowed_schemes;
    module.attr("dl_intent") = dl_intent;
    // Last: once it listens it has to stay alive, even when reading the launching link fails.
    dl_intent.attr("bind")();
}

void listen_on_ios(const py::module_& module) {
    ios_bind_deeplink_listener();
    kit::post(
        "pending_deep_link", [] { ios_consume_pending_deeplink("ios"); }, 0.5);
    apple_oauth = module.attr("IOSMobileOAuth")(
        "api_client"_a = api_client, "language"_a = preferred_language, "install_id"_a = INSTALL_ID);
}

}  // namespace

void wire_sign_in(py::module_& module) {
    if (!IS_MOBILE) return;
    mobile_oauth = py::cast(MobileOAuth(SITE_BASE_URL));
    // Without links the game can be played all the same.
    kit::guarded("Listening for sign-in links", [&] {
        if (IS_ANDROID) listen_on_android(module);
        if (IS_IOS) listen_on_ios(module);
    });
}

}  // namespace tessaly
