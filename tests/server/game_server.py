"""A small game server for the tests: the REST calls and the two websocket channels, on this machine only.

It runs on a thread of its own. What the client sent is in `calls` (path, body) and `messages` (channel, message);
`push(channel, message)` sends an event to every socket of a channel, or to those of one user. `complaints` lists what
no client should have sent; leaving the server with some fails the test.

Each subject has a file beside this one: an object whose `calls()` name the function of each path. It gets the calling
user and the body and answers a body, or (status, body); none means {"ok": True}. They run on the server's thread.
"""
import asyncio
import contextlib
import json
import threading

from aiohttp import WSMsgType, web

from server.accounts import Accounts, access_token  # noqa: F401 (tests take the token from here)
from server.friends import Friends
from server.members import Members
from server.providers import Providers
from server.tables import Tables


class GameServer:
    def __init__(self):
        self.calls = []
        self.messages = []
        self.replies = {}  # path -> body or (status, body), in place of the usual answer; a text is a web page
        self.reply_to_all = None  # the same for every path
        self.delays = {}  # path -> seconds until its answer
        self.complaints = []
        self.accounts = Accounts()
        self.providers = Providers(self.accounts)
        self.members = Members(self)
        self.tables = Tables(self)
        self.friends = Friends(self)
        subjects = (self.accounts, self.providers, self.members, self.friends, self.tables)
        self._answers = {path: answer for subject in subjects for path, answer in subject.calls().items()}
        self.headers = {}  # channel -> headers of its last connection
        self.refusals = {}  # channel -> status that its handshakes get, 503 being an outage
        self.outages = []  # to come: (user, events, seconds, channels)
        self._away = set()  # (user, kind of channel) that can't connect
        self._sockets = {}  # channel -> [(user, socket)]
        self._ready = threading.Event()

    def __enter__(self):
        threading.Thread(target=self._run, daemon=True).start()
        assert self._ready.wait(10)
        return self

    def __exit__(self, error, *_):
        self._loop.call_soon_threadsafe(self._stop.set)
        self._thread_done.wait(5)
        assert error or not self.complaints, "\n".join(self.complaints)

    def push(self, channel, message, user=None):
        self._on_loop(self.send(channel, message, user))

    def close_sockets(self, channel, code=1001, reason="", user=None):
        self._on_loop(self._close(channel, code, reason, user))

    def cut_before(self, user, *events, seconds=0.5, channels=("presence", "gametable")):
        """When the user would next be told one of these, the connections are lost instead, for a while."""
        self.outages.append((user, events, seconds, channels))

    def cut(self, user, seconds, channels=("presence", "gametable")):
        self._on_loop(self._cut(user, seconds, channels))

    def dissolve(self, table):
        self._on_loop(table.dissolve())

    def is_connected(self, channel, user):
        return any(listener is user for listener, _socket in self._sockets.get(channel, []))

    def sent(self, path):
        """The bodies that the client sent to a path."""
        return [body for called, body in self.calls if called == path]

    # Inside the server's thread.

    def _on_loop(self, coroutine):
        asyncio.run_coroutine_threadsafe(coroutine, self._loop).result(5)

    async def send(self, channel, message, user=None):
        for listener, socket in list(self._sockets.get(channel, [])):
            if user in (None, listener) and not socket.closed and not await self._is_lost(channel, message, listener):
                with contextlib.suppress(ConnectionError):  # lost at this moment
                    await socket.send_json(message)

    async def _is_lost(self, channel, message, user):
        event = message["data"].get("event")
        for outage in self.outages:
            if outage[0] is user and event in outage[1] and _kind(channel) in outage[3]:
                self.outages.remove(outage)
                await self._cut(user, *outage[2:])
                return True
        return (user, _kind(channel)) in self._away

    async def _cut(self, user, seconds, channels):
        ways = {(user, kind) for kind in channels}
        self._away |= ways
        self._loop.call_later(seconds, self._away.difference_update, ways)
        for channel, listeners in self._sockets.items():
            for listener, socket in listeners:
                if (listener, _kind(channel)) in ways:
                    socket["transport"].abort()

    async def _close(self, channel, code, reason, user):
        for listener, socket in list(self._sockets.get(channel, [])):
            if user not in (None, listener):
                continue
            self._closing = asyncio.Event()
            await socket.close(code=code, message=reason.encode())
            self._closing.set()

    def _run(self):
        self._thread_done = threading.Event()
        asyncio.run(self._serve())
        self._thread_done.set()

    async def _serve(self):
        self._loop = asyncio.get_running_loop()
        self._stop = asyncio.Event()
        self._closing = asyncio.Event()
        self._closing.set()
        app = web.Application()
        app.router.add_get("/health/", _health)
        app.router.add_get("/version/", _version)
        for path, page in self.providers.pages().items():
            app.router.add_get(path, _leading_on(page))
        app.router.add_get("/media/{name}", self._picture)
        app.router.add_get("/ws/{channel:.*}", self._socket)
        app.router.add_route("*", "/api/{path:.*}", self._call)
        app.router.add_post("/{path:auth/.*}", self._call)
        runner = web.AppRunner(app)
        await runner.setup()
        site = web.TCPSite(runner, "127.0.0.1", 0, shutdown_timeout=0.1)
        await site.start()
        self.url = "http://127.0.0.1:%d" % runner.addresses[0][1]
        self._ready.set()
        await self._stop.wait()
        await runner.cleanup()

    async def _call(self, request):
        path = "/" + request.match_info["path"]
        body = await _body(request)
        self.calls.append((path, body))
        self.headers[path] = dict(request.headers)
        await asyncio.sleep(self.delays.get(path, 0))
        reply = self.replies.get(path, self.reply_to_all)
        if reply is None:
            answer = self._answers.get(path)
            reply = answer and answer(self.accounts.of(request.headers), body) or {"ok": True}
        status, data = reply if isinstance(reply, tuple) else (200, reply)
        if isinstance(data, str):
            return web.Response(text=data, status=status, content_type="text/html")
        return web.json_response(data, status=status)

    async def _picture(self, request):
        return web.Response(body=self.members.pictures[request.match_info["name"]], content_type="image/png")

    async def _socket(self, request):
        channel = request.match_info["channel"].strip("/")
        user = self.accounts.of(request.headers)
        refusal = 503 if (user, _kind(channel)) in self._away else self.refusals.get(channel) or self.tables.refusal(channel, user)
        if refusal:
            return web.Response(status=refusal)
        socket = web.WebSocketResponse()
        await socket.prepare(request)
        socket["transport"] = request.transport
        self.headers[channel] = dict(request.headers)
        listener = (user, socket)
        self._sockets.setdefault(channel, []).append(listener)
        try:
            await self.tables.connected(channel, listener[0])
            async for message in socket:
                if message.type == WSMsgType.TEXT:
                    self.messages.append((channel, json.loads(message.data)))
                    await self.tables.heard(channel, listener[0], json.loads(message.data))
            # The connection ends with this handler, so the close frame must be out first.
            await self._closing.wait()
        finally:
            self._sockets[channel].remove(listener)
        return socket


def _kind(channel):
    return channel.split("/")[0]


async def _body(request):
    """The JSON map; the files (name, type, bytes) of an upload; or the query."""
    if request.content_type == "application/json" and request.can_read_body:
        return await request.json()
    if request.content_type == "multipart/form-data":
        return {field: (file.filename, file.content_type, file.file.read())
                for field, file in (await request.post()).items()}
    return dict(request.query)


async def _health(_):
    return web.json_response({"status": "ok"})


async def _version(_):
    return web.Response(text="1.1")


def _leading_on(page):
    async def answer(request):
        return web.Response(status=302, headers={"Location": page(dict(request.query))})
    return answer
