// The module's Python face: cards are pairs of texts, seats and contexts any objects with the right
// attributes.
#pragma once

#include <functional>

#include "OrvikCode/rulecraft/context.h"
#include "kit/cards.h"
#include "kit/kivy.h"
#include "kit/rules_log.h"

namespace rulecraft::face {

namespace py = pybind11;
using namespace pybind11::literals;

// Reads cards for one call. What is no card of the deck is held as it is: it counts and compares like any
// card, and is refused only where its rank or suit is needed.
class Reader {
  public:
    Card card(py::handle pair);
    Cards cards(py::handle list);
    std::vector<Cards> lists(py::handle list);
    // The plays with their own player ids.
    Trick trick(py::handle trick);

    py::object python(Card card) const;
    py::list python(CardSpan cards) const;
    py::list python(const std::vector<Cards>& lists) const;

    // Attributes that an object lacks keep their defaults.
    Seat seat(py::handle bot);
    FollowContext context(py::handle context);

  private:
    std::vector<py::object> strangers_;
};

// (player id, play); throws ValueError for anything else.
std::pair<py::object, py::object> entry_of(py::handle trick_entry);

inline py::str str(std::string_view text) { return {text.data(), text.size()}; }
// "enough", "shorter" or None, and beside it whether the hand can answer exactly, or how many cards it has.
py::object matched_suit(Holding holding);
py::object matched_pattern(Holding holding, int pattern);

std::string text_or_empty(py::handle text);
Trump trump_from(py::handle suit, py::handle rank);
Trump trump_of(py::handle bot);

int points_of(py::handle card);
int points_of_all(py::handle cards);

// Throws TypeError naming the argument.
void require_list(py::handle value, const char* argument);

// The logger "tessaly", to which the rules write. Call `kit::log_rules` before what may log.
py::object logger();

// A long calculation, with the interpreter lock released.
template <class F>
auto released(F f) {
    kit::log_rules();
    py::gil_scoped_release unlocked;
    return f();
}

int random_below(int limit);

// Each adds its names to the module.
void add_rules(py::module_ module);
void add_evaluator(py::module_ module);
void add_bot(py::module_ module);
void add_selfplay(py::module_ module);

}  // namespace rulecraft::face
