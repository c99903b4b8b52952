/*
 * Collects getters and setters as Python properties and puts them on a new type, because Python
 * runs a property only when it finds it on an object's type.
 */
#include "kit/attributes.h"

#include "kit/kivy.h"

namespace kit {

Attributes& Attributes::put(const char* name, py::object get, py::object set) {
    properties_[name] = from("builtins", "property")(std::move(get), std::move(set));
    return *this;
}

py::object Attributes::metaclass(py::object base) const {
    return from("builtins", "type")("StateMeta", py::make_tuple(std::move(base)), properties_.attr("copy")());
}

void Attributes::show_on(py::module_ module) const {
    // The new class derives from the module's present one, so the module keeps its other
    // behaviour.
    module.attr("__class__") = from("builtins", "type")("StateModule", py::make_tuple(py::type::of(module)),
                                                        properties_.attr("copy")());
}

}  // namespace kit
