/*
 * Lets the host choose a player whose messages are to be muted, and passes the choice to the
 * server. The players are fetched before any widget is built, so with nobody to mute no dialog
 * appears and the status line gives the reason. The chooser shows the names, and the chosen text
 * is then the key to the player's id in the same map.
 */
#include "OrvikCode/tessaly/common/choice_bar.h"
#include "OrvikCode/tessaly/common/dialogs.h"
#include "OrvikCode/tessaly/common/look.h"
#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/online/table_dialogs.h"

namespace tessaly {

using namespace pybind11::literals;

namespace {

// An empty result means that the server named no error.
std::string error_of(const py::dict& answer) {
    std::string error;
    if (answer.contains("error")) kit::read(answer["error"], error);
    return error;
}

// Ids by name, in the server's order. Nothing, with the reason on the status line, when there is nobody.
py::dict players_at(const py::object& table_id) {
    const py::dict answer = api_client.attr("get_table_human_players")("table_id"_a = table_id);
    py::dict players;
    // A refusal leaves the map empty, so it takes the same path as an answer without players.
    if (py::bool_(answer.attr("get")("ok"))) kit::read(answer.attr("get")("players"), players);
    if (players.empty()) {
        const std::string error = error_of(answer);
        status_line(!error.empty() ? error
                                   : tr("没法获取可以屏蔽的玩家信息。",
                                        "Not able to locate available players to mute."));
    }
    return players;
}

// `name` must be a key of `players`, which holds because the chooser is filled from those keys.
void mute(const py::object& table_id, const py::dict& players, const py::object& name) {
    const std::string error = error_of(api_client.attr("mute_table_player")(
        "table_id"_a = table_id, "muted_id"_a = players[name], "muted_name"_a = name));
    if (!error.empty()) status_line(error);
}

}  // namespace

void open_mute_popup() {
    if (!is_table_host) {
        return status_line(
            tr("只有牌桌管理员才能屏蔽其他玩家的消息。", "Only table host can mute other players."));
    }
    // Without a channel there is no table to ask about.
    if (table_ws.is_none()) return;
    const py::object table_id = table_ws.attr("table_id");
    const py::dict players = players_at(table_id);
    if (players.empty()) return;

    const parts::Look look = current_look();
    // front() needs at least one name; the return on an empty map above sees to that.
    const auto names = py::list(players).cast<std::vector<std::string>>();
    const py::object chooser = parts::chooser(look, names.front(), names, {0.5, 0.3});
    chooser.attr("pos_hint") = py::dict("center_x"_a = 0.5);
    const py::object content = parts::column(look);
    const py::object popup = parts::dialog(look, tr("屏蔽玩家消息", "Mute a player"), {0.5, 0.4}, content);
    popup.attr("chooser") = chooser;
    // The button that holds this function lies within the dialog. A strong reference back to the
    // dialog would close a circle and keep it alive, so it is held weakly and reaches the chooser
    // through an attribute.
    const auto press_mute = [=, popup = py::weakref(popup)] {
        mute(table_id, players, popup().attr("chooser").attr("text"));
        popup().attr("dismiss")();
    };
    kit::tree(content,
              {
                  parts::label(
                      look, tr("请选择你要屏蔽的玩家。", "Please choose the player that you want to mute."),
                      {1, 0.3}),
                  chooser,
                  choice_bar(look, {0.8, 0.4},
                             {{{"禁言", "Mute"}, press_mute, 2}, {cancel_text, closer(popup), 0}}),
              });
    open_for_a_while(popup, 0.7, 30);
}

}  // namespace tessaly
