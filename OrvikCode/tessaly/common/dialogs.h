// What every room uses to tell the user something.
#pragma once

#include <pybind11/pybind11.h>

#include <functional>
#include <string>

#include "kit/kept.h"

namespace tessaly {

namespace py = pybind11;

// The table's status line; nothing happens while there is no table.
// UI thread only; a round has show_status().
void status_line(const std::string& text);

// A message with an OK button that also closes by itself. UI thread only.
void open_warning_popup(const std::string& title = "", const std::string& message = "",
                        bool disable_button = false, double dismiss_timer = 20);

// The same a moment later, from any thread: what the user has just pressed is drawn first.
void warn_soon(const std::string& title, const std::string& message);

// Opens the dialog at this height of the window; left alone, it closes after `seconds`. UI thread only.
void open_for_a_while(const py::object& popup, double center_y, double seconds);

// Closes the dialog by itself once its question is no longer open. UI thread only.
void close_unless(const py::object& popup, std::function<bool()> is_open);

// Closes the dialog. A button may hold this without keeping its own dialog alive.
std::function<void()> closer(const py::object& popup);

// What every warning does when it closes.
void on_warning_close();

// The OK button of the newest warning; none before the first.
inline py::object& warning_popup_OK = kit::kept();
void enable_warning_button();

// The end-of-round records popup that was opened last.
inline py::object& records_popup = kit::kept();

// Opens a web page in the user's browser. The result is for Python callers.
py::object open_urls(const std::string& web_url);

}  // namespace tessaly
