/*
 * Builds the table's action buttons and stacks them in a box. Each button is stored on the table
 * under its name, and a press calls an application function by name.
 */
#include "OrvikCode/tessaly/screen/action_buttons.h"

#include "OrvikCode/tessaly/common/assets.h"
#include "OrvikCode/tessaly/startup/room_call.h"

namespace tessaly {

py::object action_button(const Table& table, const Action& action) {
    const py::object button = table.keep(action.button, text_button(action.text, {1, 0.45}));
    button.attr("disabled") = !action.is_enabled;
    // The button outlives what is bound to it.
    const auto press = [function = action.function, button = py::handle(button)] {
        // Only the pointer to the function's name is kept, so the name must outlive the button, as
        // a string literal does.
        call_room(function, button);
    };
    bind_debounced_once(button, "on_release", press, action.interval);
    return button;
}

py::object action_box(const Table& table, const char* name, double width,
                      std::initializer_list<Action> actions) {
    const py::object box = table.keep(name, column({width, 1}));
    for (const Action& action : actions) box.attr("add_widget")(action_button(table, action));
    return box;
}

}  // namespace tessaly
