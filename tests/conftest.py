import atexit
import logging
import os
import shutil
import sys
import tempfile

import pytest

sys.path.insert(0, os.path.dirname(__file__))


def live_in(folder):
    """What the tests save goes there, and the user's own files are left alone."""
    return {"HOME": str(folder), "XDG_DATA_HOME": f"{folder}/data", "KIVY_HOME": f"{folder}/kivy"}


_home = tempfile.mkdtemp(prefix="orvik-tests-")
atexit.register(shutil.rmtree, _home, ignore_errors=True)
os.makedirs(f"{_home}/kivy")
os.environ.update(live_in(_home))


@pytest.fixture
def home(tmp_path, monkeypatch):
    """An empty home folder."""
    for name, value in live_in(tmp_path).items():
        monkeypatch.setenv(name, value)
    return tmp_path


@pytest.fixture
def no_errors(tmp_path):
    """For games that live in tmp_path: none of their logs holds a traceback afterwards."""
    yield
    logs = list(tmp_path.rglob("*.log"))
    assert logs and not [line for log in logs for line in log.read_text().splitlines() if "Traceback" in line]


@pytest.fixture
def log():
    """The application's log, as (level, text) pairs."""

    class Entries(list, logging.Handler):
        def __init__(self):
            logging.Handler.__init__(self)

        __hash__ = object.__hash__

        def emit(self, record):
            self.append((record.levelname, record.getMessage()))

    entries, logger = Entries(), logging.getLogger("tessaly")
    level = logger.level
    logger.setLevel(logging.DEBUG)
    logger.addHandler(entries)
    yield entries
    logger.removeHandler(entries)
    logger.setLevel(level)
