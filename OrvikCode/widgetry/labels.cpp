// Texts on a plate of their own.
#include <cmath>
#include <string>

#include "OrvikCode/widgetry/caption.h"
#include "OrvikCode/widgetry/family.h"

namespace widgetry {
namespace {

// Builds three Kivy widget classes at run time, each with a rounded plate of its own. A property
// change leads to redraw, which places the plates and, in the two label classes, paints them and
// asks for a new texture. Kivy answers that later through texture_update, where the caption is
// fitted and its colour chosen. Since redraw needs the plate, each constructor first calls the
// base, then gives the plate, follows the properties and only then draws.
constexpr Colour dark_plate{0.13, 0.17, 0.23, 1};
constexpr Colour light_plate{0.93, 0.94, 0.96, 1};

// The plate that was chosen, else a quiet one that suits the text.
Colour plate_colour(py::handle self) {
    if (!self.attr("bg_color").is_none()) return colour_of(self, "bg_color");
    // The text's own colour decides, so changing color alone can also swap the plate: light text
    // stands on the dark one.
    return is_light(colour_of(self, "color")) ? dark_plate : light_plate;
}

py::object make_label() {
    const py::object base = from("kivy.uix.label", "Label");
    return KivyClass("RoundedLabel", base, module_name)
        .property("bg_color", no_colour())
        .init([base](py::object self, py::kwargs keywords) {
            drop_none(keywords, "color");
            // Only a default: a halign from the caller stays.
            keywords.attr("setdefault")("halign", "center");
            base.attr("__init__")(self, **keywords);
            give_plate(self, self.attr("canvas").attr("before"));
            follow(self, "redraw", {"pos", "size", "bg_color", "color", "text"});
            self.attr("redraw")();
        })
        .method("redraw",
                [](py::object self, py::args) {
                    // Without text and without a chosen colour nothing is to be seen, but a chosen
                    // bg_color is painted even under an empty text.
                    const bool bare = self.attr("bg_color").is_none() && py::len(self.attr("text")) == 0;
                    plate_of(self).place(box_of(self), style::corner_medium);
                    plate_of(self).paint(bare ? faded(black, 0) : plate_colour(self));
                    // The trigger runs texture_update from Kivy's clock, so several changes before
                    // the next run cost one rendering.
                    self.attr("_trigger_texture")();
                })
        .method("texture_update",
                [base](py::object self, py::args) {
                    const Box box = box_of(self);
                    const Colour plate = plate_colour(self);
                    fit_caption(self, readable(colour_of(self, "color"), plate), box.width, box.height);
                    // Last, because the base renders with what the label holds by then. It is
                    // called through the base class, since self's own texture_update would call
                    // itself without end.
                    base.attr("texture_update")(self);
                })
        .method("set_bg_color",
                [](py::object self, py::object colour) { set_colour(self, "bg_color", colour); })
        .method("set_text_color",
                [](py::object self, py::object colour) { set_colour(self, "color", colour); })
        .make();
}

py::object make_progress_bar() {
    const py::object base = from("kivy.uix.label", "Label");
    return KivyClass("LabeledProgressBar", base, module_name)
        .property("max", kivy_property("NumericProperty", py::int_(100)))
        .property("value", kivy_property("NumericProperty", py::int_(0)))
        .property("bar_color", colour_property({0.26, 0.32, 0.61, 1}))
        .init([base](py::object self, py::kwargs keywords) {
            keywords.attr("setdefault")("halign", "center");
            base.attr("__init__")(self, **keywords);
            give_plate(self, self.attr("canvas").attr("before"));
            self.attr("_track") = Plate(self.attr("canvas").attr("before"));
            // The text is not followed, because redraw writes it itself.
            follow(self, "redraw", {"pos", "size", "max", "value", "bar_color", "color"});
            self.attr("redraw")();
        })
        .method(
            "redraw",
            [](py::object self, py::args) {
                const double max = self.attr("max").cast<double>(), value = self.attr("value").cast<double>();
                // A max of zero or less counts as empty and is never divided by. Else 30 of 120
                // gives 0.25, 150 of 100 is held at 1, and a negative value at 0.
                const double share = max > 0 ? std::clamp(value / max, 0.0, 1.0) : 0;
                const Colour bar = colour_of(self, "bar_color");
                const Box track = box_of(self);
                Box filled = track.shrunk(style::dp(2));
                // A small share still gets a round end: in a space of 200 by 20, a share of 0.05
                // would be 10 wide and is raised to 20. The inner minimum keeps a bar narrower
                // than it is high from outgrowing its track.
                filled.width =
                    share > 0 ? std::max(filled.width * share, std::min(filled.width, filled.height)) : 0;

                Plate& track_plate = self.attr("_track").cast<Plate&>();
                track_plate.place(track, style::corner_medium);
                track_plate.paint(mix(bar, is_light(bar) ? white : black, 0.55), Edge::line, faded(bar, 0.9));
                plate_of(self).place(filled, style::corner_medium - 2);
                // At a share of zero both the fill and its edge are fully transparent, so that no
                // speck is left at the start.
                plate_of(self).paint(faded(bar, share > 0 ? 1 : 0), Edge::light,
                                     faded(white, share > 0 ? 0.2 : 0));
                const auto whole = [](double number) { return std::to_string(std::llround(number)); };
                // The numbers are rounded but not clamped: 150 of 100 fills the bar and reads "150
                // / 100". A text set from outside lasts only until the next redraw.
                self.attr("text") = whole(value) + " / " + whole(max);
                self.attr("_trigger_texture")();
            })
        .method("texture_update",
                [base](py::object self, py::args) {
                    const Box box = box_of(self);
                    fit_caption(self, readable(colour_of(self, "color"), colour_of(self, "bar_color")),
                                box.width, box.height);
                    base.attr("texture_update")(self);
                })
        .method("set_bar_color",
                [](py::object self, py::object colour) { set_colour(self, "bar_color", colour); })
        .method("set_text_color",
                [](py::object self, py::object colour) { set_colour(self, "color", colour); })
        .make();
}

py::object make_divider() {
    const py::object base = from("kivy.uix.widget", "Widget");
    return KivyClass("CustomDivider", base, module_name)
        .init([base](py::object self, py::kwargs keywords) {
            base.attr("__init__")(self, **keywords);
            give_plate(self, self.attr("canvas"));
            // Halfway between the themes, so that it shows on both.
            plate_of(self).paint({0.5, 0.55, 0.62, 0.55});
            // The colour never changes, so it is painted once above, and redraw only moves the
            // plate.
            follow(self, "redraw", {"pos", "size"});
            self.attr("redraw")();
        })
        .method("redraw",
                [](py::object self, py::args) { plate_of(self).place(box_of(self), style::corner_small); })
        .make();
}

}  // namespace

void add_labels(py::module_& m) {
    m.attr("RoundedLabel") = make_label();
    m.attr("LabeledProgressBar") = make_progress_bar();
    m.attr("CustomDivider") = make_divider();
}

}  // namespace widgetry
