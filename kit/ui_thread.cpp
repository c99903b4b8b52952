/*
 * Wraps C++ functions as Python callables and gets them run on Python's main thread.
 * `on_ui_thread` runs work directly when it is already there and otherwise leaves it to `post`,
 * which schedules it on Kivy's clock. Either way the work runs inside `guarded`.
 */
#include "kit/ui_thread.h"

#include <utility>

#include "kit/kivy.h"
#include "kit/log.h"

namespace kit {

namespace {

// A Python callable is released with the lock held, and so is what its closure holds.
template <class F>
py::object named(const char* name, F f) {
    return py::cpp_function(std::move(f), py::name(name));
}

}  // namespace

// Only the pointer to the name is captured, so the text must outlive the callable, as a literal
// does.
py::object callback(const char* name, std::function<void()> work) {
    return named(name,
                 [name, work = std::move(work)](const py::args&, const py::kwargs&) { guarded(name, work); });
}

py::object repeat(const char* name, std::function<bool()> work) {
    return named(name, [name, work = std::move(work)](const py::args&) {
        // Work that throws leaves this false, which ends the interval.
        bool again = false;
        guarded(name, [&] { again = work(); });
        return again;
    });
}

bool is_ui_thread() { return from("threading", "current_thread")().is(from("threading", "main_thread")()); }

void on_ui_thread(const char* name, std::function<void()> work) {
    if (is_ui_thread()) guarded(name, work);
    else post(name, std::move(work));
}

void post(const char* name, std::function<void()> work, double delay) {
    from("kivy.clock", "Clock").attr("schedule_once")(callback(name, std::move(work)), delay * pace);
}

}  // namespace kit
