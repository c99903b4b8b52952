// A stopped round stays stopped: every round has a number, and work that began under an old one is over.
#pragma once

#include <functional>
#include <optional>
#include <string>

namespace tessaly {

// Makes whatever runs or is posted for the current round outdated.
void next_round_number();

// Runs `work` on a thread of its own for the current round, once the round's worker before it has ended.
void start_round_worker(const char* name, std::function<void()> work);

// Waits for the round's worker, which was told to end, but no longer than `seconds`. UI thread only.
void wait_for_round_worker(double seconds);

// Lets a thread that is no round's worker work for the current round while this lives: a server's events come
// on such threads.
class ForCurrentRound {
  public:
    ForCurrentRound();
    ~ForCurrentRound();
    ForCurrentRound(const ForCurrentRound&) = delete;
    ForCurrentRound& operator=(const ForCurrentRound&) = delete;

  private:
    std::optional<unsigned> before_;
};

// Whether the calling worker's round is over.
bool is_outdated();

// Whether the calling worker has to end: `shutdown_flag` is set or its round is over.
// Other threads belong to no round and look at the flag alone.
bool stopped();

// Sleeps, but no longer than the round lasts. Answers whether the caller may go on.
[[nodiscard]] bool pause(double seconds);

// Runs `work` on the UI thread, if the caller's round is still the current one then. An outdated worker posts
// nothing. However late the UI thread comes to it, work without a delay runs in the order of posting: every
// change of the table is one such post. `delay`, in seconds, is for what looks by itself whether it still
// fits.
void post_for_round(const char* name, std::function<void()> work, double delay = 0);

// The same, but at once for the UI thread itself: what is posted twice falls behind later changes.
void draw_for_round(const char* name, std::function<void()> work);

}  // namespace tessaly
