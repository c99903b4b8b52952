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

// The fan's place on the table; none when there is no table or nobody to hold cards.
py::object hand_layout() {
    if (!GameScreen::human_player || GameScreen::game_app.is_none()) return py::none();
    return GameScreen::root().attr("hand_layout");
}

// Puts a card between the `below` cards under it and those above; answers its button.
py::object add_card_button(const py::object& fan, Card card, std::size_t below) {
    const py::object slot = from("kivy.uix.relativelayout",
                                 "RelativeLayout")("size_hint"_a = py::make_tuple(py::none(), py::none()));
    const py::object button = parts::widget("ImageButton")(
        "source"_a = card_picture(card), "size_hint"_a = py::make_tuple(1, 1), "fit_mode"_a = "fill");
    button.attr("card") = kit::to_python(card);
    button.attr("hover_enabled") = false;
    slot.attr("add_widget")(button);
    from("OrvikCode.tapguard", "bind_debounced_once")(button, "on_release",
                                                      GameScreen::root().attr("toggle_card_selection"), 0.15);
    fan.attr("add_widget")(slot, py::len(fan.attr("children")) - below);
    return button;
}

// The card buttons on show, from left to right.
std::vector<py::object> buttons_of(const py::object& fan) {
    std::vector<py::object> buttons;
    for (const py::handle slot : fan.attr("children")) buttons.push_back(slot.attr("children")[py::int_(0)]);
    std::ranges::reverse(buttons);
    return buttons;
}

// Shows these cards; answers their buttons. Those on show stay where they can: Python takes long to find and
// free widgets, and everything stands still meanwhile.
std::vector<py::object> exchange_buttons(const py::object& fan, const Cards& hand) {
    const std::vector<py::object> shown = buttons_of(fan);
    auto next = shown.begin();
    const auto remove_until = [&](auto end) {
        for (; next != end; ++next) fan.attr("remove_widget")(next->attr("parent"));
    };
    std::vector<py::object> buttons;
    for (const Card card : hand) {
        const py::object pair = kit::to_python(card);
        const auto same = std::find_if(next, shown.end(), [&](const py::object& button) {
            return pair.equal(py::object(button.attr("card")));
        });
        if (same == shown.end()) {
            buttons.push_back(add_card_button(fan, card, buttons.size()));
        } else {
            remove_until(same);
            buttons.push_back(*next++);
        }
    }
    remove_until(shown.end());
    return buttons;
}

// Draws the hand with all cards lowered; answers its card buttons.
std::vector<py::object> draw_hand(const py::object& layout) {
    sort_trump_rank_in_hand(GameScreen::human_player->hand, GameScreen::trump_rank, GameScreen::trump_suit);
    const Cards hand = GameScreen::human_player->hand;  // the round may change it while widgets are made
    if (hand.empty()) {
        layout.attr("clear_widgets")();
        return {};
    }
    if (py::len(layout.attr("children")) == 0) {
        layout.attr("add_widget")(from(
            "kivy.uix.floatlayout", "FloatLayout")("size_hint"_a = py::make_tuple(py::none(), py::none())));
    }
    const py::object fan = layout.attr("children")[py::int_(0)];
    const CardRow row = hand_fan(table_sizes(), hand.size());
    fan.attr("size") = row.size;
    fan.attr("pos") = row.places.front();
    std::vector<py::object> buttons = exchange_buttons(fan, hand);
    for (std::size_t i = 0; i < buttons.size(); ++i) {
        const py::object slot = buttons[i].attr("parent");
        slot.attr("size") = row.card;
        slot.attr("pos") = row.places[i];
        buttons[i].attr("y") = 0;
    }
    return buttons;
}

}  // namespace

void GameScreen::update_hand_display() {
    const py::object layout = hand_layout();
    if (layout.is_none()) return;
    layout.attr("clear_widgets")();
    draw_hand(layout);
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
