// The client of the account service: it asks the server to delete the user's account.
#include "kit/kivy.h"
#include "kit/module_names.h"

namespace {

namespace py = pybind11;
using namespace pybind11::literals;

// requests applies this to connecting and to each wait for data, not to the call as a whole, which
// can therefore take longer.
constexpr int time_out = 30;  // seconds

// The headers are built once, here. A later change of `auth_token` on the object does not alter
// what is sent, while `base_url` is read again at each call.
void construct(const py::object& self, const py::object& base_url, const py::object& auth_token) {
    self.attr("base_url") = base_url;
    self.attr("auth_token") = auth_token;
    self.attr("headers") = py::dict("Authorization"_a = py::str("Bearer {}").format(auth_token),
                                    "Content-Type"_a = "application/json");
    self.attr("status") = py::none();
}

// A redirect, or the web page of a network that wants a sign-in of its own, is no word of the service.
bool is_consent(const py::object& answer) {
    // requests counts every status below 400 as ok, so a 302 would pass without this test of its
    // own.
    const bool is_redirect = py::getattr(answer, "status_code", py::int_(200)).cast<int>() >= 300;
    if (!py::bool_(answer.attr("ok")) || is_redirect) return false;
    // The type often carries a character set, as in "text/html; charset=utf-8", hence the look at
    // its beginning only. A missing header gives an empty string and does not count against the
    // answer.
    const py::object kind = py::getattr(answer, "headers", py::dict()).attr("get")("Content-Type", "");
    return !kind.attr("startswith")("text/html").cast<bool>();
}

py::object outcome(const py::object& self, const py::dict& payload) {
    try {
        const py::object answer =
            py::module_::import("requests")
                .attr("post")(py::str("{}/account/cancel/").format(self.attr("base_url")), "json"_a = payload,
                              "headers"_a = self.attr("headers"), "timeout"_a = time_out,
                              "allow_redirects"_a = false);
        // cancel_account() tells success by this exact text, so the two have to change together.
        if (is_consent(answer)) return py::str("Account deleted.");
        return py::str("Error cancel failed: {}").format(answer.attr("text"));
    } catch (py::error_already_set& error) {
        // KeyboardInterrupt and SystemExit are no Exception and go on to the caller; a time-out or
        // a lost connection becomes text.
        if (!error.matches(PyExc_Exception)) throw;
        return py::str("Error cancel: {}").format(error.value());
    }
}

py::object cancel_account(const py::object& self, const py::object& reason, const py::object& platform,
                          const py::object& app_version, const py::object& language) {
    const py::object status = outcome(self, py::dict("reason"_a = reason, "platform"_a = platform,
                                                     "app_version"_a = app_version, "locale"_a = language));
    self.attr("status") = status;
    if (!status.equal(py::str("Account deleted."))) kit::global("logger").attr("error")("%s", status);
    return status;
}

}  // namespace

PYBIND11_MODULE(paygate, m) {
    kit::remember_module(m);
    m.doc() = "The client of the account service.";
    m.attr("logger") = kit::from("logging", "getLogger")("tessaly");
    m.attr("Paygate") =
        kit::KivyClass("Paygate", kit::from("builtins", "object"), "OrvikCode.services.paygate")
            .init(&construct, "base_url"_a, "auth_token"_a)
            .method("cancel_account", &cancel_account, "reason"_a = "no_reason", "platform"_a = "unknown",
                    "app_version"_a = "1.0", "language"_a = "en")
            .make();
}
