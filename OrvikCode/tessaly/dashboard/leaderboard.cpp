/*
 * Fetches a ranking from the server and lays it over the table, or says on the status line why
 * there is none. The request is made within the call, so the user interface waits for it.
 */
#include "OrvikCode/tessaly/common/dialogs.h"
#include "OrvikCode/tessaly/common/panels.h"
#include "OrvikCode/tessaly/common/server_answer.h"
#include "OrvikCode/tessaly/dashboard/actions.h"
#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/table/game_screen.h"
#include "kit/kivy.h"

namespace tessaly {

using namespace pybind11::literals;

void open_leaderboard_panel(const DashboardContext& dashboard, bool is_around_me) {
    // The same number goes to the server and to the panel, so the panel has room for as many
    // entries as were asked for.
    const int num_to_show = game_number("ui", "num_leaderboard_entries");
    const py::dict answer =
        api_client.attr("get_leaderboard")("num_to_show"_a = num_to_show, "is_around_me"_a = is_around_me);
    // Closed once the answer is there, whatever it says: both the panel and the status line belong
    // to the table behind the dashboard.
    dashboard.close();
    if (says(answer, "error")) return status_line(dashboard.tr({"无法加载数据。", "Failed to load data."}));
    // An answer can lack the results without reporting an error; the panel is not built then, as
    // it reads them below.
    if (!says(answer, "results_by_category"))
        return status_line(dashboard.tr({"数据为空。", "Data is empty."}));

    const py::object panel = kit::from("OrvikCode.toplistview", "LeaderBoardPanel")(
        "lst_players"_a = answer["results_by_category"], "num_to_show"_a = num_to_show,
        "language"_a = dashboard.language, "my_user_id"_a = dashboard.my_user_id,
        "btn_bg_color"_a = button_color, "btn_text_color"_a = bn_text_color, "font_name"_a = font_regular,
        "font_sp"_a = GameScreen::font_size, "size_hint"_a = py::make_tuple(0.6, 0.85),
        "pos_hint"_a = py::dict("center_x"_a = 0.5, "center_y"_a = 0.5));
    lay_over_table(panel);
}

}  // namespace tessaly
