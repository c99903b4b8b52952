#include "OrvikCode/tessaly/table/human_player.h"

#include "kit/cards.h"

namespace tessaly {

void HumanPlayer::ask_nothing() {
    ready_to_play.set();
    ready_to_assign_bottom.set();
    is_anti_call_over = true;
}

rulecraft::Cards HumanPlayer::selection() const {
    rulecraft::Cards cards;
    // A copy: the player may tap another card meanwhile.
    for (const py::object& widget : std::vector(selected_cards))
        cards.push_back(kit::to_card(widget.attr("card")));
    return cards;
}

}  // namespace tessaly
