#include "kit/ui_thread.h"

#include <chrono>
#include <memory>
#include <thread>
#include <utility>

#include "kit/kivy.h"
#include "kit/log.h"

namespace kit {

double pace = 1.0;

namespace {

// A Python callable is released with the lock held, and so is what its closure holds.
template <class F>
py::object named(const char* name, F f) {
    return py::cpp_function(std::move(f), py::name(name));
}

}  // namespace

py::object callback(const char* name, std::function<void()> work) {
    return named(name,
                 [name, work = std::move(work)](const py::args&, const py::kwargs&) { guarded(name, work); });
}

py::object repeat(const char* name, std::function<bool()> work) {
    return named(name, [name, work = std::move(work)](const py::args&) {
        bool again = false;
        guarded(name, [&] { again = work(); });
        return again;
    });
}

void post(const char* name, std::function<void()> work, double delay) {
    from("kivy.clock", "Clock").attr("schedule_once")(callback(name, std::move(work)), delay);
}

py::object start_worker(const char* name, std::function<void()> work) {
    py::object thread = from("threading", "Thread")("target"_a = callback(name, std::move(work)),
                                                    "name"_a = name, "daemon"_a = true);
    thread.attr("start")();
    return thread;
}

void pause(double seconds) {
    const std::chrono::duration<double> time(seconds * pace);
    py::gil_scoped_release unlocked;
    std::this_thread::sleep_for(time);
}

}  // namespace kit
