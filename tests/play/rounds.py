"""Plays rounds in the real application, with the computer in the local player's seat.

    rounds.py 3             three rounds to their ends, on a phone that fails to show an advertisement after the first
                            and shows one after the second
    rounds.py 20 restless   20 times New game, Save or Load in the middle of a round, then one round to its end
    rounds.py 1 resume      saves a round after some tricks, begins another, loads the first and plays it to its end

Set TESSALY_PACE to change the speed (0.01). Ends with an error when points are lost, when the log has an error, or
when more than one round runs.
"""
import logging
import os
import random
import resource
import sys
import threading
import time
from types import SimpleNamespace

sys.path.insert(0, os.path.dirname(os.path.dirname(os.path.abspath(__file__))))
from server.game_server import GameServer  # noqa: E402

AD_FAILURE = "the advertisement's helper fails"
POINTS = {"5": 5, "10": 10, "K": 10}
PATIENCE = 120  # seconds without a change at the table


class Errors(logging.Handler):
    def __init__(self):
        super().__init__(logging.ERROR)
        self.lines = []

    def emit(self, record):
        line = self.format(record)
        # The computer player says so when a hand has more follows than it weighs; it plays a legal one.
        if not line.startswith("No generated legal follow plays") and AD_FAILURE not in line:
            self.lines.append(line)


def running_rounds():
    return sum(thread.name == "round" for thread in threading.enumerate())


class Player:
    def __init__(self, tessaly, stop, rounds, mode):
        restless = mode == "restless"
        self.game, self.stop = tessaly, stop
        self.left = 1 if restless else rounds
        self.presses = rounds if restless else 0
        self.next_press = 0
        self.presses_done = {}
        self.problem = None
        self.started = False
        self.seen, self.seen_at = None, time.monotonic()
        self.advertisements = [] if mode else ["fails", "is shown"]
        self.steps = (self.save_and_load() if mode == "resume" else iter(()))

    def look(self, _dt):
        try:
            self.act()
        except Exception as error:  # the application would only log it
            self.problem = self.problem or repr(error)
        if self.problem:
            self.stop()

    def act(self):
        game, table = self.game, self.game.GameScreen
        if table.game_app is None:
            return
        root = table.game_app.root
        if not self.started:
            self.started = True
            if self.advertisements:
                self.have_advertisement()
            return game.start_new_game(root.new_button)
        self.watch_for_standstill(root)
        if next(self.steps, None):
            pass
        elif self.presses:
            self.press_something(root)
        elif game.is_game_over:
            self.finish_round(root)
        self.play(root, table)

    def have_advertisement(self):
        def show():
            if self.advertisements.pop(0) == "fails":
                raise RuntimeError(AD_FAILURE)

        game = self.game
        self.due = len(self.advertisements) - 1
        game.IS_MOBILE, game.register_reminder_count = True, game.REGISTER_REMINDER_ROUNDS
        game.AdMob = SimpleNamespace(isInterstitialReady=lambda: True, showInterstitial=show)

    def play(self, root, table):
        if not self.game.is_auto_play and not root.auto_play_button.disabled:
            self.game.auto_play_toggle(root.auto_play_button)
        if not table.is_called:
            self.perhaps_call(root)
        seat = table.human_player
        if seat is None or root.assign_button.disabled or root.assign_button.opacity == 0:
            return
        for card in [widget for widget in root.hand_layout.walk() if hasattr(widget, "card")]:
            if len(seat.selected_cards) == 8:
                break
            # Any eight cards but the called ones.
            if card.card[0] != "7" and card not in seat.selected_cards:
                root.toggle_card_selection(card)
        if len(seat.selected_cards) == 8:
            root.confirm_assign(root.assign_button)

    def perhaps_call(self, root):
        for suit, button in enumerate(root.calling_buttons[:4]):
            if not button.disabled and random.random() < 0.05:
                self.game.GameScreen.calling_trump(button, suit_ind=suit)

    def save_and_load(self):
        """Yields as long as there is something to wait for."""
        game, button = self.game, self.game.GameScreen.game_app.root.new_button
        while len(game.trick_history) < 4:
            yield True
        game.save_game_state_local(button)
        saved = game.trick_history
        game.start_new_game(button)
        while not game.GameScreen.is_called:
            yield True
        game.load_game(button)
        while len(game.trick_history) <= len(saved):
            yield True
        if game.trick_history[:len(saved)] != saved:
            self.problem = "the loaded round is another one"

    def press_something(self, root):
        now = time.monotonic()
        if now < self.next_press:
            return
        if running_rounds() > 1:
            self.problem = f"{running_rounds()} rounds run at once"
        self.next_press = now + random.uniform(0.5, 4)
        self.presses -= 1
        name = random.choice(["start_new_game", "load_game", "save_game_state_local"])
        self.presses_done[name] = self.presses_done.get(name, 0) + 1
        getattr(self.game, name)(root.new_button)

    def finish_round(self, root):
        table, tricks = self.game.GameScreen, self.game.trick_history
        cards = [card for trick in tricks for _, play in trick for card in play]
        points = sum(POINTS.get(rank, 0) for rank, _ in cards + table.bottom_cards)
        memory = resource.getrusage(resource.RUSAGE_SELF).ru_maxrss // 1024
        print(f"{len(tricks)} tricks, {len(cards)} cards, {points} points, total {table.total_attack_score}, "
              f"{memory} MB", flush=True)
        if len(cards) != 100 or points != 200:
            self.problem = "cards or points are missing"
        if self.advertisements and len(self.advertisements) != self.due:
            self.problem = "the advertisement was not asked for"
        elif self.advertisements:
            self.have_advertisement()
        self.left -= 1
        if self.left == 0:
            self.stop()
        else:
            self.game.start_new_game(root.new_button)

    def watch_for_standstill(self, root):
        seat = self.game.GameScreen.human_player
        state = (root.message_label.text, len(self.game.trick_history), seat and len(seat.hand))
        waited = time.monotonic() - self.seen_at
        if state != self.seen:
            self.seen, self.seen_at = state, time.monotonic()
        elif waited > 2 and not running_rounds() and not self.game.is_game_over:
            if self.game.trick_history:
                self.problem = "the round was cut off"
            # A host who would play alone, and nobody stood up against it: such a round has no tricks.
            print("ended without play", flush=True)
            self.seen = None
            self.game.start_new_game(root.new_button)
        elif waited > PATIENCE:
            self.problem = f"nothing happens any more: {state}"


def main(rounds, mode):
    with GameServer() as server:
        os.environ["TESSALY_WEB_BASE"] = server.url
        import OrvikCode.tessaly as tessaly
        from kivy.clock import Clock

        errors = Errors()
        logging.getLogger("tessaly").addHandler(errors)
        tessaly.pace = float(os.environ.get("TESSALY_PACE", "0.01"))
        app = tessaly.AmbrelApp()
        player = Player(tessaly, app.stop, rounds, mode)
        if mode:
            tokens = server.accounts.tokens(server.accounts.first)
            tessaly.token_manager.save_tokens(tokens["access_token"], tokens["refresh_token"])
            tessaly.IS_LOGGED_IN = True
        Clock.schedule_interval(player.look, 0.02)
        app.run()
    problems = ([player.problem] if player.problem else []) + errors.lines
    print(player.presses_done or "", *problems, sep="\n", flush=True)
    return 1 if problems or player.left else 0


if __name__ == "__main__":
    os._exit(main(int(sys.argv[1]), sys.argv[2] if len(sys.argv) > 2 else ""))
