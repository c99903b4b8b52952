/*
 * Turns presses on the calling buttons into calls of trump. At the single-player table
 * calling_trump() changes the shared state itself, and the round's own thread picks up a
 * counter-call from there; calling_trump_multi() sends the call through table_ws and leaves trump
 * as it is. Buttons are numbered by their place in suit_and_jokers, and are switched off once a
 * call is made.
 */
#include "OrvikCode/tessaly/table/calling.h"

#include <algorithm>

#include "OrvikCode/tessaly/common/dialogs.h"
#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/table/game_screen.h"
#include "OrvikCode/tessaly/table/round_number.h"
#include "kit/card_casters.h"
#include "kit/log.h"

namespace tessaly {

Card calling_card(Suit call) {
    return is_joker(call) ? Card::joker(call) : Card(GameScreen::trump_rank, call);
}

std::string suit_name(Suit suit) {
    const auto name = texts.suit_names.find(std::string(text(suit)));
    return name == texts.suit_names.end() ? "" : name->second;
}

void light_calls(const std::vector<Suit>& calls) {
    // Steps along with the buttons, so their order must be that of suit_and_jokers, and there must
    // be no more than six of them.
    auto call = suit_and_jokers.begin();
    for (const py::handle button : GameScreen::root().attr("calling_buttons"))
        button.attr("disabled") = std::ranges::count(calls, *call++) == 0;
}

void switch_off_calls() { light_calls({}); }

void offer_first_call(const rulecraft::CallingCards& held, const std::string& otherwise) {
    std::vector<Suit> calls;
    // The count must be exactly one: with hearts at 1 and clubs at 2, hearts alone is lit.
    for (const auto& [suit, count] : held)
        if (count == 1 && !is_joker(suit)) calls.push_back(suit);
    light_calls(calls);
    status_line(!calls.empty() ? tr("你可以点击亮起的花色来亮牌叫主。", "You may call trump: tap a lit suit.")
                               : otherwise);
}

namespace {

void call_first(Suit suit) {
    // Nothing here lets another thread in, so a computer player's call can't come between.
    GameScreen::deal_wait_time = 0.5 * DEAL_WAIT_TIME;
    GameScreen::host_player = 0;
    called_suit = GameScreen::trump_suit = suit;
    GameScreen::is_called = true;

    GameScreen::root().attr("player_host_label")[py::int_(0)].attr("text") = texts.player_host_text;
    play_sound(sound_call);
    const std::string name = suit_name(suit);
    const std::string message = tr("你 亮了 ", "You called the suit ") + name +
                                tr("，是本轮的庄家。", " and is the host of this round.");
    status_line(message);
    kit::log_info(message);
    GameScreen::update_trump_display(true, false);
    GameScreen::show_calling_card(0, calling_card(suit), card_face_down);
}

void call_against(Suit call) {
    // Set before has_anti_called, which offer() takes as the sign that the choice can be read
    // here.
    anti_called_trump = GameScreen::trump_suit = call;
    GameScreen::human_player->has_anti_called = true;

    play_sound(sound_anti_call);
    GameScreen::update_trump_display(false, true);
    status_line(tr("你 反主了 ", "You anti_called trump suit: ") + suit_name(call) + tr("。", ""));
    GameScreen::show_calling_card(0, calling_card(call), card_pair);
}

bool is_button(int suit_ind) { return suit_ind >= 0 && suit_ind < static_cast<int>(suit_and_jokers.size()); }

}  // namespace

void answer_anti_call(Suit call) {
    if (table_ws.is_none() || !GameScreen::human_player->may_anti_call()) return;
    // Marked before sending, so that a second press or the dialog's skip does not answer again.
    GameScreen::human_player->has_anti_called = true;
    switch_off_calls();
    table_ws.attr("anti_call")(call);
}

void GameScreen::calling_trump(int suit_ind) {
    if (!is_button(suit_ind)) return;
    const Suit call = suit_and_jokers[static_cast<std::size_t>(suit_ind)];
    if (is_called) {
        // Fewer than 8 cards mean that the bottom is in somebody's hand for an exchange; a call
        // has to wait until the new one is down.
        if (bottom_cards.size() < 8 || !human_player || !human_player->may_anti_call()) return;
        call_against(call);
    } else {
        // Jokers can counter a call but cannot open the calling.
        if (is_joker(call)) return;
        call_first(call);
    }
    switch_off_calls();
}

void GameScreen::calling_trump_multi(int suit_ind) {
    if (!is_button(suit_ind) || table_ws.is_none()) return;
    const Suit call = suit_and_jokers[static_cast<std::size_t>(suit_ind)];
    if (!human_player) return;
    // The server's offer comes first: a press counts as its answer if the suit is among
    // anti_suits. Otherwise it can still be a first call, as long as nobody has called.
    if (human_player->may_anti_call() && std::ranges::count(human_player->anti_suits, call) > 0) {
        answer_anti_call(call);
    } else if (!is_called && !is_joker(call)) {
        human_player->last_call = call;
        table_ws.attr("call_card")(call, my_seat_no);
        switch_off_calls();  // until the server has answered
    }
}

}  // namespace tessaly
