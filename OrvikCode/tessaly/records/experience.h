// What a finished round brings: experience, levels, titles and the statistics.
#pragma once

#include "OrvikCode/tessaly/state/records.h"

namespace tessaly {

inline constexpr int HIGHEST_TITLE_LEVEL = 12;

struct LevelRules {
    int base_level_exp = 200;
    int exp_additional_max = 1000;  // cap of a round's points
    int exp_bonus = 0;              // of every round
};

struct RoundResult {
    bool is_in_winning_team = false;
    bool is_1v3 = false;  // the local player defended alone
    int total_score = 0;  // of the attacking side, whoever won
    int num_user = 1;     // people at the table; multiplies the points
};

struct Award {
    long long exp = 0;
    bool is_level_up = false;
    bool is_title_level_up = false;
};

// The experience that a level needs.
int next_level_exp(int level, const LevelRules& rules);
// In how many rounds a level is meant to be passed.
int desired_levelup_rounds(int level);
int title_level_of(int level);

// A round's points before cap, bonus and multiplier.
int round_points(const RoundResult& result);

// `ad_bonus` is added once, after the multiplier.
Award add_round(PlayerRecords& records, const RoundResult& result, const LevelRules& rules, int ad_bonus = 0);

// A title level as titles and belts exist for it.
int shown_title_level(int title_level);

}  // namespace tessaly
