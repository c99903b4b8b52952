/*
 * Turns what a round's worker asks for into tasks that post_for_round hands to the UI thread. The
 * tasks carry copies of the numbers, texts and lists they need, since the asking function may have
 * returned by the time they run. The bottom's mode is instead kept in
 * GameScreen::is_showing_bottom and read when the task runs. ask_for_bottom is the one function
 * that waits: it holds the worker until the user confirms or the round stops.
 */
#include "OrvikCode/tessaly/table/table_tasks.h"

#include <algorithm>

#include "OrvikCode/tessaly/common/dialogs.h"
#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/table/calling.h"
#include "OrvikCode/tessaly/table/game_screen.h"
#include "OrvikCode/tessaly/table/round_number.h"

namespace tessaly {

void set_on_table(const char* widget, const char* attribute, py::object value) {
    // The task keeps the two pointers, not the characters, so both names must outlive it, as
    // string literals do.
    post_for_round(attribute, [widget, attribute, value = std::move(value)] {
        GameScreen::root().attr(widget).attr(attribute) = value;
    });
}

void enable(std::initializer_list<const char*> buttons) {
    for (const char* button : buttons) set_on_table(button, "disabled", py::bool_(false));
}

void disable(std::initializer_list<const char*> buttons) {
    for (const char* button : buttons) set_on_table(button, "disabled", py::bool_(true));
}

void disable_calling_buttons() { post_for_round("disable calling buttons", switch_off_calls); }

void post_calling_buttons(const std::vector<Suit>& calls, bool disabled) {
    post_for_round("calling_buttons", [=] {
        const py::object buttons = GameScreen::root().attr("calling_buttons");
        for (const Suit call : calls) {
            // The button's index is the call's position in suit_and_jokers, so the buttons must
            // stand in that order: the third entry gives 2.
            const auto place = std::ranges::find(suit_and_jokers, call) - suit_and_jokers.begin();
            buttons[py::int_(place)].attr("disabled") = disabled;
        }
    });
}

void show_bottom(int mode) {
    // Stored before posting, because the task reads the field: after two quick calls both tasks
    // may draw the later mode.
    GameScreen::is_showing_bottom = mode;
    post_for_round("show bottom", [] { GameScreen::update_bottom_display(GameScreen::is_showing_bottom); });
}

void show_bottom_taken(int player) {
    // Set before the cards fly, so that drawing the table anew does not bring the bottom back.
    GameScreen::is_showing_bottom = bottom_hidden;
    post_for_round("clear bottom", GameScreen::clear_bottom_display);
    play_sound(sound_play_card);
    post_for_round("take up bottom", [player] { GameScreen::animate_pickup_bottom(player); });
}

void show_bottom_laid(int player) {
    play_sound(sound_play_card);
    post_for_round("lay bottom", [player] { GameScreen::animate_assign_bottom(player); });
    show_bottom(bottom_face_down);
}

void clear_tricks(double delay) { post_for_round("clear tricks", GameScreen::clear_trick_display, delay); }

void redraw_hand() { post_for_round("redraw hand", GameScreen::redraw_hand_keep_selection); }

void lower_cards(HumanPlayer& human) {
    // Emptied first, since the redrawing raises whatever is still selected.
    human.selected_cards.clear();
    redraw_hand();
}

void show_status(const std::string& text) {
    post_for_round("status line", [text] { status_line(text); });
}

namespace {

std::string bottom_prompt(const HumanPlayer& human) {
    return tr("你选了 ", "You've selected ") + std::to_string(human.selected_cards.size()) +
           tr(" 张牌，点击“确定”按钮将其放到底牌。",
              " cards, click the 'Assign' button to put them to the bottom.");
}

}  // namespace

bool ask_for_bottom(HumanPlayer& human) {
    // Drops an old refusal and earlier clicks; an event still set would end the wait at once with
    // whatever is selected.
    GameScreen::assign_bottom_msg.clear();
    human.ready_to_assign_bottom.clear();
    human.ready_to_play.clear();
    hideshow_assign_button(false);
    // Each wait that runs out gives a chance to notice a stop and to update the number of selected
    // cards in the prompt.
    while (!human.ready_to_assign_bottom.wait(0.1)) {
        if (stopped()) return false;
        // Why the last choice was refused, until it changes.
        const std::string refusal = GameScreen::assign_bottom_msg;
        show_status(refusal.empty() ? bottom_prompt(human) : refusal);
    }
    // The wait may also end while the round is being stopped; the bottom then stays as it was.
    if (stopped()) return false;
    GameScreen::bottom_cards = human.selection();
    return true;
}

void show_seat_caption(int player, const std::string& text) {
    post_for_round("seat caption", [player, text] {
        GameScreen::root().attr("player_host_label")[py::int_(player)].attr("text") = text;
    });
}

}  // namespace tessaly
