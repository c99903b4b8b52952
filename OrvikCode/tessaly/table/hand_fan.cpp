// The local player's hand: a fan of card buttons, and the cards raised from it.
#include <algorithm>

#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/table/card_widgets.h"
#include "OrvikCode/tessaly/table/game_screen.h"
#include "OrvikCode/tessaly/table/hand_order.h"
#include "OrvikCode/widgetry/parts.h"
#include "kit/cards.h"
#include "kit/kivy.h"

namespace tessaly {

using namespace pybind11::literals;
using kit::from;

namespace {

void raise(const py::object& card_widget, int direction) {
    const double lift = dp(20 * GameScreen::scale_y) * direction;
    card_widget.attr("y") = card_widget.attr("y").cast<double>() + lift;
}

py::object card_button(Card card) {
    const py::object button = parts::widget("ImageButton")(
        "source"_a = card_picture(card), "size_hint"_a = py::make_tuple(1, 1), "fit_mode"_a = "fill");
    button.attr("card") = kit::to_python(card);
    button.attr("hover_enabled") = false;
    return button;
}

// The fan's place on the table; none when there is no table or nobody to hold cards.
py::object hand_layout() {
    if (!GameScreen::human_player || GameScreen::game_app.is_none()) return py::none();
    return GameScreen::root().attr("hand_layout");
}

// Draws the hand anew; answers its card buttons.
std::vector<py::object> draw_hand(const py::object& layout) {
    layout.attr("clear_widgets")();
    sort_trump_rank_in_hand(GameScreen::human_player->hand, GameScreen::trump_rank, GameScreen::trump_suit);
    const Cards hand = GameScreen::human_player->hand;  // the round may change it while widgets are made
    if (hand.empty()) return {};

    const CardRow fan = hand_fan(table_sizes(), hand.size());
    const py::tuple fixed = py::make_tuple(py::none(), py::none());
    const py::object on_tap = GameScreen::root().attr("toggle_card_selection");
    const py::object container = from("kivy.uix.floatlayout", "FloatLayout")(
        "size_hint"_a = fixed, "size"_a = fan.size, "pos"_a = fan.places.front());
    std::vector<py::object> buttons;
    for (std::size_t i = 0; i < hand.size(); ++i) {
        const py::object slot = from("kivy.uix.relativelayout", "RelativeLayout")(
            "size_hint"_a = fixed, "size"_a = fan.card, "pos"_a = fan.places[i]);
        buttons.push_back(card_button(hand[i]));
        slot.attr("add_widget")(buttons.back());
        from("OrvikCode.tapguard", "bind_debounced_once")(buttons.back(), "on_release", on_tap, 0.15);
        container.attr("add_widget")(slot);
    }
    layout.attr("add_widget")(container);
    return buttons;
}

}  // namespace

void GameScreen::update_hand_display() {
    if (const py::object layout = hand_layout(); !layout.is_none()) draw_hand(layout);
}

void GameScreen::redraw_hand_keep_selection() {
    const py::object layout = hand_layout();
    if (layout.is_none()) return;
    std::vector<py::object> buttons = draw_hand(layout);
    // The round may take the selected cards, or let them go, while this goes on.
    const auto player = human_player;
    std::vector<py::object> selected;
    for (const py::object& old : std::vector(player->selected_cards)) {
        const auto same = std::ranges::find_if(
            buttons, [&](const py::object& button) { return button.attr("card").equal(old.attr("card")); });
        if (same == buttons.end()) continue;
        raise(*same, 1);
        selected.push_back(*same);
        buttons.erase(same);
    }
    if (!player->selected_cards.empty()) player->selected_cards = std::move(selected);
}

void GameScreen::toggle_card_selection(const py::object& card_widget) {
    if (!human_player || !human_player->is_asked()) return;
    assign_bottom_msg.clear();  // it was about another selection
    std::vector<py::object>& selected = human_player->selected_cards;
    const auto found =
        std::ranges::find_if(selected, [&](const py::object& one) { return one.is(card_widget); });
    if (found == selected.end()) {
        selected.push_back(card_widget);
        raise(card_widget, 1);
    } else {
        selected.erase(found);
        raise(card_widget, -1);
    }
}

}  // namespace tessaly
