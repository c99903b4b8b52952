"""A round at an online table: how many frames pass from a play's arrival to the one that shows it, and which callbacks
hold the UI thread.

    PYTHONPATH=build xvfb-run -a -s "-screen 0 1280x1024x24" bench/online/round.py [pace]

The median must be under two frames, the processor time of a callback at most 33 ms.
"""
import os
import statistics
import sys

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [os.path.join(HERE, "..", "..", "tests"), os.path.join(HERE, "..")]
from play import online  # noqa: E402
from ui_thread import slow_callbacks  # noqa: E402


def main(pace):
    os.environ["TESSALY_PACE"] = pace
    online.Player.script = os.path.join(HERE, "measured_client.py")
    measured = []

    def play(server, players, rounds, mode, play=online.play):
        play(server, players, rounds, mode)
        measured.extend(player.ask("measured") for player in players)

    online.play = play
    failed = online.main(1, 2)
    for frames, held in measured:
        median = statistics.median(frames)
        print(f"\n{len(frames)} plays, shown after {median} frames (median), {max(frames)} at most")
        failed = slow_callbacks(held) or median >= 2 or failed
    return 1 if failed else 0


if __name__ == "__main__":
    sys.exit(main(sys.argv[1] if len(sys.argv) > 1 else "0.2"))
