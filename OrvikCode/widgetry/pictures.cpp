// Pictures: every image in the application is one of these.
#include <string>

#include "OrvikCode/widgetry/family.h"

namespace widgetry {
namespace {

// Kivy paints an image without a picture as a white box; this one is clear.
const py::object& clear_texture() {
    static const auto* clear = new py::object([] {
        py::object texture =
            from("kivy.graphics.texture", "Texture").attr("create")("size"_a = py::make_tuple(1, 1));
        texture.attr("blit_buffer")(py::bytes("\0\0\0\0", 4), "colorfmt"_a = "rgba", "bufferfmt"_a = "ubyte");
        return texture;
    }());
    return *clear;
}

// Kivy lets the graphics card take the nearest of the smaller copies of a picture, which is often too small
// and blurs it. Asked for half a step more, it takes the next larger one.
void sharpen_small_pictures() {
    static bool done = false;
    const py::object& window = from("kivy.core.window", "Window");
    if (done || window.is_none() || window.attr("render_context").is_none()) return;
    done = true;
    const py::object shader = window.attr("render_context").attr("shader");
    shader.attr("fs") = shader.attr("fs").attr("replace")("texture2D(texture0, tex_coord0)",
                                                          "texture2D(texture0, tex_coord0, -0.5)");
}

// Kivy before 2.2 has no `fit_mode`; it is told by two older properties.
py::object make_fit_image() {
    const py::object base = from("kivy.uix.image", "Image");
    KivyClass made("FitImage", base, module_name);
    if (!py::hasattr(base, "fit_mode")) {
        made.property("fit_mode",
                      from("kivy.properties", "OptionProperty")(
                          "scale-down", "options"_a = py::make_tuple("scale-down", "fill", "contain")))
            .method("on_fit_mode", [](py::object self, py::object, const std::string& mode) {
                self.attr("allow_stretch") = mode != "scale-down";
                self.attr("keep_ratio") = mode != "fill";
            });
    }
    return made
        .property("source", kivy_property("StringProperty", py::str("")))  // never None, as in later Kivys
        // Large pictures stay smooth when they are shown small. A keyword would come after `source`, and the
        // picture be loaded twice.
        .property("mipmap", kivy_property("BooleanProperty", py::bool_(true)))
        .init([base](py::object self, py::kwargs keywords) {
            sharpen_small_pictures();
            base.attr("__init__")(self, **keywords);
            if (self.attr("texture").is_none()) self.attr("texture") = clear_texture();
        })
        .method("on_texture",
                [base](py::object self, py::object, py::object texture) {
                    if (texture.is_none()) self.attr("texture") = clear_texture();
                    else base.attr("on_texture")(self, self, texture);
                })
        .make();
}

bool is_web_address(const std::string& source) {
    return source.starts_with("http://") || source.starts_with("https://");
}

// Shows `fallback_source` for as long as `source` cannot be shown. Pictures from the web load in the
// background.
py::object make_robust_image(const py::object& base) {
    const auto show = [base](py::handle self, const std::string& source) {
        base.attr("set_texture_from_resource")(self, source);
        return !self.attr("_coreimage").is_none();
    };
    return KivyClass("RobustImage", base, module_name)
        .property("fallback_source", kivy_property("StringProperty", py::str("")))
        .method("texture_update",
                [show](py::object self, py::args) {
                    const auto source = self.attr("source").cast<std::string>();
                    self.attr("_download") = py::none();
                    if (!source.empty() && !is_web_address(source) && show(self, source)) return;
                    show(self, self.attr("fallback_source").cast<std::string>());
                    if (!is_web_address(source)) return;
                    const py::object download =
                        from("kivy.loader", "Loader")
                            .attr("image")(source, "mipmap"_a = true, "nocache"_a = self.attr("nocache"));
                    self.attr("_download") = download;
                    if (flag(download, "loaded")) self.attr("show_download")(download);
                    else download.attr("bind")("on_load"_a = self.attr("show_download"));
                })
        .method("show_download",
                [](py::object self, py::object download) {
                    // Another picture may have been asked for meanwhile, and a failed one has no texture
                    // worth showing.
                    if (!py::object(self.attr("_download")).is(download) || download.attr("image").is_none())
                        return;
                    if (download.attr("image").attr("texture").is_none()) return;
                    self.attr("_clear_core_image")();
                    self.attr("texture") = download.attr("image").attr("texture");
                })
        .method("on_fallback_source", [](py::object self, py::args) { self.attr("texture_update")(); })
        .make();
}

}  // namespace

void add_pictures(py::module_& m) {
    const py::object image = make_fit_image();
    const py::object press = m.attr("PressBehavior");
    m.attr("FitImage") = image;
    m.attr("ImageButton") = mixed("ImageButton", {press, image});
    m.attr("AvatarImageButton") = mixed("AvatarImageButton", {press, image});
    m.attr("RobustImage") = make_robust_image(image);
}

}  // namespace widgetry
