// Files encrypted with AES-GCM under a key that never leaves the Android Keystore.
#include "OrvikCode/services/keyward/common.h"
#include "kit/files.h"

namespace keyward {
namespace {

constexpr auto provider = "AndroidKeyStore";
constexpr auto transformation = "AES/GCM/NoPadding";
constexpr int tag_bits = 128;

constexpr const char* java_classes[][2] = {
    {"KeyStore", "java.security.KeyStore"},
    {"KeyGenerator", "javax.crypto.KeyGenerator"},
    {"Cipher", "javax.crypto.Cipher"},
    {"GCMParameterSpec", "javax.crypto.spec.GCMParameterSpec"},
    {"KeyProperties", "android.security.keystore.KeyProperties"},
    {"KeyGenParameterSpecBuilder", "android.security.keystore.KeyGenParameterSpec$Builder"},
};

void find_java_classes(const py::object& self) {
    const py::object autoclass = py::module_::import("jnius").attr("autoclass");
    for (const auto& [name, java_name] : java_classes) py::setattr(self, name, autoclass(java_name));
}

py::object path_in_private_folder(const py::object& file) {
    return kit::from("os.path", "join")(global("ensure_dir")(), file);
}

// The key

py::object get_keystore(const py::object& self) {
    py::object keystore = self.attr("KeyStore").attr("getInstance")(provider);
    keystore.attr("load")(py::none());
    return keystore;
}

void ensure_key_exists(const py::object& self) {
    const Locked locked;
    const py::object alias = self.attr("KEY_ALIAS");
    if (py::bool_(self.attr("_get_keystore")().attr("containsAlias")(alias))) return;

    const py::object properties = self.attr("KeyProperties");
    const py::object generator =
        self.attr("KeyGenerator").attr("getInstance")(properties.attr("KEY_ALGORITHM_AES"), provider);
    const py::object purposes =
        py::object(properties.attr("PURPOSE_ENCRYPT")) | py::object(properties.attr("PURPOSE_DECRYPT"));
    const py::object builder = self.attr("KeyGenParameterSpecBuilder")(alias, purposes);
    builder.attr("setBlockModes")(properties.attr("BLOCK_MODE_GCM"));
    builder.attr("setEncryptionPaddings")(properties.attr("ENCRYPTION_PADDING_NONE"));
    builder.attr("setRandomizedEncryptionRequired")(true);
    generator.attr("init")(builder.attr("build")());
    generator.attr("generateKey")();
    log("info", "Created Android Keystore AES key: %s", alias);
}

py::object get_secret_key(const py::object& self) {
    self.attr("_ensure_key_exists")();
    const py::object alias = self.attr("KEY_ALIAS");
    py::object key = self.attr("_get_keystore")().attr("getKey")(alias, py::none());
    if (key.is_none())
        raise(kit::from("builtins", "RuntimeError"),
              "Android Keystore key not found: " + alias.cast<std::string>());
    return key;
}

// The file format: an object with the cipher's "iv" and "ciphertext" in Base64

// A Java byte array may arrive as a list of signed numbers.
py::bytes plain_bytes(const py::object& array) {
    if (py::isinstance<py::bytes>(array)) return array;
    std::string bytes;
    for (const py::handle byte : array) bytes.push_back(static_cast<char>(byte.cast<int>()));
    return bytes;
}

void write_blob(const py::object& self, const py::object& value, const py::object& path) {
    const py::object plaintext = compact_json(value).attr("encode")();
    const py::object key = self.attr("_get_secret_key")();
    const py::object cipher = self.attr("Cipher").attr("getInstance")(transformation);
    cipher.attr("init")(self.attr("Cipher").attr("ENCRYPT_MODE"), key);
    const py::bytes ciphertext = plain_bytes(cipher.attr("doFinal")(plaintext));
    const py::bytes iv = plain_bytes(cipher.attr("getIV")());

    const auto base64 = [](const py::bytes& bytes) {
        return kit::from("base64", "b64encode")(bytes).attr("decode")("ascii");
    };
    const py::object blob =
        kit::from("json", "dumps")(py::dict("iv"_a = base64(iv), "ciphertext"_a = base64(ciphertext)));
    const py::object folder = kit::from("os.path", "dirname")(path);
    if (py::bool_(folder)) kit::from("os", "makedirs")(folder, "exist_ok"_a = true);
    kit::write_file(path.cast<std::string>(), blob.cast<std::string>());
}

// None when the file lacks a member; `incomplete` then tells so in the log.
template <class Incomplete>
py::object read_blob(const py::object& self, const py::object& path, Incomplete incomplete) {
    const py::object text = py::bytes(kit::read_file(path.cast<std::string>())).attr("decode")();
    const py::object blob = parse_json(text);
    const py::object iv = blob.attr("get")("iv");
    const py::object ciphertext = blob.attr("get")("ciphertext");
    if (!py::bool_(iv) || !py::bool_(ciphertext)) {
        incomplete();
        return py::none();
    }
    const py::object decode = kit::from("base64", "b64decode");
    const py::object iv_bytes = decode(iv);
    const py::object encrypted = decode(ciphertext);
    const py::object key = self.attr("_get_secret_key")();
    const py::object cipher = self.attr("Cipher").attr("getInstance")(transformation);
    cipher.attr("init")(self.attr("Cipher").attr("DECRYPT_MODE"), key,
                        self.attr("GCMParameterSpec")(tag_bits, iv_bytes));
    return parse_json(plain_bytes(cipher.attr("doFinal")(encrypted)).attr("decode")());
}

// Documents

bool encrypt_json_to_file(const py::object& self, const py::object& obj, const py::object& path) {
    require(obj, PyDict_Type, "obj");
    require(path, PyUnicode_Type, "file_path");
    return attempt(
        [&] {
            write_blob(self, obj, path);
            return true;
        },
        [&](const py::object& error) {
            log_failure(error, "encrypt_json_to_file failed: %s", path);
            return false;
        });
}

py::object decrypt_json_from_file(const py::object& self, const py::object& path) {
    require(path, PyUnicode_Type, "file_path");
    return attempt(
        [&]() -> py::object {
            if (!exists(path)) return py::none();
            py::object value = read_blob(
                self, path, [&] { log("warning", "Encrypted file missing iv/ciphertext: %s", path); });
            return py::isinstance<py::dict>(value) ? value : py::none();
        },
        [&](const py::object& error) -> py::object {
            log_failure(error, "decrypt_json_from_file failed: %s", path);
            return py::none();
        });
}

// Named secrets, all in one file

py::dict read_secrets(const py::object& self) {
    const py::object secrets = self.attr("decrypt_json_from_file")(self.attr("secrets_file"));
    return py::bool_(secrets) ? py::dict(secrets) : py::dict();
}

py::object get_secret(const py::object& self, const py::object& name) {
    require(name, PyUnicode_Type, "name");
    py::object value = read_secrets(self).attr("get")(name);
    return py::isinstance<py::str>(value) ? value : py::none();
}

py::object set_secret(const py::object& self, const py::object& name, const py::object& value) {
    require(name, PyUnicode_Type, "name");
    require(value, PyUnicode_Type, "value");
    const Locked locked;
    py::dict secrets = read_secrets(self);
    secrets[name] = value;
    return self.attr("encrypt_json_to_file")(secrets, self.attr("secrets_file"));
}

py::object delete_secret(const py::object& self, const py::object& name) {
    require(name, PyUnicode_Type, "name");
    const Locked locked;
    py::dict secrets = read_secrets(self);
    if (!secrets.contains(name)) return py::bool_(true);
    secrets.attr("pop")(name);
    return self.attr("encrypt_json_to_file")(secrets, self.attr("secrets_file"));
}

// The token file

bool save_token(const py::object& self, const py::object& access, const py::object& refresh) {
    require(access, PyUnicode_Type, "access");
    return attempt(
        [&] {
            const py::object path = self.attr("token_file");
            write_blob(self, py::dict("access"_a = access, "refresh"_a = refresh), path);
            log("info", "Saved encrypted token file: %s", path);
            return true;
        },
        [](const py::object& error) {
            log_failure(error, "save_token_android failed");
            return false;
        });
}

py::object load_token(const py::object& self) {
    return attempt(
        [&]() -> py::object {
            const py::object path = self.attr("token_file");
            if (!exists(path)) {
                log("info", "Token file not found: %s", path);
                return py::none();
            }
            bool complete = true;
            py::object tokens = read_blob(self, path, [&] {
                complete = false;
                log("warning", "Token file missing iv/ciphertext");
            });
            if (!complete) return py::none();
            if (!py::isinstance<py::dict>(tokens)) {
                log("warning", "Decrypted token payload is not a dict");
                return py::none();
            }
            log("info", "Loaded and decrypted token file successfully");
            return tokens;
        },
        [](const py::object& error) -> py::object {
            log_failure(error, "load_token_android failed");
            return py::none();
        });
}

bool clear_token(const py::object& self) {
    return attempt(
        [&] {
            const py::object path = self.attr("token_file");
            if (exists(path)) {
                kit::from("os", "remove")(path);
                log("info", "Deleted token file: %s", path);
            }
            return true;
        },
        [](const py::object& error) {
            log_failure(error, "clear_token_android failed");
            return false;
        });
}

bool delete_key(const py::object& self) {
    return attempt(
        [&] {
            const py::object keystore = self.attr("_get_keystore")();
            const py::object alias = self.attr("KEY_ALIAS");
            if (py::bool_(keystore.attr("containsAlias")(alias))) {
                keystore.attr("deleteEntry")(alias);
                log("info", "Deleted Android Keystore key: %s", alias);
            }
            return true;
        },
        [](const py::object& error) {
            log_failure(error, "delete_keystore_key_android failed");
            return false;
        });
}

py::object load_pair(const py::object&) {
    const py::object tokens = global("android_storage").attr("load_token_android")();
    if (py::bool_(tokens) && py::bool_(tokens.attr("get")("access")))
        return py::make_tuple(tokens.attr("get")("access"), tokens.attr("get")("refresh"));
    log("info", "No saved token found in Android storage.");
    return py::make_tuple(py::none(), py::none());
}

py::object token_file(const py::object& self) { return path_in_private_folder(self.attr("FILE_NAME")); }
py::object secrets_file(const py::object&) {
    return path_in_private_folder(py::str("device_secrets_secure.json"));
}

template <class Get>
py::object read_only(Get get) {
    return kit::from("builtins", "property")(py::cpp_function(get));
}

}  // namespace

void set_up_android(py::module_& m) {
    m.attr("ensure_dir") = py::module_::import("OrvikCode.diskkeep").attr("ensure_dir");
    m.attr("AndroidTokenStorage") =
        kit::KivyClass("AndroidTokenStorage", kit::from("builtins", "object"), "OrvikCode.services.keyward")
            .property("KEY_ALIAS", py::str("mejvv_vewvr_zob_etj"))
            .property("FILE_NAME", py::str("auth_secure.json"))
            .property("token_file", read_only(&token_file))
            .property("secrets_file", read_only(&secrets_file))
            .init([](const py::object& self) { self.attr("_init_android_classes")(); })
            .method("_init_android_classes", &find_java_classes)
            .method("_get_keystore", &get_keystore)
            .method("_ensure_key_exists", &ensure_key_exists)
            .method("_get_secret_key", &get_secret_key)
            .method("encrypt_json_to_file", &encrypt_json_to_file, "obj"_a, "file_path"_a)
            .method("decrypt_json_from_file", &decrypt_json_from_file, "file_path"_a)
            .method("get_secret_android", &get_secret, "name"_a)
            .method("set_secret_android", &set_secret, "name"_a, "value"_a)
            .method("delete_secret_android", &delete_secret, "name"_a)
            .method("save_token_android", &save_token, "access"_a, "refresh"_a = py::none())
            .method("load_token_android", &load_token)
            .method("clear_token_android", &clear_token)
            .method("delete_keystore_key_android", &delete_key)
            .make();
    m.attr("android_storage") = m.attr("AndroidTokenStorage")();
}

void add_android_tokens(kit::KivyClass& manager) {
    manager
        .method(
            "_save_android",
            [](const py::object&, const py::object& access, const py::object& refresh) {
                global("android_storage").attr("save_token_android")(access, refresh);
            },
            "access"_a, "refresh"_a)
        .method("_load_android", &load_pair)
        .method("_clear_android",
                [](const py::object&) { global("android_storage").attr("clear_token_android")(); });
}

}  // namespace keyward
