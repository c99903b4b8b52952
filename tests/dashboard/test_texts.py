"""What the dashboard shows of a profile, and to whom."""
from types import SimpleNamespace

import pytest

from server.game_server import GameServer
from window import until


@pytest.fixture
def dashboard(home, monkeypatch):
    """Opens it for a profile and answers the texts of the dialog that comes, or none without one."""
    from kivy.core.window import Window
    from OrvikCode import tessaly as game

    def texts(profile, language="ENG", **state):
        for name, value in {"IS_LOGGED_IN": True, "token_manager": SimpleNamespace(access_token="token"),
                            "api_client": SimpleNamespace(get_data_profile=lambda: profile,
                                                          update_profile_settings=lambda **_: None),
                            "player_records": {"current_level": 3, "current_exp": 120, "best_winning_score": 90},
                            "language": game.language, "params": game.params, "LOGGED_IN_METHOD": "", **state}.items():
            monkeypatch.setattr(game, name, value)
        before = list(Window.children)
        game.open_dashboard_popup(language)
        opened = until(lambda: [layer for layer in Window.children if layer not in before], 0.3)  # some come a little later
        found = [widget.text for layer in opened for widget in layer.walk(restrict=True) if getattr(widget, "text", "")]
        for layer in opened:
            layer.dismiss(animation=False)
        return found

    with GameServer() as server:
        monkeypatch.setattr(game, "SITE_BASE_URL", server.url)
        yield texts


@pytest.mark.parametrize("profile, language, state, expected, method", [
    ({}, "ENG", {}, ["Hello, Player!", "Change Password", "Delete"], "pass"),
    ({"nickname": None, "has_usable_password_flag": None}, "ENG", {"IS_IOS": True},
     ["Hello, Player!", "Set Password", "Delete Account"], "oauth"),
    ({"nickname": "小明", "language": "en"}, "CHN", {"IS_IOS": True}, ["你好, 小明!", "修改密码", "删除账号"], "pass"),
    ({}, "ENG", {"IS_MOBILE": True},
     ["Current Level: 3 \nCurrent EXP: 120\nCurrent Title: Novice\nTotal Won Rounds: 0",
      "Best Winning Score: 90\nTotal Lost Rounds: 0\nWorst Losing Score: 0"], "pass"),
])
def test_texts(dashboard, profile, language, state, expected, method):
    from OrvikCode import tessaly as game

    shown = dashboard(profile, language, **state)
    assert [text for text in shown if text in expected] == expected
    assert game.LOGGED_IN_METHOD == method


def test_who_sees_no_dashboard(dashboard):
    assert dashboard({}, token_manager=SimpleNamespace(access_token="")) == []
    assert dashboard(None) == ["Dashboard", "Unable to read user data.", "OK"]
    assert "Sign In" in dashboard({}, IS_LOGGED_IN=False)
    assert dashboard({}, SITE_BASE_URL="http://127.0.0.1:9")[0] == "No Network Connection"
