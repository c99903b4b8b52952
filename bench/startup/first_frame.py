#!/usr/bin/python3
"""Time from the start of the process to the first frame, of the game and of an empty Kivy window.

The game finds no server. Fails when it takes more than 1.3 times as long as the empty window.
    xvfb-run -a -s "-screen 0 1280x800x24" bench/startup/first_frame.py
"""
import os
import pathlib
import subprocess
import sys
import tempfile
import time

HERE = pathlib.Path(__file__).parent
BUILD = HERE.parents[1] / "build"
ROUNDS = 15
LIMIT = 1.3


def first_frame(command, home):
    environment = {**os.environ, "HOME": home, "XDG_DATA_HOME": home, "KIVY_NO_ARGS": "1", "PYTHONPATH": str(HERE / "hook"),
                   "TESSALY_WEB_BASE": "http://127.0.0.1:9", "STARTED": repr(time.time())}
    return float(subprocess.run(command, env=environment, stdout=subprocess.PIPE, check=True, timeout=60).stdout)


def main():
    programs = {
        "empty window": ["/usr/bin/python3", HERE / "empty_window.py", BUILD / "OrvikCode" / "fonts"],
        "game": [BUILD / "tessaly"],
    }
    times = {name: [] for name in programs}
    with tempfile.TemporaryDirectory() as home:
        for number in range(ROUNDS + 1):
            for name, command in programs.items():
                seconds = first_frame(command, home)
                if number:  # the first round fills the caches, and is the game's first run
                    times[name].append(seconds)
    # The shortest: what other programs took of the machine is left out.
    best = {name: min(seconds) for name, seconds in times.items()}
    ratio = best["game"] / best["empty window"]
    for name, seconds in best.items():
        print(f"{name:12} {seconds:.3f} s")
    print(f"ratio        {ratio:.2f}, at most {LIMIT}")
    return ratio > LIMIT


sys.exit(main())
