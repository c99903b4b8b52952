/*
 * Builds the address of Google's sign-in page from the fixed endpoint and an encoded query.
 */
#include "OrvikCode/tessaly/signin/pages.h"

#include "OrvikCode/tessaly/signin/web_address.h"

namespace tessaly {

// The caller must keep the same state and redirect_uri, since the answer is checked against the
// state and the code is exchanged with the address.
std::string google_page(const std::string& client_id, const std::string& redirect_uri,
                        const std::string& state, const std::string& code_challenge) {
    // S256 matches make_pkce, which hashes the verifier with SHA-256, so the two must change
    // together.
    return with_query(GOOGLE_AUTH_ENDPOINT, {
                                                {"client_id", client_id},
                                                {"redirect_uri", redirect_uri},
                                                {"response_type", "code"},
                                                {"scope", "openid email profile"},
                                                {"state", state},
                                                {"code_challenge", code_challenge},
                                                {"code_challenge_method", "S256"},
                                                {"prompt", "select_account"},
                                            });
}

}  // namespace tessaly
