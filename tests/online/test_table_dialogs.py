"""What players of an online table ask and tell one another: dialogs answered by touch, and what the server hears."""
from types import SimpleNamespace

import pytest

from OrvikCode import tessaly  # prepares Kivy's environment, so it comes first

from kivy.core.window import Window
from kivy.uix.modalview import ModalView

from window import frames, tap, until

TABLE = 5


class Server:
    """Notes what it is asked, and answers what a test told it to."""

    def __init__(self):
        self.heard, self.answers = [], {}

    def __getattr__(self, name):
        def request(**fields):
            self.heard.append((name, *fields.values()))
            return self.answers.get(name, {"ok": True})
        return request


def dialogs():
    return [widget for widget in Window.children if isinstance(widget, ModalView)]


def press(text):
    before = len(dialogs())
    tap(next(widget for widget in dialogs()[0].walk(restrict=True) if getattr(widget, "text", None) == text))
    until(lambda: len(dialogs()) < before, 0.5)


@pytest.fixture
def server(monkeypatch):
    server = Server()
    screen = tessaly.MultiPlayerScreen(name="multi_player")
    Window.add_widget(screen)
    for name, value in {"api_client": server, "table_ws": SimpleNamespace(table_id=TABLE), "is_table_host": True,
                        "language": "ENG"}.items():
        monkeypatch.setattr(tessaly, name, value)
    tessaly.GameScreen.game_app = screen
    server.status = screen.root.message_label
    server.status.text = ""
    frames()
    yield server
    for dialog in dialogs():
        dialog.dismiss(animation=False)
    Window.remove_widget(screen)
    tessaly.GameScreen.game_app = None


def ask_to_join():
    tessaly.on_join_request_popup(request_id=31, requester_nickname="Ann")


@pytest.mark.parametrize("opened, answer, heard, failure", [
    (lambda: tessaly.on_table_invite_popup(host_id=7, host_name=12, table_id=8), "Next Time",
     ("decline_game_table", 8, 7, "Player"), ""),
    (ask_to_join, "Accept", ("respond_join_request", 31, "approve"), "Failed to approve join request."),
    (ask_to_join, "Reject", ("respond_join_request", 31, "reject"), "Failed to reject join request."),
])
def test_an_answer_reaches_the_server(server, opened, answer, heard, failure):
    for taken in (True, False):
        server.heard.clear()
        server.answers[heard[0]] = {"ok": taken}
        server.status.text = ""
        opened()
        frames()
        press(answer)
        assert server.heard == [heard] and not dialogs()
        assert server.status.text == ("" if taken else failure)


def test_each_request_has_its_own_answer(server):
    for request, name in ((1, "Ann"), (2, "Bo")):
        tessaly.on_join_request_popup(request, name)
    frames()
    press("Accept")
    assert server.heard == [("respond_join_request", 2, "approve")] and len(dialogs()) == 1
    press("Reject")
    assert server.heard[1:] == [("respond_join_request", 1, "reject")]


@pytest.mark.parametrize("typed, sent, status, stays", [
    (" \n ", None, "", True),
    ("牌" * 101, None, "Message is too long, please limit to 100 characters.", True),
    (f"\n{'牌' * 100}  ", "牌" * 100, "", False),
], ids=["empty", "too long", "just short enough"])
def test_a_notice_is_trimmed_and_short(server, typed, sent, status, stays):
    tessaly.open_chat_popup(None)
    dialogs()[0].notice.text = typed
    frames()
    press("Send")
    assert server.heard == ([("send_table_message", TABLE, "Player", sent)] if sent else [])
    assert server.status.text == status and bool(dialogs()) == stays


@pytest.mark.parametrize("answer, status", [({"ok": False}, "Failed to send message."), ({}, "")])
def test_a_notice_that_the_server_refuses(server, answer, status):
    server.answers["send_table_message"] = answer
    tessaly.open_chat_popup(None)
    dialogs()[0].notice.text = "hello"
    frames()
    press("Send")
    assert server.status.text == status and not dialogs()


@pytest.mark.parametrize("chosen, muted", [(None, (7, "Ann")), ("Bo", ("b9", "Bo"))])
def test_the_host_mutes_a_player(server, chosen, muted):
    server.answers = {"get_table_human_players": {"ok": True, "players": {"Ann": 7, "Bo": "b9"}},
                      "mute_table_player": {"error": "Not today."}}
    tessaly.open_mute_popup(None)
    dialogs()[0].chooser.text = chosen or dialogs()[0].chooser.text
    frames()
    press("Mute")
    assert server.heard[1:] == [("mute_table_player", TABLE, *muted)]
    assert server.status.text == "Not today." and not dialogs()


NOBODY = "Not able to locate available players to mute."


@pytest.mark.parametrize("answer, status", [
    ({"ok": False, "error": "Table is closed."}, "Table is closed."), ({"ok": False}, NOBODY),
    ({"ok": True, "players": {}}, NOBODY), ({"ok": True}, NOBODY)])
def test_nobody_to_mute(server, answer, status):
    server.answers["get_table_human_players"] = answer
    tessaly.open_mute_popup(None)
    assert server.status.text == status and not dialogs()


def test_only_the_host_mutes(server, monkeypatch):
    monkeypatch.setattr(tessaly, "is_table_host", False)
    tessaly.open_mute_popup(None)
    assert server.status.text == "Only table host can mute other players." and not dialogs() and not server.heard
