// Cards to and from Python, where a card is a pair of texts: ("10", "♥"), ("RJ", "RJ").
#pragma once

#include <pybind11/pybind11.h>

#include <optional>

#include "OrvikCode/rulecraft/cards.h"

namespace kit {

namespace py = pybind11;

// Always the same tuple for the same card.
py::tuple to_python(rulecraft::Card card);
py::list to_python(rulecraft::CardSpan cards);

// A tuple, or a list as JSON brings it; nothing when it is no card of the deck.
std::optional<rulecraft::Card> find_card(py::handle pair);

// Throws ValueError for what is no card.
rulecraft::Card to_card(py::handle pair);
rulecraft::Cards to_cards(py::handle cards);

}  // namespace kit
