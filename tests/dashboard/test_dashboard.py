"""The dashboard in the real application, by touch."""
import time

from play.client import Client
from server.game_server import GameServer

GREETING = "Hello, Ling!"


def open_dashboard(game, tab=None):
    # The button is not heard again for three seconds.
    end = time.monotonic() + 30
    while GREETING not in game.ask("texts") and time.monotonic() < end:
        game.ask("tap", "Dashboard")
        time.sleep(0.2)
    game.sees(GREETING)
    if tab:
        game.tap(tab)


def test_everything_a_player_does_there(tmp_path, no_errors):
    with GameServer() as server:
        user = server.accounts.first
        user.profile.update(current_level=7, current_exp=120, current_title_level=2, total_winning_rounds=40,
                            last_login_date="2020-01-01")
        with Client(server, user, home=tmp_path) as game:
            open_dashboard(game)
            game.sees("Current Level: 7, EXP: 120\nCurrent Title: ")
            game.tap("Upload Avatar")
            game.tap("avatar_1.zip")
            game.tap("Choose")
            game.sees(GREETING)

            game.tap("Friends")
            game.tap("Leaderboard")
            game.sees("Player 30")
            game.tap("Close")
            assert user.profile["avatar"] == f"{server.url}/media/avatar_1.png"
            open_dashboard(game, "Friends")
            game.tap("Around Me")
            game.sees("Ling")
            game.misses("Player 30")
            game.tap("Close")
            open_dashboard(game, "Friends")
            game.tap("Friends Panel")
            game.sees("Add Friend")
            game.tap("Close")

            open_dashboard(game)
            game.tap("Feedback")
            game.write(0, " ")
            game.tap("Confirm")
            game.sees("Subject and message cannot be empty.")
            game.write(0, "Nice cards")
            time.sleep(2)  # presses of one button in quick succession count once
            game.tap("Confirm")
            game.sees("Thank you for your feedback.")
            assert server.members.feedback == [
                (user, "Nice cards", "Hello! I have some feedback regarding the Tessaly poker card game.")]

            open_dashboard(game)
            game.tap("Change Password")
            for current, problem in (("wrong", "The current password is wrong."), ("secret", None)):
                for field, password in enumerate((current, "open sesame", "open sesame")):
                    game.write(field, password)
                game.tap("Confirm")
                if problem:
                    game.sees(problem)
                    time.sleep(2)
            game.sees("Password changed successfully. Please log in again.")
            assert user.password == "open sesame"


def test_a_server_in_trouble(tmp_path, no_errors):
    with GameServer() as server:
        user = server.accounts.first
        with Client(server, user, home=tmp_path) as game:
            open_dashboard(game)
            game.tap("Feedback")
            server.reply_to_all = 500, {}
            game.write(0, "Nice cards")
            game.tap("Confirm")
            game.sees("The server couldn't do this. Please try again later.")
            game.sees("Nice cards")
            game.tap("Cancel")

            server.reply_to_all = None
            open_dashboard(game)
            game.tap("Delete")
            server.reply_to_all = "<html>Sign in to this network</html>"
            game.tap("Confirm")
            game.sees("The account was not deleted.")
            game.sees("Log Out")

            server.reply_to_all = None
            open_dashboard(game)
            game.tap("Delete")
            game.tap("No reason")
            game.tap("Too expensive")
            game.tap("Confirm")
            game.sees("Account deleted...")
            game.sees("Log In")
            assert server.sent("/account/cancel/")[-1]["reason"] == "too_expensive"
            assert user.id not in server.accounts.users
