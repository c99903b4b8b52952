#pragma once

#include <pybind11/pybind11.h>

namespace tessaly {

// A label that shows one link, set with set_link_text(text, url, display_text=None); a tap opens it in the
// browser. Its colour is the property `link_color`.
const pybind11::object& HyperlinkLabel();

}  // namespace tessaly
