#include "OrvikCode/tessaly/round/table_tasks.h"

#include <string_view>

#include "OrvikCode/tessaly/common/dialogs.h"
#include "OrvikCode/tessaly/startup/room_call.h"
#include "OrvikCode/tessaly/table/game_screen.h"
#include "OrvikCode/tessaly/table/round_number.h"

namespace tessaly {

void set_on_table(const char* widget, const char* attribute, py::object value) {
    post_for_round(attribute, [widget, attribute, value = std::move(value)] {
        GameScreen::root().attr(widget).attr(attribute) = value;
    });
}

bool can_sign_in() { return py::hasattr(application_module(), "open_login_popup"); }

void enable(std::initializer_list<const char*> buttons) {
    for (const std::string_view button : buttons) {
        const bool is_usable = button != "login_button" || can_sign_in();
        if (is_usable) set_on_table(button.data(), "disabled", py::bool_(false));
    }
}

void disable(std::initializer_list<const char*> buttons) {
    for (const char* button : buttons) set_on_table(button, "disabled", py::bool_(true));
}

void disable_calling_buttons() {
    post_for_round("disable calling buttons", [] {
        for (py::handle button : GameScreen::root().attr("calling_buttons")) button.attr("disabled") = true;
    });
}

void redraw_hand() { post_for_round("redraw hand", GameScreen::redraw_hand_keep_selection, 0.1); }

void lower_cards(HumanPlayer& human) {
    human.selected_cards.clear();
    redraw_hand();
}

void show_status(const std::string& text) {
    post_for_round("status line", [text] { status_line(text); });
}

void show_seat_caption(int player, const std::string& text) {
    post_for_round("seat caption", [player, text] {
        GameScreen::root().attr("player_host_label")[py::int_(player)].attr("text") = text;
    });
}

}  // namespace tessaly
