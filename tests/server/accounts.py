"""Who has an account on the test server, and who a call comes from."""
import base64
import itertools
import json
import time


def access_token(seconds=3600, user_id=None):
    """A token as the client reads it: its expiry counts there, the user here."""
    def part(data):
        return base64.urlsafe_b64encode(json.dumps(data).encode()).rstrip(b"=").decode()
    return f"{part({'alg': 'none', 'typ': 'JWT'})}.{part({'exp': int(time.time()) + seconds, 'user': user_id})}.x"


def user_id_in(token):
    try:
        claims = token.split(".")[1]
        return json.loads(base64.urlsafe_b64decode(claims + "=" * (-len(claims) % 4))).get("user")
    except (IndexError, ValueError):
        return None


class User:
    def __init__(self, user_id, email, password, nickname="Ling"):
        self.id, self.email, self.password = user_id, email, password
        self.profile = {"user_id": user_id, "email": email, "nickname": nickname, "language": "en",
                        "avatar": "avatar_3.zip"}
        self.game_state = None


class Accounts:
    """The calls that concern one user alone. Each gets the user (the first one for a stranger's token) and the body."""

    def __init__(self):
        self._ids = itertools.count(1)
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
        return {"access_token": access_token(user_id=user.id), "refresh_token": f"refresh-{user.id}",
                "message": "Welcome."}

    def calls(self):
        return {
            "/auth/login/": self._log_in,
            "/auth/code/verify/": self._log_in,
            "/token/refresh/": self._refresh,
            "/session/activate/": lambda user, _body: {"ok": True, "session_id": f"session-{user.id}"},
            "/profile/": lambda user, _body: user.profile,
            "/profile/settings/": lambda user, body: user.profile.update(body),
            "/profile/progress/": lambda user, body: user.profile.update(body.get("progress") or {}),
            "/game/state/": self._game_state,
        }

    def _log_in(self, _user, body):
        return self.tokens(self.by_email(body.get("email")) or self.first)

    def _refresh(self, _user, body):
        user_id = str(body.get("refresh", "")).removeprefix("refresh-")
        user = self.users.get(int(user_id)) if user_id.isdigit() else self.first
        return {"access": access_token(user_id=user.id), "refresh": f"refresh-{user.id}"}

    @staticmethod
    def _game_state(user, body):
        if not body:
            return user.game_state or (404, {"error": "No saved game."})
        user.game_state = {**(user.game_state or {}), **{
            "game_state_" + name.removeprefix("game_state_").replace("total_score", "total_scores"): value
            for name, value in body.items()}}
