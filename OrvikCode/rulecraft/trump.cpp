#include "OrvikCode/rulecraft/trump.h"

#include <algorithm>

#include "OrvikCode/rulecraft/lists.h"

namespace rulecraft {

Trump::Trump(Suit suit, Rank rank) : suit_(suit), rank_(rank) {
    // Without a trump suit the trumps go on from the side suits' scale.
    const bool no_suit = is_joker(suit);
    const int top = no_suit ? 15 : 116;
    for (int code = 0; code < Card::kinds; ++code) {
        const Card card = Card::from_code(code);
        const int position = static_cast<int>(card.rank());
        // The ranks above the trump rank close the gap it leaves.
        const int natural = card.rank() < rank ? position + 1 : position;
        const bool trump = card.is_joker() || card.rank() == rank || card.suit() == suit;
        int value = natural;
        if (card.is_joker()) value = card.suit() == Suit::red_joker ? top : top - 1;
        else if (rank == Rank::none) value = 0;  // no order without a trump rank
        else if (card.rank() == rank) value = no_suit ? 13 : card.suit() == suit ? 114 : 113;
        else if (trump) value = 100 + natural;
        const int place =
            trump ? top - value : 20 + static_cast<int>(card.suit()) * rank_count + rank_count - natural;
        order_[static_cast<std::size_t>(code)] = {static_cast<std::uint8_t>(value),
                                                  static_cast<std::uint8_t>(place),
                                                  trump ? Suit::trump : card.suit()};
    }
}

int Trump::unknown(Card card) {
    throw UnknownCard(card.code() < Card::kinds ? "cards have no order without a trump rank"
                                                : "not a card of the deck");
}

Cards get_cards_of_suit(CardSpan cards, Suit suit, const Trump& trump) {
    const Suit wanted = suit == trump.suit() ? Suit::trump : suit;
    Cards found = keep(cards, [&](Card card) { return trump.suit_of(card) == wanted; });
    sort_descending(found, trump);
    return found;
}

void sort_hand(Cards& hand, const Trump& trump) {
    std::ranges::stable_sort(hand, {}, [&](Card card) { return trump.place(card); });
}

void sort_descending(Cards& cards, const Trump& trump) {
    std::ranges::stable_sort(cards, std::ranges::greater{}, [&](Card card) { return trump.value(card); });
}

void sort_ascending(Cards& cards, const Trump& trump) {
    std::ranges::stable_sort(cards, {}, [&](Card card) { return trump.value(card); });
}

}  // namespace rulecraft
