#pragma once

#include <string>

namespace tessaly {

// Opens the page a moment later, when the dialog is gone from the screen.
void open_page_soon(const std::string& url);

}  // namespace tessaly
