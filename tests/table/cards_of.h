/*
 * Turns a line of card texts into cards, so that tests can write hands legibly; a text that names
 * no card makes value() throw.
 */
#pragma once

#include <sstream>
#include <string>

#include "OrvikCode/rulecraft/cards.h"

// "10♥ K♠ RJ"
inline rulecraft::Cards cards_of(const std::string& texts) {
    rulecraft::Cards cards;
    std::istringstream words(texts);
    for (std::string word; words >> word;) {
        const bool is_joker = word.back() == 'J' && word.size() == 2;
        // Suit signs take three bytes each in UTF-8; a joker's whole word serves as both rank and
        // suit.
        const std::size_t suit = is_joker ? 0 : word.size() - std::string("♥").size();
        cards.push_back(
            rulecraft::card_from(is_joker ? word : word.substr(0, suit), word.substr(suit)).value());
    }
    return cards;
}
