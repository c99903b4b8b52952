// Who sits at the online table, by the server's seat number.
#pragma once

#include <map>
#include <optional>
#include <string>
#include <variant>

#include "OrvikCode/tessaly/state/settings.h"

namespace tessaly {

// A seat as the server writes it, as a number or a text; nothing when it names none.
using SeatNo = std::variant<std::monostate, int, std::string>;

struct SeatedUser {
    std::variant<std::monostate, long, std::string> user_id;  // nothing for an empty seat
    std::optional<std::string> nickname, avatar;
    std::optional<int> title_level;

    template <class Self, class F>
    static void fields(Self& self, F f) {
        f("user_id", self.user_id);
        f("nickname", self.nickname);
        f("avatar", self.avatar);
        f("title_level", self.title_level);
    }
};

using TableSeats = std::map<std::string, SeatedUser>;  // "0" to "3"

inline const TableSeats table_seats_default = [] {
    TableSeats seats;
    for (std::size_t seat = 0; seat < avatar_files_default.size(); ++seat) {
        const std::string number = std::to_string(seat);
        seats[number] = {.user_id = {},
                         .nickname = "Player_" + number,
                         .avatar = avatar_files_default[seat],
                         .title_level = {}};
    }
    return seats;
}();
inline TableSeats table_seats = table_seats_default;

inline std::optional<int> my_seat_no;
inline bool is_table_host = false;  // the user opened the table

}  // namespace tessaly
