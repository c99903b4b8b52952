// What the user types to sign in or to register, and what of it is asked before the server is.
#pragma once

#include <string>
#include <string_view>

#include "kit/language.h"

namespace tessaly {

struct Credentials {
    std::string email, password;
};

inline constexpr kit::Text invalid_email{"请输入有效的电子邮件地址", "Please enter a valid email address"};
inline constexpr kit::Text short_password{"密码至少需要6个字符", "Password should be at least 6 characters"};

// An "@", and a "." somewhere behind the last one; the rest is for the mail to find out.
bool is_email(std::string_view text);

// What keeps these from being sent; null when nothing does.
const kit::Text* fault_of(const Credentials& typed);

// The name for a new account: the one in the settings, or for a user who never chose one, the address's.
std::string name_for(const std::string& email, const std::string& nickname);

}  // namespace tessaly
