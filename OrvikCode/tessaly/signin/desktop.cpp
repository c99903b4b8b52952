/*
 * Describes the two desktop sign-ins to sign_in_in_browser, which does the serving and waiting.
 * Each supplies a mode, a text for when nothing came back, and a function that builds the page's
 * address once the redirect address and the state are known.
 */
#include "OrvikCode/tessaly/signin/desktop.h"

#include "OrvikCode/tessaly/signin/loopback.h"
#include "OrvikCode/tessaly/signin/pages.h"
#include "OrvikCode/tessaly/signin/web_address.h"
#include "kit/log.h"

namespace tessaly {

Fields start_google_login_desktop(const std::string& client_id) {
    const auto [code_verifier, code_challenge] = make_pkce();
    Fields result = sign_in_in_browser({
        .name = "start_google_login_desktop",
        .mode = "code",
        .no_answer = {"缺少授权代码，登录取消或失败了。", "No code received, sign in canceled or failed."},
        .page =
            [&](const std::string& redirect_uri, const std::string& state) {
                return google_page(client_id, redirect_uri, state, code_challenge);
            },
    });
    // The order becomes code, code_verifier, redirect_uri. A result with a code has it in first
    // place, so begin() + 1 is valid; an "error" result stays as it is.
    if (result.get("code")) result.emplace(result.begin() + 1, "code_verifier", code_verifier);
    return result;
}

Fields start_apple_login_desktop(const std::string& platform) {
    kit::log_info("start_apple_login_desktop: platform is " + platform);
    return sign_in_in_browser({
        .name = "start_apple_login_desktop",
        .mode = "tokens",
        .no_answer = {"没有收到反馈结果，登录取消或失败了。",
                      "No result received, sing in canceled or failed."},
        .page =
            [&](const std::string& redirect_uri, const std::string& state) {
                return with_query(
                    APPLE_WEB_START_ENDPOINT,
                    {{"platform", platform}, {"local_redirect_uri", redirect_uri}, {"desktop_state", state}});
            },
    });
}

}  // namespace tessaly
