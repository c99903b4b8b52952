/*
 * Chooses the interface language and loads its wording from a JSON file into `texts` and
 * `captions`. The default comes from the phone, then from Python's locale, then from the
 * environment. texts_in records which language was loaded last, so follow_language reads a file
 * only after a change. It is set at the end of load_texts, so a load that failed is not taken for
 * a finished one.
 */
#include "OrvikCode/tessaly/startup/language.h"

#include <cstdlib>

#include "OrvikCode/tessaly/globals.h"
#include "kit/kivy.h"

namespace tessaly {

using namespace pybind11::literals;
using kit::from;

namespace {

std::string texts_in;  // the language of `texts`

bool is_chinese(py::handle code) {
    // The type is tested first because the locale can be None, which has no lower(). "zh_CN" and
    // "ZH-Hant" both count.
    return py::isinstance<py::str>(code) && code.attr("lower")().attr("startswith")("zh").cast<bool>();
}

// What the phone says; nothing on a desktop system.
py::object mobile_language() {
    if (IS_ANDROID) {
        return from("jnius", "autoclass")("java.util.Locale").attr("getDefault")().attr("getLanguage")();
    }
    if (IS_IOS) {
        const py::object defaults =
            from("pyobjus", "autoclass")("NSUserDefaults").attr("standardUserDefaults")();
        const py::object languages = defaults.attr("objectForKey_")("AppleLanguages");
        // Without a list the result is still a str and not None, so detect_default_language
        // decides on it and does not go on to the locale.
        return languages.is_none() ? py::str()
                                   : py::str(languages.attr("objectAtIndex_")(0).attr("UTF8String")());
    }
    return py::none();
}

template <class F>
py::object or_none(F ask) {
    // A Python error, such as a module that cannot be imported, counts as no answer, and the next
    // source is asked.
    try {
        return ask();
    } catch (const py::error_already_set&) {
        return py::none();
    }
}

}  // namespace

std::string detect_default_language() {
    const py::object mobile = or_none(mobile_language);
    if (!mobile.is_none()) return is_chinese(mobile) ? "CHN" : "ENG";

    const py::object locale =
        or_none([]() -> py::object { return from("locale", "getlocale")()[py::int_(0)]; });
    if (is_chinese(locale)) return "CHN";
    // Either variable is enough: with LC_ALL at "en_US" and LANG at "zh_CN" the result is "CHN".
    for (const char* name : {"LC_ALL", "LANG"}) {
        const char* value = std::getenv(name);
        if (value && is_chinese(py::str(value))) return "CHN";
    }
    return "ENG";
}

namespace {

void load_texts(bool with_captions) {
    const py::object file = from("builtins", "open")(
        language == "CHN" ? language_file_chn : language_file_eng, "encoding"_a = "utf-8");
    const py::dict gui_elements = from("json", "loads")(file.attr("read")());
    file.attr("close")();

    const auto take = [&gui_elements](const char* name, auto& text) {
        // A key missing from the file raises, so a new field needs an entry in both language
        // files.
        text = gui_elements[name].cast<std::remove_reference_t<decltype(text)>>();
    };
    Texts::fields(texts, take);
    if (with_captions) Captions::fields(captions, take);
    texts_in = language;
}

}  // namespace

void set_gui_language(const std::string& to_language, bool is_initialization) {
    // Must come first, since load_texts picks the file by `language`. Unless this is the
    // initialization, the captions keep the wording they were loaded with.
    set_language(to_language);
    load_texts(is_initialization);
    upload_language();
}

void follow_language() {
    if (texts_in != language) load_texts(true);
}

void upload_language() {
    // is_connected asks the server over the network, so the cheap test for a login stands before
    // it.
    if (IS_LOGGED_IN && is_connected())
        api_client.attr("update_profile_settings")("language"_a = preferred_language);
}

}  // namespace tessaly
