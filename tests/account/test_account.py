"""A player's account from the registration on, in the real application and by touch."""
import time
from contextlib import ExitStack

import pytest

from play.client import Client
from server.game_server import GameServer

EMAIL, PASSWORD = "wen@example.org", "let-me-in"
REFUSED = "The server couldn't do this. Please try again later."
UNREACHABLE = "The server can't be reached. Please try again later."
PAGE = "<html>Sign in to this network</html>"


def fill_in(game, password=PASSWORD):
    game.write("email address", EMAIL)
    game.write(1, password)


def test_an_account(tmp_path, no_errors):
    with GameServer() as server:
        with Client(server, home=tmp_path) as game:
            game.tap("Log In")
            fill_in(game)
            game.tap("Register")
            game.sees("Type/paste verification code")
            game.write(0, "no-code")
            game.tap("Verify")
            game.sees("This code is wrong.")
            game.write(0, server.accounts.mail[EMAIL])
            time.sleep(0.5)  # presses of one button in quick succession count once
            game.tap("Verify")
            game.sees("Successfully logged in.")
            game.sees("Novice")
            game.log_out()
            game.sees("Novice")

            time.sleep(1)
            game.tap("Log In")
            fill_in(game, "another")
            game.tap("Sign In")
            game.sees("Wrong address or password.")
            fill_in(game)
            time.sleep(2)
            game.tap("Sign In")
            game.sees("Successfully logged in.")

        user = server.accounts.by_email(EMAIL)
        user.profile.update(last_login_date="2020-01-01", current_level=12, current_title_level=1)
        with Client(server, home=tmp_path) as game:
            game.sees("wen")
            game.sees("Apprentice")
            game.log_out()
            game.sees("Novice")


def test_nothing_of_a_former_user_stays_open(tmp_path, no_errors):
    with GameServer() as server:
        user = server.accounts.first
        server.friends.join(user, server.accounts.add("robin@example.org", "secret", "Robin"))
        with Client(server, user, home=tmp_path) as game:
            game.tap("Friends")
            game.sees("Loaded 1 records")
            game.tap("Dashboard")
            game.sees("Hello, Ling!")
            server.close_sockets("presence", 4001, "signed in elsewhere", user)
            game.sees("Log In")
            game.misses("Unfriend")


def test_signing_in_at_a_server_in_trouble(tmp_path, no_errors):
    with ExitStack() as games:
        with GameServer() as server:
            game = games.enter_context(Client(server, home=tmp_path))
            game.tap("Log In")
            fill_in(game)
            for button, reply in (("Sign In", (500, {})), ("Register", PAGE), ("Login with code", (502, PAGE))):
                server.reply_to_all = reply
                game.tap(button)
                game.sees(REFUSED)
                game.tap("Forgot password")
                game.sees("If registered")
                time.sleep(2)
        game.tap("Sign In")
        game.sees(UNREACHABLE)
        game.sees(EMAIL)


def test_a_session_outlives_trouble_but_no_sign_out(tmp_path, no_errors):
    with ExitStack() as games:
        with GameServer() as server:
            with Client(server, server.accounts.first, home=tmp_path) as game:
                game.sees("Log Out")
            for reply in ((500, {}), PAGE):
                server.reply_to_all = reply
                with Client(server, home=tmp_path) as game:
                    game.sees("Log In")
            server.reply_to_all = None
            game = games.enter_context(Client(server, home=tmp_path))
            game.sees("Log Out")
        game.tap("Log Out")
        game.tap("Yes")
        game.sees("Logged out.")
    with GameServer() as server, Client(server, home=tmp_path) as game:
        game.sees("Log In")
