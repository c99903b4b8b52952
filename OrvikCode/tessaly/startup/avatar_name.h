// The name of an avatar file that came as a path of some system.
#pragma once

#include <string>

namespace tessaly {

inline bool is_avatar_path(const std::string& avatar) {
    return !avatar.starts_with("http") && avatar.find_first_of("/\\") != std::string::npos;
}

inline std::string avatar_name(std::string path) {
    if (path.find('\\') == std::string::npos) return path.substr(path.rfind('/') + 1);
    // "\avatar" was once taken for an escape: its "\a" arrived as a bell character.
    for (std::size_t bell; (bell = path.find('\a')) != std::string::npos;) path.replace(bell, 1, "\\a");
    return path.substr(path.rfind('\\') + 1);
}

}  // namespace tessaly
