// A colour as Kivy takes it: red, green, blue and opacity from 0 to 1. Python sees a tuple.
#pragma once

#include <pybind11/pybind11.h>
#include <pybind11/stl.h>

#include <array>

namespace kit {

struct Color {
    double red = 0, green = 0, blue = 0, alpha = 1;

    bool operator==(const Color&) const = default;
    operator std::array<double, 4>() const { return {red, green, blue, alpha}; }
};

}  // namespace kit

namespace pybind11::detail {

template <>
struct type_caster<kit::Color> {
    PYBIND11_TYPE_CASTER(kit::Color, const_name("tuple"));

    bool load(handle source, bool convert) {
        make_caster<std::array<double, 4>> parts;
        if (!parts.load(source, convert)) return false;
        const auto& [red, green, blue, alpha] = cast_op<std::array<double, 4>&>(parts);
        value = {red, green, blue, alpha};
        return true;
    }
    static handle cast(const kit::Color& color, return_value_policy, handle) {
        return make_tuple(color.red, color.green, color.blue, color.alpha).release();
    }
};

}  // namespace pybind11::detail
