// The bridge to the ad network and its consent form on phones. Elsewhere, and when the native side is missing
// or fails to start, it makes no native call and answers neutral values.
#pragma once

#include <functional>

#include "kit/kivy.h"
#include "kit/module_names.h"

namespace promolink {

namespace py = pybind11;
using namespace pybind11::literals;
using kit::global;

// The class `TessalyAdMobBridge`, which holds all state.
inline py::object bridge() { return global("TessalyAdMobBridge"); }
inline bool flag(const char* field) { return py::bool_(bridge().attr(field)); }

void find_native_classes(py::module_& m);
bool on_android();
bool on_ios();

// Runs `task` on Android's own UI thread and does not wait for it.
void post_to_android(const char* name, std::function<void()> task);

void add_consent(kit::KivyClass& bridge_class);
void add_ads(kit::KivyClass& bridge_class);

}  // namespace promolink
