/*
 * Builds what stands for a player at the table: an avatar beside three lines of text, inside a
 * SeatBox. SeatPanel says where and how large. Each widget that changes during play is kept under
 * a name such as player2_img and also in a list on the root, at the player's number.
 * make_player_lists has to run before any seat is built, because it creates those lists.
 */
#include "OrvikCode/tessaly/screen/seat_panel.h"

#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/screen/seat_box.h"
#include "OrvikCode/tessaly/table/game_screen.h"
#include "OrvikCode/widgetry/caption.h"
#include "OrvikCode/widgetry/style.h"

namespace tessaly {
namespace {

// A line that shrinks a little where it has to, and then loses its end.
const py::object& SeatLine() {
    // Made on first use and never destroyed, so every line shares one Python class.
    static const auto& type = *new py::object([] {
        const py::object base = from("kivy.uix.label", "Label");
        return kit::KivyClass("SeatLine", base, "OrvikCode.tessaly")
            // It keeps to its width. Its height is left alone: a low window would cut the letters.
            .method("on_size",
                    [](const py::object& self, const py::object&, const py::object& size) {
                        // The label shortens its text only against a width, so the width follows
                        // the widget. The texture is then asked for again to show the new cut.
                        self.attr("text_size") = py::make_tuple(size[py::int_(0)], py::none());
                        self.attr("_trigger_texture")();
                    })
            .method("texture_update",
                    [base](const py::object& self, const py::args&) {
                        // The fitting has to come before the base class renders, or the texture
                        // would still show the old fit.
                        parts::fit_line(self);
                        base.attr("texture_update")(self);
                    })
            .make();
    }());
    return type;
}

py::object text_line(const SeatPanel& seat, const std::string& text) {
    return placed(SeatLine()("text"_a = text, "font_size"_a = GameScreen::font_size, "halign"_a = seat.halign,
                             "shorten"_a = true, "shorten_from"_a = "right", "size_hint"_a = Hint{1, 0.3},
                             "color"_a = window_text_color),
                  {{"center_x", seat.text_center_x}, {"center_y", 0.5}});
}

py::object avatar(const SeatPanel& seat) {
    const std::string& usual = avatar_files_default[seat.player];
    // The length is tested before the entry is read. With one chosen file, player 2 fails the
    // first test and gets the usual picture, and an empty entry does the same.
    const bool chosen =
        seat.player < static_cast<int>(avatar_files.size()) && !avatar_files[seat.player].empty();
    return parts::widget("RobustImage")("source"_a = chosen ? avatar_files[seat.player] : usual,
                                        "fallback_source"_a = usual, "size_hint"_a = Hint{0.5, 1},
                                        "fit_mode"_a = "contain", "anim_delay"_a = seat.frame_delay);
}

// Player 0 is the local one and carries the nickname; player 2 gets the general text followed by
// 2.
std::string first_name(int player) {
    return player == 0 ? params.nickname : texts.player_name_text + std::to_string(player);
}

std::string first_title(int player) {
    return player == 0 ? title_text(player_records.current_title_level) : "";
}

}  // namespace

// Each name receives a new Python list of its own. Four entries cover the players 0 to 3, and None
// marks a place not yet filled.
void make_player_lists(const Table& table) {
    for (const char* list :
         {"player_trick_box", "player_host_label", "player_name_label", "player_title_label", "player_img"}) {
        table.root().attr(list) = std::vector<py::object>(4, py::none());
    }
}

py::object seat_panel(const Table& table, const SeatPanel& seat) {
    const int player = seat.player;
    const std::string name = "player" + std::to_string(player);
    const auto keep = [&](const char* list, const char* what, py::object widget) {
        return table.keep_for_player(list, player, name + what, std::move(widget));
    };

    // Made ahead of the box, which needs it twice: as the avatar that sets the height of the
    // plate, and as a child.
    const py::object image = keep("player_img", "_img", avatar(seat));
    // The shares of the rows add up to 1: three lines of 0.3 and two spacers of 0.05.
    const py::object info = tree(
        table.keep(name + "_info_box", placed(from("kivy.uix.gridlayout", "GridLayout")(
                                                  "cols"_a = 1, "size_hint"_a = Hint{0.5, seat.info_height}),
                                              {{"center_x", 0.5}, {"center_y", 0.5}})),
        {
            spacer({1, 0.05}),
            keep("player_name_label", "_nickname_label", text_line(seat, first_name(player))),
            keep("player_title_label", "_title_label", text_line(seat, first_title(player))),
            keep("player_host_label", "_host_label", text_line(seat, "")),
            spacer({1, 0.05}),
        });
    const py::object box =
        table.keep(name + "_box", placed(SeatBox()("size_hint"_a = seat.size_hint, "avatar"_a = image,
                                                   "spacing"_a = parts::style::dp(parts::style::gap_small)),
                                         {{"center_x", 0.5}, {"center_y", 0.5}}));
    // The box lays its children out from left to right, so the order decides the side on which the
    // avatar stands.
    return seat.text_first ? tree(box, {info, image}) : tree(box, {image, info});
}

}  // namespace tessaly
