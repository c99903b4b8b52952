/*
 * Makes the pictures, the progress bar and the value labels for the records popup and keeps them
 * on the table by name, without giving them a parent here. The belt is chosen by the player's
 * title level at the time the screen is built.
 */
#include "OrvikCode/tessaly/screen/records_widgets.h"

#include "OrvikCode/tessaly/common/assets.h"
#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/records/records_popup.h"
#include "OrvikCode/tessaly/table/game_screen.h"

namespace tessaly {
namespace {

std::string image_file(const std::string& name) { return must_find(img_path + "/" + name); }

py::object badge(const std::string& name) {
    // The empty hint stops a layout from resizing the badge, so this size holds. The two scales
    // may differ, and the fill mode then stretches the picture to match.
    const Size size = {dp(300 * GameScreen::scale_x), dp(300 * GameScreen::scale_y)};
    return parts::widget("FitImage")("source"_a = image_file(name), "size_hint"_a = Hint{}, "size"_a = size,
                                     "fit_mode"_a = "fill");
}

}  // namespace

void make_records_widgets(const Table& table) {
    table.keep("level_star", picture(image_file("level_star.png")));
    table.keep("title_belt", picture(title_belt_file(player_records.current_title_level)));
    table.keep("level_up_img", badge("level_up.zip"));
    table.keep("title_up_img", badge("title_up.zip"));
    table.keep("exp_progress_bar", parts::widget("LabeledProgressBar")());
    for (const char* label : {"level_value_label", "title_value_label", "win_value_label", "lose_value_label",
                              "best_value_label", "worst_value_label"}) {
        table.keep(label, parts::widget("RoundedLabel")("padding"_a = py::make_tuple(0, 0)));
    }
}

}  // namespace tessaly
