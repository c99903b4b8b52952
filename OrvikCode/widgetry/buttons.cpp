// The button of the application: a caption, a picture, or both, on a raised plate.
#include <algorithm>
#include <string>

#include "OrvikCode/widgetry/caption.h"
#include "OrvikCode/widgetry/family.h"
#include "kit/log.h"

namespace widgetry {
namespace {

constexpr Colour default_plate{0.26, 0.32, 0.61, 1};
constexpr Colour default_text{0.95, 0.95, 0.97, 1};
constexpr Colour flat_plate{1, 1, 1, 1};
constexpr Colour empty_tile{0.55, 0.6, 0.65, 0.25};

// The drawing of one state, worked out from the properties without touching the widget. So redraw
// and caption_colour can each ask for it and agree on the plate.
struct Look {
    Colour plate;
    Edge edge;
    Colour edge_colour;
    double shadow;
};

bool has_caption(py::handle self) { return py::len(self.attr("text")) > 0; }
bool has_picture(py::handle self) { return !self.attr("_picture_texture").is_none(); }
bool is_down(py::handle self) { return self.attr("state").cast<std::string>() == "down"; }

// A flat button is a tile that shows something; while it can be pressed it is lifted and ringed.
Look flat_look(py::handle self) {
    if (flag(self, "disabled")) {
        const bool empty = !has_caption(self) && !has_picture(self);
        // A tile with content is made opaque whatever the opacity of flat_disabled_color, so the
        // default of 0.9 becomes 1. An empty tile keeps the 0.25 of empty_tile.
        return {empty ? empty_tile : faded(colour_of(self, "flat_disabled_color"), 1), Edge::none, white, 0};
    }
    const bool down = is_down(self);
    return {down ? mix(flat_plate, black, 0.12) : flat_plate,
            Edge::line,
            {0.95, 0.65, 0.1, 1},
            down ? 0.1 : 0.45};
}

Look raised_look(py::handle self) {
    const Colour plate = self.attr("bg_color").is_none() ? default_plate : colour_of(self, "bg_color");
    // Disabled is tested before down and hovered, so neither of them shows on a disabled button.
    // The plate becomes 70% its own grey: the default's blue of 0.61 turns into 0.334 + (0.61 -
    // 0.334) * 0.3, about 0.42.
    if (flag(self, "disabled")) return {mix(grey_of(plate), plate, 0.3), Edge::none, white, 0};
    // Pressing moves the plate away from its text's colour, so that the text need not change.
    if (is_down(self)) return {mix(plate, is_light(plate) ? white : black, 0.22), Edge::none, white, 0.05};
    if (flag(self, "hovered")) return {mix(plate, white, 0.1), Edge::light, faded(white, 0.45), 0.38};
    return {plate, Edge::light, faded(white, 0.28), 0.32};
}

Look look_of(py::handle self) { return flag(self, "flat_bg") ? flat_look(self) : raised_look(self); }

Colour caption_colour(py::handle self) {
    const Look look = look_of(self);
    // Dark text is hardest to read where the plate is darkest.
    const bool at_foot = look.edge == Edge::light && is_light(look.plate);
    const Colour plate = at_foot ? mix(look.plate, black, foot_shade) : look.plate;
    const Colour text = colour_of(self, "color");
    const bool dimmed = flag(self, "disabled") && !flag(self, "flat_bg");
    // Dimming comes before readable: a disabled caption first moves 35% of the way to its plate,
    // then back as far as its contrast requires. A disabled flat button is not dimmed.
    return readable(dimmed ? mix(text, plate, 0.35) : text, plate);
}

constexpr double logo_share = 0.2;  // of the width, when a caption stands beside the picture

// The picture stands in the middle, or before the caption when there is one.
Box picture_box(py::handle self, const py::object& texture) {
    const Box all = box_of(self);
    Box room = all.shrunk(std::min(all.width, all.height) * (has_caption(self) ? 0.18 : 0.1));
    if (has_caption(self)) {
        room.width = std::min(room.height, logo_share * all.width);
        room.x = all.x + std::min(room.y - all.y, 0.05 * all.width);
    }
    const auto [width, height] = texture.attr("size").cast<std::pair<double, double>>();
    // The smaller ratio fits the whole picture without distorting it. A 100 by 50 texture in a
    // room of 40 by 40 gets a scale of 0.4, becomes 40 by 20 and stands 10 above the room's
    // bottom.
    const double scale = std::min(room.width / width, room.height / height);
    return {room.x + (room.width - width * scale) / 2, room.y + (room.height - height * scale) / 2,
            width * scale, height * scale};
}

void draw_picture(py::handle self) {
    const py::object image = self.attr("_picture");
    const py::object texture = self.attr("_picture_texture");
    // A Kivy Rectangle without a texture is filled with the current colour, here white, so a
    // missing picture has to shrink to no size.
    const Box box = texture.is_none() ? Box{0, 0, 0, 0} : picture_box(self, texture);
    image.attr("texture") = texture;
    image.attr("pos") = py::make_tuple(box.x, box.y);
    image.attr("size") = py::make_tuple(std::max(0.0, box.width), std::max(0.0, box.height));
}

// An empty picture stands for nothing to show.
bool is_clear(const py::object& texture) {
    const auto pixels = texture.attr("pixels").cast<std::string>();
    // Kivy gives the pixels as RGBA, so the alpha bytes stand at 3, 7, 11 and so on. The first one
    // above zero settles the answer; a texture without bytes counts as clear.
    for (std::size_t alpha = 3; alpha < pixels.size(); alpha += 4)
        if (pixels[alpha] != 0) return false;
    return true;
}

py::object texture_from(const std::string& source) {
    py::object texture = py::none();
    if (source.empty()) return texture;
    kit::guarded("button picture", [&] {
        const py::object path = from("kivy.resources", "resource_find")(source);
        if (path.is_none()) kit::log_warning("Picture not found: " + source);
        else texture = from("kivy.core.image", "Image")(path, "mipmap"_a = true).attr("texture");
        if (!texture.is_none() && is_clear(texture)) texture = py::none();
    });
    return texture;
}

py::object make_button(const py::object& press) {
    const py::object base = mixed("PressableLabel", {press, from("kivy.uix.label", "Label")});
    return KivyClass("RoundedButtonImg", base, module_name)
        .property("image_source", kivy_property("StringProperty", py::str("")))
        .property("bg_color", no_colour())
        .property("flat_bg", kivy_property("BooleanProperty", py::bool_(false)))
        .property("flat_disabled_color", colour_property({0.9, 0.9, 0.9, 0.9}))
        .property("hovered", kivy_property("BooleanProperty", py::bool_(false)))
        .property("caption_color", colour_property(white))  // as it is drawn
        .property("hidden", kivy_property("BooleanProperty", py::bool_(false)))
        .init([base](py::object self, py::kwargs keywords) {
            // An explicit None has to go first: setdefault would find the key present and leave
            // the None in place.
            drop_none(keywords, "color");
            keywords.attr("setdefault")("color", default_text);
            keywords.attr("setdefault")("halign", "center");
            // The picture's attributes must exist before the base initialiser, which applies the
            // keywords. An image_source among them runs on_image_source at once, and setting None
            // afterwards would lose the texture it stored.
            self.attr("_picture_texture") = py::none();
            self.attr("_picture") = from("kivy.graphics", "Rectangle")("size"_a = py::make_tuple(0, 0));
            base.attr("__init__")(self, **keywords);
            give_plate(self, self.attr("canvas").attr("before"));
            self.attr("canvas").attr("add")(from("kivy.graphics", "Color")(1, 1, 1, 1));
            self.attr("canvas").attr("add")(self.attr("_picture"));
            follow(self, "redraw",
                   {"pos", "size", "state", "disabled", "hovered", "text", "color", "bg_color", "flat_bg",
                    "flat_disabled_color"});
            watch_pointer(self);
            self.attr("redraw")();
        })
        .method("redraw",
                [](py::object self, py::args) {
                    const Look look = look_of(self);
                    plate_of(self).place(box_of(self), style::corner_medium);
                    plate_of(self).paint(look.plate, look.edge, look.edge_colour, look.shadow);
                    self.attr("caption_color") = caption_colour(self);
                    draw_picture(self);
                    // Kivy's trigger puts off texture_update and merges repeated calls, so several
                    // property changes in a row render the text once. By then caption_color has
                    // its new value.
                    self.attr("_trigger_texture")();
                })
        .method("texture_update",
                [base](py::object self, py::args) {
                    Box room = box_of(self);
                    // The picture's room is taken from both sides, so that the caption stays
                    // centred. At 200 by 50 this is min(50, 52) on each side, which leaves 100 for
                    // the text.
                    if (has_picture(self))
                        room.width -= 2 * std::min(room.height, 1.3 * logo_share * room.width);
                    // This sets up the label's renderer, so it must come before the base method,
                    // which draws with those settings.
                    fit_caption(self, colour_of(self, "caption_color"), room.width, room.height);
                    base.attr("texture_update")(self);
                })
        .method("on_image_source",
                [](py::object self, py::object, const std::string& source) {
                    self.attr("_picture_texture") = texture_from(source);
                    // An image_source given as a keyword arrives before the plate exists. The
                    // redraw that ends the initialiser shows it then.
                    if (py::hasattr(self, "_plate")) self.attr("redraw")();
                })
        .method("set_bg_color",
                [](py::object self, py::object colour) { set_colour(self, "bg_color", colour); })
        .method("set_text_color",
                [](py::object self, py::object colour) { set_colour(self, "color", colour); })
        // Out of sight and out of reach; its room goes to its neighbours.
        .method("hide",
                [](py::object self) {
                    // A second call would save the hidden width of 0 over the real one, and show
                    // could not bring the button back.
                    if (flag(self, "hidden")) return;
                    self.attr("_shown_width") = py::make_tuple(self.attr("size_hint_x"), self.attr("width"));
                    self.attr("hidden") = true;
                    self.attr("disabled") = true;
                    self.attr("opacity") = 0;
                    // The hint goes before the width, because a layout would set the width again
                    // as long as there is a hint.
                    self.attr("size_hint_x") = py::none();
                    self.attr("width") = 0;
                })
        // Visible and enabled again.
        .method("show",
                [](py::object self) {
                    if (flag(self, "hidden")) {
                        const py::tuple shown = self.attr("_shown_width");
                        self.attr("width") = shown[1];
                        self.attr("size_hint_x") = shown[0];
                        self.attr("hidden") = false;
                    }
                    // This runs for a button that was not hidden too. Whether it was disabled
                    // before hide is not remembered: it comes back enabled.
                    self.attr("opacity") = 1;
                    self.attr("disabled") = false;
                })
        .method("collide_point",
                [base](py::object self, double x, double y) {
                    // Kivy's own test counts both borders as inside, so a button of width 0 could
                    // still be touched along its left edge.
                    return !flag(self, "hidden") && base.attr("collide_point")(self, x, y).cast<bool>();
                })
        .make();
}

}  // namespace

void add_buttons(py::module_& m) { m.attr("RoundedButtonImg") = make_button(m.attr("PressBehavior")); }

}  // namespace widgetry
