import base64
import json
import os
import random
import signal
import subprocess
import sys
import time
from http.server import BaseHTTPRequestHandler, HTTPServer
from threading import Barrier, Thread

import pytest

from OrvikCode.services.keyward import Keyward

pytestmark = pytest.mark.usefixtures("home")


def token(seconds, **claims):
    part = lambda data: base64.urlsafe_b64encode(json.dumps(data).encode()).decode().rstrip("=")  # noqa: E731
    return f"{part({'alg': 'HS256', 'typ': 'JWT'})}.{part({'exp': int(time.time()) + seconds, **claims})}.c2ln"


@pytest.fixture
def server():
    """Answers a refresh with `reply`: a status and a body. `meanwhile` runs before the answer."""

    class Handler(BaseHTTPRequestHandler):
        def do_POST(self):
            body = self.rfile.read(int(self.headers["Content-Length"]))
            http.requests.append((self.path, json.loads(body)))
            http.meanwhile()
            status, answer = http.reply
            self.send_response(status)
            self.end_headers()
            self.wfile.write(answer.encode())

        def log_message(self, *_):
            pass

    http = HTTPServer(("127.0.0.1", 0), Handler)
    http.requests, http.meanwhile = [], lambda: None
    http.url = f"http://127.0.0.1:{http.server_port}/api"
    Thread(target=http.serve_forever, args=(0.02,), daemon=True).start()
    yield http
    http.shutdown()
    http.server_close()


def signed_in(server, seconds=-5):
    manager = Keyward(server.url)
    manager.save_tokens(token(seconds), "opaque-refresh")
    return manager


def test_tokens_survive_and_are_private(home, log):
    assert Keyward("").refresh_token is None and log == []
    assert not (home / ".secure_tokens.key").exists()
    Keyward("").save_tokens("access-token", None)
    again = Keyward("")
    assert (again.access_token, again.refresh_token) == ("access-token", "")
    for name in (".secure_tokens.key", ".secure_tokens.dat"):
        assert (home / name).stat().st_mode & 0o777 == 0o600
        assert b"access-token" not in (home / name).read_bytes()
    again.clear_tokens()
    again.clear_tokens()
    assert sorted(file.name for file in home.glob(".secure*")) == [".secure_tokens.key"]


def test_a_lost_key_signs_out_and_an_invalid_one_is_kept(home, log):
    Keyward("").save_tokens("a", "r")
    (home / ".secure_tokens.key").unlink()
    assert Keyward("").access_token is None
    assert log[0][1].startswith("Failed to load desktop tokens: ")

    (home / ".secure_tokens.key").write_bytes(b"")
    with pytest.raises(ValueError):
        Keyward("").save_tokens("a", "r")
    (home / ".tessaly_device_encryption.key").write_bytes(b"")
    with pytest.raises(ValueError):
        Keyward("").get_device_encryption_key()
    assert (home / ".tessaly_device_encryption.key").read_bytes() == b""


def test_all_who_come_first_get_one_key():
    manager, keys, start = Keyward(""), [], Barrier(8)

    def ask():
        start.wait()
        keys.append((manager.get_device_encryption_key(), manager._get_or_create_key()))

    threads = [Thread(target=ask) for _ in range(8)]
    for thread in threads:
        thread.start()
    for thread in threads:
        thread.join()
    assert len(keys) == 8 and len(set(keys)) == 1


@pytest.mark.parametrize("seconds, asks", [(100, False), (30, True), (-30, True)])
def test_a_token_is_renewed_before_it_ends(seconds, asks, server):
    server.reply = 200, json.dumps({"access": token(600), "refresh": "ignored"})
    manager = signed_in(server, seconds)
    assert manager.refresh_if_needed() is True
    assert server.requests == ([("/api/token/refresh/", {"refresh": "opaque-refresh"})] if asks else [])
    stored = Keyward("")
    assert stored.refresh_token == "opaque-refresh" and not stored.is_expired()


@pytest.mark.parametrize("seconds", [30, -30])
def test_a_sign_in_outlasts_an_outage(seconds, server):
    manager = signed_in(server, seconds)
    manager.is_server_reached = lambda: False
    assert manager.refresh_if_needed() is (seconds > 0)
    assert Keyward("").refresh_token == "opaque-refresh" and server.requests == []


@pytest.mark.parametrize("status, answer, entry", [
    (401, '{"code": "token_not_valid"}', 'Token refresh failed: 401 {"code": "token_not_valid"}'),
    (201, '{"access": "new-one", "refresh": "n\\"2"}',
     'Token refresh failed: 201 {"access": "***", "refresh": "***"}'),
    (500, "bad: opaque-refresh eyJhbGciOi.eyJleHAi.c2ln", "Token refresh failed: 500 bad: *** ***"),
    (200, "{}", None),
    (200, "[]", "Exception during token refresh: "),
])
def test_a_failed_refresh_signs_out_and_logs_no_token(status, answer, entry, server, log):
    server.reply = status, answer
    manager = signed_in(server)
    assert manager.refresh_access_token() is False
    assert (manager.access_token, Keyward("").access_token) == ("", None)
    assert [text.startswith(entry) for _, text in log] == ([True] if entry else [])


@pytest.mark.parametrize("reply", [(401, ""), (200, json.dumps({"access": "of the old session"}))])
def test_a_sign_in_during_a_refresh_is_kept(reply, server):
    manager, new = signed_in(server), token(600)
    server.reply = reply
    server.meanwhile = lambda: manager.save_tokens(new, "new")
    assert manager.refresh_access_token() is True
    assert (manager.access_token, Keyward("").refresh_token) == (new, "new")


def test_of_two_refreshes_at_once_the_one_that_fails_signs_nobody_out(server):
    manager, renewed = signed_in(server), token(600)
    server.reply = 401, ""  # the refresh token had been used already
    server.meanwhile = lambda: manager.save_tokens(renewed, "opaque-refresh")
    assert manager.refresh_access_token() is True
    assert (manager.access_token, Keyward("").refresh_token) == (renewed, "opaque-refresh")


def test_remaining_time():
    manager = Keyward("")
    assert manager.get_remaining_time() == 0 and manager.is_expired()
    manager.access_token = "no token at all"
    assert manager.decode_jwt("x.y.z") == {} and manager.is_expired()
    assert manager.decode_jwt(token(-9, user=3))["user"] == 3


def test_documents(home, log):
    manager, path = Keyward(""), home / "new" / "records.dat"
    default = []
    assert manager.load_encrypted_local_json(path, default) is default and log == []
    assert manager.save_encrypted_local_json({"名": 1, 2: path}, str(path)) is True
    assert manager.load_encrypted_local_json(path) == {"名": 1, "2": str(path)}

    before = path.read_bytes()
    with pytest.raises(TypeError):
        manager.save_encrypted_local_json({(1, 2): 3}, path)
    with pytest.raises(TypeError, match="data must be dict, not .*OrderedDict"):
        manager.save_encrypted_local_json(__import__("collections").OrderedDict(), path)
    assert path.read_bytes() == before

    manager.reset_device_encryption_key()
    assert manager.load_encrypted_local_json(path) == {}
    assert log == [("ERROR", f"load_encrypted_local_json failed: {path}")]


def test_a_document_that_could_not_be_opened_is_not_saved_over(home, log):
    manager, path, away = Keyward(""), home / "records.dat", home / "away"
    manager.save_encrypted_local_json({"level": 9}, path)
    path.rename(away)
    path.mkdir()
    assert manager.load_encrypted_local_json(path) == {}
    path.rmdir()
    away.rename(path)
    with pytest.raises(OSError, match="could not be read"):
        manager.save_encrypted_local_json({"level": 1}, path)
    assert manager.load_encrypted_local_json(path) == {"level": 9}
    assert manager.save_encrypted_local_json({"level": 10}, path) is True


SAVE_ON = """
import itertools, sys
from OrvikCode import diskkeep
from OrvikCode.services.keyward import Keyward
manager = Keyward("")
print("ready", flush=True)
for n in itertools.count(int(sys.argv[1])):
    manager.save_tokens(f"a{n}", f"r{n}")
    manager.save_encrypted_local_json({"n": n, "more": "x" * 5000}, diskkeep.player_record_path())
    diskkeep.save_params({"n": n, "more": "x" * 5000})
"""


def test_a_killed_process_leaves_whole_files(home, log):
    from OrvikCode import diskkeep

    # Each round saves three files: 1,000 saves where the disk is fast enough.
    saved, end = 0, time.monotonic() + 12
    while saved < 334 and time.monotonic() < end:
        writer = subprocess.Popen([sys.executable, "-c", SAVE_ON, str(saved)], stdout=subprocess.PIPE, text=True)
        while writer.stdout.readline() != "ready\n":
            pass
        time.sleep(random.uniform(0.1, 0.7))
        writer.send_signal(signal.SIGKILL)
        writer.communicate()

        manager = Keyward("")
        n = int(manager.access_token[1:])
        assert manager.refresh_token == f"r{n}"
        assert manager.load_encrypted_local_json(diskkeep.player_record_path())["n"] in (n, n - 1)
        assert diskkeep.load_params()["n"] in (n, n - 1)
        saved = n + 1
    assert saved > 50 and log == []
    # An unfinished file is used again, not left to pile up.
    assert len(os.listdir(home)) <= 8
