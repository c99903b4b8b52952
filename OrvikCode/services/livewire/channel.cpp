#include "OrvikCode/services/livewire/channel.h"

#include <sys/socket.h>

#include <algorithm>
#include <array>
#include <chrono>

#include "kit/kivy.h"
#include "kit/log.h"
#include "kit/ui_thread.h"

namespace livewire {
namespace {

using namespace pybind11::literals;

constexpr double first_pause = 1, longest_pause = 60;  // seconds between two attempts
constexpr double connect_seconds = 10;
constexpr double without_end = 1e6;
constexpr int kicked_code = 4001;  // the user signed in elsewhere
// A token can be renewed, and a busy server comes to rest.
constexpr std::array passing_refusals{401, 408, 429, 4401, 4408, 4429};

// A path on the API's host, as a websocket address.
std::string socket_url(const py::object& api_client, const std::string& path) {
    const py::object parts = kit::from("urllib.parse", "urlsplit")(api_client.attr("base_url"));
    const bool secure = parts.attr("scheme").cast<std::string>() == "https";
    return (secure ? "wss://" : "ws://") + parts.attr("netloc").cast<std::string>() + path;
}

// What the server says when it closes: a two-byte code and a reason.
std::pair<int, std::string> read_close(const std::string& data) {
    if (data.size() < 2) return {0, ""};
    return {static_cast<unsigned char>(data[0]) * 256 + static_cast<unsigned char>(data[1]), data.substr(2)};
}

// Of the handshake, or one of the server's own closing codes.
bool is_refusal(int code) {
    const bool is_of_a_kind = (code >= 400 && code < 500) || (code >= 4000 && code < 5000);
    return is_of_a_kind && std::ranges::count(passing_refusals, code) == 0;
}

int handshake_status(const py::error_already_set& error) {
    return error.matches(kit::from("websocket", "WebSocketBadStatusException"))
               ? error.value().attr("status_code").cast<int>()
               : 0;
}

bool may_go(const py::object& still_holds) {
    bool holds = still_holds.is_none();
    if (!holds) kit::guarded("Looking at a queued message", [&] { holds = py::bool_(still_holds()); });
    return holds;
}

bool is_timeout(const py::error_already_set& error) {
    return error.matches(kit::from("websocket", "WebSocketTimeoutException"));
}

}  // namespace

Channel::Channel(Settings settings)
    : settings_(std::move(settings)),
      outgoing_(kit::from("queue", "Queue")()),
      incoming_(kit::from("queue", "Queue")()) {}

std::shared_ptr<Channel> Channel::open(Settings settings) {
    // The threads hold the channel, so that it lives until the last of them has ended.
    std::shared_ptr<Channel> channel(new Channel(std::move(settings)));
    kit::at_exit([open = std::weak_ptr(channel)] {
        if (const auto still_open = open.lock()) still_open->close();
    });
    kit::start_worker("websocket receiver", [channel] { channel->connect_and_receive(); });
    kit::start_worker("websocket sender", [channel] { channel->send_queued(); });
    kit::start_worker("websocket events", [channel] { channel->hand_over(); });
    return channel;
}

void Channel::close() {
    if (closed_.is_set()) return;
    closed_.set();
    connected_.set();
    outgoing_.attr("put")(py::none());
    incoming_.attr("put")(py::none());
    hang_up();
}

void Channel::finish() {
    if (!connected_.is_set()) return close();
    is_finishing_ = true;
    outgoing_.attr("put")(py::none());
}

void Channel::hang_up() const {
    const py::object wire = py::getattr(socket_, "sock", py::none());
    if (wire.is_none()) return;
    try {
        wire.attr("shutdown")(int{SHUT_RDWR});
    } catch (py::error_already_set&) {
        // The connection was lost before.
    }
}

void Channel::send(const py::dict& message, const py::object& still_holds) {
    kit::guarded("Sending over a websocket", [&] {
        outgoing_.attr("put")(py::make_tuple(kit::from("json", "dumps")(message), still_holds));
    });
}

void Channel::tell(const char* status) {
    incoming_.attr("put")(kit::callback("websocket status", [this, status] { settings_.on_status(status); }));
}

void Channel::connect_and_receive() {
    using Clock = std::chrono::steady_clock;
    double pause = first_pause;
    bool was_refused = false;
    while (!closed_.is_set()) {
        const auto start = Clock::now();
        const int code = connect_once();
        if (closed_.is_set()) break;
        // The first refusal may be about a token that the next attempt renews.
        if (is_refusal(code) && was_refused) {
            kit::log_warning("Websocket " + settings_.path + " is refused: " + std::to_string(code));
            close();
            settings_.on_status("refused");
            break;
        }
        was_refused = is_refusal(code);
        if (is_finishing_) {
            close();
            break;
        }
        connected_.clear();
        tell("disconnected");
        // A server that takes each connection and drops it again is left in peace too.
        if (Clock::now() - start > std::chrono::duration<double>(longest_pause)) pause = first_pause;
        if (closed_.wait(pause)) break;
        pause = std::min(pause * 2, longest_pause);
    }
    if (!socket_.is_none()) kit::guarded("Closing a websocket", [&] { socket_.attr("shutdown")(); });
}

int Channel::connect_once() {
    try {
        const py::dict headers = settings_.headers();
        socket_ = kit::from("websocket", "WebSocket")("enable_multithread"_a = true);
        if (closed_.is_set()) return 0;
        socket_.attr("connect")(socket_url(settings_.api_client, settings_.path), "header"_a = headers,
                                "timeout"_a = connect_seconds);
        if (closed_.is_set()) return 0;
        connected_.set();
        tell("connected");
        return receive(socket_);
    } catch (py::error_already_set& error) {
        if (closed_.is_set()) return 0;
        // Only the kind: the text can hold the headers sent.
        kit::log_info("Websocket " + settings_.path + ": " +
                      py::str(error.type().attr("__name__")).cast<std::string>());
        return handshake_status(error);
    }
}

int Channel::receive(const py::object& socket) {
    const int text = kit::from("websocket", "ABNF").attr("OPCODE_TEXT").cast<int>();
    const int end = kit::from("websocket", "ABNF").attr("OPCODE_CLOSE").cast<int>();
    socket.attr("settimeout")(settings_.ping_interval);
    bool ping_unanswered = false;
    while (!closed_.is_set()) {
        py::tuple frame;
        try {
            frame = socket.attr("recv_data")("control_frame"_a = true);
        } catch (py::error_already_set& error) {
            if (!is_timeout(error) || ping_unanswered) throw;
            ping_unanswered = true;
            socket.attr("ping")();
            continue;
        }
        ping_unanswered = false;
        const int kind = frame[0].cast<int>();
        if (kind == end) {
            const auto [code, reason] = read_close(frame[1].cast<std::string>());
            if (code == kicked_code && settings_.on_kicked) {
                kit::log_info("The user signed in elsewhere.");
                close();
                settings_.on_kicked(reason, code);
            }
            return code;
        }
        if (kind != text) continue;
        kit::guarded("Reading a websocket message", [&] {
            const py::object message = kit::from("json", "loads")(frame[1]);
            if (!py::isinstance<py::dict>(message)) return;
            incoming_.attr("put")(
                kit::callback("websocket event", [this, message] { settings_.on_event(message); }));
        });
    }
    return 0;
}

void Channel::send_queued() {
    while (true) {
        const py::object entry = outgoing_.attr("get")();
        if (entry.is_none()) return close();
        const auto [message, still_holds] = entry.cast<std::pair<py::object, py::object>>();
        // A message that fails on the way is sent again over the next connection, if it still holds then.
        while (true) {
            connected_.wait(without_end);
            if (closed_.is_set()) return;
            if (!may_go(still_holds)) break;
            try {
                socket_.attr("send")(message);
                break;
            } catch (py::error_already_set&) {
                if (closed_.wait(first_pause)) return;
            }
        }
    }
}

void Channel::hand_over() {
    while (true) {
        const py::object event = incoming_.attr("get")();
        if (event.is_none() || closed_.is_set()) return;
        event();
    }
}

}  // namespace livewire
