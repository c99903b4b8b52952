/*
 * Finds out which system the game runs on and gives the installation a lasting identity.
 * read_platform and the reading of APP_VERSION have to come before identify_installation, which
 * compares both with the stored record. A new record is made if none is stored, and the file is
 * written only if something in it is new.
 */
#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/startup/log.h"
#include "OrvikCode/tessaly/startup/steps.h"
#include "kit/kivy.h"

namespace tessaly {

using kit::from;

void read_platform() {
    PLAT_FORM = py::str(from("kivy.utils", "platform")).cast<std::string>();
    IS_ANDROID = PLAT_FORM == "android";
    IS_IOS = PLAT_FORM == "ios";
    IS_MOBILE = IS_ANDROID || IS_IOS;
    log_banner("Platform: " + PLAT_FORM);
}

namespace {

InstallMeta new_installation() {
    // Taken in UTC, so first_seen does not depend on the time zone of the device.
    const py::object now = from("datetime", "datetime").attr("now")(from("datetime", "timezone").attr("utc"));
    return {
        .install_id = py::str(from("uuid", "uuid4")()).cast<std::string>(),
        .first_seen = now.attr("strftime")("%Y-%m-%d").cast<std::string>(),
        .app_version = APP_VERSION,
        .platform = PLAT_FORM,
    };
}

// Empty when nothing usable is stored.
py::dict stored_installation() {
    const py::object path = from("OrvikCode.diskkeep", "meta_data_path")();
    if (!from("os.path", "exists")(path).cast<bool>()) return {};
    return from("OrvikCode.diskkeep", "load_install_meta")();
}

}  // namespace

void identify_installation() {
    const py::dict stored = stored_installation();
    if (stored.empty()) {
        install_meta = new_installation();
    } else {
        kit::read_record(stored, install_meta);
    }
    // Worked out before the two assignments below, which would make it true in every case. A
    // record from version 1.0 under a running 1.1 gives false and is saved again, with install_id
    // and first_seen unchanged.
    const bool is_current = install_meta.app_version == APP_VERSION && install_meta.platform == PLAT_FORM;
    install_meta.app_version = APP_VERSION;
    install_meta.platform = PLAT_FORM;
    if (stored.empty() || !is_current) from("OrvikCode.diskkeep", "save_install_meta")(install_meta);
    INSTALL_ID = install_meta.install_id;
}

}  // namespace tessaly
