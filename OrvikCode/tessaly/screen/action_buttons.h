#pragma once

#include <initializer_list>

#include "OrvikCode/tessaly/screen/table_widgets.h"

namespace tessaly {

// A button that opens something or changes the game.
struct Action {
    const char* button;       // its name on the table
    const std::string& text;  // a caption of the language in use
    const char* function;     // what a press calls, by its name in the application
    double interval;          // in seconds, before another press is heard
    bool is_enabled = true;
};

py::object action_button(const Table& table, const Action& action);

// Such buttons one above the other, two at most.
py::object action_box(const Table& table, const char* name, double width,
                      std::initializer_list<Action> actions);

}  // namespace tessaly
