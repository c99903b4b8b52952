/*
 * Orders trump-rank cards by a two-part key and names card pictures; both use the same suit digit,
 * so changing it affects both.
 */
#include "OrvikCode/tessaly/table/hand_order.h"

#include <algorithm>

namespace tessaly {

using rulecraft::Card;
using rulecraft::Suit;

int suit_digit(Suit suit) { return suit <= Suit::diamonds ? static_cast<int>(suit) + 1 : 5; }

// With hearts as trump, a heart gives {0, 2} and a spade {1, 1}, so the heart goes first.
std::pair<int, int> trump_rank_card_key(Card card, Suit trump_suit) {
    return {card.suit() == trump_suit ? 0 : 1, suit_digit(card.suit())};
}

void sort_trump_rank_in_hand(rulecraft::Cards& hand, rulecraft::Rank trump_rank, Suit trump_suit) {
    const auto of_rank = [trump_rank](Card card) { return card.rank() == trump_rank; };
    const auto first = std::ranges::find_if(hand, of_rank);
    // Without a card of the rank, first and end both equal hand.end() and nothing moves.
    const auto end = std::find_if(hand.rbegin(), std::make_reverse_iterator(first), of_rank).base();
    std::stable_sort(first, end, [trump_suit](Card a, Card b) {
        return trump_rank_card_key(a, trump_suit) < trump_rank_card_key(b, trump_suit);
    });
}

std::string picture_name(Card card) {
    std::string name(text(card.rank()));
    if (!card.is_joker()) name += std::to_string(suit_digit(card.suit()));
    return name + ".png";
}

}  // namespace tessaly
