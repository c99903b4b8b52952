// C++ state shown to Python as ordinary attributes, of a class or of a module.
// A list or map read this way is a copy: set the attribute to change it.
#pragma once

#include <pybind11/pybind11.h>
#include <pybind11/stl.h>

#include <utility>

namespace kit {

namespace py = pybind11;

class Attributes {
  public:
    // A variable that lives as long as the program.
    template <class T>
    Attributes& add(const char* name, T& variable) {
        return add(
            name, [&variable] { return variable; }, [&variable](T value) { variable = std::move(value); });
    }

    template <class Get, class Set>
    Attributes& add(const char* name, Get get, Set set) {
        // The owner (class or module) comes first and is not needed.
        return put(name, getter(std::move(get)), setter(std::move(set), &Set::operator()));
    }

    // The metaclass of a class that has these attributes; `base` is the metaclass it would have otherwise.
    py::object metaclass(py::object base) const;

    // Gives the module these attributes.
    void show_on(py::module_ module) const;

  private:
    template <class Get>
    static py::object getter(Get get) {
        return py::cpp_function([get](py::handle) { return get(); });
    }
    template <class Set, class Owner, class Arg>
    static py::object setter(Set set, void (Owner::*)(Arg) const) {
        return py::cpp_function([set](py::handle, Arg value) { set(std::move(value)); });
    }
    Attributes& put(const char* name, py::object get, py::object set);

    py::dict properties_;
};

}  // namespace kit
