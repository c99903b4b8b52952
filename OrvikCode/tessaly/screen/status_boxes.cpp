#include "OrvikCode/tessaly/screen/status_boxes.h"

#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/table/game_screen.h"

namespace tessaly {
namespace {

constexpr Hint half{1, 0.5};

py::object caption(const std::string& text) {
    return parts::widget("RoundedLabel")("text"_a = text, "font_size"_a = GameScreen::font_size, "size_hint"_a = half,
                                         "padding"_a = py::make_tuple(0, 0), "color"_a = bn_text_color);
}

py::object suit_tile() {
    return placed(display_tile(py::dict("image_source"_a = EMPTY_IMAGE), half), {{"center_x", 0.5}, {"center_y", 0.5}});
}

py::object score_tile() {
    return placed(display_tile(py::dict("text"_a = "", "font_size"_a = GameScreen::font_size,
                                        "color"_a = score_label_color),
                               half),
                  {{"center_x", 0.5}, {"center_y", 0.5}});
}

}  // namespace

py::object called_box(const Table& table) {
    return tree(table.keep("called_box", column({0.1, 1})), {
        table.keep("called_label", caption(captions.call_label_text)),
        table.keep("called_img", suit_tile()),
    });
}

py::object trump_box(const Table& table) {
    return tree(table.keep("trump_box", column({0.1, 1})), {
        table.keep("trump_label", caption(captions.trump_label_text)),
        table.keep("trump_img", suit_tile()),
    });
}

py::object score_box(const Table& table) {
    return tree(table.keep("score_box", column({0.1, 1})), {
        table.keep("score_label", caption(captions.score_label_text)),
        table.keep("score_label_2", score_tile()),
    });
}

}  // namespace tessaly
