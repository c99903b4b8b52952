// Threads beside the UI thread, and waiting without the interpreter lock.
//
// The interpreter does not wait for its daemon threads: one that asks for the lock after the end is torn out
// of whatever it does, which C++ code does not survive. So a worker that comes out of a wait by then sleeps
// on, and the interpreter's end gives all of them a moment to get there.
#pragma once

#include <pybind11/pybind11.h>

#include <functional>

namespace kit {

namespace py = pybind11;

// Runs `work` on a daemon thread of its own, with the interpreter lock held; an error in it is logged.
py::object start_worker(const char* name, std::function<void()> work);

// Runs when the interpreter ends, before its threads are stopped: the place to wake a worker that waits in
// Python.
void at_exit(std::function<void()> wake);

// The interpreter lock is let go while this lives. Every wait in C++ stands under one.
class Unlocked {
  public:
    Unlocked() : state_(PyEval_SaveThread()) {}
    ~Unlocked();
    Unlocked(const Unlocked&) = delete;
    Unlocked& operator=(const Unlocked&) = delete;

  private:
    PyThreadState* state_;
};

// Sleeps `seconds` times `pace`, with the interpreter lock let go. Tests turn `pace` down.
void pause(double seconds);
extern double pace;

}  // namespace kit
