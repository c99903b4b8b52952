// Named texts in the order in which they were put down. Python sees a map.
#pragma once

#include <pybind11/stl.h>

#include <algorithm>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace tessaly {

using MaybeText = std::optional<std::string>;

struct Fields : std::vector<std::pair<std::string, MaybeText>> {
    using vector::vector;

    // Nothing for a field that is not there.
    MaybeText get(std::string_view name) const {
        const auto found = std::ranges::find(*this, name, &value_type::first);
        return found == end() ? std::nullopt : found->second;
    }
};

}  // namespace tessaly

namespace pybind11::detail {

template <>
struct type_caster<tessaly::Fields> {
    PYBIND11_TYPE_CASTER(tessaly::Fields, const_name("dict"));

    bool load(handle source, bool) {
        if (!isinstance<dict>(source)) return false;
        value.clear();
        for (const auto& [name, text] : reinterpret_borrow<dict>(source))
            value.emplace_back(name.cast<std::string>(), text.cast<tessaly::MaybeText>());
        return true;
    }
    static handle cast(const tessaly::Fields& fields, return_value_policy, handle) {
        dict map;
        for (const auto& [name, text] : fields) map[str(name)] = pybind11::cast(text);
        return map.release();
    }
};

}  // namespace pybind11::detail
