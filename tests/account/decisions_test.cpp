/*
 * Checks which fault an email and password have, which name a new account gets, and how a run of
 * sign-in days grows and pays.
 */
#include <gtest/gtest.h>

#include "OrvikCode/tessaly/account/credentials.h"
#include "OrvikCode/tessaly/account/days_in_a_row.h"

namespace tessaly {
namespace {

TEST(Account, WhatIsSentToTheServer) {
    struct Case {
        const char *email, *password;
        const kit::Text* fault;
    };
    for (const Case& c : {Case{"ling@example.org", "secret", nullptr},
                          {"@example.org", "secret", nullptr},
                          {"a@b@example.org", "secret", nullptr},
                          {"a@example.", "密码密码密码", nullptr},
                          {"a@example.org", "密码密码密", &short_password},
                          {"a@example.org", "", &short_password},
                          {"a@example.org@b", "secret", &invalid_email},
                          {"a.b@example", "secret", &invalid_email},
                          {"example.org", "secret", &invalid_email},
                          {"", "", &invalid_email}}) {
        EXPECT_EQ(fault_of({c.email, c.password}), c.fault) << c.email << " " << c.password;
    }
}

TEST(Account, NameOfANewAccount) {
    // The name ends at the first @; `Player` and an empty name both give way to it.
    EXPECT_EQ(name_for("ling@home@example.org", "Player"), "ling");
    EXPECT_EQ(name_for("ling@example.org", ""), "ling");
    EXPECT_EQ(name_for("@example.org", "Player"), "");
    EXPECT_EQ(name_for("ling@example.org", "小明"), "小明");
}

TEST(Account, DaysInARow) {
    struct Case {
        int days_since, days_so_far;
        std::optional<int> days;
        int bonus;
    };
    // A gap of one day extends the run, two days reset it to 0, and zero or less gives no value.
    // The bonus is 100 a day up to 5000, so 61 days pay no more than 50.
    for (const Case& c : {Case{1, 0, 1, 100},
                          {1, 49, 50, 5000},
                          {1, 60, 61, 5000},
                          {2, 60, 0, 0},
                          {0, 4, {}, 0},
                          {-1, 4, {}, 0}}) {
        EXPECT_EQ(days_in_a_row(c.days_since, c.days_so_far), c.days) << c.days_since;
        EXPECT_EQ(sign_in_bonus(c.days.value_or(0)), c.bonus) << c.days_so_far;
    }
}

}  // namespace
}  // namespace tessaly
