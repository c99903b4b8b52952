/*
 * Plays rounds from the shuffle to the final score. `play_game` deals a fresh deck, settles trumps
 * and hands the sorted cards to four bots. `simulate_round` then lets the owner of the bottom
 * exchange cards and runs trick after trick, the winner of each leading the next. The players hold
 * the hands, and the round takes the played cards out of them.
 */
#include "OrvikCode/rulecraft/selfplay.h"

#include <algorithm>

#include "OrvikCode/rulecraft/bottom.h"
#include "OrvikCode/rulecraft/calls.h"
#include "OrvikCode/rulecraft/log.h"

namespace rulecraft {
namespace {

constexpr std::size_t seat_count = 4;
constexpr std::size_t hand_size = 25;

}  // namespace

Deal deal_cards(Cards& deck, const Random& random) {
    // A Fisher-Yates shuffle from the back: `random(i)` gives 0 to i - 1, so a card may also stay
    // in its place. The caller's deck is reordered.
    for (std::size_t i = deck.size(); i > 1; --i)
        std::swap(deck[i - 1], deck[static_cast<std::size_t>(random(static_cast<int>(i)))]);
    Deal deal;
    CardSpan rest = deck;
    for (std::size_t seat = 0; seat < seat_count; ++seat) {
        // A short deck gives short hands: 60 cards are dealt as 25, 25, 10 and 0, with nothing
        // left for the bottom.
        const std::size_t count = std::min(hand_size, rest.size());
        deal.hands.emplace_back(rest.begin(), rest.begin() + static_cast<std::ptrdiff_t>(count));
        rest = rest.subspan(count);
    }
    deal.bottom.assign(rest.begin(), rest.end());
    return deal;
}

int simulate_round(std::span<Player* const> players, const Trump& trump, int starting_player,
                   CardSpan bottom_cards, int bottom_owner) {
    Player& owner = *players[static_cast<std::size_t>(bottom_owner)];
    // The exchange comes before the first trick, and the discarded cards are kept to be counted at
    // the end.
    Discard discard = discard_bottom(pickup_bottom(owner.hand(), bottom_cards, trump), trump);
    owner.set_hand(std::move(discard.hand));

    // The difference can be negative, so it is compared with 0 and not 1: for starting player 3,
    // seat 0 gives -3 % 2 = -1 and attacks.
    const auto attacks = [&](int player) { return (player - starting_player) % 2 != 0; };
    const int attacker = (starting_player + 1) % 2;
    write(Level::debug, "Player ", bottom_owner, " receives bottom cards: ", bottom_cards);
    write(Level::debug, " and discards: ", discard.bottom);
    write(Level::debug, "Defense: Players ", std::vector{starting_player, (starting_player + 2) % 4},
          ", Attack: Players ", std::vector{attacker, attacker + 2});

    int trick_winner = starting_player;
    int attack_score = 0;
    while (std::ranges::none_of(players, [](const Player* player) { return player->hand().empty(); })) {
        Trick trick;
        for (int i = 0; i < 4; ++i) {
            const int id = (trick_winner + i) % 4;
            Player& player = *players[static_cast<std::size_t>(id)];
            Cards cards = player.play(trick);
            // A follow is cut to the size of the lead but never filled up; the leader's own play
            // is left as it is.
            if (!trick.empty()) cards.resize(std::min(cards.size(), trick.front().cards.size()));
            // `hand()` answers a copy, so the smaller hand must be set again, or the cards would
            // stay with the player.
            Cards hand = player.hand();
            remove_once(hand, cards);
            player.set_hand(std::move(hand));
            write(Level::debug, "Player ", id, " plays: ", cards);
            trick.push_back({id, std::move(cards)});
        }
        const int score = calculate_score(trick);
        trick_winner = get_winner(trick, trump);
        write(Level::debug, "Winner: Player ", trick_winner, ", Score in trick: ", score);
        if (attacks(trick_winner)) attack_score += score;
    }

    // `trick_winner` now names the winner of the last trick. If none was played, it is still the
    // starting player, who defends, and the bottom is not counted.
    if (attacks(trick_winner)) {
        const int bottom_score = point_value(discard.bottom);
        attack_score += bottom_score;
        write(Level::info, "Attack team receives bottom score: ", bottom_score);
    }
    write(Level::info, "Attack Team Score: ", attack_score);
    // Exactly 80 points are still a win for the defense.
    write(Level::info,
          attack_score > 80 ? "Attack team wins the round!" : "Defense team holds — they win the round!");
    return attack_score;
}

void play_game(int rounds, const Random& random) {
    for (int round = 1; round <= rounds; ++round) {
        write(Level::info, "\n=== Round ", round, " ===");
        Cards deck = create_deck();
        Deal deal = deal_cards(deck, random);
        // When all sevens lie in the bottom, the first seat takes a suit by chance.
        const TrumpCall call = choose_trump(deal.hands).value_or(TrumpCall{0, Suit::none});
        const Trump trump(call.suit == Suit::none ? suits[static_cast<std::size_t>(random(4))] : call.suit);
        write(Level::info, "Trump Suit: ", text(trump.suit()), ", Trump Rank: ", text(trump.rank()),
              ", Chosen by Player ", call.owner);

        std::vector<BotPlayer> bots;
        for (int id = 0; id < 4; ++id) {
            Cards& hand = deal.hands[static_cast<std::size_t>(id)];
            sort_hand(hand, trump);
            write(Level::debug, "Player ", id, " Hand: ", hand);
            bots.emplace_back(id, trump).set_hand(std::move(hand));
        }
        // The pointers are taken once all four bots are in the vector, as its growth could move
        // them.
        const std::array<Player*, seat_count> players{&bots[0], &bots[1], &bots[2], &bots[3]};
        simulate_round(players, trump, call.owner, deal.bottom, call.owner);
    }
    write(Level::info, "\n=== Game Over ===");
}

}  // namespace rulecraft
