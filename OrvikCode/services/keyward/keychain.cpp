// The iOS keychain: one text an account, all under the application's service name.
#include "OrvikCode/services/keyward/common.h"

namespace keyward {
namespace {

// A Core Foundation object that is given back at the end of the scope.
class Owned : public py::object {
  public:
    explicit Owned(py::object reference) : py::object(std::move(reference)) {}
    Owned(const Owned&) = delete;
    Owned& operator=(const Owned&) = delete;
    ~Owned() {
        const py::error_scope keep;
        if (ptr()) global("_release_safe")(*this);
    }
    py::object give_away() { return std::move(*this); }
};

void put(const py::object& dictionary, const char* key, const py::object& value) {
    global("_dict_set")(dictionary, global(key), value);
}

py::object data_of(const py::object& text) { return global("_cfdata")(text.attr("encode")()); }

bool is(const py::object& status, const char* name) { return status.equal(global(name)); }

py::object call(const char* function, const py::object& first, const py::object& second) {
    return global("_sec").attr(function)(first, second);
}

void put_value(const py::object& self, const py::object& dictionary, const py::object& value) {
    const Owned data(data_of(value));
    put(dictionary, "kSecValueData", data);
    put(dictionary, "kSecAttrAccessible", self.attr("accessible"));
}

void construct(const py::object& self, const py::object& service, const py::object& accessible,
               const py::object& raise_on_error, const py::object& logger) {
    require(service, PyUnicode_Type, "service");
    self.attr("service") = service;
    self.attr("accessible") =
        py::bool_(accessible) ? accessible : global("kSecAttrAccessibleAfterFirstUnlockThisDeviceOnly");
    self.attr("raise_on_error") = raise_on_error;
    self.attr("logger") = logger;
}

void write_log(const py::object& self, const py::object& level, const py::object& message) {
    require(level, PyUnicode_Type, "level");
    require(message, PyUnicode_Type, "message");
    const py::object logger = self.attr("logger");
    if (logger.is_none()) return;
    const py::object write = py::getattr(logger, level, py::none());
    if (PyCallable_Check(write.ptr())) attempt([&] { write(message); }, [](const py::object&) {});
}

void handle_error(const py::object& self, const py::object& operation, const py::object& status) {
    require(operation, PyUnicode_Type, "operation");
    require(status, PyLong_Type, "status");
    self.attr("_log")(
        "error", py::str("[iOS Keychain] {} failed: {}").format(operation, global("_status_name")(status)));
    if (!py::bool_(self.attr("raise_on_error"))) return;
    const py::object type = global("KeychainError");
    PyErr_SetObject(type.ptr(), type(operation, status).ptr());
    throw py::error_already_set();
}

void report(const py::object& self, const char* action, const py::object& account, const py::object& status) {
    self.attr("_handle_error")(py::str("{}({})").format(action, account), status);
}

py::object base_query(const py::object& self, const py::object& account) {
    require(account, PyUnicode_Type, "account");
    Owned query(global("_dict_create")());
    const Owned service(global("_cfstr")(self.attr("service")));
    const Owned name(global("_cfstr")(account));
    put(query, "kSecClass", global("kSecClassGenericPassword"));
    put(query, "kSecAttrService", service);
    put(query, "kSecAttrAccount", name);
    return query.give_away();
}

py::object attributes_for(const py::object& self, const py::object& value) {
    require(value, PyUnicode_Type, "value");
    Owned attributes(global("_dict_create")());
    put_value(self, attributes, value);
    return attributes.give_away();
}

// Looks the item up; `result` receives what the keychain answers.
py::object copy_matching(const py::object& query, const py::object& result) {
    return call("SecItemCopyMatching", query, kit::from("ctypes", "byref")(result));
}

bool item_exists(const py::object& self, const py::object& account) {
    const Owned query(self.attr("_base_query")(account));
    const py::object result = global("CFTypeRef")();
    const py::object status = copy_matching(query, result);
    const Owned found(result.attr("value"));
    return is(status, "errSecSuccess");
}

py::object get(const py::object& self, const py::object& account) {
    const Owned query(self.attr("_base_query")(account));
    put(query, "kSecReturnData", global("kCFBooleanTrue"));
    put(query, "kSecMatchLimit", global("kSecMatchLimitOne"));
    const py::object result = global("CFTypeRef")();
    const py::object status = copy_matching(query, result);
    if (is(status, "errSecItemNotFound")) return py::none();
    if (!is(status, "errSecSuccess")) {
        report(self, "get", account, status);
        return py::none();
    }
    const Owned data(result.attr("value"));
    if (!py::bool_(data)) return py::none();
    const py::object length = global("_cf").attr("CFDataGetLength")(data);
    const py::object bytes = global("_cf").attr("CFDataGetBytePtr")(data);
    if (!py::bool_(bytes) || length.cast<long>() <= 0) return py::str("");
    return kit::from("ctypes", "string_at")(bytes, length).attr("decode")();
}

bool set(const py::object& self, const py::object& account, const py::object& value) {
    require(account, PyUnicode_Type, "account");
    require(value, PyUnicode_Type, "value");
    const Owned query(self.attr("_base_query")(account));
    const Owned attributes(self.attr("_build_attributes_for_value")(value));
    put_value(self, query, value);
    py::object status = call("SecItemAdd", query, py::none());
    if (is(status, "errSecDuplicateItem")) {
        const Owned existing(self.attr("_base_query")(account));
        status = call("SecItemUpdate", existing, attributes);
    }
    if (is(status, "errSecSuccess")) return true;
    report(self, "set", account, status);
    return false;
}

bool remove(const py::object& self, const py::object& account) {
    const Owned query(self.attr("_base_query")(account));
    const py::object status = global("_sec").attr("SecItemDelete")(query);
    if (is(status, "errSecSuccess") || is(status, "errSecItemNotFound")) return true;
    report(self, "delete", account, status);
    return false;
}

bool clear_all_known(const py::object& self, const py::object& accounts) {
    require(accounts, PyList_Type, "accounts");
    bool all = true;
    for (const py::handle account : accounts) all &= self.attr("delete")(account).cast<bool>();
    return all;
}

void construct_error(const py::object& self, const py::object& operation, const py::object& status) {
    require(operation, PyUnicode_Type, "operation");
    require(status, PyLong_Type, "status");
    self.attr("operation") = operation;
    self.attr("status") = status;
    kit::from("builtins", "Exception")
        .attr("__init__")(self,
                          py::str("{} failed with {}").format(operation, global("_status_name")(status)));
}

// Both calls are made, whatever the first one answers; the first refusal is the result.
py::object both(const py::object& first, const py::object& second) {
    return py::bool_(first) ? second : first;
}

py::object save_pair(const py::object&, const py::object& access, const py::object& refresh) {
    const py::object set_text = global("ios_kc").attr("set");
    const py::object first = set_text("access", access);
    return both(first, set_text("refresh", refresh));
}

py::object load_pair(const py::object&) {
    const py::object get_text = global("ios_kc").attr("get");
    const py::object access = get_text("access");
    return py::make_tuple(access, get_text("refresh"));
}

py::object clear_pair(const py::object&) {
    const py::object delete_item = global("ios_kc").attr("delete");
    const py::object first = delete_item("access");
    return both(first, delete_item("refresh"));
}

}  // namespace

void set_up_keychain(py::module_& m) {
    constexpr auto own_name = "OrvikCode.services.keyward";
    m.attr("KeychainError") = kit::KivyClass("KeychainError", kit::from("builtins", "Exception"), own_name)
                                  .init(&construct_error, "operation"_a, "status"_a)
                                  .make();
    m.attr("IOSKeychain") = kit::KivyClass("IOSKeychain", kit::from("builtins", "object"), own_name)
                                .init(&construct, "service"_a = "Tessaly", "accessible"_a = py::none(),
                                      "raise_on_error"_a = false, "logger"_a = py::none())
                                .method("_log", &write_log, "level"_a, "message"_a)
                                .method("_handle_error", &handle_error, "operation"_a, "status"_a)
                                .method("_base_query", &base_query, "account"_a)
                                .method("_build_attributes_for_value", &attributes_for, "value"_a)
                                .method("exists", &item_exists, "account"_a)
                                .method("get", &get, "account"_a)
                                .method("set", &set, "account"_a, "value"_a)
                                .method("delete", &remove, "account"_a)
                                .method("clear_all_known", &clear_all_known, "accounts"_a)
                                .make();
    m.attr("ios_kc") = m.attr("IOSKeychain")("service"_a = "Tessaly", "logger"_a = m.attr("logger"));
}

void add_ios_tokens(kit::KivyClass& manager) {
    manager.method("_save_ios", &save_pair, "access"_a, "refresh"_a)
        .method("_load_ios", &load_pair)
        .method("_clear_ios", &clear_pair);
}

}  // namespace keyward
