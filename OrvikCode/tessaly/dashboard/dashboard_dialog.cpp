// What the dashboard shows: the user, the game statistics, the friends, and what can be done with the
// account.
#include "OrvikCode/tessaly/dashboard/dashboard_dialog.h"

#include "OrvikCode/tessaly/common/assets.h"
#include "OrvikCode/tessaly/common/choice_bar.h"
#include "OrvikCode/tessaly/common/dialogs.h"
#include "OrvikCode/tessaly/common/look.h"
#include "OrvikCode/tessaly/dashboard/actions.h"
#include "OrvikCode/tessaly/friends/friend_panel.h"
#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/table/game_screen.h"

namespace tessaly {

using namespace pybind11::literals;
using parts::Hint;
using parts::Look;

namespace {

// Time for each frame of an animated avatar, handed on as anim_delay.
constexpr double seconds_a_picture = 2;

// The user's picture with its upload button on the left, the language on the right. The picture is
// the first of params.avatar_files, the user's own seat, and a default stands in when it cannot be
// loaded.
py::object header(const DashboardContext& dashboard, const Look& look) {
    const py::object avatar = parts::widget("RobustImage")(
        "size_hint"_a = Hint{1, 0.75}, "fit_mode"_a = "contain",
        "fallback_source"_a = avatar_files_default[0], "anim_delay"_a = seconds_a_picture);
    // Set before the source, so that the first load already goes past the cache. A new picture
    // saved under the same path would otherwise still show the old one.
    avatar.attr("nocache") = true;
    avatar.attr("source") = params.avatar_files[0];
    // The button's callback holds the picture weakly and the context by value; neither keeps a
    // closed dashboard alive.
    const auto upload = [dashboard, avatar = py::weakref(avatar)] { upload_avatar(dashboard, avatar()); };
    const py::object button =
        choice_button(look, {{"上传头像", "Upload Avatar"}, upload, 5}, dashboard.language);
    button.attr("size_hint") = Hint{1, 0.25};
    return parts::row(
        look, {1, 0.4},
        {
            parts::stack(look, {0.35, 1}, {avatar, button}),
            parts::label(look, dashboard.tr({"当前语言: 简体中文", "Language: English"}), {0.65, 1}, "left"),
        });
}

// Phones show the game statistics in two columns.
py::object statistics(const DashboardContext& dashboard, const Look& look) {
    // Joins a caption in the dashboard's language and a number: "Current Level: " and 7 give
    // "Current Level: 7".
    const auto line = [&dashboard](const kit::Text& caption, int value) {
        return dashboard.tr(caption) + std::to_string(value);
    };
    // The texts are built once from the records as they are now; an open dashboard does not follow
    // later changes.
    const PlayerRecords& records = player_records;
    const std::string level = line({"当前等级: ", "Current Level: "}, records.current_level);
    const std::string title =
        dashboard.tr({"当前称号: ", "Current Title: "}) + title_text(records.current_title_level);
    const std::string won = line({"总胜局数: ", "Total Won Rounds: "}, records.total_winning_rounds);
    const std::string lost = line({"总负局数: ", "Total Lost Rounds: "}, records.total_losing_rounds);
    const std::string best = line({"最佳胜分: ", "Best Winning Score: "}, records.best_winning_score);
    const std::string worst = line({"最差负分: ", "Worst Losing Score: "}, records.worst_losing_score);

    // Four lines on the left and three on the right. The experience gets a line of its own here,
    // while the wide layout below puts it behind the level, as in "Current Level: 7, EXP: 120";
    // hence the two captions for one value.
    if (IS_MOBILE) {
        const std::string experience = line({"当前经验值: ", "Current EXP: "}, records.current_exp);
        const std::string left = level + " \n" + experience + "\n" + title + "\n" + won;
        const std::string right = best + "\n" + lost + "\n" + worst;
        return parts::row(look, {1, 1},
                          {
                              parts::label(look, left, {0.5, 0.9}, "left"),
                              parts::label(look, right, {0.5, 0.9}, "left"),
                          });
    }
    const std::string experience = line({", 经验值: ", ", EXP: "}, records.current_exp);
    return parts::label(
        look, level + experience + "\n" + title + "\n" + won + "\n" + lost + "\n" + best + "\n" + worst);
}

// What can be done with other players, as a list of hints beside three buttons. Both rankings use
// the same panel and differ in the flag alone.
py::object friends(const DashboardContext& dashboard, const Look& look, const py::object& popup) {
    const auto button = [&](const kit::Text& text, std::function<void()> press) {
        return choice_button(look, {text, std::move(press), 5}, dashboard.language);
    };
    const auto leaderboard = [dashboard] { open_leaderboard_panel(dashboard, false); };
    // The friend panel is given the popup itself, so the callback needs a reference to it. It is
    // weak because the popup owns the button that owns the callback.
    const auto open_panel = [popup = py::weakref(popup)] { initialize_friend_panel(popup()); };
    const auto around_me = [dashboard] { open_leaderboard_panel(dashboard, true); };
    return parts::row(
        look, {1, 1},
        {
            parts::label(look,
                         dashboard.tr({"•查看顶级玩家 \n•查看水平相近的玩家\n•管理好友名单 \n•推荐给好友 "
                                       "\n•和好友一起玩",
                                       "•Check top players \n•See who have similar skills \n•Manage friends "
                                       "\n•Refer game to friends \n•Play together with friends"}),
                         {0.6, 1}, "left"),
            parts::stack(look, {0.4, 1},
                         {
                             button({"排行榜", "Leaderboard"}, leaderboard),
                             button({"排名相近", "Around Me"}, around_me),
                             button({"好友面板", "Friends Panel"}, open_panel),
                         }),
        });
}

// Builds the two pages over a tinted ground. The page index in set_tab_content follows the order
// of tab_names, so a new tab has to be added in both places.
py::object tabs(const DashboardContext& dashboard, const Look& look, const py::object& popup) {
    // The button colour at 0.4, laid over the window colour.
    const parts::Colour ground = parts::faded(look.button, 0.4);
    Look page = look;  // its texts lie on the ground of the page
    // Works out the solid colour that the see-through ground gives over the window, so that
    // widgets on the page are styled for what really lies behind them. The share comes from
    // ground.alpha, which keeps the two in step when the 0.4 is changed.
    page.window = parts::mix(look.window, look.button, ground.alpha);
    // Heights hang on the font: a size of 20 gives tabs 30 high.
    const py::object made = parts::widget("CustomTabbedPanel")(
        "tab_names"_a = std::vector<std::string>{dashboard.tr({"游戏数据", "Game Stats"}),
                                                 dashboard.tr({"好友管理", "Friends"})},
        "font_size"_a = look.font_size, "tab_height"_a = 1.5 * look.font_size, "size_hint"_a = Hint{1, 0.5},
        "btn_bg_color"_a = look.button, "btn_text_color"_a = look.button_text);
    made.attr("set_content_background_color")(ground);
    made.attr("set_tab_content")(0, statistics(dashboard, page));
    made.attr("set_tab_content")(1, friends(dashboard, page, popup));
    return made;
}

// The buttons for the account itself. Close uses dashboard.close directly, while the others copy
// the whole context and leave it to the action when the dashboard closes.
py::object account_bar(const DashboardContext& dashboard, const Look& look) {
    // The same flag decides in change_password between the form and the link by e-mail, so the
    // caption agrees with what the press does.
    constexpr kit::Text change = {"修改密码", "Change Password"}, set = {"设置密码", "Set Password"};
    const kit::Text remove = {"删除账号", IS_IOS ? "Delete Account" : "Delete"};
    return choice_bar(
        look, {1, 0.1},
        {
            {{"反馈意见", "Feedback"}, [dashboard] { send_feedback(dashboard); }, 2, 0.3},
            {dashboard.has_password ? change : set, [dashboard] { change_password(dashboard); }, 2, 0.5},
            {remove, [dashboard] { delete_account(dashboard); }, 2, 0.3},
            {{"关闭", "Close"}, dashboard.close, 0, 0.2},
        },
        dashboard.language);
}

}  // namespace

// Taken by value because the close function is filled in here, for this one opening.
void show_dashboard(DashboardContext dashboard) {
    const Look look = current_look();
    // Starts empty to break a circle: the popup needs its content, the close function needs the
    // popup, and the buttons in the content need the close function.
    const py::object content = parts::column(look);
    const py::object popup = parts::dialog(look, dashboard.tr({"会员中心", "Dashboard"}),
                                           {0.6, DEVICE_TYPE == "phone" ? 1.0 : 0.9}, content);
    // Has to be set before header, tabs and account_bar run. Their callbacks copy the context, and
    // a copy made earlier would carry an empty function, which throws when called.
    dashboard.close = closer(popup);
    // The parts from top to bottom. The divider has no height hint and so keeps a fixed height, 3
    // dp at a scale of 1.5, whatever the dialog's size; the others take shares.
    kit::tree(content, {
                           parts::label(look, dashboard.tr({"你好, ", "Hello, "}) + dashboard.nickname + "!",
                                        {1, 0.09}, "left"),
                           header(dashboard, look),
                           parts::widget("CustomDivider")("size_hint_y"_a = py::none(),
                                                          "height"_a = dp(2 * GameScreen::scale)),
                           tabs(dashboard, look, popup),
                           account_bar(dashboard, look),
                       });
    popup.attr("open")();
}

}  // namespace tessaly
