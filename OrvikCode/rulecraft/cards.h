// Cards of a double deck: what they are called and what they count.
#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace rulecraft {

enum class Rank : std::uint8_t {
    two,
    three,
    four,
    five,
    six,
    seven,
    eight,
    nine,
    ten,
    jack,
    queen,
    king,
    ace,
    black_joker,
    red_joker,
    none
};

// Besides the suits of cards: `trump`, the suit that every trump follows, and `none`.
// As a trump suit, a joker means that no suit is trump, `none` that nobody has called yet.
enum class Suit : std::uint8_t { spades, hearts, clubs, diamonds, black_joker, red_joker, trump, none };

inline constexpr std::array suits{Suit::spades, Suit::hearts, Suit::clubs, Suit::diamonds};
inline constexpr int rank_count = 13;

// The trump rank of every game.
inline constexpr Rank lead_rank = Rank::seven;

constexpr bool is_joker(Suit suit) { return suit == Suit::black_joker || suit == Suit::red_joker; }

// One byte. The two copies of a card are equal, so lists of cards are multisets.
class Card {
  public:
    constexpr Card() = default;
    constexpr Card(Rank rank, Suit suit)
        : code_(rank >= Rank::black_joker ? static_cast<std::uint8_t>(39 + static_cast<int>(rank))
                                          : static_cast<std::uint8_t>(static_cast<int>(suit) * rank_count +
                                                                      static_cast<int>(rank))) {}
    static constexpr Card joker(Suit colour) {
        return {colour == Suit::red_joker ? Rank::red_joker : Rank::black_joker, colour};
    }

    // 0 to 51 by suit and rank, then the jokers. Codes from `kinds` to 63 stand for cards that are not of the
    // deck: they can be held and compared, but have neither rank nor strength.
    static constexpr int kinds = 54;
    static constexpr int codes = 64;
    static constexpr Card from_code(int code) {
        Card card;
        card.code_ = static_cast<std::uint8_t>(code);
        return card;
    }
    constexpr int code() const { return code_; }
    constexpr std::uint64_t bit() const { return std::uint64_t{1} << code_; }

    constexpr Rank rank() const {
        if (code_ >= kinds) return Rank::none;
        return static_cast<Rank>(code_ < 52 ? code_ % rank_count : code_ - 39);
    }
    constexpr Suit suit() const {
        if (code_ >= kinds) return Suit::none;
        return static_cast<Suit>(code_ < 52 ? code_ / rank_count : code_ - 48);
    }
    constexpr bool is_joker() const { return code_ == 52 || code_ == 53; }

    constexpr bool operator==(const Card&) const = default;

  private:
    std::uint8_t code_ = 0;
};

using Cards = std::vector<Card>;
using CardSpan = std::span<const Card>;

// Unshuffled: suit by suit with the copies of a card side by side, the jokers last.
Cards create_deck(int num_decks = 2);

// 5 for a five, 10 for a ten or a king.
constexpr int point_value(Card card) {
    const Rank rank = card.rank();
    return rank == Rank::five ? 5 : rank == Rank::ten || rank == Rank::king ? 10 : 0;
}
int point_value(CardSpan cards);

// Kings and tens: what the computer player gives to a partner and withholds from others.
constexpr bool is_point_card(Card card) { return point_value(card) == 10; }

bool contains(CardSpan cards, Card card);

// Takes out one copy; answers whether there was one.
bool remove_one(Cards& cards, Card card);
// Takes out one copy for each card of `removed`; cards that are not there change nothing.
void remove_once(Cards& cards, CardSpan removed);

// "♠", "10", "BJ", "TRUMP"; empty for `none`.
std::string_view text(Rank rank);
std::string_view text(Suit suit);
// `none` for an unknown text.
Rank rank_from(std::string_view text);
Suit suit_from(std::string_view text);
std::optional<Card> card_from(std::string_view rank, std::string_view suit);

// As the log shows them: ('10', '♥') and [('K', '♠'), ('K', '♠')].
std::string text(Card card);
std::string text(CardSpan cards);

}  // namespace rulecraft
