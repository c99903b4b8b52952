#include "OrvikCode/tessaly/account/credentials.h"

#include <algorithm>

namespace tessaly {
namespace {

constexpr int shortest_password = 6;

// UTF-8: a character is its first byte.
long length(std::string_view text) {
    return std::ranges::count_if(text, [](unsigned char byte) { return (byte & 0xC0) != 0x80; });
}

}  // namespace

bool is_email(std::string_view text) {
    const std::size_t at = text.rfind('@');
    return at != std::string_view::npos && text.find('.', at) != std::string_view::npos;
}

const kit::Text* fault_of(const Credentials& typed) {
    if (!is_email(typed.email)) return &invalid_email;
    if (length(typed.password) < shortest_password) return &short_password;
    return nullptr;
}

std::string name_for(const std::string& email, const std::string& nickname) {
    const bool is_chosen = !nickname.empty() && nickname != "Player";
    return is_chosen ? nickname : email.substr(0, email.find('@'));
}

}  // namespace tessaly
