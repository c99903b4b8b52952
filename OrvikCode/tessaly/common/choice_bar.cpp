#include "OrvikCode/tessaly/common/choice_bar.h"

#include "OrvikCode/tessaly/common/assets.h"
#include "OrvikCode/tessaly/globals.h"

namespace tessaly {

py::object choice_bar(const parts::Look& look, parts::Hint size_hint, std::initializer_list<Choice> choices) {
    const py::object bar = parts::row(look, size_hint, {});
    for (const Choice& choice : choices) {
        const py::object button = parts::button(look, tr(choice.text));
        bind_debounced_once(button, "on_release", choice.press, choice.interval);
        bar.attr("add_widget")(button);
    }
    return bar;
}

}  // namespace tessaly
