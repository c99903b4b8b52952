/*
 * Asks the local player whether to pass on a counter-call. Passing answers the server with
 * Suit::none in a game with several players, and sets skip_anti_call on the seat otherwise. The
 * seat is remembered when the dialog opens and compared with the current one before anything is
 * done, so a dialog left over from an earlier seat changes nothing.
 */
#include "OrvikCode/tessaly/common/choice_bar.h"
#include "OrvikCode/tessaly/common/dialogs.h"
#include "OrvikCode/tessaly/common/look.h"
#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/table/calling.h"
#include "OrvikCode/tessaly/table/game_screen.h"
#include "kit/kivy.h"

namespace tessaly {

using namespace pybind11::literals;

namespace {

bool is_open_to(const std::shared_ptr<HumanPlayer>& seat) {
    return seat && seat == GameScreen::human_player && seat->may_anti_call();
}

void skip(const std::shared_ptr<HumanPlayer>& seat, bool is_multi) {
    if (!is_open_to(seat)) return;
    if (is_multi) answer_anti_call(Suit::none);
    else seat->skip_anti_call = true;
}

}  // namespace

void open_anticall_popup(bool is_multi) {
    const std::shared_ptr<HumanPlayer> seat = GameScreen::human_player;
    if (!is_open_to(seat)) return;

    const parts::Look look = current_look();
    const py::object content = parts::column(look);
    const py::object popup =
        parts::dialog(look, tr("反主", "Anti-call"), {0.4, DEVICE_TYPE == "phone" ? 0.4 : 0.3}, content);
    // Captures the shared pointer by value, so the seat exists for as long as the button can be
    // pressed.
    const auto skip_and_close = [=, close = closer(popup)] {
        skip(seat, is_multi);
        close();
    };
    kit::tree(
        content,
        {
            parts::label(look, tr("你想跳过反主吗（不反主）？", "Do you want to skip anti-call?"), {1, 0.4}),
            choice_bar(look, {1, 0.6},
                       {{{"跳过反主", "Skip Anti-call"}, skip_and_close, 0.5},
                        {{"关闭窗口", "Close window"}, closer(popup)}}),
        });
    open_for_a_while(popup, 0.6, 10);
    // Closes the dialog early when the question is settled elsewhere, such as by a calling button.
    close_unless(popup, [seat] { return is_open_to(seat); });
}

}  // namespace tessaly
