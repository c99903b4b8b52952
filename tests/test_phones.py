"""The phone branches of the modules, each file in a process that takes itself for that phone."""
import os
import subprocess
import sys
from pathlib import Path

import pytest

folder = Path(__file__).parent / "phones"


@pytest.mark.parametrize("file", sorted(folder.glob("on_*.py")), ids=lambda file: file.stem)
def test_on_a_phone(file, home):
    platform = file.stem.split("_")[1]
    run = subprocess.run([sys.executable, "-m", "pytest", "-q", "-p", "no:cacheprovider", str(file)],
                         env={**os.environ, "PHONE": platform}, capture_output=True, text=True)
    assert run.returncode == 0, run.stdout + run.stderr
