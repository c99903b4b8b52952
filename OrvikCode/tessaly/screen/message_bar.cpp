/*
 * Builds the status line: a label between two spacers, with a ribbon drawn behind its text.
 * Changes of the label drive everything through Kivy bindings: new text first lifts the width
 * limit, the measured texture may set it again, and the ribbon is redrawn around the result.
 * Nothing else has to be called when a message changes.
 */
#include "OrvikCode/tessaly/screen/message_bar.h"

#include <memory>

#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/table/game_screen.h"
#include "OrvikCode/widgetry/plate.h"
#include "kit/ui_thread.h"

namespace tessaly {
namespace {

using parts::Colour;

struct RibbonColours {
    Colour fill, edge;
};
constexpr RibbonColours on_dark{{0, 0, 0, 0.35}, {1, 1, 1, 0.15}};
constexpr RibbonColours on_light{{1, 1, 1, 0.8}, {0, 0, 0, 0.15}};

// A ribbon on the table beneath the text, as wide as the text needs.
void draw_ribbon(parts::Plate& ribbon, py::handle line) {
    // The plate stays on the canvas, so an empty message makes it transparent instead of removing
    // it.
    if (py::len(line.attr("text")) == 0) return ribbon.paint(parts::faded(parts::black, 0));
    const auto [x, y] = line.attr("center").cast<Size>();
    const auto [text_width, text_height] = line.attr("texture_size").cast<Size>();
    const double font_size = line.attr("font_size").cast<double>();
    // With a font size of 20, a text of 200 by 24 gets a ribbon of 264 by 40.
    const double width = text_width + 3.2 * font_size, height = text_height + 0.8 * font_size;
    ribbon.place({x - width / 2, y - height / 2, width, height}, 1.1 * font_size);
    const RibbonColours& colours = parts::is_light(line.attr("color").cast<Colour>()) ? on_dark : on_light;
    ribbon.paint(colours.fill, parts::Edge::line, colours.edge);
}

void lay_ribbon(const Table& table, const py::object& line) {
    // The redraw callback shares ownership of the plate, which therefore lives on after this
    // function returns. The canvas before the label's own is drawn first, and so lies beneath the
    // letters.
    const auto ribbon = std::make_shared<parts::Plate>(table.root().attr("canvas").attr("before"));
    const py::object redraw =
        kit::callback("draw_ribbon", [ribbon, line = py::handle(line)] { draw_ribbon(*ribbon, line); });
    line.attr("bind")("center"_a = redraw, "texture_size"_a = redraw, "color"_a = redraw, "text"_a = redraw);
}

// A friend's notice may be longer than the table is wide: it goes on below.
void break_long_text(const py::object& line) {
    // Without this a short message would keep the wrapping width of the long one before it.
    const auto start = [line = py::handle(line)] {
        line.attr("text_size") = py::make_tuple(py::none(), py::none());
    };
    // In a window 1000 wide, a texture wider than 900 is wrapped at 900. The wrapped texture is no
    // longer wider than that, so the change does not set itself off again.
    const auto fit = [line = py::handle(line)] {
        const double widest = 0.9 * from("kivy.core.window", "Window").attr("width").cast<double>();
        if (line.attr("texture_size").cast<Size>()[0] > widest)
            line.attr("text_size") = py::make_tuple(widest, py::none());
    };
    line.attr("bind")("text"_a = kit::callback("start_line", start),
                      "texture_size"_a = kit::callback("fit_line", fit));
}

}  // namespace

py::object message_bar(const Table& table) {
    const py::object line = from("kivy.uix.label", "Label")(
        "text"_a = app_version_msg.empty() ? exp_award_msg : app_version_msg,
        "font_size"_a = GameScreen::font_size, "bold"_a = true, "halign"_a = "center",
        "color"_a = window_text_color, "size_hint"_a = Hint{0.4, 1});
    break_long_text(line);
    lay_ribbon(table, line);
    return tree(
        placed(table.keep("message_bar", strip(3, {1, std::nullopt})), {{"center_x", 0.5}, {"y", 0.285}}),
        {
            spacer({0.3, 1}),
            table.keep("message_label", line),
            spacer({0.3, 1}),
        });
}

}  // namespace tessaly
