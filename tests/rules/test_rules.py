import json
import random
from types import SimpleNamespace

import pytest

from card_names import card, cards, pairs
from OrvikCode import rulecraft as rc


def test_deck():
    deck = rc.create_deck()
    assert len(deck) == 108 and deck[:3] == cards("♠2 ♠2 ♠3") and deck[-4:] == cards("BJ RJ BJ RJ")
    assert sum(map(rc.point_value, deck)) == 200
    assert rc.create_deck(1)[-2:] == cards("BJ RJ") and rc.create_deck(0) == []


def test_cards_from_json_are_hashable_again():
    frozen = rc.freeze_cards(json.loads('[["7", "♠"]]') + [("RJ", "RJ")])
    assert set(frozen) == {("7", "♠"), ("RJ", "RJ")}


@pytest.mark.parametrize("trump_suit, values", [
    ("♠", "RJ 116 BJ 115 ♠7 114 ♥7 113 ♠A 112 ♠8 106 ♠6 105 ♠2 101 ♥A 12 ♥8 6 ♥6 5 ♦2 1"),
    ("RJ", "RJ 15 BJ 14 ♦7 13 ♠A 12 ♥2 1"),
    (None, "♣7 113 RJ 116 ♠A 12"),
])
def test_card_value(trump_suit, values):
    words = values.split()
    for name, value in zip(words[::2], words[1::2]):
        assert rc.card_value(card(name), trump_suit, "7") == int(value), name


def test_hand_order():
    hand = cards("♣2 ♠A ♦7 ♥2 ♥A ♣7 ♥7 BJ RJ ♦K ♣K")
    hand.sort(key=lambda c: rc.card_sort_key(c, trump_suit="♥", trump_rank="7"))
    assert hand == cards("RJ BJ ♥7 ♦7 ♣7 ♥A ♥2 ♠A ♣K ♣2 ♦K")
    assert rc.get_cards_of_suit(hand, "♥", "♥", "7") == rc.get_cards_of_suit(hand, "TRUMP", "♥", "7") == hand[:7]
    assert rc.get_cards_of_suit(hand, "♣", "♥", "7") == cards("♣K ♣2")


@pytest.mark.parametrize("trump_suit, held, tractors", [
    ("♠", "♥A ♥K ♥Q ♥J", ["♥A ♥K ♥Q"]),
    ("♠", "♥A ♥K ♥Q ♥J ♥10", ["♥A ♥K ♥Q", "♥J ♥10"]),
    ("♠", "♥8 ♥6", ["♥8 ♥6"]),
    ("♠", "♥7 ♦7", []),
    ("♠", "BJ ♠7 ♥7 ♦7 ♠A", ["BJ ♠7 ♥7", "♦7 ♠A"]),
    ("♠", "♦7 ♥7 ♠A", ["♥7 ♠A"]),
    ("♠", "♠7 ♥7 ♣7 ♦7 ♠A", ["♠7 ♥7", "♦7 ♠A"]),
    ("♠", "♠2 ♥A", []),
    ("RJ", "RJ BJ ♥7 ♦7", ["RJ BJ ♥7"]),
    (None, "BJ ♥7", []),
])
def test_tractors(trump_suit, held, tractors):
    found, runs = rc.get_pairs_tractors(pairs(held), trump_suit, "7")
    assert runs == [cards(run) for run in tractors]
    assert found == rc.get_pairs(pairs(held), trump_suit, "7")
    assert [c for c in found for _ in range(2)] == rc.get_pairs_duplicated(pairs(held), trump_suit, "7")


def test_tractors_are_cut_to_answer():
    split, answer = rc.split_tractor_by_lengths, rc.find_tractor_follow_response
    a, b, c, d, e = "abcde"
    assert split([[a, b], [c, d]], [2, 2]) == [[[a, b], [c, d]], [[c, d], [a, b]]]
    assert split([[a, b, c, d]], [2, 2]) == [[[a, b], [c, d]], [[b, c], [a, d]], [[c, d], [a, b]]]
    assert split([[a, b, c]], [2, 2]) == [] and split([], []) == [[]]
    assert answer([[1, 2], [3, 4, 5]], [[a, b, c], [d, e]]) == [[d, e], [a, b, c]]
    assert answer([[1, 2]], [[a, b, c]]) == [[a, b]] and answer([], [[a, b]]) == []
    with pytest.raises(TypeError, match="candidate_tractors"):
        answer([], None)


@pytest.mark.parametrize("trump_suit, play, pattern", [
    ("♠", "", "invalid"),
    ("♠", "RJ", "single"),
    ("♠", "♥A ♠A", "junk"),
    ("♠", "♥7 ♥A", "junk"),
    ("♠", "♠7 ♠A BJ", "flush_singles_only"),
    ("♠", "♥7 ♥7", "pairs"),
    ("♠", "RJ RJ BJ", "flush_singles_pairs"),
    ("♠", "♠7 ♠7 ♥7 ♥7", "tractor"),
    ("♠", "♥A ♥A ♥K ♥K ♥Q ♥Q", "tractor"),
    ("♠", "♥7 ♥7 ♦7 ♦7", "flush_pairs_only"),
    ("♠", "♥A ♥A ♥K ♥K ♥Q ♥Q ♥J ♥J", "flush_pairs_tractors"),
    ("♠", "♥A ♥A ♥K ♥K ♥Q ♥Q ♥J ♥J ♥10 ♥10", "flush_tractors_only"),
    ("♠", "♥A ♥A ♥K ♥K ♥Q", "flush_singles_tractors"),
    ("♠", "♥A ♥A ♥K ♥K ♥5 ♥5 ♥3", "flush_singles_pairs_tractors"),
    ("RJ", "♥7 ♦7", "flush_singles_only"),
    (None, "RJ RJ BJ BJ", "tractor"),
])
def test_pattern(trump_suit, play, pattern):
    assert rc.detect_pattern(cards(play), trump_suit, "7") == pattern
    assert rc.is_valid_lead(cards(play), trump_suit, "7") == (pattern not in ("invalid", "junk"))


@pytest.mark.parametrize("lead, response, matches", [
    ("♥A", "♥3", True),
    ("♥A", "♠3", True),
    ("♥A", "♣A", False),
    ("♥A", "♥3 ♥4", False),
    ("♥A ♥A", "♥K ♥Q", False),
    ("♥A ♥K", "♥3 ♠3", False),
    ("♥A ♥K ♥Q", "♠3 ♠3 ♠4", True),
    ("♥3 ♥3 ♥9 ♥9", "♠8 ♠8 ♠9 ♠9", True),
    ("♥8 ♥8 ♥9 ♥9", "♥2 ♥2 ♥9 ♥9", False),
    ("♥A ♥A ♥K ♥Q", "♠2 ♠3 ♠4 ♠5", False),
    ("♥A ♥A ♥K ♥Q", "♠2 ♠2 ♠5 ♠5", True),
    ("♥A ♥A ♥K ♥Q", "♠2 ♠2 ♠3 ♠3", False),  # a tractor is no flush
    ("♥A ♥A ♥K ♥K ♥3", "♠A ♠A ♠K ♠K ♠3", True),
    ("♥A ♥A ♥K ♥K ♥3", "♠A ♠A ♠J ♠J ♠3", False),
    ("♥A ♥A ♥K ♥K ♥9 ♥9 ♥3 ♥2", "♠A ♠A ♠K ♠K ♠Q ♠Q ♠3 ♠2", True),
])
def test_exact_answer(lead, response, matches):
    pattern = rc.detect_pattern(cards(lead), "♠", "7")
    assert rc.is_exact_pattern_match(pattern, cards(lead), cards(response), "♠", "7") == matches


@pytest.mark.parametrize("lead, other_hand, held_to, status", [
    ("♥A ♥K", "♥Q ♥3 ♠A RJ", "♥A ♥K", "success"),
    ("♥A ♥K", "♥A", "♥K", "fail_single"),
    ("♥A ♥K", "♥K", "♥A ♥K", "success"),
    ("♥7 ♠7", "♣7", "♥7 ♠7", "success"),
    ("♥7 ♠7", "BJ", "♥7", "fail_single"),
    ("♥A ♥A ♥4 ♥4", "♥5 ♥5", "♥4 ♥4", "fail_pair"),
    ("♥A ♥A ♥4 ♥4", "♥K ♥Q", "♥A ♥A ♥4 ♥4", "success"),
    ("♥K ♥K ♥Q ♥Q ♥5 ♥5 ♥4 ♥4", "♥9 ♥9 ♥8 ♥8", "♥5 ♥4 ♥5 ♥4", "fail_tractor"),
])
def test_flush_lead(lead, other_hand, held_to, status):
    played = cards(lead)
    hands = [cards("♥A ♥A ♥K RJ RJ"), [], cards(other_hand), []]
    answer = rc.is_valid_flush_lead(rc.detect_pattern(played, "♠", "7"), played, 0, hands, "♠", "7")
    assert answer == (cards(held_to), status)
    assert (answer[0] is played) == (status == "success")


@pytest.mark.parametrize("lead, hand, answer", [
    ("♠K", "♠3 ♥2 ♠9 ♠A", ("enough", True, "♠3 ♠9 ♠A")),
    ("♣9 ♣9", "♣K ♣5 ♣5 ♣J ♣J", ("enough", True, "♣5 ♣5 ♣J ♣J")),
    ("♣9 ♣9", "♣K ♣5 ♦2 ♣J", ("enough", False, "♣K ♣5 ♣J")),
    ("♣9 ♣9", "♠2 ♣K ♠2 ♥3 ♥3", ("shorter", 1, "♠2 ♠2 ♥3 ♥3 ♣K")),
    ("♣9 ♣9", "♠2 ♥3 ♦4 ♥3", (None, True, "♥3 ♥3 ♠2 ♦4")),
    ("♣9 ♣9", "♠2 ♥3 ♦4 ♥4", (None, False, "♠2 ♥3 ♦4 ♥4")),
    ("♣9 ♣9 ♣8 ♣8 ♣6 ♣6", "♣A ♣A ♣K ♣K ♣Q ♣Q ♣J ♣J",
     ("enough", True, "♣A ♣A ♣K ♣K ♣Q ♣Q ♣K ♣K ♣Q ♣Q ♣J ♣J")),
    ("♥A ♥A", "♥K ♠3 ♠3 ♠4 ♠4 ♣9 ♣9 ♦2 ♦5", ("shorter", 1, "♣9 ♣9 ♦2 ♦5 ♥K")),
    ("♥A", "♠2 ♠2 ♠9 ♠9 ♣5 ♣5 ♦3 ♦J", (None, False, "♦3 ♦J")),
    ("RJ", "♠2 ♠2 ♠9 ♠9 ♣5 ♣5 ♦3 ♦3", (None, False, "")),
])
def test_follow_obligation(lead, hand, answer):
    suit, pattern, candidate = rc.find_matching_pattern(cards(hand), cards(lead), "♥", "7")
    assert (suit, pattern, candidate) == (answer[0], answer[1], cards(answer[2]))
    assert type(pattern) is type(answer[1])


@pytest.mark.parametrize("plays, winner", [
    (["♠K"], 0),
    (["♠K", "♠A", "♥2", "♣A"], 2),
    (["♠A", "♠A"], 0),
    (["♠3", "♥4", "♥4"], 1),
    (["♠3", "♥4", "♥5"], 2),
    (["♠3", "♣7", "♦7"], 1),
    (["♠3", "", "", ""], 0),
    (["♠A ♠A", "♥2 ♥3", "♥2 ♥2"], 2),
    (["♠A ♠A ♠K", "♥2 ♥2 ♥A", "♥3 ♥3 ♥4"], 2),
])
def test_trick_winner(plays, winner):
    trick = [(f"player {i}", cards(play)) for i, play in enumerate(plays)]
    assert rc.get_winner(trick, "♥", "7") == f"player {winner}"


def test_scores():
    assert rc.calculate_score([(0, cards("♠5 ♥10")), (1, cards("♣K ♦A"))]) == 25
    assert [rc.calculate_total_score(*s) for s in [(50, 20, 2), (50, 0, 0), (0, 25, 4)]] == [130, 50, 400]
    with pytest.raises(IndexError):
        rc.get_winner([], "♥", "7")


def test_bottom():
    deck = rc.create_deck()
    random.Random(5).shuffle(deck)
    hand, bottom = deck[:25], deck[25:33]
    full, empty = rc.pickup_bottom(hand, bottom, "♥", "7")
    assert empty == [] and sorted(full) == sorted(hand + bottom) and len(hand) == 25
    kept, laid_back = rc.discard_bottom(full, "♥", "7")
    assert len(laid_back) == 8 and sorted(kept + laid_back) == sorted(full)
    assert rc.pickup_bottom(kept, [], "♥", "7")[0] == kept


top_ten = "RJ RJ BJ BJ ♥7 ♥7 ♠7 ♣7 ♦7 ♥A "


@pytest.mark.parametrize("rest, laid_back", [
    # single low cards, then pairs, then single kings and aces, then tractors
    ("♥2 ♠A ♠K ♠5 ♠5 ♠3 ♣10 ♣10 ♣9 ♣9 ♦3 ♦2", "♦2 ♠3 ♦3 ♥2 ♠5 ♠5 ♠K ♠A"),
])
def test_discard_order(rest, laid_back):
    assert rc.discard_bottom(cards(top_ten + rest), "♥", "7")[1] == cards(laid_back)


@pytest.mark.parametrize("called_suit_cards, others, laid_back", [
    ("♥K ♥9 ♥9", "♠A ♠9 ♠8 ♠6 ♣5 ♣4 ♦2", "♥K ♥9 ♥9 ♦2 ♣4 ♣5 ♠6 ♥7"),
    ("♥K ♥K ♥9 ♥9 ♥5 ♥5 ♥3 ♥3", "♠9 ♠8", "♥K ♥K ♥9 ♥9 ♥5 ♥5 ♥3 ♥7"),
    ("♥K ♥K ♥9 ♥8 ♥6 ♥5 ♥3 ♥2", "♠9 ♠8", "♥K ♥K ♥9 ♥8 ♥6 ♥5 ♥3 ♥7"),
])
def test_discard_of_a_lone_host(called_suit_cards, others, laid_back):
    hand = cards("RJ RJ BJ BJ ♥7 ♥7 ♠7 ♣7 ♦7 ♦7 " + called_suit_cards + " " + others)
    kept, bottom = rc.discard_bottom(hand, "♥", "7", is_baguo=True, called_suit="♥")
    assert bottom == cards(laid_back)
    assert kept.count(card("♥7")) == 1 and sorted(kept + bottom) == sorted(hand)
    with pytest.raises(ValueError, match="called_suit must be provided when is_baguo is True"):
        rc.discard_bottom(hand, "♥", "7", is_baguo=True)


@pytest.mark.parametrize("hand, suit", [
    ("♥7 ♥2 ♥3 ♥4 ♥5 ♠7 ♠2 ♠3 ♠4 ♠5 ♠6 ♠8 ♠9", "♠"),
    ("♣7 ♣2 ♣3 ♥7 ♥2 ♥3", "♥"),
    ("♦7 ♠2 ♠3 ♠4 ♠5", "♦"),
    ("♦2", "♠"),
])
def test_trump_choice(hand, suit):
    assert rc.evaluate_hand_strength(cards(hand), "7") == suit
    hands = [cards("♥2"), cards(hand), cards("♣7")]
    if "7" in hand:
        assert rc.choose_trump(hands) == (1, suit, "7")
    with pytest.raises(TypeError, match="hand"):
        rc.evaluate_hand_strength(tuple(cards(hand)), "7")


def test_nobody_has_a_seven():
    owner, suit, rank = rc.choose_trump([cards("♥2")] * 4)
    assert owner == 0 and suit in rc.SUITS and rank == "7"


@pytest.mark.parametrize("holders, defense, partners", [
    ([0, 2], [0, 2], [[2], [3], [0], [1]]),
    ([0, 0], [0], [[0], [2, 3], [1, 3], [1, 2]]),
])
def test_partners(holders, defense, partners):
    seats = [SimpleNamespace(player_id=i, hand=cards("♥2"), partner_id=[]) for i in range(4)]
    for holder in holders:
        seats[holder].hand.append(card("♠7"))
    same, defenders, attackers = rc.find_partners(seats, card("♠7"))
    assert same is seats and defenders == defense
    assert attackers == [i for i in range(4) if i not in defense]
    assert [seat.partner_id for seat in seats] == partners

    with pytest.raises(ValueError):
        rc.find_partners(seats, card("♣7"))
    assert [seat.partner_id for seat in seats] == partners


def test_counter_calls():
    check = rc.check_anti_call
    assert check(["♠", "♦"], [], "♥", True) == (True, ["♠"])
    assert check(["♦"], [], "♦", True) == (False, [])
    assert check(["RJ", "♣"], cards("♣7 ♣2 ♣3 ♣4 ♣5 ♣6 RJ")) == (True, ["♣"])
    assert check(["RJ", "♣"], cards("♠7 RJ RJ BJ ♥2 ♥3 ♥4")) == (True, ["RJ"])
    assert check(["RJ", "♣"], cards("♠7 RJ RJ ♥2 ♥3 ♥4")) == (False, [])


def test_malformed_cards_are_refused_where_they_are_examined():
    broken = ("7",)
    assert rc.detect_pattern([broken], "♠", "7") == "single"
    assert rc.get_pairs([broken, card("♥A"), card("♥A")], "♠", "7") == [card("♥A")]
    for examine in (lambda: rc.card_value(broken, "♠", "7"), lambda: rc.detect_pattern([broken] * 2, "♠", "7"),
                    lambda: rc.card_value(("1", "♠"), "♠", "7")):
        with pytest.raises(ValueError):
            examine()
