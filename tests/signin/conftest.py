import os
from pathlib import Path

import pytest


@pytest.fixture
def browser(monkeypatch):
    """Pages open in one that follows where they lead, for a user who agrees to everything."""
    monkeypatch.setenv("PATH", f"{Path(__file__).parents[1]}/fakes/browser:{os.environ['PATH']}")
