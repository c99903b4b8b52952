"""What belongs to an account lasts, and what is asked for one user happens to nobody else; by touch."""
import time

import pytest

from play.client import Client
from server.game_server import GameServer

UPLOADS = "/profile/progress/", "/profile/settings/"


def until(condition, seconds=20):
    end = time.monotonic() + seconds
    while not condition():
        assert time.monotonic() < end
        time.sleep(0.1)


def open_dashboard(game):
    game.tap("Dashboard")
    game.sees("Hello, ")


def test_an_uploaded_avatar_lasts(tmp_path, no_errors):
    with GameServer() as server:
        user = server.accounts.first
        with Client(server, user, home=tmp_path) as game:
            for picture, trouble in (("avatar_1", None), ("avatar_2", "/profile/")):
                open_dashboard(game)
                game.tap("Upload Avatar")
                if trouble:  # the server takes the picture, but can't tell under which name
                    server.replies[trouble] = 500, {}
                game.tap(f"{picture}.zip")
                game.tap("Choose")
                game.tap("Close")
                uploaded = f"{server.url}/media/{picture}.png"
                game.tap("Settings")
                game.tap("Apply Settings")
                game.misses("Apply Settings")
                assert user.profile["avatar"] == uploaded
                game.log_out()
                assert user.profile["avatar"] == uploaded
                server.replies.clear()
                game.log_in(user)
                assert user.profile["avatar"] == uploaded


@pytest.mark.parametrize("is_kicked", [True, False])
def test_a_sign_in_elsewhere_has_the_last_word(tmp_path, no_errors, is_kicked):
    with GameServer() as server:
        user = server.accounts.first
        with Client(server, user, home=tmp_path) as game:
            game.sees("Log Out")
            user.profile.update(current_level=9, nickname="Ling the Great")
            server.calls.clear()
            if not is_kicked:  # it was away when that happened
                server.refusals["presence"] = 403
            server.close_sockets("presence", 4001 if is_kicked else 1001, "signed in elsewhere", user)
            game.sees("Log In")
            until(lambda: server.sent("/auth/logout/"))
            assert not [path for path, _body in server.calls if path in UPLOADS]


def test_a_deletion_is_for_the_user_who_asked(tmp_path, no_errors):
    with GameServer() as server:
        ling, robin = server.accounts.first, server.accounts.add("robin@example.org", "secret", "Robin")
        with Client(server, ling, home=tmp_path) as game:
            open_dashboard(game)
            server.delays["/account/cancel/"] = 8
            game.tap("Delete")
            game.tap("Confirm")
            game.log_out()
            game.log_in(robin)
            until(lambda: ling.id not in server.accounts.users)
            time.sleep(1)  # for the answer to arrive
            assert robin.id in server.accounts.users
            open_dashboard(game)
            game.sees("Hello, Robin!")


def test_table_and_dialogs_speak_one_language(tmp_path, no_errors):
    with GameServer() as server:
        with Client(server, server.accounts.first, home=tmp_path) as game:
            server.replies["/profile/settings/"] = 500, {}
            game.tap("中文")
            game.tap("会员中心")
            game.sees("Hello, Ling!")
            game.tap("Close")
            game.sees("Log Out")
            time.sleep(1)  # presses of one button in quick succession count once
            game.tap("中文")
            game.sees("登出")
            game.tap("设置")
            game.sees("保存设置")
