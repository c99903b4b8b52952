"""The connection to the table is lost while the user has to choose: a real client, its server, and nothing between."""
import contextlib
import signal
import time

import pytest

from play.client import Client
from play.online import Player
from server.game_server import GameServer

PACE = 0.2  # a turn lasts twelve seconds


async def no_call(*_):
    pass


@pytest.fixture
def table(tmp_path, no_errors, monkeypatch):
    """Ann sits with three computers, and will be the host of the round."""
    monkeypatch.setattr("server.round.random.shuffle", lambda _deck: None)
    monkeypatch.setattr("server.round.Round.call_for_computer", no_call)
    monkeypatch.setenv("TESSALY_PACE", str(PACE))
    with GameServer() as server, Player(server, "Ann", tmp_path, "ENG") as ann:
        server.tables.pace, server.tables.patience = 0.02, PACE
        friend = server.accounts.add("bo@example.org", "secret", "Bo")
        ann.ask("host", friend.id)
        table = server.tables.table_of(ann.user)
        until(lambda: table.is_here(0))
        table.ann = ann
        yield table


def until(condition, seconds=40):
    end = time.monotonic() + seconds
    while not condition():
        assert time.monotonic() < end, "did not happen in time"
        time.sleep(0.02)


@contextlib.contextmanager
def outage(table):
    table.server.refusals[table.channel] = 503
    table.server.close_sockets(table.channel)
    time.sleep(0.5)  # until the client has noticed: what is sent before is lost
    yield
    del table.server.refusals[table.channel]


def answers(table, kind):
    return [message for _channel, message in table.server.messages if message["type"] == kind]


def rounds_of(user):
    return user.profile.get("total_winning_rounds", 0) + user.profile.get("total_losing_rounds", 0)


def start(table):
    """A tap may go to the window with the last round's result."""
    until(lambda: table.round or table.ann.ask("press", "start_button") and table.round)


def play_until(table, kind):
    """Starts the round, and has Ann play until she is asked for this."""
    start(table)
    until(lambda: table.questions.get(0) and table.questions[0].answer == kind)
    table.ann.ask("doze", 1000)


@pytest.mark.parametrize("kind, is_late", [("card.play", False), ("card.bottom", False), ("card.play", True)])
def test_a_choice_counts_for_its_own_step_alone(table, kind, is_late):
    play_until(table, kind)
    asked = table.questions[0]
    with outage(table):
        table.ann.ask("doze", 0)
        until(lambda: not table.ann.ask("can_answer"))
        table.ann.ask("doze", 1000)
        assert not asked.reply.done()
        if is_late:
            until(asked.reply.done)
            time.sleep(1)
        assert not answers(table, kind)
    until(lambda: table.is_here(0))
    if is_late:
        time.sleep(1)
        assert not answers(table, kind)
    else:
        until(lambda: answers(table, kind))
        assert asked.reply.result()


BOTH, TABLE, OWN = ("presence", "gametable"), ("gametable",), ("presence",)


@pytest.mark.parametrize("outages", [
    [("deal.started", BOTH), ("called_card.reveal", BOTH), ("round.result", OWN)],
    [("table.started", TABLE), ("card.called card.assigned", BOTH), ("partner.revealed", BOTH), ("round.winner", TABLE)],
    [("bottom.timeout", OWN), ("called_card.reveal", TABLE), ("show.bottom", BOTH)],
    [("round.ended", BOTH)],
], ids=lambda outages: outages[0][0])
def test_what_was_missed_is_made_up_for(table, outages, monkeypatch):
    ann = table.ann
    for events, channels in outages:
        table.server.cut_before(ann.user, *events.split(), channels=channels)
    if outages[0][0] == "round.ended":
        ann.ask("doze", 1000)  # she does not call either
        with monkeypatch.context() as nobody_calls:
            nobody_calls.setattr("server.round.Round.assign_host", no_call)
            start(table)
            until(lambda: not table.round)
        ann.ask("doze", 0)
    if outages[0][0] == "bottom.timeout":
        table.server.tables.patience = 0.01
        play_until(table, "card.bottom")
        until(lambda: table.unanswered)
        table.server.tables.patience = PACE
        table.unanswered.clear()
        ann.ask("doze", 0)
    else:
        start(table)
    until(lambda: table.rounds, 100)
    assert not table.server.outages and not table.unanswered
    until(lambda: ann.ask("report")["rounds"] == 1)
    start(table)
    assert ann.ask("report")["rounds"] == 1


def test_a_player_who_was_away_has_the_button_of_the_next_question(table):
    play_until(table, "card.bottom")
    asked = table.questions[0]
    with table.ann.away():
        until(asked.reply.done)
    table.ann.ask("doze", 0)
    until(lambda: table.rounds, 100)
    assert [event for _name, event, _fields in table.unanswered] == ["card.bottom"]


def test_a_round_lasts_as_long_as_somebody_thinks(table):
    table.server.tables.patience = 1  # a minute
    start(table)
    until(lambda: table.questions.get(0) and all(len(hand) < 2 for hand in table.round.hands()), 100)
    table.ann.ask("doze", 5)
    table.server.cut(table.ann.user, 0.5)
    time.sleep(2)  # ten seconds at this pace
    assert table.ann.ask("can_answer")
    until(lambda: table.rounds)
    assert not table.unanswered


@pytest.mark.parametrize("plays_on_elsewhere", [False, True])
def test_the_account_hears_of_the_last_round_of_an_evening(table, plays_on_elsewhere):
    server, ann, profile = table.server, table.ann, table.ann.user.profile
    server.replies["/profile/progress/"] = 503, {}
    start(table)
    until(lambda: ann.ask("report")["rounds"] == 1 and len(server.sent("/profile/progress/")) > 1, 100)
    ann.__exit__()
    server.replies.clear()
    if plays_on_elsewhere:
        profile["current_level"] = 9
    with Client(server, home=ann.home):
        pass
    assert (rounds_of(ann.user), profile["current_level"]) == ((0, 9) if plays_on_elsewhere else (1, 1))


def test_a_computer_that_slept_after_a_round_leaves_newer_records_alone(table):
    server, ann, profile = table.server, table.ann, table.ann.user.profile
    read = len(server.sent("/profile/"))
    start(table)
    until(lambda: ann.ask("report")["rounds"] == 1, 100)
    ann.process.send_signal(signal.SIGSTOP)
    profile["current_level"] = 9
    ann.process.send_signal(signal.SIGCONT)
    until(lambda: len(server.sent("/profile/")) > read)
    time.sleep(1)
    assert profile["current_level"] == 9


def test_a_round_waits_for_its_own_user(table):
    server, ann, bo = table.server, table.ann, table.server.accounts.by_email("bo@example.org")
    server.replies["/profile/progress/"] = 503, {}
    start(table)
    until(lambda: ann.ask("report")["rounds"] == 1, 100)
    ann.__exit__()
    with Client(server, home=ann.home) as game:
        game.log_out()
        game.log_in(bo)
        game.log_out()
        server.replies.clear()
        game.log_in(ann.user)
        until(lambda: rounds_of(ann.user) == 1)
        assert rounds_of(bo) == 0


def test_a_table_that_was_dissolved_meanwhile_leads_home(table):
    with outage(table):
        table.server.dissolve(table)
    table.ann.sees("The table is closed")
    assert table.ann.ask("report")["screen"] == "single_player"
