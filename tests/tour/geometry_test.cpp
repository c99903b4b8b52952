/*
 * Checks where a tour panel and its arrow land, as plain numbers. A view holds the window, target,
 * margin and font size; place_panel turns it and a text height into a frame, which then feeds
 * arrow_to_target. Coordinates grow upwards, so a frame's y is its lower edge.
 */
#include "OrvikCode/tessaly/tour/geometry.h"

#include <gtest/gtest.h>

namespace tessaly {
namespace {

TourView view_of(Frame target, bool panel_above, double height = 600) {
    return {.overlay = {0, 0, 800, height},
            .target = target,
            .panel_above = panel_above,
            .margin = 12,
            .font_size = 16,
            .dp = 1};
}

TEST(TourPanel, GetsItsSizesFromTheWindowAndTheText) {
    const TourView view = view_of({300, 200, 100, 50}, false);
    EXPECT_NEAR(text_width(view), 369.92, 1e-9);
    const Panel panel = place_panel(view, 40);
    EXPECT_NEAR(panel.frame.width, 373.92, 1e-9);
    // The 40 of text, the 19.2 button and 16 more.
    EXPECT_NEAR(panel.frame.height, 75.2, 1e-9);
    EXPECT_NEAR(panel.button_height, 19.2, 1e-9);
    EXPECT_NEAR(panel.button_width, 64, 1e-9);
    // A text height of 10 is raised to 32, twice the font size.
    EXPECT_NEAR(place_panel(view, 10).text_height, 32, 1e-9);
}

TEST(TourPanel, StandsBesideTheTargetAndInsideTheWindow) {
    struct Case {
        Frame target;
        bool above;
        double x, y;
        double window_height = 600;
    };
    // Below the target y is 200 - 22 - 75.2 = 102.8, above it 200 + 50 + 22 = 272. Centring gives
    // x = 350 - 373.92 / 2 = 163.04, limited on the right to 800 - 12 - 373.92 = 414.08.
    const Case cases[] = {
        {{300, 200, 100, 50}, false, 163.04, 102.8},  {{300, 200, 100, 50}, true, 163.04, 272},
        {{300, 40, 100, 50}, false, 163.04, 112},    // no room below
        {{300, 500, 100, 50}, true, 163.04, 402.8},  // no room above
        {{700, 200, 100, 50}, false, 414.08, 102.8},  {{0, 0, 0, 0}, false, 12, 22},
        {{300, 109.2, 100, 50}, false, 163.04, 12},    // just enough room
        {{300, 30, 100, 50}, false, 163.04, 38, 120},  // no room at all
        {{300, 30, 100, 50}, true, 163.04, 12, 120},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(testing::Message()
                     << "target at " << c.target.x << ", " << c.target.y << ", above: " << c.above);
        const Frame panel = place_panel(view_of(c.target, c.above, c.window_height), 40).frame;
        EXPECT_NEAR(panel.x, c.x, 1e-9);
        EXPECT_NEAR(panel.y, c.y, 1e-9);
    }
}

TEST(TourArrow, LeavesThePanelTowardsTheTarget) {
    const Frame panel{100, 200, 200, 60};
    // The tip ends 4 inside the target's near edge, 350 + 4, and the shaft stops 16 short of it,
    // at the head's base.
    const Arrow up = arrow_to_target(panel, {190, 350, 20, 20}, 1);
    EXPECT_EQ(up.shaft, (std::array<double, 4>{200, 260, 200, 338}));
    EXPECT_EQ(up.head, (std::array<double, 6>{200, 354, 192, 338, 208, 338}));

    const Arrow down = arrow_to_target(panel, {190, 50, 20, 20}, 1);
    EXPECT_EQ(down.shaft, (std::array<double, 4>{200, 200, 200, 82}));

    // The target overlaps the panel's lower edge here, yet the head must still have finite
    // corners.
    const Arrow nowhere = arrow_to_target(panel, {190, 190, 20, 20}, 1);
    EXPECT_EQ(nowhere.head, (std::array<double, 6>{200, 194, 192, 178, 208, 178}));
}

TEST(Tour, LeavesTheTextsOfTheTableReadable) {
    // Two rows of buttons, with a caption right below the target's.
    TourView view = view_of({600, 550, 100, 40}, false);
    view.texts = {{630, 560, 40, 20}, {630, 510, 40, 20}, {100, 400, 40, 20}};
    // The usual top, 550 - 22 = 528, would cover the caption at 510 to 530, so the panel drops to
    // 14 below it.
    const Frame panel = place_panel(view, 40).frame;
    EXPECT_NEAR(panel.top(), 496, 1e-9);

    const Arrow arrow = arrow_to_target(panel, view.target, 1, view.texts);
    const auto [x, y, to_x, to_y] = arrow.shaft;
    // Interpolates the slanted shaft's x at the caption's upper edge, y = 530.
    const double x_at_caption = x + (to_x - x) * (530 - y) / (to_y - y);
    EXPECT_TRUE(x_at_caption < 630 || x_at_caption > 670) << x_at_caption;

    // Nowhere is free: the panel stays beside its target.
    view.texts = {{0, 0, 800, 545}};
    EXPECT_NEAR(place_panel(view, 40).frame.top(), 528, 1e-9);
}

}  // namespace
}  // namespace tessaly
