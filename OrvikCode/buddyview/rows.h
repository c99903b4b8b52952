// The lines of the panel's list. They know nothing but what they show, and call the panel, their controller.
#pragma once

#include "OrvikCode/buddyview/common.h"

namespace buddy {

// The classes. All rows derive from ListRow.
const py::object& ListRow();
const py::object& FriendRow();  // a friend, a request received, or a request sent
const py::object& TableRow();   // a table with free seats

// A text at its place in the row, in the row's font and colour.
py::object row_text(py::handle row, double width);
void style_text(py::handle row, py::handle text);

// A button that calls the panel with what the row holds under these names.
struct RowButton {
    const char* name;
    Text text;
    const char* operation;
    std::initializer_list<const char*> arguments;
};
py::object row_button(py::handle row, const RowButton& button);

// Calls the panel, unless the row has none.
void call_controller(py::handle row, const char* operation, const py::args& arguments);

}  // namespace buddy
