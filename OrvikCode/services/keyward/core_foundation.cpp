// The few functions and constants of Apple's CoreFoundation and Security frameworks that the keychain needs.
#include <initializer_list>

#include "OrvikCode/services/keyward/common.h"

namespace keyward {
namespace {

constexpr auto core_foundation = "/System/Library/Frameworks/CoreFoundation.framework/CoreFoundation";
constexpr auto security = "/System/Library/Frameworks/Security.framework/Security";
constexpr unsigned utf8 = 0x08000100;

struct Status {
    const char* name;
    int code;
};
constexpr Status statuses[] = {
    {"errSecSuccess", 0}, {"errSecDuplicateItem", -25299}, {"errSecItemNotFound", -25300}};

constexpr const char* security_constants[] = {
    "kSecClass",        "kSecClassGenericPassword", "kSecAttrService",
    "kSecAttrAccount",  "kSecAttrAccessible",       "kSecAttrAccessibleAfterFirstUnlockThisDeviceOnly",
    "kSecValueData",    "kSecReturnData",           "kSecMatchLimit",
    "kSecMatchLimitOne"};

py::object ctypes(const char* name) { return py::module_::import("ctypes").attr(name); }

void declare(const char* library, const char* name, std::initializer_list<py::object> arguments,
             const py::object& result) {
    py::list types;
    for (const py::object& type : arguments) types.append(type);
    const py::object function = global(library).attr(name);
    function.attr("argtypes") = types;
    function.attr("restype") = result;
}

void declare_functions() {
    const py::object ref = global("CFTypeRef"), index = global("CFIndex"), status = global("OSStatus");
    const py::object pointer = ctypes("c_void_p"), ref_pointer = ctypes("POINTER")(ref);
    declare("_cf", "CFStringCreateWithCString", {ref, ctypes("c_char_p"), ctypes("c_uint32")}, ref);
    declare("_cf", "CFDataCreate", {ref, pointer, index}, ref);
    declare("_cf", "CFDataGetLength", {ref}, index);
    declare("_cf", "CFDataGetBytePtr", {ref}, pointer);
    declare("_cf", "CFDictionaryCreateMutable", {ref, index, pointer, pointer}, ref);
    declare("_cf", "CFDictionarySetValue", {ref, ref, ref}, py::none());
    declare("_cf", "CFRelease", {ref}, py::none());
    declare("_sec", "SecItemCopyMatching", {ref, ref_pointer}, status);
    declare("_sec", "SecItemAdd", {ref, ref_pointer}, status);
    declare("_sec", "SecItemUpdate", {ref, ref}, status);
    declare("_sec", "SecItemDelete", {ref}, status);
}

// The reference that the library's variable holds.
py::object constant(const char* library, const py::object& name) {
    require(name, PyUnicode_Type, "name");
    const py::object type = global("CFTypeRef");
    return type(type.attr("in_dll")(global(library), name).attr("value"));
}

py::object new_string(const py::object& text) {
    require(text, PyUnicode_Type, "text");
    return global("_cf").attr("CFStringCreateWithCString")(py::none(), text.attr("encode")(), utf8);
}

py::object new_data(const py::object& data) {
    require(data, PyBytes_Type, "data");
    const py::object size = py::int_(py::len(data));
    const py::object buffer = ctypes("create_string_buffer")(data, size);
    return global("_cf").attr("CFDataCreate")(py::none(), buffer, size);
}

py::object new_dictionary() {
    return global("_cf").attr("CFDictionaryCreateMutable")(
        py::none(), 0, global("kCFTypeDictionaryKeyCallBacks"), global("kCFTypeDictionaryValueCallBacks"));
}

void set_value(const py::object& dictionary, const py::object& key, const py::object& value) {
    // A query that silently lacked its account would reach every item of the service.
    if (!py::bool_(dictionary) || !py::bool_(key) || !py::bool_(value))
        raise(kit::from("builtins", "ValueError"), "A Core Foundation object could not be made");
    global("_cf").attr("CFDictionarySetValue")(dictionary, key, value);
}

void release(const py::object& object) {
    if (!py::bool_(object)) return;
    attempt([&] { global("_cf").attr("CFRelease")(object); }, [](const py::object&) {});
}

std::string status_name(const py::object& status) {
    require(status, PyLong_Type, "status");
    for (const Status& known : statuses)
        if (status.equal(py::int_(known.code))) return known.name;
    return "OSStatus(" + py::str(status).cast<std::string>() + ")";
}

}  // namespace

void set_up_core_foundation(py::module_& m) {
    m.attr("_cf") = ctypes("CDLL")(core_foundation);
    m.attr("_sec") = ctypes("CDLL")(security);
    for (const char* type : {"CFTypeRef", "CFStringRef", "CFDataRef", "CFDictionaryRef",
                             "CFMutableDictionaryRef", "CFAllocatorRef"})
        m.attr(type) = ctypes("c_void_p");
    m.attr("CFIndex") = ctypes("c_long");
    m.attr("OSStatus") = ctypes("c_int32");
    declare_functions();
    m.attr("kCFStringEncodingUTF8") = utf8;

    m.def(
        "_sec_const", [](const py::object& name) { return constant("_sec", name); }, "name"_a);
    m.def(
        "_cf_const", [](const py::object& name) { return constant("_cf", name); }, "name"_a);
    for (const char* name : security_constants) m.attr(name) = constant("_sec", py::str(name));
    m.attr("kCFBooleanTrue") = constant("_cf", py::str("kCFBooleanTrue"));

    for (const std::string name : {"kCFTypeDictionaryKeyCallBacks", "kCFTypeDictionaryValueCallBacks"}) {
        const py::object view = ctypes("c_byte").attr("in_dll")(m.attr("_cf"), name);
        m.attr(("_" + name).c_str()) = view;
        m.attr(name.c_str()) = ctypes("byref")(view);
    }
    for (const Status& status : statuses) m.attr(status.name) = status.code;

    m.def("_cfstr", &new_string, "text"_a);
    m.def("_cfdata", &new_data, "data"_a);
    m.def("_dict_create", &new_dictionary);
    m.def("_dict_set", &set_value, "d"_a, "k"_a, "v"_a);
    m.def("_release_safe", &release, "obj"_a);
    m.def("_status_name", &status_name, "status"_a);
}

}  // namespace keyward
