// The fixed parts of the table: names, captions, points, icons and buttons.
#include <string>

#include "OrvikCode/tessaly/common/assets.h"
#include "OrvikCode/tessaly/common/dialogs.h"
#include "OrvikCode/tessaly/common/short_line.h"
#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/table/calling.h"
#include "OrvikCode/tessaly/table/card_widgets.h"
#include "OrvikCode/tessaly/table/game_screen.h"
#include "OrvikCode/tessaly/table/turn.h"

namespace tessaly {
namespace {

constexpr const char* seat_labels[] = {"player_name_label", "player_title_label", "player_host_label"};

py::object of_seat(const char* list, int player) { return GameScreen::root().attr(list)[py::int_(player)]; }

}  // namespace

// Run after the sizes in GameScreen have changed: it pushes the new ones into widgets that already
// exist, and does nothing before there is a table.
void GameScreen::update_ui() {
    const py::object table = root();
    if (table.is_none()) return;
    for (const py::handle widget : table.attr("translatable_widgets")) widget.attr("font_size") = font_size;
    for (const char* name : {"message_label", "score_label_2"})
        table.attr(name).attr("font_size") = font_size;
    for (const char* list : seat_labels)
        for (const py::handle label : table.attr(list)) label.attr("font_size") = font_size;

    // The scale counts twice, as for the bottom cards: at 0.8, a card 100 wide gives a deck 64
    // wide.
    const double shrink = CARD_DISPLAY_SCALE * CARD_DISPLAY_SCALE;
    table.attr("deck_img").attr("size") = py::make_tuple(card_width * shrink, card_height * shrink);
    // The fan is laid out lowered and the selected cards are raised afresh, so their lift follows
    // the new scale too.
    redraw_hand_keep_selection();
    // The current state has to be passed on, because the default argument would hide the bottom.
    if (is_showing_bottom > bottom_hidden) update_bottom_display(is_showing_bottom);
}

// Whatever is left out is filled in: the nickname from params whatever the seat, the title level
// as 1. A number outside 0 to 3 changes nothing.
void GameScreen::update_player_local_display(int player_id, std::optional<std::string> nickname,
                                             std::optional<std::string> avatar_file,
                                             std::optional<int> title_level) {
    if (game_app.is_none() || player_id < 0 || player_id > 3) return;
    const auto seat = static_cast<std::size_t>(player_id);
    if (!avatar_file) {
        // A list too short for this seat gives way to the defaults: with two files, seats 0 and 1
        // use them and seats 2 and 3 do not.
        const auto& files = seat < params.avatar_files.size() ? params.avatar_files : avatar_files_default;
        avatar_file = files[seat];
    }
    of_seat("player_name_label", player_id).attr("text") = short_line(nickname.value_or(params.nickname));
    of_seat("player_img", player_id).attr("source") = *avatar_file;
    of_seat("player_title_label", player_id).attr("text") = title_text(title_level.value_or(1));
}

void GameScreen::show_user() { update_player_local_display(0, {}, {}, player_records.current_title_level); }

// Needs a table on show, as root() is used unchecked. The label emptied at each seat is the one
// that also carries points and partner captions.
void GameScreen::clear_host_label(bool is_multi) {
    is_auto_play = false;
    const py::object table = root();
    table.attr("hand_layout").attr("clear_widgets")();
    light_seat({});
    for (const py::handle label : table.attr("player_host_label")) label.attr("text") = "";
    switch_off_calls();
    for (const char* name : {"play_button", "assign_button"}) table.attr(name).attr("disabled") = true;
    for (const char* name : {"called_img", "trump_img"}) table.attr(name).attr("image_source") = EMPTY_IMAGE;
    for (const char* name : {"message_label", "score_label_2"}) table.attr(name).attr("text") = "";
    // A multiplayer table keeps its save, history and auto-play buttons as they are.
    if (is_multi) return;
    for (const char* name : {"save_button", "history_button", "auto_play_button"})
        table.attr(name).attr("disabled") = true;
    table.attr("auto_play_button").attr("text") = texts.auto_button_text;
}

// Without a known host no caption is written, but Assign is still disabled and the status line
// emptied.
void GameScreen::update_host_label() {
    if (host_player) of_seat("player_host_label", *host_player).attr("text") = texts.player_host_text;
    root().attr("assign_button").attr("disabled") = true;
    status_line("");
}

void GameScreen::update_player_score(const std::array<int, 4>& scores) {
    for (int player = 0; player < 4; ++player) {
        // The host's label holds a caption instead of points. An empty host_player equals no
        // number, so until there is a host all four seats show points.
        if (player == host_player) continue;
        of_seat("player_host_label", player).attr("text") =
            std::to_string(scores[static_cast<std::size_t>(player)]);
    }
}

// With host 1, a defense team of two and seat 3 first among the saved partners, seat 3 gets the
// first text. If the team is not two or no partner is saved, the host's own caption is replaced by
// the second text.
void GameScreen::update_partner_label() {
    if (!host_player || !is_partner_revealed) return;
    const std::vector<int>& partners = saved_partners[static_cast<std::size_t>(*host_player)];
    const bool has_partner = defense_team.size() == 2 && !partners.empty();
    of_seat("player_host_label", has_partner ? partners.front() : *host_player).attr("text") =
        has_partner ? texts.player_partner_text_1 : texts.player_partner_text_2;
}

// Host and partner keep their captions; while host_partner is empty, the three seats besides the
// host are blanked.
void GameScreen::clear_player_score() {
    for (int player = 0; player < 4; ++player) {
        if (player != host_player && player != host_partner)
            of_seat("player_host_label", player).attr("text") = "";
    }
}

// A score passed in is only shown; total_attack_score stays as it was.
void GameScreen::update_score_display(const py::object& score) {
    root().attr("score_label_2").attr("text") =
        score.is_none() ? py::str(py::int_(total_attack_score)) : py::str(score);
}

void GameScreen::update_trump_display(bool show_called, bool show_trump) {
    const auto show = [](const char* name, Suit suit) {
        root().attr(name).attr("image_source") = must_find(card_path + "/" + suit_icon(suit));
    };
    // The qualifier matters: plain called_suit would mean the class's own member, which holds what
    // the multiplayer table reports.
    if (show_called) show("called_img", tessaly::called_suit);
    if (show_trump) show("trump_img", trump_suit);
}

}  // namespace tessaly
