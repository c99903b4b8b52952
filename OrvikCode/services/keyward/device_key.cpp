// The key of this install, under which local documents are encrypted.
#include "OrvikCode/services/keyward/common.h"

namespace keyward {
namespace {

py::object new_key_text(const py::object&) {
    return kit::from("base64", "urlsafe_b64encode")(kit::from("os", "urandom")(32)).attr("decode")("ascii");
}

py::object android_key(const py::object& self) {
    const Locked locked;
    const py::object storage = global("android_storage");
    const py::object name = self.attr("device_encryption_key_name");
    py::object key = storage.attr("get_secret_android")(name);
    if (!py::bool_(key)) {
        key = self.attr("_generate_device_encryption_key_text")();
        if (!py::bool_(storage.attr("set_secret_android")(name, key)))
            raise(kit::from("builtins", "RuntimeError"), "Failed to save Android device encryption key");
    }
    return key.attr("encode")("ascii");
}

py::object desktop_key(const py::object& self) {
    return attempt(
        [&] {
            py::object key = key_file(self.attr("device_encryption_key_path")).attr("strip")();
            global("Fernet")(key);  // refuses what is no key
            return key;
        },
        [](const py::object& error) -> py::object {
            log_failure(error, "Failed to get/create desktop device encryption key");
            PyErr_SetObject(py::type::handle_of(error).ptr(), error.ptr());
            throw py::error_already_set();
        });
}

py::object get_key(const py::object& self) {
    const std::string where = store();
    if (where == "ios") return py::none();
    return self.attr(("_get_or_create_device_key_" + where).c_str())();
}

py::object reset_key(const py::object& self) {
    const std::string where = store();
    const py::object name = self.attr("device_encryption_key_name");
    if (where == "android") return global("android_storage").attr("delete_secret_android")(name);
    if (where == "ios") return global("ios_kc").attr("delete")(name);
    return attempt(
        [&]() -> py::object {
            kit::from("pathlib", "Path")(self.attr("device_encryption_key_path"))
                .attr("unlink")("missing_ok"_a = true);
            return py::bool_(true);
        },
        [](const py::object& error) -> py::object {
            log_failure(error, "Failed to reset desktop device encryption key");
            return py::bool_(false);
        });
}

}  // namespace

void add_device_key(kit::KivyClass& manager) {
    manager.method("get_device_encryption_key", &get_key)
        .method("reset_device_encryption_key", &reset_key)
        .method("_generate_device_encryption_key_text", &new_key_text)
        .method("_get_or_create_device_key_android", &android_key)
        .method("_get_or_create_device_key_desktop", &desktop_key);
}

}  // namespace keyward
