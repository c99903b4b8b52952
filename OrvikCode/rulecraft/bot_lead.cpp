/*
 * Picks the cards a computer player leads by trying fixed rules in turn and returning the first
 * result that is not empty. Side suits come first: an ace group, a tractor or pair, one high card.
 * Then come trumps without jokers, a suit the three others are out of, and last the whole hand
 * from its lowest card. The pattern search takes the first match in list order, so the sorting
 * before it decides between high and low play.
 */
#include <optional>

#include "OrvikCode/rulecraft/bot.h"
#include "OrvikCode/rulecraft/choices.h"
#include "OrvikCode/rulecraft/lists.h"
#include "OrvikCode/rulecraft/log.h"

namespace rulecraft {
namespace {

constexpr Card black_joker = Card::joker(Suit::black_joker);
constexpr Card red_joker = Card::joker(Suit::red_joker);

// The red joker's tractors and the jokers' pairs are held back until few cards are left.
bool is_held_back(CardSpan play, Pattern pattern, std::size_t candidates, const Trump& trump) {
    // The whole candidate list is counted, not just the paired cards, so a run with the red joker
    // waits until five or fewer are left.
    if (pattern == Pattern::tractor) return candidates >= 6 && contains(play, red_joker);
    const bool jokers = contains(play, red_joker) || contains(play, black_joker);
    // With a suit as trump, a joker pair is held back at any hand size; with no suit as trump, it
    // may go once three or fewer candidates remain.
    return jokers && !(is_joker(trump.suit()) && candidates <= 3);
}

// The first tractor or pair among the candidates, longer tractors first; nothing when there is none.
Cards try_play_pattern(CardSpan candidates, Pattern pattern, const Trump& trump) {
    const Cards pairs = get_pairs(candidates, trump);
    const Cards paired = keep(candidates, [&](Card card) { return contains(pairs, card); });
    Cards found;
    for (const std::size_t size : {6, 4, 2}) {
        // Sizes 6 and 4 serve tractors and size 2 serves pairs, so a six-card tractor is preferred
        // to any of four cards.
        if ((size == 2) != (pattern == Pattern::pairs)) continue;
        each_choice(paired, size, [&](CardSpan play) {
            if (detect_pattern(play, trump) != pattern) return false;
            if (is_held_back(play, pattern, candidates.size(), trump)) return false;
            found.assign(play.begin(), play.end());
            return true;
        });
        if (!found.empty()) break;
    }
    return found;
}

Cards tractor_or_pair(CardSpan candidates, const Trump& trump) {
    const Cards tractor = try_play_pattern(candidates, Pattern::tractor, trump);
    return tractor.empty() ? try_play_pattern(candidates, Pattern::pairs, trump) : tractor;
}

// The first ace of a side suit, with the kings and queens that make it worth playing together.
Cards ace_group(CardSpan side_cards) {
    const auto ace = std::ranges::find(side_cards, Rank::ace, &Card::rank);
    if (ace == side_cards.end()) return {};
    const auto same_suit = [&](Rank rank) {
        return keep(side_cards, [&](Card card) { return card == Card(rank, ace->suit()); });
    };
    const Cards aces = same_suit(Rank::ace);
    const Cards kings = same_suit(Rank::king);
    const Cards queens = same_suit(Rank::queen);
    // A lone ace takes kings along only when both are there. Of two aces, A A K Q Q goes out
    // whole, A A K Q as A A K, and A A Q Q as the aces alone.
    if (aces.size() == 1) return kings.size() >= 2 ? joined(aces, kings) : aces;
    const bool with_queens =
        (kings.size() == 1 && queens.size() >= 2) || (kings.size() == 2 && !queens.empty());
    return joined(joined(aces, kings), with_queens ? queens : Cards{});
}

// All cards of a suit that the three others are out of.
Cards void_suit(const Seat& seat) {
    for (const auto& [suit, players] : seat.suit_empty_players) {
        if (players.size() != 3 || std::ranges::find(players, seat.player_id) != players.end()) continue;
        write(Level::debug, "Player ", seat.player_id,
              " has suit_empty_players: ", to_text(seat.suit_empty_players));
        Cards cards = get_cards_of_suit(seat.hand, suit, seat.trump);
        // Three cards of a side suit are enough, but trumps qualify only when the hand holds
        // nothing else.
        if (suit == Suit::trump ? cards.size() == seat.hand.size() : cards.size() >= 3) return cards;
    }
    return {};
}

}  // namespace

Cards choose_lead(const Seat& seat) {
    const Trump& trump = seat.trump;
    const Cards side_cards = keep(seat.hand, [&](Card card) { return !trump.is_trump(card); });
    if (Cards aces = ace_group(side_cards); !aces.empty()) return aces;

    Cards descending = side_cards;
    sort_descending(descending, trump);
    if (Cards play = tractor_or_pair(descending, trump); !play.empty()) return play;

    const int king = 11;
    const auto high = std::ranges::find_if(side_cards, [&](Card card) { return trump.value(card) >= king; });
    if (high != side_cards.end()) return {*high};

    Cards trumps = keep(seat.hand, [&](Card card) { return trump.is_trump(card) && !card.is_joker(); });
    sort_descending(trumps, trump);
    if (Cards play = tractor_or_pair(trumps, trump); !play.empty()) return play;

    if (Cards cards = void_suit(seat); !cards.empty()) return cards;

    // Jokers, left out of the trump step, can be paired here; if is_held_back refuses them, the
    // lowest card goes out singly.
    Cards ascending = seat.hand;
    sort_ascending(ascending, trump);
    if (Cards play = tractor_or_pair(ascending, trump); !play.empty()) return play;
    return ascending.empty() ? Cards{} : Cards{ascending.front()};
}

}  // namespace rulecraft
