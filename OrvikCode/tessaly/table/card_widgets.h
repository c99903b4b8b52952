// Cards and icons as widgets of the table on show. UI thread only.
#pragma once

#include <pybind11/pybind11.h>

#include <string>
#include <vector>

#include "OrvikCode/rulecraft/cards.h"
#include "OrvikCode/tessaly/table/places.h"

namespace tessaly {

namespace py = pybind11;

// The current sizes of the window and of the table's cards.
TableSizes table_sizes();

// The picture of a card's face. A missing one is logged, and the card's back takes its place.
const std::string& card_picture(rulecraft::Card card);

// Loads the faces of all cards, one a frame, and keeps them: a hand would otherwise wait for its pictures.
void load_card_pictures();
// Loads at once what is left of them: a round begins, and an early call shows a whole hand.
void finish_card_pictures();

// A suit's icon, "empty.png" for no suit.
std::string suit_icon(rulecraft::Suit suit);

// Puts a row of cards into the box in place of what it shows. `pictures` has one entry for each place.
void show_cards(const py::object& box, const CardRow& row, const std::vector<std::string>& pictures,
                const rulecraft::Cards& cards = {});

// A card's back on its way across the table.
py::object flying_card(Point from);

}  // namespace tessaly
