/*
 * Shows a grid of avatar archives in a dialog and gives the picked one to a player. A tap on a
 * tile only writes avatar_file_name, and nothing is applied until the confirm button runs
 * take_avatar(), which reads it back. The tiles are made without pictures, and a clock event fills
 * them in afterwards.
 */
#include "OrvikCode/tessaly/settings/avatar_chooser.h"

#include <string>
#include <vector>

#include "OrvikCode/tessaly/common/assets.h"
#include "OrvikCode/tessaly/common/choice_bar.h"
#include "OrvikCode/tessaly/common/dialogs.h"
#include "OrvikCode/tessaly/common/look.h"
#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/settings/choices.h"
#include "OrvikCode/tessaly/table/game_screen.h"
#include "kit/ui_thread.h"

namespace tessaly {

using namespace pybind11::literals;
using kit::from;
using parts::Hint;

namespace {

constexpr int tiles_in_a_row = 11;
// Kivy plays a zip of images as an animation; this is the delay between two of them.
constexpr double seconds_a_picture = 2;

// The name is lowered first, so "Avatar_1.ZIP" passes too.
bool is_avatar(const py::str& file) {
    const py::object name = file.attr("lower")();
    return name.attr("startswith")("avatar_").cast<bool>() && name.attr("endswith")(".zip").cast<bool>();
}

py::object tile(const std::string& file) {
    const py::object made = parts::widget("AvatarImageButton")(
        "size_hint"_a = Hint{0.1, 0.14}, "fit_mode"_a = "contain", "anim_delay"_a = seconds_a_picture);
    bind_debounced_once(
        made, "on_press", [file] { avatar_file_name = file; }, 1);
    return made;
}

// One a frame, so that the dialog opens at once.
void load_pictures(std::vector<std::pair<py::object, std::string>> waiting) {
    // `next` lives on between calls, hence `mutable`. With three pictures the first three calls
    // return true and the fourth returns false, Kivy's sign to end an interval.
    const auto load_next = [waiting = std::move(waiting), next = std::size_t{0}]() mutable {
        if (next == waiting.size()) return false;
        const auto& [picture, source] = waiting[next++];
        picture.attr("source") = source;
        return true;
    };
    from("kivy.clock", "Clock").attr("schedule_interval")(kit::repeat("load avatars", load_next), 0);
}

py::object tiles(const parts::Look& look) {
    const py::object grid = from("kivy.uix.gridlayout", "GridLayout")(
        "cols"_a = tiles_in_a_row, "spacing"_a = look.spacing / 2, "padding"_a = look.spacing);
    std::vector<std::pair<py::object, std::string>> waiting;
    // os.listdir promises no order, so the order of the tiles is not fixed either.
    for (const py::handle name : from("os", "listdir")(must_find(avatar_path))) {
        if (!is_avatar(py::str(name))) continue;
        const auto file = name.cast<std::string>();
        waiting.emplace_back(tile(file), avatar_path + "/" + file);
        grid.attr("add_widget")(waiting.back().first);
    }
    load_pictures(std::move(waiting));
    return grid;
}

// Confirming without a tap on a tile ends at the first line and leaves the player's avatar as it
// was.
void take_avatar(int player) {
    if (!avatar_file_name) return;
    set_avatar(static_cast<std::size_t>(player), *avatar_file_name);
    save_params();

    const py::object image = GameScreen::root().attr("player_img")[py::int_(player)];
    image.attr("source") = must_find(avatar_path + "/" + *avatar_file_name);
    image.attr("reload")();
    // The server knows the user's own avatar alone.
    if (player == 0 && IS_LOGGED_IN)
        api_client.attr("update_profile_settings")("avatar"_a = *avatar_file_name);
}

}  // namespace

void open_avatar_chooser(int player, std::function<void()> on_close) {
    // A name left over from an earlier dialog would otherwise be applied by confirming without a
    // tap.
    avatar_file_name.reset();
    const parts::Look look = current_look();
    const py::object content = parts::column(look);
    const py::object popup = parts::dialog(look, tr("选择头像", "Select Avatar"), {0.9, 0.9}, content);
    const auto confirm = [player, close = closer(popup)] {
        take_avatar(player);
        close();
    };
    kit::tree(content,
              {
                  tiles(look),
                  choice_bar(look, {0.5, 0.1}, {{confirm_text, confirm}, {cancel_text, closer(popup)}}),
              });
    // Tied to the dismissal and not to a button, so that confirming and cancelling need no calls
    // of their own.
    bind_debounced_once(popup, "on_dismiss", std::move(on_close), 1);
    popup.attr("open")();
}

}  // namespace tessaly
