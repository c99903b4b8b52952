// The address with which Google sends a signed-in user back to the application on a phone.
#pragma once

#include <string>

namespace tessaly {

inline constexpr const char* google_scheme_start = "com.googleusercontent.apps";
inline constexpr const char* google_redirect_path = "/oauth2redirect";

// Its client id, "123-abc.apps.googleusercontent.com", turned round.
inline std::string google_scheme(std::string client_id) {
    const std::string domain = ".apps.googleusercontent.com";
    for (std::size_t at; (at = client_id.find(domain)) != std::string::npos;)
        client_id.erase(at, domain.size());
    return std::string(google_scheme_start) + "." + client_id;
}

}  // namespace tessaly
