/*
 * Checks how a finished round turns into experience, levels, titles and statistics. `add_round`
 * changes the records it is given and returns the award. The needs, points and titles are also
 * checked alone, and the other tests build on those numbers.
 */
#include "OrvikCode/tessaly/records/experience.h"

#include <gtest/gtest.h>

namespace tessaly {
namespace {

constexpr LevelRules rules{200, 1000, 0};

TEST(Experience, LevelCurve) {
    struct Case {
        int level, need, rounds;
        long long scalar;
    };
    // The need is 200 * (level + 1), so 400 at level 1. An empty round is a lost one worth 40
    // points, multiplied by a scalar that grows with the level.
    for (const Case& c : {Case{1, 400, 11, 1},
                          {10, 2200, 13, 1},
                          {27, 5600, 17, 1},
                          {28, 5800, 17, 2},
                          {49, 10000, 20, 3},
                          {76, 15400, 23, 4},
                          {100, 20200, 25, 4}}) {
        EXPECT_EQ(next_level_exp(c.level, rules), c.need) << c.level;
        EXPECT_EQ(desired_levelup_rounds(c.level), c.rounds) << c.level;
        PlayerRecords records{.current_level = c.level};
        EXPECT_EQ(add_round(records, {}, rules).exp, 40 * c.scalar) << c.level;
    }
}

TEST(Experience, PointsOfARound) {
    struct Case {
        int total, won;
    };
    // Below 80 a win pays less as the total rises. From 80 on it pays 80, and 80 more for each
    // full 40 above: 700 gives (15 + 1) * 80 = 1280. The second flag adds 200 to a win and 100 to
    // a loss.
    for (const Case& c : {Case{0, 200},
                          {4, 200},
                          {5, 120},
                          {39, 120},
                          {40, 80},
                          {79, 80},
                          {80, 80},
                          {119, 80},
                          {120, 160},
                          {200, 320},
                          {700, 1280}}) {
        EXPECT_EQ(round_points({true, false, c.total}), c.won) << c.total;
        EXPECT_EQ(round_points({true, true, c.total}), c.won + 200) << c.total;
        EXPECT_EQ(round_points({false, false, c.total}), 40) << c.total;
        EXPECT_EQ(round_points({false, true, c.total}), 140) << c.total;
    }
}

TEST(Experience, CapThenPeopleThenBonuses) {
    PlayerRecords records;
    // The 1280 points are cut to 1000 before the factor 3; both bonuses come after the cap.
    EXPECT_EQ(add_round(records, {true, false, 700, 3}, {200, 1000, 200}, 300).exp, 1000 * 3 + 200 + 300);
}

TEST(Experience, SeveralLevelsAtOnce) {
    PlayerRecords records;
    // 1000 + 100 points pay 400 for level 1 and 600 for level 2, which leaves 100 towards the 800
    // of level 3.
    const Award award = add_round(records, {true, false, 700}, {200, 1000, 100});
    EXPECT_TRUE(award.is_level_up);
    EXPECT_FALSE(award.is_title_level_up);
    EXPECT_EQ(records.current_level, 3);
    EXPECT_EQ(records.current_exp, 100);
    EXPECT_EQ(records.next_level_exp, 800);
}

TEST(Experience, ExactNeedRaisesTheLevel) {
    PlayerRecords records{.current_exp = 360};
    EXPECT_TRUE(add_round(records, {}, rules).is_level_up);
    EXPECT_EQ(records.current_level, 2);
    EXPECT_EQ(records.current_exp, 0);
}

TEST(Experience, TitlesRiseAndNeverFall) {
    PlayerRecords records{.current_level = 9, .current_exp = 1999};
    EXPECT_TRUE(add_round(records, {}, rules).is_title_level_up);
    EXPECT_EQ(records.current_title_level, 1);
    records.current_title_level = 5;
    EXPECT_FALSE(add_round(records, {}, rules).is_title_level_up);
    EXPECT_EQ(records.current_title_level, 5);
    // Title 1 starts at level 10 and each further one at twice the level before: 80 is 10 * 2 * 2
    // * 2, title 4.
    for (const auto& [level, title] :
         {std::pair{1, 0}, {4, 0}, {9, 0}, {10, 1}, {19, 1}, {20, 2}, {79, 3}, {80, 4}, {20480, 12}}) {
        EXPECT_EQ(title_level_of(level), title) << level;
    }
}

TEST(Experience, Statistics) {
    // Both keep the higher score: 55 does not replace 60, but 95 replaces 90.
    PlayerRecords records{.best_winning_score = 60, .worst_losing_score = 90};
    add_round(records, {true, false, 55}, rules);
    add_round(records, {false, false, 95}, rules);
    EXPECT_EQ(records.total_winning_rounds, 1);
    EXPECT_EQ(records.total_losing_rounds, 1);
    EXPECT_EQ(records.best_winning_score, 60);
    EXPECT_EQ(records.worst_losing_score, 95);
}

TEST(Experience, UnusableServerValuesStillEnd) {
    // The level counts as 1 and the step as 200: 500 + 200 - 400 leaves 300 at level 2. A step of
    // 0 would make every need 0 and the rise endless.
    PlayerRecords records{.current_level = -3, .current_exp = 500};
    add_round(records, {true}, {0, 0, 0});
    EXPECT_EQ(records.current_level, 2);
    EXPECT_EQ(records.current_exp, 300);
}

}  // namespace
}  // namespace tessaly
