// The dialog behind the History button.
#include <algorithm>

#include "OrvikCode/tessaly/common/assets.h"
#include "OrvikCode/tessaly/common/choice_bar.h"
#include "OrvikCode/tessaly/common/dialogs.h"
#include "OrvikCode/tessaly/common/look.h"
#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/round/round_rules.h"
#include "OrvikCode/tessaly/round/session.h"
#include "OrvikCode/tessaly/table/game_screen.h"
#include "OrvikCode/tessaly/table/round_number.h"
#include "kit/log.h"

namespace tessaly {

using namespace pybind11::literals;

namespace {

// Replays the finished round's tricks; a second one would draw over the first.
void replay_finished_round() {
    static bool is_replaying = false;
    // The first caller finds false and goes on; a call during the replay finds true and returns.
    if (std::exchange(is_replaying, true)) return;
    // The tricks are copied out before the worker starts, so a new round that clears trick_history
    // does not disturb the replay.
    kit::start_worker("trick history", [tricks = last_tricks(trick_history, num_tricks_chosen)] {
        kit::guarded("showing the trick history", [&tricks] { (void)GameScreen::replay_tricks(tricks); });
        is_replaying = false;
    });
}

// During a round this only raises a flag, and the round itself shows the tricks between turns.
// After the game nobody looks at the flag any more, so the replay gets its own worker. The count
// must be stored first, because whoever sees the flag relies on it.
void show_recent(int tricks) {
    num_tricks_chosen = tricks;
    if (is_game_over) {
        replay_finished_round();
    } else if (GameScreen::human_player) {
        GameScreen::human_player->ready_to_show_trick_history.set();
    }
}

void confirm_choice(const py::object& popup) {
    const py::object chooser = popup.attr("chooser");
    // There is no chooser when no tricks were offered; confirming then just closes the dialog.
    // Otherwise its text is a number such as "20".
    if (!chooser.is_none()) show_recent(py::int_(chooser.attr("text")).cast<int>());
    popup.attr("dismiss")();
}

py::object sentence_part(const parts::Look& look, const std::string& text, double width) {
    return kit::from("kivy.uix.label", "Label")("text"_a = text, "font_size"_a = look.font_size,
                                                "color"_a = look.window_text,
                                                "size_hint"_a = py::make_tuple(width, 1));
}

// "You chose to show recent [20] tricks."
py::object chooser_row(const parts::Look& look, const py::object& chooser) {
    // The three widths fill the row in either language: 0.41 + 0.2 + 0.39 and 0.63 + 0.2 + 0.17
    // both make 1. Changing one means adjusting the others.
    const bool is_chinese = language == "CHN";
    return kit::tree(
        kit::from("kivy.uix.gridlayout", "GridLayout")("cols"_a = 3, "rows"_a = 1,
                                                       "size_hint"_a = py::make_tuple(1, 0.5)),
        {
            sentence_part(look, tr("你选择显示最近", "You chose to show recent"), is_chinese ? 0.41 : 0.63),
            kit::tree(
                kit::from("kivy.uix.anchorlayout", "AnchorLayout")("size_hint"_a = py::make_tuple(0.2, 1)),
                {chooser}),
            sentence_part(look, tr(" 条出牌记录。", " tricks."), is_chinese ? 0.39 : 0.17),
        });
}

}  // namespace

void show_trick_history() {
    const parts::Look look = current_look();
    // The smaller of the limit and the finished tricks: with a limit of 20 and 7 tricks played, 7
    // is offered. A limit of zero leads to the message without a chooser.
    const int newest = std::min(NUM_TRICKS_TO_SHOW, static_cast<int>(trick_history.size()));
    py::object chooser = py::none();
    py::object message;
    if (newest > 0) {
        chooser = parts::chooser(look, std::to_string(newest), offered_counts(newest), {1, std::nullopt});
        chooser.attr("height") = 3 * look.spacing;
        message = chooser_row(look, chooser);
    } else {
        // Players without an account are offered no tricks.
        message = sentence_part(look,
                                trick_history.empty() ? tr("没有记录可以显示。", "No tricks in history yet.")
                                                      : tr("请先登入账号.", "Please log in first."),
                                1);
    }
    const py::object content = parts::column(look);
    const py::object popup = parts::dialog(look, texts.history_button_text, {0.34, 0.3}, content);
    // Set even when it is None, since confirm_choice reads this attribute in both cases.
    popup.attr("chooser") = chooser;
    // The button lies inside the popup, so a strong reference here would close a cycle and keep
    // the popup alive after it is dismissed.
    const auto confirm = [popup = py::weakref(popup)] { confirm_choice(popup()); };
    kit::tree(content,
              {
                  message,
                  choice_bar(look, {0.6, 0.5}, {{confirm_text, confirm, 2}, {cancel_text, closer(popup), 2}}),
              });
    popup.attr("open")();
}

}  // namespace tessaly
