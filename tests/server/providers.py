"""Google's sign-in page, and the web server's way to Apple's, for a user who agrees (or refuses) at once."""
import base64
import hashlib
import secrets
from urllib.parse import urlencode


class Providers:
    def __init__(self, accounts):
        self.refusal = None  # the "error" that both bring back, when the user refuses
        self.seen = []  # the query of each page that was opened
        self._accounts = accounts
        self._codes = {}  # Google's code -> challenge, redirect URI
        self._tickets = set()

    def pages(self):
        """Each gets its query and answers the address that the browser goes to next."""
        return {"/o/oauth2/auth": self._google_page, "/account/apple/start/": self._apple_page}

    def calls(self):
        return {
            "/auth/google/client-id/": lambda _user, _body: {"client_id": "12-ab.apps.googleusercontent.com"},
            "/auth/apple/client-id/": lambda _user, _body: {"client_id": "org.example.tessaly"},
            "/auth/google/": self._exchange_code,
            "/auth/apple/": self._exchange_ticket,
        }

    def _back(self, address, state, **result):
        return address + "?" + urlencode({**({"error": self.refusal} if self.refusal else result), "state": state})

    def _google_page(self, query):
        self.seen.append(query)
        code = secrets.token_hex(8)
        self._codes[code] = query["code_challenge"], query["redirect_uri"]
        return self._back(query["redirect_uri"], query["state"], code=code)

    def _apple_page(self, query):
        self.seen.append(query)
        ticket = secrets.token_hex(8)
        self._tickets.add(ticket)
        address = query.get("local_redirect_uri", "tessaly:/appleauth")
        return self._back(address, query.get("desktop_state") or query["mobile_state"], apple_login_ticket=ticket)

    def _exchange_code(self, _user, body):
        result = body["result"]
        proof = base64.urlsafe_b64encode(hashlib.sha256(result["code_verifier"].encode()).digest()).decode().rstrip("=")
        if self._codes.pop(result["code"], None) != (proof, result["redirect_uri"]):
            return 400, {"error": "invalid_grant"}
        return self._accounts.tokens(self._accounts.first)

    def _exchange_ticket(self, _user, body):
        ticket = body["result"].get("apple_login_ticket")
        if ticket not in self._tickets:
            return 400, {"error": "invalid_ticket"}
        self._tickets.remove(ticket)
        return self._accounts.tokens(self._accounts.first)
