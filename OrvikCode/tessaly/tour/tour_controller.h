// Walks through the steps of a tour. A step is a map:
//   get_widget  gives the widget to frame; or get_rect, which gives its place in the window (x, y, width,
//               height). Both may give None while there is nothing to frame yet
//   text        what the panel says
//   location    "top" or "bottom": where the panel stands, seen from what is framed
#pragma once

#include <pybind11/pybind11.h>

#include <memory>

namespace tessaly {

namespace py = pybind11;

class TourController : public std::enable_shared_from_this<TourController> {
  public:
    // Takes over the overlay's buttons; they keep the controller alive.
    static std::shared_ptr<TourController> on(py::object overlay);

    void start(py::list steps);
    void next();     // after the last step the tour is over
    void skip();     // ends the tour
    void refresh();  // shows the current step again, where its target is now

    // Waits until there is something to frame.
    void show(const py::dict& step);

    py::object overlay;
    py::list steps;
    int i = -1;  // of the current step; past the last one after the end

  private:
    explicit TourController(py::object on_overlay) : overlay(std::move(on_overlay)) {}
    void show_later(const py::dict& step, double delay);
    int last() const { return static_cast<int>(steps.size()) - 1; }
};

}  // namespace tessaly
