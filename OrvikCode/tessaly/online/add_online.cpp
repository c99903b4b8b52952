// What Python sees of the online tables.
#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/online/channels.h"
#include "OrvikCode/tessaly/online/online_table.h"
#include "OrvikCode/tessaly/online/results.h"
#include "OrvikCode/tessaly/online/steps.h"
#include "OrvikCode/tessaly/online/table_dialogs.h"
#include "OrvikCode/tessaly/rooms.h"
#include "OrvikCode/tessaly/table/game_screen.h"
#include "kit/card_casters.h"
#include "kit/log.h"

namespace tessaly {

using namespace pybind11::literals;

namespace {

// The names behind `_a` are part of the Python interface: callers may pass them as keywords, so
// "ev" and "event" can't be swapped or evened out without changing those callers.
void add_channels(py::module_& module) {
    module.def("on_ws_status", &on_ws_status, "status"_a);
    module.def("on_table_ws_status", &on_table_ws_status, "status"_a);
    module.def("on_table_ws_event", &on_table_ws_event, "event"_a);
    module.def("on_ws_event", &on_ws_event, "ev"_a);
    module.def("on_sign_in_lost", &on_sign_in_lost);
    // Python must pass both arguments, but on_ws_kicked takes none, so they end here.
    module.def(
        "on_ws_kicked", [](const py::object&, const py::object&) { on_ws_kicked(); }, "reason"_a, "code"_a);
}

void add_steps(py::module_& module) {
    module.def("on_play_cards", &on_play_cards);
    module.def(
        "on_assign_bottom",
        [](std::optional<rulecraft::CallingCards> counts) {
            // None, or no argument at all, becomes an empty map of counts.
            on_assign_bottom(counts.value_or(CallingCards()));
        },
        "calling_card_counts"_a = py::none());
    module.def(
        "on_round_results",
        [](const py::object& is_in_winning_team, const py::object& is_1v3, std::optional<int> total_score,
           int num_user) {
            // Any Python object is taken by its truth, so None counts as false. The last argument
            // tells whether the score was left out, in which case the attackers' total on the
            // table stands in. A given 0 is still a given score: the optional holds it and the
            // flag is false.
            on_round_results({.is_in_winning_team = py::bool_(is_in_winning_team),
                              .is_1v3 = py::bool_(is_1v3),
                              .total_score = total_score.value_or(GameScreen::total_attack_score),
                              .num_user = num_user},
                             !total_score);
        },
        "is_in_winning_team"_a = false, "is_1v3"_a = false, "total_score"_a = py::none(), "num_user"_a = 1);
}

// The friends panel finds these on the table that it lies on.
template <class F, class... Extra>
void add_to_table(const char* name, F f, const Extra&... extra) {
    // A plain built-in function put on a class would not be bound to its instances. is_method
    // makes Python pass the instance first, which is why the lambdas below begin with an argument
    // that they don't use.
    GameScreen::python_class.attr(name) =
        py::cpp_function(std::move(f), py::name(name), py::is_method(py::none()), extra...);
}

}  // namespace

// GameScreen::python_class must already hold the class, as add_to_table writes its attributes at
// once.
void add_online(py::module_& module) {
    module.def("seat_no_to_player_no", &seat_no_to_player_no, "seat_no"_a);
    module.def(
        "on_enter_table",
        [](const py::object& table_id, const py::object& is_host, const py::object& together_list) {
            on_enter_table(table_id, py::bool_(is_host), together_list);
        },
        "table_id"_a = py::none(), "is_host"_a = false, "together_list"_a = py::none());
    // May be called with or without an instance; it makes no difference.
    module.def(
        "on_leave_table", [](const py::object&) { on_leave_table(); }, "instance"_a = py::none());
    add_to_table(
        "create_table_callback",
        [](const py::object&, const py::object& together_list) { create_table_callback(together_list); },
        "together_list"_a = py::none());
    add_to_table(
        "join_table_callback",
        [](const py::object&, const py::object& table_id) { join_table_callback(table_id); }, "table_id"_a);
    add_channels(module);
    add_steps(module);
    add_table_dialogs(module);
}

}  // namespace tessaly
