// What the panel says.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "kit/language.h"

namespace buddy {

using kit::Text;

// The titles of a table's host, from level 1 to 13.
inline constexpr Text level_titles[] = {
    {"新手上路", "Novice"},       {"初出茅庐", "Beginner"},     {"小试牛刀", "Apprentice"},
    {"渐入佳境", "Adept"},        {"资深专家", "Advanced"},     {"心领神会", "Expert"},
    {"炉火纯青 I", "Master I"},   {"炉火纯青 II", "Master II"}, {"炉火纯青 III", "Master III"},
    {"炉火纯青 IV", "Master IV"}, {"炉火纯青 V", "Master V"},   {"炉火纯青 VI", "Master VI"},
    {"登峰造极", "Grand Master"},
};

// The nearest level that has a title; none (0) is the first.
int title_level(double level);

// The name on a friend's row. Who has no address shows no level.
std::string name_with_level(std::string_view language, const std::string& name, const std::string& email,
                            const std::string& level);

struct TableTexts {
    std::string host, title, status;
};
TableTexts table_texts(std::string_view language, const std::string& host, int title_level,
                       std::string_view status);

// What is said once the lists are loaded: what happened before, then the count.
std::string loaded_text(std::string_view language, const std::vector<std::string>& notes, int rows);

// The e-mail that recommends the game.
struct Invitation {
    std::string subject, body;
};
Invitation invitation(std::string_view language, const std::string& nickname, const std::string& web_address);

}  // namespace buddy
