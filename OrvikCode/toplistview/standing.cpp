/*
 * Turns a leaderboard result from Python into plain Category and Standing values that hold text
 * only. The result may be a dict from category key to players, or a sequence of dicts that each
 * carry a name and a player list. Both shapes meet in one step that uses the raw key twice: for
 * the title, and to find each player's value.
 */
#include "OrvikCode/toplistview/standing.h"

#include <algorithm>
#include <array>
#include <initializer_list>

#include "kit/kivy.h"
#include "kit/language.h"

namespace toplist {
namespace {

namespace py = pybind11;

struct KnownCategory {
    const char* key;
    kit::Text title;
};

constexpr std::array<KnownCategory, 8> known_categories{{
    {"current_level", {"等级", "Level"}},
    {"current_exp", {"经验", "Experience"}},
    {"current_title_level", {"头衔", "Title"}},
    {"total_winning_rounds", {"胜局", "Rounds won"}},
    {"total_losing_rounds", {"负局", "Rounds lost"}},
    {"best_winning_score", {"最高得分", "Best score"}},
    {"worst_losing_score", {"最大失分", "Worst loss"}},
    {"score", {"得分", "Score"}},
}};

std::string title_of(std::string key, std::string_view language) {
    for (const KnownCategory& known : known_categories)
        if (key == known.key) return known.title.in(language);
    // An unlisted key is made readable: "games_played" becomes "Games played". Only a first letter
    // from a to z is raised, so other UTF-8 text stays whole.
    std::replace(key.begin(), key.end(), '_', ' ');
    if (!key.empty() && key[0] >= 'a' && key[0] <= 'z') key[0] = static_cast<char>(key[0] - 'a' + 'A');
    return key;
}

py::object first_of(const py::dict& entry, std::initializer_list<const char*> names) {
    // The order of names is the order of preference. A key that holds None counts as absent, but 0
    // or an empty text is taken.
    for (const char* name : names)
        if (entry.contains(name) && !entry[name].is_none()) return entry[name];
    return py::none();
}

std::string text_of(const py::object& value) {
    return value.is_none() ? "" : py::str(value).cast<std::string>();
}

std::vector<Standing> read_players(py::handle list, const std::string& category, std::size_t most,
                                   py::handle own_id) {
    std::vector<Standing> players;
    // A str is a sequence too and would be walked letter by letter.
    if (!py::isinstance<py::sequence>(list) || py::isinstance<py::str>(list)) return players;
    for (py::handle item : list) {
        if (players.size() == most) break;
        if (!py::isinstance<py::dict>(item)) continue;
        const auto entry = py::reinterpret_borrow<py::dict>(item);
        const py::object id = first_of(entry, {"user_id", "id"});
        const std::string rank = text_of(first_of(entry, {"rank", "position"}));
        // The fallback rank counts players kept, so after one kept and one skipped item the next
        // gets "2". Ids are compared as text, so 17 matches "17".
        players.push_back({rank.empty() ? std::to_string(players.size() + 1) : rank,
                           text_of(first_of(entry, {"nickname", "name", "username"})),
                           text_of(first_of(entry, {category.c_str(), "value", "score"})),
                           !own_id.is_none() && text_of(id) == py::str(own_id).cast<std::string>()});
    }
    return players;
}

}  // namespace

std::vector<Category> read_categories(py::handle results, std::size_t most, py::handle own_id,
                                      std::string_view language) {
    std::vector<Category> categories;
    const auto add = [&](const std::string& key, py::handle players) {
        categories.push_back({title_of(key, language), read_players(players, key, most, own_id)});
    };
    if (py::isinstance<py::dict>(results)) {
        for (const auto& [key, players] : py::reinterpret_borrow<py::dict>(results))
            add(py::str(key).cast<std::string>(), players);
    } else if (py::isinstance<py::sequence>(results)) {
        for (py::handle item : results) {
            if (!py::isinstance<py::dict>(item)) continue;
            const auto entry = py::reinterpret_borrow<py::dict>(item);
            // Without a player list this passes None, which gives an empty category rather than
            // dropping it.
            add(text_of(first_of(entry, {"category", "name", "title"})),
                first_of(entry, {"players", "entries", "results"}));
        }
    }
    return categories;
}

}  // namespace toplist
