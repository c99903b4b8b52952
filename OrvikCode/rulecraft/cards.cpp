/*
 * Builds the deck, counts points, removes cards from lists and converts cards to and from text.
 * Lists are treated as multisets: lookups compare by value, and removal takes the first equal copy
 * while the others keep their order. Parsing uses the same two tables as printing, so both
 * directions agree.
 */
#include "OrvikCode/rulecraft/cards.h"

#include <algorithm>

namespace rulecraft {
namespace {

// The entries stand in the order of the enum values, which index them directly; a change to Rank
// or Suit must be matched here.
constexpr std::array<std::string_view, 16> rank_texts{"2",  "3", "4", "5", "6", "7",  "8",  "9",
                                                      "10", "J", "Q", "K", "A", "BJ", "RJ", ""};
constexpr std::array<std::string_view, 8> suit_texts{"♠", "♥", "♣", "♦", "BJ", "RJ", "TRUMP", ""};

}  // namespace

Cards create_deck(int num_decks) {
    Cards deck;
    // A negative number of decks counts as zero, where a plain conversion to std::size_t would
    // give a huge count. Two decks give 108 cards.
    const auto copies = static_cast<std::size_t>(std::max(num_decks, 0));
    for (int code = 0; code < 52; ++code) deck.insert(deck.end(), copies, Card::from_code(code));
    for (std::size_t i = 0; i < copies; ++i) {
        deck.push_back(Card::joker(Suit::black_joker));
        deck.push_back(Card::joker(Suit::red_joker));
    }
    return deck;
}

int point_value(CardSpan cards) {
    int points = 0;
    for (const Card card : cards) points += point_value(card);
    return points;
}

bool contains(CardSpan cards, Card card) { return std::ranges::find(cards, card) != cards.end(); }

bool remove_one(Cards& cards, Card card) {
    const auto found = std::ranges::find(cards, card);
    if (found == cards.end()) return false;
    cards.erase(found);
    return true;
}

void remove_once(Cards& cards, CardSpan removed) {
    // `removed` must not be a view of `cards` itself, since each erase shifts the elements behind
    // it.
    for (const Card card : removed) remove_one(cards, card);
}

std::string_view text(Rank rank) { return rank_texts[static_cast<std::size_t>(rank)]; }
std::string_view text(Suit suit) { return suit_texts[static_cast<std::size_t>(suit)]; }

Rank rank_from(std::string_view text) {
    const auto found = std::ranges::find(rank_texts, text);
    return found == rank_texts.end() ? Rank::none : static_cast<Rank>(found - rank_texts.begin());
}

Suit suit_from(std::string_view text) {
    const auto found = std::ranges::find(suit_texts, text);
    return found == suit_texts.end() ? Suit::none : static_cast<Suit>(found - suit_texts.begin());
}

std::optional<Card> card_from(std::string_view rank_text, std::string_view suit_text) {
    const Rank rank = rank_from(rank_text);
    const Suit suit = suit_from(suit_text);
    if (rank == Rank::none || suit >= Suit::trump) return std::nullopt;
    const bool joker = rank >= Rank::black_joker;
    // A joker's rank and suit share one text: BJ with BJ is accepted, while BJ with RJ or 10 with
    // BJ is refused.
    if (joker ? rank_text != suit_text : is_joker(suit)) return std::nullopt;
    return Card(rank, suit);
}

std::string text(Card card) {
    return "('" + std::string(text(card.rank())) + "', '" + std::string(text(card.suit())) + "')";
}

std::string text(CardSpan cards) {
    // The opening bracket makes the size 1, so the first card gets no comma; an empty list gives
    // [].
    std::string list = "[";
    for (const Card card : cards) list += (list.size() > 1 ? ", " : "") + text(card);
    return list + "]";
}

}  // namespace rulecraft
