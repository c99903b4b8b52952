/*
 * Compares the English and Chinese texts of the friends view with what is expected for ordinary,
 * empty and out-of-range input.
 */
#include "OrvikCode/buddyview/texts.h"

#include <gtest/gtest.h>

namespace buddy {
namespace {

TEST(FriendsTexts, TheLevelIsShownWithTheAddressKnown) {
    struct Case {
        const char *language, *name, *email, *level, *shown;
    };
    // An empty language gives English, the level is shown as the text it came as, and an empty
    // email drops it altogether.
    for (const Case& c : {Case{"ENG", "Robin", "r@x.org", "3", "Robin (Level: 3)"},
                          {"CHN", "小明", "m@x.org", "3", "小明 (等级: 3)"},
                          {"", "Robin", "r@x.org", "2.0", "Robin (Level: 2.0)"},
                          {"CHN", "Unknown", "", "1", "Unknown"}}) {
        EXPECT_EQ(name_with_level(c.language, c.name, c.email, c.level), c.shown);
    }
}

TEST(FriendsTexts, TablesAreListedWithTheTitleOfTheirHost) {
    struct Case {
        const char* language;
        double level;
        const char *status, *title, *state;
    };
    // Levels as far off as -3 and 99, and fractions, still get a title. The status has to match
    // exactly: `Started` and `full` are both shown as waiting.
    for (const Case& c : {Case{"ENG", 1, "waiting", "Host title: Novice ", "Table status: Waiting"},
                          {"ENG", 7, "started", "Host title: Master I ", "Table status: Started"},
                          {"ENG", 99, "Started", "Host title: Grand Master ", "Table status: Waiting"},
                          {"CHN", -3, "full", "管理员称号：新手上路 ", "牌桌状态：等待中"},
                          {"CHN", 12.9, "started", "管理员称号：炉火纯青 VI ", "牌桌状态：已开局"}}) {
        const TableTexts texts = table_texts(c.language, "Robin", title_level(c.level), c.status);
        EXPECT_EQ(texts.title, c.title);
        EXPECT_EQ(texts.status, c.state);
    }
}

TEST(FriendsTexts, WhatHappenedStaysBesideTheCount) {
    struct Case {
        const char* language;
        std::vector<std::string> notes;
        const char* shown;
    };
    // Empty notes are dropped and a repeated one is shown once, so three notes with `Offline.`
    // twice give two before the count.
    for (const Case& c :
         {Case{"ENG", {""}, "Loaded 1 records"},
          {"CHN", {"已拒绝请求。"}, "已拒绝请求。 · 已加载 1 行记录"},
          {"ENG", {"Gone.", "Offline.", "Offline."}, "Gone. · Offline. · Loaded 1 records"}}) {
        EXPECT_EQ(loaded_text(c.language, c.notes, 1), c.shown);
    }
}

}  // namespace
}  // namespace buddy
