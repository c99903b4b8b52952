#include "OrvikCode/tessaly/records/account_records.h"

#include <algorithm>

#include "OrvikCode/tessaly/globals.h"
#include "kit/kivy.h"
#include "kit/worker.h"

namespace tessaly {

using namespace pybind11::literals;

namespace {

constexpr double first_pause = 2, longest_pause = 60;  // seconds between two attempts

PlayerRecords account_records;  // as last read or sent
bool is_unsent = false;
std::optional<Asker> sender;  // for whom a worker goes on trying

// What waits on this device for the next start.
struct Kept {
    std::string sign_in;
    PlayerRecords unsent, account;

    template <class Self, class F>
    static void fields(Self& self, F f) {
        f("unsent_sign_in", self.sign_in);
        f("unsent_records", self.unsent);
        f("account_records", self.account);
    }
};

// Tells one sign-in from the next, and nothing else about it.
std::string sign_in_mark() {
    const py::object token = py::str(token_manager.attr("refresh_token")).attr("encode")();
    return kit::from("hashlib", "sha256")(token).attr("hexdigest")().cast<std::string>();
}

bool is_refused(const py::object& answer) {
    return py::isinstance<py::dict>(answer) && answer.attr("get")("ok").is(py::bool_(false));
}

void send_records() {
    const Asker user;
    if (is_unsent || is_session_in_doubt) {
        is_unsent = true;
        const py::object profile = api_client.attr("get_data_profile")();
        if (user.is_gone() || !py::bool_(profile)) return;
        update_local_records(profile);
        if (!is_unsent) return;
    }
    const PlayerRecords sent = player_records;
    const py::object answer = api_client.attr("update_game_progress")(py::cast(sent));
    if (user.is_gone()) return;
    is_unsent = is_refused(answer);
    if (!is_unsent) account_records = sent;
}

void go_on_trying() {
    if (sender && !sender->is_gone()) return;
    sender = Asker();
    kit::start_worker("send records", [user = *sender] {
        const auto has_more = [&user] { return is_unsent && !user.is_gone(); };
        for (double seconds = first_pause; has_more(); seconds = std::min(2 * seconds, longest_pause)) {
            kit::pause(seconds);
            if (has_more()) send_records();
        }
        if (!user.is_gone()) sender.reset();
    });
}

}  // namespace

void update_local_records(py::object profile_data) {
    if (!profile_data || !py::bool_(profile_data)) return;
    PlayerRecords records;
    kit::read_record(profile_data.cast<py::dict>(), records);
    is_account_unread = false;
    if (is_unsent && records == account_records) return;
    is_unsent = false;
    player_records = account_records = records;
}

void upload_records() {
    if (is_account_unread) return;
    send_records();
    if (!is_unsent) return;
    keep_on_device(py::cast(Kept{sign_in_mark(), player_records, account_records}));
    go_on_trying();
}

void send_kept_records(const py::dict& profile) {
    Kept kept;
    kit::read_record(records_file(token_manager), kept);
    if (kept.sign_in != sign_in_mark()) return;
    player_records = kept.unsent;
    account_records = kept.account;
    is_unsent = true;
    update_local_records(profile);
    if (is_unsent) upload_records();
}

void forget_unsent_records() { is_unsent = is_account_unread = false; }

}  // namespace tessaly
