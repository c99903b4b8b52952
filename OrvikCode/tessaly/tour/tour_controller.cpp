/*
 * Moves an index through the steps and gives the overlay the place, text and side of the current
 * one. next() goes on, skip() drops the steps and refresh() shows the same step anew. A step whose
 * target cannot be framed yet posts itself again through show_later() until it can.
 */
#include "OrvikCode/tessaly/tour/tour_controller.h"

#include <pybind11/stl.h>

#include <array>

#include "kit/ui_thread.h"

namespace tessaly {

using namespace pybind11::literals;

namespace {

// None while there is nothing to frame.
py::object place_of_target(const py::dict& step) {
    if (step.contains("get_rect")) return step["get_rect"]();
    const py::object widget = step["get_widget"]();
    if (!py::bool_(widget)) return py::none();
    const py::tuple corner = widget.attr("to_window")(widget.attr("x"), widget.attr("y"));
    return py::make_tuple(corner[0], corner[1], widget.attr("width"), widget.attr("height"));
}

py::object entry(const py::dict& step, const char* key, const char* otherwise) {
    return step.attr("get")(key, otherwise);
}

}  // namespace

std::shared_ptr<TourController> TourController::on(py::object overlay) {
    const std::shared_ptr<TourController> controller(new TourController(std::move(overlay)));
    // The callbacks share ownership of the controller, so it lives until the overlay gets others.
    controller->overlay.attr("set_callbacks")(kit::callback("next", [controller] { controller->next(); }),
                                              kit::callback("skip", [controller] { controller->skip(); }));
    return controller;
}

void TourController::start(py::list new_steps) {
    steps = std::move(new_steps);
    // next() counts up first, so this begins with step 0; an empty list hides the overlay at once.
    i = -1;
    next();
}

void TourController::next() {
    ++i;
    if (i > last()) {
        overlay.attr("hide")();
    } else {
        show_later(steps[i], 0);
    }
}

void TourController::skip() {
    overlay.attr("hide")();
    steps = py::list();
    i = -1;
}

void TourController::refresh() {
    if (i >= 0 && i <= last()) show(steps[i]);
}

void TourController::show(const py::dict& step) {
    const py::object place = place_of_target(step);
    if (!py::bool_(place)) return show_later(step, 0.08);
    const auto [x, y, width, height] = place.cast<std::array<double, 4>>();
    // A target this small has not been laid out yet.
    if (width <= 1 || height <= 1) return show_later(step, 0.05);
    overlay.attr("show_step")(py::make_tuple(x, y, width, height), entry(step, "text", ""),
                              "is_last"_a = i == last(), "location"_a = entry(step, "location", "bottom"));
}

void TourController::show_later(const py::dict& step, double delay) {
    // The task owns a share of the controller, which therefore outlives the delay.
    kit::post(
        "show_tour_step", [self = shared_from_this(), step] { self->show(step); }, delay);
}

}  // namespace tessaly
