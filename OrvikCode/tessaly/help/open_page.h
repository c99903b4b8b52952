#pragma once

#include <functional>
#include <string>

namespace tessaly {

// Opens the page a moment later, when the dialog is gone from the screen. The address is asked for then.
void open_page_soon(std::function<std::string()> address);

}  // namespace tessaly
