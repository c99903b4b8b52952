/*
 * Lays the friends panel over the game table, in two steps. The first checks the sign-in, makes
 * the service object and closes the popup. The second, posted to run a moment later, looks for a
 * panel among the table's children and builds one when there is none. The service travels from one
 * step to the other inside the posted closure.
 */
#include "OrvikCode/tessaly/friends/friend_panel.h"

#include "OrvikCode/tessaly/common/dialogs.h"
#include "OrvikCode/tessaly/common/panels.h"
#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/rooms.h"
#include "OrvikCode/tessaly/startup/server_settings.h"
#include "OrvikCode/tessaly/table/game_screen.h"
#include "kit/kivy.h"
#include "kit/ui_thread.h"

namespace tessaly {

using namespace pybind11::literals;
using kit::from;

namespace {

constexpr double delay = 0.1;  // seconds, for the button and the dashboard to be done

// Looks only at direct children of the table; None tells the caller to build a panel.
py::object open_panel(const py::object& table, const py::object& panel_class) {
    for (const py::handle widget : table.attr("children"))
        if (py::isinstance(widget, panel_class)) return py::reinterpret_borrow<py::object>(widget);
    return py::none();
}

py::object make_panel(const py::object& panel_class, const py::object& friend_service) {
    const py::object panel =
        panel_class("service"_a = friend_service, "language"_a = language, "my_nickname"_a = params.nickname,
                    "btn_bg_color"_a = button_color, "btn_text_color"_a = bn_text_color);
    panel.attr("pos_hint") = py::dict("center_x"_a = 0.5, "center_y"_a = 0.5);
    panel.attr("size_hint") = py::make_tuple(1.0, 0.9);
    panel.attr("bg_color") = Color{0.06, 0.07, 0.09, 1};
    panel.attr("font_name") = font_regular;
    panel.attr("font_sp") = GameScreen::font_size;
    // The three ratios add up to 0.97 and leave 0.03 unassigned.
    panel.attr("top_bar_ratio") = 0.06;
    panel.attr("info_bar_ratio") = 0.06;
    panel.attr("list_ratio") = 0.85;
    panel.attr("apply_theme")();
    return panel;
}

void on_open_friend_panel(const py::object& friend_service) {
    const py::module_ buddyview = py::module_::import("OrvikCode.buddyview");
    const py::object panel_class = buddyview.attr("FriendsPanel");
    buddyview.attr("web_address") = built_in_web_base();  // for invitations
    const py::object open = open_panel(GameScreen::root(), panel_class);
    // The new service goes only to a panel built here. One that is found open keeps the service,
    // language and nickname it was given before.
    lay_over_table(open.is_none() ? make_panel(panel_class, friend_service) : open);
}

}  // namespace

void initialize_friend_panel(const py::object& popup) {
    if (!IS_LOGGED_IN) {
        return warn_soon(tr("好友功能", "Friend feature"),
                         tr("请注册登录以享用此功能。", "Please sign in to use this feature. "));
    }
    const py::object service = from("OrvikCode.services.companionsvc", "Companionsvc")(api_client);
    // None counts as false, so a call without a popup skips the closing.
    if (py::bool_(popup)) popup.attr("dismiss")();
    // The closure holds its own reference to the service, which keeps it alive until the posted
    // call runs.
    kit::post(
        "on_open_friend_panel", [service] { on_open_friend_panel(service); }, delay);
}

void add_friends(py::module_& module) {
    module.def(
        "initialize_friend_panel",
        [](const py::object&, const py::object& popup) { initialize_friend_panel(popup); }, "instance"_a,
        "popup"_a = py::none());
    module.def("on_open_friend_panel", &on_open_friend_panel, "friend_service"_a);
}

}  // namespace tessaly
