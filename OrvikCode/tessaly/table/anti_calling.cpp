// The counter-calls of the single-player table, and the exchange of the bottom that each one brings.
#include <algorithm>

#include "OrvikCode/rulecraft/bottom.h"
#include "OrvikCode/rulecraft/calls.h"
#include "OrvikCode/rulecraft/log.h"
#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/table/calling.h"
#include "OrvikCode/tessaly/table/game_screen.h"
#include "OrvikCode/tessaly/table/round_number.h"
#include "OrvikCode/tessaly/table/table_tasks.h"
#include "OrvikCode/tessaly/table/turn.h"
#include "kit/log.h"

namespace tessaly {

using rulecraft::anti_call_value;

namespace {

// What is still open to the player; null when that is nothing.
AntiCaller* find_caller(int player) {
    // The pointer leads into anti_player_able_list, so erasing from that list makes it invalid.
    // Look the player up again after a drop.
    const auto caller = std::ranges::find(anti_player_able_list, player, &AntiCaller::player);
    return caller == anti_player_able_list.end() ? nullptr : &*caller;
}

void drop_caller(int player) {
    std::erase_if(anti_player_able_list,
                  [player](const AntiCaller& caller) { return caller.player == player; });
}

// Takes one call from the player, and the whole entry with the last of them, so that a player with
// nothing left is not asked again. A player without an entry is left alone.
void drop_call(int player, Suit call) {
    AntiCaller* caller = find_caller(player);
    if (!caller) return;
    std::erase(caller->calls, call);
    if (caller->calls.empty()) drop_caller(player);
}

// Has to run before the exchange of the bottom, which passes GameScreen::trump() on to the
// functions that pick up and discard cards.
void register_call(int player, Suit call) {
    is_anti_called = true;
    last_anti_called_player = player;
    anti_called_trump = GameScreen::trump_suit = call;
    // This is the bar for the next caller: offer() and ask() strike out calls whose value is less
    // than or equal to it, so an equal call does not beat it.
    anti_called_trump_value = anti_call_value(call);
}

// The player takes the bottom into the hand.
void take_up_bottom(rulecraft::Seat& seat) {
    seat.hand = pickup_bottom(seat.hand, GameScreen::bottom_cards, GameScreen::trump());
    // The cards are in the hand now and must not count twice. The empty bottom also makes
    // calling_trump() ignore the buttons, since it wants at least 8 cards there.
    GameScreen::bottom_cards.clear();
    show_bottom_taken(seat.player_id);
}

// The new bottom flies to the middle and lies there face down.
bool lay_down_bottom(const rulecraft::Seat& seat) {
    play_sound(sound_play_card);
    post_for_round("assign", [player = seat.player_id] { GameScreen::animate_assign_bottom(player); });
    // A false from pause() goes up unchanged through the exchange and offer() or ask() to
    // anti_calling(), which then leaves its loop.
    if (!pause(1)) return false;
    show_bottom(bottom_face_down);
    return true;
}

// Time for others to think about a counter-call; red jokers leave nothing to think about.
bool closing_pause() {
    if (anti_called_trump == Suit::red_joker) return !stopped();
    show_status(texts.wait_anti_call_message);
    return pause(3);
}

bool exchange_bottom(HumanPlayer& player) {
    take_up_bottom(player);
    redraw_hand();
    if (!pause(1)) return false;
    show_status(texts.wait_assign_bottom_message);
    if (!ask_for_bottom(player)) return false;

    // take_up_bottom() emptied bottom_cards, so what it holds now is what was chosen since. Until
    // this line those cards are still in the hand too.
    remove_once(player.hand, GameScreen::bottom_cards);
    player.selected_cards.clear();
    if (!lay_down_bottom(player)) return false;
    redraw_hand();
    return pause(1) && closing_pause();
}

bool exchange_bottom_of_computer(rulecraft::Seat& seat) {
    if (!pause(1)) return false;
    take_up_bottom(seat);
    if (!pause(1)) return false;
    auto [hand, bottom] = discard_bottom(seat.hand, GameScreen::trump());
    seat.hand = std::move(hand);
    GameScreen::bottom_cards = std::move(bottom);
    return lay_down_bottom(seat) && pause(1) && closing_pause();
}

// Gives the local player half a minute to decide. Answers whether the caller may go on.
bool wait_for_answer(HumanPlayer& player) {
    // has_anti_called may still be set from an earlier call, and offer() reads it as the answer to
    // this question.
    player.has_anti_called = player.is_anti_call_over = false;
    bool goes_on = true;
    // Shows 30 down to 1, one pause for each. may_anti_call() is checked once a pass, so an answer
    // can take up to one pause to be noticed.
    for (int seconds = 30; goes_on && seconds > 0 && player.may_anti_call(); --seconds) {
        show_status(texts.ask_anti_call_message + std::to_string(seconds));
        goes_on = pause(1);
    }
    player.is_anti_call_over = true;  // a call that came before counts, none comes after
    return goes_on;
}

bool offer(HumanPlayer& player) {
    // A copy, as drop_call() and drop_caller() change the list later. The entry exists:
    // anti_calling() takes its players from the list, and here an entry goes only in its own
    // player's turn.
    const std::vector<Suit> calls = find_caller(player.player_id)->calls;
    std::vector<Suit> open = calls;
    std::erase_if(open, [](Suit call) { return anti_call_value(call) <= anti_called_trump_value; });
    // No question is put, but the entry stays in the list; ask() drops the player when there is no
    // answer.
    if (open.empty()) return true;

    post_calling_buttons(open, false);
    kit::log_info("Consider anti-call, opening anticall_popup in 5 seconds");
    post_for_round(
        "open_anticall_popup", [] { open_anticall_popup(); }, 5);

    if (!wait_for_answer(player)) return false;
    if (player.has_anti_called) {
        // call_against() stored the choice when the button was pressed. register_call() adds the
        // player and the value to it.
        const Suit call = anti_called_trump;
        register_call(player.player_id, call);
        if (!exchange_bottom(player)) return false;
        drop_call(player.player_id, call);
    } else {
        post_calling_buttons(calls, true);
        drop_caller(player.player_id);
    }
    return true;
}

void announce(int player, Suit call) {
    const std::string number = std::to_string(player);
    show_status(language == "CHN"
                    ? "玩家 " + number + " 反主了 " + suit_name(call) + "。"
                    : "Player " + number + " anti-called trump suit: " + std::string(text(call)));
    kit::log_info("Player " + number + " anti-called: " + text(calling_card(call)));
    play_sound(sound_anti_call);
    GameScreen::show_calling_card(player, calling_card(call), card_pair);
}

// A computer player makes the weakest counter-call that its hand supports, or is not asked again.
bool ask(rulecraft::Seat& seat) {
    AntiCaller& caller = *find_caller(seat.player_id);
    std::erase_if(caller.calls, [](Suit call) { return anti_call_value(call) <= anti_called_trump_value; });
    const std::vector<Suit> answer = check_anti_call(caller.calls, seat.hand);
    if (answer.empty()) {
        drop_caller(seat.player_id);
        return true;
    }
    const Suit call = answer.front();
    register_call(seat.player_id, call);
    announce(seat.player_id, call);
    if (!exchange_bottom_of_computer(seat)) return false;
    drop_call(seat.player_id, call);
    return true;
}

}  // namespace

bool GameScreen::anti_calling(const Seats& bots, int host, int round) {
    if (!is_called) return false;
    // The copy keeps the seat alive through the long waits, even if GameScreen::human_player is
    // replaced meanwhile.
    const std::shared_ptr<HumanPlayer> local = human_player;
    std::vector<int> players;
    // The ids are copied first because offer() and ask() erase from the list while the loop runs.
    for (const AntiCaller& caller : anti_player_able_list) players.push_back(caller.player);
    for (const int player : players) {
        // Nobody is asked to outbid their own call, and the host sits out in round 1. Take players
        // 0, 1, 2 in round 1 with host 0 and player 2 as the last caller: 1 is asked, and 2 is
        // skipped. If 1 calls, the last caller becomes 1, and 2 is asked after all.
        if ((round == 1 && player == host) || player == last_anti_called_player) continue;
        show_turn(player);
        const bool is_local = local && player == local->player_id;
        if (!(is_local ? offer(*local) : ask(*bots[static_cast<std::size_t>(player)]))) return false;
    }
    return true;
}

}  // namespace tessaly
