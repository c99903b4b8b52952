// A flag that one thread sets and another waits for; Python sees it as it sees a threading.Event.
#pragma once

#include <pybind11/pybind11.h>

#include <condition_variable>
#include <mutex>

namespace kit {

// Every call is made with the interpreter lock held; only wait() lets it go for a while.
class EventFlag {
  public:
    void set();
    void clear() { set_ = false; }
    bool is_set() const { return set_; }

    // Until the flag is set, but no longer than `seconds` times `pace`. Answers whether it was set, also when
    // it has been cleared again meanwhile, so that a short pulse reaches everyone who waits.
    bool wait(double seconds);

    static void show_on(pybind11::module_ module);

  private:
    bool set_ = false;
    unsigned times_set_ = 0;  // Written with the mutex held as well, for the waiting side.
    std::mutex mutex_;
    std::condition_variable changed_;
};

}  // namespace kit
