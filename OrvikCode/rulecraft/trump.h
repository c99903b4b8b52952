// The order of cards under a trump suit and a trump rank.
#pragma once

#include <array>
#include <stdexcept>

#include "OrvikCode/rulecraft/cards.h"

namespace rulecraft {

struct UnknownCard : std::invalid_argument {
    using std::invalid_argument::invalid_argument;
};

// The trumps of a round. Jokers and cards of the trump rank are trumps whatever the suit.
class Trump {
  public:
    explicit Trump(Suit suit = Suit::none, Rank rank = lead_rank);

    Suit suit() const { return suit_; }
    Rank rank() const { return rank_; }

    // Higher is stronger; side-suit cards have 1 to 12, equal across suits.
    // Like the others below it throws UnknownCard for a card that is not of the deck.
    int value(Card card) const {
        const Entry& entry = at(card);
        return entry.value ? entry.value : unknown(card);
    }
    // The suit that the card follows: `Suit::trump` for every trump.
    Suit suit_of(Card card) const {
        const Entry& entry = at(card);
        if (entry.suit == Suit::none) unknown(card);
        return entry.suit;
    }
    bool is_trump(Card card) const { return suit_of(card) == Suit::trump; }
    // Trump whatever the suit: a joker or a card of the trump rank.
    bool is_top(Card card) const { return card.is_joker() || card.rank() == rank_; }
    // Its place in a sorted hand: trumps first, then ♠ ♥ ♣ ♦, each from the strongest down.
    int place(Card card) const {
        value(card);
        return at(card).place;
    }

    bool operator==(const Trump& other) const { return suit_ == other.suit_ && rank_ == other.rank_; }

  private:
    struct Entry {
        std::uint8_t value = 0;
        std::uint8_t place = 0;
        Suit suit = Suit::none;
    };
    const Entry& at(Card card) const { return order_[static_cast<std::size_t>(card.code())]; }
    [[noreturn]] static int unknown(Card card);

    Suit suit_;
    Rank rank_;
    std::array<Entry, Card::codes> order_{};
};

// The cards that follow `suit`, strongest first; the trump suit's own name stands for all trumps.
Cards get_cards_of_suit(CardSpan cards, Suit suit, const Trump& trump);

// Display order; cards of equal place keep their order.
void sort_hand(Cards& hand, const Trump& trump);

// Strongest first, and weakest first; cards of equal value keep their order.
void sort_descending(Cards& cards, const Trump& trump);
void sort_ascending(Cards& cards, const Trump& trump);

}  // namespace rulecraft
