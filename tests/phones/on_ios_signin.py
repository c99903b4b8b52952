"""Signing in on an iPhone: Apple's own dialog, and Google's link, which the native side leaves behind."""
import os
import types

import pytest

from fakes import phone
from server.game_server import GameServer

phone.with_window()
from kivy.core.window import Window

server = GameServer().__enter__()
os.environ["TESSALY_WEB_BASE"] = server.url
stored = {}
phone.native["NSUserDefaults"] = types.SimpleNamespace(standardUserDefaults=lambda: types.SimpleNamespace(
    stringForKey_=stored.get, removeObjectForKey_=stored.pop, synchronize=lambda: None))

from OrvikCode import tessaly

LINK = "kivy_pending_deeplink_url"
dialog = phone.native["TessalyAppleSignInIOS"]


phone.let_time_pass(0.6)  # the start looks for a link, too


@pytest.fixture(autouse=True)
def signed_out():
    tessaly.IS_LOGGED_IN = False
    server.calls.clear()
    server.replies.clear()


@pytest.fixture
def status():
    """The status line of a table."""
    line = types.SimpleNamespace(text="")
    tessaly.GameScreen.game_app = types.SimpleNamespace(root=types.SimpleNamespace(message_label=line))
    yield line
    tessaly.GameScreen.game_app = None


CANCELED = "Apple sign in is canceled or failed. You can continue the game or try again."


@pytest.mark.parametrize("report, answer, text", [
    ('{"id_token": "T"}', {"refresh_token": "R"}, "Login failed."),
    ('{"id_token": "T"}', {"error": "No such user."}, "No such user."),
    ('{"id_token": "T"}', {"ok": False}, "Apple login failed."),
    ("", None, "Missing Apple identity token."),
    ("[]", None, "Missing Apple identity token."),
    ("{id_token}", None, "Invalid Apple login result: Expecting property name enclosed in double quotes: "
                         "line 1 column 2 (char 1)"),
    (None, None, CANCELED),
])
def test_what_the_native_dialog_reports_is_told(status, report, answer, text):
    server.replies["/auth/apple/"] = answer
    tessaly.start_apple_login("ios")
    native = tessaly.IOSMobileOAuth
    native.on_apple_signin_error("code 1001") if report is None else native.on_apple_signin_success(report)
    phone.let_time_pass()
    assert status.text == text and not tessaly.IS_LOGGED_IN
    assert len(server.sent("/auth/apple/")) == (answer is not None)


def test_the_native_dialog_signs_in_once(status, log):
    server.replies["/auth/apple/"] = server.accounts.tokens(server.accounts.first)
    tessaly.start_apple_login("ios")
    assert dialog.calls[-1] == ("signInWithApple",)
    for _ in range(2):
        tessaly.IOSMobileOAuth.on_apple_signin_success('{"id_token": "T", "user": "U"}')
    phone.let_time_pass()
    assert tessaly.IS_LOGGED_IN
    assert [body["result"] for body in server.sent("/auth/apple/")] == [{"id_token": "T", "user": "U"}]
    assert ("WARNING", "[IOSMobileOAuth] Apple success received with no active instance") in log


@pytest.mark.parametrize("bring", [
    lambda link: Window.dispatch("on_dropfile", link.encode()),
    lambda link: (stored.update({LINK: link}), tessaly.AmbrelApp().on_resume()),
], ids=["while running", "while asleep"])
def test_googles_link_signs_in(status, bring):
    server.replies["/auth/google/"] = server.accounts.tokens(server.accounts.first)
    tessaly.start_google_login("ios", "12-ab.apps.googleusercontent.com")
    pending = tessaly.mobile_oauth.pending
    bring(f"{pending['redirect_uri']}?code=C&state={pending['state']}")
    phone.let_time_pass()
    body, = server.sent("/auth/google/")
    assert body["platform"] == "ios" and body["result"]["code_verifier"] == pending["code_verifier"]
    assert tessaly.IS_LOGGED_IN and not stored


def test_coming_back_without_a_link_is_a_canceled_sign_in(status):
    tessaly.start_google_login("ios", "12-ab.apps.googleusercontent.com")
    tessaly.AmbrelApp().on_resume()
    assert status.text == "Sign in is canceled or failed. You can continue the game or try again."
    status.text = ""
    tessaly.AmbrelApp().on_resume()
    assert status.text == ""


@pytest.mark.parametrize("native, text", [
    ("tessaly:/a?b=ü".encode(), "tessaly:/a?b=ü"), (b"a\xff", "a\ufffd"), ("", None), (None, None),
    ("b'tessaly:/a\\x3fb'", "tessaly:/a?b"), ("b'", ""), (r"b'\x'", r"\x"),
    (types.SimpleNamespace(UTF8String=lambda: b"tessaly:/a"), "tessaly:/a"),
])
def test_links_come_over_the_bridge_in_many_forms(native, text):
    assert tessaly.deeplink_to_pystr(native) == text
