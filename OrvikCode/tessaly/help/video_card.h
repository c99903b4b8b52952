#pragma once

#include <pybind11/pybind11.h>

namespace tessaly {

// The class of one entry in a list of videos; a tap closes the dialog around it and opens the video's page:
//   VideoCard(title, subtitle, url, parent_popup=None, thumb_source=None)
const pybind11::object& VideoCard();

}  // namespace tessaly
