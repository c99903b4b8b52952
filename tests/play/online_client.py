"""One player at an online table: the real application, in which the computer player taps for the local seat.

    online_client.py ACCESS_TOKEN REFRESH_TOKEN

Takes one command a line from standard input, and answers with lines of JSON:
    host ID...   opens a table and invites these users
    start        taps Start, as soon as that can be tapped; gives up after some seconds
    leave        taps Leave, likewise
    picture FILE shows what is on the screen
    sleep N      does nothing for N seconds
    forget       the tricks seen so far
    report       tells which tricks the table has shown since, what stands there now, and what was wrong
    quit
Invitations are accepted, at a table only some of them; requests to join are granted.
"""
import json
import logging
import os
import queue
import random
import sys
import threading
import time
from collections import Counter

sys.path.insert(0, os.path.dirname(os.path.dirname(os.path.abspath(__file__))))
import OrvikCode.tessaly as game  # noqa: E402
from kivy.clock import Clock  # noqa: E402
from kivy.core.window import Window  # noqa: E402
from kivy.uix.modalview import ModalView  # noqa: E402

from OrvikCode import rulecraft as rules  # noqa: E402
from play.rounds import Errors  # noqa: E402

ANSWERS = ("Accept", "接受", "Skip Anti-call", "跳过反主", "OK", "确定")
JOIN, NOT_NOW = ("Join Table", "加入牌桌"), ("Next Time", "下次再说")
GIVES_UP_AFTER = 10
CALLS_AFTER = 0.05  # chance of a call or counter-call at each look


def tap_at(x, y):
    for event in ("on_mouse_down", "on_mouse_up"):
        Window.dispatch(event, x, Window.height - y, "left", [])


def tap(widget):
    tap_at(*widget.to_window(*widget.center))


def is_usable(button):
    return not button.disabled and button.opacity > 0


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

    def seen(self):
        if len(self.trick) == 4:
            self.close()
        return [[[player, cards] for player, cards in trick.items()] for trick in self.tricks]

    def close(self):
        # Calls lie there too, but never four of one size.
        if len(self.trick) == 4 and len({len(cards) for cards in self.trick.values()}) == 1:
            self.tricks.append(self.trick)
        self.trick = {}


class OnlinePlayer:
    def __init__(self, app):
        self.app, self.commands, self.problems = app, queue.Queue(), Errors()
        self.is_ready = False
        self.watch = None
        self.asleep_until = self.next_press = 0
        self.turn, self.choice = None, []
        self.waiting_since = None

    def listen(self):
        for line in sys.stdin:
            self.commands.put(line.split())
        self.commands.put(["quit"])

    def say(self, **message):
        print(json.dumps(message), flush=True)

    def look(self, _dt):
        try:
            self.act()
        except Exception as error:  # the application would only log it
            self.problems.lines.append(repr(error))

    def act(self):
        if game.GameScreen.game_app is None:
            return
        root = game.GameScreen.game_app.root
        if not self.is_ready:
            self.is_ready = True
            self.say(ready=True)
        if self.app.sm.transition.is_active:
            return
        if dialog():
            return self.answer(dialog())
        if not self.commands.empty():
            self.obey(root, *self.commands.queue[0])
        elif game.table_ws and game.GameScreen.human_player and time.monotonic() > self.asleep_until:
            self.play(root, game.GameScreen.human_player)

    def answer(self, popup):
        """Dialogs that ask nothing go away when the table beside them is tapped."""
        answers = ANSWERS + (NOT_NOW if game.table_ws and random.random() < 0.5 else JOIN)
        buttons = [widget for widget in popup.walk(restrict=True) if getattr(widget, "text", None) in answers]
        if buttons:
            tap(buttons[0])
        else:
            tap_at(2, 2)

    def obey(self, root, command, *arguments):
        self.waiting_since = self.waiting_since or time.monotonic()
        button = getattr(root, command + "_button", None)
        if button and button.disabled and time.monotonic() < self.waiting_since + GIVES_UP_AFTER:
            return
        if button and time.monotonic() < self.next_press:
            return
        self.commands.get()
        self.waiting_since = None
        if command == "host":
            root.create_table_callback(together_list={user_id: "" for user_id in arguments})
        elif button:
            self.next_press = time.monotonic() + 2.1  # the buttons hear no second press before
            tap(button)
        elif command == "picture":
            Window.screenshot(*arguments)
        elif command == "sleep":
            self.asleep_until = time.monotonic() + float(arguments[0])
        elif command == "forget":
            self.watch = TrickWatch(root.player_trick_box)
            self.say(forgotten=True)
        elif command == "report":
            self.report(root)
        elif command == "quit":
            self.app.stop()

    def report(self, root):
        self.say(tricks=self.watch.seen() if self.watch else [], screen=game.GameScreen.game_app.name, seat=game.my_seat_no, total=root.score_label_2.text,
                 status=root.message_label.text, problems=self.problems.lines)

    def play(self, root, seat):
        trump = (game.GameScreen.trump_suit, game.GameScreen.trump_rank)
        if is_usable(root.assign_button):
            self.lay(root, seat, root.assign_button, ("bottom", sorted(seat.hand)),
                     lambda: rules.discard_bottom(rules.pickup_bottom(seat.hand, [], *trump)[0], *trump)[1])
        elif is_usable(root.play_button) and not seat.ready_to_play.is_set():
            trick = game.GameScreen.trick_in_progress
            self.lay(root, seat, root.play_button, (len(seat.hand), trick), lambda: self.computer_play(trick, trump))
        elif random.random() < CALLS_AFTER:
            for button in root.calling_buttons:
                if is_usable(button):
                    return tap(button)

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
            return tap(button)
        missing = Counter(self.choice) - selected
        for widget in root.hand_layout.walk(restrict=True):
            card = getattr(widget, "card", None)
            is_raised = any(widget is one for one in seat.selected_cards)
            if card and (missing[card] > 0 and not is_raised or is_raised and card not in self.choice):
                missing[card] -= 1
                x, y = widget.to_window(*widget.pos)
                tap_at(x + 4, y + widget.height / 2)  # the next card covers the rest


def main(access_token, refresh_token):
    game.pace = float(os.environ.get("TESSALY_PACE", "0.05"))
    player = OnlinePlayer(game.AmbrelApp())
    logging.getLogger("tessaly").addHandler(player.problems)
    game.token_manager.save_tokens(access_token, refresh_token)
    threading.Thread(target=player.listen, daemon=True).start()
    Clock.schedule_interval(player.look, 0.03)
    player.app.run()


if __name__ == "__main__":
    main(*sys.argv[1:])
    os._exit(0)
