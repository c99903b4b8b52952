// The signed-in user's tokens and the application's private documents, in the platform's protected storage.
#pragma once

#include <string>

#include "kit/kivy.h"
#include "kit/module_names.h"

namespace keyward {

namespace py = pybind11;
using namespace pybind11::literals;
using kit::global;

// The token manager `Keyward` is put together from these.
void add_tokens(kit::KivyClass& manager);
void add_refresh(kit::KivyClass& manager);
void add_desktop_tokens(kit::KivyClass& manager);
void add_android_tokens(kit::KivyClass& manager);
void add_ios_tokens(kit::KivyClass& manager);
void add_device_key(kit::KivyClass& manager);
void add_local_json(kit::KivyClass& manager);

// The platforms' own stores; each exists on its platform alone.
void set_up_android(py::module_& m);
void set_up_core_foundation(py::module_& m);
void set_up_keychain(py::module_& m);

// "android", "ios" or "desktop".
std::string store();

}  // namespace keyward
