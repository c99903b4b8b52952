/*
 * Leads the local player through playing, laying the bottom and counter-calling. Each step shows a
 * prompt and gives wait_for_player() a test for whether the choice is made and an action to follow
 * it. For a play or a bottom, that action sends the cards through table_ws; for a counter-call it
 * only updates the display.
 */
#include "OrvikCode/tessaly/online/steps.h"

#include "OrvikCode/tessaly/common/dialogs.h"
#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/online/question.h"
#include "OrvikCode/tessaly/round/human_seat.h"
#include "OrvikCode/tessaly/table/game_screen.h"
#include "OrvikCode/tessaly/table/table_tasks.h"
#include "kit/card_casters.h"

namespace tessaly {
namespace {

void send_play(HumanPlayer& seat) {
    const Cards cards = player_choice(seat);
    // An empty choice sends nothing and leaves flush_msg for a later one.
    if (cards.empty()) return;
    table_ws.attr("play_cards")(cards);
    show_after_choice(std::exchange(GameScreen::flush_msg, ""));
}

// A waiting message goes first and is cleared as it is shown. The count is not stored in that
// case, so a changed selection is still announced on the next call. Otherwise the line is written
// only when the count changes, not at every check.
void show_choice(const HumanPlayer& seat) {
    const int count = static_cast<int>(seat.selected_cards.size());
    if (!GameScreen::assign_bottom_msg.empty()) {
        status_line(std::exchange(GameScreen::assign_bottom_msg, ""));
    } else if (std::exchange(GameScreen::num_card_selected, count) != count) {
        status_line(tr("你选了 ", "You've selected ") + std::to_string(count) +
                    tr(" 张牌，点击“压底”按钮将其放到底牌。",
                       " cards, click the 'Assign' button to put them to the bottom."));
    }
}

void send_bottom(HumanPlayer& seat, const CallingCards& counts) {
    const BottomChoice choice =
        choose_bottom(seat.selection(), Card(GameScreen::trump_rank, GameScreen::called_suit),
                      GameScreen::is_baguo, counts);
    GameScreen::bottom_cards = choice.cards;
    GameScreen::is_baguo = choice.is_baguo;
    seat.calling_card_counts = choice.calling_card_counts;
    table_ws.attr("put_down_bottom")(choice.is_baguo, choice.cards, choice.calling_card_counts);

    // The cards leave the hand only after the choice has been stored and sent, and the hand is
    // lowered once they are gone.
    remove_once(seat.hand, choice.cards);
    lower_cards(seat);
    show_after_choice();
    show_bottom_laid(0);
}

}  // namespace

void on_play_cards() {
    const auto seat = GameScreen::human_player;
    if (!seat) return;
    status_line(tr("如果用时超过一分钟，系统将自动为你出牌。",
                   "If taking more than one minute, server will play for you."));
    // Cards raised before the turn are lowered, so the turn starts with nothing selected.
    if (!seat->selected_cards.empty()) lower_cards(*seat);
    wait_for_player(
        Step::play, [](HumanPlayer& player) { return player.ready_to_play.is_set(); }, send_play);
}

void on_assign_bottom(const CallingCards& calling_card_counts) {
    const auto seat = GameScreen::human_player;
    if (!seat) return;
    GameScreen::redraw_hand_keep_selection();
    status_line(texts.wait_assign_bottom_message);
    // Starting from zero keeps the waiting message up while nothing is selected; a selection kept
    // from before is announced at the first check.
    GameScreen::num_card_selected = 0;
    // This test also does work: each check refreshes the status line before it looks at the flag.
    const auto has_chosen = [](HumanPlayer& player) {
        show_choice(player);
        return player.ready_to_assign_bottom.is_set();
    };
    wait_for_player(Step::bottom, has_chosen,
                    [calling_card_counts](HumanPlayer& player) { send_bottom(player, calling_card_counts); });
}

void offer_anti_calls(HumanPlayer& seat, const std::vector<Suit>& calls, const std::string& words) {
    // Reset before the step is posted: a true left from an earlier offer would satisfy the test
    // below at once.
    seat.has_anti_called = false;
    seat.anti_suits = calls;
    const auto begin = [] {
        status_line(tr("你想反主吗？你可以考虑 30 秒钟。",
                       "Do you want to anti-call? You can think for 30 seconds."));
        wait_for_player(
            Step::anti_call, [](HumanPlayer& player) { return player.has_anti_called; },
            [](HumanPlayer&) { show_after_choice(); });
        show_news(texts.wait_anti_call_message);  // what the player reads next
        post_for_step(
            "ask whether to pass", [] { open_anticall_popup(true); }, 7);
    };
    post_step(Step::anti_call, words, begin);
}

}  // namespace tessaly
