// The animated deal, in which anybody may call trump.
#include <algorithm>
#include <random>

#include "OrvikCode/tessaly/common/dialogs.h"
#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/round/deal_rules.h"
#include "OrvikCode/tessaly/round/round.h"
#include "OrvikCode/tessaly/table/calling.h"
#include "OrvikCode/tessaly/table/round_number.h"
#include "OrvikCode/tessaly/table/table_tasks.h"
#include "kit/log.h"

namespace tessaly {
namespace {

// Unsigned, since it takes part in the indices into the deck and the seats.
constexpr std::size_t PLAYERS = 4;

Cards shuffled_deck() {
    // Seeded once, at the first deal; later deals go on with the same sequence instead of starting
    // a new one.
    static std::mt19937_64 random{std::random_device{}()};
    Cards deck = rulecraft::create_deck(NUM_DECKS);
    std::ranges::shuffle(deck, random);
    return deck;
}

void sort_human_hand(Round& round) {
    // Suit::none sorts by the trump rank alone, as the suit may still be open while cards arrive.
    // The redraw has to follow, or the table would go on showing the old order.
    rulecraft::sort_hand(round.human->hand, rulecraft::Trump(Suit::none, GameScreen::trump_rank));
    redraw_hand();
}

void offer_calls(const HumanPlayer& human) {
    // The counts are copied because the lambda runs later, while this worker goes on dealing and
    // changing them. is_called is tested again inside for the same reason: somebody may have
    // called in between.
    post_for_round("offer calls", [counts = human.calling_card_counts] {
        if (!GameScreen::is_called) offer_first_call(counts, "");
    });
}

// Both ways of becoming host, calling and being assigned, meet here. Once is_called is set,
// deal_card asks no more computers and find_host has nothing left to do.
void make_host(int player, Suit suit) {
    GameScreen::is_called = true;
    GameScreen::host_player = player;
    GameScreen::trump_suit = called_suit = suit;
    show_seat_caption(player, texts.player_host_text);
}

void call(int player, Suit suit) {
    make_host(player, suit);
    const std::string number = std::to_string(player);
    show_status(tr("玩家 ", "Player ") + number +
                tr(" 亮牌了，是本轮的庄家。", " called the card and is the host of this round."));
    kit::log_info("Player " + number + " called the card: " + std::string(rulecraft::text(suit)));
    disable_calling_buttons();
    play_sound(sound_call);
}

void assign(const rulecraft::TrumpCall& host) {
    make_host(host.owner, host.suit);
    const std::string number = std::to_string(host.owner);
    if (host.owner == 0) {
        show_status(tr("你被分配为本轮的庄家。", "You are assigned as the host of this round."));
        post_for_round("show called suit", [] { GameScreen::update_trump_display(true, false); });
    } else {
        show_status(tr("玩家 ", "Player ") + number +
                    tr(" 被分配为本轮的庄家。", " is assigned as the host of this round."));
    }
    kit::log_info("Player " + number +
                  " is assigned to call the card: " + std::string(rulecraft::text(host.suit)));
}

// host_player must be filled, as it is dereferenced unchecked. Both callers come here only after a
// host is known.
void show_called_card() {
    GameScreen::show_calling_card(*GameScreen::host_player, called_card(), card_face_down);
    rest(1);
}

void fly_card_to(int player) {
    post_for_round("deal a card", [player] {
        GameScreen::animate_pickup_bottom(player, 0.5 * GameScreen::deal_wait_time, "linear");
    });
}

// Answers whether this very card made a computer player call.
bool deal_card(Round& round, int player, Card card, int deal_round) {
    // The animation lasts half of deal_wait_time and the worker rests just as long, so the card
    // joins the hand as the flight ends. With the full wait at the end, each card takes 1.5 times
    // deal_wait_time.
    fly_card_to(player);
    rest(0.5 * GameScreen::deal_wait_time);
    rulecraft::Seat& seat = round.seat(player);
    take_card(seat, card);
    bool has_called = false;
    if (player == round.human->player_id) {
        if (!GameScreen::is_called) offer_calls(*round.human);
        sort_human_hand(round);
    } else if (!GameScreen::is_called) {
        // Asked after take_card, so the newest card is already in the hand and in the counts.
        const Suit suit = computer_call(seat, deal_round);
        has_called = suit != Suit::none;
        if (has_called) call(player, suit);
    }
    rest(GameScreen::deal_wait_time);
    return has_called;
}

void deal_the_rest(Round& round, const Cards& deck, std::size_t next) {
    // The index alone decides the seat. If the call came in deal round 6, next is 28: card 28 goes
    // to seat 0, and the 72 cards up to index 99 give each seat 18 more. If next is already 100,
    // nothing is dealt.
    for (; next < CARDS_DEALT; ++next) take_card(*round.bots[next % PLAYERS], deck[next]);
    show_status(tr("剩下的牌发完了。", "The rest of the cards are dealt."));
    sort_human_hand(round);
}

// Card by card until the end of the round in which somebody calls; the rest at once.
void deal_hands(Round& round, const Cards& deck) {
    int called_round = 0;
    for (int deal_round = 0; deal_round < NUM_DEAL_ROUNDS; ++deal_round) {
        // Deal round 3 covers cards 12 to 15, one for each seat in order.
        std::size_t next = static_cast<std::size_t>(deal_round) * PLAYERS;
        for (int player = 0; player < 4; ++player, ++next) {
            if (deal_card(round, player, deck[next], deal_round)) called_round = deal_round;
        }
        // Tested after the full circle, not after each card, so all hands are equally long when
        // the rest is dealt.
        if (!GameScreen::is_called) continue;
        // A computer's call sets called_round to this round, and its card is shown here. A call
        // made outside deal_card, say in round 3, leaves called_round at 0 and skips this.
        if (deal_round == called_round) show_called_card();
        rest(1);
        return deal_the_rest(round, deck, next);
    }
}

bool find_host(const Round& round) {
    if (GameScreen::is_called) return true;
    std::array<rulecraft::CallingCards, PLAYERS> counts;
    // Copied in seat order, because assign_host answers with the position in this array as the
    // player's number.
    std::ranges::transform(round.bots, counts.begin(), &rulecraft::Seat::calling_card_counts);
    if (const auto host = assign_host(counts)) {
        assign(*host);
        return true;
    }
    show_status(texts.no_call_message);
    kit::log_info("No one has called, stopping the game.");
    shutdown_flag.set();
    // The caller turns this into an empty bottom, by which begin_new_round knows that there is no
    // round to play.
    return false;
}

}  // namespace

Cards deal_cards_gui(Round& round) {
    const Cards deck = shuffled_deck();
    GameScreen::human_player = round.human;
    deal_hands(round, deck);
    if (!find_host(round)) return {};
    show_called_card();
    disable_calling_buttons();
    // The cards from index 100 on were given to nobody.
    return Cards(deck.begin() + CARDS_DEALT, deck.end());
}

}  // namespace tessaly
