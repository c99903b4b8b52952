/*
 * Reads the server's answers leniently: a missing, None or empty entry counts as nothing said.
 */
#include "OrvikCode/tessaly/common/server_answer.h"

#include "OrvikCode/tessaly/globals.h"
#include "kit/kivy.h"

namespace tessaly {

bool says(const py::dict& answer, const char* entry) {
    // The key is looked for first, as reading a missing one raises.
    return answer.contains(entry) && py::bool_(answer[entry]);
}

std::string said(const py::dict& answer, const char* entry) {
    if (!says(answer, entry)) return "";
    const py::object value = answer[entry];
    if (py::isinstance<py::dict>(value)) return kit::from("json", "dumps")(value).cast<std::string>();
    return py::str(value);
}

std::string reply_text(const py::dict& answer) {
    // An empty "error" does not hide the message.
    return said(answer, says(answer, "error") ? "error" : "message");
}

void tell_failure(const py::object& label) { label.attr("text") = tr(try_again_later); }

}  // namespace tessaly
