/*
 * Shows the sign-in code on a Python module, so that Python reaches the C++ functions, classes and
 * shared values by name. add_signin runs four helpers in turn: the desktop browser with the
 * loopback handler, the phone's browser, the links that come back to the application, and Apple's
 * own dialog. Many bindings pass straight to a C++ function; lambdas stand where an argument or a
 * result has to change its form first, for example from any Python object to a truth value or a
 * map. Attributes bound as read-write act on the C++ object's own fields, so both languages see
 * one state.
 */
#include "OrvikCode/tessaly/rooms.h"
#include "OrvikCode/tessaly/signin/android_link.h"
#include "OrvikCode/tessaly/signin/deep_link.h"
#include "OrvikCode/tessaly/signin/desktop.h"
#include "OrvikCode/tessaly/signin/exchange.h"
#include "OrvikCode/tessaly/signin/ios_apple.h"
#include "OrvikCode/tessaly/signin/loopback.h"
#include "OrvikCode/tessaly/signin/mobile_oauth.h"
#include "OrvikCode/tessaly/signin/pages.h"
#include "OrvikCode/tessaly/signin/providers.h"
#include "OrvikCode/tessaly/signin/web_address.h"
#include "OrvikCode/tessaly/startup/server_settings.h"
#include "kit/attributes.h"

namespace tessaly {

using namespace pybind11::literals;

namespace {

void add_desktop(py::module_& module) {
    // Put together before the attribute below shows it, and before start_apple_login_desktop
    // builds its page address on it.
    APPLE_WEB_START_ENDPOINT = built_in_web_base() + apple_start_path;
    kit::Attributes()
        .add("GOOGLE_AUTH_ENDPOINT", GOOGLE_AUTH_ENDPOINT)
        .add("APPLE_WEB_START_ENDPOINT", APPLE_WEB_START_ENDPOINT)
        .show_on(module);
    // The handler class is made during the first call and then kept, so Python gets the same type
    // that the loopback server uses. Making it imports http.server and threading, so the
    // interpreter must be running.
    module.attr("OAuth_Callback_Local_Handler") = OAuth_Callback_Local_Handler();
    module.def("_b64url", &b64url, "data"_a);
    // The pair goes out as a plain tuple, verifier first, so Pkce needs no Python type of its own.
    module.def("make_pkce", [] {
        const Pkce pkce = make_pkce();
        return py::make_tuple(pkce.verifier, pkce.challenge);
    });
    module.def("start_google_login", &start_google_login, "platform"_a, "client_id"_a);
    module.def("start_google_login_desktop", &start_google_login_desktop, "client_id"_a);
    module.def("start_apple_login", &start_apple_login, "platform"_a);
    module.def("start_apple_login_desktop", &start_apple_login_desktop, "platform"_a = "desktop");
    // Registers login_with_google and login_with_apple. The lambda keeps only the pointer, which
    // stays good after the loop because it points to a string literal.
    for (const char* provider : {"google", "apple"}) {
        // The result is taken as any object: an argument error would print its secrets.
        module.def((std::string("login_with_") + provider).c_str(),
                   [provider](const std::string& platform, const py::object& result) {
                       // The object becomes a map here: a dict passes as it is, anything else goes
                       // through Python's dict(), which raises for None or a number.
                       login_with(provider, platform, result);
                   },
                   "platform"_a, "callback_result"_a);
    }
}

void add_phone_browser(py::module_& module) {
    py::class_<MobileOAuth>(module, "MobileOAuth")
        .def(py::init<std::string>(), "backend_base"_a)
        .def("start_google_login_mobile", &MobileOAuth::start_google_login_mobile, "platform"_a,
             "client_id"_a)
        .def("start_apple_login_mobile", &MobileOAuth::start_apple_login_mobile, "platform"_a)
        .def("handle_redirect_url", &MobileOAuth::handle_redirect_url, "url"_a)
        .def(
            "_handle_google_redirect",
            [](MobileOAuth& self, const py::object& parsed) {
                // Two steps: the reader gets the pending state and the parts of the address, then
                // its reading goes to take on the same object. The Apple binding below differs
                // only in its reader.
                return self.take(read_google_redirect(self.pending, read_parts(parsed)));
            },
            "parsed"_a)
        .def(
            "_handle_apple_redirect",
            [](MobileOAuth& self, const py::object& parsed) {
                return self.take(read_apple_redirect(self.pending, read_parts(parsed)));
            },
            "parsed"_a)
        .def_readwrite("backend_base", &MobileOAuth::backend_base)
        .def_readwrite("pending", &MobileOAuth::pending)
        .def_readwrite("_oauth_in_progress", &MobileOAuth::oauth_in_progress);
}

void add_links(py::module_& module) {
    using Receiver = AndroidDeepLinkIntent;
    // bind() leaves a bare pointer to this object in Android's listener, and nothing here prolongs
    // the object's life, so the Python side has to keep a reference after calling bind().
    py::class_<Receiver>(module, "AndroidDeepLinkIntent")
        .def(py::init([](py::object on_url, const py::object& schemes, const py::object& hosts, bool debug) {
                 // None and an empty collection both give an empty set, which allows everything.
                 // Other values go through Python's set(), so a list or a tuple will do, but a
                 // lone text is split: "https" would become h, t, p and s.
                 const auto listed = [](const py::object& names) {
                     return py::bool_(names) ? py::set(names).cast<std::set<std::string>>()
                                             : std::set<std::string>();
                 };
                 // Filled by position, so the order must stay that of the public fields in the
                 // header; bound and activity keep their defaults.
                 return Receiver{std::move(on_url), listed(schemes), listed(hosts), debug};
             }),
             "on_url"_a, "allowed_schemes"_a = py::none(), "allowed_hosts"_a = py::none(), "debug"_a = false)
        .def("bind", &Receiver::bind)
        .def("_extract_url_from_intent", &Receiver::extract_url_from_intent, "intent"_a)
        .def("_passes_allowlist", &Receiver::passes_allowlist, "url"_a)
        .def("_dispatch", &Receiver::dispatch, "url"_a)
        .def_readwrite("on_url", &Receiver::on_url)
        .def_readwrite("allowed_schemes", &Receiver::allowed_schemes)
        .def_readwrite("allowed_hosts", &Receiver::allowed_hosts)
        .def_readwrite("debug", &Receiver::debug)
        .def_readwrite("_bound", &Receiver::bound)
        .def_readwrite("_activity", &Receiver::activity);

    kit::Attributes().add("_last_deeplink", _last_deeplink).show_on(module);
    module.def("deeplink_to_pystr", &deeplink_to_pystr, "x"_a);
    module.def("on_deep_link_url", &on_deep_link_url, "platform"_a, "incoming_url"_a);
    module.def("ios_bind_deeplink_listener", &ios_bind_deeplink_listener);
    module.def("ios_consume_pending_deeplink", &ios_consume_pending_deeplink, "platform"_a);
}

void add_apple_dialog(py::module_& module) {
    using Dialog = IOSMobileOAuth;
    // The static success and error methods call handle_success and handle_error by these Python
    // names, so the names and their single argument belong together. handle_error accepts the
    // message but drops it, as the user gets a fixed text.
    py::class_<Dialog>(module, "IOSMobileOAuth")
        .def(py::init<py::object, py::object, py::object>(), "api_client"_a = py::none(), "language"_a = "en",
             "install_id"_a = py::none())
        .def("start_apple_login_ios", &Dialog::start_apple_login_ios, "callback"_a)
        .def_static("on_apple_signin_success", &Dialog::on_apple_signin_success, "json_string"_a)
        .def_static("on_apple_signin_error", &Dialog::on_apple_signin_error, "message"_a)
        .def("handle_success", &Dialog::handle_success, "json_string"_a)
        .def(
            "handle_error", [](Dialog& self, const py::object&) { self.handle_error(); }, "message"_a)
        .def(
            "_finish",
            [](Dialog& self, const py::object& success, const py::object& data) {
                // Truth is meant in Python's sense: 1 or a non-empty text counts as success, 0,
                // None or "" does not. `data` has to be a dict or something that dict() accepts.
                self.finish(py::bool_(success), data);
            },
            "success"_a, "data"_a)
        .def_property_static(
            "_active_instance", [](const py::object&) { return Dialog::active_instance; },
            [](const py::object&, const py::object& value) { Dialog::active_instance = value; })
        .def_readwrite("api_client", &Dialog::api_client)
        .def_readwrite("language", &Dialog::language)
        .def_readwrite("install_id", &Dialog::install_id)
        .def_readwrite("callback", &Dialog::callback)
        .def_readwrite("is_ios", &Dialog::is_ios)
        .def_readwrite("AppleSignIn", &Dialog::AppleSignIn);
    module.def(
        "on_apple_login_result",
        [](const py::object& success, const py::object& data) {
            // Takes the same two arguments that IOSMobileOAuth::finish passes to its callback, so
            // this function can serve as that callback.
            on_apple_login_result(py::bool_(success), data);
        },
        "success"_a, "data"_a);
}

}  // namespace

void add_signin(py::module_& module) {
    add_desktop(module);
    add_phone_browser(module);
    add_links(module);
    add_apple_dialog(module);
}

}  // namespace tessaly
