"""The REST client and the websocket channels against a server on this machine."""
import socket
import subprocess
import sys
import time
from types import SimpleNamespace

import pytest

from server.game_server import GameServer, access_token


class Tokens:
    def __init__(self):
        self.access_token, self.refresh_token = access_token(), "refresh"

    def refresh_if_needed(self):
        return True

    def clear_tokens(self):
        self.access_token = self.refresh_token = ""


@pytest.fixture
def server():
    with GameServer() as running:
        yield running


def client_of(url, language="en"):
    from OrvikCode.services.servercourier import Servercourier
    return Servercourier(base_url=url + "/api", token_manager=Tokens(), language=language)


def until(condition, seconds=8):
    end = time.monotonic() + seconds
    while not condition():
        assert time.monotonic() < end, "did not happen in time"
        time.sleep(0.01)


def test_calls_are_signed_and_answered(server):
    client = client_of(server.url)
    client.session_id = "session-1"
    assert client.get_data_profile()["nickname"] == "Ling"
    assert server.headers["/profile/"]["Authorization"].startswith("Bearer ")
    assert server.headers["/profile/"]["X-Session-Id"] == "session-1"
    client.update_game_state(game_state_id="a", load_count=0, game_state_total_score=75)
    client.update_game_state(load_count=1)
    assert client.get_game_state() == {
        "game_state_id": "a", "game_state_load_count": 1, "game_state_total_scores": 75}
    assert client.login("ling@example.org", "secret", language="en", install_id="i").json()["access_token"]
    assert "Authorization" not in server.headers["/auth/login/"]


def test_a_call_is_not_made_for_a_user_who_signs_in_meanwhile(server):
    client = client_of(server.url)
    client.token_manager.refresh_if_needed = lambda: setattr(client.token_manager, "refresh_token", "another")
    client.update_game_progress({"current_level": 1})
    assert "Authorization" not in server.headers["/profile/progress/"]


def test_a_refusal_is_a_result(server):
    client = client_of(server.url)
    server.replies = {"/profile/": (500, ["no map"]), "/auth/login/": (400, {"error": "Wrong password."}),
                      "/tables/join/": (403, {"detail": "Full."}), "/game/params/": "<html>Sign in to this network</html>"}
    assert client.get_data_profile() is None and client.get_game_params() is None
    answer = client.login("ling@example.org", "secret")
    assert answer.status_code == 400 and answer.json()["error"] == "Wrong password."
    assert client.join_game_table(table_id=3) == {"ok": False, "error": "Full.", "detail": "Full."}


def test_only_the_game_server_succeeds(server):
    client = client_of(server.url)
    server.replies = {"/auth/login/": (200, "<html>Welcome to our hotel</html>"), "/account/cancel/": (204, None)}
    answer = client.login("ling@example.org", "secret")
    assert not answer.ok and answer.json()["error"]
    assert client.cancel_account("r", "ios", "1.1", "en") == {}
    assert server.sent("/account/cancel/") == [{"reason": "r", "platform": "ios", "app_version": "1.1", "locale": "en"}]


def test_no_connection_is_a_result_too():
    with socket.socket() as unused:
        unused.bind(("127.0.0.1", 0))
        client = client_of("http://127.0.0.1:%d" % unused.getsockname()[1], "zh-hans")
        assert client.get_data_profile() is None and client.get_game_params() is None
        assert client.activate_session(device_id="d").json()["error"].startswith("无法连接")
        assert client.create_game_table(None)["ok"] is False
        client.logout()
        assert client.token_manager.refresh_token == ""


def test_only_the_first_of_several_requests_waits_long_for_a_silent_server(monkeypatch):
    import requests

    waits = []

    def time_out(*_, timeout, **__):
        waits.append(sum(timeout))
        raise requests.ReadTimeout

    monkeypatch.setattr(requests.Session, "request", time_out)
    client = client_of("http://127.0.0.1")
    client.update_game_progress({})
    client.logout()
    time.sleep(2.1)
    client.get_data_profile()
    assert waits == [13, 2, 13]
    time.sleep(2.1)  # for the tests that follow


def test_the_table_channel_keeps_order_and_comes_back(server):
    from OrvikCode.services.livewire import GameTableWebSocketManager
    events = []

    def on_event(event):
        events.append(event.data["n"])
        if event.data["n"] == 1:
            raise RuntimeError("a handler's fault")

    table = GameTableWebSocketManager(api_client=client_of(server.url), table_id=7, ws_path_tpl="/ws/gametable/7/",
                                      ping_interval=70, on_status=None, on_event=on_event)
    table.play_cards([("7", "♠")])  # before the start: harmless
    table.start()
    until(lambda: "gametable/7" in server.headers)
    table.play_cards([("A", "♠"), ("A", "♠")])
    until(lambda: server.messages)
    assert server.messages == [
        ("gametable/7", {"type": "card.play", "data": {"cards": [["A", "♠"], ["A", "♠"]]}})]
    for n in range(3):
        server.push("gametable/7", {"type": "notify", "data": {"n": n}})
    until(lambda: events == [0, 1, 2])
    server.headers.clear()
    server.close_sockets("gametable/7")
    until(lambda: "gametable/7" in server.headers)
    server.push("gametable/7", {"type": "notify", "data": {"n": 3}})
    until(lambda: events == [0, 1, 2, 3])
    server.headers.clear()
    table.stop_game()
    until(lambda: server.messages[-1] == ("gametable/7", {"type": "game.stop", "data": {}}))
    time.sleep(1.3)
    assert "gametable/7" not in server.headers, "the table is dissolved"
    table.disconnect()
    table.disconnect()


def test_an_answer_waits_for_the_connection_while_it_holds(server):
    from OrvikCode.services.livewire import GameTableWebSocketManager
    over = []
    table = GameTableWebSocketManager(api_client=client_of(server.url), table_id=7, ws_path_tpl="/ws/gametable/7/")
    steps = iter("abc")
    table.on_answer = lambda: lambda step=next(steps): step not in over
    server.refusals["gametable/7"] = 503
    table.start()
    for suit in "♠♥♣":
        table.anti_call(suit)
    time.sleep(0.3)
    over += "ac"
    del server.refusals["gametable/7"]
    until(lambda: server.messages)
    table.stop_game()
    until(lambda: len(server.messages) == 2)
    assert server.messages == [("gametable/7", {"type": "anti_call", "data": {"suit": "♥"}}),
                               ("gametable/7", {"type": "game.stop", "data": {}})]


@pytest.mark.parametrize("handshake, closing, is_final", [
    (403, None, True), (404, None, True), (401, None, False), (503, None, False), (None, 4404, True), (None, 1011, False)])
def test_a_channel_that_is_refused_for_good_tries_no_more(server, handshake, closing, is_final):
    from OrvikCode.services.livewire import GameTableWebSocketManager
    told = []
    table = GameTableWebSocketManager(api_client=client_of(server.url), table_id=7, ws_path_tpl="/ws/gametable/7/",
                                      on_status=told.append)
    server.refusals["gametable/7"] = handshake
    table.start()
    for _ in range(2 if closing else 0):
        until(lambda: server.headers.pop("gametable/7", None))
        server.close_sockets("gametable/7", closing)
    if is_final:
        until(lambda: "refused" in told)
    else:
        until(lambda: told.count("disconnected") == 2)
    del server.refusals["gametable/7"]
    if is_final:
        time.sleep(2.3)
    else:
        until(lambda: told[-1] == "connected")
    assert told.count("refused") == is_final and ("gametable/7" in server.headers) != is_final
    table.disconnect()


def table_of(server, **handlers):
    from OrvikCode.services.livewire import GameTableWebSocketManager
    return GameTableWebSocketManager(api_client=client_of(server.url), table_id=7, ws_path_tpl="/ws/gametable/7/",
                                     **handlers)


def presence_of(server, **handlers):
    from OrvikCode.services.livewire import PresenceWebSocketManager
    presence = PresenceWebSocketManager(api_client=client_of(server.url), device_id="device", **handlers)
    presence._session_id = "session-1"
    return presence


@pytest.fixture
def pauses(monkeypatch):
    """The longest that each pause between two attempts may last; `taken` is how long it does."""
    class Pauses(list):
        taken = 0

        def choose(self, _shortest, longest):
            self.append(longest)
            return self.taken
    pauses = Pauses()
    monkeypatch.setattr("random.uniform", pauses.choose)
    return pauses


def test_pauses_stay_short_at_a_table_alone(server, pauses):
    server.refusals = {"gametable/7": 503, "presence": 503}
    table, presence = table_of(server), presence_of(server)
    table.start()
    until(lambda: len(pauses) > 9)
    table.disconnect()
    assert pauses[0] < 1 and max(pauses) <= 4
    time.sleep(0.1)
    pauses.clear()
    presence.start()
    until(lambda: len(pauses) > 9)
    assert pauses[:6] == sorted(set(pauses[:6])) and pauses[-1] == 60
    presence.at_table = True
    time.sleep(0.1)
    pauses.clear()
    until(lambda: pauses)
    assert pauses[0] <= 4
    presence.at_table = False
    until(lambda: pauses[-1] == 60)
    server.refusals["presence"] = 403
    until(lambda: pauses[-1] <= 1)  # a refusal that lasts for two seconds is the last one
    time.sleep(0.1)
    assert pauses[-2] == 60


def test_a_sign_in_that_is_lost_is_told(server):
    client, lost = client_of(server.url), []
    client.on_sign_in_lost = lambda: lost.append(client.token_manager.refresh_token)
    client.update_game_progress({})
    assert lost == []
    client.token_manager.refresh_if_needed = client.token_manager.clear_tokens
    client.update_game_progress({})
    assert lost == [""]


def test_a_connection_that_worked_starts_the_count_anew(server, pauses):
    table = table_of(server)
    server.refusals["gametable/7"] = 503
    table.start()
    until(lambda: len(pauses) > 5)
    del server.refusals["gametable/7"]
    until(lambda: "gametable/7" in server.headers)
    before = len(pauses)
    for lasting in (0.1, 5.2, 0.1):
        time.sleep(lasting)
        server.headers.clear()
        server.close_sockets("gametable/7")
        until(lambda: "gametable/7" in server.headers)
    dropped_at_once, worked, dropped_again = pauses[before:]
    assert worked < dropped_again < dropped_at_once
    table.disconnect()


@pytest.mark.parametrize("make, wake", [
    (table_of, lambda table: table.try_now()),
    (presence_of, lambda presence: setattr(presence, "at_table", True))])
def test_a_long_pause_can_be_ended(server, pauses, make, wake):
    told = []
    server.refusals = {"gametable/7": 503, "presence": 503}
    pauses.taken = 60
    channel = make(server, on_status=told.append)
    channel.start()
    until(lambda: pauses)
    server.refusals.clear()
    time.sleep(0.1)
    wake(channel)
    until(lambda: told == ["disconnected", "connected"], 2)
    wake(channel)  # and what stands is kept
    time.sleep(0.1)
    assert told == ["disconnected", "connected"]
    getattr(channel, "disconnect", getattr(channel, "stop", None))()


def test_a_user_who_signed_in_elsewhere_is_told_on_the_ui_thread(server, monkeypatch):
    from kivy.clock import Clock
    from OrvikCode.services.livewire import PresenceWebSocketManager
    kicked = []
    presence = PresenceWebSocketManager(
        api_client=client_of(server.url), device_id="device", ws_path="/ws/presence/", ping_interval=30,
        on_status=None, on_event=None, on_kicked=lambda reason, code: kicked.append((reason, code)))
    presence.stop()
    presence.start()  # signed out: harmless
    time.sleep(0.1)
    assert "presence" not in server.headers
    presence._session_id = "session-1"
    presence.start()
    until(lambda: "presence" in server.headers)
    assert server.headers["presence"]["X-Device-Id"] == "device"
    server.headers.clear()
    server.close_sockets("presence", 4001, "elsewhere")
    time.sleep(0.2)
    assert kicked == []

    def ticked():
        Clock.tick()
        return kicked
    until(ticked)
    assert kicked == [("elsewhere", 4001)]
    time.sleep(1.3)
    assert "presence" not in server.headers, "a session that was ended must not come back by itself"


OPEN_AND_END = """
import sys, time, types
from OrvikCode.services.livewire import GameTableWebSocketManager
from OrvikCode.services.servercourier import Servercourier
tokens = types.SimpleNamespace(access_token="", refresh_token="")
client = Servercourier(base_url=sys.argv[1] + "/api", token_manager=tokens, language="en")
table = GameTableWebSocketManager(api_client=client, table_id=7, ws_path_tpl="/ws/gametable/7/")
table.start()
time.sleep(0.5)
print(time.time())
"""


@pytest.mark.parametrize("answers", [True, False])
def test_a_process_with_an_open_channel_ends_at_once(answers, server):
    with socket.create_server(("127.0.0.1", 0)) as silent:
        url = server.url if answers else "http://127.0.0.1:%d" % silent.getsockname()[1]
        ended = subprocess.run([sys.executable, "-c", OPEN_AND_END, url], capture_output=True, text=True)
        assert (ended.returncode, ended.stderr) == (0, "")
        assert time.time() - float(ended.stdout) < 0.8
