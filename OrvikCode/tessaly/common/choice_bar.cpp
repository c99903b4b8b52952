/*
 * Turns choices into buttons and lines them up in the order given, worded in the language the
 * caller passes.
 */
#include "OrvikCode/tessaly/common/choice_bar.h"

#include "OrvikCode/tessaly/common/assets.h"

namespace tessaly {

py::object choice_button(const parts::Look& look, const Choice& choice, const std::string& in_language) {
    const py::object button = parts::button(look, choice.text.in(in_language), {choice.share, 1});
    // The binding gets its own copy of press, since a bar's choices last only as long as the call.
    bind_debounced_once(button, "on_release", choice.press, choice.interval);
    return button;
}

py::object choice_bar(const parts::Look& look, parts::Hint size_hint, std::initializer_list<Choice> choices,
                      const std::string& in_language) {
    const py::object bar = parts::row(look, size_hint, {});
    for (const Choice& choice : choices) bar.attr("add_widget")(choice_button(look, choice, in_language));
    return bar;
}

}  // namespace tessaly
