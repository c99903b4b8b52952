// The user's own hand and turn, which nobody else is told about.
#include <algorithm>

#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/online/handlers.h"
#include "OrvikCode/tessaly/online/question.h"
#include "OrvikCode/tessaly/online/results.h"
#include "OrvikCode/tessaly/online/round_facts.h"
#include "OrvikCode/tessaly/online/round_sheet.h"
#include "OrvikCode/tessaly/online/stay.h"
#include "OrvikCode/tessaly/online/steps.h"
#include "OrvikCode/tessaly/round/round.h"
#include "OrvikCode/tessaly/table/calling.h"
#include "OrvikCode/tessaly/table/round_number.h"
#include "OrvikCode/tessaly/table/table_tasks.h"

namespace tessaly {

using rulecraft::Played;

namespace {

// The user's seat; none once the table was left, whatever is played at home by then.
std::shared_ptr<HumanPlayer> own_seat() { return is_at_table() ? GameScreen::human_player : nullptr; }

// Takes the hand over, ordered as it is while trump can still change. Answers whether there is one.
bool take_hand(const EventData& event, HumanPlayer* seat) {
    // Every event that brings the user's cards comes through here. With no seat, or a hand that is
    // empty, nothing changes, and callers that go on to ask the player something stop on the false
    // answer.
    auto hand = event.get<Cards>("hand");
    if (!seat || hand.empty()) return false;
    // Sorted with Suit::none for trump, so the order holds whichever suit is named later; own_turn
    // sorts again once trump is settled.
    sort_hand(hand, rulecraft::Trump(Suit::none, GameScreen::trump_rank));
    seat->hand = std::move(hand);
    lower_cards(*seat);
    return true;
}

void post_bottom_step(const EventData& event) {
    // The counts are copied into the task, as it runs on the UI thread after the event has been
    // handled. The words go with the step, so that is_asked_already knows a repetition of this
    // question.
    post_step(Step::bottom, event.words(),
              [counts = event.get<CallingCards>("calling_card_counts")] { on_assign_bottom(counts); });
}

constexpr int MOST_POLLS = 20;  // of a tenth of a second

// The two channels know nothing of each other: what the table was told before this turn may still be on its
// way.
void let_table_catch_up(const std::array<Cards, 4>& hands, const Trick& trick) {
    for (int polls = 0; polls < MOST_POLLS; ++polls) {
        // Both must hold: trump is settled, and the sheet has the plays that lead up to these
        // hands. Otherwise the 20 polls run out after about two seconds.
        if (round_sheet.is_trump_settled && round_sheet.holds_all_before(hands, trick)) return;
        rest(0.1);
    }
    // It was lost in an outage.
    clear_tricks();
    // The table's channel did not bring these plays, so the trick is drawn from what the user's
    // own channel told, one play at a time.
    for (const Played& play : trick) GameScreen::update_trick_display({play}, play.player);
}

// Seen from the local player.
Trick by_player(Trick trick) {
    for (Played& play : trick) {
        // Without a seat of one's own, or with a seat that leads to no player, the whole trick is
        // refused instead of being shown at a wrong place.
        const auto player = player_at(play.player, my_seat_no);
        if (!player) throw BadEvent("trick");
        play.player = *player;
    }
    return trick;
}

// For a host who was not told which call counts: his own, or the one that he holds both cards of.
void look_for_call(const HumanPlayer& seat, bool holds_both, const CallingCards& counts) {
    // A call that is known already stays; what follows only fills a gap.
    if (called_suit != Suit::none) return;
    const auto is_pair = [&counts](Suit suit) { return counts.contains(suit) && counts.at(suit) == 2; };
    // The player's own last call goes first. Failing that, a pair decides only if it is the single
    // one: counts of 2 and 1 name the first suit, counts of 2 and 2 leave the call open.
    if (seat.last_call != Suit::none) suit_is_called(seat.last_call);
    else if (holds_both && std::ranges::count_if(rulecraft::suits, is_pair) == 1)
        suit_is_called(*std::ranges::find_if(rulecraft::suits, is_pair));
}

}  // namespace

void own_deal(const EventData& event) {
    const auto seat = own_seat();
    if (!take_hand(event, seat.get())) return;
    auto counts = event.get<CallingCards>("calling_card_counts");
    // Once somebody has called, the hand still grows but nothing is offered. Until then a step
    // that is open already just gets its buttons redrawn for the new counts; asking again would
    // begin another step and drop an answer on its way.
    if (!GameScreen::is_called) {
        seat->calling_card_counts = std::move(counts);
        if (is_waiting_for(Step::call)) show_answer_buttons();
        else ask(Step::call);
    }
    post_for_round(
        "deal a card", [] { GameScreen::animate_pickup_bottom(0, GameScreen::deal_wait_time, "linear"); },
        0.02);
}

void own_deal_finished(const EventData& event) { take_hand(event, own_seat().get()); }

void own_bottom(const EventData& event) {
    const bool is_baguo = event.get<bool>("is_baguo");
    // A repetition must not replace the hand or begin the step again while the player is choosing,
    // or after the answer was sent.
    if (is_asked_already(event.words())) return;
    const auto seat = own_seat();
    if (!take_hand(event, seat.get())) return;
    GameScreen::is_baguo = is_baguo;
    // Whoever is given the bottom here is the host, so the local player, 0, is noted as such
    // before the step begins.
    host_is(0);
    look_for_call(*seat, is_baguo, event.get<CallingCards>("calling_card_counts"));
    post_bottom_step(event);
}

void own_bottom_timeout(const EventData& event) {
    // The hand comes from the server, which has chosen in the player's place. With the step ended,
    // whoever still waits for a choice under its number gives up.
    if (!take_hand(event, own_seat().get())) return;
    end_step(Step::bottom);
    show_status(
        tr("你超时了。系统自动为你下了底牌。", "You timed out. System automatically put 8 cards to bottom."));
}

void own_anti_call_offer(const EventData& event) {
    const auto calls = event.get<std::vector<Suit>>("anti_suits");
    const auto seat = own_seat();
    // The check for a repetition comes last: it can sleep for a second, and it uses up the one
    // repetition that expect_repetition allows.
    if (!seat || calls.empty() || is_asked_already(event.words())) return;
    offer_anti_calls(*seat, calls, event.words());
}

void own_anti_call(const EventData& event) {
    const auto call = event.need<Suit>("anti_called_trump");
    const auto seat = own_seat();
    // The empty hand is looked for here, before trump and the table change, as take_hand runs only
    // after the cards were shown.
    if (!seat || event.get<Cards>("hand").empty() || is_asked_already(event.words())) return;
    GameScreen::trump_suit = anti_called_trump = call;
    last_anti_called_player = 0;
    seat->has_anti_called = true;
    show_status(tr("你 反主了 ", "You anti-called ") + suit_name(call) + tr("。", "."));
    GameScreen::show_calling_card(0, calling_card(call), card_pair);
    rest(0.5);
    show_bottom_taken(0);
    rest(0.2);
    // The new hand is taken over only now, after the pair and the taking of the bottom have had
    // their time on the table.
    take_hand(event, seat.get());
    post_bottom_step(event);
}

void own_turn(const EventData& event) {
    const auto by_seat = event.need<std::array<Cards, 4>>("saved_hands");
    auto trick = event.need<Trick>("trick");
    const auto seat = own_seat();
    if (!seat || !my_seat_no || is_asked_already(event.words())) return;
    auto hands = by_player(by_seat, *my_seat_no);
    const Trick seen = by_player(trick);
    // A hand that doesn't belong to the round on the sheet means that its start was missed, so a
    // round is begun that is already in its tricks.
    if (!round_sheet.is_of_this_round(hands[0])) begin_round(Phase::tricks);
    const ForCurrentRound this_one;
    if (!hands[0].empty()) let_table_catch_up(hands, seen);
    // Kept even when the user's own hand is empty; the next line then ends the work, as there is
    // no card to ask for.
    saved_hands = hands;
    if (hands[0].empty()) return;
    if (seen.empty()) clear_tricks();
    // Trump has to stand before the other trumps are counted and the hand is sorted by it below.
    settle_trump();
    round_sheet.note_hands(hands, seen);
    look_for_defense();
    GameScreen::other_trumps = other_trumps();
    // Moved out last: the sheet and saved_hands have taken what they need from these hands by now.
    seat->hand = std::move(hands[0]);
    sort_hand(seat->hand, GameScreen::trump());
    // This keeps the seats as the server numbers them; the copy in `seen` has the players instead.
    GameScreen::trick_in_progress = std::move(trick);
    redraw_hand();
    post_step(Step::play, event.words(), on_play_cards);
}

void own_result(const EventData& event) {
    const auto total = event.get<std::optional<int>>("total_attack_score");
    // A result that arrives while tricks are still being played also serves as the end of the
    // round.
    if (is_at_table() && is_round_in_tricks()) {
        round_is_over();
        if (total) show_total(*total);
    }
    // Without a total the result carries 0 for it and ask_server is true, so that the score is
    // looked up instead of being taken for a real zero.
    post_for_round(
        "take_result",
        [result = RoundResult{.is_in_winning_team = event.get<bool>("is_winner"),
                              .is_1v3 = event.get<bool>("is_1v3"),
                              .total_score = total.value_or(0),
                              .num_user = event.get("num_user", 1)},
         ask_server = !total] { take_result(result, ask_server); },
        0.1);
}

}  // namespace tessaly
