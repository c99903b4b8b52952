/*
 * Keeps the layer above the tables in order. A new panel first drives out those of its own type on
 * the current table, while clear_tables takes both kinds off all tables and then closes the
 * window's open dialogs.
 */
#include "OrvikCode/tessaly/common/panels.h"

#include "OrvikCode/tessaly/settings/table_screens.h"
#include "OrvikCode/tessaly/table/game_screen.h"
#include "kit/kivy.h"

namespace tessaly {

namespace py = pybind11;
using kit::from;

namespace {

// A copy, which stays as it is while they go.
py::list widgets_on(const py::object& place) { return place.attr("children").attr("copy")(); }

void remove_panels(const py::object& table, const py::object& kind) {
    for (const py::handle widget : widgets_on(table))
        if (py::isinstance(widget, kind)) table.attr("remove_widget")(widget);
}

}  // namespace

void lay_over_table(const py::object& panel) {
    const py::object table = GameScreen::root();
    // Must come before the adding, or the new panel would be removed with the old.
    remove_panels(table, py::type::of(panel));
    table.attr("add_widget")(panel);
}

void clear_tables() {
    const py::object panels = py::make_tuple(from("OrvikCode.buddyview", "FriendsPanel"),
                                             from("OrvikCode.toplistview", "LeaderBoardPanel"));
    for (const py::object& table : all_tables()) remove_panels(table, panels);
    const py::object dialogs = from("kivy.uix.modalview", "ModalView");
    // Kivy puts open dialogs straight on the window; those with auto_dismiss off stay.
    for (const py::handle widget : widgets_on(from("kivy.core.window", "Window")))
        if (py::isinstance(widget, dialogs) && widget.attr("auto_dismiss").cast<bool>())
            widget.attr("dismiss")();
}

}  // namespace tessaly
