"""Whole rounds on the test server's tables, played over the sockets without a window."""
import random
import time

import pytest

from OrvikCode import rulecraft as rules
from OrvikCode.services.livewire import GameTableWebSocketManager, PresenceWebSocketManager
from OrvikCode.services.servercourier import Servercourier
from server import referee
from server.accounts import access_token
from server.game_server import GameServer

POINTS = {"5": 5, "10": 10, "K": 10}


class Tokens:
    refresh_token = "refresh"

    def __init__(self, user):
        self.access_token = access_token(user_id=user.id)

    def refresh_if_needed(self):
        return True


class Guest:
    """Answers what the server asks as the computer player would."""

    def __init__(self, server, name):
        self.user = server.accounts.add(f"{name}@example.org", "secret", name)
        self.client = Servercourier(base_url=server.url + "/api", token_manager=Tokens(self.user), language="en")
        self.presence = PresenceWebSocketManager(api_client=self.client, device_id=name, on_event=self.on_own_event)
        self.presence._session_id = name
        self.presence.start()
        self.table = None
        self.trump, self.called_suit = (None, "7"), None
        self.invitations, self.events, self.results, self.asleep = [], [], [], set()

    def sit_down(self, answer, table_id):
        assert answer["ok"] is True
        self.seat = answer["seat_no"]
        self.table = GameTableWebSocketManager(api_client=self.client, table_id=table_id,
                                               ws_path_tpl=f"/ws/gametable/{table_id}/", on_event=self.on_table_event)
        self.table.start()

    def on_table_event(self, event):
        name = event.data.get("event", event.type)
        self.events.append(name)
        if name in ("card.called", "card.assigned"):
            self.called_suit = event.data["called_suit"]
            self.trump = (self.called_suit, "7")
        elif name == "called_card.reveal":
            self.trump = (event.data["trump_suit"], "7")

    def on_own_event(self, event):
        name, data = event.data["event"], event.data
        if name == "table.invite":
            self.invitations.append(data["table_id"])
        elif name == "round.result":
            self.results.append(data)
        elif name not in self.asleep:
            answer = getattr(self, "on_" + name.replace(".", "_"), None)
            if answer:
                answer(**data)

    def on_card_dealt(self, calling_card_counts, **_):
        suit = random.choice(rules.SUITS)
        if calling_card_counts[suit] == 1 and random.random() < 0.05:
            self.table.call_card(suit, self.seat)

    def on_anti_call_calling(self, anti_suits, **_):
        self.table.anti_call(random.choice([None, *anti_suits]))

    def on_anti_call_called(self, **data):
        self.on_card_bottom(**data, is_baguo=False)

    def on_card_bottom(self, hand, calling_card_counts, is_baguo, anti_called_trump=None, **_):
        trump = (anti_called_trump or self.called_suit, "7")
        _, bottom = rules.discard_bottom(rules.freeze_cards(hand), *trump, is_baguo, self.called_suit)
        calling_card_counts[self.called_suit] -= is_baguo
        self.table.put_down_bottom(is_baguo, bottom, calling_card_counts)

    def on_card_play(self, saved_hands, trick, **_):
        hands = [rules.freeze_cards(hand) for hand in saved_hands]
        computer = rules.RuleBasedBot(self.seat, *self.trump)
        computer.hand = sorted(hands[self.seat], key=lambda card: rules.card_sort_key(card, *self.trump))
        cards = computer.play([(seat, rules.freeze_cards(play)) for seat, play in trick])
        self.table.play_cards(cards if trick else referee.standing_lead(self.seat, cards, hands, self.trump))


@pytest.fixture
def server():
    with GameServer() as running:
        running.tables.pace = 0.01
        yield running


@pytest.fixture
def guests(server):
    guests = [Guest(server, name) for name in ("Ann", "Bo")]
    until(lambda: all(server.is_connected("presence", guest.user) for guest in guests))
    host, friend = guests
    created = host.client.create_game_table({friend.user.id: "Bo"})
    host.sit_down(created, created["table_id"])
    until(lambda: friend.invitations)
    friend.sit_down(friend.client.join_game_table(table_id=friend.invitations[0]), friend.invitations[0])
    until(lambda: all("table_state" in guest.events for guest in guests))
    yield guests
    for guest in guests:
        guest.table.disconnect()
        guest.presence.stop()


def until(condition, seconds=60):
    end = time.monotonic() + seconds
    while not condition():
        assert time.monotonic() < end, "did not happen in time"
        time.sleep(0.01)


def start(server, host):
    table = server.tables.all[host.table.table_id]
    host.table.start_game()
    until(lambda: table.round)
    return table, table.round


def play_round(server, host):
    """Rounds without tricks do not count."""
    while True:
        table, playing = start(server, host)
        until(lambda: not table.round)
        assert not server.complaints, server.complaints
        if playing in table.rounds:
            return playing


def check_round(played):
    cards = [card for trick in played.tricks for _, play in trick for card in play]
    assert len(cards) == 100
    assert sorted(cards + played.bottom) == sorted(rules.create_deck(2))
    assert sum(played.scores) + sum(POINTS.get(rank, 0) for rank, _ in played.bottom) == 200


def test_two_people_play_with_two_computers(server, guests):
    for number in range(1, 6):
        played = play_round(server, guests[0])
        check_round(played)
        until(lambda: all(len(guest.results) == number for guest in guests))
        results = [guest.results[-1] for guest in guests]
        assert {result["total_attack_score"] for result in results} == {played.total}
        assert {result["num_user"] for result in results} == {2}
        same_side = len({guest.seat in played.attack for guest in guests}) == 1
        assert (results[0]["is_winner"] == results[1]["is_winner"]) is same_side


def test_the_computer_plays_for_who_is_late(server, guests):
    server.tables.patience = 0.001
    guests[1].asleep = {"card.bottom", "anti_call.calling", "anti_call.called", "card.play"}
    check_round(play_round(server, guests[0]))


def wait_for_trick(server, guest, number):
    while True:
        table, playing = start(server, guest)
        until(lambda: not table.round or len(playing.tricks) >= number)
        if table.round:
            return table


def test_who_lost_the_connection_plays_on(server, guests):
    server.tables.pace = 0.05
    host, friend = guests
    table = wait_for_trick(server, host, 2)
    for channel in (table.channel, "presence"):
        server.close_sockets(channel, user=friend.user)
    until(lambda: not table.is_here(friend.seat))
    until(lambda: "game_state" in friend.events)
    asked = len(server.messages)
    until(lambda: any(message["type"] == "card.play" for _, message in server.messages[asked:]) or not table.round)
    until(lambda: not table.round)
    check_round(table.rounds[-1])


def test_the_host_may_leave_in_the_middle(server, guests):
    host, friend = guests
    table = wait_for_trick(server, host, 1)
    host.client.leave_game_table(table_id=table.id)
    assert table.host is friend.user and table.seats[host.seat] is None
    until(lambda: not table.round)
    check_round(table.rounds[-1])
    check_round(play_round(server, friend))
    assert list(server.tables.available()) == [table.id]
    friend.client.leave_game_table(table_id=table.id)
    assert not server.tables.available()


@pytest.mark.parametrize("message, complaint", [
    (lambda guest: guest.table.play_cards([("2", "♠")]), "unasked"),
    (lambda guest: guest.table.call_card("♠", 3), "unasked"),
    (lambda guest: guest.table.start_game(), "unasked"),
    (lambda guest: guest.client.join_game_table(table=1), "_join"),
], ids=["play", "call", "start", "join"])
def test_what_nobody_expects_is_a_complaint(message, complaint, server, guests):
    message(guests[1])
    until(lambda: server.complaints)
    assert complaint in server.complaints.pop()


def test_a_play_against_the_rules_ends_the_round(server, guests):
    host = guests[0]
    host.on_card_play = lambda **_: host.table.play_cards([("2", "♠")] * 3)
    while not server.complaints:
        table, _ = start(server, host)
        until(lambda: not table.round)
    assert "not cards of the hand" in server.complaints.pop()
    until(lambda: "round.ended" in host.events)


def test_who_asks_during_a_round_joins_after_it(server, guests):
    host, stranger = guests[0], Guest(server, "Cy")
    stranger.on_table_join_request_result = lambda status, **_: stranger.results.append(status)
    stranger.on_table_join_request_ready = lambda table_id, **_: stranger.results.append(table_id)
    host.on_table_join_request = lambda request_id, **_: host.client.respond_join_request(
        request_id=request_id, decision="approve")
    until(lambda: server.is_connected("presence", stranger.user))
    table = wait_for_trick(server, host, 1)
    assert stranger.client.join_game_table(table_id=table.id)["ok"] is False
    assert "source" not in stranger.client.request_join_game_table(table.id, "Cy")
    until(lambda: len(stranger.results) == 2)
    assert stranger.results == ["waiting", table.id]
    assert stranger.client.join_game_table(table_id=table.id)["seat_no"] == 2
    stranger.presence.stop()
