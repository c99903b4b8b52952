#include "OrvikCode/tessaly/table/human_player.h"

#include <memory>

#include "OrvikCode/tessaly/table/game_screen.h"
#include "kit/card_casters.h"

namespace tessaly {

using namespace pybind11::literals;

Cards HumanPlayer::selection() const {
    Cards cards;
    for (const py::object& widget : selected_cards) cards.push_back(kit::to_card(widget.attr("card")));
    return cards;
}

void add_human_player(py::module_& module) {
    py::class_<HumanPlayer, std::shared_ptr<HumanPlayer>> seat(module, "HumanPlayer", py::dynamic_attr());
    seat.def(py::init([](int player_id, Suit trump_suit, Rank trump_rank) {
                 return std::make_shared<HumanPlayer>(player_id, rulecraft::Trump(trump_suit, trump_rank));
             }),
             "player_id"_a, "trump_suit"_a, "trump_rank"_a);
    seat.def_property(
            "trump_suit", [](const HumanPlayer& self) { return self.trump.suit(); },
            [](HumanPlayer& self, Suit suit) { self.trump = rulecraft::Trump(suit, self.trump.rank()); })
        .def_property(
            "trump_rank", [](const HumanPlayer& self) { return self.trump.rank(); },
            [](HumanPlayer& self, Rank rank) { self.trump = rulecraft::Trump(self.trump.suit(), rank); });
#define SHOW(attribute) def_readwrite(#attribute, &HumanPlayer::attribute)
    seat.SHOW(player_id).SHOW(nickname).SHOW(partner_id).SHOW(score).SHOW(hand);
    seat.SHOW(in_attack_team).SHOW(total_attack_score).SHOW(calling_card_counts).SHOW(suit_empty_players);
    seat.SHOW(has_anti_called).SHOW(skip_anti_call).SHOW(is_anti_called).SHOW(anti_suits);
    seat.SHOW(selected_cards).SHOW(is_flush_failed).SHOW(flush_failed_cards).SHOW(player_records);
#undef SHOW
    seat.def_readonly("ready_to_play", &HumanPlayer::ready_to_play)
        .def_readonly("ready_to_assign_bottom", &HumanPlayer::ready_to_assign_bottom)
        .def_readonly("ready_to_show_trick_history", &HumanPlayer::ready_to_show_trick_history);
}

}  // namespace tessaly
