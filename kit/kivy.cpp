#include "kit/kivy.h"

#include <map>
#include <string>

namespace kit {

const py::object& from(const char* module, const char* name) {
    // Never freed: the interpreter is gone when the program's statics are destroyed. The interpreter lock
    // guards the map; an import may let another thread in, so the entry is looked up again afterwards.
    static auto* found = new std::map<std::pair<std::string, std::string>, py::object>;
    const auto key = std::make_pair(std::string(module), std::string(name));
    if (const auto it = found->find(key); it != found->end()) return it->second;
    py::object value = py::module_::import(module).attr(name);
    return found->emplace(key, std::move(value)).first->second;
}

py::object tree(py::object widget, std::initializer_list<py::object> children) {
    const py::object add = widget.attr("add_widget");
    for (const py::object& child : children) add(child);
    return widget;
}

py::object all_within(const py::handle& widget) { return widget.attr("walk")("restrict"_a = true); }

py::object mixed(const char* name, std::initializer_list<py::object> bases) {
    py::list all;
    for (const py::object& base : bases) all.append(base);
    return py::type::of(*(bases.end() - 1))(name, py::tuple(all), py::dict("__module__"_a = "OrvikCode"));
}

KivyClass::KivyClass(const char* name, py::object base, const char* module_name)
    : name_(name), base_(std::move(base)) {
    dict_["__module__"] = module_name;
}

py::object KivyClass::make(py::object metaclass) {
    if (metaclass.is_none()) metaclass = py::type::of(base_);
    return metaclass(name_, py::make_tuple(base_), dict_);
}

}  // namespace kit
