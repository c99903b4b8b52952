/*
 * Leads the user through the widgets of the single-player table in a fixed order.
 * start_single_player_tour posts start_tour, which turns each Stop into a step with a text, a side
 * and a function that finds the target, and gives the steps to a TourController on the
 * application's overlay. follow_window then has the current step shown again when the window
 * changes size. end_single_player_tour ends the tour by the same way as the Skip button, and
 * add_tour offers the classes and functions to Python.
 */
#include "OrvikCode/tessaly/tour/single_player_tour.h"

#include <algorithm>
#include <limits>

#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/rooms.h"
#include "OrvikCode/tessaly/table/game_screen.h"
#include "OrvikCode/tessaly/tour/tour_controller.h"
#include "OrvikCode/tessaly/tour/tour_overlay.h"
#include "kit/kivy.h"
#include "kit/ui_thread.h"

namespace tessaly {

using namespace pybind11::literals;

namespace {

// These are the values of a step's "location", which the controller passes on to the overlay.
constexpr const char* below = "bottom";
constexpr const char* above = "top";

// The pointers are to string literals, so the functions made from a stop may keep them for as long
// as they like.
struct Stop {
    const char* target;  // a widget of the table
    const char* panel;   // seen from the target
    kit::Text text;
    bool is_group = false;  // the target is a list of widgets
};

// The order here is the order of the tour. Each target must be an attribute of the table; it is
// read only when its step is shown, so a wrong name does not show up before then.
constexpr Stop stops[] = {
    {"language_button", below, {"点击切换语言。", "Tap to change language."}},
    {"new_button", below, {"点击开始新一局游戏。", "Tap to start a new game round."}},
    {"settings_button",
     below,
     {"设置游戏昵称，选择界面主题，设置玩家头像 。。。", "Set nickname, select themes, choose avatar, ..."}},
    {"dashboard_button",
     below,
     {"显示登录后用户信息：\n游戏数据，排行榜 。。。",
      "Shows user information after login: \ngame stats, leaderboard, ..."}},
    {"login_button",
     below,
     {"多种注册登录方式，游戏玩法，游戏条款，删除账号。",
      "Various ways to register/login, how to play, game terms, delete account."}},
    {"game_menu",
     below,
     {"游戏操作：查看出牌记录，保存当前牌局，导入存储的牌局。",
      "Game actions: view the trick history of the current round, save progress of current round, load saved "
      "game "
      "round."}},
    {"called_box",
     below,
     {"显示庄家叫牌花色。有另外一张同花色7的玩家是庄家的队友。",
      "Shows the suit called by the host. The player with the other 7 of the same suit is the host's "
      "partner."}},
    {"trump_box",
     below,
     {"主牌花色，如果没有反主，则与叫牌花色相同。\n如果有反主，由最终反主的花色决定。",
      "Trump suit, if no anti-call, trump is same as called suit. \nIf anti-called, trump is the final "
      "anti-called "
      "suit."}},
    {"score_box",
     below,
     {"闲家队伍总计得分，只有在庄家队友明确身份后才显示。",
      "Total score of the attack team, only shown after host's partner is revealed."}},
    {"friend_button", below, {"快捷按钮，打开好友面板。", "Quick button to open friend panel."}},
    {"calling_buttons",
     above,
     {"条件许可时，点击叫牌或反主。", "When conditions allow, tap to call or anti-call."},
     true},
    {"play_button",
     above,
     {"点击打出你所选的牌，选牌需要遵循组合规则。\n如果你叫牌或反主，变为 压底，点击放下8张底牌。",
      "Tap to play the selected card, selection must follow the patterns.\nIf you call or anti-call, becomes "
      "Assign "
      "for you to put down 8 cards to bottom."}},
    {"auto_play_button",
     above,
     {"交给AI系统帮你自动选牌和打牌。", "Let the AI automatically select and play cards for you."}},
};

// The target is looked up whenever the step is shown: the table may have changed.
py::dict make_step(const Stop& stop, const py::object& table, const std::string& language) {
    py::dict step("text"_a = stop.text.in(language), "location"_a = stop.panel);
    // Holds the table itself, so the table lives at least as long as the steps that point at it.
    const auto target = [table, name = stop.target] { return py::object(table.attr(name)); };
    // A group has no single widget to measure, so its step gives a finished rectangle; the
    // controller looks for that key first.
    if (stop.is_group) {
        step["get_rect"] = py::cpp_function([target] { return group_window_rect(target(), dp(6)); });
    } else {
        step["get_widget"] = py::cpp_function(target);
    }
    return step;
}

// At once, and again when the table has taken its new sizes, which it does a moment after the window.
void follow_window(const std::shared_ptr<TourController>& tour) {
    // Shares the controller with the window's callback. When no step is current refresh() does
    // nothing, so resizing after the end of the tour brings nothing back.
    const auto refresh = [tour] { tour->refresh(); };
    // A trigger that is already waiting is not scheduled twice, so a burst of size changes within
    // the quarter second leads to one late refresh.
    const py::object settled =
        kit::from("kivy.clock", "Clock").attr("create_trigger")(kit::callback("refresh_tour", refresh), 0.25);
    kit::from("kivy.core.window", "Window")
        .attr("bind")("on_resize"_a = kit::callback("resize_tour", [refresh, settled] {
                          refresh();
                          settled();
                      }));
}

void start_tour(const py::object& overlay, const py::object& table, const std::string& language) {
    // Checked here, not when the tour was asked for, because the table may change during the half
    // second between. None, with no table on show, does not prevent the start.
    const py::object shown = GameScreen::root();
    if (!shown.is_none() && !shown.is(table)) return;  // the user has sat down at another table since
    // The language and the table are set before the first step is shown: its captions depend on
    // the one, and the texts to keep clear of on the other.
    overlay.attr("set_language")(language);
    overlay.attr("table") = table;
    // Takes the overlay's two buttons away from the controller of an earlier tour, if there was
    // one.
    const std::shared_ptr<TourController> tour = TourController::on(overlay);
    py::list steps;
    for (const Stop& stop : stops) steps.append(make_step(stop, table, language));
    tour->start(steps);
    follow_window(tour);
}

}  // namespace

void start_single_player_tour(const py::object& overlay, const py::object& screen,
                              const std::string& language) {
    // The screen's root is read when the task runs, so the tour gets the table that the screen has
    // by then.
    kit::post(
        "start_tour", [=] { start_tour(overlay, screen.attr("root"), language); }, 0.5);
}

void end_single_player_tour() {
    const py::object app = kit::from("kivy.app", "App").attr("get_running_app")();
    // The application may not have made an overlay, in which case there is no tour to end.
    const py::object overlay = py::getattr(app, "tour_overlay", py::none());
    // The controller also drops its steps this way; hiding the overlay alone would leave a current
    // step for the next refresh. Without a callback set, nothing happens.
    if (!overlay.is_none()) overlay.attr("_handle_skip")();
}

py::object group_window_rect(const py::iterable& widgets, double pad) {
    constexpr double infinite = std::numeric_limits<double>::infinity();
    // The limits start inside out, so that the first widget sets all four of them.
    double left = infinite, bottom = infinite, right = -infinite, top = -infinite;
    for (const py::handle widget : widgets) {
        if (widget.is_none()) continue;
        const auto [x, y] =
            widget.attr("to_window")(widget.attr("x"), widget.attr("y")).cast<std::pair<double, double>>();
        left = std::min(left, x - pad);
        bottom = std::min(bottom, y - pad);
        // Two widgets 50 wide at 100 and 160 with a pad of 6 give a left of 94 and a right of 216,
        // so a width of 122.
        right = std::max(right, x + widget.attr("width").cast<double>() + pad);
        top = std::max(top, y + widget.attr("height").cast<double>() + pad);
    }
    // Nothing was measured. The controller takes None as a sign to try again a little later.
    if (left == infinite) return py::none();
    return py::make_tuple(left, bottom, right - left, top - bottom);
}

void add_tour(py::module_& module) {
    module.attr("TourOverlay") = make_tour_overlay_class();
    // Python must hold the controller by shared_ptr too, because show_later() calls
    // shared_from_this().
    py::class_<TourController, std::shared_ptr<TourController>>(module, "TourController")
        .def(py::init(&TourController::on), "overlay"_a)
        .def("start", &TourController::start, "steps"_a)
        .def("next", &TourController::next)
        .def("skip", &TourController::skip)
        .def("refresh", &TourController::refresh)
        .def("_show_step", &TourController::show, "step"_a)
        .def_readwrite("overlay", &TourController::overlay)
        .def_readwrite("steps", &TourController::steps)
        .def_readwrite("i", &TourController::i);
    module.def("start_single_player_tour", &start_single_player_tour, "overlay"_a, "screen"_a,
               "language"_a = "ENG");
    // The default pad is worked out once, when the module is set up, and not at each call.
    module.def("group_window_rect", &group_window_rect, "widgets"_a, "pad"_a = dp(6));
}

}  // namespace tessaly
