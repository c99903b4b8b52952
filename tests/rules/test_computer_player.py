import logging
from types import SimpleNamespace

import pytest

from card_names import card, cards
from OrvikCode import rulecraft as rc


def seat(hand, trump_suit="♥", player_id=3, partners=(1,), **attributes):
    bot = rc.RuleBasedBot(player_id, trump_suit, "7")
    bot.hand = cards(hand)
    bot.partner_id = list(partners)
    for name, value in attributes.items():
        setattr(bot, name, value)
    return bot


def evaluator(hand, trump_suit="♥"):
    return rc.StrategicEvaluator(seat(hand, trump_suit))


def trick_of(plays):
    """ "0 ♠A, 1 ♠3" """
    entries = [entry.split(maxsplit=1) for entry in plays.split(",")]
    return [(int(player), cards(play)) for player, play in entries]


def context_of(plays, trump_suit="♠", **fields):
    trick = trick_of(plays)
    lead_player, lead = trick[0]
    values = dict(
        trick=trick, lead_player=lead_player, lead_cards=lead, lead_pattern=rc.detect_pattern(lead, trump_suit, "7"),
        lead_suit=rc.get_card_suit(lead[0], trump_suit, "7"), required_count=len(lead), matched_suit="enough",
        matched_pattern=True, current_winner=rc.get_winner(trick, trump_suit, "7"), current_winner_cards=lead,
        current_trick_score=rc.calculate_score(trick), is_last_player=len(trick) == 3, partner_is_strong=False,
        partner_is_lead=lead_player == 1, has_strong_lead=False, must_beat=False)
    return rc.FollowContext(**{**values, **fields})


def test_context_is_a_complete_fixed_record():
    context = context_of("0 ♠A")
    with pytest.raises(AttributeError):
        context.must_beat = True
    assert context.must_beat is False
    with pytest.raises(TypeError):
        rc.FollowContext(trick=[])


def test_new_seat():
    bot = rc.RuleBasedBot(2, None, "7")
    assert (bot.hand, bot.partner_id, bot.score, bot.trump_suit) == ([], [], 0, None)
    assert list(bot.suit_empty_players) == ["♠", "♥", "♣", "♦", "TRUMP"]
    assert list(bot.calling_card_counts.items()) == [(s, 0) for s in ["♠", "♥", "♣", "♦", "BJ", "RJ"]]
    bot.partner_id.append(0)
    bot.hand.append(card("♠3"))
    assert bot.is_partner(0) and bot.play([]) == cards("♠3")


# ---- the evaluator's terms

structured = "♠5 ♠5 ♠6 ♠6 ♣K ♣K ♦3 ♦9"
mixed = "♠5 ♠5 ♠6 ♠6 ♣K ♣K ♣9 ♣9 ♥4 ♥4 ♦3 ♦Q ♥A ♣7 BJ RJ"


@pytest.mark.parametrize("play, value", [
    ("♦3", -1), ("♦3 ♦9", -2), ("♣K", -10), ("♣K ♣K", -3), ("♠5", -85), ("♠5 ♠5", -43), ("♠5 ♠5 ♠6 ♠6", -46),
    ("", 0),
])
def test_structure_preservation(play, value):
    assert evaluator(structured)._structure_preservation_score(cards(play)) == value
    assert evaluator(structured)._hand_structure_value(cards(structured)) == 75


@pytest.mark.parametrize("filler, value", [
    ("", 0), ("♦3", 34.88), ("♦Q", 34.4), ("♦2", 34.94), ("♣9", -205), ("♣9 ♣9", -190), ("♣K", -720),
    ("♣K ♣K", -840), ("♠5", -1120), ("♠5 ♠5 ♠6 ♠6", -2800), ("♥2", -175.3), ("♥A", -260), ("♣7", -320),
    ("BJ", -1400), ("RJ", -1700), ("♥4", -385.9), ("♥4 ♥4", -551.8), ("♦3 ♣9", -170.12),
])
def test_filler(filler, value):
    judge = evaluator(mixed)
    assert judge._junk_filler_preservation_score(cards(filler)) == pytest.approx(value)
    assert judge._junk_trump_avoidance_score(cards(filler), context=None) == pytest.approx(value)


@pytest.mark.parametrize("hand, play, value", [
    ("♥3 ♦9 ♦9 ♣K ♣K ♠5", "♥3", 15), ("♥3 ♦9 ♦9 ♣K ♣K ♠5", "♦9 ♦9", 12), ("♥3 ♦9 ♦9 ♣K ♣K ♠5", "♦9", 0),
    ("♥3 ♦9 ♦9 ♣K ♣K ♠5", "♠5", 3), ("♥3 ♥7 ♦Q", "♥3", 15), ("♥4 ♣J ♦8 ♦8", "♥4 ♣J", 30),
])
def test_hand_shape(hand, play, value):
    assert evaluator(hand, "♠")._hand_shape_score(cards(play)) == value


def test_small_operations():
    judge = rc.StrategicEvaluator
    assert judge._card_points(cards("♠5 ♥10 ♣K ♦A BJ")) == 25
    assert judge._remove_cards_once(cards("♣9 ♦J ♣9"), cards("♣9")) == cards("♦J ♣9")
    with pytest.raises(ValueError):
        judge._remove_cards_once(cards("♣9 ♦J"), cards("♣9 ♣9"))
    assert judge._flatten_structure_cards([card("♣9"), [card("♦J"), [card("♣9")]]]) == cards("♣9 ♦J ♣9")
    key = evaluator("", "♠")._stable_play_key(cards("♥A ♣2 ♠2"))
    assert key == ((1, "('2', '♣')"), (12, "('A', '♥')"), (101, "('2', '♠')"))


@pytest.mark.parametrize("plays, hand, play, predicate, answer", [
    ("0 ♠4, 1 ♥K, 2 ♠9", "", "♦7", "rescue_partner_ten_on_low_trump", True),
    ("0 ♠A, 1 ♥K, 2 ♠9", "", "RJ", "rescue_partner_ten_on_low_trump", True),
    ("0 ♠4, 1 ♥K, 2 ♠9", "", "♠A", "rescue_partner_ten_on_low_trump", False),
    ("0 ♠4, 1 ♥5, 2 ♠9", "", "♦7", "rescue_partner_ten_on_low_trump", False),
    ("0 ♥7, 1 ♥K, 2 ♠9", "", "BJ", "rescue_partner_ten_on_low_trump", False),
    ("1 ♥K", "♥7", "♠3", "trump_partner_low_side_suit", True),
    ("1 ♥K", "♥7 ♥2", "♠3", "trump_partner_low_side_suit", False),
    ("1 ♥A", "♥7", "♠3", "trump_partner_low_side_suit", False),
    ("0 ♥K", "♥7", "♠3", "trump_partner_low_side_suit", False),
    ("1 ♠10", "", "♥7", "take_over_low_partner_trump", True),
    ("1 ♠10", "", "♠A", "take_over_low_partner_trump", False),
    ("1 ♠A", "", "♥7", "take_over_low_partner_trump", False),
])
def test_support_of_the_partner(plays, hand, play, predicate, answer):
    judge = evaluator(hand, "♠")
    assert getattr(judge, "_should_" + predicate)(cards(play), context_of(plays)) is answer


def test_winning_and_its_price():
    judge, context = evaluator("", "♠"), context_of("0 ♥K")
    assert [judge._wins_current_trick(cards(c), context) for c in ("♥A", "♥Q", "♥K", "♠2")] == [1, 0, 0, 1]
    assert judge._raw_card_cost(cards("♦10 ♦10")) == 16 * 0.12
    assert judge._winning_margin_penalty(cards("♠2"), context) == 90 * 0.35
    assert judge._winning_margin_penalty(cards("♥Q"), context) == 0


def test_choice_and_its_log(caplog):
    judge = evaluator("♥2 ♥3 ♥4 ♥5 ♥6 ♥8 ♥9 ♥10 ♥J ♥Q ♥A ♣3", "♠")
    plays = [[c] for c in judge.bot.hand[:11]]
    with caplog.at_level(logging.DEBUG, "tessaly"):
        assert judge.choose(plays, context_of("0 ♥K")) == cards("♥A")
    record = caplog.records[-1]
    assert record.msg == "Player %s strategic choices: %s" and record.args[0] == 3 and len(record.args[1]) == 10
    best = record.args[1][0]
    assert best["play"] == cards("♥A") and best["score"] == round(judge.score(cards("♥A"), context_of("0 ♥K")), 2)
    with pytest.raises(ValueError, match="StrategicEvaluator received no legal plays"):
        judge.choose([], context_of("0 ♥K"))


# ---- leads

@pytest.mark.parametrize("trump_suit, hand, lead", [
    ("♥", "♠3 ♠K ♠A", "♠A"),
    ("♥", "♠K ♠K ♠A", "♠A ♠K ♠K"),
    ("♥", "♠A ♠A ♠Q ♠Q", "♠A ♠A"),
    ("♥", "♠A ♠A ♠K ♠Q ♠Q", "♠A ♠A ♠K ♠Q ♠Q"),
    ("♥", "♠A ♠A ♠K ♠Q", "♠A ♠A ♠K"),
    ("♥", "♠A ♠A ♠K ♠K ♠Q", "♠A ♠A ♠K ♠K ♠Q"),
    ("♥", "♣9 ♣9 ♠K ♠K ♠Q ♠Q", "♠K ♠K ♠Q ♠Q"),
    ("♥", "♣9 ♣9 ♠K", "♣9 ♣9"),
    ("♥", "♦K ♠K ♣2", "♦K"),
    ("♥", "♥4 ♥3 ♥3 ♠2", "♥3 ♥3"),
    ("♠", "BJ BJ ♣3", "♣3"),
    ("RJ", "RJ RJ ♣3", "RJ RJ"),
    ("RJ", "RJ RJ ♣3 ♣4", "♣3"),
    ("♠", "BJ BJ RJ RJ ♣3 ♦4", "♣3"),
    ("♠", "BJ BJ RJ RJ ♣3", "BJ BJ RJ RJ"),
])
def test_lead(trump_suit, hand, lead):
    bot = seat(hand, trump_suit)
    assert bot.play([]) == cards(lead) and bot.hand == cards(hand)


def test_lead_of_a_suit_that_nobody_else_has():
    others = [0, 1, 2]
    assert seat("♠9 ♠4 ♠2 ♣3", suit_empty_players={"♠": others}).play([]) == cards("♠9 ♠4 ♠2")
    assert seat("♠9 ♠4 ♣3", suit_empty_players={"♠": others}).play([]) == cards("♣3")
    assert seat("♥4 ♥9 RJ", suit_empty_players={"TRUMP": others}).play([]) == cards("RJ ♥9 ♥4")
    with pytest.raises(IndexError):
        seat("").play([])


@pytest.mark.parametrize("lead, strong", [
    ("♠A", True), ("♠K", False), ("♠K ♠K", True), ("♠Q ♠Q", False), ("♥Q ♥Q", False), ("♥K ♥K", True),
    ("♠3 ♠3 ♠4 ♠4", True), ("♠A ♠K", False),
])
def test_strong_lead(lead, strong):
    assert seat("").lead_strong_cards(cards(lead)) is strong


# ---- flush answers; trump ♥, partner 1

@pytest.mark.parametrize("trick, hand, play", [
    # more of the suit than was led
    ("0 ♠Q ♠J ♠10", "♠A ♠K ♠9 ♠5 ♠3", "♠9 ♠5 ♠3"),
    ("0 ♠Q ♠J ♠10", "♠A ♠K ♠Q ♠5", "♠K ♠Q ♠5"),
    ("0 ♠Q ♠J ♠10", "♠A ♠9 ♠9 ♠5", "♠9 ♠9 ♠5"),
    ("0 ♠Q ♠J ♠10", "♠A ♠A ♠5 ♠4", "♠A ♠5 ♠4"),
    ("0 ♣A ♣A ♣J ♣10", "♣K ♣K ♣8 ♣8 ♣5 ♣2", "♣5 ♣2 ♣8 ♣8"),
    ("0 ♣A ♣A ♣J ♣10", "♣K ♣K ♣8 ♣8 ♣5", "♣K ♣5 ♣8 ♣8"),
    ("0 ♠A ♠A ♠J ♠J ♠10", "♠Q ♠Q ♠9 ♠6 ♠4 ♠3", "♠6 ♠4 ♠3 ♠Q ♠Q"),
    # exactly as many, and fewer
    ("0 ♠Q ♠J ♠10", "♣2 ♠2 ♠A ♠3", "♠A ♠3 ♠2"),
    ("0 ♠A ♠K ♠Q ♠J", "♠2 ♣4 ♠7 ♥7 BJ", "♥7 ♠7 ♣4 ♠2"),
    ("0 ♠A ♠K", "♠2 ♣K ♣4 ♦9", "♣4 ♠2"),
    ("1 ♠A ♠K", "♠2 ♣K ♣4 ♦9", "♣K ♠2"),
    # none: points for the partner
    ("1 ♠A ♠K", "♣3 ♠7 ♣K ♦10 ♥A BJ", "♣K ♦10"),
    # trumps that cover the pairs and tractors
    ("0 ♠A ♠A ♠K", "♥3 ♥3 ♥5 ♥9 ♣4", "♥5 ♥3 ♥3"),
    ("0 ♠A ♠A ♠K ♠K ♠J", "♥3 ♥3 ♥4 ♥4 ♥9 ♥J ♣4", "♥9 ♥4 ♥3 ♥4 ♥3"),
    # else the lowest cards
    ("0 ♠A ♠K ♠Q", "♥3 ♥4 ♥5 ♥6 ♣4 ♣K", "♥4 ♥3 ♣4"),
    ("0 ♠A ♠A ♠K", "RJ ♥7 ♣10 ♣9", "♥7 ♣10 ♣9"),
])
def test_flush_answer(trick, hand, play):
    bot = seat(hand)
    assert bot.play(trick_of(trick)) == cards(play)
    assert bot.hand == cards(hand) and not hasattr(bot, "_evaluator")


# ---- complete follows

@pytest.mark.parametrize("play, fields, pool, legal", [
    ("♠3", dict(required_count=2), "", False),
    ("♠9 ♠9", dict(required_count=2), "", False),  # held once
    ("♠3 ♥2", dict(required_count=2, lead_suit="♠"), "", False),
    ("♠3 ♠9", dict(required_count=2, lead_suit="♠", lead_pattern="pairs", matched_pattern=False), "♠3 ♠9", True),
    ("♠3 ♠9", dict(required_count=2, lead_suit="♠", lead_pattern="pairs", matched_pattern=False), "♠4 ♠4", False),
    ("♠4 ♠4 ♠9 ♠3", dict(lead_suit="♠", lead_pattern="tractor", matched_pattern=False), "♠4 ♠4 ♠9", True),
    ("♠4 ♠4 ♠9 ♠3", dict(lead_suit="♠", lead_pattern="tractor", matched_pattern=False), "♠4 ♠4 ♠9 ♠9", False),
    ("♠4 ♠3 ♠9 ♥2", dict(lead_suit="♠", matched_suit="shorter"), "", False),
    ("♠4 ♠4 ♠3 ♠9", dict(lead_suit="♠", matched_suit="shorter"), "", True),
    ("♠4 ♣K ♥2 ♣J", dict(lead_suit="♦", matched_suit=None), "", True),
])
def test_legal_follows(play, fields, pool, legal):
    context = SimpleNamespace(**{**dict(required_count=4, matched_suit="enough", matched_pattern=True,
                                        lead_pattern="tractor", lead_suit="♠"), **fields})
    assert seat("♠3 ♠4 ♠4 ♠9 ♥2 ♣K ♣J")._is_generated_follow_play_legal(cards(play), context, cards(pool)) is legal


def test_generation_order_and_widening():
    bot = seat("♣3 ♠A ♠A ♦4")
    context = SimpleNamespace(required_count=2, matched_suit=None, matched_pattern=False, lead_suit="♥",
                              lead_pattern="pairs")
    plays = bot._generate_legal_follow_plays(candidate_pool=cards("♠A ♠A ♦4"), context=context)
    assert plays == [cards("♠A ♠A"), cards("♠A ♦4")]
    plays = bot._generate_legal_follow_plays(candidate_pool=cards("♦4"), context=context)
    assert plays == [cards(p) for p in ("♦4 ♣3", "♦4 ♠A", "♣3 ♠A", "♠A ♠A")]


def test_bounded_subsets():
    pool = cards("♠K ♣5 ♥2 ♠9 ♠9 ♦K ♥A ♣10 ♣3 ♦J")
    plays = seat("")._bounded_candidate_subsets(pool, 6)
    assert len(plays) == 19
    assert plays[0] == cards("♣3 ♣5 ♠9 ♠9 ♣10 ♦J") == plays[14]
    assert plays[1] == plays[-1] and plays[12][:2] == cards("♠9 ♠9")
    assert plays[4:6] == [cards("♣3 ♣5 ♠9 ♠9 ♦J ♥2"), cards("♦J ♥2 ♥A ♣10 ♠K ♦K")]
    assert seat("")._bounded_candidate_subsets(pool, 11) == []


def test_fallback_is_logged(caplog):
    bot = seat("♠3 ♠4 ♠5")
    bot._generate_legal_follow_plays = lambda candidate_pool, context: []
    assert bot.play(trick_of("0 ♠A")) == cards("♠5")
    assert "No generated legal follow plays for player 3;" in caplog.text


@pytest.mark.parametrize("hand, matched", [
    ("♠3 ♠3 ♠4", "enough, pattern: True"),
    ("♠3 ♥4", "shorter, pattern: 1"),
    ("♣3 ♣4", "None, pattern: False"),
])
def test_what_the_hand_can_do_is_logged(caplog, hand, matched):
    with caplog.at_level(logging.DEBUG, "tessaly"):
        seat(hand).play(trick_of("0 ♠K ♠K"))
    assert f"Player 3 matched suit: {matched}, candidate: [" in caplog.text


@pytest.mark.parametrize("trick, hand, attributes, play", [
    ("0 ♠Q", "♠A ♠K ♠3", {}, "♠K"),                    # cheapest win
    ("1 ♠A, 2 ♠4", "♠K ♠3", {}, "♠K"),                 # points to a safe partner
    ("0 ♠A, 1 ♠4", "♠K ♠3", {}, "♠3"),                 # none to the others
    ("0 ♠A ♠A", "♠K ♠9 ♠9 ♠3", {}, "♠9 ♠9"),           # a pair must be answered
    ("0 ♠K, 1 ♠3, 2 ♠10", "♥9 RJ ♣3 ♣4", {}, "♥9"),    # trump it for the points
    ("0 ♠K ♠K", "♠3 ♣4 ♣4 ♦5 ♥A", {}, "♦5 ♠3"),        # throw a lone card, not a pair
])
def test_follow(trick, hand, attributes, play):
    assert sorted(seat(hand, **attributes).play(trick_of(trick))) == sorted(cards(play))


@pytest.mark.parametrize("attack, points, must_beat", [(True, 70, True), (True, 69, False), (True, 80, False),
                                                       (False, 70, False)])
def test_situation_is_handed_on(attack, points, must_beat):
    bot = seat("♣K ♣K ♠3", in_attack_team=attack, total_attack_score=points)
    seen = {}
    bot._choose_follow_play = lambda **situation: seen.update(situation) or ["chosen"]
    assert bot.play(trick_of("0 ♠K, 1 ♠4, 2 ♠2")) == ["chosen"]
    assert list(seen) == ["trick", "lead_player", "lead_cards", "lead_pattern", "lead_suit", "required_count",
                          "matched_suit", "matched_pattern", "candidate", "current_trick_winner",
                          "current_winner_cards", "current_trick_score", "is_last_player", "partner_is_strong",
                          "partner_is_lead", "has_strong_lead", "must_beat"]
    assert seen["must_beat"] is must_beat and seen["has_strong_lead"] is True and seen["is_last_player"] is True


# ---- self-play

def test_deal():
    deck = rc.create_deck()
    hands, bottom = rc.deal_cards(deck)
    assert [len(hand) for hand in hands] == [25] * 4 and len(bottom) == 8
    assert sum(hands, []) + bottom == deck and sorted(deck) == sorted(rc.create_deck())


class Scripted:
    def __init__(self, hand, plays=()):
        self.hand, self.plays = cards(hand), [cards(play) for play in plays]

    def play(self, trick):
        return self.plays.pop(0) if self.plays else self.hand[:1]


def test_round_counts_the_bottom_once_and_cuts_long_plays(caplog):
    bottom = "♣2 ♣3 ♣4 ♣5 ♦K ♦10 ♦2 ♦3"
    owner = Scripted("RJ RJ BJ BJ ♥7 ♥7 ♥A ♥A ♥K ♥K", ["♥K"] + ["RJ"] * 9)
    rest = [Scripted("♥2"), Scripted("♣9"), Scripted("♦9 ♦8", ["♦9 ♦8"])]
    rest[0].hand = cards("RJ")
    with caplog.at_level(logging.INFO, "tessaly"):
        score = rc.simulate_round([owner, *rest], "♥", "7", 0, cards(bottom), 0)
    assert score == 10 + 25  # the trick's king, the bottom's five, ten and king
    assert rest[2].hand == cards("♦8")
    assert "Attack team receives bottom score: 25" in caplog.text
    assert "Defense team holds — they win the round!" in caplog.text


@pytest.mark.parametrize("seats", [(4, 0), (0, -1)])
def test_a_round_has_four_seats(seats):
    leader, owner = seats
    with pytest.raises(IndexError):
        rc.simulate_round([Scripted("♥2") for _ in range(4)], "♥", "7", leader, [], owner)


def test_game(caplog):
    with caplog.at_level(logging.INFO, "tessaly"):
        rc.play_game(2)
    assert caplog.text.count("Attack Team Score") == 2 and "=== Game Over ===" in caplog.text
    assert not [record for record in caplog.records if record.levelno > logging.ERROR]
