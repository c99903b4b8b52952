/*
 * Forwards to two Python modules, which are looked up at each call.
 */
#include "OrvikCode/tessaly/common/assets.h"

#include "kit/kivy.h"

namespace tessaly {

std::string must_find(const std::string& path) {
    return kit::from("OrvikCode.resfinder", "must_find")(path).cast<std::string>();
}

void bind_debounced_once(const py::object& widget, const char* event, std::function<void()> on_event,
                         double min_interval) {
    // The event also serves as the callback's name.
    kit::from("OrvikCode.tapguard", "bind_debounced_once")(
        widget, event, kit::callback(event, std::move(on_event)), min_interval);
}

}  // namespace tessaly
