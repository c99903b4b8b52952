/*
 * Builds buttons that reach their dialog through a weak reference; as the dialog holds the button,
 * a strong one would close a cycle.
 */
#include "OrvikCode/tessaly/common/dialog_button.h"

#include "OrvikCode/tessaly/common/choice_bar.h"

namespace tessaly {

py::object dialog_button(const parts::Look& look, const kit::Text& text, double share,
                         const py::object& dialog, std::function<void(const py::object&)> press,
                         double interval) {
    const auto pressed = [press = std::move(press), dialog = py::weakref(dialog)] {
        // Once the dialog is gone a press does nothing; until then `open` keeps it alive while the
        // handler runs.
        if (const py::object open = dialog(); !open.is_none()) press(open);
    };
    return choice_button(look, {text, pressed, interval, share});
}

py::object close_button(const parts::Look& look, const kit::Text& text, double share,
                        const py::object& dialog) {
    return dialog_button(
        look, text, share, dialog, [](const py::object& open) { open.attr("dismiss")(); }, 0);
}

}  // namespace tessaly
