"""Whole rounds in the real application; see play/rounds.py."""
import os
import subprocess
import sys

import pytest


@pytest.mark.parametrize("arguments", [["2"], ["1", "resume"], ["12", "restless"]], ids=" ".join)
def test_rounds(arguments, home):
    script = os.path.join(os.path.dirname(__file__), "play", "rounds.py")
    played = subprocess.run([sys.executable, script, *arguments], stdout=subprocess.PIPE, text=True, timeout=400)
    assert played.returncode == 0, played.stdout
