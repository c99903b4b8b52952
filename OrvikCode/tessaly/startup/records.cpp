/*
 * Keeps the player's records in an encrypted file on the device, which token_manager reads and
 * writes. token_manager and PLAYER_RECORD_PATH have to be set before any of this runs. Loading
 * replaces player_records in memory, while saving merges entries into the file and leaves the
 * memory alone.
 */
#include "OrvikCode/tessaly/state/records.h"

#include "OrvikCode/tessaly/state/app.h"
#include "OrvikCode/tessaly/state/services.h"
#include "kit/kivy.h"
#include "kit/log.h"

namespace tessaly {

py::dict records_file(const py::object& token_manager) {
    if (!kit::from("os.path", "exists")(PLAYER_RECORD_PATH).cast<bool>()) return {};
    const py::object stored = token_manager.attr("load_encrypted_local_json")(PLAYER_RECORD_PATH);
    return py::isinstance<py::dict>(stored) ? py::dict(stored) : py::dict();
}

std::optional<PlayerRecords> stored_records(const py::object& token_manager) {
    const py::dict stored = records_file(token_manager);
    if (stored.empty()) return {};
    return stored.cast<PlayerRecords>();
}

void load_local_records() {
    // value_or keeps the present player_records when the file is missing or empty.
    kit::guarded("Loading the local player records",
                 [] { player_records = stored_records(token_manager).value_or(player_records); });
}

void keep_on_device(const py::dict& entries) {
    kit::guarded("Saving the player records", [&] {
        const py::dict stored = records_file(token_manager);
        // Top-level keys absent from `entries` survive. A nested dict is replaced whole, so
        // callers have to pass it complete.
        stored.attr("update")(entries);
        token_manager.attr("save_encrypted_local_json")(stored, PLAYER_RECORD_PATH);
    });
}

}  // namespace tessaly
