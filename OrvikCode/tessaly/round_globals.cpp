/*
 * Makes the round's state available to Python as attributes of a module. The variables go in under
 * their own names, except that the list of possible counter-callers is converted to a dict from
 * player to calls and back.
 */
#include "OrvikCode/tessaly/rooms.h"
#include "OrvikCode/tessaly/state/round_state.h"
#include "kit/attributes.h"
#include "kit/card_casters.h"

namespace tessaly {
namespace {

// Built anew at each read, so changing the returned dict does not reach the list; Python has to
// assign a whole dict.
py::dict callers_by_player() {
    py::dict map;
    for (const AntiCaller& caller : anti_player_able_list) map[py::int_(caller.player)] = caller.calls;
    return map;
}

void set_callers(const py::dict& map) {
    anti_player_able_list.clear();
    for (const auto& [player, calls] : map) {
        anti_player_able_list.push_back({player.cast<int>(), calls.cast<std::vector<Suit>>()});
    }
}

}  // namespace

void add_round_globals(py::module_& module) {
    kit::Attributes show;
#define SHOW(variable) add(#variable, variable)
    show.SHOW(called_suit).SHOW(is_anti_called).SHOW(last_anti_called_player);
    show.SHOW(anti_called_trump).SHOW(anti_called_trump_value);
    show.add("anti_player_able_list", callers_by_player, [](py::dict map) { set_callers(map); });
    show.SHOW(defense_team).SHOW(attack_team).SHOW(is_partner_revealed);
    show.SHOW(is_auto_play).SHOW(is_game_over);
    show.SHOW(trick_history).SHOW(suit_empty_players).SHOW(saved_hands).SHOW(saved_scores);
    show.SHOW(saved_partners).SHOW(saved_teams).SHOW(saved_trick_winner);
#undef SHOW
    show.show_on(module);
    module.attr("DEAL_WAIT_TIME") = DEAL_WAIT_TIME;
    kit::EventFlag::show_on(module);
    // Python gets the one shared flag, not a copy. Its type must be registered first, in the line
    // above.
    module.attr("shutdown_flag") = py::cast(&shutdown_flag, py::return_value_policy::reference);
}

}  // namespace tessaly
