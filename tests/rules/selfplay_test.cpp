/*
 * Plays a thousand complete rounds between four bots and accounts for the cards. The bots write
 * what they play into one shared list, while the log catches the discards and the errors; after a
 * round, the cards missing from the list must be the ones discarded. The generator has a fixed
 * seed, so the same rounds are played in each run.
 */
#include "OrvikCode/rulecraft/selfplay.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <random>

#include "OrvikCode/rulecraft/calls.h"
#include "OrvikCode/rulecraft/log.h"

namespace rulecraft {
namespace {

class Lines : public Log {
  public:
    void line(Level level, const std::string& text) override {
        if (level == Level::error) errors.push_back(text);
        // Each new discard line replaces the last one, so this holds the discards of the latest
        // round.
        if (text.starts_with(" and discards: ")) discards = text;
    }
    std::vector<std::string> errors;
    std::string discards;
};

// Notes what is played.
class WatchedPlayer : public BotPlayer {
  public:
    WatchedPlayer(int id, const Trump& trump, Cards& played) : BotPlayer(id, trump), played_(played) {}

    Cards play(const Trick& trick) override {
        const Cards cards = BotPlayer::play(trick);
        EXPECT_FALSE(cards.empty());
        EXPECT_EQ(cards.size(), trick.empty() ? cards.size() : trick.front().cards.size());
        for (const Card card : cards)
            EXPECT_LE(std::ranges::count(cards, card), std::ranges::count(seat.hand, card)) << text(card);
        played_.insert(played_.end(), cards.begin(), cards.end());
        return cards;
    }

  private:
    Cards& played_;
};

TEST(SelfPlay, AccountsForEveryCardInAThousandRounds) {
    // The log keeps a pointer to this object; being static, it outlives the test even if the test
    // ends early.
    static Lines lines;
    set_log(&lines, Level::debug);
    std::mt19937 generator(7);
    const Random random = [&](int below) {
        // Gives a number from 0 to below - 1; below must be positive, since it is a divisor.
        return static_cast<int>(generator() % static_cast<unsigned>(below));
    };
    constexpr std::array trump_suits{Suit::spades,   Suit::hearts,      Suit::clubs,
                                     Suit::diamonds, Suit::black_joker, Suit::red_joker};
    for (int round = 0; round < 1000; ++round) {
        Cards deck = create_deck();
        Deal deal = deal_cards(deck, random);
        const Trump trump(trump_suits[static_cast<std::size_t>(round) % trump_suits.size()]);
        Cards seen;
        std::vector<WatchedPlayer> bots;
        for (int id = 0; id < 4; ++id) {
            WatchedPlayer& bot = bots.emplace_back(id, trump, seen);
            bot.set_hand(deal.hands[static_cast<std::size_t>(id)]);
            // In odd rounds the bots know their partner, the player opposite: 0 with 2 and 1 with
            // 3. In even rounds the partner is left as constructed.
            if (round % 2) bot.seat.partner_id = {(id + 2) % 4};
        }
        // The addresses are taken only now, because growing the vector may move the bots and leave
        // earlier pointers dangling.
        const std::array<Player*, 4> players{&bots[0], &bots[1], &bots[2], &bots[3]};
        simulate_round(players, trump, round % 4, deal.bottom, round % 4);

        // Two decks make 108 cards: 4 × 25 are played and 8 lie in the bottom.
        EXPECT_EQ(seen.size(), 100u);
        for (const WatchedPlayer& bot : bots) EXPECT_TRUE(bot.seat.hand.empty());
        // What was not played lies in the bottom.
        Cards rest = create_deck();
        // One copy goes for each card seen, so a card played once leaves its twin in the rest.
        remove_once(rest, seen);
        EXPECT_EQ(rest.size(), 8u);
        for (const Card card : rest) EXPECT_NE(lines.discards.find(text(card)), std::string::npos);
    }
    set_log(nullptr, Level::off);
    for (const std::string& error : lines.errors)
        EXPECT_TRUE(error.starts_with("No generated legal follow plays for player ")) << error;
}

}  // namespace
}  // namespace rulecraft
