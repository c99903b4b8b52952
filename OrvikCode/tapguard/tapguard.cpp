// One tap, one action: a callback is bound to a widget's event once, and calls that follow the last accepted
// one too closely are dropped.
#include <string>

#include "kit/kivy.h"
#include "kit/module_names.h"

namespace {

namespace py = pybind11;

std::string identity(const py::object& callback) {
    return std::to_string(reinterpret_cast<std::uintptr_t>(callback.ptr()));
}

// Named callbacks are timed by name, so that one method bound twice still runs once for a double tap.
std::string timing_key(const py::object& callback) {
    const py::object name = py::getattr(callback, "__name__", py::none());
    if (!py::isinstance<py::str>(name)) return identity(callback);
    const auto text = name.cast<std::string>();
    return text.empty() || text == "<lambda>" ? identity(callback) : text;
}

// The event has fired. What was given at binding comes first, then what the event passes.
py::object on_event(const py::object& widget, const std::string& event, const py::object& callback,
                    double min_interval, const py::tuple& own_args, const py::dict& own_kwargs,
                    const py::object& instance, const py::args& args, const py::kwargs& kwargs) {
    const auto now = py::module_::import("time").attr("monotonic")().cast<double>();
    const std::string stamp = "_last_ts_" + event + "_" + timing_key(callback);
    const py::object last = py::getattr(widget, stamp.c_str(), py::none());
    if (!last.is_none() && now - last.cast<double>() < min_interval) return py::none();
    py::setattr(widget, stamp.c_str(), py::float_(now));

    kwargs.attr("update")(own_kwargs);
    return callback(instance, *args, *own_args, **kwargs);
}

py::object bind_debounced_once(const py::object& widget, const std::string& event, const py::object& callback,
                               double min_interval, const py::args& args, const py::kwargs& kwargs) {
    const std::string marker = "_debounced_bound_" + event + "_" + identity(callback);
    py::object bound = py::getattr(widget, marker.c_str(), py::none());
    if (!bound.is_none()) return bound;

    // A partial object, since it shows the widget to the garbage collector; a C++ closure would keep it for
    // ever.
    bound = kit::from("functools", "partial")(kit::global("_on_event"), widget, event, callback, min_interval,
                                              args, kwargs);
    kit::from("functools", "update_wrapper")(bound, callback);
    py::setattr(widget, marker.c_str(), bound);
    widget.attr("bind")(**py::dict(py::arg(event.c_str()) = bound));
    return bound;
}

}  // namespace

PYBIND11_MODULE(tapguard, m) {
    using namespace pybind11::literals;
    kit::remember_module(m);
    m.doc() = "Event bindings that run once for a double tap.";
    m.def("_on_event", &on_event);
    m.def("bind_debounced_once", &bind_debounced_once, "widget"_a, "event_name"_a, "callback"_a,
          "min_interval"_a = 0.15);
}
