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
constexpr double smallest = 6;       // pixels
constexpr int longest_caption = 16;  // characters; what is longer is prose, and wraps before it shrinks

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

    // Chinese punctuation belongs to the character before it.
    bool breaks_before_punctuation() const {
        bool first = true;
        for (py::handle line : core_.attr("_cached_lines")) {
            const py::list words = line.attr("words");
            if (!first && !words.empty()) {
                const auto text = words[0].attr("text").cast<std::string>();
                for (const char* mark : {"，", "。", "！", "？", "：", "；", "、", "）", "”", "…"})
                    if (text.starts_with(mark)) return true;
            }
            first = false;
        }
        return false;
    }

  private:
    py::object core_;
    py::dict options_;
};

}  // namespace

void fit_caption(py::handle label, const Colour& colour, double room_x, double room_y) {
    Renderer renderer(label);
    renderer.colour(colour);
    const auto length = py::len(label.attr("text").attr("strip")());
    if (length == 0) return;
    const double wanted = label.attr("font_size").cast<double>();
    if (room_x < 2 || room_y < 2) return;

    const py::int_ width(static_cast<int>(room_x));
    renderer.set(wanted, py::none());
    const auto [line_width, line_height] = renderer.laid_out();
    const double share = std::min({1.0, room_x / line_width, room_y / line_height});
    if (share >= (length > longest_caption ? 1 : shrink_before_wrapping)) {
        renderer.set(share < 1 ? std::floor(wanted * share) : wanted, width);
        if (renderer.laid_out().second <= room_y) return;
    }
    const auto fits = [&](double size, double narrower) {
        renderer.set(size, py::int_(static_cast<int>(std::max(2.0, room_x - narrower))));
        return renderer.laid_out().second <= room_y && renderer.widest_word() <= room_x - narrower;
    };
    for (double size = wanted; size > smallest; size = std::floor(size * 0.94)) {
        if (!fits(size, 0)) continue;
        // A little narrower, and the lines break elsewhere.
        for (const double narrower : {0.0, size, 2 * size})
            if (fits(size, narrower) && !renderer.breaks_before_punctuation()) return;
        renderer.set(size, width);
        return;
    }
    renderer.set(smallest, width);
}

}  // namespace parts
