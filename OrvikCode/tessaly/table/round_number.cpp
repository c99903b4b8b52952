/*
 * Ties work to a round by comparing numbers: a worker or a posted task takes the number of its
 * round along, and raising the counter makes all of them outdated at once. Nothing is interrupted;
 * work has to ask `stopped()` or `pause()` and end by itself. Workers also run one after another,
 * each joining the one before.
 */
#include "OrvikCode/tessaly/table/round_number.h"

#include <optional>
#include <utility>

#include "OrvikCode/tessaly/state/round_state.h"
#include "kit/kept.h"
#include "kit/log.h"
#include "kit/ui_thread.h"

namespace tessaly {

namespace py = pybind11;

namespace {

// Both are read and written with the interpreter lock held.
unsigned current_number = 0;
// Empty on a thread that belongs to no round, which is therefore not outdated by a new number.
thread_local std::optional<unsigned> own_number;

py::object& latest_worker = kit::kept();

}  // namespace

void next_round_number() { ++current_number; }

// Keeps the number the thread had before, so that nested objects restore it in turn.
ForCurrentRound::ForCurrentRound() : before_(std::exchange(own_number, current_number)) {}
ForCurrentRound::~ForCurrentRound() { own_number = before_; }

bool is_outdated() { return own_number && *own_number != current_number; }

bool stopped() { return shutdown_flag.is_set() || is_outdated(); }

bool pause(double seconds) {
    // A pulse of the flag counts, even when it is over by now.
    return !stopped() && !shutdown_flag.wait(seconds) && !stopped();
}

void post_for_round(const char* name, std::function<void()> work, double delay) {
    if (is_outdated()) return;
    kit::post(
        name,
        [number = current_number, work = std::move(work)] {
            // The second look at the number: the round may have ended between posting and now.
            if (number == current_number) work();
        },
        delay);
}

void draw_for_round(const char* name, std::function<void()> work) {
    if (kit::is_ui_thread()) kit::guarded(name, work);
    else post_for_round(name, std::move(work));
}

void start_round_worker(const char* name, std::function<void()> work) {
    // The lambda copies the old handle before the new worker replaces it, which forms the chain.
    // The new worker looks at `stopped()` after the join, as its own round may have ended while it
    // waited.
    latest_worker =
        kit::start_worker(name, [number = current_number, before = latest_worker, work = std::move(work)] {
            own_number = number;
            if (!before.is_none()) before.attr("join")();
            if (!stopped()) work();
        });
}

void wait_for_round_worker(double seconds) {
    if (!latest_worker.is_none()) latest_worker.attr("join")(seconds);
}

}  // namespace tessaly
