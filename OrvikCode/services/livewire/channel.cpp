#include "OrvikCode/services/livewire/channel.h"

#include <algorithm>

#include "kit/kivy.h"
#include "kit/log.h"
#include "kit/ui_thread.h"

namespace livewire {
namespace {

using namespace pybind11::literals;

constexpr double first_pause = 1, longest_pause = 60;  // seconds between two attempts
constexpr double connect_seconds = 10;
constexpr int kicked_code = 4001;  // the user signed in elsewhere

// The API's address without its last path element, as a websocket address.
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

bool is_timeout(const py::error_already_set& error) {
    return error.matches(kit::from("websocket", "WebSocketTimeoutException"));
}

}  // namespace

Channel::Channel(Settings settings)
    : settings_(std::move(settings)),
      closed_(kit::from("threading", "Event")()),
      connected_(kit::from("threading", "Event")()),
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
    closed_.attr("set")();
    connected_.attr("set")();
    outgoing_.attr("put")(py::none());
    incoming_.attr("put")(py::none());
    if (!socket_.is_none()) {
        // Wakes the receiver at once; a polite close would wait for the server's answer.
        kit::guarded("Closing a websocket", [&] { socket_.attr("abort")(); });
    }
}

void Channel::send(const py::dict& message) {
    kit::guarded("Sending over a websocket",
                 [&] { outgoing_.attr("put")(kit::from("json", "dumps")(message)); });
}

bool Channel::wait(double seconds) const { return closed_.attr("wait")(seconds).cast<bool>(); }

void Channel::tell(const char* status) {
    incoming_.attr("put")(kit::callback("websocket status", [this, status] { settings_.on_status(status); }));
}

void Channel::connect_and_receive() {
    double pause = first_pause;
    while (!closed_.attr("is_set")().cast<bool>()) {
        try {
            const py::object socket = kit::from("websocket", "create_connection")(
                socket_url(settings_.api_client, settings_.path), "header"_a = settings_.headers(),
                "timeout"_a = connect_seconds);
            socket_ = socket;
            if (closed_.attr("is_set")().cast<bool>()) break;
            pause = first_pause;
            connected_.attr("set")();
            tell("connected");
            receive(socket);
        } catch (py::error_already_set& error) {
            // Only the kind: the text can hold the headers sent.
            kit::log_info("Websocket " + settings_.path + ": " +
                          py::str(error.type().attr("__name__")).cast<std::string>());
        }
        if (closed_.attr("is_set")().cast<bool>()) break;
        connected_.attr("clear")();
        tell("disconnected");
        if (wait(pause)) break;
        pause = std::min(pause * 2, longest_pause);
    }
    if (!socket_.is_none()) kit::guarded("Closing a websocket", [&] { socket_.attr("shutdown")(); });
}

void Channel::receive(const py::object& socket) {
    const int text = kit::from("websocket", "ABNF").attr("OPCODE_TEXT").cast<int>();
    const int end = kit::from("websocket", "ABNF").attr("OPCODE_CLOSE").cast<int>();
    socket.attr("settimeout")(settings_.ping_interval);
    bool ping_unanswered = false;
    while (!closed_.attr("is_set")().cast<bool>()) {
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
            if (code == kicked_code) {
                close();
                settings_.on_kicked(reason, code);
            }
            return;
        }
        if (kind != text) continue;
        kit::guarded("Reading a websocket message", [&] {
            const py::object message = kit::from("json", "loads")(frame[1]);
            if (!py::isinstance<py::dict>(message)) return;
            incoming_.attr("put")(
                kit::callback("websocket event", [this, message] { settings_.on_event(message); }));
        });
    }
}

void Channel::send_queued() {
    while (true) {
        const py::object message = outgoing_.attr("get")();
        if (message.is_none()) return;
        // A message that fails on the way is sent again over the next connection.
        while (true) {
            connected_.attr("wait")();
            if (closed_.attr("is_set")().cast<bool>()) return;
            try {
                socket_.attr("send")(message);
                break;
            } catch (py::error_already_set&) {
                if (wait(first_pause)) return;
            }
        }
    }
}

void Channel::hand_over() {
    while (true) {
        const py::object event = incoming_.attr("get")();
        if (event.is_none() || closed_.attr("is_set")().cast<bool>()) return;
        event();
    }
}

}  // namespace livewire
