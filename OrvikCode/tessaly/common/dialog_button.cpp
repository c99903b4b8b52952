#include "OrvikCode/tessaly/common/dialog_button.h"

#include "OrvikCode/tessaly/common/assets.h"
#include "OrvikCode/tessaly/globals.h"

namespace tessaly {

py::object dialog_button(const parts::Look& look, const kit::Text& text, double share,
                         const py::object& dialog, std::function<void(const py::object&)> press,
                         double interval) {
    const py::object button = parts::button(look, tr(text), {share, 1});
    const auto pressed = [press = std::move(press), dialog = py::weakref(dialog)] {
        if (const py::object open = dialog(); !open.is_none()) press(open);
    };
    bind_debounced_once(button, "on_release", pressed, interval);
    return button;
}

py::object close_button(const parts::Look& look, const kit::Text& text, double share,
                        const py::object& dialog) {
    return dialog_button(
        look, text, share, dialog, [](const py::object& open) { open.attr("dismiss")(); }, 0);
}

}  // namespace tessaly
