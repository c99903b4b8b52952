// What Python sees of the round: the local player's seat, the session's buttons and the records.
#include <pybind11/stl.h>

#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/records/records_popup.h"
#include "OrvikCode/tessaly/records/update_records.h"
#include "OrvikCode/tessaly/rooms.h"
#include "OrvikCode/tessaly/round/human_seat.h"
#include "OrvikCode/tessaly/round/round.h"
#include "OrvikCode/tessaly/round/session.h"
#include "OrvikCode/tessaly/table/game_screen.h"
#include "kit/card_casters.h"

namespace tessaly {

using namespace pybind11::literals;

namespace {

// Python passes suit and rank apart, while the seat keeps them as one Trump. The result is a
// shared_ptr because that is the holder the class is bound with below.
std::shared_ptr<HumanPlayer> make_seat(int player_id, Suit trump_suit, rulecraft::Rank trump_rank) {
    return std::make_shared<HumanPlayer>(player_id, rulecraft::Trump(trump_suit, trump_rank));
}

// trump_suit and trump_rank are two views of the single Trump in the seat: each setter builds a
// new Trump from the given half and the half already there, so they can be set in either order.
// The three ready_ events are read-only because play waits on those very objects; replacing one
// from Python would leave the wait on the old one.
void show_human_player(py::module_& module) {
    using Seat = HumanPlayer;
    // The shared_ptr holder lets play store the seat in GameScreen::human_player, so the seat
    // lives on after Python drops its own reference. With dynamic_attr, Python may also set
    // attributes that are not bound here.
    py::class_<Seat, std::shared_ptr<Seat>>(module, "HumanPlayer", py::dynamic_attr())
        .def(py::init(&make_seat), "player_id"_a, "trump_suit"_a, "trump_rank"_a)
        .def("play", &play, "trick"_a, "is_multi"_a = false)
        .def_readwrite("player_id", &Seat::player_id)
        .def_readwrite("nickname", &Seat::nickname)
        .def_readwrite("partner_id", &Seat::partner_id)
        .def_property(
            "trump_suit", [](const Seat& seat) { return seat.trump.suit(); },
            [](Seat& seat, Suit suit) { seat.trump = rulecraft::Trump(suit, seat.trump.rank()); })
        .def_property(
            "trump_rank", [](const Seat& seat) { return seat.trump.rank(); },
            [](Seat& seat, rulecraft::Rank rank) { seat.trump = rulecraft::Trump(seat.trump.suit(), rank); })
        .def_readwrite("score", &Seat::score)
        .def_readwrite("hand", &Seat::hand)
        .def_readwrite("in_attack_team", &Seat::in_attack_team)
        .def_readwrite("total_attack_score", &Seat::total_attack_score)
        .def_readwrite("has_anti_called", &Seat::has_anti_called)
        .def_readwrite("skip_anti_call", &Seat::skip_anti_call)
        .def_readwrite("is_anti_called", &Seat::is_anti_called)
        .def_readwrite("calling_card_counts", &Seat::calling_card_counts)
        .def_readwrite("anti_suits", &Seat::anti_suits)
        .def_readwrite("suit_empty_players", &Seat::suit_empty_players)
        .def_readwrite("player_records", &Seat::player_records)
        .def_readwrite("selected_cards", &Seat::selected_cards)
        .def_readwrite("is_flush_failed", &Seat::is_flush_failed)
        .def_readwrite("flush_failed_cards", &Seat::flush_failed_cards)
        .def_readonly("ready_to_play", &Seat::ready_to_play)
        .def_readonly("ready_to_assign_bottom", &Seat::ready_to_assign_bottom)
        .def_readonly("ready_to_show_trick_history", &Seat::ready_to_show_trick_history);
}

// The handler of a button; which button it was does not matter.
void show_button_handler(py::module_& module, const char* name, void (*handler)()) {
    // The function pointer is captured by value, since the binding outlives this call. py::args
    // swallows whatever positional arguments the button sends, but keyword arguments are still
    // refused.
    module.def(name, [handler](const py::args&) { handler(); });
}

// Functions that use their argument are bound directly; the plain button handlers go through
// show_button_handler.
void show_session(py::module_& module) {
    module.def("play_game_with_gui", &play_game_with_gui, "rounds"_a = 1);
    module.def("start_load_game", &start_load_game, "saved_state"_a);
    // The button itself is needed here, because the handler rewrites its text.
    module.def("auto_play_toggle", &auto_play_toggle, "instance"_a);
    show_button_handler(module, "start_new_game", start_new_game);
    show_button_handler(module, "start_new_game_multiplayer", start_new_game_multiplayer);
    show_button_handler(module, "save_game_state_local", save_game_state_local);
    show_button_handler(module, "load_game", load_game);
    show_button_handler(module, "show_trick_history", show_trick_history);
}

// Lambdas stand where Python's way of calling differs from that of the C++ function: a missing
// total, a struct as argument or result, or rules that Python does not pass.
void show_records(py::module_& module) {
    module.def(
        "calculate_next_level_exp",
        [](int current_level) { return next_level_exp(current_level, level_rules()); }, "current_level"_a);
    module.def("desired_levelup_rounds", &desired_levelup_rounds, "level"_a);
    module.def(
        "update_player_records",
        [](bool is_in_winning_team, bool is_1v3, std::optional<int> total_score, int num_user) {
            // None means the total now on the table. A given 0 is a real total and is kept, which
            // is why the parameter is an optional and not a number with a special value.
            const int total = total_score.value_or(GameScreen::total_attack_score);
            // The second argument is true just when the total came from the table; score_round
            // passes true for its own total as well. The braces fill the fields by position, so
            // their order must follow the struct.
            const Award award =
                update_player_records({is_in_winning_team, is_1v3, total, num_user}, !total_score);
            // Python receives a tuple of two booleans, in the order in which update_records_popup
            // takes them.
            return std::pair(award.is_level_up, award.is_title_level_up);
        },
        "is_in_winning_team"_a = false, "is_1v3"_a = false, "total_score"_a = py::none(), "num_user"_a = 1);
    module.def(
        "open_records_popup",
        [](bool is_in_winning_team, const py::object& in_language) {
            // py::str accepts any object that has a string form, not just a str.
            open_records_popup(is_in_winning_team, py::str(in_language));
        },
        "is_in_winning_team"_a = false, "language"_a = "ENG");
    module.def("update_records_popup", &update_records_popup, "is_level_up"_a, "is_title_level_up"_a);
}

}  // namespace

void add_round(py::module_& module) {
    show_human_player(module);
    show_session(module);
    show_records(module);
}

}  // namespace tessaly
