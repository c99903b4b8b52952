/*
 * Puts the headers of a call together and leaves the request itself to send(), which answers even
 * when the server does not. Calls for a signed-in user take signed_headers(), which renews the
 * token and makes sure that the user is still the same one; calls before signing in carry only the
 * language.
 */
#include "OrvikCode/services/servercourier/client.h"

#include "kit/log.h"

namespace courier {

py::dict Client::plain_headers() const {
    py::dict headers;
    headers["Accept-Language"] = language;
    return headers;
}

py::dict Client::signed_headers() const {
    py::dict headers = plain_headers();
    kit::guarded("Reading the sign-in", [&] {
        const py::object caller = token_manager.attr("refresh_token");
        if (!py::bool_(caller) && !py::bool_(token_manager.attr("access_token"))) return;
        token_manager.attr("refresh_if_needed")();
        // Renewing takes a while, and somebody else may have signed in.
        const py::object signed_in = token_manager.attr("refresh_token");
        const bool is_lost = py::bool_(caller) && !py::bool_(signed_in);
        if (is_lost && !on_sign_in_lost.is_none()) on_sign_in_lost();
        // If the refresh token was "A" before and is "B" now, the call leaves without
        // Authorization, rather than in the name of whoever signed in meanwhile.
        if (!caller.equal(signed_in)) return;
        const py::object token = token_manager.attr("access_token");
        if (py::bool_(token)) headers["Authorization"] = py::str("Bearer {}").format(token);
    });
    // Outside the guard, so that the session is named even when reading the tokens failed.
    if (!session_id.is_none()) headers["X-Session-Id"] = py::str(session_id);
    return headers;
}

Answer Client::call(const char* verb, const std::string& path, const py::object& body,
                    const py::object& files) const {
    return send(verb, base_url + path, signed_headers(), body, files, language);
}

Answer Client::post_unsigned(const std::string& path, const py::dict& body) const {
    return send("POST", base_url + path, plain_headers(), body, py::none(), language);
}

void Client::logout() const {
    const py::object refresh_token = token_manager.attr("refresh_token");
    if (py::bool_(refresh_token)) {
        py::dict body;
        body["refresh"] = refresh_token;
        post("/auth/logout/", body);
    }
    kit::guarded("Forgetting the sign-in", [&] { token_manager.attr("clear_tokens")(); });
}

}  // namespace courier
