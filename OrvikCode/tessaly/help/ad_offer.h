#pragma once

#include <pybind11/pybind11.h>

namespace tessaly {

// Offers experience for watching an advertisement. After some offers declined, one must be accepted.
// `instance` is what brought the offer up.
void open_ad_popup(const pybind11::object& instance);

}  // namespace tessaly
