// Changing the colours of the running application. The settings file is left alone.
#pragma once

#include <string>

namespace tessaly {

// "Dark" or "Light": the window, its texts, and the dialogs that open from now on.
void choose_color_theme(const std::string& name);

// A name of THEMES: the buttons. Any other name changes nothing.
void choose_button_theme(const std::string& name);

}  // namespace tessaly
