/*
 * Makes the two channel managers available to Python. The application constructs a manager with
 * its client and handlers, calls start, and for a table then reports the player's moves. A move is
 * packed into a small dict and goes through GameTable::answer() with its message type, while
 * stop_game has a path of its own because it also ends the channel.
 */
#include <pybind11/pybind11.h>

#include "OrvikCode/services/livewire/managers.h"

using namespace pybind11::literals;
using livewire::GameTable;
using livewire::Handlers;
using livewire::Presence;
namespace py = pybind11;

PYBIND11_MODULE(livewire, m) {
    m.doc() = "The websocket channels of the game server.";

    py::class_<Presence>(m, "PresenceWebSocketManager")
        .def(py::init([](py::object api_client, std::string device_id, std::string ws_path,
                         double ping_interval, py::object on_status, py::object on_event,
                         py::object on_kicked) {
                 // The unique_ptr ties the manager to its Python object: when that is destroyed,
                 // the destructor closes the channel.
                 return std::make_unique<Presence>(
                     Handlers{api_client, ping_interval, on_status, on_event, on_kicked}, device_id, ws_path);
             }),
             "api_client"_a, "device_id"_a, "ws_path"_a = "/ws/presence/", "ping_interval"_a = 30,
             "on_status"_a = py::none(), "on_event"_a = py::none(), "on_kicked"_a = py::none())
        .def_readwrite("_session_id", &Presence::session_id)
        .def_property("at_table", &Presence::is_at_table, &Presence::set_at_table)
        .def("start", &Presence::start)
        .def("stop", &Presence::stop);

    py::class_<GameTable>(m, "GameTableWebSocketManager")
        .def(py::init([](py::object api_client, py::object table_id, std::string ws_path_tpl,
                         double ping_interval, py::object on_status, py::object on_event) {
                 // Only four handlers are given, so on_kicked stays none and a table's channel has
                 // no such callback. The path is used as it comes; the table id is not filled in
                 // here.
                 return std::make_unique<GameTable>(Handlers{api_client, ping_interval, on_status, on_event},
                                                    table_id, ws_path_tpl);
             }),
             "api_client"_a, "table_id"_a, "ws_path_tpl"_a, "ping_interval"_a = 70,
             "on_status"_a = py::none(), "on_event"_a = py::none())
        .def_readwrite("table_id", &GameTable::table_id)
        .def_readwrite("on_answer", &GameTable::on_answer)
        .def("start", &GameTable::start)
        .def("disconnect", &GameTable::disconnect)
        .def("try_now", &GameTable::try_now)
        .def("start_game", [](const GameTable& table) { table.answer("game.start"); })
        .def("stop_game", &GameTable::stop_game)
        .def(
            "call_card",
            [](const GameTable& table, py::object suit, py::object seat_no) {
                // The server gets the key "seat_no", but Python callers who use keywords have to
                // write my_seat_no.
                table.answer("card.call", py::dict("suit"_a = suit, "seat_no"_a = seat_no));
            },
            "suit"_a, "my_seat_no"_a)
        .def(
            "anti_call",
            [](const GameTable& table, py::object suit) {
                table.answer("anti_call", py::dict("suit"_a = suit));
            },
            "suit"_a)
        .def(
            "put_down_bottom",
            [](const GameTable& table, py::object is_baguo, py::object cards, py::object counts) {
                table.answer("card.bottom", py::dict("is_baguo"_a = is_baguo, "bottom_cards"_a = cards,
                                                     "calling_card_counts"_a = counts));
            },
            "is_baguo"_a, "bottom_cards"_a, "calling_card_counts"_a)
        .def(
            "play_cards",
            [](const GameTable& table, py::object cards) {
                // For example, play_cards([5, 18]) leaves as {"type": "card.play", "data":
                // {"cards": [5, 18]}}.
                table.answer("card.play", py::dict("cards"_a = cards));
            },
            "cards"_a);
}
