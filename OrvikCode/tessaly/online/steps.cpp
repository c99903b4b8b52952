#include "OrvikCode/tessaly/online/steps.h"

#include "OrvikCode/tessaly/common/dialogs.h"
#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/round/human_seat.h"
#include "OrvikCode/tessaly/table/game_screen.h"
#include "OrvikCode/tessaly/table/round_number.h"
#include "OrvikCode/tessaly/table/table_tasks.h"
#include "OrvikCode/tessaly/table/turn.h"
#include "kit/card_casters.h"
#include "kit/kivy.h"
#include "kit/ui_thread.h"

namespace tessaly {
namespace {

// The wait in progress; whoever waits under an older number waits no more.
Step open_step = Step::none;
unsigned step_number = 0;

unsigned begin_step(Step step) {
    open_step = step;
    if (const auto& seat = GameScreen::human_player) seat->is_anti_call_over = step != Step::anti_call;
    return ++step_number;
}

// Runs `look` on the UI thread ten times a second, until it is done, the step is over or the seat is given
// up.
void wait_for_player(Step step, std::function<bool(HumanPlayer&)> is_done) {
    const auto look = [number = begin_step(step), seat = GameScreen::human_player,
                       is_done = std::move(is_done)] {
        return number == step_number && seat == GameScreen::human_player && !is_done(*seat);
    };
    kit::from("kivy.clock", "Clock")
        .attr("schedule_interval")(kit::repeat("wait for the player", look), 0.1 * kit::pace);
}

void send_play(HumanPlayer& seat) {
    const Cards cards = player_choice(seat);
    if (cards.empty()) return;
    table_ws.attr("play_cards")(cards);
    status_line(std::exchange(GameScreen::flush_msg, ""));
    GameScreen::root().attr("play_button").attr("disabled") = true;
}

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

    remove_once(seat.hand, choice.cards);
    lower_cards(seat);
    status_line("");
    light_seat({});
    show_bottom_laid(0);
}

}  // namespace

bool end_step(Step step) {
    if (open_step != step) return false;
    end_any_step();
    return true;
}

void end_any_step() { begin_step(Step::none); }

bool is_waiting_for(Step step) { return open_step == step; }

void post_step(Step step, std::function<void()> begin, double delay) {
    post_for_round(
        "begin step",
        [number = begin_step(step), begin = std::move(begin)] {
            if (number == step_number) begin();
        },
        delay);
}

void on_play_cards() {
    const auto seat = GameScreen::human_player;
    if (!seat) return;
    status_line(tr("如果用时超过一分钟，系统将自动为你出牌。",
                   "If taking more than one minute, server will play for you."));
    light_seat(0);
    GameScreen::root().attr("play_button").attr("disabled") = false;
    if (!seat->selected_cards.empty()) lower_cards(*seat);
    seat->ready_to_play.clear();
    wait_for_player(Step::play, [](HumanPlayer& player) {
        if (!player.ready_to_play.is_set()) return false;
        end_any_step();
        send_play(player);
        return true;
    });
}

void on_assign_bottom(const CallingCards& calling_card_counts) {
    const auto seat = GameScreen::human_player;
    if (!seat) return;
    GameScreen::redraw_hand_keep_selection();
    hideshow_assign_button(false);
    status_line(texts.wait_assign_bottom_message);
    light_seat(0);
    GameScreen::num_card_selected = 0;
    seat->ready_to_play.clear();
    seat->ready_to_assign_bottom.clear();
    wait_for_player(Step::bottom, [calling_card_counts](HumanPlayer& player) {
        show_choice(player);
        if (!player.ready_to_assign_bottom.is_set()) return false;
        end_any_step();
        send_bottom(player, calling_card_counts);
        return true;
    });
}

void offer_anti_calls(const std::vector<Suit>& calls) {
    GameScreen::human_player->has_anti_called = false;
    GameScreen::human_player->anti_suits = calls;
    post_calling_buttons(calls, false);
    post_step(
        Step::anti_call, [] { open_anticall_popup(true); }, 7);
}

}  // namespace tessaly
