/*
 * Handles the choice of friends to play with and the ways from the panel to a table. Ticked
 * friends gather in the panel's together_list, which create_table passes on; select_table fills
 * the grid with rows whose button leads to join_table. Creating and joining both end in hand_over,
 * which calls a method of the parent widget and removes the panel. Messages go to the panel's info
 * line while it stays open, and to the table's label when it leaves.
 */
#include "OrvikCode/buddyview/panel.h"
#include "OrvikCode/buddyview/rows.h"

namespace buddy {
namespace {

// Every language other than ENG is answered in Chinese.
void say_on_table(const py::object& table, const py::object& self, const Text& text) {
    table.attr("message_label").attr("text") = text.in(language_of(self) == "ENG" ? "ENG" : "CHN");
}

// The table below the panel does it, and the panel goes.
void hand_over(const py::object& self, const char* callback, const py::dict& argument, const Text& failure) {
    // A panel that has already been removed has no parent, so a late second press does nothing.
    const py::object table = self.attr("parent");
    if (table.is_none()) return;
    // The parent need not offer the callback; a missing one is reported like one that can't be
    // called.
    const py::object run = py::getattr(table, callback, py::none());
    if (PyCallable_Check(run.ptr())) run(**argument);
    else say_on_table(table, self, failure);
    // The panel goes in both cases, which is why the failure is written on the table.
    table.attr("remove_widget")(self);
}

}  // namespace

void together(const py::object& self, const py::object& value, const py::object& user_id,
              const py::object& nickname) {
    const py::object chosen = self.attr("together_list");
    const std::string name = py::str(nickname);
    if (py::bool_(value)) {
        // Changes the panel's own dict. Ticking the same friend again keeps one entry with the
        // latest nickname.
        chosen[user_id] = nickname;
        say(self, Text{"邀请 ", "Inviting "}.in(language_of(self)) + name +
                      Text{" 一起玩。", " to play together."}.in(language_of(self)));
    } else {
        // The default makes removing somebody who isn't in the dict harmless.
        chosen.attr("pop")(user_id, py::none());
        say(self, Text{"取消邀请 ", "Cancelled invitation for "}.in(language_of(self)) + name +
                      Text{" 一起玩。", "."}.in(language_of(self)));
    }
}

void select_table(const py::object& self) {
    // Cleared before the check, so old rows don't stay under the message that there are no tables.
    self.attr("grid").attr("clear_widgets")();
    const py::dict tables(self.attr("table_available_list"));
    if (tables.empty())
        return say(self, Text{"暂时没有可以加入的牌桌。", "No available tables to join yet."});
    say(self, Text{"可选择加入的牌桌", "Tables with Available Seats"});
    for (const auto& [id, record] : tables) {
        const py::object row =
            TableRow()("language"_a = self.attr("language"), "font_name"_a = self.attr("font_name"));
        // The entries are read inside the lambda, within add_row's try block, so a broken record
        // costs only its own row.
        add_row(self, row, [&, id = id, record = record] {
            return py::dict("table_id"_a = id,
                            "table_status"_a = entry(record, "table_status", py::str("waiting")),
                            "host_id"_a = entry(record, "host_id", py::int_(0)),
                            "host_nickname"_a = entry(record, "host_nickname", py::str("")),
                            "host_email"_a = entry(record, "host_email", py::str("")),
                            "host_title_level"_a = entry(record, "host_title_level", py::int_(1)));
        });
    }
    // Gives the new rows their fonts, colours and height, which they don't get when they are
    // added.
    self.attr("apply_theme")();
}

void create_table(const py::object& self) {
    const py::object chosen = self.attr("together_list");
    if (!py::bool_(chosen))
        return say(self,
                   Text{"请至少选择一个好友一起玩。", "Please select at least one friend to play together."});
    // The key becomes the name of the callback's parameter, so the table's method must accept
    // together_list.
    hand_over(self, "create_table_callback", py::dict("together_list"_a = chosen),
              {"创建牌桌失败。请稍后再试。", "Failed to create table. Please try again later."});
}

void join_table(const py::object& self, const py::object& table_id) {
    if (table_id.is_none()) return;
    hand_over(self, "join_table_callback", py::dict("table_id"_a = table_id),
              {"加入牌桌失败。请稍后再试。", "Failed to join table. Please try again later."});
}

void close_panel(const py::object& self) {
    const py::object table = self.attr("parent");
    if (table.is_none()) return;
    say_on_table(table, self, {"好友面板已关闭。", "Friends panel closed."});
    table.attr("remove_widget")(self);
}

}  // namespace buddy
