// The Play and the Assign button.
#include <algorithm>
#include <span>

#include "OrvikCode/tessaly/common/dialogs.h"
#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/table/game_screen.h"
#include "OrvikCode/tessaly/table/play_check.h"
#include "OrvikCode/tessaly/table/round_number.h"
#include "kit/ui_thread.h"

namespace tessaly {

using rulecraft::FlushLead;

// Lighting and showing are one step: `hideshow_assign_button(true)` comes here with `is_lit`
// false, so Play appears but takes no press until it is enabled again.
void show_play_button(bool is_lit) {
    const py::object table = GameScreen::root();
    table.attr("assign_button").attr("hide")();
    table.attr("play_button").attr("show")();
    table.attr("play_button").attr("disabled") = !is_lit;
}

void show_assign_button() {
    const py::object table = GameScreen::root();
    table.attr("play_button").attr("hide")();
    table.attr("assign_button").attr("show")();
}

// Swaps the two buttons, so hiding Assign brings Play back, unlit. A worker whose round is over
// posts nothing.
void hideshow_assign_button(bool to_hide) {
    if (is_outdated()) return;
    kit::post("hideshow_assign_button", [to_hide] {
        // Asked when the posted work runs, not when it is posted: the table may have no root by
        // then.
        if (GameScreen::root().is_none()) return;
        if (to_hide) show_play_button(false);
        else show_assign_button();
    });
}

namespace {

// Must not be called with `Refusal::none`, whose 0 would give an index below the array. The order
// of the array has to follow the numbers of the enum: `wrong_count` is 3, so index 2, so
// `play_message_3`.
const std::string& refusal_text(Refusal refusal) {
    const std::string* by_number[] = {&texts.play_message_1, &texts.play_message_2, &texts.play_message_3,
                                      &texts.play_message_4, &texts.play_message_5};
    return *by_number[static_cast<std::size_t>(refusal) - 1];
}

const std::string& flush_text(FlushLead status) {
    switch (status) {
        case FlushLead::success:
            return texts.flush_message_S;
        case FlushLead::fail_single:
            return texts.flush_message_1;
        case FlushLead::fail_pair:
            return texts.flush_message_2;
        case FlushLead::fail_tractor:
            break;
    }
    return texts.flush_message_3;
}

// A flush lead that can be beaten is not refused: the seat is held to the part that is.
void mark_flush(HumanPlayer& seat, const rulecraft::FlushVerdict& flush) {
    // Both fields are written on success too, so that the cards of an earlier failed flush do not
    // stay with the seat.
    seat.is_flush_failed = flush.status != FlushLead::success;
    seat.flush_failed_cards = seat.is_flush_failed ? flush.cards : Cards();
    GameScreen::flush_msg = flush_text(flush.status);
}

}  // namespace

void GameScreen::confirm_play() {
    if (!human_player || !human_player->is_asked()) return;
    // Copies: the check writes to the log, which lets the round go on when the thinking time runs out.
    const std::shared_ptr<HumanPlayer> seat = human_player;
    const Cards hand = seat->hand;
    const std::vector<py::object> chosen = seat->selected_cards;
    const Trick trick = trick_in_progress;
    const auto hands = saved_hands;
    // The trump in force goes first, as its refusal is the one reported when no trump allows the
    // play. Two suits in `other_trumps` make a list of three.
    std::vector<rulecraft::Trump> trumps{trump()};
    for (const Suit suit : other_trumps) trumps.emplace_back(suit, trump_rank);
    // Without saved hands an empty span is passed, and a flush lead is then accepted without being
    // compared with the other hands.
    const PlayVerdict verdict =
        check_play(seat->player_id, hand, seat->selection(), trick,
                   hands ? std::span<const Cards>(*hands) : std::span<const Cards>(), trumps);
    // Asked a second time because the seat's turn may have ended during the check; a late verdict
    // must neither show a message nor set the event.
    if (!seat->is_asked()) return;
    if (verdict.refusal != Refusal::none) return status_line(refusal_text(verdict.refusal));
    if (verdict.flush) mark_flush(*seat, *verdict.flush);
    // Puts back the cards that were checked, in case the selection changed meanwhile. This has to
    // come before `set()`, since whoever waits on the event may go on at once.
    seat->selected_cards = chosen;
    seat->ready_to_play.set();
    root().attr("play_button").attr("disabled") = true;
}

bool GameScreen::check_baguo(rulecraft::CardSpan hand, Suit suit, Rank rank) {
    // More than one means both copies of the same card: two cards of equal rank but different
    // suits count one each and do not pass.
    return std::ranges::count_if(hand,
                                 [=](Card card) { return card.rank() == rank && card.suit() == suit; }) > 1;
}

namespace {

// While the called suit is unknown, any pair of sevens may be the one.
bool holds_both_called(const Cards& cards) {
    const auto holds_pair = [&cards](Suit suit) {
        return GameScreen::check_baguo(cards, suit, GameScreen::trump_rank);
    };
    return called_suit == Suit::none ? std::ranges::any_of(rulecraft::suits, holds_pair)
                                     : holds_pair(called_suit);
}

}  // namespace

// On a refusal only the message is set and no event, so the player can select again and press once
// more.
void GameScreen::confirm_assign() {
    if (!human_player || !human_player->is_asked_for_bottom()) return;
    assign_bottom_msg.clear();
    const Cards chosen = human_player->selection();
    if (chosen.size() != 8) {
        assign_bottom_msg = texts.assign_message;
    } else if (holds_both_called(chosen)) {
        assign_bottom_msg = tr("不能将两张亮主牌都放到底牌。", "Cannot assign both called cards to bottom.");
    } else {
        human_player->ready_to_play.set();  // no further tap changes what was checked
        human_player->ready_to_assign_bottom.set();
        hideshow_assign_button(true);
    }
}

}  // namespace tessaly
