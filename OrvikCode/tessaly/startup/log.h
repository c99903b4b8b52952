#pragma once

#include <string>

namespace tessaly {

// A milestone of the start-up: "==== text ====".
void log_banner(const std::string& text);

}  // namespace tessaly
