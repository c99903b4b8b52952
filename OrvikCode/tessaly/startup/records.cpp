#include "OrvikCode/tessaly/state/records.h"

#include "OrvikCode/tessaly/state/app.h"
#include "OrvikCode/tessaly/state/services.h"
#include "kit/kivy.h"
#include "kit/log.h"

namespace tessaly {

void update_local_records(py::object profile_data) {
    if (!profile_data || !py::bool_(profile_data)) return;
    PlayerRecords records;
    kit::read_record(profile_data.cast<py::dict>(), records);
    player_records = records;
    is_account_unread = false;
}

std::optional<PlayerRecords> stored_records(const py::object& token_manager) {
    if (!kit::from("os.path", "exists")(PLAYER_RECORD_PATH).cast<bool>()) return {};
    const py::object stored = token_manager.attr("load_encrypted_local_json")(PLAYER_RECORD_PATH);
    if (!py::isinstance<py::dict>(stored) || py::len(stored) == 0) return {};
    return stored.cast<PlayerRecords>();
}

void load_local_records() {
    kit::guarded("Loading the local player records",
                 [] { player_records = stored_records(token_manager).value_or(player_records); });
}

void upload_records() {
    if (!is_account_unread) api_client.attr("update_game_progress")(py::cast(player_records));
}

}  // namespace tessaly
