"""Who is friends with whom on the test server, and who has asked."""
import itertools

TEXTS = {  # by language: English, Chinese
    "accepted": ("You are friends now.", "你们现在是好友了。"),
    "declined": ("Request declined.", "已拒绝请求。"),
    "cancelled": ("Request cancelled.", "已取消请求。"),
    "unfriended": ("You are no longer friends.", "你们不再是好友。"),
    "gone": ("This request is not there any more.", "该请求已不存在。"),
    "strangers": ("You are not friends.", "你们不是好友。"),
    "friends": ("You are friends already.", "你们已经是好友了。"),
    "asked": ("You have already asked.", "你已经发送过请求。"),
    "oneself": ("This is your own address.", "这是你自己的邮箱。"),
}


def said(user, what):
    return TEXTS[what][user.profile["language"] == "zh-hans"]


def person(user):
    return {"id": user.id, "nickname": user.profile["nickname"], "email": user.email,
            "current_level": user.profile.get("current_level", 1)}


class Friends:
    """Online is who has an open presence socket."""

    def __init__(self, server):
        self.server = server
        self.pairs = set()  # of frozensets of two users
        self.requests = {}  # id -> (who asks, who is asked)
        self._ids = itertools.count(1)

    def join(self, one, other):
        self.pairs.add(frozenset((one, other)))

    def calls(self):
        return {
            "/friends/": self._list,
            "/friends/inbox/": lambda user, _body: self._requests(user, asker=0, asked=1, shown="from_user"),
            "/friends/outbox/": lambda user, _body: self._requests(user, asker=1, asked=0, shown="to_user"),
            "/friends/request/": self._ask,
            "/friends/accept/": lambda user, body: self._settle(user, body, 1, "accepted"),
            "/friends/decline/": lambda user, body: self._settle(user, body, 1, "declined"),
            "/friends/cancel/": lambda user, body: self._settle(user, body, 0, "cancelled"),
            "/friends/unfriend/": self._unfriend,
        }

    def _list(self, user, _body):
        friends = sorted((other for pair in self.pairs if user in pair for other in pair - {user}),
                         key=lambda friend: friend.id)
        return {"friends": [{**person(friend), "online": self.server.is_connected("presence", friend),
                             "in_table": self.server.tables.table_of(friend) is not None} for friend in friends],
                "tables": self.server.tables.available()}

    def _requests(self, user, asker, asked, shown):
        return {"requests": [{"id": request_id, shown: person(people[asker])}
                             for request_id, people in self.requests.items() if people[asked] is user]}

    def _ask(self, user, body):
        other = self.server.accounts.by_email(body["email"])
        if other is None:
            return {"exists": False}
        problem = ("oneself" if other is user else "friends" if {user, other} in self.pairs
                   else "asked" if (user, other) in self.requests.values() else None)
        if problem:
            return 409, {"error": said(user, problem)}
        self.requests[next(self._ids)] = (user, other)
        return {"exists": True}

    def _settle(self, user, body, side, how):
        people = self.requests.get(body["request_id"])
        if people is None or people[side] is not user:
            return 404, {"error": said(user, "gone")}
        del self.requests[body["request_id"]]
        if how == "accepted":
            self.join(*people)
            self.requests = {key: pair for key, pair in self.requests.items() if set(pair) != set(people)}
        return {"message": said(user, how)}

    def _unfriend(self, user, body):
        pair = {user, self.server.accounts.users.get(body["user_id"])}
        if pair not in self.pairs:
            return 404, {"error": said(user, "strangers")}
        self.pairs.remove(frozenset(pair))
        return {"message": said(user, "unfriended")}
