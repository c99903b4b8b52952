/*
 * Turns a server's refusal into one line of text and makes the red label that can show it. The
 * search through "error" goes depth first and stops at the first text that is not empty.
 */
#include "OrvikCode/tessaly/dashboard/problems.h"

namespace tessaly {

namespace py = pybind11;

namespace {

std::string first_text(py::handle error) {
    if (!py::bool_(py::reinterpret_borrow<py::object>(error))) return "";
    py::object members;
    if (py::isinstance<py::dict>(error)) {
        // General errors win over those of single fields, whatever their order: {"name":
        // ["Taken"], "non_field_errors": ["Closed"]} gives "Closed".
        if (error.contains("non_field_errors")) return first_text(error["non_field_errors"]);
        members = error.attr("values")();
    } else if (py::isinstance<py::list>(error)) {
        members = py::reinterpret_borrow<py::object>(error);
    } else {
        return py::str(error);
    }
    for (const py::handle member : members) {
        if (const std::string text = first_text(member); !text.empty()) return text;
    }
    return "";
}

}  // namespace

std::string refusal(const py::dict& answer, const std::string& language) {
    const std::string text = answer.contains("error") ? first_text(answer["error"]) : "";
    return text.empty() ? try_again_later.in(language) : text;
}

py::object problem_label(const parts::Look& look, double share) {
    const py::object made = parts::label(look, "", {1, share});
    made.attr("set_text_color")(parts::Colour{1, 0, 0, 1});
    return made;
}

}  // namespace tessaly
