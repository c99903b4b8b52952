#include "kit/worker.h"

#include <atomic>
#include <chrono>
#include <memory>
#include <thread>
#include <utility>

#include "kit/kivy.h"
#include "kit/log.h"
#include "kit/ui_thread.h"

namespace kit {

double pace = 1.0;

namespace {

using namespace std::chrono_literals;

std::atomic<bool> ending = false;
std::thread::id ending_thread;  // the one that ends the interpreter; written before `ending`
std::atomic<int> awake = 0;     // workers that may still touch the interpreter
thread_local bool is_worker = false;

void wait_for_workers() {
    ending_thread = std::this_thread::get_id();
    ending = true;
    const py::gil_scoped_release unlocked;
    for (int i = 0; i < 100 && awake > 0; ++i) std::this_thread::sleep_for(10ms);
}

// The last thing that the interpreter runs of what is registered here: it goes by last in, first out.
void watch_the_end() {
    static bool watching = false;
    if (std::exchange(watching, true)) return;
    from("atexit", "register")(py::cpp_function(wait_for_workers, py::name("wait_for_workers")));
}

}  // namespace

py::object start_worker(const char* name, std::function<void()> work) {
    watch_the_end();
    py::object body = callback(name, [work = std::move(work)] {
        is_worker = true;
        ++awake;
        // Counted down whatever happens; the guard around a callback logs what was thrown.
        const std::unique_ptr<std::atomic<int>, void (*)(std::atomic<int>*)> count(&awake,
                                                                                   [](auto* n) { --*n; });
        work();
    });
    py::object thread = from("threading", "Thread")("target"_a = body, "name"_a = name, "daemon"_a = true);
    thread.attr("start")();
    return thread;
}

void at_exit(std::function<void()> wake) {
    watch_the_end();
    from("atexit", "register")(callback("at the interpreter's end", std::move(wake)));
}

Unlocked::~Unlocked() {
    // Another module's worker may wait here too: each module has its own copy of all this.
    if (ending && std::this_thread::get_id() != ending_thread) {
        if (is_worker) --awake;
        while (true) std::this_thread::sleep_for(1h);
    }
    PyEval_RestoreThread(state_);
}

void pause(double seconds) {
    const std::chrono::duration<double> time(seconds * pace);
    const Unlocked unlocked;
    std::this_thread::sleep_for(time);
}

}  // namespace kit
