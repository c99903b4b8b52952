// Documents of the application, such as the player's records, kept encrypted on this device.
#include "OrvikCode/services/keyward/common.h"
#include "kit/files.h"

namespace keyward {
namespace {

// What JSON can't represent is kept as its text.
py::object to_text(const py::object& data) { return compact_json(data, kit::from("builtins", "str")); }

py::object encrypt(const py::object& self, const py::object& data) {
    require(data, PyDict_Type, "data");
    if (store() != "desktop") return py::none();
    const py::object text = to_text(data).attr("encode")();
    return global("Fernet")(self.attr("get_device_encryption_key")()).attr("encrypt")(text);
}

py::object decrypt(const py::object& self, const py::object& encrypted) {
    require(encrypted, PyBytes_Type, "encrypted");
    if (store() != "desktop") return py::none();
    const py::object fernet = global("Fernet")(self.attr("get_device_encryption_key")());
    py::object data = parse_json(fernet.attr("decrypt")(encrypted).attr("decode")());
    if (!data.is_none()) require(data, PyDict_Type, "the document");
    return data;
}

py::object save(const py::object& self, const py::object& data, const py::object& path) {
    require(data, PyDict_Type, "data");
    const std::string where = store();
    if (where == "android")
        return global("android_storage").attr("encrypt_json_to_file")(data, kit::from("os", "fspath")(path));

    const py::object file = kit::from("pathlib", "Path")(path);
    const auto name = py::str(file).cast<std::string>();
    kit::check_seen(name);
    file.attr("parent").attr("mkdir")("parents"_a = true, "exist_ok"_a = true);
    py::object stored = py::bool_(true);
    std::string content = "\x01";  // on iOS the file only marks that there is a document
    if (where == "ios")
        stored = global("ios_kc").attr("set")(self.attr("local_json_key_name_iso"), to_text(data));
    else content = self.attr("encrypt_local_json_desktop")(data).cast<std::string>();
    kit::write_file(name, content);
    return stored;
}

py::object load(const py::object& self, const py::object& path, const py::object& fallback) {
    const std::string where = store();
    if (where == "android")
        return global("android_storage").attr("decrypt_json_from_file")(kit::from("os", "fspath")(path));

    const auto instead = [&]() -> py::object { return fallback.is_none() ? py::dict() : fallback; };
    const py::object file = kit::from("pathlib", "Path")(path);
    if (!file.attr("exists")().cast<bool>()) return instead();
    return attempt(
        [&]() -> py::object {
            const py::bytes content(kit::read_before_saving(py::str(file).cast<std::string>()));
            if (where == "desktop") return self.attr("decrypt_local_json_desktop")(content);
            const py::object text = global("ios_kc").attr("get")(self.attr("local_json_key_name_iso"));
            return py::bool_(text) && py::len(content) ? parse_json(text) : instead();
        },
        [&](const py::object& error) {
            log_failure(error, "load_encrypted_local_json failed: %s", file);
            return instead();
        });
}

}  // namespace

void add_local_json(kit::KivyClass& manager) {
    manager.method("encrypt_local_json_desktop", &encrypt, "data"_a)
        .method("decrypt_local_json_desktop", &decrypt, "encrypted"_a)
        .method("save_encrypted_local_json", &save, "data"_a, "path"_a)
        .method("load_encrypted_local_json", &load, "path"_a, "default"_a = py::none());
}

}  // namespace keyward
