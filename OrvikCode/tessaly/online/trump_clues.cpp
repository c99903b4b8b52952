/*
 * Gathers evidence from the tricks of a round and tests a possible trump against it. note_hands
 * collects pairs and the plays that followed a lead, note_end holds back a finished trick, and
 * note_leader completes it with its winner. better_calls and could_be only read what was gathered.
 * A trick with plays possibly lost in an outage is left out of the won ones.
 */
#include "OrvikCode/tessaly/online/trump_clues.h"

#include <algorithm>

#include "OrvikCode/rulecraft/calls.h"
#include "OrvikCode/tessaly/round/round_rules.h"
#include "OrvikCode/tessaly/table/play_check.h"

namespace tessaly {

void TrumpClues::note_hands(const std::array<Cards, 4>& hands, const Trick& trick) {
    for (const Suit code :
         {Suit::diamonds, Suit::clubs, Suit::hearts, Suit::spades, Suit::black_joker, Suit::red_joker}) {
        const Card card = is_joker(code) ? Card::joker(code) : Card(rulecraft::lead_rank, code);
        const auto has_pair = [card](const Cards& cards) { return holds_both(cards, card); };
        // The search starts at the second hand because the first is the local player's. The count
        // keeps each code in pairs_ once.
        if (std::ranges::count(pairs_, code) == 0 && std::any_of(hands.begin() + 1, hands.end(), has_pair))
            pairs_.push_back(code);
    }
    for (auto play = trick.begin(); play != trick.end(); ++play) {
        // The leader had no suit to follow, so that play proves nothing.
        if (play == trick.begin()) continue;
        // The stored trick ends with this player's own play: for the third player it holds three
        // plays, not the whole trick.
        follows_.push_back({hands[static_cast<std::size_t>(play->player)], Trick(trick.begin(), play + 1)});
    }
}

void TrumpClues::note_end(const Trick& trick) {
    if (trick.size() == 4 && !may_lack_plays_) last_trick_ = trick;
    // Cleared even when the trick was dropped, since the doubt covers only the plays up to this
    // end.
    may_lack_plays_ = false;
}

void TrumpClues::note_leader(int leader) {
    // The exchange empties last_trick_, so a second call can't credit the same trick twice.
    const Trick last = std::exchange(last_trick_, {});
    // After an outage another trick may have come between.
    if (!last.empty() && !may_lack_plays_) won_.emplace_back(last, leader);
}

// When both joker pairs were seen, the one noted first is listed and the other skipped.
std::vector<Suit> TrumpClues::better_calls(Suit call) const {
    std::vector<Suit> calls;
    for (const Suit other : pairs_) {
        const bool is_same_trump =
            rulecraft::is_joker(other) &&
            (rulecraft::is_joker(call) || std::ranges::any_of(calls, rulecraft::is_joker));
        if (!is_same_trump && rulecraft::anti_call_value(other) > rulecraft::anti_call_value(call))
            calls.push_back(other);
    }
    return calls;
}

bool TrumpClues::could_be(const Trump& trump) const {
    const auto follows_suit = [&trump](const Follow& follow) {
        const auto& [player, cards] = follow.trick.back();
        return check_play(player, follow.hand, cards, follow.trick, {}, trump).refusal == Refusal::none;
    };
    const auto is_won = [&trump](const auto& trick_and_winner) {
        return get_winner(trick_and_winner.first, trump) == trick_and_winner.second;
    };
    // With nothing gathered yet both checks hold, so every trump is possible.
    return std::ranges::all_of(follows_, follows_suit) && std::ranges::all_of(won_, is_won);
}

}  // namespace tessaly
