// Versions are compared as texts, part by part; a fourth part tells builds of one version apart.
#pragma once

#include <string_view>

namespace tessaly {

// The first three parts: "1.2.3" of "1.2.3.4".
inline std::string_view release_of(std::string_view version) {
    std::size_t end = 0;
    for (int part = 0; part < 3 && end != version.npos; ++part) end = version.find('.', end + (part > 0));
    return version.substr(0, end);
}

inline bool is_same_version(std::string_view one, std::string_view other) {
    return release_of(one) == release_of(other);
}

}  // namespace tessaly
