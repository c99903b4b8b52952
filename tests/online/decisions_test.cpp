/*
 * Checks what an online table works out from seats, plays and buried cards, and the texts it
 * shows. Seats are numbered for the table, players from the local one, who is 0. The text test
 * depends on the shared `language`, which it sets before the calls.
 */
#include <gtest/gtest.h>

#include "OrvikCode/tessaly/online/bottom_choice.h"
#include "OrvikCode/tessaly/online/seats.h"
#include "OrvikCode/tessaly/online/table_texts.h"
#include "OrvikCode/tessaly/state/settings.h"
#include "tests/table/cards_of.h"

namespace tessaly {
namespace {

using rulecraft::Trump;

TEST(Seats, ThePlayersFollowTheLocalOne) {
    struct Case {
        SeatNo seat;
        std::optional<int> my_seat, player;
    };
    // The player is the seat's distance from the local one, modulo 4: seat 1 seen from seat 2 is
    // (1 - 2 + 4) % 4 = 3. Seats may come as digits in a text; a missing, unreadable or
    // out-of-range one gives no player.
    for (const Case& c : {Case{2, 2, 0},
                          {3, 2, 1},
                          {0, 2, 2},
                          {1, 2, 3},
                          {0, 0, 0},
                          {3, 0, 3},
                          {"3", 1, 2},
                          {"0", 0, 0},
                          {2, {}, {}},
                          {{}, 2, {}},
                          {"two", 2, {}},
                          {"", 2, {}},
                          {4, 2, {}},
                          {-1, 2, {}}}) {
        EXPECT_EQ(player_at(c.seat, c.my_seat), c.player);
    }
    EXPECT_EQ(by_player(std::array{10, 11, 12, 13}, 2), (std::array{12, 13, 10, 11}));
}

TEST(Seats, OnlyChangedSeatsAreDrawnAndNobodyStaysOnAnEmptyOne) {
    const SeatedUser ann{1, "Ann", "ann.png", 4}, bo{2, "Bo", "bo.png", 0}, nobody;
    const TableSeats before{{"0", ann}, {"1", bo}, {"2", nobody}, {"3", nobody}};
    const auto changes = [&](const TableSeats& now) { return changed_faces(before, now, 0); };

    // Seat 0 is the local one and gives no face. Seat 1 still has user 2, so another picture alone
    // is no change.
    EXPECT_EQ(changes({{"0", bo}, {"1", {2, "Bo", "other.png", 0}}}), std::vector<Face>());
    EXPECT_EQ(changes({{"1", ann}}), (std::vector<Face>{{1, "Ann", "ann.png", 4}}));
    // An emptied seat, and a user of whom only the id is known, are drawn with a generic name and
    // picture and level 1.
    EXPECT_EQ(changes({{"1", nobody}}), (std::vector<Face>{{1, "Player_1", "avatar_22.zip", 1}}));
    EXPECT_EQ(changes({{"2", {"id", {}, {}, {}}}}), (std::vector<Face>{{2, "Player_2", "avatar_48.zip", 1}}));
}

TEST(Turns, FollowFromWhatWasPlayed) {
    const auto next = [](std::initializer_list<std::pair<int, const char*>> plays) {
        rulecraft::Trick trick;
        for (const auto& [player, cards] : plays) trick.push_back({player, cards_of(cards)});
        return next_player(trick, Trump(Suit::hearts));
    };
    EXPECT_EQ(next({}), std::nullopt);
    EXPECT_EQ(next({{2, "5♠"}}), 3);
    EXPECT_EQ(next({{2, "5♠"}, {3, "K♠"}}), 0);
    // A full trick passes the turn to its winner: the trump 2♥ beats the ace, so player 0 leads.
    EXPECT_EQ(next({{2, "5♠"}, {3, "K♠"}, {0, "2♥"}, {1, "A♠"}}), 0);
    EXPECT_EQ(next({{2, "5♠"}, {1, "A♠"}}), std::nullopt);  // the rest was missed
}

TEST(Bottom, OnlyABuriedCalledCardMakesTheHostPlayAlone) {
    const Card called(rulecraft::lead_rank, Suit::clubs);
    const CallingCards counts{{Suit::clubs, 2}, {Suit::hearts, 1}};
    struct Case {
        const char* cards;
        bool holds_both, is_baguo;
        int clubs_left;
    };
    // Burying the called 7♣ counts only for a host who holds both: then clubs drop from 2 to 1.
    // The buried 7♥ is not the called card and leaves hearts at 1.
    for (const Case& c :
         {Case{"7♣ 7♥ 2♠", true, true, 1}, {"7♥ 2♠", true, false, 2}, {"7♣ 2♠", false, false, 2}}) {
        const BottomChoice choice = choose_bottom(cards_of(c.cards), called, c.holds_both, counts);
        EXPECT_EQ(choice.is_baguo, c.is_baguo) << c.cards;
        EXPECT_EQ(choice.calling_card_counts, (CallingCards{{Suit::clubs, c.clubs_left}, {Suit::hearts, 1}}));
    }
    EXPECT_TRUE(choose_bottom(cards_of("7♣"), called, true, {}).calling_card_counts.empty());
}

TEST(Texts, TellWhoTheHostIsAndWhoCameOrWent) {
    // Global, and left at CHN afterwards, so a test that needs a language has to set its own.
    language = "ENG";
    EXPECT_EQ(host_text(true, false, "Ann", "Clubs"), "You called card Clubs, is the host of this round.");
    EXPECT_EQ(host_text(true, true, "Ann", "Clubs"),
              "You are assigned to call Clubs, is the host of this round.");
    EXPECT_EQ(host_text(false, true, "Ann", "Clubs"), "Ann called card, is the host of this round.");
    EXPECT_EQ(seat_update_text("Bo", "joined", false), "Bo joined the table.");
    EXPECT_EQ(seat_update_text("Bo", "left", true), "Bo left the table. You become the table manager.");
    EXPECT_EQ(seat_update_text("Bo", "", false), "");
    language = "CHN";
    EXPECT_EQ(seat_update_text("Bo", "left", true), "Bo 离开了牌桌。 你成为了牌桌管理员。");
    EXPECT_EQ(round_end_text("invalid_play"), "有无效出牌,此轮牌局结束。");
    EXPECT_EQ(round_end_text(""), "这一轮牌局结束了！");
}

}  // namespace
}  // namespace tessaly
