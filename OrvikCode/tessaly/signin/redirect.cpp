/*
 * Decides what a redirect means without changing any state: a reader compares the parsed address
 * with the expected sign-in and returns a verdict for the caller to act on. read_callback serves
 * the desktop and chooses by mode; read_phone_redirect chooses the Google or Apple reader by
 * address. A provider's error is reported ahead of a missing code or ticket. An empty parameter
 * counts as a missing one, since the query holds no empty values.
 */
#include "OrvikCode/tessaly/signin/redirect.h"

#include "OrvikCode/tessaly/signin/google_scheme.h"

namespace tessaly {

namespace {

constexpr kit::Text complete{"登录完成。您可以关闭此窗口。",
                             "Login complete. You can close this window now."};
constexpr kit::Text canceled{"登录取消或失败。您可以关闭此窗口。",
                             "Login canceled or failed. You can close this window."};
constexpr kit::Text other_state{"状态不匹配。请关闭此窗口并重试。",
                                "State mismatch. Please close this window and try again."};
constexpr kit::Text no_code{"缺少授权代码。请重试。", "Missing authorization code. Please try again."};
constexpr kit::Text no_token{"缺少登录令牌。请重试。", "Missing login token. Please try again."};
constexpr kit::Text no_mode{"Invalid OAuth handler mode.", "Invalid OAuth handler mode."};

// A refusal shows its page with status 400. A provider's own error does not pass through here and
// keeps the default 200.
CallbackReading refused(const char* error, const kit::Text& page) {
    return {.found = {}, .error = error, .status = 400, .page = page};
}

CallbackReading accepted(Fields found) { return {.found = std::move(found), .error = "", .page = complete}; }

// Reached only after the state has matched. The first kind of token present decides: with both an
// access_token and an apple_login_ticket, only the access and refresh tokens are returned.
CallbackReading read_tokens(const Redirect& redirect) {
    if (const auto token = redirect.get("access_token"))
        return accepted({{"access_token", token}, {"refresh_token", redirect.get("refresh_token")}});

    const auto state = redirect.get("state");
    if (const auto ticket = redirect.get("apple_login_ticket")) {
        return accepted({{"provider", "apple"},
                         {"platform", redirect.get("platform")},
                         {"apple_login_ticket", ticket},
                         {"state", state}});
    }
    // The token may come under either name, identity_token winning, and goes out under both so
    // that the receiver can read either.
    auto token = redirect.get("identity_token");
    if (!token) token = redirect.get("id_token");
    if (!token) return refused("missing_login_token", no_token);
    return accepted({{"provider", "apple"},
                     {"identity_token", token},
                     {"id_token", token},
                     {"code", redirect.get("code")},
                     {"state", state}});
}

PhoneReading failed(const char* provider, const std::string& error, bool is_over) {
    return {{{"provider", provider}, {"error", error}}, is_over};
}

}  // namespace

CallbackReading read_callback(const std::string& mode, const MaybeText& expected_state,
                              const Redirect& redirect) {
    if (const auto error = redirect.get("error")) return {.found = {}, .error = *error, .page = canceled};

    const auto state = redirect.get("state");
    // `!state` is needed because two empty optionals compare equal: without it, a missing state
    // would match a missing expectation.
    if (!state || state != expected_state) return refused("state_mismatch", other_state);
    if (mode == "tokens") return read_tokens(redirect);
    if (mode != "code") return refused("invalid_oauth_handler_mode", no_mode);

    const auto code = redirect.get("code");
    return code ? accepted({{"code", code}}) : refused("missing_code", no_code);
}

PhoneReading read_google_redirect(const std::optional<Fields>& pending, const Redirect& redirect) {
    // This answer and the next leave is_over false and name no provider, so a link that does not
    // fit leaves the pending sign-in waiting.
    if (!pending || pending->get("provider") != "google") return {{{"error", "no_pending_google_login"}}};
    if (redirect.scheme != google_scheme(pending->get("client_id").value_or("")) ||
        redirect.path != google_redirect_path)
        return {{{"error", "unexpected_google_redirect"}}};

    const auto code = redirect.get("code"), state = redirect.get("state");
    if (const auto error = redirect.get("error")) return failed("google", *error, true);
    // A link lacking its code or state keeps the sign-in open, whereas an error or a wrong state
    // ends it.
    if (!code || !state) return failed("google", "missing_code_or_state", false);
    if (state != pending->get("state")) return failed("google", "state_mismatch", true);
    // The verifier and redirect_uri are copied into the result because take drops `pending` right
    // after this reading.
    return {{{"provider", "google"},
             {"code", code},
             {"code_verifier", pending->get("code_verifier")},
             {"redirect_uri", pending->get("redirect_uri")}},
            true};
}

PhoneReading read_apple_redirect(const std::optional<Fields>& pending, const Redirect& redirect) {
    const auto ticket = redirect.get("apple_login_ticket"), state = redirect.get("state");
    if (const auto error = redirect.get("error")) return failed("apple", *error, true);
    if (!ticket) return failed("apple", "missing_apple_login_ticket", false);
    // `pending` is tested before it is dereferenced, so a ticket that arrives with no sign-in
    // waiting also reads as a mismatch.
    if (!state || !pending || pending->get("provider") != "apple" || state != pending->get("state"))
        return failed("apple", "state_mismatch", true);
    return {{{"provider", "apple"}, {"apple_login_ticket", ticket}, {"state", state}}, true};
}

PhoneReading read_phone_redirect(const std::optional<Fields>& pending, const Redirect& redirect) {
    // Apple's link needs only a path that begins with "/appleauth", while Google's path must match
    // exactly and its scheme is checked by its own reader.
    if (redirect.scheme == "tessaly" && redirect.path.starts_with("/appleauth"))
        return read_apple_redirect(pending, redirect);
    if (redirect.path == google_redirect_path) return read_google_redirect(pending, redirect);
    return {{{"error", "unexpected_redirect"}}};
}

}  // namespace tessaly
