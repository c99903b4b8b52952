"""Signing in through Android's browser, which opens the application again by a link."""
import os
import types
import urllib.request

import pytest

from fakes import phone
from fakes.phone import Intent
from server.game_server import GameServer


class Stay(urllib.request.HTTPRedirectHandler):
    def redirect_request(self, *_):
        return None


class Activity(phone.Activity):
    def startActivity(self, _intent):
        """The browser: it loads the page, which sends it to the application's own link."""
        page = phone.native["Uri"].calls[-1][1]
        with pytest.raises(urllib.error.HTTPError) as answer:
            urllib.request.build_opener(Stay).open(page, timeout=20)
        links.append(answer.value.headers["Location"])


links = []
phone.with_window()
activity = phone.native["PythonActivity"].mActivity = Activity()
phone.native["Intent"] = type("Intent", (), {"ACTION_VIEW": "view", "__init__": lambda self, *_: None})
phone.native["Locale"] = types.SimpleNamespace(
    getDefault=lambda: types.SimpleNamespace(getLanguage=lambda: "en"))
server = GameServer().__enter__()
os.environ["TESSALY_WEB_BASE"] = server.url

from OrvikCode import tessaly

tessaly.GOOGLE_AUTH_ENDPOINT = server.url + "/o/oauth2/auth"
CLIENT_ID = "12-ab.apps.googleusercontent.com"


def exchanges():
    return len(server.sent("/auth/google/")) + len(server.sent("/auth/apple/"))


@pytest.fixture(autouse=True)
def signed_out():
    tessaly.IS_LOGGED_IN = False
    links.clear()
    server.calls.clear()


@pytest.mark.parametrize("start", [lambda: tessaly.start_google_login("android", CLIENT_ID),
                                   lambda: tessaly.start_apple_login("android")], ids=["google", "apple"])
def test_the_link_signs_in_once(start):
    assert start() == {"ok": True}
    for intent in (Intent(links[0]), Intent(links[0]), Intent("https://example.org/"), Intent()):
        phone.new_intent_listeners[0](intent)
    phone.let_time_pass()
    assert tessaly.IS_LOGGED_IN and exchanges() == 1 and tessaly.LOGGED_IN_METHOD == "oauth"


def test_a_link_that_woke_the_application_is_taken_from_its_intent():
    tessaly.start_google_login("android", CLIENT_ID)
    activity.intent = Intent(links[0])
    app = tessaly.AmbrelApp()
    app.on_resume()
    app.on_resume()
    phone.let_time_pass()
    assert tessaly.IS_LOGGED_IN and exchanges() == 1 and activity.intent.link is None


def test_a_server_that_fails_ends_nothing():
    server.replies["/auth/apple/"] = 500, {}
    tessaly.start_apple_login("android")
    phone.new_intent_listeners[0](Intent(links[0]))
    phone.let_time_pass()
    assert exchanges() == 1 and not tessaly.IS_LOGGED_IN
