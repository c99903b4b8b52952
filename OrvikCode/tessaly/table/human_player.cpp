#include "OrvikCode/tessaly/table/human_player.h"

#include "kit/cards.h"

namespace tessaly {

rulecraft::Cards HumanPlayer::selection() const {
    rulecraft::Cards cards;
    for (const py::object& widget : selected_cards) cards.push_back(kit::to_card(widget.attr("card")));
    return cards;
}

}  // namespace tessaly
