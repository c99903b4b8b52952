#include "OrvikCode/services/keyward/common.h"
#include "kit/files.h"

namespace keyward {
namespace {

py::object cipher(const py::object& self) { return global("Fernet")(self.attr("_get_or_create_key")()); }

void save(const py::object& self, const py::object& access, const py::object& refresh) {
    const py::object fernet = cipher(self);
    const py::object text = kit::from("json", "dumps")(py::dict("access"_a = access, "refresh"_a = refresh));
    kit::write_file(self.attr("token_file").cast<std::string>(),
                    fernet.attr("encrypt")(text.attr("encode")()).cast<std::string>());
}

py::object load(const py::object& self) {
    const py::object file = self.attr("token_file");
    const py::object nothing = py::make_tuple(py::none(), py::none());
    if (!exists(file)) return nothing;
    return attempt(
        [&]() -> py::object {
            const py::object fernet = cipher(self);
            const py::bytes content(kit::read_file(file.cast<std::string>()));
            const py::object pair = parse_json(fernet.attr("decrypt")(content).attr("decode")());
            return py::make_tuple(pair.attr("get")("access"), pair.attr("get")("refresh"));
        },
        [&](const py::object& error) {
            log("error", "Failed to load desktop tokens: %s", error);
            return nothing;
        });
}

}  // namespace

void add_desktop_tokens(kit::KivyClass& manager) {
    manager
        .method("_get_or_create_key", [](const py::object& self) { return key_file(self.attr("key_path")); })
        .method("_save_desktop", &save, "access"_a, "refresh"_a)
        .method("_load_desktop", &load);
}

}  // namespace keyward
