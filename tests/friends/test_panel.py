"""The friends panel in a window, with its service and the test server behind it."""
import types
from unittest.mock import MagicMock

import pytest

from OrvikCode import tessaly  # prepares Kivy's environment, so it comes first

from kivy.base import EventLoop
from kivy.core.window import Window
from kivy.uix.floatlayout import FloatLayout
from kivy.uix.label import Label

from OrvikCode.buddyview import FriendsPanel
from OrvikCode.services.companionsvc import Companionsvc
from OrvikCode.services.servercourier import Servercourier
from server.game_server import GameServer, access_token
from window import Finger, frames, is_new_at, tap, tap_at_once, until


def service_of(server, user):
    tokens = types.SimpleNamespace(access_token=access_token(user_id=user.id), refresh_token="",
                                   refresh_if_needed=lambda: True)
    return Companionsvc(Servercourier(base_url=server.url + "/api", token_manager=tokens))


class Table(FloatLayout):
    """Stands in for the table below the panel, and remembers what it is asked for."""

    def __init__(self):
        super().__init__()
        self.message_label, self.asked = Label(), []

    def create_table_callback(self, together_list):
        self.asked.append(dict(together_list))

    def join_table_callback(self, table_id):
        self.asked.append(table_id)


@pytest.fixture
def server():
    with GameServer() as running:
        running.ling = running.accounts.first
        running.robin, running.max, running.ann = (
            running.accounts.add(f"{name.lower()}@example.org", "x", name) for name in ("Robin", "Max", "Ann"))
        yield running


@pytest.fixture
def table():
    shown = Table()
    Window.add_widget(shown)
    tessaly.GameScreen.game_app = types.SimpleNamespace(root=shown)
    yield shown
    tessaly.GameScreen.game_app = None
    Window.remove_widget(shown)


@pytest.fixture
def panel(server, table):
    for friend in (server.robin, server.max):
        server.friends.join(server.ling, friend)
    shown = FriendsPanel(service_of(server, server.ling), "ENG", "Ling")
    table.add_widget(shown)
    assert until(lambda: shown.info_label.text)
    frames()
    return shown


def row(panel, name):
    return next(row for row in panel.grid.children if getattr(row, "nickname", None) == name)


def names(panel):
    return [row.nickname for row in panel.grid.children[::-1]]


def test_friends_and_requests_are_listed(server, panel):
    server.friends.requests = {7: (server.ann, server.ling), 8: (server.ling, server.ann)}
    tap(panel.btn_refresh)
    assert names(panel) == ["Robin", "Max", "Ann", "Ann"]
    assert panel.info_label.text == "Loaded 4 records"
    usable = [[name for name in ("btn_accept", "btn_decline", "btn_cancel", "btn_unfriend", "ckb_together")
               if not getattr(row, name).disabled] for row in panel.grid.children[::-1]]
    assert usable == [["btn_unfriend", "ckb_together"]] * 2 + [["btn_accept", "btn_decline"], ["btn_cancel"]]


@pytest.mark.parametrize("name, button, said, left", [
    ("Ann", "btn_accept", "You are friends now.", ["Robin", "Max", "Ann", "Tom"]),
    ("Ann", "btn_decline", "Request declined.", ["Robin", "Max", "Tom"]),
    ("Tom", "btn_cancel", "Request cancelled.", ["Robin", "Max", "Ann"]),
    ("Max", "btn_unfriend", "You are no longer friends.", ["Robin", "Ann", "Tom"]),
])
def test_actions_of_the_rows(server, panel, name, button, said, left):
    tom = server.accounts.add("tom@example.org", "x", "Tom")
    server.friends.requests = {7: (server.ann, server.ling), 8: (server.ling, tom)}
    tap(panel.btn_refresh)
    tap(getattr(row(panel, name), button))
    assert names(panel) == left and panel.info_label.text == f"{said} · Loaded {len(left)} records"


def test_a_double_tap_does_not_act_on_the_rows_that_come_up(server, panel):
    tap(row(panel, "Robin").btn_unfriend)
    tap_at_once(row(panel, "Max").btn_unfriend)  # which has moved there
    assert names(panel) == ["Max"]
    host = {"host_nickname": "Ann", "host_id": server.ann.id, "host_email": server.ann.email}
    server.tables.available = lambda: {"5": host}
    tap(panel.btn_refresh)
    tap_at_once(panel.btn_select_table)  # no part of the list
    tap(panel.grid.children[0].btn_add_friend)
    tap_at_once(row(panel, "Max").btn_unfriend)
    assert names(panel) == ["Max", "Ann"]


def test_what_was_refused_can_be_read(server, panel):
    server.friends.pairs.clear()
    tap(row(panel, "Max").btn_unfriend)
    assert panel.info_label.text == "You are not friends. · Loaded 0 records"
    server.replies = {"/friends/": (500, {}), "/friends/inbox/": {"requests": None}}
    panel.refresh_all()
    assert panel.info_label.text == ("The server couldn't do this. Please try again later. · Failed to load inbox · "
                                     "Loaded 0 records")


@pytest.mark.parametrize("typed, info", [
    ("  ", "Please enter your friend's email."),
    (" ann@example.org ", "Request sent to ann@example.org · Loaded 3 records"),
    ("robin@example.org", "You are friends already."),
    ("nobody@example.org", "User nobody@example.org not found"),
])
def test_asking_by_email(panel, typed, info):
    panel.email_input.text = typed
    tap(panel.btn_send)
    assert panel.info_label.text == info
    layers = len(Window.children)
    if "not found" in info:
        frames(40)
        tap(next(widget for widget in Window.children[0].walk(restrict=True) if getattr(widget, "text", "") == "OK"))
        assert until(lambda: len(Window.children) == layers - 1)


def test_who_is_ticked_is_invited_and_nobody_else(server, panel, table):
    server.friends.join(server.ling, server.ann)
    panel.refresh_all()
    frames()
    for name in ("Robin", "Max", "Ann"):
        tap(row(panel, name).ckb_together)
    assert panel.info_label.text == "Inviting Ann to play together."
    # One sits down elsewhere, another is no friend any more.
    server.friends.pairs.remove(frozenset((server.ling, server.robin)))
    seated = server.tables.table_of
    server.tables.table_of = lambda user: user is server.max or seated(user)
    tap(panel.btn_refresh)
    assert row(panel, "Ann").ckb_together.active and not row(panel, "Max").ckb_together.active
    tap(panel.btn_create_table)
    assert table.asked == [{server.ann.id: "Ann"}] and panel.parent is None


def test_joining_a_table_from_the_list(server, panel, table):
    host = {"host_nickname": "Ann", "host_id": server.ann.id, "host_email": server.ann.email}
    server.tables.available = lambda: {"5": {**host, "host_title_level": 99}, "6": "broken", "7": {"host_id": "?"}}
    tap(panel.btn_select_table)
    assert panel.info_label.text == "No available tables to join yet."
    panel.refresh_all()
    panel.select_table()
    frames()
    [shown] = panel.grid.children
    assert shown.title_label.text == "Host title: Grand Master "
    tap(shown.btn_add_friend)
    assert server.friends.requests[1] == (server.ling, server.ann)
    panel.select_table()
    frames()
    tap(panel.grid.children[0].btn_join_table)
    assert table.asked == ["5"] and panel.parent is None


def test_a_broken_record_does_not_hide_the_others(server, panel, log):
    server.replies = {
        "/friends/": {"friends": [{"nickname": "no id"}, None, {"id": 9}], "tables": {}},
        "/friends/inbox/": {"requests": [{"id": 1}, {"id": 2, "from_user": None}, {"id": 3, "from_user": {"id": 4}}]}}
    panel.refresh_all()
    assert names(panel) == ["Unknown", "Unknown"] and panel.friend_list == [9]
    assert [level for level, _ in log] == ["WARNING"] * 4


def test_rows_follow_the_top_bar_and_nothing_below_is_reached(panel, table):
    shown = row(panel, "Max")
    panel.apply_theme()
    assert shown.height == pytest.approx(1.2 * panel.top_bar.height)
    panel.size_hint_y = 0.7
    frames()
    assert shown.height == panel.top_bar.height
    below = []
    table.on_touch_up = lambda touch: below.append(touch)
    tap(panel.list_container)
    tap(panel.btn_close)
    assert panel.parent is None and table.message_label.text == "Friends panel closed."


def test_the_friend_button_shows_one_panel(monkeypatch, table):
    def panels():
        return [widget for widget in table.children if isinstance(widget, FriendsPanel)]

    monkeypatch.setattr(tessaly, "IS_LOGGED_IN", False)
    tessaly.initialize_friend_panel(None)
    assert until(lambda: getattr(Window.children[0], "title", "") == "Friend feature")
    Window.children[0].dismiss(animation=False)
    monkeypatch.setattr(tessaly, "IS_LOGGED_IN", True)
    dashboard = MagicMock()
    tessaly.initialize_friend_panel(None, popup=dashboard)
    dashboard.dismiss.assert_called_once_with()
    assert until(panels)
    first = panels()
    table.add_widget(Label())
    tessaly.initialize_friend_panel(None)
    assert until(lambda: table.children[0] is first[0]) and panels() == first
    assert (first[0].width, first[0].height) == (table.width, pytest.approx(0.9 * table.height))


def test_finger_that_was_down_before_does_not_act_on_the_rows_that_come_up(panel):
    button = row(panel, "Robin").btn_unfriend
    assert until(lambda: not is_new_at(*button.to_window(*button.center)))
    finger = Finger(*button.to_window(*button.center))
    EventLoop.post_dispatch_input("begin", finger)
    panel.refresh_all()
    frames(2)
    EventLoop.post_dispatch_input("end", finger)
    assert not until(lambda: len(names(panel)) < 2, 0.5)
