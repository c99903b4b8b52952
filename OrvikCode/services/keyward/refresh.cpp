#include <ctime>

#include "OrvikCode/services/keyward/common.h"

namespace keyward {
namespace {

constexpr int refresh_margin = 60;  // seconds
constexpr int time_out = 10;

py::object decode_jwt(const py::object&, const py::object& token) {
    return attempt(
        [&] {
            return global("jwt").attr("decode")(token, "options"_a = py::dict("verify_signature"_a = false));
        },
        [](const py::object&) -> py::object { return py::dict(); });
}

py::object get_remaining_time(const py::object& self) {
    const py::object token = self.attr("access_token");
    if (!py::bool_(token)) return py::int_(0);
    const py::object expiry = self.attr("decode_jwt")(token).attr("get")("exp", 0);
    return expiry - py::int_(py::module_::import("time").attr("time")());
}

bool is_expired(const py::object& self) { return self.attr("get_remaining_time")() <= py::int_(0); }

// An answer as it may stand in the log: without the tokens that it may hold.
py::object without_tokens(const py::object& text, const py::object& sent) {
    const py::object replace = kit::from("re", "sub");
    py::object shown = text;
    if (py::bool_(sent)) shown = shown.attr("replace")(sent, "***");
    shown = replace(R"re(("[^"]*(?:access|refresh|token)[^"]*"\s*:\s*)"(?:[^"\\]|\\.)*")re", R"(\1"***")",
                    shown, "flags"_a = kit::from("re", "IGNORECASE"));
    return replace(R"(eyJ[\w-]+\.[\w.-]+)", "***", shown);
}

// A new access token from the server, or None.
py::object request_access_token(const py::object& self, const py::object& sent) {
    const py::object url = py::str(self.attr("api_base_url")) + py::str("/token/refresh/");
    // A redirect would carry the refresh token elsewhere.
    const py::object answer = py::module_::import("requests")
                                  .attr("post")(url, "json"_a = py::dict("refresh"_a = sent),
                                                "timeout"_a = time_out, "allow_redirects"_a = false);
    const py::object status = answer.attr("status_code");
    if (status.equal(py::int_(200))) return answer.attr("json")().attr("get")("access");
    log("error", "Token refresh failed: %s %s", status, without_tokens(answer.attr("text"), sent));
    return py::none();
}

bool refresh_access_token(const py::object& self) {
    const auto failed = [](const py::object& error) {
        log("error", "Exception during token refresh: %s", error);
        return py::object(py::none());
    };
    const auto pair = [&self] {
        return py::make_tuple(self.attr("access_token"), self.attr("refresh_token"));
    };
    const py::tuple before = pair();
    const py::object sent = before[1];
    const py::object access = attempt([&] { return request_access_token(self, sent); }, failed);

    const Locked locked;
    // Another refresh, a sign-in or a sign-out during the request has the last word.
    if (!pair().equal(before)) return !self.attr("is_expired")().cast<bool>();

    if (py::bool_(access)) {
        const py::object saved = attempt(
            [&]() -> py::object {
                self.attr("save_tokens")(access, sent);
                return py::bool_(true);
            },
            failed);
        if (!saved.is_none()) return true;
    }
    self.attr("clear_tokens")();
    return false;
}

bool refresh_if_needed(const py::object& self) {
    if (!py::bool_(self.attr("refresh_token"))) return false;
    const bool due = self.attr("is_expired")().cast<bool>() ||
                     self.attr("get_remaining_time")() < py::int_(refresh_margin);
    if (!due) return true;
    const py::object is_reached = self.attr("is_server_reached");
    if (!is_reached.is_none() && !py::bool_(is_reached())) return !self.attr("is_expired")().cast<bool>();
    return self.attr("refresh_access_token")().cast<bool>();
}

}  // namespace

void add_refresh(kit::KivyClass& manager) {
    manager.method("decode_jwt", &decode_jwt, "token"_a)
        .method("get_remaining_time", &get_remaining_time)
        .method("is_expired", &is_expired)
        .method("refresh_if_needed", &refresh_if_needed)
        .method("refresh_access_token", &refresh_access_token);
}

}  // namespace keyward
