#include "kit/module_names.h"

namespace kit {
namespace {

// Each module links its own copy of the kit. The interpreter keeps the module alive.
pybind11::handle this_module;

}  // namespace

void remember_module(const pybind11::module_& module) { this_module = module; }

pybind11::object global(const char* name) { return this_module.attr(name); }

}  // namespace kit
