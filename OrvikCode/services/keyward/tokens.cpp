#include "OrvikCode/services/keyward/common.h"
#include "kit/files.h"

namespace keyward {
namespace {

py::object or_empty(const py::object& token) { return py::bool_(token) ? token : py::str(""); }

py::object method_of_store(const py::object& self, const char* action) {
    return self.attr((std::string(action) + store()).c_str());
}

void construct(const py::object& self, const py::object& api_base_url) {
    const py::object expanded = kit::from("os.path", "expanduser");
    self.attr("api_base_url") = api_base_url;
    self.attr("access_token") = py::none();
    self.attr("refresh_token") = py::none();
    self.attr("key_path") = expanded("~/.secure_tokens.key");
    self.attr("token_file") = expanded("~/.secure_tokens.dat");
    self.attr("device_encryption_key_name") = "device_encryption_key";
    self.attr("device_encryption_key_path") = expanded("~/.tessaly_device_encryption.key");
    // Asked before a renewal that is due, if it is set: one that fails for want of a network ends the
    // sign-in.
    self.attr("is_server_reached") = py::none();
    self.attr("local_json_key_name_iso") = "local_player_data_json";
    self.attr("load_tokens")();
}

void save_tokens(const py::object& self, const py::object& access, const py::object& refresh) {
    const Locked locked;
    self.attr("access_token") = or_empty(access);
    self.attr("refresh_token") = or_empty(refresh);
    method_of_store(self, "_save_")(self.attr("access_token"), self.attr("refresh_token"));
}

void load_tokens(const py::object& self) {
    const Locked locked;
    const py::tuple pair = method_of_store(self, "_load_")();
    self.attr("access_token") = pair[0];
    self.attr("refresh_token") = pair[1];
}

void clear_tokens(const py::object& self) {
    const Locked locked;
    self.attr("access_token") = "";
    self.attr("refresh_token") = "";
    if (store() == "desktop")
        kit::from("pathlib", "Path")(self.attr("token_file")).attr("unlink")("missing_ok"_a = true);
    else method_of_store(self, "_clear_")();
}

}  // namespace

std::string store() {
    const auto platform = global("platform").cast<std::string>();
    return platform == "android" || platform == "ios" ? platform : "desktop";
}

void add_tokens(kit::KivyClass& manager) {
    manager.init(&construct, "api_base_url"_a)
        .method("save_tokens", &save_tokens, "access"_a, "refresh"_a)
        .method("load_tokens", &load_tokens)
        .method("clear_tokens", &clear_tokens)
        .method("get_refresh_token", [](const py::object& self) { return self.attr("refresh_token"); });
}

Locked::Locked() { global("_lock").attr("acquire")(); }
Locked::~Locked() {
    const py::error_scope keep;
    global("_lock").attr("release")();
}

void raise(const py::object& type, const std::string& text) {
    PyErr_SetString(type.ptr(), text.c_str());
    throw py::error_already_set();
}

py::object error_object(py::error_already_set& error) {
    py::object value = error.value();
    if (error.trace()) value.attr("__traceback__") = error.trace();
    return value;
}

bool exists(const py::object& path) { return kit::from("os.path", "exists")(path).cast<bool>(); }

py::object compact_json(const py::object& value, const py::object& fallback) {
    return kit::from("json", "dumps")(value, "separators"_a = py::make_tuple(",", ":"),
                                      "default"_a = fallback);
}

py::object parse_json(const py::object& text) { return kit::from("json", "loads")(text); }

py::bytes key_file(const py::object& path) {
    const auto name = path.cast<std::string>();
    // Another thread or process may be first; its key is then the one that counts.
    if (!exists(path)) kit::create_file(name, global("Fernet").attr("generate_key")().cast<std::string>());
    return kit::read_file(name);
}

}  // namespace keyward
