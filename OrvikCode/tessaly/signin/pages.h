// The pages on which the user signs in.
#pragma once

#include <string>

namespace tessaly {

inline std::string GOOGLE_AUTH_ENDPOINT = "https://accounts.google.com/o/oauth2/auth";
// The game's own web server leads to Apple from here. Set with the room, from the installation's web address.
inline std::string APPLE_WEB_START_ENDPOINT;
inline constexpr const char* apple_start_path = "/account/apple/start/";

// Google's page, asked for a code that only the holder of the challenge's verifier can exchange.
std::string google_page(const std::string& client_id, const std::string& redirect_uri,
                        const std::string& state, const std::string& code_challenge);

}  // namespace tessaly
