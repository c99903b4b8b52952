/*
 * Settles the calls before play: which seat calls trump and in which suit, how the called card
 * splits the seats into two sides, and which counter-calls can be made over the one in force. The
 * functions share no state; each works from the hands or calls passed in, and seats are numbered
 * by their place in the list of hands.
 */
#include "OrvikCode/rulecraft/calls.h"

#include <algorithm>
#include <stdexcept>

namespace rulecraft {

Suit evaluate_hand_strength(CardSpan hand, Rank trump_rank) {
    const auto length = [&](Suit suit) {
        if (!contains(hand, Card(trump_rank, suit))) return std::ptrdiff_t{0};
        return std::ranges::count(hand, suit, &Card::suit);
    };
    // The first maximum wins, so ties go by the order of `suits`, spades first. A hand without any
    // trump-rank card scores 0 throughout and also gets spades; choose_trump avoids this by asking
    // only about hands with a seven.
    return *std::ranges::max_element(suits, {}, length);
}

std::optional<TrumpCall> choose_trump(std::span<const Cards> hands) {
    for (std::size_t seat = 0; seat < hands.size(); ++seat)
        if (std::ranges::find(hands[seat], lead_rank, &Card::rank) != hands[seat].end())
            return TrumpCall{static_cast<int>(seat), evaluate_hand_strength(hands[seat])};
    return std::nullopt;
}

Sides find_partners(std::span<const Cards> hands, Card called_card) {
    Sides sides;
    for (std::size_t seat = 0; seat < hands.size(); ++seat) {
        // Each hand is counted once, so a seat with both copies becomes the lone defender.
        const bool holder = sides.defense.size() < 2 && contains(hands[seat], called_card);
        (holder ? sides.defense : sides.attack).push_back(static_cast<int>(seat));
    }
    if (sides.defense.empty()) throw std::invalid_argument("no player holds the called card");

    sides.partners.resize(hands.size());
    // With holders 0 and 2 of four, 0 pairs with 2 and 1 with 3. With seat 2 alone, it lists
    // itself, and 0, 1 and 3 list each other.
    for (const std::vector<int>* side : {&sides.defense, &sides.attack})
        for (const int player : *side)
            for (const int other : *side)
                if (other != player || sides.defense == std::vector{player})
                    sides.partners[static_cast<std::size_t>(player)].push_back(other);
    return sides;
}

int anti_call_value(Suit call) {
    switch (call) {
        case Suit::diamonds:
            return 1;
        case Suit::clubs:
            return 2;
        case Suit::hearts:
            return 3;
        case Suit::spades:
            return 4;
        case Suit::black_joker:
            return 5;
        case Suit::red_joker:
            return 6;
        default:
            return 0;
    }
}

std::vector<Suit> check_anti_call(std::vector<Suit> anti_suits, CardSpan hand, Suit anti_called_trump,
                                  bool is_user) {
    std::ranges::stable_sort(anti_suits, {}, anti_call_value);
    std::vector<Suit> answer;
    for (const Suit call : anti_suits) {
        // An equal call does not beat the one in force. The ascending sort makes the first call
        // that passes the strength test the weakest one.
        if (anti_call_value(call) <= anti_call_value(anti_called_trump)) continue;
        if (!is_user) {
            const Trump trump(is_joker(call) ? Suit::none : call);
            const auto trumps = std::ranges::count_if(hand, [&](Card card) { return trump.is_trump(card); });
            if (trumps < (is_joker(call) ? 4 : 7)) continue;
        }
        answer.push_back(call);
        if (!is_user) break;
    }
    return answer;
}

}  // namespace rulecraft
