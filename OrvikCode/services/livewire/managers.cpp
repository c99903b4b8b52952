/*
 * Turns the application's Python handlers into the settings of a channel, and keeps at most one
 * channel in each manager. Both managers start from the same settings() and add what is their own:
 * session and device headers for one, a fixed seat at the table for the other. A manager lets go
 * of its channel by closing or finishing it and then dropping the pointer, so a null pointer means
 * that there is nothing to send over.
 */
#include "OrvikCode/services/livewire/managers.h"

#include "kit/kivy.h"
#include "kit/log.h"
#include "kit/ui_thread.h"

namespace livewire {
namespace {

using namespace pybind11::literals;

// The settings that both channels share. The handlers get a record with `type` and `data`.
Settings settings(const Handlers& handlers, const std::string& path) {
    Settings s;
    s.api_client = handlers.api_client;
    s.path = path;
    s.ping_interval = handlers.ping_interval;
    // The client is captured and not its headers, so a token renewed between two connections goes
    // into the next one.
    s.headers = [client = handlers.api_client] { return client.attr("signed_headers")().cast<py::dict>(); };
    s.on_status = [on_status = handlers.on_status](const char* status) {
        if (!on_status.is_none()) on_status(status);
    };
    s.on_event = [on_event = handlers.on_event](const py::object& message) {
        if (on_event.is_none()) return;
        const py::object get = message.attr("get");
        on_event(kit::from("types", "SimpleNamespace")("type"_a = get("type", ""),
                                                       "data"_a = get("data", py::dict())));
    };
    if (handlers.on_kicked.is_none()) return s;
    s.on_kicked = [on_kicked = handlers.on_kicked](const std::string& reason, int code) {
        kit::post("signed in elsewhere", [on_kicked, reason, code] { on_kicked(reason, code); });
    };
    return s;
}

py::dict message(const char* type, py::dict data = {}) {
    return py::dict("type"_a = type, "data"_a = std::move(data));
}

}  // namespace

void Presence::start() {
    if (session_id.is_none()) return;
    const std::string session = py::str(session_id);
    // After a refusal by the server the pointer is still set, but the channel is closed; a start
    // for the same session then makes a new one.
    if (channel_ && !channel_->is_closed() && open_for_ == session) return;
    stop();
    open_for_ = session;
    Settings s = settings(handlers_, path_);
    s.at_table = at_table_;
    // The session is a copy: changing `session_id` reaches the server only through another
    // start().
    s.headers = [signed_headers = s.headers, session, device = device_id_] {
        py::dict headers = signed_headers();
        headers["X-Session-Id"] = session;
        headers["X-Device-Id"] = device;
        return headers;
    };
    channel_ = Channel::open(std::move(s));
}

void Presence::stop() {
    if (channel_) channel_->close();
    channel_.reset();
}

void Presence::set_at_table(bool at_table) {
    at_table_ = at_table;
    if (channel_) channel_->set_at_table(at_table);
}

void GameTable::start() {
    if (channel_) return;
    Settings s = settings(handlers_, path_);
    s.at_table = true;
    channel_ = Channel::open(std::move(s));
}

void GameTable::try_now() const {
    if (channel_) channel_->try_now();
}

void GameTable::disconnect() {
    if (channel_) channel_->close();
    channel_.reset();
}

void GameTable::stop_game() {
    if (!channel_) return;
    channel_->send(message("game.stop"));
    channel_->finish();
    channel_.reset();
}

void GameTable::answer(const char* type, py::dict data) const {
    if (!channel_) return;
    // on_answer() is evaluated before send() is entered, so when it throws, nothing is queued.
    kit::guarded("Answering the table", [&] {
        channel_->send(message(type, std::move(data)), on_answer.is_none() ? py::none() : on_answer());
    });
}

}  // namespace livewire
