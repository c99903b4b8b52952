/*
 * Limits how often a chooser acts without losing the last pick. Each change of text raises
 * is_choice_waiting, and whoever runs the choice first lowers it, so a later finish_choice() finds
 * nothing to do.
 */
#include "OrvikCode/tessaly/settings/last_choice.h"

#include "OrvikCode/tessaly/common/assets.h"

namespace tessaly {

using namespace pybind11::literals;

void on_choice(const py::object& chooser, double interval, std::function<void(const py::object&)> choose) {
    // The chooser owns these functions, so they must not own the chooser.
    const py::handle self = chooser;
    const auto take = [self, choose = std::move(choose)] {
        self.attr("is_choice_waiting") = false;
        choose(py::reinterpret_borrow<py::object>(self));
    };
    chooser.attr("take_choice") = kit::callback("take_choice", take);
    chooser.attr("bind")(
        "text"_a = kit::callback("await_choice", [self, interval] {
            self.attr("is_choice_waiting") = true;
            kit::post(
                "finish_choice",
                [chooser = py::reinterpret_borrow<py::object>(self)] { finish_choice(chooser); }, interval);
        }));
    // With an interval of 2, a pick at 0 s runs at once. One at 1 s is held back, and the call
    // posted by the first pick runs it at 2 s.
    bind_debounced_once(chooser, "text", take, interval);
}

void finish_choice(const py::object& chooser) {
    if (py::getattr(chooser, "is_choice_waiting", py::bool_(false)).cast<bool>())
        chooser.attr("take_choice")();
}

}  // namespace tessaly
