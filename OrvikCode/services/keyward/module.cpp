#include "OrvikCode/services/keyward/keyward.h"

namespace {

namespace py = pybind11;

// Reading tokens takes libraries that are slow to load, and without stored tokens nobody needs them: the
// names `jwt` and `Fernet` are filled in when they are first asked for.
py::object load_on_demand(const std::string& name) {
    py::object value;
    if (name == "jwt") {
        value = py::module_::import("jwt");
    } else if (name == "Fernet" && keyward::store() == "desktop") {
        value = py::module_::import("cryptography.fernet").attr("Fernet");
    } else {
        throw py::attribute_error("module 'keyward' has no attribute '" + name + "'");
    }
    py::module_::import("OrvikCode.services.keyward").attr(name.c_str()) = value;
    return value;
}

}  // namespace

PYBIND11_MODULE(keyward, m) {
    using namespace keyward;
    kit::remember_module(m);
    m.doc() = "Keeps the user's tokens and local documents in the platform's protected storage.";

    m.def("__getattr__", &load_on_demand);
    m.attr("platform") = py::str(py::module_::import("kivy.utils").attr("platform"));
    m.attr("logger") = kit::from("logging", "getLogger")("tessaly");
    m.attr("_lock") = kit::from("threading", "RLock")();

    m.attr("ios_kc") = py::none();
    m.attr("android_storage") = py::none();
    if (store() == "android") {
        set_up_android(m);
    } else if (store() == "ios") {
        set_up_core_foundation(m);
        set_up_keychain(m);
    }

    kit::KivyClass manager("Keyward", kit::from("builtins", "object"), "OrvikCode.services.keyward");
    add_tokens(manager);
    add_refresh(manager);
    add_desktop_tokens(manager);
    add_android_tokens(manager);
    add_ios_tokens(manager);
    add_device_key(manager);
    add_local_json(manager);
    m.attr("Keyward") = manager.make();
}
