// Building Kivy widgets and widget classes from C++.
#pragma once

#include <pybind11/pybind11.h>

#include <initializer_list>
#include <utility>

namespace kit {

namespace py = pybind11;
using namespace pybind11::literals;

// What `from module import name` gives; looked up once, then kept for the life of the program.
const py::object& from(const char* module, const char* name);

// A widget with its children, in the order in which they are added. Nested calls read like the screen:
//   tree(BoxLayout("orientation"_a = "vertical"), {
//       Label("text"_a = "Score"),
//       tree(Row(), {ok_button, cancel_button}),
//   });
py::object tree(py::object widget, std::initializer_list<py::object> children);

// The widget, then all that lies within it. (Kivy's own walk() goes on to the rest of the window.)
py::object all_within(const py::handle& widget);

// A base made of several Kivy classes, behaviours first.
py::object mixed(const char* name, std::initializer_list<py::object> bases);

// A class derived from a Kivy class, with methods written in C++:
//   static py::object make_badge() {
//       return KivyClass("Badge", from("kivy.uix.label", "Label"))
//           .property("level", from("kivy.properties", "NumericProperty")(1))
//           .init([](py::object self, py::kwargs kw) { ... })
//           .method("raise_level", [](py::object self) { ... })
//           .make();
//   }
class KivyClass {
  public:
    KivyClass(const char* name, py::object base, const char* module_name = "OrvikCode");

    KivyClass& property(const char* name, py::object value) {
        dict_[name] = std::move(value);
        return *this;
    }

    // `f` takes the widget first. Extras are pybind11's, such as "dt"_a = 0.
    template <class F, class... Extra>
    KivyClass& method(const char* name, F&& f, const Extra&... extra) {
        dict_[name] =
            py::cpp_function(std::forward<F>(f), py::name(name), py::is_method(py::none()), extra...);
        return *this;
    }

    // The constructor; it calls base_init() itself, at the place where it suits.
    template <class F, class... Extra>
    KivyClass& init(F&& f, const Extra&... extra) {
        // pybind11 takes a function named __init__ for a constructor of its own.
        dict_["__init__"] =
            py::cpp_function(std::forward<F>(f), py::name("init"), py::is_method(py::none()), extra...);
        return *this;
    }

    template <class F, class... Extra>
    KivyClass& static_method(const char* name, F&& f, const Extra&... extra) {
        dict_[name] =
            from("builtins", "staticmethod")(py::cpp_function(std::forward<F>(f), py::name(name), extra...));
        return *this;
    }

    // The class; `metaclass`, when given, must derive from the base's own (see attributes.h).
    py::object make(py::object metaclass = py::none());

  private:
    const char* name_;
    py::object base_;
    py::dict dict_;
};

}  // namespace kit
