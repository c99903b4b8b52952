/*
 * Builds the row above the hand: one button for each entry of suit_and_jokers, then Assign and
 * Play. The widgets are kept on the table under their names, so that other code can find and
 * enable them. A suit button reports its index to the function in CallingRow, while Assign and
 * Play go straight to GameScreen.
 */
#include "OrvikCode/tessaly/screen/calling_row.h"

#include "OrvikCode/tessaly/common/assets.h"
#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/table/calling.h"
#include "OrvikCode/tessaly/table/card_widgets.h"
#include "OrvikCode/tessaly/table/game_screen.h"
#include "kit/ui_thread.h"

namespace tessaly {
namespace {

constexpr double press_interval = 0.5;

// So that the calls which are possible stand out.
void dim_while_disabled(const py::object& button) {
    // The handle owns nothing, so the callback bound to the button does not keep that same button
    // alive.
    const auto dim = [button = py::handle(button)] {
        button.attr("opacity") = button.attr("disabled").cast<bool>() ? 0.45 : 1;
    };
    button.attr("bind")("disabled"_a = kit::callback("dim", dim));
    // Binding reacts to later changes only, so the first state has to be drawn by hand.
    dim();
}

py::object suit_buttons(const CallingRow& row) {
    py::list buttons;
    for (const rulecraft::Suit call : suit_and_jokers) {
        // The length before appending is the index: 0 for the first suit, 1 for the second.
        const int suit = static_cast<int>(py::len(buttons));
        const py::object button = display_tile(
            py::dict("image_source"_a = must_find(card_path + "/" + suit_icon(call))), {row.suit_width, 1});
        // The function is copied into the callback, because the CallingRow is often a temporary
        // that is gone before a press.
        bind_debounced_once(
            button, "on_release", [call = row.call, suit] { call(suit); }, press_interval);
        dim_while_disabled(button);
        buttons.append(button);
    }
    return buttons;
}

py::object confirm_button(const std::string& text, double width, void (*confirm)()) {
    const py::object button = text_button(text, {width, 1});
    button.attr("disabled") = true;
    bind_debounced_once(button, "on_release", confirm, press_interval);
    return button;
}

}  // namespace

py::object calling_row(const Table& table, const CallingRow& row) {
    const Hint size_hint{DEVICE_TYPE == "phone" ? 0.4 : 0.5, 0.08};
    const py::object buttons = placed(table.keep("calling_layout", strip(row.columns, size_hint)),
                                      {{"center_x", row.center_x}, {"y", 0.215}});
    for (py::handle button : table.keep("calling_buttons", suit_buttons(row)))
        buttons.attr("add_widget")(button);
    return tree(buttons,
                {
                    table.keep("assign_button",
                               confirm_button(captions.assign_button_text, 0.15, GameScreen::confirm_assign)),
                    table.keep("play_button", confirm_button(captions.play_button_text, row.play_width,
                                                             GameScreen::confirm_play)),
                });
}

}  // namespace tessaly
