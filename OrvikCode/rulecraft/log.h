// Where the rules write what they see and decide. Whoever uses them says where that goes.
#pragma once

#include <atomic>
#include <string>
#include <vector>

#include "OrvikCode/rulecraft/cards.h"

namespace rulecraft {

enum class Level : int { debug = 10, info = 20, error = 40, off = 100 };

struct RankedPlay {
    Cards cards;
    double score;
};

class Log {
  public:
    virtual ~Log() = default;
    virtual void line(Level level, const std::string& text) = 0;
    // The computer player's ten best plays, best first.
    virtual void choices(int player, const std::vector<RankedPlay>& best);
};

// `log` must live as long as the program. Lines below `level` are not even put together.
void set_log(Log* log, Level level);
Log* log_at(Level level);

inline std::string to_text(const std::string& part) { return part; }
inline std::string to_text(std::string_view part) { return std::string(part); }
inline std::string to_text(const char* part) { return part; }
inline std::string to_text(int part) { return std::to_string(part); }
inline std::string to_text(bool part) { return part ? "True" : "False"; }
inline std::string to_text(CardSpan part) { return text(part); }
inline std::string to_text(const Cards& part) { return text(CardSpan(part)); }
std::string to_text(const std::vector<int>& numbers);
std::string to_text(const std::vector<Cards>& lists);

template <class... Parts>
void write(Level level, const Parts&... parts) {
    if (Log* log = log_at(level)) log->line(level, (to_text(parts) + ...));
}

}  // namespace rulecraft
