/*
 * Fills the panel's grid from the service and carries out requests to add, answer or drop a
 * friend. refresh_all() clears the grid, loads the friends, then the inbox and the outbox, makes a
 * row for each record and ends by telling the outcome. The service answers with sequences that
 * start with a success flag; a message or details come second, and for lists the records third.
 * Actions that go through to the service end in say_and_refresh().
 */
#include "OrvikCode/buddyview/panel.h"
#include "OrvikCode/buddyview/rows.h"

namespace buddy {
namespace {

// The two lists of requests.
constexpr struct {
    // call names the service method, kind goes to the row and decides its controls, and other_user
    // is the record's key for the person at the other end.
    const char *call, *kind, *other_user, *failure;
} request_lists[] = {
    {"list_inbox", "inbox", "from_user", "Failed to load inbox"},
    {"list_outbox", "outbox", "to_user", "Failed to load outbox"},
};

// Python's collector waits: making hundreds of widgets would set it off again and again, and it would take
// most of the time.
class CollectorPause {
  public:
    // PyGC_Disable() returns whether the collector was running, so a pause within a pause, or one
    // begun with the collector off, leaves it off at the end.
    CollectorPause() : was_on_(PyGC_Disable()) {}
    ~CollectorPause() {
        if (was_on_) PyGC_Enable();
    }
    // A copy would switch the collector on again while the first pause still lasts.
    CollectorPause(const CollectorPause&) = delete;
    CollectorPause& operator=(const CollectorPause&) = delete;

  private:
    int was_on_;
};

std::string message_of(const py::object& result, const char* otherwise) {
    // A message that is None becomes empty text instead of the word None.
    const py::object message = entry(result, "message", py::str(otherwise));
    return message.is_none() ? "" : py::str(message).cast<std::string>();
}

py::dict person(const py::object& user, const char* nameless) {
    // The placeholder stands in for the nickname alone; the email field falls back to empty text.
    // A request that lacks its other user thus gives the nickname Unknown, an empty email and
    // level 1.
    const py::object email = entry(user, "email", py::str(nameless));
    return py::dict("user_id"_a = entry(user, "id", py::none()),
                    "nickname"_a = entry(user, "nickname", email),
                    "email"_a = entry(user, "email", py::str("")),
                    "current_level"_a = entry(user, "current_level", py::int_(1)));
}

py::object new_row(const py::object& self) {
    return FriendRow()("language"_a = self.attr("language"), "font_name"_a = self.attr("font_name"),
                       "btn_bg_color"_a = self.attr("btn_bg_color"),
                       "btn_text_color"_a = self.attr("btn_text_color"));
}

// Who was chosen to play along stays chosen while still a friend and free; the others are forgotten.
int add_friends(const py::object& self, const py::handle& friends) {
    // The former choice is looked up throughout the loop and replaced after it. With 7 and 9
    // chosen, 7 free and 9 now in a table, just 7 is carried over.
    const py::dict chosen(self.attr("together_list"));
    py::dict still_chosen;
    py::list ids;
    for (const py::handle record : friends) {
        const py::object row = new_row(self);
        const bool is_shown = add_row(self, row, [&] {
            py::dict fields = person(py::reinterpret_borrow<py::object>(record), "");
            const py::object id = fields["user_id"];
            const bool in_table = py::bool_(entry(record, "in_table", py::bool_(false)));
            fields["kind"] = "friend";
            fields["online"] = py::bool_(entry(record, "online", py::bool_(false)));
            fields["in_table"] = in_table;
            // Before the row knows the panel, which is not to hear of it as of a new choice.
            if (chosen.contains(id) && !in_table) row.attr("ckb_together").attr("active") = true;
            return fields;
        });
        // A friend whose row is not shown enters neither list, and so loses the choice as well.
        if (!is_shown) continue;
        const py::object id = row.attr("user_id");
        ids.append(id);
        if (py::bool_(row.attr("ckb_together").attr("active"))) still_chosen[id] = chosen[id];
    }
    self.attr("friend_list") = ids;
    self.attr("together_list") = still_chosen;
    return static_cast<int>(ids.size());
}

int add_requests(const py::object& self, const py::handle& requests, const char* kind,
                 const char* other_user) {
    int added = 0;
    for (const py::handle record : requests) {
        added += add_row(self, new_row(self), [&] {
            py::dict fields = person(entry(record, other_user, py::dict()), "Unknown");
            fields["kind"] = kind;
            fields["request_id"] = entry(record, "id", py::none());
            return fields;
        });
    }
    return added;
}

// The success flag is not looked at: the service's message is told and a refresh asked for either
// way.
void act(const py::object& self, const char* operation, const py::object& id) {
    const py::sequence answer = self.attr("service").attr(operation)(id);
    say_and_refresh(self, message_of(answer[1], ""));
}

}  // namespace

void refresh_all(const py::object& self) {
    const CollectorPause pause;
    // What was said before the refresh becomes the first note. Clearing it keeps it from turning
    // up again at the next refresh.
    std::vector<std::string> notes{self.attr("_said").cast<std::string>()};
    self.attr("_said") = "";
    self.attr("grid").attr("clear_widgets")();
    const py::object service = self.attr("service");
    int rows = 0;

    const py::sequence friends = service.attr("list_friends")();
    if (py::bool_(friends[0])) {
        self.attr("table_available_list") = friends[3];
        rows += add_friends(self, friends[2]);
    } else {
        // A failed list adds a note and the other lists are still loaded. friend_list keeps its
        // former ids in this case.
        notes.push_back(message_of(friends[1], "Failed to load friends"));
        self.attr("together_list") = py::dict();  // nobody is shown as chosen
    }
    for (const auto& [call, kind, other_user, failure] : request_lists) {
        const py::sequence requests = service.attr(call)();
        if (py::bool_(requests[0])) rows += add_requests(self, requests[2], kind, other_user);
        else notes.push_back(message_of(requests[1], failure));
    }
    // Called once, when the rows of all three lists have been made.
    self.attr("apply_theme")();
    say(self, loaded_text(language_of(self), notes, rows));
}

// These four lead from the operation names on the rows' buttons to the names of the service, as
// from accept to accept_request.
void accept(const py::object& self, const py::object& request_id) { act(self, "accept_request", request_id); }
void decline(const py::object& self, const py::object& request_id) {
    act(self, "decline_request", request_id);
}
void cancel(const py::object& self, const py::object& request_id) { act(self, "cancel_request", request_id); }
void unfriend(const py::object& self, const py::object& user_id) { act(self, "unfriend", user_id); }

// Without a user id the address comes from the input field. With one, the given email is used,
// provided that the person is not in friend_list yet. Each check that fails tells why and returns
// before the service is asked.
void on_send(const py::object& self, const py::object& user_id, const py::object& email) {
    std::string address;
    if (user_id.is_none()) {
        address = typed_email(self);
        if (address.empty())
            return say(self, Text{"请输入好友的电子邮件。", "Please enter your friend's email."});
    } else {
        if (self.attr("friend_list").contains(user_id))
            return say(self, Text{"你们已经是好友了。", "You are already friends."});
        if (email.is_none() || !py::bool_(email.attr("strip")()))
            return say(self, Text{"无法获取电子邮件。", "Failed to get email."});
        address = email.cast<std::string>();
    }

    const py::sequence answer = self.attr("service").attr("send_friend_request")(address);
    // The second item holds a message on failure, and on success the details with exists.
    if (!py::bool_(answer[0])) return say(self, message_of(answer[1], "Failed to send request"));
    const std::string language = language_of(self);
    // A missing exists counts as not registered. This path offers the invitation and leaves the
    // lists as they are.
    if (!py::bool_(entry(answer[1], "exists", py::none()))) {
        say(self,
            Text{"没有找到用户 ", "User "}.in(language) + address + Text{"", " not found"}.in(language));
        self.attr("open_invite_popup")(address, "language"_a = language);
        return;
    }
    // The refresh loads the outbox again, where the new request belongs.
    say_and_refresh(self, Text{"已发送请求给 ", "Request sent to "}.in(language) + address);
}

}  // namespace buddy
