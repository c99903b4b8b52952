"""The table as it is drawn, and the local player's taps on it. One window serves all tests."""

import gc
import threading
import time
from types import SimpleNamespace

import pytest

from OrvikCode import tessaly  # prepares Kivy's environment, so it comes first

from kivy.app import App
from kivy.base import EventLoop
from kivy.clock import Clock
from kivy.core.window import Window
from kivy.input.motionevent import MotionEvent
from kivy.metrics import dp
from kivy.uix.screenmanager import Screen, ScreenManager

from small_table import small_table

Game = tessaly.GameScreen


@pytest.fixture(scope="module")
def root():
    return small_table()


@pytest.fixture(autouse=True)
def fresh_round(root):
    tessaly.pace = 0
    tessaly.clear_game_state()
    Game.trump_suit, Game.current_player = "♥", None
    Game.human_player = tessaly.HumanPlayer(0, "♥", "7")
    Game.clear_host_label()
    tessaly.hideshow_assign_button(True)
    frames()


def frames():
    for _ in range(2):
        Clock.tick()


def wait_for(condition, most=5.0):
    end = time.monotonic() + most
    while not condition():
        assert time.monotonic() < end, "nothing happened"
        Clock.tick()
        time.sleep(0.002)


def deal(*hand):
    player = Game.human_player
    player.hand = list(hand)
    Game.update_hand_display()
    frames()
    return player


def fan(root):
    """The card buttons from left to right."""
    return [slot.children[0] for slot in reversed(root.hand_layout.children[0].children)]


class Touch(MotionEvent):
    def depack(self, args):
        self.is_touch, self.profile = True, ["pos"]
        self.sx, self.sy = args
        super().depack(args)


def tap(widget):
    x, y = widget.to_window(widget.x + 3, widget.top - 5)
    touch = Touch("test", 1, (x / Window.width, y / Window.height))
    for phase in ("begin", "end"):
        EventLoop.post_dispatch_input(phase, touch)
    frames()


def shown(box):
    return [card.card for container in box.children for card in reversed(container.children)]


def test_taps_raise_and_lower_cards(root):
    player = deal(("A", "♠"), ("K", "♠"), ("2", "♣"))
    ace, king, two = fan(root)
    tap(king)
    tap(two)
    assert [card.card for card in player.selected_cards] == [("K", "♠"), ("2", "♣")]
    assert (ace.y, king.y) == (0, pytest.approx(dp(20 * Game.scale_y)))

    time.sleep(0.16)
    tap(king)
    assert [card.card for card in player.selected_cards] == [("2", "♣")]
    player.ready_to_play.set()
    tap(ace)
    assert len(player.selected_cards) == 1 and ace.y == 0


def test_a_resize_keeps_the_selected_cards(root):
    player = deal(("K", "♠"), ("K", "♠"), ("2", "♣"))
    tap(fan(root)[1])
    Game.update_ui()
    raised = [card for card in fan(root) if card.y > 0]
    assert player.selected_cards == raised and [card.card for card in raised] == [("K", "♠")]

    player.hand = [("2", "♣")]
    Game.update_ui()
    assert player.selected_cards == []


def test_play_is_refused_or_handed_over(root):
    player = deal(("K", "♠"), ("2", "♣"))
    root.play_button.disabled = False
    Game.trick_in_progress = [(3, [("A", "♠")])]
    root.confirm_play(root.play_button)
    assert root.message_label.text == tessaly.play_message_1
    assert not player.ready_to_play.is_set() and not root.play_button.disabled

    tap(fan(root)[0])
    root.confirm_play(root.play_button)
    assert player.ready_to_play.is_set() and root.play_button.disabled


def test_a_press_after_the_time_is_up_changes_nothing(root):
    # A lead that the next hand beats, which leaves a mark for the round.
    player = deal(("2", "♣"), ("3", "♣"))
    tessaly.saved_hands = [player.hand, [("A", "♣"), ("K", "♣")], [("4", "♣")] * 2, [("5", "♣")] * 2]
    worker = threading.Thread(target=player.play, args=([],))
    worker.start()
    worker.join()
    assert tessaly.is_auto_play and Game.flush_msg == tessaly.play_message_6
    frames()
    assert root.play_button.disabled

    player.selected_cards = fan(root)
    root.confirm_play(root.play_button)
    assert not player.is_flush_failed and Game.flush_msg == tessaly.play_message_6


def test_the_bottom_takes_eight_cards_but_not_both_called_ones(root):
    player = deal(*[("7", "♣")] * 2, *[("2", "♣")] * 7)
    tessaly.called_suit = "♣"
    for card in fan(root)[:7]:
        root.toggle_card_selection(card)
    root.confirm_assign(root.assign_button)
    assert Game.assign_bottom_msg == tessaly.assign_message

    root.toggle_card_selection(fan(root)[7])
    root.confirm_assign(root.assign_button)
    assert "both called cards" in Game.assign_bottom_msg and not player.ready_to_assign_bottom.is_set()

    root.toggle_card_selection(fan(root)[0])
    root.toggle_card_selection(fan(root)[8])
    root.confirm_assign(root.assign_button)
    assert player.ready_to_assign_bottom.is_set() and Game.assign_bottom_msg == ""
    checked = list(player.selected_cards)
    root.toggle_card_selection(fan(root)[0])  # by a second finger
    assert player.selected_cards == checked


def test_the_trick_area_shows_the_last_call_for_each_seat(root):
    trick = [(1, [("3", "♠"), ("A", "♠"), ("7", "♣")]), (2, [("4", "♠")]), (1, [("5", "♠")])]
    Game.update_trick_display(trick, 2)
    Game.update_trick_display(trick, 1)
    Game.update_trick_display([], 3, ("7", "♥"), 2)
    Game.update_trick_display([], 0, ("7", "♥"), 0)
    frames()
    boxes = root.player_trick_box
    assert [len(shown(box)) for box in boxes] == [1, 3, 1, 2]
    assert shown(boxes[1]) == [("7", "♣"), ("A", "♠"), ("3", "♠")]
    assert boxes[0].children[0].children[0].source == tessaly.CARD_BACK

    Game.update_trick_display(trick, 0)
    Game.update_trick_display([], 2, ("7", "♥"), 9)
    frames()
    assert [len(shown(box)) for box in boxes] == [1, 3, 0, 2]


def test_calling_and_counter_calling(root):
    Game.calling_trump(root.calling_buttons[4], suit_ind=4)
    assert not Game.is_called
    Game.calling_trump(root.calling_buttons[3], suit_ind=3)
    assert (Game.is_called, Game.host_player, tessaly.called_suit, Game.trump_suit) == (True, 0, "♦", "♦")
    assert Game.deal_wait_time == pytest.approx(0.1)
    wait_for(lambda: root.player_trick_box[0].children and shown(root.player_trick_box[0]) == [("7", "♦")])

    Game.calling_trump(root.calling_buttons[5], suit_ind=5)
    assert not Game.human_player.has_anti_called
    Game.bottom_cards = [("2", "♣")] * 8
    Game.calling_trump(root.calling_buttons[5], suit_ind=5)
    assert (tessaly.anti_called_trump, Game.trump_suit, tessaly.called_suit) == ("RJ", "RJ", "♦")
    assert Game.human_player.has_anti_called and root.trump_img.image_source.endswith("RJ2.png")


class Computer:
    def __init__(self, *hand):
        self.hand = list(hand)


def anti_calling(bots, host=3, number=1):
    results = []
    worker = threading.Thread(target=lambda: results.append(Game.anti_calling(bots, host, number)))
    worker.start()
    return worker, results


def prepare_counter_calls(able, *hands):
    Game.is_called, Game.bottom_cards = True, [("2", "♣")] * 8
    tessaly.anti_player_able_list = able
    return [Game.human_player, *(Computer(*hand) for hand in hands)]


def test_a_computer_player_makes_its_weakest_good_counter_call(root):
    diamonds = [("7", "♦")] * 2 + [(rank, "♦") for rank in "23456"]
    spades = [("7", "♠")] * 2 + [(rank, "♠") for rank in "2345689"]
    bots = prepare_counter_calls({1: ["♠", "♦"], 2: ["♦"], 3: ["RJ"]}, diamonds + spades, diamonds, [])
    worker, results = anti_calling(bots)
    wait_for(lambda: not worker.is_alive())
    assert results[0][0] is bots and len(results[0][1]) == 8
    assert (Game.trump_suit, tessaly.last_anti_called_player) == ("♦", 1)
    assert len(bots[1].hand) == 16 and bots[2].hand == diamonds
    # The second player's diamonds are beaten, the host has not been asked yet.
    assert tessaly.anti_player_able_list == {1: ["♠"], 3: ["RJ"]}


def test_the_local_player_counter_calls_and_lays_the_bottom(root):
    player = deal(("7", "♠"), ("7", "♠"), *[("3", "♣")] * 8)
    tessaly.pace = 0.1
    worker, results = anti_calling(prepare_counter_calls({0: ["♠"]}, [], [], []))
    wait_for(lambda: not root.calling_buttons[0].disabled)
    root.toggle_card_selection(fan(root)[4])  # before the hand is drawn anew
    Game.calling_trump(root.calling_buttons[0], suit_ind=0)
    wait_for(lambda: len(player.hand) == 18 and len(fan(root)) == 18 and "1 cards" in root.message_label.text)
    assert [card.y > 0 for card in fan(root)].count(True) == 1
    root.confirm_assign(root.assign_button)
    wait_for(lambda: root.message_label.text == tessaly.assign_message)
    time.sleep(0.1)
    frames()
    assert root.message_label.text == tessaly.assign_message
    for card in [card for card in fan(root) if card.card == ("3", "♣") and card.y == 0][:7]:
        root.toggle_card_selection(card)
    root.confirm_assign(root.assign_button)
    wait_for(lambda: not worker.is_alive())
    assert Game.bottom_cards == [("3", "♣")] * 8 and len(player.hand) == 10
    assert tessaly.anti_player_able_list == {}


def test_a_counter_call_counts_only_while_it_is_offered(root):
    player = deal(("7", "♠"), ("7", "♠"))
    tessaly.pace = 0.02
    worker, _ = anti_calling(prepare_counter_calls({0: ["♠"]}, [], [], []))
    wait_for(lambda: isinstance(Window.children[0], tessaly.DialogFrame))
    wait_for(lambda: not worker.is_alive())  # the time is up
    Game.calling_trump(root.calling_buttons[0], suit_ind=0)
    assert (Game.trump_suit, player.has_anti_called, tessaly.is_anti_called) == ("♥", False, False)
    wait_for(lambda: not isinstance(Window.children[0], tessaly.DialogFrame))
    tessaly.open_anticall_popup()
    assert not isinstance(Window.children[0], tessaly.DialogFrame)


def replay(*tricks):
    worker = threading.Thread(target=Game.replay_tricks, args=tricks)
    worker.start()
    return worker


def test_a_cleared_game_ends_the_replay(root):
    tessaly.pace = 0.02
    trick = [(player, [("3", "♠")]) for player in range(4)]
    worker = replay([trick] * 500)
    wait_for(lambda: root.message_label.text == tessaly.show_trick_history_message)
    tessaly.clear_game_state()
    wait_for(lambda: not worker.is_alive())

    # The window sleeps while everything is posted.
    tessaly.pace = 0
    replay([trick], [(1, [("4", "♠")])]).join()
    frames()
    assert [len(box.children) for box in root.player_trick_box] == [0, 1, 0, 0]


def test_flights_leave_nothing_behind(root):
    before = len(root.children)
    for player in range(4):
        Game.animate_pickup_bottom(player, duration=0.05)
        Game.animate_assign_bottom(player)
    assert len(root.children) == before + 8
    wait_for(lambda: len(root.children) == before)


def test_redrawn_hands_and_closed_dialogs_are_forgotten(root):
    def draw():
        deal(*[("K", "♠")] * 10)
        tessaly.open_anticall_popup()
        Window.children[0].dismiss(animation=False)
        frames()
        gc.collect()
        kinds = (tessaly.ImageButton, tessaly.DialogFrame)
        return sum(issubclass(type(thing), kinds) for thing in gc.get_objects())

    draw()
    before = draw()
    for _ in range(5):
        draw()
    # A dialog lives until its timer has run out.
    assert draw() <= before + 6


@pytest.mark.parametrize("is_multi", [False, True])
def test_skipping_the_counter_call(root, is_multi):
    sent = []
    tessaly.table_ws = SimpleNamespace(anti_call=sent.append)
    tessaly.open_anticall_popup(is_multi)
    popup = Window.children[0]
    skip = next(widget for widget in popup.walk() if getattr(widget, "text", "") == "Skip Anti-call")
    skip.dispatch("on_release")
    wait_for(lambda: popup not in Window.children)
    assert (Game.human_player.skip_anti_call, sent) == ((False, [None]) if is_multi else (True, []))

    Game.human_player = None
    tessaly.open_anticall_popup(is_multi)
    assert popup not in Window.children


def test_switching_the_tables(root, monkeypatch):
    made = []

    class Multiplayer(Screen):
        def __init__(self, **keywords):
            super().__init__(**keywords)
            self.root = small_table()
            Window.remove_widget(self.root)
            made.append(self)

    single = Screen(name="single_player")
    single.root = root
    root.new_button, root.login_button = SimpleNamespace(disabled=True), SimpleNamespace(disabled=True)
    app = SimpleNamespace(sm=ScreenManager(), single_player_screen=single)
    app.sm.add_widget(single)
    monkeypatch.setattr(App, "get_running_app", lambda: app)
    monkeypatch.setattr(tessaly, "MultiPlayerScreen", Multiplayer, raising=False)
    monkeypatch.setattr(tessaly, "on_theme_main_selected", lambda *_, **__: None, raising=False)

    Game.is_called, Game.host_partner = True, 2
    Game.screen_switch(True)
    assert (app.sm.current, Game.game_app) == ("multi_player", made[0])
    assert made[0].root.message_label.text == "Waiting for friends to join ..."
    assert (Game.is_called, Game.host_partner, Game.is_showing_bottom) == (False, None, 0)

    Game.screen_switch(False)
    assert (app.sm.current, Game.game_app) == ("single_player", single)
    assert root.message_label.text == "Returned to single player mode." and not root.new_button.disabled
    Game.screen_switch(True)
    assert len(made) == 1
    Game.screen_switch(False)
    frames()
