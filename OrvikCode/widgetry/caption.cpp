#include "OrvikCode/widgetry/caption.h"

#include <algorithm>
#include <cmath>
#include <string>
#include <utility>

#include "OrvikCode/widgetry/style.h"
#include "kit/kivy.h"

namespace parts {
namespace {

namespace py = pybind11;

constexpr double shrink_before_wrapping = 0.72;
constexpr double smallest = 6;          // density-independent pixels
constexpr double letters_height = 0.9;  // of a line, in the middle of which they stand
constexpr int longest_caption = 16;     // characters; what is longer is prose, and wraps before it shrinks

using Size = std::pair<double, double>;

// Kivy's text renderer behind a label.
class Renderer {
  public:
    explicit Renderer(py::handle label) : core_(label.attr("_label")), options_(core_.attr("options")) {
        core_.attr("resolve_font_name")();
    }

    void set_size(double font_size) { options_["font_size"] = font_size; }
    void set(double font_size, py::object width) {
        set_size(font_size);
        core_.attr("usersize") = py::make_tuple(std::move(width), py::none());
    }
    // A single line may be higher than its widget, as long as its letters are not.
    Size laid_out() const {
        auto [width, height] = core_.attr("render")().cast<Size>();
        if (py::len(core_.attr("_cached_lines")) == 1) height *= letters_height;
        return {width, height};
    }
    double width_of(py::handle text) const { return core_.attr("get_extents")(text).cast<Size>().first; }
    void colour(const Colour& colour) { options_["color"] = colour; }

    // Kivy breaks a word that is wider than its line; only Chinese may be broken anywhere.
    double widest_word() const {
        double widest = 0;
        for (py::handle word : core_.attr("text").attr("split")()) {
            if (!word.attr("isascii")().cast<bool>()) continue;
            widest = std::max(widest, width_of(word));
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

// Letters are drawn in whole pixels.
double wanted_size(py::handle label) { return std::floor(label.attr("font_size").cast<double>()); }

}  // namespace

void fit_caption(py::handle label, const Colour& colour, double width, double height) {
    Renderer renderer(label);
    renderer.colour(colour);
    const auto length = py::len(label.attr("text").attr("strip")());
    if (length == 0) return;
    const double wanted = wanted_size(label);
    renderer.set(wanted, py::none());
    const auto [line_width, line_height] = renderer.laid_out();
    const double usual_room = width - 2 * style::dp(style::gap_medium);
    const double least_gap = std::min(style::dp(style::gap_small), 0.05 * width);
    const double room = line_width <= usual_room ? usual_room : width - 2 * least_gap;
    if (room < 2 || height < 2) return;

    const double share = std::min({1.0, room / line_width, height / line_height});
    // Answers whether it fits.
    const auto lay_out = [&](double size, double narrower = 0) {
        renderer.set(size, py::int_(static_cast<int>(std::max(2.0, room - narrower))));
        return renderer.laid_out().second <= height && renderer.widest_word() <= room - narrower;
    };
    if (share >= (length > longest_caption ? 1 : shrink_before_wrapping) &&
        lay_out(std::floor(wanted * share)))
        return;
    const double least = style::dp(smallest);
    for (double size = wanted; size > least; size = std::floor(size * 0.94)) {
        if (!lay_out(size)) continue;
        // A little narrower, and the lines break elsewhere.
        for (const double narrower : {0.0, size, 2 * size})
            if (lay_out(size, narrower) && !renderer.breaks_before_punctuation()) return;
        lay_out(size);
        return;
    }
    lay_out(least);
}

void fit_line(py::handle label) {
    Renderer renderer(label);
    const double wanted = wanted_size(label);
    renderer.set_size(wanted);
    const double width = renderer.width_of(label.attr("text"));
    const double share = label.attr("width").cast<double>() / std::max(1.0, width);
    if (share < 1) renderer.set_size(std::floor(wanted * std::max(share, shrink_before_wrapping)));
}

}  // namespace parts
