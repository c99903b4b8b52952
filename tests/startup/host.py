"""Runs the program that players start, and tells what came of it."""
import json
import os
import pathlib
import signal
import subprocess
import time

BUILD = pathlib.Path(__file__).parents[2] / "build"
TABLE = "load_gui_single: creating SinglePlayerScreen"


class Host:
    """The running program, in a home folder of its own, until the `with` block ends."""

    def __init__(self, home, **environment):
        self._folder = home / "data" / "Tessaly"
        variables = {**os.environ, "TESSALY_WEB_BASE": "http://127.0.0.1:9", "LANG": "en_US.UTF-8", **environment}
        variables.pop("LC_ALL", None)
        self._former_log = ""
        self._former_log = self.log()
        # What a shell starts in the background would ignore Ctrl-C.
        self._process = subprocess.Popen([BUILD / "tessaly"], env=variables, stderr=subprocess.PIPE, text=True,
                                         preexec_fn=lambda: signal.signal(signal.SIGINT, signal.SIG_DFL))

    def __enter__(self):
        return self

    def __exit__(self, *_):
        self._process.kill()
        self._process.communicate()

    def log(self):
        path = self._folder / "tessaly.log"
        text = path.read_text("utf-8") if path.exists() else ""
        return text if text != self._former_log else ""

    def settings(self):
        return json.loads((self._folder / "settings.json").read_text("utf-8"))

    def wait_for(self, line, seconds=60):
        end = time.monotonic() + seconds
        while line not in self.log():
            assert self._process.poll() is None, f"The program ended.\n{self.log()}\n{self._process.stderr.read()}"
            assert time.monotonic() < end, f"No line {line!r} in the log:\n{self.log()}"
            time.sleep(0.05)
        return self.log()

    def close(self, by=signal.SIGTERM):
        """As the desktop closes it; answers the exit code."""
        self._process.send_signal(by)
        return self._process.wait(20)

    def complaints(self):
        """What the ended program wrote to the terminal."""
        return self._process.stderr.read()
