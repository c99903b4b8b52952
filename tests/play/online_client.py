"""The other end of an online player: the real application, in which the computer player taps for the local seat.

Invitations are accepted, at a table only some of them; requests to join are granted.
"""
import json
import os
import random
import sys
import time
from collections import Counter

sys.path.insert(0, os.path.dirname(os.path.dirname(os.path.abspath(__file__))))
import OrvikCode.tessaly as game  # noqa: E402
from kivy.clock import Clock  # noqa: E402
from kivy.core.window import Window  # noqa: E402
from kivy.uix.modalview import ModalView  # noqa: E402

from OrvikCode import rulecraft as rules  # noqa: E402
from play.client import Game, main  # noqa: E402
from server import referee  # noqa: E402

ANSWERS = ("Accept", "接受", "Skip Anti-call", "跳过反主", "OK", "确定")
JOIN, NOT_NOW = ("Join Table", "加入牌桌"), ("Next Time", "下次再说")
CALLS = 0.05  # chance of a call or counter-call at each look


def is_usable(button):
    return not button.disabled and button.opacity > 0


def is_at_table():
    return getattr(game.GameScreen.game_app, "name", "") == "multi_player"


def dialog():
    return next((widget for widget in Window.children if isinstance(widget, ModalView)), None)


class TrickWatch:
    """Writes down which cards lay before which player, trick by trick."""

    def __init__(self, boxes):
        self.tricks, self.trick, self.boxes = [], {}, boxes
        for player, box in enumerate(boxes):
            box.bind(children=lambda box, _rows, player=player: self.changed(player, box))

    def changed(self, player, box):
        cards = [image.card for row in box.children for image in row.children]
        if cards:
            self.trick[player] = cards
        elif not any(box.children for box in self.boxes):
            self.close()

    def close(self):
        # Calls lie there too, but never four of one size.
        if len(self.trick) == 4 and len({len(cards) for cards in self.trick.values()}) == 1:
            self.tricks.append(list(self.trick.items()))
        self.trick = {}

    def seen(self):
        if len(self.trick) == 4:
            self.close()
        return self.tricks


class OnlinePlayer(Game):
    def __init__(self, tessaly):
        super().__init__(tessaly)
        game.pace = float(os.environ["TESSALY_PACE"])
        self.watch, self.awake_at = None, 0
        self.turn, self.choice = None, []
        Clock.schedule_interval(self.look, 0.03)

    # What the evening orders.

    def host(self, *friends):
        game.GameScreen.game_app.root.create_table_callback(together_list=dict.fromkeys(friends, ""))

    def press(self, name):
        button = getattr(game.GameScreen.game_app.root, name, None)
        if not button or button.disabled or dialog():
            return False
        return self._touch(button)

    def doze(self, seconds):
        self.awake_at = time.monotonic() + seconds

    @staticmethod
    def can_answer():
        root = game.GameScreen.game_app.root
        return is_usable(root.play_button) or is_usable(root.assign_button)

    def forget(self):
        self.watch = TrickWatch(game.GameScreen.game_app.root.player_trick_box)

    def report(self):
        """What the table has shown since the last `forget`."""
        root = game.GameScreen.game_app.root
        return {"tricks": self.watch.seen() if self.watch else [], "total": root.score_label_2.text,
                "screen": game.GameScreen.game_app.name, "captions": [label.text for label in root.player_host_label],
                "trump": game.GameScreen.trump_suit,
                "rounds": game.player_records["total_winning_rounds"] + game.player_records["total_losing_rounds"]}

    # What the player does alone.

    def look(self, _dt):
        if dialog():
            self.answer(dialog())
        elif is_at_table() and game.GameScreen.human_player and time.monotonic() > self.awake_at:
            self.play(game.GameScreen.game_app.root, game.GameScreen.human_player)

    def answer(self, popup):
        """Dialogs that ask nothing go away when the table beside them is tapped."""
        answers = ANSWERS + (NOT_NOW if is_at_table() and random.random() < 0.5 else JOIN)
        buttons = [widget for widget in popup.walk(restrict=True) if getattr(widget, "text", None) in answers]
        if buttons:
            self._touch(buttons[0])
        else:
            self.tap_at(2, 2)

    def play(self, root, seat):
        trump = (game.GameScreen.trump_suit, game.GameScreen.trump_rank)
        if is_usable(root.assign_button):
            self.lay(root, seat, root.assign_button, sorted(seat.hand),
                     lambda: rules.discard_bottom(rules.pickup_bottom(seat.hand, [], *trump)[0], *trump)[1])
        elif is_usable(root.play_button) and not seat.ready_to_play.is_set():
            trick = game.GameScreen.trick_in_progress
            self.lay(root, seat, root.play_button, (len(seat.hand), trick), lambda: self.careful_play(trick, trump))
        elif random.random() < CALLS:
            for button in filter(is_usable, root.calling_buttons):
                return self._touch(button)

    def careful_play(self, trick, trump):
        """After an outage the trump may be unknown: then what fits most of them."""
        trumps = [trump] + [(suit, trump[1]) for suit in game.GameScreen.other_trumps]
        hands, own_seat = game.saved_hands, game.my_seat_no
        if own_seat is None:  # the seat is lost, and the button goes with it
            return []
        by_seat = [hands[(seat - own_seat) % 4] for seat in range(4)]

        def faults(cards):
            found = [bool(referee.fault_of_play(own_seat, cards, trick, by_seat, one)) for one in trumps]
            return found[0], sum(found)  # the first is the likeliest
        return min((self.computer_play(trick, one) for one in trumps), key=faults)

    def computer_play(self, trick, trump):
        computer = rules.RuleBasedBot(game.my_seat_no, *trump)
        computer.hand = sorted(game.saved_hands[0], key=lambda card: rules.card_sort_key(card, *trump))
        return computer.play(trick)

    def lay(self, root, seat, button, turn, choose):
        """Taps the cards, and when they are all raised the button."""
        if turn != self.turn:
            self.turn, self.choice = turn, choose()
        selected = Counter(widget.card for widget in seat.selected_cards)
        if selected == Counter(self.choice):
            return self._touch(button)
        missing = Counter(self.choice) - selected
        for widget in root.hand_layout.walk(restrict=True):
            card = getattr(widget, "card", None)
            is_raised = any(widget is one for one in seat.selected_cards)
            if card and (missing[card] > 0 and not is_raised or is_raised and card not in self.choice):
                missing[card] -= 1
                x, y = widget.to_window(*widget.pos)
                self.tap_at(x + 4, y + widget.height / 2)  # the next card covers the rest


if __name__ == "__main__":
    main(json.loads(sys.argv[1]), OnlinePlayer)
    os._exit(0)
