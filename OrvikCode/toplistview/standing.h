// A leaderboard as the server tells it: a list of players for each category.
#pragma once

#include <pybind11/pybind11.h>

#include <string>
#include <string_view>
#include <vector>

namespace toplist {

struct Standing {
    std::string rank, name, value;
    bool own = false;
};

struct Category {
    std::string title;
    std::vector<Standing> players;
};

// Entries that cannot be read are left out; so is what goes beyond `most` in a category.
std::vector<Category> read_categories(pybind11::handle results, std::size_t most, pybind11::handle own_id,
                                      std::string_view language);

}  // namespace toplist
