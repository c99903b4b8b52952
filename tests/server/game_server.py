"""A small game server for the tests: the REST calls and the two websocket channels, on this machine only.

It runs on a thread of its own. What the client sent is in `calls` (path, body) and `messages` (channel, message);
`push(channel, message)` sends an event to every socket of a channel.
"""
import asyncio
import base64
import json
import threading
import time

from aiohttp import WSMsgType, web


def access_token(seconds=3600):
    """A token as the client reads it: only its expiry counts here."""
    def part(data):
        return base64.urlsafe_b64encode(json.dumps(data).encode()).rstrip(b"=").decode()
    return f"{part({'alg': 'none', 'typ': 'JWT'})}.{part({'exp': int(time.time()) + seconds})}.x"


class GameServer:
    def __init__(self):
        self.calls = []
        self.messages = []
        self.replies = {}  # path -> body or (status, body), in place of the usual answer
        self.profile = {"nickname": "Ling", "language": "en", "avatar": "avatar_3.zip", "email": "ling@example.org"}
        self.game_state = None
        self.headers = {}  # channel -> headers of its last connection
        self._sockets = {}
        self._ready = threading.Event()

    def __enter__(self):
        threading.Thread(target=self._run, daemon=True).start()
        assert self._ready.wait(10)
        return self

    def __exit__(self, *_):
        self._loop.call_soon_threadsafe(self._stop.set)
        self._thread_done.wait(5)

    def push(self, channel, message):
        self._on_loop(self._push(channel, message))

    def close_sockets(self, channel, code=1001, reason=""):
        self._on_loop(self._close(channel, code, reason))

    def sent(self, path):
        """The bodies that the client sent to a path."""
        return [body for called, body in self.calls if called == path]

    # Inside the server's thread.

    def _on_loop(self, coroutine):
        asyncio.run_coroutine_threadsafe(coroutine, self._loop).result(5)

    async def _push(self, channel, message):
        for socket in list(self._sockets.get(channel, [])):
            await socket.send_json(message)

    async def _close(self, channel, code, reason):
        for socket in list(self._sockets.get(channel, [])):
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
        app.router.add_get("/ws/{channel:.*}", self._socket)
        app.router.add_route("*", "/api/{path:.*}", self._call)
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
        body = await request.json() if request.content_type == "application/json" and request.can_read_body else {}
        self.calls.append((path, body))
        self.headers[path] = dict(request.headers)
        reply = self.replies.get(path)
        if reply is None:
            reply = self._usual(path, request.method, body)
        status, data = reply if isinstance(reply, tuple) else (200, reply)
        return web.json_response(data, status=status)

    def _usual(self, path, method, body):
        tokens = {"access_token": access_token(), "refresh_token": "refresh", "message": "Welcome."}
        if path in ("/auth/login/", "/auth/code/verify/", "/auth/google/", "/auth/apple/"):
            return tokens
        if path == "/token/refresh/":
            return {"access": access_token(), "refresh": "refresh"}
        if path == "/session/activate/":
            return {"ok": True, "session_id": "session-1"}
        if path == "/profile/":
            return self.profile
        if path == "/profile/settings/":
            self.profile.update(body)
        if path == "/profile/progress/" and body.get("progress"):
            self.profile.update(body["progress"])
        if path == "/game/state/":
            if method == "GET":
                return self.game_state if self.game_state else (404, {"error": "No saved game."})
            self.game_state = {**(self.game_state or {}), **{
                "game_state_" + name.removeprefix("game_state_").replace("total_score", "total_scores"): value
                for name, value in body.items()}}
        return {"ok": True}

    async def _socket(self, request):
        channel = request.match_info["channel"].strip("/")
        socket = web.WebSocketResponse()
        await socket.prepare(request)
        self.headers[channel] = dict(request.headers)
        self._sockets.setdefault(channel, []).append(socket)
        try:
            async for message in socket:
                if message.type == WSMsgType.TEXT:
                    self.messages.append((channel, json.loads(message.data)))
            # The connection ends with this handler, so the close frame must be out first.
            await self._closing.wait()
        finally:
            self._sockets[channel].remove(socket)
        return socket


async def _health(_):
    return web.json_response({"status": "ok"})


async def _version(_):
    return web.Response(text="1.1")
