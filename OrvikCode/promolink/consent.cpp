// Consent comes first, then the ad network, then the word that ads may be requested.
#include "OrvikCode/promolink/promolink.h"
#include "kit/log.h"
#include "kit/type_check.h"

namespace promolink {
namespace {

constexpr double poll_interval = 0.25;  // seconds

bool on_phone() { return on_android() || on_ios(); }
// Call this only after on_phone() has said yes: anywhere but on Android it picks the iOS class,
// which is set on iOS alone.
py::object consent_helper() { return global(on_android() ? "AndroidUMP" : "IOSUMP"); }
bool asked(const char* question) { return py::bool_(consent_helper().attr(question)()); }

// From now on the bridge behaves as on platforms without ads.
void give_up() { global("__dict__")["_native_works"] = false; }

// Kivy's clock repeats the callback until it returns False, so the poll functions return true to
// go on and false to stop.
void poll(const char* callback) {
    kit::from("kivy.clock", "Clock").attr("schedule_interval")(bridge().attr(callback), poll_interval);
}

// Start-up

void initialize(const py::object& on_ready, const py::object& use_ump, const py::object& debug_eea,
                const py::object& test_device_hash) {
    kit::require(test_device_hash, PyUnicode_Type, "test_device_hash");
    // Stored before anything starts, because finish_init picks it up at the end of both the direct
    // path and the one through consent.
    bridge().attr("_init_callback") = on_ready;
    if (py::bool_(use_ump) && on_phone()) {
        const char* request = on_android() ? "_request_ump_android" : "_request_ump_ios";
        // On success the rest of the start-up belongs to the poll: poll_consent calls
        // _on_ump_finished, which starts the ad network and ends in _finish_init.
        if (kit::guarded("Asking for consent", [&] { bridge().attr(request)(debug_eea, test_device_hash); }))
            return;
        // After this on_phone() is false, so the two calls below touch nothing native and on_ready
        // still gets its answer.
        give_up();
    }
    bridge().attr("_initialize_admob")();
    bridge().attr("_finish_init")(true);
}

// Clears the last answer, so that wait_until_ready queues new callbacks until the new request is
// settled.
void consent_is_open() {
    bridge().attr("_ump_completed") = false;
    bridge().attr("_can_request_ads") = false;
}

void request_on_android(const py::object& debug_eea, const py::object& hash) {
    consent_is_open();
    // The task runs after this function has returned, so it holds its own copies of the arguments.
    // It also needs its own guard, since an exception there cannot reach the one in initialize.
    post_to_android("requestConsent", [=] {
        const bool requested = kit::guarded("Asking for consent", [&] {
            global("AndroidUMP").attr("requestConsent")(global("_activity"), debug_eea, hash);
        });
        // The poll notices this: on its next run on_phone() is false, both values keep their
        // default of true, and start-up finishes as on a platform without ads.
        if (!requested) give_up();
    });
    poll("_poll_ump_android");
}

void request_on_ios(const py::object& debug_eea, const py::object& hash) {
    consent_is_open();
    // Called directly, so an exception leaves this function before a poll is scheduled. An empty
    // hash is passed on as None.
    global("IOSUMP").attr("requestConsentWithDebugEEA_testDeviceHash_")(bool(py::bool_(debug_eea)),
                                                                        py::bool_(hash) ? hash : py::none());
    poll("_poll_ump_ios");
}

// Runs on the clock until the consent helper reports completion. The defaults describe a platform
// without ads and also hold when a question fails, so start-up cannot hang on a broken helper.
bool poll_consent(const py::object& /*dt*/) {
    bool completed = true, can_request_ads = true;
    const bool answered = kit::guarded("Waiting for consent", [&] {
        if (!on_phone()) return;
        completed = asked("isCompleted");
        if (completed) can_request_ads = asked("canRequestAds");
    });
    if (!answered) give_up();
    if (answered && !completed) return true;
    // The guard also covers the on_ready callback, which runs inside this call. Without it an
    // exception would skip the false below, which ends the poll.
    kit::guarded("Starting the ads", [&] { bridge().attr("_on_ump_finished")(can_request_ads); });
    return false;
}

void settle(bool can_request_ads) {
    bridge().attr("_ump_completed") = true;
    bridge().attr("_can_request_ads") = can_request_ads;
}

// A refusal skips the ad network but still goes through _finish_init, so on_ready is called with
// False and does not wait forever.
void on_consent(const py::object& can_request_ads) {
    settle(py::bool_(can_request_ads));
    if (py::bool_(can_request_ads)) bridge().attr("_initialize_admob")();
    bridge().attr("_finish_init")(can_request_ads);
}

void initialize_admob() {
    if (flag("_initialized")) return;
    // Off the phones the body does nothing and counts as success, so _initialized becomes true
    // there as well.
    const bool started = kit::guarded("Starting the ad network", [] {
        if (on_android()) global("AndroidAdMob").attr("initialize")(global("_activity"));
        if (on_ios()) global("IOSAdMob").attr("initializeAds")();
    });
    if (started) bridge().attr("_initialized") = true;
    else give_up();
}

void finish_init(const py::object& ok) {
    const bool can_request_ads = py::bool_(ok);
    // This repeats what on_consent has just set, but the direct path from initialize gets here
    // without any earlier settle.
    settle(can_request_ads);
    const py::object ready = bridge().attr("_init_callback");
    // Taken out before the call, so it runs once, and a callback that starts initialize again does
    // not have its new on_ready wiped.
    bridge().attr("_init_callback") = py::none();
    if (!ready.is_none()) ready(can_request_ads);
}

// Waiting for consent

void wait_until_ready(const py::object& callback) {
    // With the answer known, the callback runs right here, before this function returns; otherwise
    // it runs later from the clock.
    if (flag("_ump_completed")) {
        callback(flag("_can_request_ads"));
        return;
    }
    bridge().attr("_wait_callbacks").attr("append")(callback);
    // One poll serves all queued callbacks; a second one is not scheduled while the first is
    // running.
    if (flag("_wait_polling")) return;
    bridge().attr("_wait_polling") = true;
    poll("_poll_wait_ready");
}

bool poll_wait_ready(const py::object& /*dt*/) {
    if (!flag("_ump_completed")) return true;
    const py::object waiting = bridge().attr("_wait_callbacks");
    // The queue is copied and emptied before the first callback runs, so a callback that waits
    // again joins a fresh queue and does not change the list being walked.
    const py::list callbacks = waiting.attr("copy")();
    waiting.attr("clear")();
    // Reset before the callbacks, so that one of them can start a new poll if consent has been
    // reopened.
    bridge().attr("_wait_polling") = false;
    // Each callback has its own guard, so one that fails does not keep the rest from running.
    for (const py::handle callback : callbacks)
        kit::guarded("An action that waited for consent", [&] { callback(flag("_can_request_ads")); });
    return false;
}

// Turns an action without arguments into a consent callback. If ads are refused, the action is
// dropped and nobody is told.
void run_when_ready(const py::object& action) {
    bridge().attr("wait_until_ready")(py::cpp_function(
        [action](const py::object& can_request_ads) {
            if (py::bool_(can_request_ads)) action();
        },
        py::name("_after_ready")));
}

// Questions and the privacy form

bool can_request_ads_now() { return !on_phone() || asked("canRequestAds"); }
bool is_privacy_form_required() { return on_phone() && asked("isPrivacyOptionsRequired"); }

// A consent call that needs the screen.
void call_on_screen(const char* method) {
    // On Android the task runs later on the UI thread, which is why the guard sits inside it. On
    // iOS the call is made directly and an exception reaches the caller.
    if (on_android())
        post_to_android(method, [method] {
            kit::guarded(method, [&] { global("AndroidUMP").attr(method)(global("_activity")); });
        });
    else if (on_ios()) global("IOSUMP").attr(method)();
}

// On Android true means that the task was handed to the UI thread, not that the form appeared,
// since a failure there is caught inside the task.
bool show_privacy_form() {
    return on_phone() &&
           kit::guarded("Showing the privacy form", [] { call_on_screen("showPrivacyOptionsForm"); });
}

void reset_for_testing() {
    call_on_screen("resetForTesting");
    // The queue and _wait_polling stay as they are: callbacks already waiting keep their poll and
    // are answered after the next consent round.
    for (const char* field : {"_ump_completed", "_can_request_ads", "_initialized"})
        py::setattr(bridge(), field, py::bool_(false));
}

}  // namespace

// The functions above call each other through the bridge by these names, as in
// poll("_poll_ump_ios"). A renamed method must be changed in those strings too, or the call fails
// only at run time.
void add_consent(kit::KivyClass& bridge_class) {
    for (const char* field : {"_initialized", "_ump_completed", "_can_request_ads", "_wait_polling"})
        bridge_class.property(field, py::bool_(false));
    bridge_class.property("_init_callback", py::none())
        .property("_wait_callbacks", py::list())
        .static_method("initialize", &initialize, "on_ready"_a = py::none(), "use_ump"_a = true,
                       "debug_eea"_a = false, "test_device_hash"_a = "")
        .static_method("_request_ump_android", &request_on_android, "debug_eea"_a, "test_device_hash"_a)
        .static_method("_request_ump_ios", &request_on_ios, "debug_eea"_a, "test_device_hash"_a)
        .static_method("_poll_ump_android", &poll_consent, "dt"_a)
        .static_method("_poll_ump_ios", &poll_consent, "dt"_a)
        .static_method("_on_ump_finished", &on_consent, "can_request_ads"_a)
        .static_method("_initialize_admob", &initialize_admob)
        .static_method("_finish_init", &finish_init, "ok"_a)
        .static_method("isInitialized", [] { return flag("_initialized"); })
        .static_method("isUMPCompleted", [] { return flag("_ump_completed"); })
        .static_method("canRequestAds", &can_request_ads_now)
        .static_method("isPrivacyOptionsRequired", &is_privacy_form_required)
        .static_method("showPrivacyOptionsForm", &show_privacy_form)
        .static_method("wait_until_ready", &wait_until_ready, "callback"_a)
        .static_method("_poll_wait_ready", &poll_wait_ready, "dt"_a)
        .static_method("_run_when_ready", &run_when_ready, "action"_a)
        .static_method("resetUMPForTesting", &reset_for_testing);
}

}  // namespace promolink
