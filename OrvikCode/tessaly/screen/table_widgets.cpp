/*
 * Small builders for the Kivy widgets of which the table is made: grids, columns, spacers,
 * buttons, tiles and pictures. They return new widgets without a parent, and the caller places and
 * adds them. Sizes are mostly shares of the parent, while gaps and fonts are fixed when a widget
 * is made.
 */
#include "OrvikCode/tessaly/screen/table_widgets.h"

#include <algorithm>

#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/table/game_screen.h"

namespace tessaly {

// One percent of the shorter side: 6 in a window of 1000 by 600.
double table_gap() {
    const auto [width, height] =
        from("kivy.core.window", "Window").attr("size").cast<std::pair<double, double>>();
    return 0.01 * std::min(width, height);
}

// Sets all hints at once, so earlier ones are lost, and returns the same widget to allow nesting.
py::object placed(py::object widget, std::initializer_list<At> hints) {
    py::dict pos_hint;
    for (const At& at : hints) pos_hint[at.side] = at.share;
    widget.attr("pos_hint") = pos_hint;
    return widget;
}

py::object spacer(Hint size_hint) {
    return from("kivy.uix.label", "Label")("text"_a = "", "size_hint"_a = size_hint);
}

// With both columns and rows given, Kivy raises an error once there are more children than
// columns.
py::object strip(int columns, Hint size_hint) {
    return from("kivy.uix.gridlayout", "GridLayout")("cols"_a = columns, "rows"_a = 1,
                                                     "size_hint"_a = size_hint, "padding"_a = table_gap(),
                                                     "spacing"_a = table_gap());
}

py::object column(Hint size_hint) {
    return from("kivy.uix.boxlayout", "BoxLayout")("orientation"_a = "vertical", "size_hint"_a = size_hint,
                                                   "spacing"_a = table_gap());
}

py::object text_button(const std::string& text, Hint size_hint) {
    return parts::widget("RoundedButtonImg")("text"_a = text, "size_hint"_a = size_hint,
                                             "font_size"_a = GameScreen::font_size,
                                             "color"_a = bn_text_color);
}

// The content must not repeat a keyword given here, as a doubled keyword raises an error. The tile
// starts disabled, so one that is to be pressed has to be enabled later.
py::object display_tile(py::dict content, Hint size_hint) {
    return parts::widget("RoundedButtonImg")("disabled"_a = true, "flat_bg"_a = true,
                                             "flat_disabled_color"_a = flat_img_disabled_color,
                                             "size_hint"_a = size_hint, **content);
}

py::object picture(const std::string& source) {
    return parts::widget("FitImage")("source"_a = source, "fit_mode"_a = "contain");
}

}  // namespace tessaly
