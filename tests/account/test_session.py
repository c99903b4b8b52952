"""Who is signed in, with stand-ins for everything that would ask the server."""
from datetime import datetime, timedelta, timezone
from types import SimpleNamespace

import pytest

from OrvikCode import tessaly as game

STATE = ("IS_LOGGED_IN", "player_records", "exp_award_msg", "params", "avatar_files", "language", "preferred_language",
         "PLAYER_RECORD_PATH", "api_client", "ws_mgr", "token_manager", "IS_MOBILE", "AdMob")


def day(offset):
    return (datetime.now(timezone.utc) + timedelta(days=offset)).date().isoformat()


def records(level):
    return {**game.player_records_default, "current_level": level}


class Recorder:
    """Writes down each call, and answers what it was told to."""

    def __init__(self, calls, **answers):
        self.__dict__.update(_calls=calls, _answers=answers)

    def __getattr__(self, name):
        def call(*args, **fields):
            self._calls.append((name, *args, fields) if fields else (name, *args))
            answer = self._answers.get(name)
            if isinstance(answer, Exception):
                raise answer
            return answer
        return call


@pytest.fixture
def user(home, monkeypatch):
    """`calls` is what was asked; `answers`, `stored` (local records) and `tokens` can be changed."""
    for name in STATE:
        monkeypatch.setattr(game, name, getattr(game, name))
    calls, stored = [], {}
    activated = SimpleNamespace(json=lambda: {"ok": True, "session_id": "s1"})
    client = Recorder(calls, activate_session=activated)
    tokens = Recorder(calls, is_expired=False)
    tokens.__dict__.update(refresh_token="r", load_encrypted_local_json=lambda path, default=None: stored)
    path = home / "records.dat"
    path.write_text("")
    game.PLAYER_RECORD_PATH, game.exp_award_msg, game.IS_LOGGED_IN = str(path), "", False
    game.player_records, game.params = records(2), {"avatar_files": ["a.zip", "b", "c", "d"], "nickname": "Ming"}
    game.api_client, game.ws_mgr, game.token_manager = client, Recorder(calls), tokens
    table = game.GameScreen.game_app
    yield SimpleNamespace(calls=calls, stored=stored, answers=client._answers, tokens=tokens, client=client)
    game.GameScreen.game_app = table


def check(user):
    game.check_user_info(user.tokens, user.client)
    level = game.player_records["current_level"]
    return game.IS_LOGGED_IN, level, [call for call in user.calls if call[0].startswith("update_")]


@pytest.mark.parametrize("profile, local, level, told", [
    ({"last_login_date": day(-1), "consecutive_login_days": 4}, 7, 5, [
        ("update_profile_settings", {"last_login_date": day(0), "consecutive_login_days": 5}),
        ("update_game_progress", None, {"bonus_exp": "login"})]),
    ({"last_login_date": day(-2) + "T23:59:00-08:00", "consecutive_login_days": 4}, 7, 5, [
        ("update_profile_settings", {"last_login_date": day(0), "consecutive_login_days": 0})]),
    ({"last_login_date": day(0)}, 7, 5, []),
    ({"last_login_date": day(1)}, 7, 5, []),
    ({"last_login_date": None, "current_level": 1}, 7, 7, [
        ("update_profile_settings", {"app_name": "Tessaly", "last_login_date": day(0), "consecutive_login_days": 0}),
        ("update_game_progress", {**game.player_records_default, "current_level": 7})]),
    ({"current_level": 1}, 12, 1, [
        ("update_profile_settings", {"app_name": "Tessaly", "last_login_date": day(0), "consecutive_login_days": 0})]),
    ({}, 3, 5, [
        ("update_profile_settings", {"app_name": "Tessaly", "last_login_date": day(0), "consecutive_login_days": 0})]),
])
def test_the_days_sign_in(user, profile, local, level, told):
    user.stored.update(records(local))
    user.answers["get_data_profile"] = {"avatar": "a.zip", "current_level": 5, **profile}
    assert check(user) == (True, level, told)
    awarded = "Consecutive login 5 days, bonus 500 exp awarded!" if told and told[-1][-1] == {"bonus_exp": "login"} else ""
    assert game.exp_award_msg == awarded
    assert game.ws_mgr._calls[1:3] == [("activate_session", {"device_id": game.INSTALL_ID}), ("start",)]


@pytest.mark.parametrize("answers, tokens, signed_in, level", [
    ({}, {"refresh_token": ""}, True, 2),
    ({}, {"is_expired": lambda: True, "refresh_access_token": lambda: False}, False, 2),
    ({"activate_session": SimpleNamespace(json=lambda: {"ok": 1, "session_id": "s1"})}, {}, True, 2),
    ({"get_data_profile": None}, {}, False, 7),
])
def test_a_session_that_is_not_taken_up(user, answers, tokens, signed_in, level):
    user.stored.update(records(7))
    user.answers.update(answers)
    user.tokens.__dict__.update(tokens)
    game.IS_LOGGED_IN = True  # as while a sign-in completes
    assert check(user) == (signed_in, level, [])


def test_a_refused_session_keeps_what_the_account_has(user):
    user.answers["activate_session"] = SimpleNamespace(json=lambda: {"ok": False})
    game.exp_award_msg = "The last user's award"
    game.on_login_success({"access_token": "a", "refresh_token": "r"})
    assert game.exp_award_msg == ""
    user.calls.clear()
    game.on_logout_success()
    assert [call[0] for call in user.calls] == ["stop", "logout"]


@pytest.mark.parametrize("answer", [{}, {"access_token": "a"}, {"access_token": "a", "refresh_token": ""}])
def test_an_answer_without_both_tokens_signs_nobody_in(user, answer):
    game.on_login_success(answer)
    assert user.calls == [] and game.IS_LOGGED_IN is False
    with pytest.raises(TypeError, match="response must be dict, not list"):
        game.on_login_success([answer])


@pytest.mark.parametrize("trouble", [None, OSError("offline")])
def test_signing_out(user, trouble):
    game.IS_LOGGED_IN, game.avatar_files = True, game.params["avatar_files"]
    user.answers.update(get_data_profile=records(1), update_game_progress=trouble, update_profile_settings=trouble)
    game.update_local_records(records(1))
    game.player_records = records(2)
    game.on_logout_success(None)
    assert user.calls == [
        ("stop",), ("get_data_profile",), ("update_game_progress", records(2)),
        ("update_profile_settings", {"language": game.preferred_language, "avatar": "a.zip", "nickname": "Ming"}),
        ("logout",)]
    assert not game.IS_LOGGED_IN and game.ws_mgr._session_id is None
    assert (game.player_records, game.params) == (game.player_records_default, game.params_default)
    assert game.avatar_files == game.params["avatar_files"]

    user.calls.clear()
    game.on_logout_success(account_deleted=True)
    assert user.calls == [("stop",), ("logout",)]


def test_a_phone_drops_its_loaded_ads_at_a_sign_in(user):
    game.IS_MOBILE, game.AdMob = True, Recorder(user.calls, isInterstitialReady=True)
    game.on_login_success({"access_token": "a", "refresh_token": "r"})
    assert user.calls[0] == ("save_tokens", "a", "r")
    assert user.calls[-3:] == [("isInterstitialReady",), ("clearInterstitial",), ("clearRewarded",)]


@pytest.mark.parametrize("is_verify, language, confirm", [
    (True, "ENG", "Verify"), (False, "ENG", "Sign In"), (True, "CHN", "验证"), (False, "CHN", "登录")])
def test_the_code_dialog(user, is_verify, language, confirm):
    from kivy.core.window import Window

    game.language = language
    game.open_verify_code_popup(None, user_email="a@example.org", is_verify=is_verify)
    dialog = Window.children[0]
    button = next(widget for widget in dialog.walk(restrict=True) if getattr(widget, "text", "") == confirm)
    button.dispatch("on_release")
    assert dialog.msg_label.text == ("验证码不全" if language == "CHN" else "Code is not complete.") and user.calls == []
    dialog.dismiss(animation=False)


def test_an_avatar_goes_to_the_account(user, tmp_path):
    label = SimpleNamespace(text="before")
    game.GameScreen.game_app = SimpleNamespace(root=SimpleNamespace(message_label=label))
    game.process_avatar_now(f"{game.avatar_path}/avatar_3.zip")
    (name, file_name, picture, kind), reading = user.calls
    assert (name, file_name, kind) == ("upload_avatar", "avatar_3.png", "image/png") and picture.startswith(b"\x89PNG")
    assert label.text == "before" and reading == ("get_data_profile",)

    user.answers["upload_avatar"] = {"ok": False, "error": "Too large."}
    game.process_avatar_now(f"{game.avatar_path}/avatar_3.zip")
    assert label.text == "Too large."
    user.answers["upload_avatar"] = OSError("offline")
    game.process_avatar_now(f"{game.avatar_path}/avatar_3.zip")
    assert label.text == "Failed to process avatar: offline"
    game.api_client = None
    game.process_avatar_now(f"{game.avatar_path}/avatar_3.zip")
    assert label.text == "Can not upload avatar yet."
    game.process_avatar_now(str(tmp_path / "records.dat"))
    assert label.text == "This file is not a picture that can be used."
