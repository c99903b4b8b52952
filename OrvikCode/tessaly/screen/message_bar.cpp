#include "OrvikCode/tessaly/screen/message_bar.h"

#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/table/game_screen.h"

namespace tessaly {

py::object message_bar(const Table& table) {
    const py::object line = from("kivy.uix.label", "Label")(
        "text"_a = app_version_msg.empty() ? exp_award_msg : app_version_msg, "font_size"_a = GameScreen::font_size,
        "bold"_a = true, "color"_a = window_text_color, "size_hint"_a = Hint{0.4, 1});
    return tree(placed(table.keep("message_bar", strip(3, {1, std::nullopt})), {{"center_x", 0.5}, {"y", 0.285}}), {
        spacer({0.3, 1}),
        table.keep("message_label", line),
        spacer({0.3, 1}),
    });
}

}  // namespace tessaly
