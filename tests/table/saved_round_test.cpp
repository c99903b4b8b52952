/*
 * Checks that a saved round is taken up again only if its parts fit together. One sound round
 * serves as the model, and each fault is put into a fresh copy of it, so a round that is still
 * accepted points to the one rule that failed.
 */
#include "OrvikCode/tessaly/table/saved_round.h"

#include <gtest/gtest.h>

#include <functional>

#include "cards_of.h"

namespace tessaly {
namespace {

SavedRound saved_round() {
    SavedRound round;
    round.called_suit = round.trump_suit = Suit::hearts;
    round.host_player = 1;
    round.saved_trick_winner = 2;
    // Eight cards, as a bottom has; the hands below are equal in size, and the two called sevens
    // lie with players 1 and 2, who form one team.
    round.bottom_cards = cards_of("2♣ 3♣ 4♣ 5♣ 6♣ 8♣ 9♣ 10♣");
    round.saved_hands = {cards_of("2♠ 2♠"), cards_of("3♠ 7♥"), cards_of("4♠ 7♥"), cards_of("RJ BJ")};
    round.saved_partners = {{{3}, {2}, {1}, {0}}};
    round.saved_teams = {{{1, 2}, {0, 3}}};
    round.trick_history = {
        {{1, cards_of("A♠")}, {2, cards_of("K♠")}, {3, cards_of("Q♠")}, {0, cards_of("J♠")}}};
    round.suit_empty_players = {{Suit::spades, {3}}};
    return round;
}

TEST(SavedRound, IsPlayedOnOnlyWhenItIsSound) {
    EXPECT_TRUE(saved_round().is_playable());
    // Players are numbered 0 to 3, so 4, -1, 7 and 99 are nobody. In the teams, player 3 may not
    // join 1 and 2 while still listed with 0. Taking one card from a hand leaves the four unequal,
    // and a third 7♥ is more than two decks contain.
    const std::pair<const char*, std::function<void(SavedRound&)>> faults[] = {
        {"no called suit", [](SavedRound& round) { round.called_suit = Suit::none; }},
        {"no trump", [](SavedRound& round) { round.trump_suit = Suit::none; }},
        {"no host", [](SavedRound& round) { round.host_player.reset(); }},
        {"another host", [](SavedRound& round) { round.host_player = 4; }},
        {"another leader", [](SavedRound& round) { round.saved_trick_winner = -1; }},
        {"another partner", [](SavedRound& round) { round.saved_partners[3] = {99}; }},
        {"another defender",
         [](SavedRound& round) {
             round.saved_teams[0] = {1, 7};
         }},
        {"a player on both sides",
         [](SavedRound& round) {
             round.saved_teams[0] = {1, 2, 3};
         }},
        {"another void", [](SavedRound& round) { round.suit_empty_players[Suit::clubs] = {4}; }},
        {"another player in a trick", [](SavedRound& round) { round.trick_history[0][1].player = 4; }},
        {"a trick without lead", [](SavedRound& round) { round.trick_history.emplace_back(); }},
        {"hands gone", [](SavedRound& round) { round.saved_hands = {}; }},
        {"a card gone", [](SavedRound& round) { round.saved_hands[2].pop_back(); }},
        {"a third seven", [](SavedRound& round) { round.saved_hands[0][0] = cards_of("7♥")[0]; }},
    };
    for (const auto& [what, spoil] : faults) {
        SavedRound round = saved_round();
        // Each change works on this copy only, so the order of the faults does not matter.
        spoil(round);
        EXPECT_FALSE(round.is_playable()) << what;
    }
}

}  // namespace
}  // namespace tessaly
