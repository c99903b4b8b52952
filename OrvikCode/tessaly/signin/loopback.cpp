/*
 * Signs in through the user's browser by serving an address on localhost while the sign-in lasts.
 * sign_in_in_browser takes the flow lock, opens a server, lets a worker serve it, opens the
 * provider's page and joins the worker. The browser's return to /callback reaches answer_get,
 * which leaves an outcome in auth_code, auth_error or result; the worker's loop sees it and stops,
 * and the caller reads it after the join. These variables exist once for the whole process, which
 * is why the lock admits one flow at a time.
 */
#include "OrvikCode/tessaly/signin/loopback.h"

#include <chrono>

#include "OrvikCode/tessaly/common/dialogs.h"
#include "OrvikCode/tessaly/common/web_pages.h"
#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/signin/redirect.h"
#include "OrvikCode/tessaly/signin/web_address.h"
#include "kit/attributes.h"
#include "kit/kivy.h"
#include "kit/log.h"
#include "kit/worker.h"

namespace tessaly {

using namespace pybind11::literals;
using kit::from;

namespace loopback {

namespace {

const py::object& flow_lock() {
    // Made on first use, when the interpreter is running, and not deleted, so that no destructor
    // touches Python after the interpreter has ended.
    static const auto* lock = new py::object(from("threading", "Lock")());
    return *lock;
}

bool has_outcome() { return auth_code || auth_error || result; }

}  // namespace

bool begin_flow(const std::string& new_mode, const std::string& state) {
    // Does not wait: a second sign-in is refused at once, before it has changed anything that the
    // running one uses.
    if (!py::bool_(flow_lock().attr("acquire")("blocking"_a = false))) return false;
    mode = new_mode;
    state_expected = state;
    // An outcome left from the flow before would end the loop in serve at once, and the server
    // would close before the browser came back.
    auth_code = auth_error = std::nullopt;
    result = std::nullopt;
    return true;
}

void end_flow() {
    // Cleared while the lock is still held; after the release it could wipe the state of a flow
    // that has just begun.
    state_expected = std::nullopt;
    // Releasing an unlocked Python lock raises, and this runs in the destructor of Flow, where an
    // escaping exception would end the program.
    if (py::bool_(flow_lock().attr("locked")())) flow_lock().attr("release")();
}

}  // namespace loopback

namespace {

// Browsers open spare connections that say nothing; the server waits for each, one after another.
constexpr double silence_seconds = 5;
// The caller waits five seconds longer than the server serves, which leaves time for a last
// request and for closing. Both are scaled by kit::pace.
constexpr double serving_seconds = 300, waiting_seconds = 305;

void reply(const py::object& request, int status, const std::string& message) {
    const std::string title = status == 200 ? "Done" : "Error";
    const py::bytes page("<!DOCTYPE html>\n<html><head><meta charset=\"utf-8\"><title>" + title +
                         "</title></head>\n"
                         "<body style=\"font-family: system-ui; padding: 24px;\">\n  <h3>" +
                         message + "</h3>\n</body></html>");
    request.attr("send_response")(status);
    request.attr("send_header")("Content-Type", "text/html; charset=utf-8");
    // The length of the bytes, not of the text: a Chinese character usually takes three bytes in
    // UTF-8, and a count of characters would cut the page short.
    request.attr("send_header")("Content-Length", py::str(py::int_(py::len(page))));
    request.attr("end_headers")();
    request.attr("wfile").attr("write")(page);
}

void answer_get(const py::object& request) {
    const Redirect redirect = read_address(request.attr("path"));
    // Browsers also ask for things like /favicon.ico. They get an empty answer, and the flow goes
    // on waiting.
    if (redirect.path != "/callback") {
        request.attr("send_response")(204);
        request.attr("end_headers")();
        return;
    }
    const CallbackReading reading = read_callback(loopback::mode, loopback::state_expected, redirect);
    // Setting the outcome before replying does not cut the page off: HTTPServer answers inside
    // handle_request, so serve looks at the outcome only after the reply.
    if (!reading.error.empty()) loopback::auth_error = reading.error;
    else if (loopback::mode == "code") loopback::auth_code = reading.found.get("code");
    else loopback::result = reading.found;
    reply(request, reading.status, tr(reading.page));
}

py::object make_handler() {
    const py::object base = from("http.server", "BaseHTTPRequestHandler");
    const auto state = kit::Attributes()
                           .add("mode", loopback::mode)
                           .add("state_expected", loopback::state_expected)
                           .add("auth_code", loopback::auth_code)
                           .add("auth_error", loopback::auth_error)
                           .add("result", loopback::result);
    return kit::KivyClass("OAuth_Callback_Local_Handler", base, "OrvikCode.tessaly")
        .property("flow_lock", loopback::flow_lock())
        .property("timeout", py::float_(silence_seconds))
        .static_method("begin_flow", &loopback::begin_flow, "mode"_a, "state"_a)
        .static_method("end_flow", &loopback::end_flow)
        .method("do_GET", &answer_get)
        .method("_reply_ok", [](const py::object& self, const std::string& msg) { reply(self, 200, msg); })
        .method("_reply_bad", [](const py::object& self, const std::string& msg) { reply(self, 400, msg); })
        .method("log_message", [](const py::object&, const py::args&) {})  // it would go to standard error
        .make(state.metaclass(py::type::of(base)));
}

// Until there is an outcome; then, or when the time is up, the server is closed.
void serve(const py::object& server) {
    using Clock = std::chrono::steady_clock;
    // A steady clock, so that setting the system's time neither shortens nor stretches the wait.
    const auto end = Clock::now() + std::chrono::duration<double>(serving_seconds * kit::pace);
    kit::guarded("Waiting for the browser", [&] {
        while (!loopback::has_outcome() && Clock::now() < end) server.attr("handle_request")();
    });
    server.attr("server_close")();
}

py::object open_server() {
    // Port 0 lets the system pick a free one. The server listens from here on, so a quick browser
    // finds it even before the worker's first handle_request.
    const py::object server =
        from("http.server", "HTTPServer")(py::make_tuple("localhost", 0), OAuth_Callback_Local_Handler());
    // Without a connection handle_request returns after half a second, which lets serve look at
    // the outcome and the clock again.
    server.attr("timeout") = 0.5;
    // A browser that hangs up is no fault.
    server.attr("handle_error") =
        py::cpp_function([](const py::args&) { kit::log_info("A request to the sign-in page broke off."); },
                         py::name("handle_error"));
    return server;
}

}  // namespace

const py::object& OAuth_Callback_Local_Handler() {
    static const auto* type = new py::object(make_handler());
    return *type;
}

Fields sign_in_in_browser(const BrowserSignIn& sign_in) {
    const std::string state = make_state();
    if (!loopback::begin_flow(sign_in.mode, state)) return {{"error", "login_flow_already_active"}};
    // Declared only after begin_flow has succeeded, so a refused call does not release the other
    // flow's lock. On each way out the returned Fields are built before the destructor runs, so
    // the next flow cannot clear the outcome too early.
    const struct Flow {
        ~Flow() { loopback::end_flow(); }
    } flow;
    kit::log_info(sign_in.name + std::string(": trying"));

    const py::object server = open_server();
    // server_address holds host and port; the port is known only now, so the redirect address and
    // the page are built after the server.
    const auto port = server.attr("server_address")[py::int_(1)].cast<int>();
    const std::string redirect_uri = "http://localhost:" + std::to_string(port) + "/callback";
    // A server thread that is left when the interpreter ends has to come out of Python in time.
    kit::at_exit([] { loopback::auth_error = "closed"; });
    const py::object serving = kit::start_worker("sign-in server", [server] { serve(server); });

    const std::string auth_url = sign_in.page(redirect_uri, state);
    kit::log_info(sign_in.name + (": redirect_uri is " + redirect_uri));
    kit::log_info(sign_in.name + (": auth_url is at " + site_of(auth_url)));
    open_urls(auth_url);
    // Python's join gives up the GIL while it waits, which the worker needs in order to answer the
    // browser.
    serving.attr("join")(waiting_seconds * kit::pace);

    if (loopback::auth_error) return {{"error", *loopback::auth_error}};
    if (loopback::auth_code) return {{"code", loopback::auth_code}, {"redirect_uri", redirect_uri}};
    // With no outcome when the wait is over, the text of this sign-in becomes the error.
    return loopback::result.value_or(Fields{{"error", tr(sign_in.no_answer)}});
}

}  // namespace tessaly
