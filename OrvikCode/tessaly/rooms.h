// The rooms of the application. Each puts its classes, functions and attributes on the module; module.cpp
// calls them in the order in which they need one another.
#pragma once

#include <pybind11/pybind11.h>

namespace tessaly {

namespace py = pybind11;

void add_globals(py::module_& module);  // the state that all rooms share
void add_round_globals(py::module_& module);
void add_common(py::module_& module);  // warnings, status line, web pages
void add_help(py::module_& module);    // links, video cards, help, the rewarded advertisement
void add_settings(py::module_& module);
void add_account(py::module_& module);    // login, registration, sign-out
void add_signin(py::module_& module);     // signing in with Google and Apple
void add_dashboard(py::module_& module);  // the dashboard and what a player does with the account
void add_friends(py::module_& module);    // the friends panel over the table
void add_table(py::module_& module);      // GameScreen and the player's actions
void add_screen(py::module_& module);     // the screens of both tables
void add_round(py::module_& module);      // records, session, dealing, the round itself
void add_online(py::module_& module);     // table events, entering and leaving
void add_tour(py::module_& module);
void add_startup(py::module_& module);  // splash screen and AmbrelApp

}  // namespace tessaly
