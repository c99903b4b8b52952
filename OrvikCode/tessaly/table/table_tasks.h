// What a round's worker has the UI thread do at the table. Tasks of a round that is over do nothing.
#pragma once

#include <pybind11/pybind11.h>

#include <initializer_list>
#include <string>
#include <vector>

#include "OrvikCode/tessaly/table/human_player.h"

namespace tessaly {

// Sets an attribute of a widget of the table.
void set_on_table(const char* widget, const char* attribute, pybind11::object value);
inline void set_on_table(const char* widget, const char* attribute, const std::string& value) {
    set_on_table(widget, attribute, pybind11::object(pybind11::str(value)));
}

// Buttons by name.
void enable(std::initializer_list<const char*> buttons);
void disable(std::initializer_list<const char*> buttons);

void disable_calling_buttons();
// Those of these calls alone.
void post_calling_buttons(const std::vector<rulecraft::Suit>& calls, bool disabled);

// Shows the bottom this way; it stays so when the table is drawn anew.
void show_bottom(int mode);
// The bottom flies to the player who takes it up; from the player who lays it down, face down.
void show_bottom_taken(int player);
void show_bottom_laid(int player);
void clear_tricks(double delay = 0);

// Draws the local player's hand anew, with the selected cards raised.
void redraw_hand();
// The same with nothing selected.
void lower_cards(HumanPlayer& human);

void show_status(const std::string& text);

// Waits until the local player has chosen the bottom cards with the Assign button, and takes them as the new
// bottom; the hand keeps them. Answers whether the caller may go on.
[[nodiscard]] bool ask_for_bottom(HumanPlayer& human);

void show_seat_caption(int player, const std::string& text);

}  // namespace tessaly
