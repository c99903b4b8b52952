"""Signing in on the desktop, with a browser that follows each page to the loopback server."""
import socket
import threading
import time
import urllib.error
import urllib.parse
import urllib.request

import pytest

from server.game_server import GameServer

CLIENT_ID = "12-ab.apps.googleusercontent.com"


@pytest.fixture
def game(browser, monkeypatch):
    from OrvikCode import tessaly

    monkeypatch.setattr(tessaly, "language", "ENG")
    return tessaly


@pytest.fixture
def server(game, monkeypatch):
    with GameServer() as server:
        monkeypatch.setattr(game, "GOOGLE_AUTH_ENDPOINT", server.url + "/o/oauth2/auth")
        monkeypatch.setattr(game, "APPLE_WEB_START_ENDPOINT", server.url + "/account/apple/start/")
        yield server


@pytest.fixture
def opened(game, monkeypatch):
    """The addresses that a browser would open; it opens none."""
    pages = []
    monkeypatch.setattr("subprocess.Popen", lambda command, **_: pages.append(command[1]))
    return pages


def wait_for(condition):
    end = time.monotonic() + 20
    while not condition():
        assert time.monotonic() < end
        time.sleep(0.01)


def started(flow, *arguments):
    """The flow on a thread of its own, and the list that its result will be in."""
    results = []
    thread = threading.Thread(target=lambda: results.append(flow(*arguments)))
    thread.start()
    return thread, results


def parameters(address):
    return dict(urllib.parse.parse_qsl(address.partition("?")[2]))


def get(address):
    try:
        with urllib.request.urlopen(address, timeout=20) as answer:
            return answer.status, answer.read().decode()
    except urllib.error.HTTPError as error:
        return error.code, error.read().decode()


def test_google_brings_a_code_that_only_this_sign_in_can_exchange(game, server, log):
    result = game.start_google_login_desktop(CLIENT_ID)
    assert list(result) == ["code", "code_verifier", "redirect_uri"]
    page, = server.providers.seen
    assert list(page) == ["client_id", "redirect_uri", "response_type", "scope", "state", "code_challenge",
                          "code_challenge_method", "prompt"]
    assert page["scope"] == "openid email profile" and len(page["state"]) == 22
    answer = game.Servercourier(server.url + "/api", None).login_with_google_backend("desktop", result)
    assert answer.json()["access_token"]
    secrets = [result["code"], result["code_verifier"], page["state"]]
    assert not any(secret in line for secret in secrets for _, line in log)


def test_apple_brings_a_ticket(game, server, log):
    result = game.start_apple_login_desktop()
    page, = server.providers.seen
    assert list(page) == ["platform", "local_redirect_uri", "desktop_state"]
    assert result["provider"] == "apple" and result["state"] == page["desktop_state"]
    secrets = [result["apple_login_ticket"], page["desktop_state"]]
    assert not any(secret in line for secret in secrets for _, line in log)


def test_a_refusal_is_the_result(game, server):
    server.providers.refusal = "access_denied"
    assert game.start_google_login_desktop(CLIENT_ID) == {"error": "access_denied"}
    assert game.start_apple_login_desktop() == {"error": "access_denied"}


def test_a_silent_connection_and_other_pages_hold_up_nothing(game, opened):
    thread, results = started(game.start_google_login_desktop, CLIENT_ID)
    wait_for(lambda: opened)
    asked = parameters(opened[0])
    address = asked["redirect_uri"]
    port = int(address.split(":")[2].split("/")[0])
    with socket.create_connection(("localhost", port)):
        assert game.start_apple_login_desktop() == {"error": "login_flow_already_active"}
        assert get(address + "/?code=C") == (204, "")
        status, page = get(f"{address}?code=C&code=D&state={asked['state']}")
    thread.join()
    assert status == 200 and "<title>Done</title>" in page and "You can close this window now." in page
    assert results[0]["code"] == "C"


def test_a_redirect_of_somebody_else_ends_the_sign_in(game, opened, monkeypatch):
    monkeypatch.setattr(game, "language", "CHN")
    thread, results = started(game.start_apple_login_desktop)
    wait_for(lambda: opened)
    status, page = get(parameters(opened[0])["local_redirect_uri"] + "?access_token=A&state=other")
    thread.join()
    assert status == 400 and page.endswith("<h3>状态不匹配。请关闭此窗口并重试。</h3>\n</body></html>")
    assert results == [{"error": "state_mismatch"}]


def test_a_browser_that_never_comes_back_ends_the_sign_in_in_time(game, opened, monkeypatch):
    monkeypatch.setattr(game, "pace", 0.002)
    assert game.start_google_login_desktop(CLIENT_ID) == {"error": "No code received, sign in canceled or failed."}
    assert game.start_apple_login_desktop() == {"error": "No result received, sing in canceled or failed."}
