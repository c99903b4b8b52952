/*
 * Works out the rules of a round from the arguments alone, without waiting or touching the table,
 * so the phases can ask at any moment. Seats are numbered 0 to 3 and walked in a circle, and the
 * called card, which exists twice, links the host to a partner. note_void is the exception that
 * changes what it is given.
 */
#include "OrvikCode/tessaly/round/round_rules.h"

#include <algorithm>

#include "OrvikCode/tessaly/round/deal_rules.h"

namespace tessaly {

bool all_hold_cards(const Seats& seats) {
    return std::ranges::none_of(seats, [](const rulecraft::Seat* seat) { return seat->hand.empty(); });
}

std::array<int, 4> order_from(int first) {
    // order_from(3) gives 3, 0, 1, 2, and 4 is the same as 0. A negative start would not wrap,
    // because % keeps the sign.
    return {first % 4, (first + 1) % 4, (first + 2) % 4, (first + 3) % 4};
}

// A counter-call needs both cards of a kind. The answer runs from the host round the table and
// leaves out players without such a pair.
std::vector<AntiCaller> counter_calls(const Seats& seats, int host, CardSpan bottom) {
    const auto is_laid = [bottom](Suit kind) {
        return std::ranges::any_of(bottom, [kind](Card card) { return calling_kind(card) == kind; });
    };
    std::vector<AntiCaller> callers;
    for (const int player : order_from(host)) {
        AntiCaller caller{player, {}};
        for (const auto& [kind, count] : seats[static_cast<std::size_t>(player)]->calling_card_counts) {
            // The host's pair does not count once a card of that kind lies in the bottom.
            if (count == 2 && !(player == host && is_laid(kind))) caller.calls.push_back(kind);
        }
        if (!caller.calls.empty()) callers.push_back(std::move(caller));
    }
    return callers;
}

bool holds_both(CardSpan hand, Card called_card) { return std::ranges::count(hand, called_card) == 2; }

// Keeps the order of the hand, and the called card itself is among the results.
Cards possible_trumps(CardSpan hand, Card called_card) {
    Cards trumps;
    std::ranges::copy_if(hand, std::back_inserter(trumps), [called_card](Card card) {
        return card.is_joker() || card.rank() == called_card.rank() || card.suit() == called_card.suit();
    });
    return trumps;
}

rulecraft::Sides sides_of(std::span<const Cards, 4> hands, int host, Card called_card,
                          int last_counter_caller) {
    std::array<Cards, 4> claims;
    claims[static_cast<std::size_t>(host)] = {called_card};
    // The search starts behind the last counter-caller and stops at the first holder who is not
    // the host. With host 0 and last caller 2 it visits 3, 0, 1, 2. If nobody else holds the card,
    // the host's claim stands alone.
    for (const int player : order_from(last_counter_caller + 1)) {
        const auto seat = static_cast<std::size_t>(player);
        if (player == host || !rulecraft::contains(hands[seat], called_card)) continue;
        claims[seat] = {called_card};
        break;
    }
    return rulecraft::find_partners(claims, called_card);
}

// `hand_left` must be the hand after the play, or the last copy would still be found in it. One
// copy from the host reveals nothing, except when the host plays alone against three and has no
// other left.
Reveal reveal_of(const rulecraft::Played& play, CardSpan hand_left, const Sight& sight) {
    const auto shown = std::ranges::count(play.cards, sight.called_card);
    if (shown == 0) return Reveal::none;
    if (shown == 2) return Reveal::both_cards;
    if (play.player != sight.host) return Reveal::by_partner;
    const bool is_last = !rulecraft::contains(hand_left, sight.called_card);
    return sight.is_1v3 && is_last ? Reveal::second_card : Reveal::none;
}

void note_void(rulecraft::VoidMap& voids, const Trick& trick, const rulecraft::Played& play,
               const Trump& trump) {
    // Without a led card there is no suit to follow, and front() would be undefined.
    if (trick.empty() || trick.front().cards.empty()) return;
    const Suit led = trump.suit_of(trick.front().cards.front());
    // One card off the led suit is enough: answering a led pair with one matching card and one
    // other shows that the suit has run out.
    const bool follows =
        std::ranges::all_of(play.cards, [&](Card card) { return trump.suit_of(card) == led; });
    std::vector<int>& players = voids[led];
    if (!follows && !std::ranges::count(players, play.player)) players.push_back(play.player);
}

std::vector<Trick> last_tricks(const std::vector<Trick>& history, int count) {
    // Asking for 5 of 3 tricks gives 3, and a negative count gives none. They stay in the order of
    // play.
    const auto shown = std::clamp<std::ptrdiff_t>(count, 0, std::ssize(history));
    return {history.end() - shown, history.end()};
}

std::vector<std::string> offered_counts(int all) {
    std::vector<std::string> counts;
    // Steps of three, then the full number: 8 gives 1, 4, 7, 8, and 7 gives 1, 4, 7 without a
    // repeat. Zero gives an empty list.
    for (int count = 1; count < all; count += 3) counts.push_back(std::to_string(count));
    if (all > 0) counts.push_back(std::to_string(all));
    return counts;
}

int RoundScore::total() const {
    // Abnormal parts are not added up at all; the round then goes on with a total of 0.
    return is_abnormal() ? 0 : rulecraft::calculate_total_score(table_score, bottom_score, last_trick_length);
}

RoundScore RoundScore::reported() const {
    if (is_abnormal()) return {0, 0, 1};
    // Each part is capped by itself: 120, 90 and 12, if not abnormal, are sent as 120, 80 and 10.
    return {std::min(table_score, 200), std::min(bottom_score, 80), std::min(last_trick_length, 10)};
}

}  // namespace tessaly
