/*
 * Hands a letter to the mail program of the device. send_email() chooses the way by PLAT_FORM:
 * Android gets an intent, while iOS and the desktop get a mailto address put together by
 * mail_address(). These two differ in quoting: iOS uses the standard library's quote, the desktop
 * quote_relaxed(). A result of true means that the request was handed on, not that a letter was
 * sent.
 */
#include "OrvikCode/buddyview/mail.h"

#include "kit/kivy.h"
#include "kit/log.h"
#include "kit/module_names.h"

namespace buddy {

using namespace pybind11::literals;
using kit::from;

namespace {

// Added to the characters that quote() leaves unescaped. Not among them are &, =, ? and %, which
// inside a subject or body would be read as part of the address's own structure.
constexpr const char* left_alone = " \n!@#$^*()_-+{}[]|:;',./\"<>";

// What stands between the programs of a phone and this one.
struct Android {
    // These imports throw where the Android modules are not installed, so the struct is made
    // inside a try block.
    py::object find = py::module_::import("jnius").attr("autoclass");
    py::object cast = py::module_::import("jnius").attr("cast");
    py::object run_on_ui_thread = py::module_::import("android.runnable").attr("run_on_ui_thread");
};

void android_send(const Android& android, const std::string& to_email, const std::string& subject,
                  const std::string& body) {
    const py::object Intent = android.find("android.content.Intent");
    const py::object Uri = android.find("android.net.Uri");
    const py::object PythonActivity = android.find("org.kivy.android.PythonActivity");
    const py::object String = android.find("java.lang.String");
    const py::object activity = android.cast("android.app.Activity", PythonActivity.attr("mActivity"));
    const py::object programs = activity.attr("getPackageManager")();

    const auto add_content = [&](const py::object& intent) {
        // putExtra has many overloads; a java.lang.String object settles which one is meant.
        intent.attr("putExtra")(Intent.attr("EXTRA_SUBJECT"), String(subject));
        intent.attr("putExtra")(Intent.attr("EXTRA_TEXT"), String(body));
    };
    // The first attempt names the recipient in a mailto address. If no program answers to that, a
    // general send intent of the mail message type follows, with the recipient as an extra.
    py::object intent = Intent(Intent.attr("ACTION_SENDTO"));
    intent.attr("setData")(Uri.attr("parse")("mailto:" + to_email));
    add_content(intent);
    if (intent.attr("resolveActivity")(programs).is_none()) {
        intent = Intent(Intent.attr("ACTION_SEND"));
        intent.attr("setType")("message/rfc822");
        py::list addresses;
        addresses.append(String(to_email));
        intent.attr("putExtra")(Intent.attr("EXTRA_EMAIL"), addresses);
        add_content(intent);
    }
    // Covers both attempts: intent is still the first one if that found a program, otherwise the
    // second.
    if (intent.attr("resolveActivity")(programs).is_none()) {
        kit::log_info("No email app found on Android device");
        return;
    }
    activity.attr("startActivity")(Intent.attr("createChooser")(intent, String("Send email with")));
}

bool send_on_android(const std::string& to_email, const std::string& subject, const std::string& body) {
    try {
        const Android android;
        // All is captured by value, since the call may run on the other thread after this function
        // has returned.
        const py::cpp_function send([=] { android_send(android, to_email, subject, body); },
                                    py::name("android_send"));
        android.run_on_ui_thread(send)();
        // Tells that the call was handed over. If android_send() finds no mail program, that shows
        // in the log alone.
        return true;
    } catch (const py::error_already_set& error) {
        kit::log_info("Android send failed: " + py::str(error.value()).cast<std::string>());
        return false;
    }
}

bool send_on_ios(const std::string& to_email, const std::string& subject, const std::string& body) {
    try {
        const py::object bridge = py::module_::import("pyobjus");
        const py::object find = bridge.attr("autoclass");
        // The bridge has it under one of these names.
        const py::object NSString = bridge.attr(py::hasattr(bridge, "NSString") ? "NSString" : "objc_str");
        const py::object NSURL = find("NSURL");
        const py::object UIApplication = find("UIApplication");
        const py::object NSDictionary = find("NSDictionary");

        // NSURL may refuse an address with raw blanks or quotation marks, so the strict quote is
        // used here.
        const std::string address = mail_address(to_email, subject, body, from("urllib.parse", "quote"));
        const py::object url = NSURL.attr("URLWithString_")(NSString(address));
        if (url.is_none()) return false;  // the e-mail address cannot stand in one
        const py::object application = UIApplication.attr("sharedApplication")();
        const py::object options = NSDictionary.attr("dictionary")();
        // pyobjus writes each colon of the Objective-C selector as an underscore. No completion
        // handler is given, so whether the address was opened is not reported back.
        application.attr("openURL_options_completionHandler_")(url, options, py::none());
        return true;
    } catch (const py::error_already_set& error) {
        from("traceback", "print_exception")(error.type(), error.value(), error.trace());
        return false;
    }
}

}  // namespace

// The parameters are the four that urlencode() passes to its quote_via function, in that order.
py::object quote_relaxed(const py::object& string, const std::string& safe, const py::object& encoding,
                         const py::object& errors) {
    return from("urllib.parse", "quote")(string, safe + left_alone, encoding, errors);
}

std::string mail_address(const std::string& to_email, const std::string& subject, const std::string& body,
                         const py::object& quote_via) {
    const py::tuple fields = py::make_tuple(py::make_tuple("subject", subject), py::make_tuple("body", body));
    // With quote_relaxed() the subject "Hi you" and the body "A#1" first give subject=Hi
    // you&body=A#1, which the replacements below turn into subject=Hi%20you&body=A%231. After the
    // strict quote they find nothing left to replace.
    py::object query = from("urllib.parse", "urlencode")(fields, "quote_via"_a = quote_via);
    // Programs end the address at a blank and its content at a "#", and drop line feeds.
    for (const auto& [character, code] : {std::pair{" ", "%20"}, {"#", "%23"}, {"\n", "%0A"}})
        query = query.attr("replace")(character, code);
    // The recipient goes in as it is, without quoting.
    return "mailto:" + to_email + "?" + query.cast<std::string>();
}

bool open_mail_client(const std::string& to_email, const std::string& subject, const std::string& body) {
    // Stands outside the try block: an error in building the address goes on to the caller, while
    // one from opening it counts as false.
    const std::string address = mail_address(to_email, subject, body, kit::global("quote_relaxed"));
    try {
        return py::bool_(py::module_::import("webbrowser").attr("open")(address));
    } catch (const py::error_already_set&) {
        return false;
    }
}

bool send_email(const std::string& to_email, const std::string& subject, const std::string& body) {
    kit::log_info("send_email() to " + to_email + " ");
    // Read at each call. Any name other than the two below leads to the desktop way at the end.
    const auto platform = kit::global("PLAT_FORM").cast<std::string>();
    if (platform == "android") {
        kit::log_info("Detected Android platform for sending email");
        return send_on_android(to_email, subject, body);
    }
    if (platform == "ios") {
        kit::log_info("Detected iOS platform for sending email");
        return send_on_ios(to_email, subject, body);
    }
    kit::log_info("Detected Desktop platform for sending email");
    return open_mail_client(to_email, subject, body);
}

}  // namespace buddy
