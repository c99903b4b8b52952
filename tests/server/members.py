"""What a player does with the account from the dashboard: leaderboards, feedback, password, avatar, deletion."""


class Members:
    def __init__(self, server):
        self.server, self.accounts = server, server.accounts
        self.pictures = {}  # name -> what was uploaded
        self.feedback = []  # (user, subject, message)
        for number in range(1, 31):
            player = self.accounts.add(f"player{number}@example.org", "secret", f"Player {number}")
            player.profile.update(current_level=number, total_winning_rounds=3 * number)

    def calls(self):
        return {
            "/leaderboard/": self._leaderboard,
            "/feedback/": self._take_feedback,
            "/account/password/": self._change_password,
            "/account/cancel/": self._cancel,
            "/profile/avatar/": self._take_avatar,
        }

    def _leaderboard(self, user, query):
        count = int(query["count"])
        return {"results_by_category": {category: self._ranked(category, count, user if "around_me" in query else None)
                                        for category in ("current_level", "total_winning_rounds")}}

    def _ranked(self, category, count, middle):
        users = sorted(self.accounts.users.values(), key=lambda user: -user.profile.get(category, 0))
        first = max(0, users.index(middle) - count // 2) if middle else 0
        return [{"rank": rank, "user_id": user.id, "nickname": user.profile["nickname"],
                 "value": user.profile.get(category, 0)}
                for rank, user in enumerate(users, 1)][first:first + count]

    def _take_feedback(self, user, body):
        self.feedback.append((user, body["subject"], body["message"]))
        return {"message": "Thank you for your feedback."}

    @staticmethod
    def _change_password(user, body):
        if body["current_password"] != user.password:
            return 400, {"error": {"non_field_errors": ["The current password is wrong."]}}
        user.password = body["new_password"]
        return {"message": "Password changed."}

    def _cancel(self, user, _body):
        del self.accounts.users[user.id]
        return 204, None

    def _take_avatar(self, user, body):
        name, _kind, picture = body["avatar"]
        if not picture.startswith(b"\x89PNG"):
            return 400, {"error": "Not a PNG picture."}
        self.pictures[name] = picture
        user.profile["avatar"] = f"{self.server.url}/media/{name}"
        return {"ok": True}
