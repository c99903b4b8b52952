// How a dialog says that something did not work.
#pragma once

#include <string>

#include "OrvikCode/tessaly/common/server_answer.h"
#include "OrvikCode/widgetry/parts.h"

namespace tessaly {

// What the user reads when the server refused: the first text of its "error", which may be a list or a map by
// field; without any, the advice to try again later.
std::string refusal(const pybind11::dict& answer, const std::string& language);

// The line of a dialog that says so; empty at first.
pybind11::object problem_label(const parts::Look& look, double share);

}  // namespace tessaly
