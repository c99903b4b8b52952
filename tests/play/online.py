"""Plays rounds at an online table: real clients in windows of their own, the computer in their seats.

    online.py 3 2             three rounds, two clients and two seats for the server's computer
    online.py 50 4 restless   the same while clients leave, lose their connection or their table, miss turns and
                              follow invitations
    online.py 20 2 outages    the same while one after the other is cut off for some seconds

Every trick that a client has shown must be the server's, and the score the same everywhere; after outages every
question must have been answered, and each round be in the records once. Set TESSALY_PACE to change
the speed (0.05), and TESSALY_LOGS to a folder that keeps what the clients write.
"""
import contextlib
import math
import os
import random
import signal
import sys
import tempfile
import threading
import time

sys.path.insert(0, os.path.dirname(os.path.dirname(os.path.abspath(__file__))))
from play.client import Client  # noqa: E402
from server.game_server import GameServer  # noqa: E402

PATIENCE = 60  # seconds without a change
COMPUTERS_HASTE = "No generated legal follow plays"  # of the one who taps; its play is legal all the same
OUTAGES = ("presence", "gametable"), ("presence",), ("gametable",)


class Problem(Exception):
    pass


class Player(Client):
    script = os.path.join(os.path.dirname(os.path.abspath(__file__)), "online_client.py")

    def __init__(self, server, name, folder, language):
        self.user = server.accounts.add(f"{name}@example.org", "secret", name)
        self.home = os.path.join(folder, name)
        super().__init__(server, self.user, language, self.home)

    @contextlib.contextmanager
    def away(self):
        """In another application, as a phone does it: nothing of this one runs."""
        self.ask("tell_app", "on_pause")
        self.process.send_signal(signal.SIGSTOP)
        yield
        self.process.send_signal(signal.SIGCONT)
        self.ask("tell_app", "on_resume")

    def errors(self):
        with open(os.path.join(self.home, "data", "Tessaly", "tessaly.log")) as log:
            return [f"{self.name}: {line.strip()}" for line in log
                    if (" ERROR " in line or "Traceback" in line) and COMPUTERS_HASTE not in line]


class Evening:
    def __init__(self, server, players):
        self.server, self.players = server, players
        self.next_outage = math.inf

    def until(self, condition, what, seconds=PATIENCE):
        end = time.monotonic() + seconds
        while not condition():
            self.watch()
            if time.monotonic() > end:
                raise Problem(f"did not happen: {what}")
            time.sleep(0.02)

    def watch(self):
        if self.server.complaints:
            raise Problem("the server complains")
        if time.monotonic() > self.next_outage:
            player, seconds, channels = random.choice(self.players), random.uniform(1, 3), random.choice(OUTAGES)
            print(f"{player.name}: {seconds:.1f} seconds without {' and '.join(channels)}", flush=True)
            self.server.cut(player.user, seconds, channels)
            self.next_outage = time.monotonic() + random.uniform(10, 20)

    def gather(self, host, *guests):
        # Who was often cut off tries again less and less often.
        self.until(lambda: all(self.server.is_connected("presence", player.user) for player in (host, *guests)),
                   "everybody can be invited", 2 * PATIENCE)
        host.ask("host", *(guest.user.id for guest in guests))
        table = self.server.tables.table_of(host.user)
        self.until(lambda: table.people() == len(guests) + 1, "everybody sits down")
        self.until(lambda: all(table.is_here(seat) for seat in range(table.people())), "everybody is connected")
        return table

    def play_round(self, table):
        """Plays until a round has had tricks, and compares what everybody saw."""
        for player in self.players:
            player.ask("forget")
        self.finish_round(table)
        for player in self.players:
            self.compare(player, table.seats.index(player.user), table.rounds[-1])

    def finish_round(self, table):
        host = next(player for player in self.players if player.user is table.host)
        played = len(table.rounds)
        while len(table.rounds) == played:
            # A button hears no second press for two seconds.
            self.until(lambda: table.round or host.ask("press", "start_button") and table.round, "a start")
            self.until(lambda: not table.round, "the end of a round", 10 * PATIENCE)

    def compare(self, player, own_seat, played):
        def tricks_of(tricks, seat):
            return [sorted([(number - seat) % 4, sorted(map(list, cards))] for number, cards in trick)
                    for trick in tricks]

        def seen():
            report = player.ask("report")
            return tricks_of(report["tricks"], 0), report["total"]

        expected = (tricks_of(played.tricks, own_seat), str(played.total))
        self.until(lambda: seen() == expected, f"{player.name} sees {expected}")
        cards = sum(len(play) for trick in expected[0] for _, play in trick)
        print(f"{player.name}: {cards} cards, {played.total} points", flush=True)

    def play_through_outages(self, table, rounds):
        self.next_outage = time.monotonic()
        for played in range(1, rounds + 1):
            self.finish_round(table)
            for player in self.players:
                self.until(lambda: player.ask("report")["rounds"] == played, f"{player.name} has {played} rounds")
            if table.unanswered:
                raise Problem(f"unanswered: {table.unanswered}")
            print(f"{played} rounds", flush=True)

    # An evening on which nobody sits still.

    def be_restless(self, rounds):
        """Until so many rounds have been played to their ends, whoever sat there by then."""
        tables = self.server.tables
        played, since = 0, time.monotonic()
        while played < rounds:
            time.sleep(random.uniform(0.1, 0.6))
            self.watch()
            now = sum(len(table.rounds) for table in tables.all.values())
            if now > played:
                print(f"{now} rounds, {len(tables.all)} tables", flush=True)
                played, since = now, time.monotonic()
            elif time.monotonic() > since + 3 * PATIENCE:
                raise Problem("nothing is played any more")
            player = random.choice(self.players)
            table = tables.table_of(player.user)
            if table is None:
                player.ask("host", *(other.user.id for other in self.players if other is not player))
                time.sleep(1)
            elif table.host is player.user and not table.round:
                player.ask("press", "start_button")
            else:
                whims = {self.drop: 4, self.doze: 4, self.leave: 2, self.dissolve: 1, self.sit_still: 10}
                random.choices(list(whims), whims.values())[0](player)

    def drop(self, player):
        table = self.server.tables.table_of(player.user)
        channels = random.choice([[table.channel], ["presence"], [table.channel, "presence"]])
        if random.random() < 0.3:  # nobody comes back for a while
            self.server.refusals.update(dict.fromkeys(channels, 503))
            threading.Timer(random.uniform(1, 10), self.server.refusals.clear).start()
        for channel in channels:
            self.server.close_sockets(channel, user=player.user)

    @staticmethod
    def doze(player):
        player.ask("doze", random.uniform(1, 8))

    @staticmethod
    def leave(player):
        player.ask("press", "leave_button")

    def dissolve(self, player):
        self.server.dissolve(self.server.tables.table_of(player.user))

    def sit_still(self, player):
        pass

    def go_home(self):
        def is_home(player):
            player.ask("press", "leave_button")
            return player.ask("report")["screen"] == "single_player"

        # Somebody may be following an invitation just now.
        self.until(lambda: all([is_home(player) for player in self.players]) and not self.server.tables.open,
                   "everybody leaves")


def play(server, players, rounds, mode):
    evening = Evening(server, players)
    if mode == "restless":
        evening.gather(*players)
        server.tables.patience = 0.1
        evening.be_restless(rounds)
        evening.go_home()
        server.tables.patience, rounds = 1, 1
    table = evening.gather(*players)
    if mode == "outages":
        server.tables.patience = server.tables.pace
        return evening.play_through_outages(table, rounds)
    for _ in range(rounds):
        evening.play_round(table)


def main(rounds, people, mode=""):
    problems = []
    with tempfile.TemporaryDirectory(prefix="online-") as folder, GameServer() as server:
        folder = os.environ.get("TESSALY_LOGS", folder)
        # A player who is cut off has as little time to choose as the pace leaves.
        server.tables.pace = float(os.environ.setdefault("TESSALY_PACE", "0.3" if mode == "outages" else "0.05"))
        players = [Player(server, name, folder, language)
                   for name, language in list(zip(("Ann", "Bo", "Cy", "Di"), ("ENG", "CHN") * 2))[:people]]
        with contextlib.ExitStack() as windows:
            for player in players:
                windows.enter_context(player)
            try:
                play(server, players, rounds, mode)
            except Problem as problem:
                problems.append(str(problem))
                for player in players:
                    player.ask("picture", os.path.join(folder, player.name + ".png"))
                    problems.append(f"{player.name}: {player.ask('texts')} {player.ask('report')}")
        problems += server.complaints + [line for player in players for line in player.errors()]
        server.complaints.clear()
    print(*problems, sep="\n", flush=True)
    return 1 if problems else 0


if __name__ == "__main__":
    sys.exit(main(int(sys.argv[1]), int(sys.argv[2]), *sys.argv[3:]))
