#include "OrvikCode/tessaly/account/credentials.h"

#include <algorithm>

#include "OrvikCode/tessaly/common/short_line.h"

namespace tessaly {
namespace {

constexpr int shortest_password = 6;

}  // namespace

bool is_email(std::string_view text) {
    const std::size_t at = text.rfind('@');
    return at != std::string_view::npos && text.find('.', at) != std::string_view::npos;
}

const kit::Text* fault_of(const Credentials& typed) {
    if (!is_email(typed.email)) return &invalid_email;
    if (std::ranges::count_if(typed.password, begins_character) < shortest_password) return &short_password;
    return nullptr;
}

std::string name_for(const std::string& email, const std::string& nickname) {
    const bool is_chosen = !nickname.empty() && nickname != "Player";
    return is_chosen ? nickname : email.substr(0, email.find('@'));
}

}  // namespace tessaly
