/*
 * Assembles the parts that both tables share. A screen first calls top_bar with its own boxes,
 * then hands the finished bar and its row of buttons to lay_table, which adds the tricks, seats,
 * message line and hand. Last it calls list_translatable_widgets, which finds widgets by the names
 * under which they were kept.
 */
#include "OrvikCode/tessaly/screen/table_screen.h"

#include "OrvikCode/tessaly/screen/message_bar.h"
#include "OrvikCode/tessaly/screen/seat_panel.h"
#include "OrvikCode/tessaly/screen/status_boxes.h"
#include "OrvikCode/tessaly/screen/table_center.h"

namespace tessaly {
namespace {

py::object bottom_bar(const Table& table, double own_frame_delay) {
    const py::object bar =
        placed(table.keep("bottom_bar", strip(4, {1, 0.2})), {{"center_x", 0.5}, {"center_y", 0.125}});
    const py::object hand = from("kivy.uix.floatlayout", "FloatLayout")("size_hint"_a = Hint{0.7, 1});
    // A hand that holds the bottom cards too reaches the seat beside it, and lies in front of it.
    bar.attr("add_widget")(table.keep("hand_layout", hand), "canvas"_a = "after");
    // A copy, because the shared seat is constant and the two screens show the local avatar at
    // different speeds.
    SeatPanel seat = own_seat;
    seat.frame_delay = own_frame_delay;
    return tree(bar, {
                         spacer({0.35, 1}),
                         seat_panel(table, seat),
                     });
}

}  // namespace

py::object top_bar(const Table& table, const TopBar& own) {
    // The columns must cover the screen's own boxes and the six widgets added here: with one box
    // on the left and three on the right that makes ten.
    const py::object bar = placed(table.keep("top_bar", strip(own.columns, {1, 0.15})), {{"top", 0.995}});
    for (const py::object& box : own.left) bar.attr("add_widget")(box);
    tree(bar, {
                  called_box(table),
                  trump_box(table),
                  score_box(table),
                  spacer({own.gap, 1}),
                  seat_panel(table, top_seat),
                  spacer({std::nullopt, 1}),
              });
    for (const py::object& box : own.right) bar.attr("add_widget")(box);
    return bar;
}

// The order matters where parts overlap, as Kivy draws later children over earlier ones.
void lay_table(const Table& table, const TableParts& own) {
    tree(table.root(), {
                           own.top_bar,
                           trick_box(table, 2),
                           middle_row(table),
                           trick_box(table, 0),
                           message_bar(table),
                           own.buttons_above_hand,
                           bottom_bar(table, own.own_frame_delay),
                       });
}

// Replaces the whole list on the root, so one call has to name every widget.
void list_translatable_widgets(const Table& table, std::initializer_list<const char*> names) {
    py::list widgets;
    for (const char* name : names) widgets.append(table.root().attr(name));
    table.root().attr("translatable_widgets") = widgets;
}

}  // namespace tessaly
