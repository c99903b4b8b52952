"""Whole rounds in the real application; see play/rounds.py and play/online.py."""
import os
import subprocess
import sys

import pytest


@pytest.mark.parametrize("command", ["rounds.py 2", "rounds.py 1 resume", "rounds.py 12 restless", "online.py 1 2"])
def test_rounds(command, home):
    script, *arguments = command.split()
    script = os.path.join(os.path.dirname(__file__), "play", script)
    played = subprocess.run([sys.executable, script, *arguments], stdout=subprocess.PIPE, text=True, timeout=400)
    assert played.returncode == 0, played.stdout
