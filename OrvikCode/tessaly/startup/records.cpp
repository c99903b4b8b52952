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
}

void load_local_records() {
    if (!kit::from("os.path", "exists")(PLAYER_RECORD_PATH).cast<bool>()) return;
    kit::guarded("Loading the local player records", [] {
        update_local_records(token_manager.attr("load_encrypted_local_json")(PLAYER_RECORD_PATH));
    });
}

}  // namespace tessaly
