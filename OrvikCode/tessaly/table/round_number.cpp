#include "OrvikCode/tessaly/table/round_number.h"

#include <optional>
#include <utility>

#include "OrvikCode/tessaly/state/round_state.h"
#include "kit/kept.h"
#include "kit/ui_thread.h"

namespace tessaly {

namespace py = pybind11;

namespace {

// Both are read and written with the interpreter lock held.
unsigned current_number = 0;
thread_local std::optional<unsigned> own_number;

}  // namespace

void next_round_number() { ++current_number; }

bool stopped() { return shutdown_flag.is_set() || (own_number && *own_number != current_number); }

bool pause(double seconds) {
    if (!stopped()) shutdown_flag.wait(seconds);
    return !stopped();
}

void post_for_round(const char* name, std::function<void()> work, double delay) {
    const unsigned number = own_number.value_or(current_number);
    if (number != current_number) return;
    kit::post(
        name,
        [number, work = std::move(work)] {
            if (number == current_number) work();
        },
        delay);
}

void start_round_worker(const char* name, std::function<void()> work) {
    static py::object& latest = kit::kept();
    latest = kit::start_worker(name, [number = current_number, before = latest, work = std::move(work)] {
        own_number = number;
        if (!before.is_none()) before.attr("join")();
        if (!stopped()) work();
    });
}

}  // namespace tessaly
