// Structs that cross to Python and to JSON as maps. A record names its fields once:
//   struct Seat {
//       std::string nickname;
//       template <class Self, class F>
//       static void fields(Self& self, F f) { f("nickname", self.nickname); }
//   };
// Reading a map leaves a field alone when its entry is missing or of another kind.
#pragma once

#include <pybind11/pybind11.h>
#include <pybind11/stl.h>

#include <type_traits>
#include <utility>

namespace kit {

namespace py = pybind11;

template <class T>
concept Record = requires(T& record) {
    T::fields(record, [](const char*, auto&) {});
};

template <class T>
bool read(py::handle value, T& into) {
    // Texts and numbers are not turned into one another, nor is a number into a switch.
    if (!value || value.is_none() != std::is_same_v<T, py::none>) return false;
    if (py::isinstance<py::bool_>(value) != std::is_same_v<T, bool>) return false;
    py::detail::make_caster<T> caster;
    if (!caster.load(value, true)) return false;
    into = py::detail::cast_op<T&&>(std::move(caster));
    return true;
}

template <Record T>
void read_record(const py::dict& map, T& record) {
    T::fields(record, [&map](const char* name, auto& field) {
        if (map.contains(name)) read(map[name], field);
    });
}

template <Record T>
py::dict to_dict(const T& record) {
    py::dict map;
    T::fields(record, [&map](const char* name, const auto& field) { map[name] = py::cast(field); });
    return map;
}

}  // namespace kit

namespace pybind11::detail {

template <class T>
struct type_caster<T, std::enable_if_t<kit::Record<T>>> {
    PYBIND11_TYPE_CASTER(T, const_name("dict"));

    bool load(handle source, bool) {
        if (!isinstance<dict>(source)) return false;
        value = T();
        kit::read_record(reinterpret_borrow<dict>(source), value);
        return true;
    }
    static handle cast(const T& record, return_value_policy, handle) {
        return kit::to_dict(record).release();
    }
};

}  // namespace pybind11::detail
