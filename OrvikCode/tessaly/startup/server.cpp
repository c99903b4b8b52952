/*
 * Prepares and checks the way to the game server and creates the Python services that use it.
 * connect_services is the main step; it takes the address from game_params and also needs
 * preferred_language and INSTALL_ID, so these have to be set earlier. is_connected tries a bare
 * socket where that saves time and then asks the server for its health. A server out of reach
 * shows as false or none, not as an exception.
 */
#include "OrvikCode/tessaly/startup/server.h"

#include <algorithm>
#include <array>
#include <cstdlib>

#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/startup/room_call.h"
#include "OrvikCode/tessaly/startup/steps.h"
#include "OrvikCode/tessaly/startup/version.h"
#include "kit/kivy.h"
#include "kit/log.h"

namespace tessaly {

using namespace pybind11::literals;
using kit::from;

void ensure_ca_bundle() {
    try {
        const py::object bundle = from("certifi", "where")();
        const py::object set_default = from("os", "environ").attr("setdefault");
        // OpenSSL looks at the first name and requests at the second, so both are needed.
        set_default("SSL_CERT_FILE", bundle);
        set_default("REQUESTS_CA_BUNDLE", bundle);
    } catch (py::error_already_set& error) {
        kit::log_warning("ensure_ca_bundle failed: " + py::str(error.value()).cast<std::string>());
    }
}

void tell_offline() { app_version_msg = tr("没法连接到服务器。", "Cannot connect to server."); }

namespace {

void probe_server() {
    // Holds this one answer from the start; is_connected() asks the server again at each call.
    isConnected = is_connected();
    if (isConnected) {
        kit::log_info("顺利连接到服务器.");
        return;
    }
    kit::log_info("Cannot connect to server.");
    tell_offline();
}

// Behind a proxy a direct connection proves nothing about the server, so is_refused skips its
// test. A variable that is set but empty counts as well.
bool has_proxy() {
    const auto named = [](const char* name) { return std::getenv(name) != nullptr; };
    return std::ranges::any_of(
        std::array{"http_proxy", "https_proxy", "all_proxy", "HTTP_PROXY", "HTTPS_PROXY", "ALL_PROXY"},
        named);
}

// Whether nobody listens at the server's address. The HTTP client takes longer to load than the rest of an
// offline start, so a server that is not there is noticed without it.
bool is_refused() {
    // Once requests is loaded the shortcut has nothing left to save.
    if (from("sys", "modules").contains("requests") || has_proxy()) return false;
    try {
        const py::object address = from("urllib.parse", "urlsplit")(SITE_BASE_URL);
        py::object port = address.attr("port");
        if (port.is_none()) port = py::int_(SITE_BASE_URL.starts_with("https") ? 443 : 80);
        from("socket", "create_connection")(py::make_tuple(address.attr("hostname"), port), 1)
            .attr("close")();
        return false;
    } catch (const py::error_already_set& error) {
        // Only an outright refusal counts. A timeout or a failed name lookup gives false, which
        // sends is_connected on to the full request.
        return error.matches(PyExc_ConnectionRefusedError);
    }
}

}  // namespace

bool is_connected(double timeout) {
    if (is_refused()) return false;
    try {
        const py::object answer =
            py::module_::import("requests").attr("get")(SITE_BASE_URL + "/health/", "timeout"_a = timeout);
        if (answer.attr("status_code").cast<int>() != 200) return false;
        const py::object body = answer.attr("json")();
        std::string status;
        // Status 200 alone is not enough, because a network's login page can answer with it too.
        // The body must be a JSON object whose status is "ok"; one that is not JSON raises above
        // and ends as false.
        return py::isinstance<py::dict>(body) && kit::read(body.attr("get")("status"), status) &&
               status == "ok";
    } catch (const py::error_already_set&) {
        return false;
    }
}

py::object fetch_server_version(const std::string& url) {
    try {
        // The certificates are passed directly, so this request does not depend on what
        // SSL_CERT_FILE names.
        const py::object context =
            from("ssl", "create_default_context")("cafile"_a = from("certifi", "where")());
        const py::object answer = py::module_::import("urllib.request")
                                      .attr("urlopen")(url, "timeout"_a = 5, "context"_a = context);
        const py::object body = answer.attr("read")();
        answer.attr("close")();
        // Bytes that are not valid UTF-8 raise here and count as no version, like a failed
        // connection.
        return body.attr("decode")("utf-8").attr("strip")();
    } catch (const py::error_already_set&) {
        kit::log_warning("Version check failed.");
        return py::none();
    }
}

void version_message(const std::string& server_version) {
    if (is_same_version(server_version, APP_VERSION)) {
        kit::log_info("App is up to date.");
        return;
    }
    app_version_msg = language == "CHN"
                          ? "当前版本" + APP_VERSION + "，有新版本 " + server_version + " 可以更新。"
                          : "Current version " + APP_VERSION + ". A new version " + server_version +
                                " is available for update.";
    kit::log_info(app_version_msg);
}

void connect_services(py::module_& module) {
    module.attr("Keyward") = from("OrvikCode.services.keyward", "Keyward");
    module.attr("Servercourier") = from("OrvikCode.services.servercourier", "Servercourier");
    // On iOS the module gets no such attribute from here, so code that uses it has to check the
    // platform first.
    if (!IS_IOS) module.attr("Paygate") = from("OrvikCode.services.paygate", "Paygate");

    SITE_BASE_URL = game_params["network"]["web_base"].cast<std::string>();
    API_BASE_URL = SITE_BASE_URL + "/api";
    APP_VERSION_URL = SITE_BASE_URL + "/version/";

    // Before the probe, which may send the first HTTPS request and needs the certificates by then.
    ensure_ca_bundle();
    probe_server();
    token_manager = module.attr("Keyward")("api_base_url"_a = API_BASE_URL);
    // Wrapped in a lambda so that Python can call it without arguments and the default timeout
    // applies.
    token_manager.attr("is_server_reached") = py::cpp_function([] { return is_connected(); });
    api_client = module.attr("Servercourier")("base_url"_a = API_BASE_URL, "token_manager"_a = token_manager,
                                              "language"_a = preferred_language);
    // The handler is looked up on the module when it is called, not now, so the room that supplies
    // it may be added later. The same holds for the three handlers given to ws_mgr.
    api_client.attr("on_sign_in_lost") = room_function("on_sign_in_lost");
    for (const char* name : {"PresenceWebSocketManager", "GameTableWebSocketManager"})
        module.attr(name) = from("OrvikCode.services.livewire", name);
    ws_mgr = module.attr("PresenceWebSocketManager")(
        "api_client"_a = api_client, "device_id"_a = INSTALL_ID, "ws_path"_a = "/ws/presence/",
        "ping_interval"_a = 30, "on_status"_a = room_function("on_ws_status"),
        "on_event"_a = room_function("on_ws_event"), "on_kicked"_a = room_function("on_ws_kicked"));
}

}  // namespace tessaly
