"""Plays a round with the computer in the player's seat, and prints which callbacks held the UI thread longest,
in processor time: what else the machine does is not counted.

    bench/ui_thread.py [pace]
"""
import os
import sys
import time
from collections import defaultdict

sys.path.insert(0, os.path.join(os.path.dirname(os.path.abspath(__file__)), "..", "tests"))
LIMIT_MS = 33
# These pause the application on purpose, or build a screen before anybody plays.
MAY_TAKE_LONGER = {"look", "load_gui_single"}


def watch_callbacks(clock):
    """Times everything that the clock runs; answers the times by name."""
    held = defaultdict(list)

    def timed(callback):
        name = getattr(callback, "__name__", "") or type(callback).__name__

        def run(*arguments):
            start = time.thread_time()
            try:
                return callback(*arguments)
            finally:
                held[name].append(1000 * (time.thread_time() - start))

        return run

    once, often = clock.schedule_once, clock.schedule_interval
    clock.schedule_once = lambda callback, delay=0: once(timed(callback), delay)
    clock.schedule_interval = lambda callback, delay: often(timed(callback), delay)
    return held


def slow_callbacks(held):
    """Prints the slowest, and answers the names of those that hold the thread too long."""
    worst = sorted(held.items(), key=lambda item: -max(item[1]))[:15]
    for name, times in worst:
        print(f"{max(times):7.1f} ms  {name} ({len(times)} times, {sum(times) / len(times):.1f} ms on average)")
    return [name for name, times in worst if max(times) > LIMIT_MS and name not in MAY_TAKE_LONGER]


def main(pace):
    os.environ["TESSALY_PACE"] = pace
    from kivy.clock import Clock
    from play import rounds

    held = watch_callbacks(Clock)
    failed = rounds.main(1, "")
    return 1 if slow_callbacks(held) or failed else 0


if __name__ == "__main__":
    code = main(sys.argv[1] if len(sys.argv) > 1 else "0.2")
    sys.stdout.flush()
    os._exit(code)
