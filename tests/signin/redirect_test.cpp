/*
 * Checks how the answer of a sign-in provider is read when it comes back, on the desktop as a
 * callback and on the phone as an app link. Both readers take the state of the sign-in in
 * progress, compare it with the one in the query and give back either the fields to go on with or
 * an error. The cases also fix which of several fields in one query wins. The phone reader tells
 * in addition whether the pending sign-in is finished.
 */
#include "OrvikCode/tessaly/signin/redirect.h"

#include <gtest/gtest.h>

#include "OrvikCode/tessaly/signin/google_scheme.h"

namespace tessaly {

using Query = std::map<std::string, std::string>;

TEST(GoogleScheme, IsTheClientIdTurnedRound) {
    EXPECT_EQ(google_scheme("12-ab.apps.googleusercontent.com"), "com.googleusercontent.apps.12-ab");
    // An id without the usual ending gives the same scheme as the full one.
    EXPECT_EQ(google_scheme("12-ab"), "com.googleusercontent.apps.12-ab");
}

TEST(Callback, TellsWhatCameBackToTheDesktop) {
    const auto no = std::nullopt;
    struct Case {
        const char* mode;
        Query query;
        const char* error;
        Fields found;
        // Left out of a case, this stays 200; a provider's own error also comes with 200, while a
        // callback that cannot be used gives 400.
        int status = 200;
    };
    // A provider's error is reported even without a state. Otherwise the state is compared before
    // the code is looked for, so a wrong and an absent state give the same error. Among tokens, an
    // access token wins over a ticket, and a ticket over an id token. An id token on its own is
    // handed on under two names.
    for (const auto& [mode, query, error, found, status] : {
             Case{"code", {{"state", "S"}, {"code", "C"}}, "", {{"code", "C"}}},
             Case{"code", {{"error", "access_denied"}}, "access_denied", {}},
             Case{"code", {{"state", "T"}, {"code", "C"}}, "state_mismatch", {}, 400},
             Case{"code", {{"code", "C"}}, "state_mismatch", {}, 400},
             Case{"code", {{"state", "S"}}, "missing_code", {}, 400},
             Case{"tokens", {{"state", "S"}, {"code", "C"}}, "missing_login_token", {}, 400},
             Case{"", {{"state", "S"}, {"code", "C"}}, "invalid_oauth_handler_mode", {}, 400},
             Case{"tokens",
                  {{"state", "S"}, {"access_token", "A"}, {"apple_login_ticket", "L"}},
                  "",
                  {{"access_token", "A"}, {"refresh_token", no}}},
             Case{"tokens",
                  {{"state", "S"}, {"apple_login_ticket", "L"}, {"id_token", "I"}},
                  "",
                  {{"provider", "apple"}, {"platform", no}, {"apple_login_ticket", "L"}, {"state", "S"}}},
             Case{"tokens",
                  {{"state", "S"}, {"id_token", "I"}},
                  "",
                  {{"provider", "apple"},
                   {"identity_token", "I"},
                   {"id_token", "I"},
                   {"code", no},
                   {"state", "S"}}},
         }) {
        const CallbackReading reading = read_callback(mode, "S", {"", "/callback", query});
        EXPECT_EQ(reading.error, error);
        EXPECT_EQ(reading.found, found) << mode << " " << error;
        EXPECT_EQ(reading.status, status) << error;
    }
    // Here neither side has a state; two absent states must not count as equal.
    EXPECT_EQ(read_callback("code", no, {"", "/callback", {{"code", "C"}}}).error, "state_mismatch")
        << "nobody is signing in";
}

TEST(PhoneLink, BelongsToThePendingSignIn) {
    const std::optional<Fields> google = Fields{{"provider", "google"},
                                                {"client_id", "12-ab.apps.googleusercontent.com"},
                                                {"state", "S"},
                                                {"code_verifier", "V"},
                                                {"redirect_uri", "R"}};
    const std::optional<Fields> apple = Fields{{"provider", "apple"}, {"state", "S"}};
    // The scheme that belongs to the client id pending above, as google_scheme builds it.
    const std::string google_back = "com.googleusercontent.apps.12-ab";
    const auto failed = [](const char* provider, const char* error) {
        return Fields{{"provider", provider}, {"error", error}};
    };
    struct Case {
        // A reference to one of the optionals declared outside, which therefore have to outlive
        // the cases.
        const std::optional<Fields>& pending;
        Redirect redirect;
        Fields result;
        // Whether the pending sign-in ends with this link. Success, a provider's error and a wrong
        // state end it; a link with a missing field, or one that does not fit the pending
        // provider, leaves it waiting.
        bool is_over;
    };
    const std::optional<Fields> nobody;
    // For Google, the verifier and the redirect address come from the pending sign-in and only the
    // code from the link, and the state is dropped from the result. An error in the link wins over
    // a code beside it. An Apple error is accepted without a state, but a ticket with nobody
    // signing in is a state mismatch.
    for (const auto& [pending, redirect, result, is_over] : {
             Case{google,
                  {google_back, "/oauth2redirect", {{"state", "S"}, {"code", "C"}}},
                  {{"provider", "google"}, {"code", "C"}, {"code_verifier", "V"}, {"redirect_uri", "R"}},
                  true},
             Case{google,
                  {google_back, "/oauth2redirect", {{"state", "S"}, {"code", "C"}, {"error", "E"}}},
                  failed("google", "E"),
                  true},
             Case{google,
                  {google_back, "/oauth2redirect", {{"state", "S"}}},
                  failed("google", "missing_code_or_state"),
                  false},
             Case{google,
                  {google_back, "/oauth2redirect", {{"state", "T"}, {"code", "C"}}},
                  failed("google", "state_mismatch"),
                  true},
             Case{google,
                  {"tessaly", "/oauth2redirect", {{"state", "S"}, {"code", "C"}}},
                  {{"error", "unexpected_google_redirect"}},
                  false},
             Case{apple,
                  {google_back, "/oauth2redirect", {{"state", "S"}, {"code", "C"}}},
                  {{"error", "no_pending_google_login"}},
                  false},
             Case{apple,
                  {"tessaly", "/appleauth", {{"state", "S"}, {"apple_login_ticket", "L"}}},
                  {{"provider", "apple"}, {"apple_login_ticket", "L"}, {"state", "S"}},
                  true},
             Case{apple, {"tessaly", "/appleauth", {{"error", "E"}}}, failed("apple", "E"), true},
             Case{apple,
                  {"tessaly", "/appleauth", {{"state", "S"}}},
                  failed("apple", "missing_apple_login_ticket"),
                  false},
             Case{apple,
                  {"tessaly", "/appleauth", {{"state", "T"}, {"apple_login_ticket", "L"}}},
                  failed("apple", "state_mismatch"),
                  true},
             Case{nobody,
                  {"tessaly", "/appleauth", {{"apple_login_ticket", "L"}}},
                  failed("apple", "state_mismatch"),
                  true},
             Case{apple, {"tessaly", "", {{"state", "S"}}}, {{"error", "unexpected_redirect"}}, false},
         }) {
        const PhoneReading reading = read_phone_redirect(pending, redirect);
        // Names the path and the expected error, if there is one, since the cases have no titles.
        EXPECT_EQ(reading.result, result) << redirect.path << " " << result.get("error").value_or("");
        EXPECT_EQ(reading.is_over, is_over) << redirect.path << " " << result.get("error").value_or("");
    }
}

}  // namespace tessaly
