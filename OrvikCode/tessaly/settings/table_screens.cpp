/*
 * Gathers the root widgets of the current table and of the application's two kinds of screen, so
 * that a change of language or theme reaches them all.
 */
#include "OrvikCode/tessaly/settings/table_screens.h"

#include <algorithm>

#include "OrvikCode/tessaly/table/game_screen.h"
#include "kit/kivy.h"

namespace tessaly {

std::vector<py::object> all_tables() {
    std::vector<py::object> tables = {GameScreen::root()};
    const py::object app = kit::from("kivy.app", "App").attr("get_running_app")();
    for (const char* name : {"single_player_screen", "multi_player_screen"}) {
        // A screen that was never set and one that is None are treated alike.
        const py::object screen = py::getattr(app, name, py::none());
        if (screen.is_none()) continue;
        const py::object table = screen.attr("root");
        // Compared by identity, since the table on show can also be the root of one of these
        // screens.
        if (std::ranges::none_of(tables, [&table](const py::object& known) { return known.is(table); }))
            tables.push_back(table);
    }
    return tables;
}

}  // namespace tessaly
