"""The user's table online: what the server's events show there, and what the user's choices send back."""
import threading
from types import SimpleNamespace

import pytest

from OrvikCode import tessaly  # prepares Kivy's environment, so it comes first

from kivy.app import App
from kivy.core.window import Window
from kivy.uix.modalview import ModalView
from kivy.uix.screenmanager import ScreenManager

from window import frames, tap, until

Game = tessaly.GameScreen
MY_SEAT = 2
ACE, KING, TWO, SEVEN = ("A", "♠"), ("K", "♠"), ("2", "♣"), ("7", "♣")


class Recorder:
    """Notes the calls it gets."""

    def __init__(self, log, prefix, **fields):
        self.log, self.prefix = log, prefix
        self.__dict__.update(fields)

    def __getattr__(self, name):
        def call(*args, **fields):
            self.log.append((f"{self.prefix}.{name}", *args, *fields.values()))
            return self.answers.get(name, {"ok": True}) if "answers" in self.__dict__ else None
        return call


@pytest.fixture(scope="module")
def app():
    """What the application keeps its screens in."""
    manager = ScreenManager()
    home = tessaly.SinglePlayerScreen(name="single_player")
    manager.add_widget(home)
    Window.add_widget(manager)
    app = App._running_app = SimpleNamespace(sm=manager, single_player_screen=home, multi_player_screen=None,
                                             root_layout=SimpleNamespace(set_theme=lambda _: None))
    yield app
    App._running_app = None
    Window.remove_widget(manager)


@pytest.fixture
def server(app, monkeypatch):
    """What the server hears, in order; the user sits at home."""
    heard = []
    values = {"pace": 0, "language": "ENG", "table_ws": None, "my_seat_no": None, "is_table_host": False,
              "api_client": Recorder(heard, "api", answers={"join_game_table": {"ok": True, "seat_no": MY_SEAT}}),
              "GameTableWebSocketManager":
                  lambda table_id, **_: Recorder(heard, f"table {table_id}", table_id=table_id)}
    for name, value in values.items():
        monkeypatch.setattr(tessaly, name, value)
    Game.game_app = app.single_player_screen
    yield heard
    tessaly.on_leave_table()
    for widget in list(Window.children):
        if isinstance(widget, ModalView):
            widget.dismiss(animation=False)
    frames()
    Game.game_app = None


@pytest.fixture
def root(server, app):
    """The table, with a round in which ♣ was called on seat 3 and the user is on seat 2."""
    tessaly.on_enter_table(5)
    assert until(lambda: not app.sm.transition.is_active)
    tell("deal.started")
    tell("card.called", called_suit="♣", host_player=3, nickname="Ann")
    tell("deal.finished", host_player=3)
    tell("called_card.reveal", called_suit="♣", trump_suit="♥", host_player=3)
    server.clear()
    return Game.game_app.root


def tell(event, **data):
    tessaly.on_table_ws_event({"type": "notify", "data": {"event": event, **data}})
    frames()


def tell_user(event, **data):
    tessaly.on_ws_event(SimpleNamespace(type="notify", data={"event": event, **data}))
    frames()


def your_turn(*hand, trick=()):
    hand = [list(card) for card in hand]
    Game.human_player.hand = hand
    tell_user("card.play", saved_hands=[[], [], hand, []], trick=list(trick))


def select(root, *cards):
    for card in cards:
        raised = Game.human_player.selected_cards
        root.toggle_card_selection(next(widget for widget in root.hand_layout.walk(restrict=True)
                                        if getattr(widget, "card", None) == card and widget not in raised))


def captions(root):
    return [label.text for label in root.player_host_label]


@pytest.mark.parametrize("event, data, status", [
    ("game.crashed", {}, "An error occurred on the table. Please restart."),
    ("table.chat_message", {"sender_name": "Ann", "message": "Hello"}, "Ann says: Hello"),
    ("table.mute_message", {"muted_name": "Bo"}, "Player Bo has been muted."),
    ("table.started", {}, "A new round has started!"),
    ("table.not_ready", {}, "Table is not ready yet ..."),
    ("round.ended", {"reason": "no_call"}, "No player called card, round ended."),
    ("round.ended", {}, "The current round has ended!"),
    ("deal.started", {}, "Dealing cards..."),
    ("card.assigned", {"called_suit": "♠", "host_player": MY_SEAT, "nickname": "Me"},
     "You are assigned to call Spades, is the host of this round."),
    ("anti_call.called", {"player": 3, "anti_called_trump": "BJ", "nickname": "Ann"},
     "Ann anti-called trump suit: Black jokers."),
    ("anti_call.none", {}, "No player anti-called."),
    ("called_card.reveal", {"called_suit": "♠", "trump_suit": "♠", "host_player": 0}, "The host called Spades ."),
    ("trick.started", {}, ""),
    ("round.winner", {"host_wins": True}, "The host's side wins this round."),
    ("round.winner", {}, "The attackers win this round."),
])
def test_the_status_line_tells_what_happened(root, event, data, status):
    tessaly.suit_names = {**tessaly.suit_names, "BJ": "Black jokers"}
    tell(event, **data)
    assert root.message_label.text == status


def test_every_round_begins_uncalled(root):
    assert (Game.is_called, Game.host_player, Game.called_suit, tessaly.called_suit) == (True, 1, "♣", "♣")
    tell("partner.revealed", player=0)
    tell("deal.started")
    assert (Game.is_called, Game.host_player, Game.host_partner, Game.called_suit, tessaly.called_suit,
            Game.trump_suit) == (False, None, None, None, None, None)
    tell_user("card.dealt", hand=[SEVEN, TWO], calling_card_counts={"♣": 1, "♠": 2, "BJ": 1})
    assert [button.disabled for button in root.calling_buttons] == [True, True, False, True, True, True]
    tap(root.calling_buttons[2])
    assert root.calling_buttons[2].disabled


def test_captions_follow_the_seats(root):
    tell("score.update", scores=[10, 20, 30, 40])
    assert captions(root) == ["30", "Host", "10", "20"]
    tell("partner.revealed", player=0, host_player=3, is_1v3=False)
    tell("score.total", total_attack_score=25)
    assert captions(root) == ["", "Host", "Partner", ""] and root.score_label_2.text == "25"
    tell("partner.revealed", player=3, host_player=3, is_1v3=True)
    assert captions(root)[1] == "Host 1-v-3"


def test_a_host_who_is_alone_has_no_partner_to_name(root):
    tell("partner.revealed", host_player=3, is_1v3=True)
    assert captions(root)[1] == "Host 1-v-3" and root.message_label.text == tessaly.partner_revealed_message


def test_news_waits_until_the_player_has_chosen(root, monkeypatch):
    def status():
        return root.message_label.text

    monkeypatch.setattr(tessaly, "pace", 0.5)  # the offer lasts
    tell_user("anti_call.calling", anti_suits=["♠"])
    tell("anti_call.waiting")
    assert status() == "Do you want to anti-call? You can think for 30 seconds."
    root.calling_trump_multi(suit_ind=0)
    assert until(lambda: status() == tessaly.wait_anti_call_message)

    your_turn(ACE, KING)
    assert until(lambda: not root.play_button.disabled)
    tell("table.chat_message", sender_name="Ann", message="Hello")
    assert status().startswith("If taking more than one minute")
    select(root, ACE)
    tap(root.play_button)
    assert until(lambda: status() == "Ann says: Hello")


def test_a_start_without_a_connection_is_refused(root, server):
    tessaly.on_table_ws_status("disconnected")
    tessaly.start_new_game_multiplayer(root.start_button)
    assert server == [] and root.message_label.text.startswith("Need Table's server connection")
    tessaly.on_table_ws_status("connected")
    tessaly.start_new_game_multiplayer(root.start_button)
    assert server == [("table 5.start_game",)]


def test_a_play_goes_out_once(root, server):
    your_turn(ACE, KING, TWO)
    tell("partner.revealed", player=0)  # does not end the turn
    assert not root.play_button.disabled and not Game.human_player.ready_to_play.is_set()
    select(root, KING)
    tap(root.play_button)
    assert until(lambda: server == [("table 5.play_cards", [KING])]) and root.play_button.disabled
    tell("card.played", player=MY_SEAT, trick_leader=MY_SEAT, played_cards=[KING])
    assert Game.human_player.hand == [ACE, TWO] and Game.human_player.selected_cards == []
    # After an outage the server has asked again just before it heard the answer.
    tell_user("card.play", saved_hands=[[], [], [list(card) for card in (ACE, KING, TWO)], []], trick=[])
    assert root.play_button.disabled and Game.human_player.hand == [ACE, TWO] and Game.trump_suit == "♥"


def test_a_turn_that_the_server_played_waits_no_more(root, server):
    your_turn(ACE, KING, TWO)
    select(root, ACE)
    tell("card.played", player=MY_SEAT, trick_leader=MY_SEAT, played_cards=[KING])
    assert root.play_button.disabled and root.message_label.text == ""
    Game.human_player.ready_to_play.set()
    frames(8)
    assert server == []
    your_turn(ACE, TWO)
    select(root, TWO)
    tap(root.play_button)
    frames(8)
    assert server == [("table 5.play_cards", [TWO])]


def test_a_late_bottom_is_the_servers(root, server):
    hand = [[rank, "♦"] for rank in ("2", "3", "4", "5", "6", "8", "9", "10", "J", "Q")]
    tell_user("card.bottom", hand=hand, calling_card_counts={"♣": 0})
    select(root, *Game.human_player.hand[:8])
    tell_user("bottom.timeout", hand=hand[:2])
    assert root.assign_button.opacity == 0 and "timed out" in root.message_label.text
    Game.human_player.ready_to_assign_bottom.set()
    frames(8)
    assert server == []

    tell_user("card.bottom", hand=hand, is_baguo=True, calling_card_counts={"♣": 2})
    chosen = Game.human_player.hand[:8]
    select(root, *chosen[:7])
    tap(root.assign_button)
    assert until(lambda: root.message_label.text == tessaly.assign_message)
    select(root, chosen[7])
    until(lambda: "8 cards" in root.message_label.text)
    root.confirm_assign(root.assign_button)
    assert until(lambda: server)
    (name, is_baguo, cards, counts), = server
    assert (name, is_baguo, cards, counts) == ("table 5.put_down_bottom", False, chosen, {"♣": 2})
    assert len(Game.human_player.hand) == 2


LATE_NEWS = [("card.called", {"called_suit": "♣", "host_player": 3, "nickname": "Ann"}),
             ("deal.finished", {"host_player": 3}), ("card.bottom", {"host_player": MY_SEAT}), ("anti_call.waiting", {}),
             ("table.chat_message", {"sender_name": "Ann", "message": "Hello"})]


@pytest.mark.parametrize("question, data, button", [
    ("anti_call.calling", {"anti_suits": ["♠"]}, lambda root: root.calling_buttons[0]),
    ("anti_call.called", {"anti_called_trump": "♠", "hand": [ACE] * 10}, lambda root: root.assign_button),
    ("card.play", {"saved_hands": [[], [], [ACE, KING], []], "trick": []}, lambda root: root.play_button)])
def test_late_news_takes_nothing_from_a_player_who_is_asked(root, monkeypatch, question, data, button):
    monkeypatch.setattr(tessaly, "pace", 0.05)
    tell("round.winner", host_wins=True)
    tell("deal.started")
    Game.human_player.hand = []
    tell_user(question, **data)
    text = root.message_label.text
    for event, fields in LATE_NEWS:
        tell(event, **fields)
    assert not button(root).disabled and button(root).opacity == 1 and root.message_label.text == text
    assert [image.parent.is_on_turn for image in root.player_img] == [True, False, False, False]


def test_an_offered_counter_call_is_answered_once(root, server, monkeypatch):
    monkeypatch.setattr(tessaly, "pace", 0.5)  # the offer lasts
    tell_user("anti_call.calling", anti_suits=["♠", "RJ"])
    lit = [button for button in root.calling_buttons if not button.disabled]
    assert lit == [root.calling_buttons[0], root.calling_buttons[5]]
    for button in lit:
        root.calling_trump_multi(suit_ind=root.calling_buttons.index(button))
    assert server == [("table 5.anti_call", "♠")] and all(button.disabled for button in root.calling_buttons)


def test_the_same_counter_calls_are_offered_anew(root, server, monkeypatch):
    monkeypatch.setattr(tessaly, "pace", 0.5)
    spades = root.calling_buttons[0]

    def offer():
        tell_user("anti_call.calling", anti_suits=["♠"])
        return not spades.disabled

    def skip():
        tessaly.open_anticall_popup(True)
        frames()
        tap(next(widget for widget in Window.children[0].walk() if getattr(widget, "text", "") == "Skip Anti-call"))
        assert tessaly.table_ws.on_answer()()  # it leaves for the server
        return spades.disabled

    assert offer() and skip()
    assert offer() and skip(), "somebody else has called meanwhile"
    assert server == [("table 5.anti_call", None)] * 2


def test_a_host_whose_call_was_not_told_still_buries_no_pair_of_it(root, server):
    tell("deal.started")
    Game.human_player.hand = []
    hand = [SEVEN, SEVEN, ("7", "♠")] + [(rank, "♦") for rank in ("2", "3", "4", "5", "6", "8", "9")]
    counts = {"♣": 2, "♠": 1}
    tell_user("card.bottom", hand=hand, is_baguo=True, calling_card_counts=counts)
    select(root, SEVEN, SEVEN, *hand[3:9])
    tap(root.assign_button)
    assert until(lambda: "both called cards" in root.message_label.text)
    assert server == []


def test_whoever_may_have_become_the_manager_can_start(root):
    def state(**others):
        seats = {str(seat): {"user_id": others.get(f"seat{seat}")} for seat in range(4)}
        tessaly.on_table_ws_event({"type": "table_state", "data": {"seats": {**seats, str(MY_SEAT): {"user_id": 1}}}})
        frames()
        return not root.start_button.disabled

    tell("round.winner", host_wins=True)
    assert not state(seat0=2, seat1=3, seat3=4)
    assert not state(seat0=2, seat3=4), "that was told"
    tessaly.on_table_ws_status("disconnected")
    tessaly.on_table_ws_status("connected")
    assert state(seat3=4)
    tessaly.on_table_ws_event({"type": "table_seat_update", "data": {"action": "left", "seat_no": 0, "new_host_seat_no": 3}})
    frames()
    assert root.start_button.disabled


def test_whoever_is_left_alone_manages_the_table(root):
    tell("round.winner", host_wins=True)
    nobody = dict.fromkeys(("user_id", "nickname", "avatar", "title_level"))
    seats = {str(seat): {"user_id": 1, "nickname": "Ling"} if seat == MY_SEAT else nobody for seat in range(4)}
    assert root.start_button.disabled
    tessaly.on_table_ws_event({"type": "table_state", "data": {"seats": seats}})
    frames()
    assert not root.start_button.disabled


def test_a_place_elsewhere_takes_nobody_from_a_table(root):
    tell_user("table.join_request_ready", table_id=9)
    assert tessaly.table_ws.table_id == 5 and root.message_label.text


@pytest.mark.parametrize("event, data", [("round.ended", {"reason": "no_call"}), ("game.crashed", {}),
                                         ("round.winner", {"host_wins": True})])
def test_after_every_end_the_host_can_start_again(root, event, data):
    tessaly.is_table_host = True
    tell("table.started")
    tell("deal.started")
    assert root.start_button.disabled and root.leave_button.disabled
    tell(event, **data)
    assert not root.start_button.disabled and not root.mute_button.disabled and not root.leave_button.disabled


def test_seats_show_who_sits_there(root):
    def names():
        return [label.text for label in root.player_name_label[1:]]

    def seat(user_id=None, nickname=None):
        return {"user_id": user_id, "nickname": nickname, "avatar": None, "title_level": None}

    def state(**seats):
        tessaly.on_table_ws_event(SimpleNamespace(type="table_state", data={"seats": seats}))
        frames()

    assert names() == ["Player_3", "Player_0", "Player_1"]
    state(**{"0": seat(7, "Ann"), "1": seat(), "2": seat(8, "Me"), "3": seat(9, "Bo")})
    assert names() == ["Bo", "Ann", "Player_1"]
    tessaly.on_table_ws_event({"type": "table_seat_update", "data": {"action": "left", "seat_no": 0, "nickname": "Ann",
                                                                   "new_host_seat_no": MY_SEAT}})
    frames()
    assert root.message_label.text == "Ann left the table. You become the table manager." and tessaly.is_table_host
    state(**{"0": seat(), "1": seat(), "2": seat(8, "Me"), "3": seat(9, "Bo")})
    assert names() == ["Bo", "Player_0", "Player_1"]


def test_a_bad_event_is_passed_over(root, log):
    for event, data in [("card.called", {}), ("card.played", {"player": 7, "played_cards": [ACE]}),
                        ("score.update", {"scores": [1]}), ("card.played", {"player": 1, "played_cards": [["A", 3]]})]:
        tell(event, **data)
        assert event in log[-1][1] and "A" not in log[-1][1].replace(event, "").split("bad")[-1]
        log.clear()
    for event in (None, {}, {"type": "notify", "data": None}, {"type": "notify", "data": {"event": "unknown"}}):
        tessaly.on_table_ws_event(event)
    assert log == []


def test_whoever_leaves_is_at_home(root, server, app):
    assert tessaly.ws_mgr.at_table
    your_turn(ACE, KING)
    tell_user("anti_call.calling", anti_suits=["♠"])
    tessaly.on_leave_table()
    assert not tessaly.ws_mgr.at_table
    assert server == [("api.leave_game_table", 5), ("table 5.disconnect",)]
    assert Game.game_app is app.single_player_screen and Game.human_player is None and tessaly.table_ws is None
    Game.human_player = at_home = tessaly.HumanPlayer(0, None, "7")
    tell_user("card.dealt", hand=[ACE])
    tell_user("card.play", saved_hands=[[ACE]] * 4, trick=[])
    frames(8)
    assert at_home.hand == [] and len(server) == 2


def test_nobody_is_kept_at_a_table_that_cannot_be_reached(root):
    tell("deal.started")
    assert root.leave_button.disabled
    tessaly.on_table_ws_status("disconnected")
    frames()
    assert not root.leave_button.disabled


def test_a_deal_whose_end_was_missed_asks_for_no_call(root):
    def shown():
        frames()
        return root.leave_button.disabled, not root.calling_buttons[2].disabled, root.message_label.text

    def deal():
        tell_user("card.dealt", hand=[SEVEN, TWO], calling_card_counts={"♣": 1})
        return shown()

    tell("deal.started")
    while_dealing = deal()
    assert while_dealing == (True, True, "You may call trump: tap a lit suit.")
    for status in "disconnected", "connected":
        tessaly.on_table_ws_status(status)
    tessaly.on_table_ws_event({"type": "game_state", "data": {"state": "started"}})
    assert until(lambda: shown() == (False, False, ""))
    assert deal() == while_dealing, "it was a slow line"


def test_a_dissolved_table_leads_home(root, server, app):
    tessaly.on_table_ws_event({"type": "table_dissolved", "data": {}})
    frames()
    assert Game.game_app is app.single_player_screen and tessaly.my_seat_no is None
    assert app.single_player_screen.root.message_label.text == "Table has been dissolved."
    tessaly.on_enter_table(6)  # the old seat is gone already
    assert ("api.leave_game_table", 5) not in server and tessaly.table_ws.table_id == 6


def test_entering_another_table_gives_the_first_seat_up(root, server):
    tessaly.on_enter_table(6)
    assert server == [("api.join_game_table", 6), ("api.leave_game_table", 5), ("table 5.disconnect",),
                      ("table 6.start",)]


def test_a_refusal_is_told_and_changes_nothing(server, app, log):
    tessaly.api_client.answers = {"join_game_table": {"ok": 1}, "create_game_table": {"ok": False, "error": "No more."}}
    tessaly.on_enter_table(5)
    app.single_player_screen.root.create_table_callback(together_list={3: "Bo"})
    app.single_player_screen.root.create_table_callback(together_list={})
    frames()
    shown = [widget.text for popup in Window.children if isinstance(popup, ModalView)
             for widget in popup.walk(restrict=True) if getattr(widget, "text", None)]
    assert "Unable to join table." in shown and "No more." in shown
    assert ("WARNING", "Failed to join table 5.") in log and ("ERROR", "Failed to create table: No more.") in log
    assert Game.game_app is app.single_player_screen and tessaly.table_ws is None and len(server) == 2


def test_a_table_that_cannot_be_shown_is_left(server, app, monkeypatch):
    monkeypatch.setattr(app, "multi_player_screen", None)
    monkeypatch.setattr(tessaly, "MultiPlayerScreen", lambda **_: 1 / 0)
    tessaly.on_enter_table(5)
    assert server[-2:] == [("api.leave_game_table", 5), ("table 5.disconnect",)]
    assert Game.game_app is app.single_player_screen and tessaly.table_ws is None


def test_events_wait_for_the_table(server):
    entering = threading.Thread(target=tessaly.on_enter_table, args=(5,))
    entering.start()
    entering.join()
    event = threading.Thread(target=tessaly.on_table_ws_event, args=(
        {"type": "notify", "data": {"event": "table.mute_message", "muted_name": "Bo"}},))
    event.start()
    assert until(lambda: not event.is_alive()) and tessaly.GameScreen.game_app.name == "multi_player"
    frames()
    assert Game.game_app.root.message_label.text == "Player Bo has been muted."


@pytest.mark.parametrize("answer, status, entered", [
    ({"ok": False}, "Failed to submit the request. Try again later.", False),
    ({"ok": True, "status": "approved"},
     "Request submitted successfully, waiting for table host to repond ...", False),
    ({"ok": True, "source": "invitation"}, "You are already on the invitation list for the table.", False),
    ({"ok": True, "source": "invitation", "status": "waiting"}, "Waiting for current game to finish...", False),
    ({"ok": True, "source": "invitation", "status": "approved"}, "Waiting for friends to join ...", True),
])
def test_asking_to_join(server, answer, status, entered):
    tessaly.api_client.answers["request_join_game_table"] = answer
    Game.game_app.root.join_table_callback(table_id=5)
    assert Game.game_app.root.message_label.text == status
    assert (tessaly.table_ws is not None) == entered


def approve():
    tell_user("table.join_request_result", decision="approve", status="waiting", host_nickname="Ann", table_id=5)


@pytest.mark.parametrize("begin", [approve, lambda: Game.game_app.root.join_table_callback(table_id=5)])
def test_waiting_for_a_place_has_an_end(server, monkeypatch, begin):
    new_game = Game.game_app.root.new_button
    new_game.disabled = False
    tessaly.api_client.answers["request_join_game_table"] = {"ok": True, "source": "invitation", "status": "waiting"}
    monkeypatch.setattr(tessaly, "pace", 0.05)
    begin()
    assert new_game.disabled and Game.game_app.root.message_label.text == "Waiting for current game to finish..."
    assert until(lambda: not new_game.disabled, 3)
    tell_user("table.join_request_ready", table_id=5)
    assert tessaly.table_ws.table_id == 5
