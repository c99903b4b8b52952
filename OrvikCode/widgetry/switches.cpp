// On and off.
#include <algorithm>

#include "OrvikCode/widgetry/family.h"
#include "OrvikCode/widgetry/signs.h"

namespace widgetry {
namespace {

// They grow with their room, but never fill a large one.
double fitting(double height) { return std::min(height, std::max(style::dp(28), 0.5 * height)); }

// It shows `active`; whoever binds its release decides whether to change it.
py::object make_switch(const py::object& base) {
    return KivyClass("ColoredSwitch", base, module_name)
        .property("active", kivy_property("BooleanProperty", py::bool_(false)))
        .property("bg_color", colour_property({0.26, 0.32, 0.61, 1}))
        .property("knob", kivy_property("NumericProperty", py::float_(0.0)))  // from 0, off, to 1, on
        .init([base](py::object self, py::kwargs keywords) {
            // The keywords are applied before anything is followed, so redraw is not set off while
            // the plates are still missing.
            base.attr("__init__")(self, **keywords);
            const py::object canvas = self.attr("canvas");
            // A Plate goes in at index 0 by default, so whatever is inserted there afterwards lies
            // beneath the knob.
            self.attr("_knob_plate") = Plate(canvas);
            give_plate(self, canvas);
            // Set at once, before `active` is followed, so that a switch made active appears on
            // and does not slide there.
            self.attr("knob") = flag(self, "active") ? 1 : 0;
            follow(self, "slide", {"active"});
            follow(self, "redraw", {"pos", "size", "knob", "bg_color", "disabled"});
            self.attr("redraw")();
        })
        .method("slide",
                [](py::object self, py::args) {
                    const py::object animation = from("kivy.animation", "Animation");
                    // A slide still under way is stopped, or two animations would pull at the
                    // knob. The new one starts from where the knob is, so a quick change of mind
                    // turns it back smoothly.
                    animation.attr("cancel_all")(self, "knob");
                    animation("knob"_a = flag(self, "active") ? 1 : 0, "duration"_a = 0.14,
                              "t"_a = "out_quad")
                        .attr("start")(self);
                })
        .method("redraw",
                [](py::object self, py::args) {
                    const Box all = box_of(self);
                    // The track is 1.9 times as wide as high and must fit both ways. At one pixel
                    // per dp, a room of 100 by 40 gives a height of 28 and a width of 53.2, while
                    // a room only 38 wide limits the height to 20.
                    const double height = std::min(fitting(all.height), all.width / 1.9);
                    const double width = 1.9 * height;
                    const Box track{all.x + (all.width - width) / 2, all.y + (all.height - height) / 2, width,
                                    height};
                    const double knob = self.attr("knob").cast<double>();
                    const Colour off{0.45, 0.48, 0.52, 1};
                    const Colour on = mix(colour_of(self, "bg_color"), white, 0.12);
                    const double strength = flag(self, "disabled") ? 0.45 : 1;
                    // The knob's position also goes into the colour, so the track changes tone
                    // along with the slide.
                    plate_of(self).place(track, height / 2);
                    plate_of(self).paint(faded(mix(off, on, knob), strength), Edge::line,
                                         faded(white, 0.35 * strength));

                    const double margin = style::dp(3);
                    const double side = height - 2 * margin;
                    // A reference to the Plate inside the Python object; a copy would lose the
                    // corner and edge that it remembers.
                    auto& knob_plate = self.attr("_knob_plate").cast<Plate&>();
                    // The travel is width - height, which leaves the same margin at both ends.
                    // With a height of 28 and a margin of 3 the side is 22, and the knob's left
                    // edge moves from 3 to 28.2, its right edge ending at 50.2 of 53.2. The corner
                    // asked for is larger than needed; place() limits it to half the side, which
                    // makes a circle.
                    knob_plate.place(
                        {track.x + margin + knob * (width - height), track.y + margin, side, side}, side);
                    knob_plate.paint(faded(white, strength), Edge::none, white, 0.3 * strength);
                })
        .method("set_bg_color",
                [](py::object self, py::object colour) { set_colour(self, "bg_color", colour); })
        .make();
}

// Unlike the switch, this one changes `active` itself on release. Kivy calls bound release
// handlers before the class's own, so they still see the old value; bind `active` to get the new
// one.
py::object make_check_box(const py::object& base) {
    return KivyClass("ScalableCheckBox", base, module_name)
        .property("active", kivy_property("BooleanProperty", py::bool_(false)))
        .init([base](py::object self, py::kwargs keywords) {
            base.attr("__init__")(self, **keywords);
            give_plate(self, self.attr("canvas"));
            // Made after the plate, since its lines are added at the end of the canvas and so lie
            // on top.
            self.attr("_tick") = SignLayer(self.attr("canvas"));
            follow(self, "redraw", {"pos", "size", "active", "disabled", "state"});
            self.attr("redraw")();
        })
        .method("on_release", [](py::object self) { self.attr("active") = !flag(self, "active"); })
        .method(
            "redraw",
            [](py::object self, py::args) {
                const Box all = box_of(self);
                // At one pixel per dp, a room of 100 by 40 gives 28 * 0.95 = 26.6.
                const double side = std::min(all.width, fitting(all.height)) * 0.95;
                const Box box{all.x + (all.width - side) / 2, all.y + (all.height - side) / 2, side, side};
                const bool active = flag(self, "active");
                const double strength = flag(self, "disabled") ? 0.45 : 1;
                const Colour field =
                    active ? Colour{0.16, 0.5, 0.36, strength} : Colour{0.97, 0.98, 0.99, strength};
                plate_of(self).place(box, style::corner_small);
                plate_of(self).paint(field, Edge::line, {0.4, 0.45, 0.5, strength});
                // The tick is placed even when it is off, with a strength of 0, so it needs no
                // separate removal. Shrinking by 0.24 on each side leaves it 52% of the box.
                self.attr("_tick").cast<SignLayer&>().draw(Sign::tick, box.shrunk(side * 0.24),
                                                           faded(white, active ? strength : 0), side * 0.055);
            })
        .make();
}

}  // namespace

void add_switches(py::module_& m) {
    // PressBehavior is read from the module, so add_press() must have run before this.
    const py::object base = mixed("Pressable", {m.attr("PressBehavior"), from("kivy.uix.widget", "Widget")});
    m.attr("ColoredSwitch") = make_switch(base);
    m.attr("ScalableCheckBox") = make_check_box(base);
}

}  // namespace widgetry
