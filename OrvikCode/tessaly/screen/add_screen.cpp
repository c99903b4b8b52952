/*
 * Puts two Kivy screen classes on the Python module, both made by one function and differing only
 * in the furnishing function they are given. Each new screen builds a table of its own, furnishes
 * it, and hangs the table's root into itself as its child.
 */
#include "OrvikCode/tessaly/rooms.h"
#include "OrvikCode/tessaly/screen/records_widgets.h"
#include "OrvikCode/tessaly/screen/screens.h"
#include "OrvikCode/tessaly/screen/seat_panel.h"
#include "OrvikCode/tessaly/table/game_screen.h"

namespace tessaly {
namespace {

py::object screen_class(const char* name, void (*furnish)(const Table&)) {
    const py::object base = from("kivy.uix.screenmanager", "Screen");
    return kit::KivyClass(name, base, "OrvikCode.tessaly")
        .init([=](const py::object& self, const py::kwargs& keywords) {
            base.attr("__init__")(self, **keywords);
            const Table table(GameScreen::python_class());
            make_records_widgets(table);
            // Comes before furnishing, since the seats and trick boxes are stored in these lists
            // by player number.
            make_player_lists(table);
            furnish(table);
            self.attr("root") = table.root();
            self.attr("add_widget")(table.root());
        })
        .make();
}

}  // namespace

void add_screen(py::module_& module) {
    module.attr("SinglePlayerScreen") = screen_class("SinglePlayerScreen", &furnish_single_player_table);
    module.attr("MultiPlayerScreen") = screen_class("MultiPlayerScreen", &furnish_multi_player_table);
}

}  // namespace tessaly
