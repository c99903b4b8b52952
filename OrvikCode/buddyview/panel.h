// What the panel does, by subject. Each function is a method of FriendsPanel under the same name.
#pragma once

#include <functional>
#include <string>

#include "OrvikCode/buddyview/common.h"

namespace buddy {

// Friends and requests: friend_list.cpp.
void refresh_all(const py::object& self);
void accept(const py::object& self, const py::object& request_id);
void decline(const py::object& self, const py::object& request_id);
void cancel(const py::object& self, const py::object& request_id);
void unfriend(const py::object& self, const py::object& user_id);

// Asks somebody to become a friend: who was typed in, or the host of a table.
void on_send(const py::object& self, const py::object& user_id, const py::object& email);

// Playing together: tables.cpp.
void together(const py::object& self, const py::object& value, const py::object& user_id,
              const py::object& nickname);
void select_table(const py::object& self);
void create_table(const py::object& self);
void join_table(const py::object& self, const py::object& table_id);
void close_panel(const py::object& self);

// Dialogs: dialogs.cpp.
void open_invite_popup(const py::object& self, const std::string& email, const std::string& language);
void refer_friends(const py::object& self, const std::string& language, const std::string& my_nickname);

// For the functions above.

void say(const py::object& self, const std::string& text);  // on the info line
inline void say(const py::object& self, const Text& text) { say(self, text.in(language_of(self))); }

// Loads the lists; what was said stays readable beside their count.
void say_and_refresh(const py::object& self, const std::string& text);

// Adds a row that shows the record, `fields` being what its class's bind_data takes. A broken record is
// passed over.
bool add_row(const py::object& self, const py::object& row, const std::function<py::dict()>& fields);

// What was typed into the e-mail field.
std::string typed_email(const py::object& self);

// An entry of a server's record.
py::object entry(py::handle record, const char* name, py::object otherwise);

}  // namespace buddy
