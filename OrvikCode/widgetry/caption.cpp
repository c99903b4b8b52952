#include "OrvikCode/widgetry/caption.h"

#include <algorithm>
#include <cmath>
#include <string>
#include <utility>

#include "kit/kivy.h"

namespace parts {
namespace {

namespace py = pybind11;

constexpr double shrink_before_wrapping = 0.72;
constexpr double smallest = 6;  // pixels

using Size = std::pair<double, double>;

// Kivy's text renderer behind a label.
class Renderer {
  public:
    explicit Renderer(py::handle label) : core_(label.attr("_label")), options_(core_.attr("options")) {
        core_.attr("resolve_font_name")();
    }

    void set(double font_size, py::object width) {
        options_["font_size"] = font_size;
        core_.attr("usersize") = py::make_tuple(std::move(width), py::none());
    }
    Size laid_out() const { return core_.attr("render")().cast<Size>(); }
    void colour(const Colour& colour) { options_["color"] = colour; }

    // Kivy breaks a word that is wider than its line; only Chinese may be broken anywhere.
    double widest_word() const {
        double widest = 0;
        for (py::handle word : core_.attr("text").attr("split")()) {
            if (!word.attr("isascii")().cast<bool>()) continue;
            widest = std::max(widest, core_.attr("get_extents")(word).cast<Size>().first);
        }
        return widest;
    }

  private:
    py::object core_;
    py::dict options_;
};

}  // namespace

void fit_caption(py::handle label, const Colour& colour, double room_x, double room_y) {
    Renderer renderer(label);
    renderer.colour(colour);
    if (label.attr("text").attr("strip")().attr("__len__")().cast<int>() == 0) return;
    const double wanted = label.attr("font_size").cast<double>();
    if (room_x < 2 || room_y < 2) return;

    const py::int_ width(static_cast<int>(room_x));
    renderer.set(wanted, py::none());
    const auto [line_width, line_height] = renderer.laid_out();
    const double share = std::min({1.0, room_x / line_width, room_y / line_height});
    if (share >= shrink_before_wrapping) {
        renderer.set(share < 1 ? std::floor(wanted * share) : wanted, width);
        if (renderer.laid_out().second <= room_y) return;
    }
    for (double size = wanted; size > smallest; size = std::floor(size * 0.94)) {
        renderer.set(size, width);
        if (renderer.laid_out().second <= room_y && renderer.widest_word() <= room_x) return;
    }
    renderer.set(smallest, width);
}

}  // namespace parts
