"""Plays rounds at an online table: real clients in windows of their own, the computer in their seats.

    online.py 3 2             three rounds, two clients and two seats for the server's computer
    online.py 50 4 restless   the same while clients leave, lose their connection, miss turns and follow invitations

Every trick that a client has shown must be the server's, and the score the same everywhere. Set TESSALY_PACE to change
the speed (0.05). What the clients write goes to files in the folder TESSALY_LOGS, if there is one.
"""
import json
import os
import queue
import random
import subprocess
import sys
import tempfile
import threading
import time

sys.path.insert(0, os.path.dirname(os.path.dirname(os.path.abspath(__file__))))
from conftest import live_in  # noqa: E402
from server.game_server import GameServer  # noqa: E402

PATIENCE = 60  # seconds without an answer
CLIENT = os.path.join(os.path.dirname(os.path.abspath(__file__)), "online_client.py")


class Client:
    def __init__(self, server, name, folder, language):
        self.name, self.user = name, server.accounts.add(f"{name}@example.org", "secret", name)
        home = os.path.join(folder, name)
        os.makedirs(os.path.join(home, "kivy"))
        self.log = os.path.join(home, "errors")
        environment = {**os.environ, **live_in(home), "TESSALY_WEB_BASE": server.url, "LANG": language}
        tokens = server.accounts.tokens(self.user)
        with open(self.log, "w") as errors:
            self.process = subprocess.Popen(
                ["xvfb-run", "-a", "-s", "-screen 0 1280x1024x24", sys.executable, CLIENT,
                 tokens["access_token"], tokens["refresh_token"]],
                env=environment, stdin=subprocess.PIPE, stdout=subprocess.PIPE, stderr=errors, text=True)
        self.answers = queue.Queue()
        threading.Thread(target=self.listen, daemon=True).start()

    def listen(self):
        for line in self.process.stdout:
            if line.startswith("{"):
                self.answers.put(json.loads(line))

    def tell(self, *words):
        self.process.stdin.write(" ".join(map(str, words)) + "\n")
        self.process.stdin.flush()

    def ask(self, *words):
        self.tell(*words)
        return self.answers.get(timeout=PATIENCE)

    def quit(self):
        self.tell("quit")
        self.process.wait(PATIENCE)
        with open(self.log) as errors:
            return [f"{self.name}: {line}" for line in errors if "Traceback" in line or "Error" in line]


class Problem(Exception):
    pass


class Evening:
    def __init__(self, server, clients):
        self.server, self.clients = server, clients

    def until(self, condition, what, seconds=PATIENCE):
        end = time.monotonic() + seconds
        while not condition():
            if self.server.complaints:
                raise Problem("\n".join(self.server.complaints))
            if time.monotonic() > end:
                raise Problem(f"did not happen: {what}")
            time.sleep(0.02)

    def gather(self, host, guests):
        # Who was often cut off tries again less and less often.
        self.until(lambda: all(self.server.is_connected("presence", client.user) for client in (host, *guests)),
                   "everybody can be invited", 2 * PATIENCE)
        host.tell("host", *(guest.user.id for guest in guests))
        self.until(lambda: self.server.tables.table_of(host.user), "a table")
        table = self.server.tables.table_of(host.user)
        self.until(lambda: table.people() == len(guests) + 1, "everybody sits down")
        self.until(lambda: all(table.is_here(seat) for seat in range(table.people())), "everybody is connected")
        return table

    def play_round(self, table):
        """Plays until a round has had tricks, and compares what everybody saw."""
        for client in self.clients:
            client.ask("forget")
        host = next(client for client in self.clients if client.user is table.host)
        played = len(table.rounds)
        while len(table.rounds) == played:
            host.tell("start")
            self.until(lambda: table.round, "a start")
            self.until(lambda: not table.round, "the end of a round", 10 * PATIENCE)
        for client in self.clients:
            self.compare(client, table.rounds[-1])

    def compare(self, client, played):
        def sort(trick):
            return sorted([player, sorted(map(list, cards))] for player, cards in trick)

        end = time.monotonic() + 30
        while True:
            seen = client.ask("report")
            expected = [sort(((seat - seen["seat"]) % 4, cards) for seat, cards in trick) for trick in played.tricks]
            shown = list(map(sort, seen["tricks"]))
            if (shown, seen["total"]) == (expected, str(played.total)):
                break
            if time.monotonic() > end:
                missing = [trick for trick in expected if trick not in shown]
                raise Problem(f"{client.name} saw {len(shown)} tricks and {seen['total']} points, not {missing} "
                              f"and {played.total}")
            time.sleep(0.2)
        cards = [card for trick in seen["tricks"] for _, play in trick for card in play]
        print(f"{client.name}: {len(cards)} cards, {seen['total']} points, {seen['status']!r}", flush=True)
        if seen["problems"]:
            raise Problem(f"{client.name}: {seen['problems']}")


    def be_restless(self, rounds):
        """Until so many rounds have been played to their ends, whoever sat there by then."""
        tables = self.server.tables
        tables.patience = 0.05
        started, played, since = {}, 0, time.monotonic()
        while played < rounds:
            time.sleep(random.uniform(0.1, 0.6))
            self.until(lambda: True, "")
            now = sum(len(table.rounds) for table in tables.all.values())
            if now > played:
                print(f"{now} rounds, {len(tables.all)} tables", flush=True)
                played, since = now, time.monotonic()
            elif time.monotonic() > since + 3 * PATIENCE:
                raise Problem("nothing is played any more")
            client = random.choice(self.clients)
            table = tables.table_of(client.user)
            if table is None:
                client.tell("host", *(other.user.id for other in self.clients if other is not client))
                time.sleep(1)
            elif table.host is client.user and not table.round:
                if time.monotonic() > started.get(table, 0) + 15:
                    started[table] = time.monotonic()
                    client.tell("start")
            else:
                random.choice([self.drop, self.drop, self.doze, self.doze, self.leave] + 5 * [lambda _: None])(client)

    def drop(self, client):
        table = self.server.tables.table_of(client.user)
        for channel in random.choice([[table.channel], ["presence"], [table.channel, "presence"]]):
            self.server.close_sockets(channel, user=client.user)

    @staticmethod
    def doze(client):
        client.tell("sleep", random.uniform(1, 8))

    @staticmethod
    def leave(client):
        client.tell("leave")

    def go_home(self):
        end = time.monotonic() + PATIENCE
        while True:  # somebody may be following an invitation just now
            seen = {client.name: client.ask("report") for client in self.clients}
            if not self.server.tables.open and all(one["screen"] == "single_player" for one in seen.values()):
                break
            if time.monotonic() > end:
                raise Problem(f"somebody cannot leave: {seen}")
            for client in self.clients:
                if self.server.tables.table_of(client.user):
                    client.tell("leave")
            time.sleep(1)
        if any(one["problems"] for one in seen.values()):
            raise Problem(str(seen))


def main(rounds, people, mode=""):
    with tempfile.TemporaryDirectory(prefix="online-") as folder, GameServer() as server:
        folder = os.environ.get("TESSALY_LOGS", folder)
        pace = float(os.environ.setdefault("TESSALY_PACE", "0.05"))
        server.tables.pace = pace
        names = ("Ann", "Bo", "Cy", "Di")[:people]
        clients = [Client(server, name, folder, language)
                   for name, language in zip(names, ("en_US.UTF-8", "zh_CN.UTF-8") * 2)]
        evening = Evening(server, clients)
        problems = []
        try:
            for client in clients:
                client.answers.get(timeout=PATIENCE)
            table = evening.gather(clients[0], clients[1:])
            if mode == "restless":
                evening.be_restless(rounds)
                evening.go_home()
                server.tables.patience, rounds = 1, 1
                table = evening.gather(clients[0], clients[1:])
            for _ in range(rounds):
                evening.play_round(table)
        except (Problem, queue.Empty) as problem:
            problems.append(repr(problem))
            for client in clients:
                client.tell("picture", os.path.join(folder, client.name + ".png"))
                problems.append(str({**client.ask("report"), "tricks": "..."}))
        for client in clients:
            problems += client.quit()
        problems += server.complaints
        print(*problems, sep="\n", flush=True)
        server.complaints.clear()
    return 1 if problems else 0


if __name__ == "__main__":
    sys.exit(main(int(sys.argv[1]), int(sys.argv[2]), *sys.argv[3:]))
