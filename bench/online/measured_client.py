"""An online player that counts frames. See round.py."""
import json
import os
import sys

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [os.path.join(HERE, "..", "..", "tests"), os.path.join(HERE, "..")]
from kivy.clock import Clock  # noqa: E402
from ui_thread import watch_callbacks  # noqa: E402

every_frame = Clock.schedule_interval
held = watch_callbacks(Clock)

from kivy.core.window import Window  # noqa: E402
from play.client import main  # noqa: E402
from play.online_client import OnlinePlayer, game  # noqa: E402


class MeasuredPlayer(OnlinePlayer):
    def __init__(self, tessaly):
        super().__init__(tessaly)
        self.frame = 0
        self.arrived = {}  # player -> the frame that ran when the play arrived
        self.frames = []
        every_frame(self.count, 0)
        Window.bind(on_flip=self.shown)
        handle = game.on_table_ws_event

        def on_event(event):
            if event.data.get("event") == "card.played":
                self.arrived[game.seat_no_to_player_no(event.data["player"])] = self.frame
            handle(event)
        game.on_table_ws_event = on_event

    def count(self, _dt):
        self.frame += 1

    def shown(self, _window):
        for player in [player for player in self.arrived if self.watch and player in self.watch.trick]:
            self.frames.append(self.frame - self.arrived.pop(player))

    def forget(self):
        super().forget()
        held.clear()  # a round begins

    def measured(self):
        orders = ("look", "obey")  # the player's thoughts, not the game's
        return self.frames, {name: times for name, times in held.items() if name not in orders}


if __name__ == "__main__":
    main(json.loads(sys.argv[1]), MeasuredPlayer)
    os._exit(0)
