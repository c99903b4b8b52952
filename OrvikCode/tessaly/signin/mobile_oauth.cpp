/*
 * Runs a phone's sign-in in two halves that meet in `pending`. A start method checks the platform,
 * makes a fresh state, stores what the answer will be checked against and then opens the browser.
 * Later handle_redirect_url has the link judged against `pending`, and take clears it if the
 * reading ended the attempt. A new start overwrites `pending`, so a link with the older state no
 * longer matches.
 */
#include "OrvikCode/tessaly/signin/mobile_oauth.h"

#include <utility>

#include "OrvikCode/tessaly/common/dialogs.h"
#include "OrvikCode/tessaly/signin/google_scheme.h"
#include "OrvikCode/tessaly/signin/pages.h"
#include "OrvikCode/tessaly/signin/redirect.h"
#include "OrvikCode/tessaly/signin/web_address.h"

namespace tessaly {

using namespace pybind11::literals;

namespace {

py::dict unsupported() { return py::dict("error"_a = "unsupported_platform"); }

}  // namespace

MaybeText phone(const std::string& platform) {
    const auto name = py::str(platform).attr("lower")().cast<std::string>();
    return name == "android" || name == "ios" ? MaybeText(name) : std::nullopt;
}

// Strips every trailing slash, because apple_start_path begins with one and is appended directly.
MobileOAuth::MobileOAuth(std::string base) : backend_base(std::move(base)) {
    while (backend_base.ends_with('/')) backend_base.pop_back();
}

py::dict MobileOAuth::start_google_login_mobile(const std::string& platform, const std::string& client_id) {
    const MaybeText phone_name = phone(platform);
    if (!phone_name) return unsupported();

    const auto [code_verifier, code_challenge] = make_pkce();
    const std::string state = make_state();
    const std::string redirect_uri = google_scheme(client_id) + ":" + google_redirect_path;
    // The verifier stays here while only its challenge goes to the page; read_google_redirect
    // later hands it out with the code.
    pending = {{"provider", "google"}, {"platform", phone_name},         {"client_id", client_id},
               {"state", state},       {"code_verifier", code_verifier}, {"redirect_uri", redirect_uri}};
    oauth_in_progress = true;
    open_urls(google_page(client_id, redirect_uri, state, code_challenge));
    return py::dict("ok"_a = true);
}

py::dict MobileOAuth::start_apple_login_mobile(const std::string& platform) {
    const MaybeText phone_name = phone(platform);
    if (!phone_name) return unsupported();

    const std::string state = make_state();
    pending = {{"provider", "apple"}, {"platform", phone_name}, {"state", state}};
    oauth_in_progress = true;
    open_urls(
        with_query(backend_base + apple_start_path, {{"platform", phone_name}, {"mobile_state", state}}));
    return py::dict("ok"_a = true);
}

Fields MobileOAuth::handle_redirect_url(const py::object& url) {
    return take(read_phone_redirect(pending, read_address(url)));
}

// A reading that is not over leaves `pending` in place, so a later link can still complete the
// sign-in.
Fields MobileOAuth::take(PhoneReading reading) {
    if (reading.is_over) pending = std::nullopt;
    return std::move(reading.result);
}

}  // namespace tessaly
