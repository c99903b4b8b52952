/*
 * Holds the one log that the whole program shares and the lowest level that gets through. Until
 * `set_log` is called, the level is off and the pointer null, so `log_at` answers null and `write`
 * does nothing.
 */
#include "OrvikCode/rulecraft/log.h"

#include <cmath>
#include <cstdio>

namespace rulecraft {
namespace {

std::atomic<Log*> current_log = nullptr;
std::atomic<Level> lowest_level = Level::off;

template <class T>
std::string list_text(const std::vector<T>& items) {
    std::string list = "[";
    // The comma waits until some text follows the bracket: 1 and 2 give "[1, 2]".
    for (const T& item : items) list += (list.size() > 1 ? ", " : "") + to_text(item);
    return list + "]";
}

}  // namespace

void set_log(Log* log, Level level) {
    // The log goes in before the level, so the first opening of the level already finds it.
    current_log = log;
    lowest_level = level;
}

Log* log_at(Level level) { return level >= lowest_level ? current_log.load() : nullptr; }

void Log::choices(int player, const std::vector<RankedPlay>& best) {
    std::string list;
    for (const RankedPlay& play : best) {
        char score[32];
        std::snprintf(score, sizeof score, "%.2f", play.score);
        list += (list.empty() ? "" : ", ") + text(CardSpan(play.cards)) + " " + score;
    }
    line(Level::debug, "Player " + std::to_string(player) + " strategic choices: [" + list + "]");
}

std::string to_text(const std::vector<int>& numbers) { return list_text(numbers); }
std::string to_text(const std::vector<Cards>& lists) { return list_text(lists); }

}  // namespace rulecraft
