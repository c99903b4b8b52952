/*
 * Keeps player_records and the records of the signed-in account in step. The account's state as
 * last read or sent is remembered, and any difference from player_records counts as unsent. Before
 * each sending the profile is read again, so progress made elsewhere replaces the local records
 * instead of being overwritten. What doesn't get through is tried again by a worker, and a copy on
 * the device waits for the next sign-in.
 */
#include "OrvikCode/tessaly/records/account_records.h"

#include <algorithm>

#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/table/game_screen.h"
#include "kit/log.h"
#include "kit/ui_thread.h"
#include "kit/worker.h"

namespace tessaly {

using namespace pybind11::literals;

namespace {

constexpr double first_pause = 2, longest_pause = 60;  // seconds between two attempts

struct Account {
    std::string user;
    PlayerRecords records;

    bool operator==(const Account&) const = default;
};
std::optional<Account> account;  // as last read or sent; none until it was read
std::optional<Asker> sender;     // for whom a worker goes on trying

// What this device has for an account, and the account's records that it has grown from.
struct Kept {
    PlayerRecords records, account;

    template <class Self, class F>
    static void fields(Self& self, F f) {
        f("records", self.records);
        f("account", self.account);
    }
};
constexpr const char* kept_records = "unsent_by_user";  // of each user, in this device's file

// Anything but a dict, such as None before the first keeping, becomes an empty one.
py::dict kept_by_user() {
    const py::object kept = records_file(token_manager).attr("get")(kept_records);
    return py::isinstance<py::dict>(kept) ? py::dict(kept) : py::dict();
}

bool has_unsent() { return account && player_records != account->records; }

bool is_refused(const py::object& answer) {
    return py::isinstance<py::dict>(answer) && answer.attr("get")("ok").is(py::bool_(false));
}

// A device can have slept since it last heard of the account.
void send_records() {
    // Taken before the slow calls, so that an answer arriving after this user has gone is dropped.
    const Asker user;
    const py::object profile = api_client.attr("get_data_profile")();
    if (user.is_gone() || !py::bool_(profile)) return;
    const std::optional<Account> known = account;
    update_local_records(profile);
    if (account != known) {
        is_session_in_doubt = true;
        kit::on_ui_thread("show user", GameScreen::show_user);
    }
    // If the profile has just replaced the local records, the two are equal and nothing is left to
    // send.
    if (!has_unsent()) return;
    const PlayerRecords sent = player_records;
    const py::object answer = api_client.attr("update_game_progress")(py::cast(sent));
    // Notes what was sent, not player_records: a round added while the server was answering stays
    // unsent.
    if (!user.is_gone() && !is_refused(answer)) account->records = sent;
}

void go_on_trying() {
    // One worker is enough for a user, as each attempt sends the records as they are by then.
    if (sender && !sender->is_gone()) return;
    sender = Asker();
    kit::start_worker("send records", [user = *sender] {
        const auto has_more = [&user] { return !user.is_gone() && has_unsent(); };
        // The pauses run 2, 4, 8, 16, 32 and then 60 seconds.
        for (double seconds = first_pause; has_more(); seconds = std::min(2 * seconds, longest_pause)) {
            kit::pause(seconds);
            // Asked again because the records may have been sent, or the user gone, during the
            // pause.
            if (has_more()) send_records();
        }
        // Once the user is gone, sender may already belong to the next user's worker, so it is
        // left alone.
        if (!user.is_gone()) sender.reset();
    });
}

}  // namespace

bool is_account_read() { return account.has_value(); }

void update_local_records(py::object profile_data) {
    // The null handle has to be ruled out first; only a real object can be asked for its truth.
    if (!profile_data || !py::bool_(profile_data)) return;
    const auto profile = profile_data.cast<py::dict>();
    Account read;
    if (profile.contains("user_id")) read.user = py::str(profile["user_id"]);
    kit::read_record(profile, read.records);
    // An unchanged account leaves player_records alone, unsent rounds included. With 10 wins last
    // read and 11 here, a profile that still says 10 keeps the 11, while one that says 12 replaces
    // it.
    if (read == account) return;
    player_records = read.records;
    account = read;
}

void keep_for_account() {
    if (!account || account->user.empty()) return;
    kit::guarded("Keeping the records for the account", [] {
        py::dict kept = kept_by_user();
        // Replaces only this user's entry; those of other users go back into the file as they
        // were.
        kept[py::str(account->user)] = py::cast(Kept{player_records, account->records});
        keep_on_device(py::dict(py::arg(kept_records) = kept));
    });
}

void upload_records() {
    if (!account) return;
    send_records();
    if (has_unsent()) go_on_trying();
}

// Needs an account that was read, as it uses it unchecked. Kept records count only while the
// account still equals the one they grew from.
void send_kept_records() {
    Kept kept;
    if (!kit::read(kept_by_user().attr("get")(account->user), kept) || kept.account != account->records)
        return;
    player_records = kept.records;
    upload_records();
}

void forget_account() { account.reset(); }

}  // namespace tessaly
