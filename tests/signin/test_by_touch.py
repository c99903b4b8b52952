"""The login dialog's way to Google and Apple, in the real application."""
import time

from play.client import Client
from server.game_server import GameServer


def test_google_and_apple(tmp_path, browser):
    with GameServer() as server, Client(server, home=tmp_path) as game:
        for provider in ("Google", "Apple"):
            game.tap("Log In")
            game.tap("Sign in with " + provider)
            game.sees("Successfully logged in.")
            time.sleep(1)  # presses of one button in quick succession count once
            game.tap("Log Out")
            game.tap("Yes")
            game.sees("Logged out.")
            time.sleep(1)

        server.providers.refusal = "access_denied"
        game.tap("Log In")
        game.tap("Sign in with Google")
        game.sees("access_denied")

        google, apple, _refused = server.providers.seen
        (signed_in,), (with_apple,) = server.sent("/auth/google/"), server.sent("/auth/apple/")
        secrets = [google["state"], apple["desktop_state"], *signed_in["result"].values(),
                   with_apple["result"]["apple_login_ticket"], *(body["refresh"] for body in server.sent("/auth/logout/"))]
        secrets.remove(google["redirect_uri"])
        log = (tmp_path / "data/Tessaly/tessaly.log").read_text("utf-8")
        assert "Traceback" not in log and not any(secret in log for secret in secrets)
