/*
 * Defines a Kivy box class that draws a plate behind its children and lights it up for the player
 * on turn. Any change of place, size, turn or avatar leads to the same draw function, which works
 * everything out anew from the current properties. The class itself is made once, on first use.
 */
#include "OrvikCode/tessaly/screen/seat_box.h"

#include <algorithm>
#include <memory>

#include "OrvikCode/tessaly/screen/table_widgets.h"
#include "OrvikCode/widgetry/plate.h"
#include "OrvikCode/widgetry/style.h"
#include "kit/ui_thread.h"

namespace tessaly {
namespace {

using parts::Colour;

constexpr Colour resting_plate{0.5, 0.6, 0.6, 0.13};
constexpr Colour lit_plate{0.98, 0.72, 0.15, 0.3};
constexpr Colour lit_edge{0.98, 0.72, 0.15, 1};

void draw(parts::Plate& plate, py::handle seat) {
    const py::object avatar = seat.attr("avatar");
    if (avatar.is_none()) return;
    const double margin = parts::style::dp(parts::style::gap_small);
    const double picture_height = avatar.attr("norm_image_size")[py::int_(1)].cast<double>();
    const parts::Box box = parts::box_of(seat);
    // The plate is centred in the box and never higher than it. A picture 100 high with a margin
    // of 8 in a box of 300 gives a plate of 116, starting 92 above the bottom of the box.
    const double height = std::min(picture_height + 2 * margin, box.height);
    plate.place({box.x, box.y + (box.height - height) / 2, box.width, height}, parts::style::corner_large);
    if (seat.attr("is_on_turn").cast<bool>()) plate.paint(lit_plate, parts::Edge::line, lit_edge, 0.2);
    else plate.paint(resting_plate);
}

py::object make_seat_box() {
    const py::object base = from("kivy.uix.boxlayout", "BoxLayout");
    return kit::KivyClass("SeatBox", base, "OrvikCode.tessaly")
        .property("is_on_turn", from("kivy.properties", "BooleanProperty")(false))
        .property("avatar", from("kivy.properties", "ObjectProperty")(py::none()))
        .init([base](const py::object& self, const py::kwargs& keywords) {
            // Runs first, as it creates the canvas and sets the avatar from the keywords, and both
            // are used below. The avatar must therefore be passed when the box is made.
            base.attr("__init__")(self, **keywords);
            const auto plate = std::make_shared<parts::Plate>(self.attr("canvas").attr("before"));
            // The box outlives what is bound to it and to its avatar.
            const py::object redraw =
                kit::callback("draw_seat", [plate, seat = py::handle(self)] { draw(*plate, seat); });
            self.attr("bind")("pos"_a = redraw, "size"_a = redraw, "is_on_turn"_a = redraw,
                              "avatar"_a = redraw);
            self.attr("avatar").attr("bind")("norm_image_size"_a = redraw);
        })
        .make();
}

}  // namespace

const py::object& SeatBox() {
    // The object is never deleted, so no Python reference is released after the interpreter has
    // shut down.
    static const auto* made = new py::object(make_seat_box());
    return *made;
}

}  // namespace tessaly
