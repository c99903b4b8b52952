/*
 * Turns a round's result into experience and carries it through levels and titles in the player's
 * records. add_round updates the statistics, prices the round at the level held before it, then
 * moves up as many levels as the experience pays for. The sums run in long long and are cut to the
 * int range when stored.
 */
#include "OrvikCode/tessaly/records/experience.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace tessaly {
namespace {

// A server that sends nonsense must not make the level loop endless.
int unit(const LevelRules& rules) { return rules.base_level_exp > 0 ? rules.base_level_exp : 200; }

int to_int(long long value) {
    return static_cast<int>(std::min<long long>(value, std::numeric_limits<int>::max()));
}

// With a base of 200, level 1 needs 400 and level 2 needs 600. The 1LL makes the product long long
// before it can overflow an int.
long long level_need(int level, const LevelRules& rules) { return (level + 1LL) * unit(rules); }

// Higher levels need more, so their rounds are worth more.
long long exp_scalar(int level, const LevelRules& rules) {
    const double worth = 0.6 * static_cast<double>(level_need(level, rules));
    // Rounds down but never below 1. With a base of 200, level 1 gives 240 / 1100 and so 1; level
    // 30 gives 3720 / 1700 and so 2.
    return std::max(1LL, static_cast<long long>(worth / (desired_levelup_rounds(level) * 100)));
}

void count_result(PlayerRecords& records, const RoundResult& result) {
    const bool won = result.is_in_winning_team;
    ++(won ? records.total_winning_rounds : records.total_losing_rounds);
    int& record = won ? records.best_winning_score : records.worst_losing_score;
    // Both records keep the highest total, the worst loss too.
    record = std::max(record, result.total_score);
}

}  // namespace

int next_level_exp(int level, const LevelRules& rules) { return to_int(level_need(level, rules)); }

int desired_levelup_rounds(int level) { return 10 + static_cast<int>(std::pow(level, 0.6)); }

// A title takes twice the level of the one before: 5 gives 0, 10 gives 1, 20 gives 2, 40 gives 3.
// Lower levels are caught first, as their logarithm would be negative or, at 0, infinite.
int title_level_of(int level) { return level < 5 ? 0 : static_cast<int>(std::log2(level / 5.0)); }

int round_points(const RoundResult& result) {
    if (!result.is_in_winning_team) return result.is_1v3 ? 140 : 40;
    const int total = result.total_score;
    // Points grow away from the middle on both sides: 3 gives 200, 20 gives 120, 40 to 119 give
    // 80, 120 gives 160. The division is whole, so 159 is still worth 160.
    const int points = total >= 80 ? 80 * (total / 40 - 1) : total >= 40 ? 80 : total >= 5 ? 120 : 200;
    return points + (result.is_1v3 ? 200 : 0);
}

Award add_round(PlayerRecords& records, const RoundResult& result, const LevelRules& rules, int ad_bonus) {
    records.current_level = std::max(records.current_level, 1);
    count_result(records, result);

    const long long cap = rules.exp_additional_max > 0 ? rules.exp_additional_max : 1000;
    // The cap comes before the multiplier: 1200 points under a cap of 1000 with 4 people make
    // 4000.
    const long long points = std::min<long long>(round_points(result), cap) * result.num_user;
    Award award;
    award.exp = (points + rules.exp_bonus) * exp_scalar(records.current_level, rules) + ad_bonus;

    long long exp = records.current_exp + award.exp;
    // One award can pass several levels. At level 1 with a base of 200, 390 plus 200 makes 590;
    // 400 of it pays for level 2 and 190 remain, short of the next 600.
    for (; exp >= level_need(records.current_level, rules); award.is_level_up = true) {
        exp -= level_need(records.current_level, rules);
        ++records.current_level;
    }
    records.current_exp = to_int(exp);
    records.next_level_exp = next_level_exp(records.current_level, rules);

    const int title_level = title_level_of(records.current_level);
    award.is_title_level_up = records.current_title_level < title_level;
    // A title already held is never lowered, even if the level alone would give less.
    records.current_title_level = std::max(records.current_title_level, title_level);
    return award;
}

int shown_title_level(int title_level) { return std::clamp(title_level, 0, HIGHEST_TITLE_LEVEL); }

}  // namespace tessaly
