// The cards that lie on the table: the seats' trick boxes, the bottom, and cards flying between them.
#include <algorithm>

#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/table/card_widgets.h"
#include "OrvikCode/tessaly/table/game_screen.h"
#include "OrvikCode/tessaly/table/round_number.h"
#include "kit/kivy.h"
#include "kit/log.h"

namespace tessaly {

using namespace pybind11::literals;

namespace {

double number(const py::object& widget, const char* name) { return widget.attr(name).cast<double>(); }

// Shows the cards at the seat.
void show_at_seat(int player_id, Cards cards, bool face_down = false) {
    // The lambda holds copies of the cards and the id, as the drawing may happen after this
    // function has returned.
    draw_for_round("update_trick_display", [=] {
        if (GameScreen::game_app.is_none()) return;
        if (player_id < 0 || player_id > 3) {
            kit::log_error("Invalid player id: " + std::to_string(player_id) +
                           ". Cannot update trick display.");
            return;
        }
        const py::object root = GameScreen::root();
        // The sizes are read when the drawing runs, so that the row fits the table as it is then.
        const Boxes boxes{number(root.attr("bottom_card_box"), "width"),
                          number(root.attr("top_bar"), "height"),
                          number(root.attr("player2_trick_box"), "height")};
        std::vector<std::string> pictures;
        // Face down, the back is shown, yet the cards still go to show_cards() below, which
        // attaches each one to its widget.
        for (const Card card : cards) pictures.push_back(face_down ? CARD_BACK : card_picture(card));
        show_cards(root.attr("player_trick_box")[py::int_(player_id)],
                   trick_row(table_sizes(), boxes, player_id, cards.size()), pictures, cards);
    });
}

}  // namespace

void GameScreen::update_trick_display(const Trick& trick, int player_id) {
    const auto play = std::ranges::find(trick, player_id, &rulecraft::Played::player);
    // A seat that has not played yet keeps whatever its box shows; nothing is cleared here.
    if (play == trick.end() || play->cards.empty()) return;
    Cards cards = play->cards;
    // Sorts the copy. The trick keeps the order in which the cards were played.
    if (cards.size() > 1) sort_hand(cards, trump());
    show_at_seat(player_id, std::move(cards));
}

void GameScreen::show_calling_card(int player_id, Card called_card, int card_status) {
    const bool is_known = card_status >= card_face_down && card_status <= card_pair;
    // A pair gives two copies, face down gives one, and a status outside the range, such as the -1
    // that the Python wrapper puts in for a missing one, gives none. With no cards the seat's box
    // ends up empty.
    const std::size_t copies = !is_known ? 0 : card_status == card_pair ? 2 : 1;
    show_at_seat(player_id, Cards(copies, called_card), card_status == card_face_down);
}

void GameScreen::clear_trick_display() {
    for (const py::handle box : root().attr("player_trick_box")) box.attr("clear_widgets")();
}

void GameScreen::clear_bottom_display() { root().attr("bottom_card_box").attr("clear_widgets")(); }

void GameScreen::update_bottom_display(int show_bottom) {
    const py::object table = root();
    // The table may be gone by the time this is called. Without the check, asking None for its box
    // would raise an error.
    if (table.is_none()) return;
    const py::object box = table.attr("bottom_card_box");
    // One back stands for the whole bottom, however many cards it has. A value that is neither of
    // the two constants leaves the box as it is.
    if (show_bottom == bottom_face_down) {
        show_cards(box, bottom_face_down_row(table_sizes()), {CARD_BACK});
    } else if (show_bottom == bottom_face_up) {
        // Comes before the test for an empty bottom, so that an empty one leaves an empty box and
        // not the old row.
        box.attr("clear_widgets")();
        const Cards cards = bottom_cards;  // the round may change it while widgets are made
        if (cards.empty()) return;
        std::vector<std::string> pictures;
        for (const Card card : cards) pictures.push_back(card_picture(card));
        show_cards(box, bottom_face_up_row(table_sizes(), cards.size()), pictures, cards);
    }
}

namespace {

Point place_of_seat(int player_id) {
    const py::object root = GameScreen::root();
    // Seat 0 is the local player's and is placed by the height of the bottom bar. The others are
    // placed by their avatars: seat 2 by the position of player2_img.
    if (player_id == 0) return seat_point(table_sizes(), 0, {}, number(root.attr("bottom_bar"), "height"));
    const py::object avatar = root.attr(("player" + std::to_string(player_id) + "_img").c_str());
    return seat_point(table_sizes(), player_id, {number(avatar, "x"), number(avatar, "y")}, 0);
}

void fly(Point start, Point end, double duration, const std::string& transition) {
    // The card is a child of the table before the flight starts. Kivy then moves its x and y from
    // start to end, and the handler below takes it off again.
    const py::object card = flying_card(start);
    const py::object flight = kit::from("kivy.animation", "Animation")(
        "x"_a = end[0], "y"_a = end[1], "duration"_a = duration, "t"_a = transition);
    flight.attr("bind")("on_complete"_a = py::cpp_function(
                            [](const py::object&, const py::object& widget) {
                                // The table on show may be another one by now.
                                const py::object table = widget.attr("parent");
                                // No parent means that the card has already been taken off.
                                if (!table.is_none()) table.attr("remove_widget")(widget);
                            },
                            py::name("animate_complete")));
    flight.attr("start")(card);
}

}  // namespace

void GameScreen::animate_pickup_bottom(int player_id, double duration, const std::string& t_mode) {
    // Seats are numbered 0 to 3. Any other id is dropped before place_of_seat() can build the name
    // of an avatar that does not exist.
    if (player_id < 0 || player_id > 3) return;
    fly(deck_point(table_sizes()), place_of_seat(player_id), duration, t_mode);
}

void GameScreen::animate_assign_bottom(int player_id) {
    if (player_id < 0 || player_id > 3) return;
    // The flight lasts twice the wait between dealt cards. It is the reverse of
    // animate_pickup_bottom(): from the seat to the deck's place.
    fly(place_of_seat(player_id), deck_point(table_sizes()), 2 * DEAL_WAIT_TIME, "out_back");
}

void GameScreen::animate_complete(const py::object& widget) {
    const py::object table = root();
    // Kivy's widgets know their parent, so this removes the widget only when it lies directly on
    // the table now on show.
    if (!widget.is_none() && !table.is_none() && table.is(widget.attr("parent")))
        table.attr("remove_widget")(widget);
}

}  // namespace tessaly
