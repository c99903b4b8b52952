#include "OrvikCode/tessaly/startup/splash.h"

#include "OrvikCode/tessaly/common/assets.h"
#include "OrvikCode/tessaly/common/hyperlink_label.h"
#include "OrvikCode/tessaly/globals.h"
#include "kit/kivy.h"
#include "kit/ui_thread.h"

namespace tessaly {

using namespace pybind11::literals;
using kit::from;

namespace {

py::dict centred(double center_y) { return py::dict("center_x"_a = 0.5, "center_y"_a = center_y); }

py::object link() {
    const py::object label = HyperlinkLabel()(
        "link_color"_a = Color{1, 0.4, 0, 1}, "font_size"_a = FONT_SIZE * 2,
        "size_hint"_a = py::make_tuple(1, py::none()), "height"_a = dp(40), "pos_hint"_a = centred(0.8));
    const std::string page = SITE_BASE_URL + (language == "CHN" ? "?lang=zh-hans" : "");
    label.attr("set_link_text")(SITE_BASE_URL, page);
    return label;
}

// The first frame shows it still: reading the moving one would hold the frame up.
py::object logo() {
    const std::string moving = must_find(img_path + "/icon_l.zip");
    const py::object image = from("OrvikCode.widgetry", "FitImage")(
        "size_hint"_a = py::make_tuple(py::none(), py::none()), "size"_a = py::make_tuple(dp(200), dp(200)),
        "pos_hint"_a = centred(0.5));
    // Nor are there smaller copies of it: the first of those take a software renderer 60 ms.
    image.attr("mipmap") = false;
    image.attr("source") = icon_file;
    // Its pictures are unpacked beside the UI thread; Kivy keeps them until they are asked for there.
    const auto unpack = [image, moving] {
        from("kivy.core.image", "Image")(moving);
        kit::post("move_logo", [image, moving] { image.attr("source") = moving; });
    };
    // The clock ticks before it draws: only what is posted from its first tick comes after the first frame.
    kit::post("first_frame", [unpack] {
        kit::post(
            "unpack_logo", [unpack] { kit::start_worker("unpack_logo", unpack); }, 0.1);
    });
    return image;
}

py::object server_state() {
    const std::string text =
        isConnected ? tr("顺利连接到服务器，加载游戏。。。", "Connected to server, loading the game...")
                    : tr("没法连接到服务器。\n离线模式下有些功能不可用。",
                         "Cannot connect to server. \nPlay in offline mode.");
    return from("kivy.uix.label", "Label")(
        "text"_a = text, "font_size"_a = FONT_SIZE * 2, "halign"_a = "center",
        "size_hint"_a = py::make_tuple(1, py::none()), "height"_a = dp(40), "pos_hint"_a = centred(0.2));
}

}  // namespace

py::object make_splash_class() {
    const py::object Screen = from("kivy.uix.screenmanager", "Screen");
    return kit::KivyClass("SplashScreen", Screen, "OrvikCode.tessaly")
        .init([Screen](const py::object& self, const py::kwargs& kwargs) {
            Screen.attr("__init__")(self, **kwargs);
            self.attr("logo_splash") = logo();
            const py::object panel = from("OrvikCode.widgetry", "ColoredBoxLayout")(
                "orientation"_a = "vertical", "padding"_a = dp(SPACING_SIZE), "spacing"_a = dp(SPACING_SIZE),
                "bg_color"_a = Color{0.26, 0.32, 0.51, 0.8});
            const py::object container = from("kivy.uix.floatlayout", "FloatLayout")(
                "size_hint"_a = py::make_tuple(0.5, 0.5), "pos_hint"_a = centred(0.5));
            kit::tree(self, {kit::tree(panel, {kit::tree(container, {link(), self.attr("logo_splash"),
                                                                     server_state()})})});
        })
        .make();
}

}  // namespace tessaly
