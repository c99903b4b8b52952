"""What a player may do at a table. Each function says what is wrong, or nothing."""
from collections import Counter

from OrvikCode import rulecraft as rules


def has(hand, cards):
    return not Counter(cards) - Counter(hand)


def fault_of_bottom(hand, cards, called_card):
    if len(cards) != 8 or not has(hand, cards):
        return "not eight cards of the hand"
    if cards.count(called_card) == 2:
        return "both called cards are buried"


def fault_of_play(seat, cards, trick, hands, trump):
    if not cards or not has(hands[seat], cards):
        return "not cards of the hand"
    if trick:
        return fault_of_follow(hands[seat], cards, trick[0][1], trump)
    return fault_of_lead(seat, cards, hands, trump)


def fault_of_lead(seat, cards, hands, trump):
    if not rules.is_valid_lead(cards, *trump):
        return "no shape that can be led"
    if standing_lead(seat, cards, hands, trump) != cards:
        return "a part of the lead can be beaten"


def standing_lead(seat, cards, hands, trump):
    """The lead itself, or the part of it that the player is held to."""
    pattern = rules.detect_pattern(cards, *trump)
    if not pattern.startswith("flush"):
        return cards
    return rules.is_valid_flush_lead(pattern, cards, seat, hands, *trump)[0]


def fault_of_follow(hand, cards, lead, trump):
    if len(cards) != len(lead):
        return f"{len(cards)} cards on {len(lead)}"
    suit = rules.get_card_suit(lead[0], *trump)
    held, followed = (rules.get_cards_of_suit(cards_of, suit, *trump) for cards_of in (hand, cards))
    if len(followed) < min(len(held), len(lead)):
        return "cards of the led suit are kept back"
    if len(held) < len(lead):
        return
    if rules.find_matching_pattern(hand, lead, *trump)[1]:
        pattern = rules.detect_pattern(lead, *trump)
        if not rules.is_exact_pattern_match(pattern, lead, cards, *trump):
            return "an answer of the led shape is kept back"
    pairs, pairs_held, pairs_led = (len(rules.get_pairs(some, *trump)) for some in (cards, held, lead))
    if pairs < min(pairs_held, pairs_led):
        return "pairs are kept back"
