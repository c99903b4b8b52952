// The local user's progress, and who is signed in.
#pragma once

#include <optional>
#include <string>

#include "kit/record.h"

namespace tessaly {

struct PlayerRecords {
    int current_level = 1;
    int current_exp = 0;
    int next_level_exp = 150;
    int current_title_level = 0;
    int total_winning_rounds = 0;
    int total_losing_rounds = 0;
    int best_winning_score = 0;
    int worst_losing_score = 0;

    template <class Self, class F>
    static void fields(Self& self, F f) {
        f("current_level", self.current_level);
        f("current_exp", self.current_exp);
        f("next_level_exp", self.next_level_exp);
        f("current_title_level", self.current_title_level);
        f("total_winning_rounds", self.total_winning_rounds);
        f("total_losing_rounds", self.total_losing_rounds);
        f("best_winning_score", self.best_winning_score);
        f("worst_losing_score", self.worst_losing_score);
    }
    bool operator==(const PlayerRecords&) const = default;
};

inline const PlayerRecords player_records_default;
inline PlayerRecords player_records;

// What this device's file holds: the records of who is signed out, and what an account has yet to hear of.
pybind11::dict records_file(const pybind11::object& token_manager);

// The records in it; none without a file, or when it holds nothing.
std::optional<PlayerRecords> stored_records(const pybind11::object& token_manager);

// Takes them, when there are any.
void load_local_records();

// Writes these entries into the file, beside what it holds.
void keep_on_device(const pybind11::dict& entries);

inline bool IS_LOGGED_IN = false;
inline unsigned sign_in_number = 0;  // each sign-in and each sign-out raises it

// Who asks the server something. The answer can come when somebody else is signed in, and is not for them.
class Asker {
  public:
    bool is_gone() const { return number_ != sign_in_number; }

  private:
    unsigned number_ = sign_in_number;
};

inline std::string LOGGED_IN_METHOD = "pass";  // or "oauth"
inline constexpr int LOGIN_REMINDER_LEVEL = 10;

}  // namespace tessaly
