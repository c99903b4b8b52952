// Nickname, themes, music, sounds and avatars.
#include "OrvikCode/tessaly/settings/settings_dialog.h"

#include <algorithm>
#include <vector>

#include "OrvikCode/tessaly/common/assets.h"
#include "OrvikCode/tessaly/common/dialog_button.h"
#include "OrvikCode/tessaly/common/look.h"
#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/settings/avatar_chooser.h"
#include "OrvikCode/tessaly/settings/choices.h"
#include "OrvikCode/tessaly/settings/last_choice.h"
#include "OrvikCode/tessaly/settings/themes.h"

namespace tessaly {

using namespace pybind11::literals;
using parts::Hint;

namespace {

// The position is the player's number, on which choose_seat() relies: "Player 2" stands at index
// 2. A change of order would give avatars to the wrong players.
constexpr kit::Text seat_names[] = {
    {"你自己", "Yourself"}, {"玩家 1", "Player 1"}, {"玩家 2", "Player 2"}, {"玩家 3", "Player 3"}};
// Shown while no seat is chosen. It must differ from all of seat_names, so that choose_seat()
// passes over it.
constexpr kit::Text no_seat = {"玩家", "Player "};

std::vector<std::string> names_of_seats() {
    std::vector<std::string> names;
    for (const kit::Text& name : seat_names) names.push_back(tr(name));
    return names;
}

// choose_button_theme() finds the theme by the very name shown here, so the names are not
// translated.
std::vector<std::string> names_of_themes() {
    std::vector<std::string> names;
    for (const ButtonTheme& theme : THEMES) names.emplace_back(theme.name);
    return names;
}

// The dialog under construction. Its controls know it weakly, so that a closed dialog is given back.
class Controls {
  public:
    Controls(const parts::Look& look, py::object dialog) : look_(look), dialog_(std::move(dialog)) {}

    // `share` is the part of the row's width that the control takes; the 1 lets it fill the row's
    // height.
    py::object caption(const kit::Text& text, double share) const {
        return parts::label(look_, tr(text), {share, 1}, "left");
    }

    // An empty label that takes up width. In the rows with a switch, 0.55 + 0.1 + 0.35 make up the
    // whole.
    py::object gap(double share) const {
        return kit::from("kivy.uix.label", "Label")("size_hint"_a = Hint{share, 1});
    }

    py::object nickname(double share) const {
        return keep("name_input", parts::input(look_, params.nickname, {share, 1}));
    }

    // `press` is a plain function that gets the dialog and finds the other controls there by name,
    // so it needs nothing from this class.
    py::object button(const char* name, const kit::Text& text, double share, void (*press)(const py::object&),
                      bool enabled = true) const {
        const py::object made = keep(name, dialog_button(look_, text, share, dialog_, press));
        made.attr("disabled") = !enabled;
        return made;
    }

    // It moves when it is tapped; nothing happens until the settings are applied.
    py::object toggle(const char* name, bool active, double share) const {
        // Without an audio driver the switch stands at off and cannot be moved, whatever `active`
        // says.
        const py::object made =
            keep(name, parts::widget("ColoredSwitch")("active"_a = active && !NO_AUDIO_DRIVER,
                                                      "disabled"_a = NO_AUDIO_DRIVER,
                                                      "size_hint"_a = Hint{share, 1}));
        made.attr("set_bg_color")(look_.button);
        bind_debounced_once(
            made, "on_release",
            [self = py::handle(made)] { self.attr("active") = !self.attr("active").cast<bool>(); }, 1);
        return made;
    }

    py::object chooser(const char* name, const std::string& shown, const std::vector<std::string>& values,
                       double share, double interval,
                       void (*choose)(const py::object& chooser, const std::string& value)) const {
        const py::object made = keep(name, parts::chooser(look_, shown, values, {share, 1}));
        // on_choice() hands the chooser in with each call, so the function given to it needs to
        // hold nothing but the pointer `choose`.
        on_choice(made, interval,
                  [choose](const py::object& self) { choose(self, self.attr("text").cast<std::string>()); });
        return made;
    }

  private:
    // The name becomes an attribute of the dialog, and apply_settings() and default_settings()
    // read the controls by it. Whoever renames one here must rename it there.
    py::object keep(const char* name, py::object control) const {
        dialog_.attr(name) = control;
        return control;
    }

    // Refers to the Look of open_settings_popup(), so a Controls must not outlive that call.
    const parts::Look& look_;
    py::object dialog_;
};

// Opens the avatars of the chosen seat; afterwards the chooser is ready for the same seat again.
void choose_seat(const py::object& chooser, const std::string& name) {
    const std::vector<std::string> names = names_of_seats();
    const auto seat = std::ranges::find(names, name);
    // A delayed choice can arrive after the dialog has closed. A Kivy widget that is no longer in
    // a window has no root window, and then no avatars are opened.
    const bool is_closed = chooser.attr("get_root_window")().is_none();
    // Setting the text back to no_seat counts as a choice as well. It is not among the names, so
    // it ends here.
    if (seat == names.end() || is_closed) return;
    // The dialog may be gone by the time the avatars close. A dead weak reference gives None, and
    // the text is then left alone.
    open_avatar_chooser(static_cast<int>(seat - names.begin()), [chooser = py::weakref(chooser)] {
        // Kivy reports a text only when it changes, so with the seat's name still showing,
        // choosing it again would go unnoticed.
        if (const py::object shown = chooser(); !shown.is_none()) shown.attr("text") = tr(no_seat);
    });
}

void close(const py::object& dialog) { dialog.attr("dismiss")(); }

}  // namespace

void open_settings_popup(const py::object&) {
    // A file picked in an earlier dialog that was closed without applying must not take effect
    // with this one.
    selected_music.reset();
    // The switches start from the saved values, and apply_settings() compares their positions with
    // these two to see what has changed.
    music_on = params.music_on;
    sound_effect_on = params.sound_effect_on;

    const parts::Look look = current_look();
    const py::object content = parts::column(look);
    const py::object dialog = parts::dialog(look, tr("游戏设置", "Game Settings"),
                                            DEVICE_TYPE == "phone" ? Hint{0.5, 1} : Hint{0.4, 0.7}, content);
    const Controls make(look, dialog);
    const auto row = [&look](double height, std::initializer_list<py::object> controls, double width = 1) {
        return parts::row(look, {width, height}, controls);
    };
    // Lambdas without captures turn into the plain function pointers that Controls::chooser()
    // takes. The themes need only the name, so the chooser is ignored.
    const auto pick_color_theme = [](const py::object&, const std::string& name) {
        choose_color_theme(name);
    };
    const auto pick_button_theme = [](const py::object&, const std::string& name) {
        choose_button_theme(name);
    };

    // The heights add up to the whole column: 0.16 for the nickname and six rows of 0.14, which is
    // 0.84, make 1. A new row means sharing them out again.
    kit::tree(
        content,
        {
            row(0.16,
                {
                    make.caption({"玩家昵称", "Nickname"}, 0.4),
                    make.nickname(0.6),
                }),
            row(0.14,
                {
                    make.caption({"颜色主题", "Color Theme"}, 0.4),
                    make.chooser("theme_main_spinner", theme_main, {"Dark", "Light"}, 0.25, 2,
                                 pick_color_theme),
                    make.chooser("theme_spinner", background_theme, names_of_themes(), 0.35, 2,
                                 pick_button_theme),
                }),
            row(0.14,
                {
                    make.caption({"背景音乐", "Game Music"}, 0.55),
                    make.gap(0.1),
                    make.toggle("music_toggle_switch", music_on, 0.35),
                }),
            row(0.14,
                {
                    make.caption({"游戏音效", "Sound Effects"}, 0.55),
                    make.gap(0.1),
                    make.toggle("sound_effect_toggle_switch", sound_effect_on, 0.35),
                }),
            row(0.14,
                {
                    make.caption({"选择头像", "Avatar"}, 0.3),
                    make.chooser("avatar_spinner", tr(no_seat), names_of_seats(), 0.3, 1, choose_seat),
                    make.button("music_button", music_button_text, 0.3, choose_music, !NO_AUDIO_DRIVER),
                }),
            row(0.14,
                {
                    make.button("default_button", {"默认设置", "Default Settings"}, 0.5, default_settings),
                    make.button("button_privacy", {"隐私设置", "Privacy Settings"}, 0.5, privacy_settings,
                                IS_MOBILE),
                }),
            row(0.14,
                {
                    make.button("apply_button", {"保存设置", "Apply Settings"}, 0.7, apply_settings),
                    make.button("button_close", {"关闭", "Close"}, 0.3, close),
                },
                0.9),
        });
    // In Kivy this returns at once and does not wait for the dialog to close. `make` and `look`
    // are gone soon after, so the controls must not refer to them.
    dialog.attr("open")();
}

}  // namespace tessaly
