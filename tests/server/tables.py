"""The tables of the test server: who sits there, what they send, and what they are told.

`complaints` of the server lists every message that a well-behaved client would not have sent. `pace` shortens the
rests of the game, `patience` the time that people have to answer; 1 is the game as people play it.
"""
import asyncio
import functools
import inspect
import itertools
import time
import traceback

from server.round import Round

# What a client sends over a table's socket, with its fields.
MESSAGES = {
    "game.start": set(),
    "game.stop": set(),
    "card.call": {"suit", "seat_no"},
    "anti_call": {"suit"},
    "card.bottom": {"is_baguo", "bottom_cards", "calling_card_counts"},
    "card.play": {"cards"},
}

MOMENT = 1  # seconds that a message may have been on its way


def title_level(user):
    return user.profile.get("title_level", 0)


class Question:
    def __init__(self, answer, event, fields):
        self.answer, self.event, self.fields = answer, event, fields
        self.reply = asyncio.get_running_loop().create_future()

    def settle(self, reply):
        if not self.reply.done():
            self.reply.set_result(reply)


class Table:
    def __init__(self, tables, table_id, host, invited):
        self.tables, self.server = tables, tables.server
        self.id, self.channel = table_id, f"gametable/{table_id}"
        self.host, self.invited = host, invited
        self.seats = [host, None, None, None]
        self.requests = {}  # id -> who asks to join
        self.waiting = []  # who joins when the round is over
        self.muted = set()
        self.left = set()
        self.round = self.task = None
        self.rounds = []  # those played to their end
        self.questions = {}  # seat -> question
        self.unanswered = []  # what the computer had to decide for people
        self.too_late = {}  # (seat, answer) that may still be on its way -> since when
        self.connected_once = set()

    # People.

    def people(self):
        return sum(user is not None for user in self.seats)

    def name_of(self, seat):
        user = self.seats[seat]
        return user.profile["nickname"] if user else f"Player_{seat}"

    def is_here(self, seat):
        user = self.seats[seat]
        channels = ("presence", self.channel)
        return user is not None and all(self.server.is_connected(channel, user) for channel in channels)

    def is_complete(self):
        return all(self.is_here(seat) for seat, user in enumerate(self.seats) if user)

    def seat_records(self):
        def record(user):
            if user is None:
                return dict.fromkeys(("user_id", "nickname", "avatar", "title_level"))
            return {"user_id": user.id, "nickname": user.profile["nickname"], "avatar": user.profile["avatar"],
                    "title_level": title_level(user)}
        return {str(seat): record(user) for seat, user in enumerate(self.seats)}

    def sit_down(self, user):
        seat = self.seats.index(None)
        self.seats[seat] = user
        self.left.discard(user)
        record = self.seat_records()[str(seat)]
        del record["user_id"]
        self.tables.later(self.tell_seats(action="joined", seat_no=seat, **record))
        return seat

    def leave(self, user):
        seat = self.seats.index(user)
        self.seats[seat] = None
        self.left.add(user)
        if seat in self.questions:
            self.questions[seat].settle(None)
        if not self.people():
            return self.end()
        host = {}
        if user is self.host:
            self.host = next(filter(None, self.seats))
            host = {"new_host_seat_no": self.seats.index(self.host)}
        self.tables.later(
            self.tell_seats(action="left", seat_no=seat, nickname=user.profile["nickname"], **host))

    async def tell_seats(self, **change):
        await self.send("table_seat_update", **change)
        await self.send("table_state", seats=self.seat_records())

    async def dissolve(self):
        self.end()
        await self.send("table_dissolved")

    def end(self):
        self.tables.open.pop(self.id, None)
        if self.task:
            self.task.cancel()

    # What the round asks of the table.

    async def send(self, kind, user=None, **data):
        await self.server.send(self.channel, {"type": kind, "data": data}, user)

    async def tell(self, event, **fields):
        await self.send("notify", event=event, **fields)

    async def tell_seat(self, seat, event, **fields):
        if self.seats[seat]:
            await self.tables.tell_user(self.seats[seat], event, **fields)

    async def rest(self, seconds):
        """An outage lasts as long as it does, so no more of the game goes by than at people's own pace."""
        end = time.monotonic() + seconds * self.tables.pace
        slow_end = time.monotonic() + seconds
        while time.monotonic() < (end if self.is_complete() else slow_end):
            await asyncio.sleep(min(0.02, max(end - time.monotonic(), 0.001)))

    async def ask(self, seat, answer, event, seconds=60, **fields):
        """The answer of who sits there, maybe of somebody who is away for a while; none when the computer decides."""
        if self.seats[seat] is None:
            return None
        question = self.questions[seat] = Question(answer, event, fields)
        self.too_late.pop((seat, answer), None)
        await self.tell_seat(seat, event, **fields)
        try:
            return await asyncio.wait_for(question.reply, seconds * self.tables.patience)
        except asyncio.TimeoutError:
            self.too_late[seat, answer] = time.monotonic()
            self.unanswered.append((self.name_of(seat), event, fields))
            return None
        finally:
            del self.questions[seat]

    def complain(self, what):
        self.server.complaints.append(f"table {self.id}: {what}")

    # Rounds.

    async def play_round(self):
        try:
            ending = await self.round.play()
            if ending:
                await self.tell("round.ended", **ending)
            else:
                self.rounds.append(self.round)
        except Exception:
            self.complain(traceback.format_exc())
            await self.tell("game.crashed")
        self.round = None
        waiting, self.waiting = self.waiting, []
        for user in waiting:
            await self.tables.tell_user(user, "table.join_request_ready", table_id=self.id)

    # What people send.

    async def connected(self, user):
        """Somebody's socket has opened, maybe not for the first time. What was missed is not repeated."""
        self.connected_once.add(user)
        await self.send("table_state", user, seats=self.seat_records())
        if self.round:
            await self.send("game_state", user, state="started")

    async def ask_again(self, user):
        question = user in self.seats and self.questions.get(self.seats.index(user))
        if question:
            await self.tables.tell_user(user, question.event, **question.fields)

    async def heard(self, user, kind, data):
        if MESSAGES.get(kind) != set(data):
            return self.complain(f"{kind} with {data}")
        if self.id not in self.tables.open or user in self.left:
            return  # on its way when that happened
        if user not in self.seats:
            return self.complain(f"{kind} of {user.email}, who does not sit here")
        seat = self.seats.index(user)
        question = self.questions.get(seat)
        if question and question.answer == kind:
            question.settle(data)
        elif kind == "game.start" and user is self.host and not self.round:
            await self.start()
        elif kind == "card.call" and self.round and not self.round.tricks:
            await self.called(seat, data)
        elif time.monotonic() < self.too_late.pop((seat, kind), 0) + MOMENT:
            pass
        elif kind == "anti_call" and self.round and self.round.was_offered(seat, data["suit"]):
            pass  # the buttons stay lit for a while, also after an answer
        else:
            self.complain(f"seat {seat} sent {kind} unasked: {data}")

    async def start(self):
        if not all(user in self.connected_once for user in self.seats if user):
            return await self.tell("table.not_ready")
        self.round = Round(self)
        self.task = asyncio.ensure_future(self.play_round())

    async def called(self, seat, data):
        if data["seat_no"] != seat or not self.round.players[seat].hand.count(("7", data["suit"])):
            return self.complain(f"seat {seat} called {data}")
        await self.round.call(seat, data["suit"])


class Tables:
    """The calls about tables. Their fields are the parameters here; others, or too few, are a complaint."""

    def __init__(self, server):
        self.server = server
        self.pace = self.patience = 1
        self.ids = itertools.count(1)
        self.telling = set()
        self.open = {}  # id -> table
        self.all = {}  # those that were dissolved or left, too

    def calls(self):
        operations = {"create": self._create, "join": self._join, "leave": self._leave, "decline": self._decline,
                      "request-join": self._request_join, "respond-join": self._respond_join,
                      "players": self._players, "mute": self._mute, "message": self._message}
        return {f"/tables/{name}/": functools.partial(self._checked, call) for name, call in operations.items()}

    def _checked(self, operation, user, body):
        try:
            inspect.signature(operation).bind(user, **body)
        except TypeError as error:
            self.server.complaints.append(f"{operation.__name__}: {error}")
            return 400, {"error": "Wrong fields."}
        if "table_id" in body:
            body = {**body, "table_id": str(body["table_id"])}
            if body["table_id"] not in self.open:
                return 404, {"error": "There is no such table."}
        return operation(user, **body)

    def available(self):
        """The tables with free seats, as the friends panel lists them."""
        return {table.id: {"table_status": "started" if table.round else "waiting", "host_id": table.host.id,
                           "host_nickname": table.host.profile["nickname"], "host_email": table.host.email,
                           "host_title_level": title_level(table.host) + 1}
                for table in self.open.values() if None in table.seats}

    def table_of(self, user):
        return next((table for table in self.open.values() if user in table.seats), None)

    async def tell_user(self, user, event, **fields):
        await self.server.send("presence", {"type": "notify", "data": {"event": event, **fields}}, user)

    # Sockets.

    def refusal(self, channel, user):
        """The status for who has no business at this table."""
        for table in self._tables_of(channel) if channel != "presence" else []:
            if table.id not in self.open:
                return 404
            if user not in table.seats:
                return 403

    async def connected(self, channel, user):
        for table in self._tables_of(channel):
            if user in table.seats:
                if channel != "presence":
                    await table.connected(user)
                await table.ask_again(user)

    async def heard(self, channel, user, message):
        for table in self._tables_of(channel):
            await table.heard(user, message.get("type"), message.get("data") or {})

    def _tables_of(self, channel):
        if channel == "presence":
            return list(self.open.values())
        return [table for table in self.all.values() if table.channel == channel]

    # Calls.

    def _create(self, user, together_list):
        table_id = str(next(self.ids))
        invited = {self.server.accounts.users[int(friend)] for friend in together_list or {}}
        table = self.open[table_id] = self.all[table_id] = Table(self, table_id, user, invited)
        for friend in invited:
            self.later(self.tell_user(friend, "table.invite", table_id=table_id, host_id=user.id,
                                       host_name=user.profile["nickname"]))
        return {"ok": True, "table_id": table.id, "seat_no": 0}

    def _join(self, user, table_id):
        table = self.open[table_id]
        if user in table.seats:
            return {"ok": True, "seat_no": table.seats.index(user)}
        if user not in table.invited:
            return 403, {"error": "You are not invited."}
        if table.round or None not in table.seats:
            return 409, {"error": "There is no free seat."}
        return {"ok": True, "seat_no": table.sit_down(user)}

    def _leave(self, user, table_id):
        table = self.open[table_id]
        if user in table.seats:
            table.leave(user)

    def _decline(self, user, table_id, host_id, user_nickname):
        self.later(self.tell_user(self.server.accounts.users[host_id], "invite.declined", user_nickname=user_nickname))

    def _request_join(self, user, table_id, nickname):
        table = self.open[table_id]
        if user in table.invited:
            return {"ok": True, "source": "invitation", "status": self._admit(table, user)}
        request_id = next(self.ids)
        table.requests[request_id] = user
        self.later(self.tell_user(table.host, "table.join_request", request_id=request_id, requester_nickname=nickname))

    def _respond_join(self, user, request_id, decision):
        table = self.table_of(user)
        if not table or table.host is not user or request_id not in table.requests:
            return 404, {"error": "There is no such request."}
        requester = table.requests.pop(request_id)
        fields = {"decision": decision, "host_nickname": user.profile["nickname"]}
        if decision == "approve":
            table.invited.add(requester)
            fields.update(table_id=table.id, status=self._admit(table, requester))
        self.later(self.tell_user(requester, "table.join_request_result", **fields))

    @staticmethod
    def _admit(table, user):
        if not table.round:
            return "approved"
        table.waiting.append(user)
        return "waiting"

    def _players(self, user, table_id):
        others = [other for other in self.open[table_id].seats if other not in (None, user)]
        return {"ok": True, "players": {other.profile["nickname"]: other.id for other in others}}

    def _mute(self, user, table_id, muted_id, muted_name):
        table = self.open[table_id]
        if user is not table.host:
            return 403, {"error": "Only the host may do that."}
        table.muted.add(muted_id)
        self.later(table.tell("table.mute_message", muted_name=muted_name))

    def _message(self, user, table_id, sender_nickname, message):
        table = self.open[table_id]
        if user.id in table.muted:
            return 403, {"error": "You are muted."}
        self.later(table.tell("table.chat_message", sender_name=sender_nickname, message=message))

    def later(self, coroutine):
        """Tells something when the call is answered."""
        task = asyncio.ensure_future(coroutine)
        self.telling.add(task)
        task.add_done_callback(self._told)

    def _told(self, task):
        self.telling.discard(task)
        if not task.cancelled() and task.exception():
            self.server.complaints.append(repr(task.exception()))
