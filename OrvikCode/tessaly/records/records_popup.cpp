/*
 * Shows the result of a round with level, title and statistics, and celebrates a new level or
 * title. The value widgets are found on the game screen, detached from their parent and placed in
 * the popup's own containers, which are emptied when it closes. The global records_popup names the
 * popup that holds them, so an earlier one is closed and emptied before the next is built. Updates
 * write to the same widgets, wherever they sit at that moment.
 */
#include "OrvikCode/tessaly/records/records_popup.h"

#include <algorithm>

#include "OrvikCode/tessaly/common/assets.h"
#include "OrvikCode/tessaly/common/dialogs.h"
#include "OrvikCode/tessaly/common/look.h"
#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/records/update_records.h"
#include "OrvikCode/tessaly/table/game_screen.h"
#include "OrvikCode/tessaly/table/round_number.h"

namespace tessaly {

using namespace pybind11::literals;

namespace {

constexpr double SECONDS_OPEN = 5;

struct Headline {
    kit::Text title, banner;
};
constexpr Headline WON = {{"恭喜!", "Congratulations!"}, {"你赢得本局！", "You won this round!"}};
constexpr Headline LOST = {{"很遗憾!", "Oh no!"}, {"你输掉了本局。", "You lost this round."}};

// Ties a caption to the name of a widget on the game screen and to the field it shows. The popup
// and update_records_popup both go through this table, so a row added here reaches both.
struct Statistic {
    kit::Text caption;
    const char* widget;
    int PlayerRecords::*value;
};
constexpr Statistic STATISTICS[] = {
    {{"总赢牌轮数: ", "Total Won Rounds: "}, "win_value_label", &PlayerRecords::total_winning_rounds},
    {{"总输牌轮数: ", "Total Lost Rounds: "}, "lose_value_label", &PlayerRecords::total_losing_rounds},
    {{"最佳赢牌分数: ", "Best Winning Score: "}, "best_value_label", &PlayerRecords::best_winning_score},
    {{"最差输牌分数: ", "Worst Losing Score: "}, "worst_value_label", &PlayerRecords::worst_losing_score},
};

py::dict at(double center_x, double center_y) {
    return py::dict("center_x"_a = center_x, "center_y"_a = center_y);
}

// A Kivy widget can't be added to a second parent while it has one. Without a parent this does
// nothing, so it may be called twice.
void detach(const py::object& widget) {
    const py::object parent = widget.attr("parent");
    if (!parent.is_none()) parent.attr("remove_widget")(widget);
}

// Takes the widget from whatever holds it now, the table or an earlier container. The width is a
// share of the new parent, not a number of pixels.
py::object borrow(const char* name, double width) {
    py::object widget = GameScreen::root().attr(name);
    detach(widget);
    widget.attr("size_hint") = py::make_tuple(width, 1);
    return widget;
}

// The label takes on the popup's font size and window colours.
py::object borrow_label(const parts::Look& look, const char* name, double width, const std::string& text) {
    py::object label = borrow(name, width);
    label.attr("text") = text;
    label.attr("font_size") = look.font_size;
    label.attr("set_bg_color")(look.window);
    label.attr("set_text_color")(look.window_text);
    return label;
}

py::object borrow_image(const char* name, double width) {
    py::object image = borrow(name, width);
    image.attr("pos_hint") = at(0.5, 0.5);
    return image;
}

py::object borrow_progress_bar(const parts::Look& look) {
    py::object bar = borrow("exp_progress_bar", 0.5);
    // The bar's end is worked out from the level: 400 at level 1 with a base of 200.
    bar.attr("max") = next_level_exp(player_records.current_level, level_rules());
    bar.attr("value") = player_records.current_exp;
    bar.attr("font_size") = look.font_size;
    bar.attr("set_bar_color")(look.button);
    bar.attr("set_text_color")(look.button_text);
    return bar;
}

// Sizes and y are shares of the popup's content, y being the lower edge. The records box reaches
// from 0.1 to 0.6, where the title bar begins, and the close button fills the strip below 0.1.
py::object grid(int cols, py::tuple size_hint, double y, double spacing, double padding) {
    return kit::from("kivy.uix.gridlayout", "GridLayout")(
        "cols"_a = cols, "size_hint"_a = std::move(size_hint),
        "pos_hint"_a = py::dict("center_x"_a = 0.5, "y"_a = y), "spacing"_a = spacing, "padding"_a = padding);
}

// The widths 0.2, 0.1, 0.2 and 0.5 fill the row exactly, so widening one cell means narrowing
// another.
py::object level_bar(const parts::Look& look, std::string_view language) {
    return kit::tree(
        grid(4, py::make_tuple(1, 0.16), 0.735, look.spacing, look.spacing),
        {
            parts::label(look, kit::Text{"等级: ", "Level: "}.in(language), {0.2, 1}, "left"),
            borrow_image("level_star", 0.1),
            borrow_label(look, "level_value_label", 0.2, std::to_string(player_records.current_level)),
            borrow_progress_bar(look),
        });
}

py::object title_bar(const parts::Look& look, std::string_view language) {
    return kit::tree(
        grid(3, py::make_tuple(1, 0.16), 0.6, look.spacing, look.spacing),
        {
            parts::label(look, kit::Text{"称号: ", "Title: "}.in(language), {0.2, 1}, "left"),
            borrow_image("title_belt", 0.2),
            borrow_label(look, "title_value_label", 0.7, title_text(player_records.current_title_level)),
        });
}

py::object records_box(const parts::Look& look, std::string_view language) {
    py::object box = grid(2, py::make_tuple(1, 0.5), 0.1, look.spacing / 2, 0);
    // Four statistics of two cells each take four of the five rows; a sixth statistic would not
    // fit.
    box.attr("rows") = 5;
    for (const Statistic& statistic : STATISTICS) {
        const std::string value = std::to_string(player_records.*statistic.value);
        kit::tree(box, {parts::label(look, statistic.caption.in(language), {0.6, 1}, "left"),
                        borrow_label(look, statistic.widget, 0.4, value)});
    }
    return box;
}

// The edge is a name known only at run time, "top" or "y" here, hence py::arg instead of a
// literal.
py::object placed(py::object widget, const char* edge, double value) {
    widget.attr("pos_hint") = py::dict("center_x"_a = 0.5, py::arg(edge) = value);
    return widget;
}

// Gives the borrowed widgets back to the table.
void clear_popup_content() {
    // Emptying the content alone would only remove the three containers, with the borrowed widgets
    // still inside them and still having a parent.
    for (const char* name : {"records_box", "level_bar", "title_bar"}) {
        records_popup.attr(name).attr("clear_widgets")();
    }
    // This also takes out a celebration picture that is still showing.
    records_popup.attr("content").attr("clear_widgets")();
}

// Only one popup can hold the borrowed widgets.
void close_earlier_popup() {
    if (records_popup.is_none()) return;
    // Skips the fading, since the widgets are needed at once for the next popup.
    records_popup.attr("dismiss")("animation"_a = false);
    // Done here as well as on dismissal, because the popup may have been dismissed before;
    // emptying it twice does no harm.
    clear_popup_content();
}

// Both steps are posted together, so the picture shows from 0.1 seconds until the given time:
// about 1.4 seconds of 1.5. The name is kept as a bare pointer and must be a string literal or
// live as long.
void show_for(double seconds, const char* image_name) {
    post_for_round(
        "show animation",
        [image_name] {
            const py::object image = GameScreen::root().attr(image_name);
            detach(image);
            // The popup is looked up when the step runs, so it must have been opened by then.
            records_popup.attr("content").attr("add_widget")(image);
        },
        0.1);
    post_for_round(
        "end animation", [image_name] { detach(GameScreen::root().attr(image_name)); }, seconds);
}

}  // namespace

std::string title_belt_file(int title_level) {
    // The pictures are numbered from 1: title level 0 uses title_belt_1.png, and 12 or anything
    // higher uses title_belt_13.png.
    return must_find(img_path + "/title_belt_" + std::to_string(shown_title_level(title_level) + 1) + ".png");
}

void open_records_popup(bool is_in_winning_team, const std::string& language) {
    // Has to come before any borrowing and before records_popup is replaced, since the clearing
    // works on whatever that variable holds.
    close_earlier_popup();
    const parts::Look look = current_look();
    const Headline& shown = is_in_winning_team ? WON : LOST;

    // The three containers are made on their own, not inside the tree below, because the popup
    // must remember them for the clearing.
    const py::object level = level_bar(look, language);
    const py::object title = title_bar(look, language);
    const py::object records = records_box(look, language);
    const py::object close = parts::button(look, kit::Text{"关闭", "Close"}.in(language), {0.5, 0.1});
    const py::object content =
        kit::tree(kit::from("kivy.uix.floatlayout", "FloatLayout")(),
                  {
                      placed(parts::label(look, shown.banner.in(language), {1, 0.11}), "top", 1),
                      level,
                      title,
                      records,
                      placed(close, "y", 0),
                  });

    const py::object popup =
        parts::dialog(look, shown.title.in(language), {DEVICE_TYPE == "phone" ? 0.4 : 0.45, 0.8}, content);
    // clear_popup_content finds the containers by these names, so they have to be set before the
    // popup can be dismissed.
    popup.attr("level_bar") = level;
    popup.attr("title_bar") = title;
    popup.attr("records_box") = records;
    records_popup = popup;
    // Closures in the popup's own widgets that held the popup would keep it for ever.
    close.attr("bind")("on_release"_a = popup.attr("dismiss"));
    // The callback holds no popup of its own; it reads records_popup when it runs.
    popup.attr("bind")("on_dismiss"_a = kit::callback("give widgets back", clear_popup_content));
    popup.attr("open")();
    // Holds this very popup and not records_popup, so an old timer can't close a popup opened
    // later.
    kit::post(
        "close records", [popup] { popup.attr("dismiss")(); }, SECONDS_OPEN);
}

void update_records_popup(bool is_level_up, bool is_title_level_up) {
    const py::object root = GameScreen::root();
    // The popup borrows these same widgets, so an open one shows the new values too.
    root.attr("exp_progress_bar").attr("max") = player_records.next_level_exp;
    root.attr("exp_progress_bar").attr("value") = player_records.current_exp;
    for (const Statistic& statistic : STATISTICS) {
        root.attr(statistic.widget).attr("text") = std::to_string(player_records.*statistic.value);
    }
    const std::string title = title_text(player_records.current_title_level);
    root.attr("level_value_label").attr("text") = std::to_string(player_records.current_level);
    root.attr("title_value_label").attr("text") = title;
    // A bare 0 could be taken for a null text key, hence the Python integer.
    root.attr("player_title_label")[py::int_(0)].attr("text") = title;
    // Only sets the place; the picture appears once celebrate() has added it to the popup. The two
    // places differ because both pictures can show at once.
    if (is_level_up) root.attr("level_up_img").attr("pos_hint") = at(0.4, 0.8);
    if (is_title_level_up) root.attr("title_up_img").attr("pos_hint") = at(0.5, 0.6);
    root.attr("title_belt").attr("source") = title_belt_file(player_records.current_title_level);
}

void celebrate(const Award& award, bool is_in_winning_team) {
    if (!award.is_level_up && !award.is_title_level_up) return;
    if (award.is_level_up) show_for(1.5, "level_up_img");
    if (award.is_title_level_up) show_for(2, "title_up_img");
    if (!sound_effect_on) return;
    // Cuts off the sound of the round's result so that the one for the new level is heard alone.
    stop_sound(is_in_winning_team ? sound_won : sound_lost);
    play_sound(sound_level_up);
}

}  // namespace tessaly
