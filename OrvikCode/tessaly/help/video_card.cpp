/*
 * Defines a Kivy widget class from C++: a pressable card with a picture or play mark on the left
 * and a title above a subtitle on the right. The initializer builds the children and binds the
 * class's own methods to position, size, width and release. What these methods share lives in
 * attributes of the Python object, such as _bg, _thumb_w and the labels, so the initializer must
 * set them before a handler can run.
 */
#include "OrvikCode/tessaly/help/video_card.h"

#include <algorithm>
#include <array>

#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/help/open_page.h"
#include "OrvikCode/tessaly/table/game_screen.h"
#include "OrvikCode/widgetry/parts.h"
#include "kit/kivy.h"

namespace tessaly {

using namespace pybind11::literals;
using kit::from;

namespace {

constexpr Color card_color{0.8, 0.8, 0.8, 1}, play_mark_color{0.8, 0, 0, 1};
constexpr Color title_color{0x11 / 255.0, 0x11 / 255.0, 0x11 / 255.0, 1};
constexpr Color subtitle_color{0x44 / 255.0, 0x44 / 255.0, 0x44 / 255.0, 1};

constexpr double letters_height = 0.75;  // of a line; as close as two lines may come

// A function and not a constant, so that a new card takes the spacing and scale of the moment.
double gap() { return dp(SPACING_SIZE * GameScreen::scale); }

py::object BoxLayout() { return from("kivy.uix.boxlayout", "BoxLayout"); }
py::object Label() { return from("kivy.uix.label", "Label"); }

// None and an empty string both count as no picture and give the red mark.
py::object thumbnail(const py::object& source) {
    if (py::bool_(source))
        return from("OrvikCode.widgetry", "FitImage")("source"_a = source, "fit_mode"_a = "contain");
    return Label()("text"_a = "▶", "font_size"_a = 2 * GameScreen::font_size, "color"_a = play_mark_color);
}

py::object line(const py::object& text, const Color& color, double font_size) {
    return Label()("text"_a = text, "halign"_a = "left", "valign"_a = "middle", "color"_a = color,
                   "font_size"_a = font_size);
}

void draw_card(const py::object& self) {
    // canvas.before is drawn beneath the children; on the main canvas or after it the background
    // could cover them.
    const py::object canvas = self.attr("canvas").attr("before");
    // A colour instruction applies to what follows it, so it goes in before the rectangle.
    canvas.attr("add")(from("kivy.graphics", "Color")(card_color.red, card_color.green, card_color.blue));
    self.attr("_bg") =
        from("kivy.graphics", "RoundedRectangle")("pos"_a = self.attr("pos"), "size"_a = self.attr("size"),
                                                  "radius"_a = std::array{GameScreen::font_size});
    canvas.attr("add")(self.attr("_bg"));
    // The rectangle has its own coordinates and does not move with the widget; without these
    // bindings it would stay behind at the first layout.
    self.attr("bind")("pos"_a = self.attr("_update_bg"), "size"_a = self.attr("_update_bg"));
}

// The extra arguments are the widget and the new value, which Kivy passes to a property's handler;
// both attributes are read afresh instead.
void update_bg(const py::object& self, const py::args&) {
    self.attr("_bg").attr("pos") = self.attr("pos");
    self.attr("_bg").attr("size") = self.attr("size");
}

void update_text_wrap(const py::object& self, const py::args&) {
    // Room for the text beside the picture: a card 400 wide with a picture column of 50 and a font
    // size of 15 leaves 320.
    const double width =
        self.attr("width").cast<double>() - self.attr("_thumb_w").cast<double>() - 2 * GameScreen::font_size;
    double text_height = 0;
    for (const char* name : {"title_lbl", "subtitle_lbl"}) {
        const py::object label = self.attr(name);
        // Kivy widgets start 100 wide, so before the first layout the result can be negative: 100
        // - 50 - 2 * 30 = -10, which becomes 0. None leaves the height free, so the text wraps to
        // as many lines as it needs.
        label.attr("text_size") = py::make_tuple(std::max(width, 0.0), py::none());
        // Kivy would redraw the label only on a later frame, and texture_size would still tell the
        // height of the old wrapping.
        label.attr("texture_update")();
        text_height += label.attr("texture_size")[py::int_(1)].cast<double>();
    }
    const py::object subtitle = self.attr("subtitle_lbl");
    subtitle.attr("height") = subtitle.attr("texture_size")[py::int_(1)];
    // Texts 40 and 30 high with a padding of 10 give 0.75 * 70 + 2 * 10 = 72.5. Index 1 is the top
    // padding, which equals the bottom one because the initializer sets a single value.
    self.attr("size_hint_min_y") =
        letters_height * text_height + 2 * self.attr("padding")[py::int_(1)].cast<double>();
}

void on_release(const py::object& self, const py::args&) {
    // Without an address the press does nothing, and the dialog stays open too.
    if (!py::bool_(self.attr("url"))) return;
    const py::object popup = self.attr("parent_popup");
    if (!popup.is_none()) popup.attr("dismiss")();
    // The closure holds the card, not the address: url is read when the page opens, and the card
    // lives on until then.
    open_page_soon([self] { return self.attr("url").cast<std::string>(); });
}

py::object make_class() {
    const py::object base = kit::mixed("PressableBox", {parts::widget("PressBehavior"), BoxLayout()});
    const auto init = [base](const py::object& self, const py::object& title, const py::object& subtitle,
                             const py::object& url, const py::object& parent_popup,
                             const py::object& thumb_source, const py::kwargs& keywords) {
        // The base comes first, since the canvas and the Kivy properties used below exist only
        // after it.
        base.attr("__init__")(self, "orientation"_a = "horizontal", "spacing"_a = gap(), "padding"_a = gap(),
                              "size_hint_x"_a = 1, **keywords);
        self.attr("url") = url;
        self.attr("parent_popup") = parent_popup;
        self.attr("_thumb_w") = dp(50);
        draw_card(self);

        self.attr("title_lbl") = line(title, title_color, 1.2 * GameScreen::font_size);
        self.attr("subtitle_lbl") = line(subtitle, subtitle_color, GameScreen::font_size);
        self.attr("text_box") =
            BoxLayout()("orientation"_a = "vertical", "spacing"_a = gap(), "size_hint_x"_a = 1);
        kit::tree(self,
                  {
                      kit::tree(BoxLayout()("size_hint_x"_a = py::none(), "width"_a = self.attr("_thumb_w")),
                                {thumbnail(thumb_source)}),
                      kit::tree(self.attr("text_box"), {self.attr("title_lbl"), self.attr("subtitle_lbl")}),
                  });
        self.attr("bind")("width"_a = self.attr("_update_text_wrap"));
        // A binding reports only later changes, so the first wrapping is done by hand. It reads
        // _thumb_w, padding and both labels, which must exist by now.
        self.attr("_update_text_wrap")();
        from("OrvikCode.tapguard", "bind_debounced_once")(self, "on_release", self.attr("_on_card_release"),
                                                          2);
    };
    return kit::KivyClass("VideoCard", base, "OrvikCode.tessaly")
        .init(init, "title"_a, "subtitle"_a, "url"_a, "parent_popup"_a = py::none(),
              "thumb_source"_a = py::none())
        .method("_update_bg", update_bg)
        .method("_update_text_wrap", update_text_wrap)
        .method("_on_card_release", on_release)
        .make();
}

}  // namespace

const py::object& VideoCard() {
    // Made at the first call, when Python is running, and never deleted: a static py::object would
    // be released at process exit, when the interpreter may be gone.
    static const auto* type = new py::object(make_class());
    return *type;
}

}  // namespace tessaly
