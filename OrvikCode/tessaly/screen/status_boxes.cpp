/*
 * Builds the three small boxes of the top bar for the called suit, the trump and the score. Each
 * is a column with a caption above a tile, and both are kept on the table by name so that the tile
 * can be changed during play. The boxes differ only in names, caption and kind of tile.
 */
#include "OrvikCode/tessaly/screen/status_boxes.h"

#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/table/game_screen.h"

namespace tessaly {
namespace {

// Caption and tile share the height of the column equally.
constexpr Hint half{1, 0.5};

py::object caption(const std::string& text) {
    return parts::widget("RoundedLabel")("text"_a = text, "font_size"_a = GameScreen::font_size,
                                         "size_hint"_a = half, "padding"_a = py::make_tuple(0, 0),
                                         "color"_a = bn_text_color);
}

// Starts with the empty image, as no suit is known when the table is built.
py::object suit_tile() {
    return placed(display_tile(py::dict("image_source"_a = EMPTY_IMAGE), half),
                  {{"center_x", 0.5}, {"center_y", 0.5}});
}

// Unlike the suit tiles this one shows text, so it carries a font size and a colour.
py::object score_tile() {
    return placed(display_tile(py::dict("text"_a = "", "font_size"_a = GameScreen::font_size,
                                        "color"_a = score_label_color),
                               half),
                  {{"center_x", 0.5}, {"center_y", 0.5}});
}

// The caption above the tile, each kept under its name.
py::object status_box(const Table& table, const char* box, const char* label, const std::string& text,
                      const char* tile, py::object shown) {
    const py::object stacked = table.keep(box, column({0.1, 1}));
    return tree(stacked, {table.keep(label, caption(text)), table.keep(tile, std::move(shown))});
}

}  // namespace

py::object called_box(const Table& table) {
    return status_box(table, "called_box", "called_label", captions.call_label_text, "called_img",
                      suit_tile());
}

py::object trump_box(const Table& table) {
    return status_box(table, "trump_box", "trump_label", captions.trump_label_text, "trump_img", suit_tile());
}

py::object score_box(const Table& table) {
    // Here score_label is the caption and score_label_2 the tile with the score; only the caption
    // is among the translatable widgets.
    return status_box(table, "score_box", "score_label", captions.score_label_text, "score_label_2",
                      score_tile());
}

}  // namespace tessaly
