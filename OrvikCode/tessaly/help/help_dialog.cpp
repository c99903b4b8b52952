/*
 * Builds the help dialog: a scrolling list of demo videos above a row of buttons for the tour, the
 * rules, more videos and closing. The dialog is made around an empty column and filled afterwards,
 * because cards and buttons need the dialog itself in order to close it. The tour and page buttons
 * close it first and then act; pages open through open_page_soon. A timer posted at the end closes
 * it as well.
 */
#include "OrvikCode/tessaly/help/help_dialog.h"

#include <algorithm>
#include <cctype>
#include <string>

#include "OrvikCode/tessaly/common/assets.h"
#include "OrvikCode/tessaly/common/dialogs.h"
#include "OrvikCode/tessaly/common/look.h"
#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/help/open_page.h"
#include "OrvikCode/tessaly/help/video_card.h"
#include "OrvikCode/tessaly/table/game_screen.h"
#include "OrvikCode/tessaly/tour/single_player_tour.h"
#include "OrvikCode/widgetry/style.h"
#include "kit/ui_thread.h"

namespace tessaly {

using namespace pybind11::literals;
using kit::Text;

namespace {

constexpr double press_interval = 2;
constexpr double time_on_screen = 10;

constexpr Text title = {"帮助 / Help", "Help"};
constexpr Text header = {"观看演示视频（会打开浏览器）", "Watch Demo Videos (will open browser)"};
constexpr Text tour = {"新手引导", "Onboarding Tour"};
constexpr Text rules = {"游戏规则", "Game Rules"};
constexpr Text more_videos = {"更多视频", "More videos"};
constexpr Text close_text = {"关闭", "Close"};

// `link` is no address but the key from which video_link makes one for the language.
constexpr struct {
    const char* link;
    Text title, subtitle;
} demos[] = {
    {"demo_1",
     {"演示 1：常规游戏流程", "Demo 1: Regular Gameplay Walkthrough"},
     {"了解基础玩法。", "Learn the basics."}},
    {"demo_2",
     {"演示 2：叫牌与反主", "Demo 2: Calling & Anti-calling"},
     {"叫牌与反主规则讲解。", "How calling and anti-calling work."}},
    {"demo_3",
     {"演示 3：拖拉机与甩牌", "Demo 3: Tractors & Combos (Flush)"},
     {"对子、拖拉机与甩牌。", "Pairs, tractors, and flush patterns."}},
    {"demo_4",
     {"演示 4：找队友与一打三策略", "Demo 4: Find a partner or 1v3 Strategy"},
     {"叫牌后又拿到同样花色的7（扒锅）时的策略。", "What to do when you have both calling cards."}},
};

// Works byte by byte, "eng" to "ENG", so it suits ASCII codes and not text in general. The letter
// is taken as unsigned char because std::toupper is undefined for other negative values than EOF.
std::string upper(std::string text) {
    std::ranges::transform(text, text.begin(), [](unsigned char letter) { return std::toupper(letter); });
    return text;
}

// The None defaults cover an app that has no overlay or screen yet, and also no running app, for
// which Kivy answers None. In these cases the button only closes the dialog.
void start_tour() {
    const py::object app = kit::from("kivy.app", "App").attr("get_running_app")();
    const py::object overlay = py::getattr(app, "tour_overlay", py::none());
    const py::object screen = py::getattr(app, "single_player_screen", py::none());
    if (!overlay.is_none() && !screen.is_none()) start_single_player_tour(overlay, screen, language);
}

py::object list_of_videos(const parts::Look& look, const std::string& in_language, const py::object& popup) {
    const py::object cards = kit::from("kivy.uix.gridlayout", "GridLayout")(
        "cols"_a = 1, "spacing"_a = look.spacing, "padding"_a = look.spacing,
        "size_hint"_a = parts::Hint{1, 0.9});
    for (const auto& demo : demos) {
        cards.attr("add_widget")(
            VideoCard()("title"_a = demo.title.in(in_language), "subtitle"_a = demo.subtitle.in(in_language),
                        "url"_a = video_link(demo.link, in_language), "parent_popup"_a = popup));
    }
    // As high as its text: a share of a phone's low window would shrink it.
    const py::object heading = parts::label(look, header.in(in_language), {1, std::nullopt}, "left");
    // The height counts because the label has no height hint. A font size of 20 gives 32 plus the
    // medium gap.
    heading.attr("height") = 1.6 * look.font_size + dp(parts::style::gap_medium);
    // Minimum heights climb from the inside: a card sets its own size_hint_min_y, the grid adds
    // them up, and this box adds the heading to the grid.
    const py::object content =
        kit::from("kivy.uix.boxlayout", "BoxLayout")("orientation"_a = "vertical", "spacing"_a = dp(2));
    // In a low window the list is higher than its place, and scrolls.
    for (const py::object& layout : {cards, content})
        layout.attr("bind")("minimum_height"_a = layout.attr("setter")("size_hint_min_y"));
    // The scroll view gives its child the larger of its own height and the child's
    // size_hint_min_y. As long as the list fits, it fills the view; beyond that it grows past it
    // and can be scrolled.
    return kit::tree(
        kit::from("kivy.uix.scrollview", "ScrollView")("do_scroll_x"_a = false, "bar_width"_a = dp(3),
                                                       "size_hint"_a = parts::Hint{1, 0.85}),
        {kit::tree(content, {heading, cards})});
}

// Two functions in one another: the outer runs at the press, the inner is the supplier that
// open_page_soon asks later. Each holds its own copy of the address, as the caller's string is
// gone by then.
std::function<void()> opening(const std::string& page) {
    return [page] { open_page_soon([page] { return page; }); };
}

py::object row_of_buttons(const parts::Look& look, const std::string& in_language, const py::object& popup) {
    const auto close = closer(popup);
    const auto button = [&](const Text& text, double width, std::function<void()> then) {
        const py::object made = parts::button(look, text.in(in_language), {width, 1});
        // `close` is copied and `then` moved into the handler, because it runs long after this
        // function has returned. The order matters: the dialog is dismissed before the tour starts
        // over the screen.
        bind_debounced_once(
            made, "on_release", [close, then = std::move(then)] { close(), then(); }, press_interval);
        return made;
    };
    const std::string rules_page = SITE_BASE_URL + "/how?lang=" + server_language(in_language);
    const std::string more_page = video_link("more", in_language);
    const py::object close_button = parts::button(look, close_text.in(in_language), {0.2, 1});
    // Kivy passes the button to the handler, and dismiss accepts such extra arguments, so no
    // wrapper is needed.
    close_button.attr("bind")("on_release"_a = popup.attr("dismiss"));
    // The widths 0.3, 0.25, 0.25 and 0.2 add up to the whole row.
    return parts::row(look, {1, 0.15},
                      {
                          button(tour, 0.3, start_tour),
                          button(rules, 0.25, opening(rules_page)),
                          button(more_videos, 0.25, opening(more_page)),
                          close_button,
                      });
}

}  // namespace

py::object open_help_popup(const py::object&) {
    // Taken once and handed to each part, so the texts and links of one dialog agree in language.
    const std::string in_language = upper(language);
    status_line("");
    parts::Look look = current_look();
    // `look` is a local copy, so the larger font stays within this dialog. It has to be set before
    // the parts are made from it.
    look.font_size *= 1.2;

    const py::object content = parts::column(look);
    const py::object popup = parts::dialog(look, title.in(in_language), {0.7, 0.9}, content);
    kit::tree(content, {
                           list_of_videos(look, in_language, popup),
                           row_of_buttons(look, in_language, popup),
                       });
    popup.attr("open")();
    // Nothing cancels this timer when the dialog is closed earlier, so the closing function must
    // also cope with a dialog already gone.
    kit::post("close_help", closer(popup), time_on_screen);
    return popup;
}

}  // namespace tessaly
