/*
 * Puts short messages before the user: a text on the status line, or a warning dialog that closes
 * by itself after a while. A warning takes its colours and sizes from current_look, is built with
 * one OK button and then handed to open_for_a_while. The newest OK button is shared through
 * warning_popup_OK, so that code elsewhere can let it go once the work it waited for is done. The
 * helpers that close a dialog hold it weakly and do nothing once it is gone.
 */
#include "OrvikCode/tessaly/common/assets.h"
#include "OrvikCode/tessaly/common/dialogs.h"
#include "OrvikCode/tessaly/common/look.h"
#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/table/game_screen.h"
#include "kit/ui_thread.h"

namespace tessaly {

using namespace pybind11::literals;

// A snapshot of the globals at the moment of the call, so a dialog already built does not follow a
// later change of theme or scale. The initialisers have to stay in the order in which Look
// declares its members, as C++20 demands.
parts::Look current_look() {
    return {
        .button = button_color,
        .button_text = bn_text_color,
        .window = background_color,
        .window_text = window_text_color,
        .input = input_bg_color,
        .input_text = input_text_color,
        .theme = theme_main,
        .bold_font = font_bold,
        .font_size = GameScreen::font_size,
        .spacing = dp(SPACING_SIZE * GameScreen::scale),
    };
}

// Without a running app there is no label to write to, and the text is dropped.
void status_line(const std::string& text) {
    if (!GameScreen::game_app.is_none())
        GameScreen::game_app.attr("root").attr("message_label").attr("text") = text;
}

void open_for_a_while(const py::object& popup, double center_y, double seconds) {
    popup.attr("pos_hint") = py::dict("center_x"_a = 0.5, "center_y"_a = center_y);
    popup.attr("open")();
    kit::from("kivy.clock", "Clock").attr("schedule_once")(popup.attr("dismiss"), seconds);
}

// Looks ten times a second and dismisses the popup once is_open answers false. The weak reference
// keeps the timer from holding the dialog alive.
void close_unless(const py::object& popup, std::function<bool()> is_open) {
    const auto look = [reference = py::weakref(popup), is_open = std::move(is_open)] {
        const py::object dialog = reference();
        // One answer for two cases: false when the dialog is gone, which ends the looking, and
        // true while it is still wanted.
        if (dialog.is_none() || is_open()) return !dialog.is_none();
        dialog.attr("dismiss")();
        return false;
    };
    kit::from("kivy.clock", "Clock").attr("schedule_interval")(kit::repeat("close the dialog", look), 0.1);
}

// Made for buttons inside the popup itself. A strong reference there would form a ring of popup,
// button and callback, and the popup would outlive its closing.
std::function<void()> closer(const py::object& popup) {
    return [reference = py::weakref(popup)] {
        const py::object open = reference();
        if (!open.is_none()) open.attr("dismiss")();
    };
}

void enable_warning_button() {
    if (!warning_popup_OK.is_none()) warning_popup_OK.attr("disabled") = false;
}

// The newest warning's button is let go, whichever warning closed.
void on_warning_close() {
    if (warning_popup_OK.is_none()) return;
    enable_warning_button();
    status_line(tr("您现在可以继续了。", "Now you can continue."));
}

// With disable_button the OK button stays grey until enable_warning_button is called or some
// warning closes. As a touch outside does not dismiss the popup either, the timer is then what
// closes it.
void open_warning_popup(const std::string& title, const std::string& message, bool disable_button,
                        double dismiss_timer) {
    const parts::Look look = current_look();
    const py::object ok = parts::button(look, tr("确定", "OK"));
    ok.attr("disabled") = disable_button;
    // Replaces the button of an older warning that may still be open; that one can no longer be
    // enabled from here.
    warning_popup_OK = ok;

    const py::object popup =
        parts::dialog(look, title, {0.5, DEVICE_TYPE == "phone" ? 0.5 : 0.4},
                      kit::tree(parts::column(look), {
                                                         parts::label(look, message, {1, 0.6}),
                                                         parts::row(look, {0.4, 0.4}, {ok}),
                                                     }));
    popup.attr("auto_dismiss") = false;
    ok.attr("bind")("on_release"_a = popup.attr("dismiss"));
    bind_debounced_once(popup, "on_dismiss", on_warning_close, 1);
    open_for_a_while(popup, 0.6, dismiss_timer);
}

// For callers that are just closing another dialog or are in the middle of their work. The texts
// are copied into the task, since the caller's strings may be gone when it runs.
void warn_soon(const std::string& title, const std::string& message) {
    kit::post(
        "warning", [=] { open_warning_popup(title, message); }, 0.1);
}

}  // namespace tessaly
