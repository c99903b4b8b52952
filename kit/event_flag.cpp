#include "kit/event_flag.h"

#include <chrono>

#include "kit/worker.h"

namespace kit {

namespace py = pybind11;

void EventFlag::set() {
    const std::lock_guard lock(mutex_);
    set_ = true;
    ++times_set_;
    changed_.notify_all();
}

bool EventFlag::wait(double seconds) {
    if (set_) return true;
    const unsigned before = times_set_;
    const std::chrono::duration<double> time(seconds * pace);
    // The mutex is let go before the interpreter lock is taken again: set() takes them the other way round.
    const Unlocked unlocked;
    std::unique_lock lock(mutex_);
    return changed_.wait_for(lock, time, [&] { return times_set_ != before; });
}

void EventFlag::show_on(py::module_ module) {
    py::class_<EventFlag>(module, "EventFlag", py::module_local())
        .def("set", &EventFlag::set)
        .def("clear", &EventFlag::clear)
        .def("is_set", &EventFlag::is_set)
        .def("wait", &EventFlag::wait, py::arg("timeout"));
}

}  // namespace kit
