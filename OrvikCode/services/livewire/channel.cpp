#include "OrvikCode/services/livewire/channel.h"

#include <netinet/in.h>
#include <sys/socket.h>

#include <algorithm>
#include <array>
#include <chrono>
#include <optional>
#include <utility>

#include "kit/kivy.h"
#include "kit/log.h"
#include "kit/ui_thread.h"

namespace livewire {
namespace {

using namespace pybind11::literals;

// All in seconds.
constexpr double first_pause = 0.5, longest_pause = 60, longest_pause_at_table = 3;
constexpr double has_worked = 5;  // a connection that lasted so long
constexpr double connect_seconds = 10, connect_seconds_at_table = 4;
constexpr int longest_silence = 60, longest_silence_at_table = 16, longest_silence_in_doubt = 3;
constexpr double until_refusal_is_final = 2;  // a server that starts anew may refuse for a moment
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

// Lets the system give a connection up when nothing of the other side is heard, not even that it received
// something: a phone that has come to another network may get no error. Attempts to connect end so too.
py::list line_options(int silence) {
    const py::module_ socket = py::module_::import("socket");
    py::list options;
    const auto set = [&](const char* name, int value) {
        if (py::hasattr(socket, name))
            options.append(py::make_tuple(int{IPPROTO_TCP}, socket.attr(name), value));
    };
    set("TCP_KEEPIDLE", silence / 4);
    set("TCP_KEEPALIVE", silence / 4);  // the same on Apple's systems
    set("TCP_KEEPINTVL", silence / 4);
    set("TCP_KEEPCNT", 3);
    set("TCP_USER_TIMEOUT", silence * 1000);
    return options;
}

bool may_go(const py::object& still_holds) {
    bool holds = still_holds.is_none();
    if (!holds) kit::guarded("Looking at a queued message", [&] { holds = py::bool_(still_holds()); });
    return holds;
}

// After a restart of the server not all clients come back in the same moment.
double by_chance(double pause) {
    return py::module_::import("random").attr("uniform")(pause / 2, pause).cast<double>();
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
    pause_is_over_.set();
    outgoing_.attr("put")(py::none());
    incoming_.attr("put")(py::none());
    hang_up();
}

void Channel::finish() {
    if (!connected_.is_set()) return close();
    is_finishing_ = true;
    outgoing_.attr("put")(py::none());
}

void Channel::set_at_table(bool at_table) {
    settings_.at_table = at_table;
    watch_line();
    if (at_table) pause_is_over_.set();
}

void Channel::try_now() {
    if (!connected_.is_set()) return pause_is_over_.set();
    is_in_doubt_ = true;
    watch_line();
    kit::guarded("Asking after a websocket", [this] { socket_.attr("ping")(); });
}

void Channel::hang_up() const {
    on_line([](const py::object& line) { line.attr("shutdown")(int{SHUT_RDWR}); });
}

int Channel::silence_allowed() const {
    if (is_in_doubt_) return longest_silence_in_doubt;
    return settings_.at_table ? longest_silence_at_table : longest_silence;
}

void Channel::watch_line() const {
    on_line([this](const py::object& line) {
        for (py::handle option : line_options(silence_allowed())) line.attr("setsockopt")(*option);
    });
}

void Channel::on_line(const std::function<void(const py::object&)>& work) const {
    const py::object line = py::getattr(socket_, "sock", py::none());
    if (line.is_none()) return;
    try {
        work(line);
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
    std::optional<Clock::time_point> refused_since;
    while (!closed_.is_set()) {
        pause_is_over_.clear();
        const auto start = Clock::now();
        const int code = connect_once();
        if (closed_.is_set()) break;
        const auto has_lasted = [now = Clock::now()](Clock::time_point since, double seconds) {
            return now - since >= std::chrono::duration<double>(seconds);
        };
        if (!is_refusal(code)) refused_since.reset();
        else if (!refused_since) refused_since = Clock::now();
        else if (has_lasted(*refused_since, until_refusal_is_final)) {
            kit::log_warning("Websocket " + settings_.path + " is refused: " + std::to_string(code));
            close();
            settings_.on_status("refused");
            break;
        }
        if (is_finishing_) {
            close();
            break;
        }
        // A server that takes each connection and drops it again is left in peace too.
        const bool worked = connected_.is_set() && has_lasted(start, has_worked);
        connected_.clear();
        tell("disconnected");
        if (worked) pause = first_pause;
        pause = std::min(pause, settings_.at_table ? longest_pause_at_table : longest_pause);
        pause_is_over_.wait(refused_since ? until_refusal_is_final + by_chance(1) : by_chance(pause));
        pause *= 2;
    }
    if (!socket_.is_none()) kit::guarded("Closing a websocket", [&] { socket_.attr("shutdown")(); });
}

int Channel::connect_once() {
    try {
        is_in_doubt_ = false;
        const std::string url = socket_url(settings_.api_client, settings_.path);
        const py::dict headers = settings_.headers();
        socket_ = kit::from("websocket", "WebSocket")("enable_multithread"_a = true,
                                                      "sockopt"_a = line_options(silence_allowed()));
        if (closed_.is_set()) return 0;
        const double patience = settings_.at_table ? connect_seconds_at_table : connect_seconds;
        socket_.attr("connect")(url, "header"_a = headers, "timeout"_a = patience);
        if (closed_.is_set()) return 0;
        watch_line();  // the user may have sat down meanwhile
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
        if (std::exchange(is_in_doubt_, false)) watch_line();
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
