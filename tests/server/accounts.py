"""Who has an account on the test server, and who a call comes from."""
import base64
import itertools
import json
import secrets
import time


def access_token(seconds=3600, user_id=None):
    """A token as the client reads it: its expiry counts there, the user here."""
    def part(data):
        return base64.urlsafe_b64encode(json.dumps(data).encode()).rstrip(b"=").decode()
    return f"{part({'alg': 'none', 'typ': 'JWT'})}.{part({'exp': int(time.time()) + seconds, 'user': user_id})}.c2ln"


def user_id_in(token):
    try:
        claims = token.split(".")[1]
        return json.loads(base64.urlsafe_b64decode(claims + "=" * (-len(claims) % 4))).get("user")
    except (IndexError, ValueError):
        return None


class User:
    def __init__(self, user_id, email, password, nickname="Ling"):
        self.id, self.email, self.password = user_id, email, password
        self.is_active = True
        self.refresh_tokens = set()
        self.profile = {"user_id": user_id, "email": email, "nickname": nickname, "language": "en",
                        "avatar": "avatar_3.zip"}
        self.game_state = None


class Accounts:
    """The calls that concern one user alone. Each gets the user (the first one for a stranger's token) and the body."""

    def __init__(self):
        self._ids = itertools.count(1)
        self.mail = {}  # address -> the code that was sent there last; "reset" for a link to a new password
        self.users = {}  # id -> User
        self.first = self.add("ling@example.org", "secret")

    def add(self, email, password, nickname="Ling"):
        user = User(next(self._ids), email, password, nickname)
        self.users[user.id] = user
        return user

    def of(self, headers):
        token = headers.get("Authorization", "").removeprefix("Bearer ")
        return self.users.get(user_id_in(token), self.first)

    def by_email(self, email):
        return next((user for user in self.users.values() if user.email == email), None)

    @staticmethod
    def tokens(user):
        user.refresh_tokens.add(token := f"refresh-{user.id}-{secrets.token_hex(8)}")
        return {"access_token": access_token(user_id=user.id), "refresh_token": token, "message": "Welcome."}

    def calls(self):
        return {
            "/auth/register/": self._register,
            "/auth/code/send/": self._send_code,
            "/auth/code/verify/": self._verify_code,
            "/auth/login/": self._log_in,
            "/auth/password-reset/": self._reset_password,
            "/auth/logout/": self._log_out,
            "/token/refresh/": self._refresh,
            "/session/activate/": lambda user, _body: {"ok": True, "session_id": f"session-{user.id}"},
            "/profile/": lambda user, _body: user.profile,
            "/profile/settings/": lambda user, body: user.profile.update(body),
            "/profile/progress/": self._progress,
            "/game/state/": self._game_state,
        }

    def _register(self, _user, body):
        if self.by_email(body["email"]):
            return 400, {"error": {"email": ["This address has an account already."]}}
        if body["password"].isdigit():
            return 400, {"error": {"password": ["This password is entirely numeric."]}}
        user = self.add(body["email"], body["password"], body["nickname"])
        user.profile["language"] = body["language"]
        user.is_active = False
        return self._send_code(None, body)

    def _send_code(self, _user, body):
        if self.by_email(body["email"]):
            self.mail[body["email"]] = f"{secrets.randbelow(10 ** 6):06}"
        return {"message": "The code is on its way to your mailbox."}

    def _verify_code(self, _user, body):
        if self.mail.get(body["email"]) != body["code"]:
            return 400, {"error": "This code is wrong."}
        del self.mail[body["email"]]
        user = self.by_email(body["email"])
        user.is_active = True
        return self.tokens(user)

    def _log_in(self, _user, body):
        user = self.by_email(body["email"])
        if user is None or user.password != body["password"]:
            return 401, {"error": "Wrong address or password."}
        if not user.is_active:
            return 403, {"error": "This account waits for its code."}
        return self.tokens(user)

    def _reset_password(self, _user, body):
        self.mail[body["email"]] = "reset"

    @staticmethod
    def _log_out(user, body):
        user.refresh_tokens.discard(body["refresh"])

    def _refresh(self, _user, body):
        user = next((user for user in self.users.values() if body["refresh"] in user.refresh_tokens), None)
        return {"access": access_token(user_id=user.id)} if user else (401, {"code": "token_not_valid"})

    @staticmethod
    def _progress(user, body):
        user.profile.update(body.get("progress") or {})
        if body.get("bonus_exp") == "login":
            bonus = min(100 * user.profile["consecutive_login_days"], 5000)
            user.profile["current_exp"] = user.profile.get("current_exp", 0) + bonus

    @staticmethod
    def _game_state(user, body):
        if not body:
            return user.game_state or (404, {"error": "No saved game."})
        user.game_state = {**(user.game_state or {}), **{
            "game_state_" + name.removeprefix("game_state_").replace("total_score", "total_scores"): value
            for name, value in body.items()}}
