// The decisions of the start-up that need no window and no interpreter.
#include <gtest/gtest.h>

#include "OrvikCode/tessaly/common/short_line.h"
#include "OrvikCode/tessaly/startup/avatar_name.h"
#include "OrvikCode/tessaly/startup/version.h"
#include "OrvikCode/tessaly/startup/window_scale.h"

namespace tessaly {

TEST(Version, ThreePartsMakeARelease) {
    struct Case {
        const char *server, *own;
        bool same;
    };
    for (const auto& [server, own, same] : {
             Case{"1.2.3", "1.2.3", true},
             Case{"1.2.3.9", "1.2.3", true},
             Case{"1.2", "1.2.3", false},
             Case{"1.10.3", "1.1.3", false},
             Case{"1.1.3", "1.10.3", false},
             Case{"beta", "beta", true},
             Case{"", "1", false},
         }) {
        EXPECT_EQ(is_same_version(server, own), same) << server << " and " << own;
    }
}

TEST(AvatarName, IsTheLastPartOfAPathOfAnySystem) {
    // A bare file name is no path, and neither is a web address, although it contains slashes.
    EXPECT_FALSE(is_avatar_path("avatar_3.zip"));
    EXPECT_FALSE(is_avatar_path("https://example.org/a/b.png"));
    ASSERT_TRUE(is_avatar_path("/home/ling/avatars/avatar_3.zip"));
    EXPECT_EQ(avatar_name("/home/ling/avatars/avatar_3.zip"), "avatar_3.zip");
    EXPECT_EQ(avatar_name("C:\\Users\\Ling\avatars\avatar_3.zip"), "avatar_3.zip");
}

TEST(WindowScale, TakesTheTighterSideOnlyWhenTheWindowIsTooSmall) {
    struct Case {
        std::array<double, 2> window;
        double overall;
    };
    // Against 800 x 600, a window of 1600 x 900 has the ratios 2 and 1.5 and takes the larger.
    // With 1600 x 300 they are 2 and 0.5; one is below 1, so the smaller is taken.
    for (const auto& [window, overall] : {Case{{800, 600}, 1}, Case{{1600, 600}, 2}, Case{{400, 600}, 0.5},
                                          Case{{1600, 300}, 0.5}, Case{{1600, 900}, 2}}) {
        EXPECT_DOUBLE_EQ(window_scale(window, {800, 600}).overall, overall)
            << window[0] << " x " << window[1];
    }
}

TEST(ShortLine, IsWhatFitsOfAnyText) {
    EXPECT_TRUE(is_short_line("1.2.3"));
    EXPECT_FALSE(is_short_line(""));
    EXPECT_FALSE(is_short_line("<html>\n<body>"));
    EXPECT_FALSE(is_short_line(std::string(41, '1')));

    std::string long_name, forty;
    for (int i = 0; i < 1000; ++i) long_name += "明";
    // The limit counts characters and not bytes: this sign takes three bytes in UTF-8, so forty of
    // them are 120 bytes and still fit.
    for (int i = 0; i < 40; ++i) forty += "明";
    EXPECT_TRUE(is_short_line(forty));
    EXPECT_EQ(short_line(long_name), forty);
    // The length is given because the text starts with a zero byte, which would otherwise end it.
    // Control characters and blanks at the front vanish, and a run of them between words becomes
    // one space.
    EXPECT_EQ(short_line(std::string_view("\0\tMing\r\n the\x7f Merciless", 23)), "Ming the Merciless");
}

}  // namespace tessaly
