// A websocket to the game server that stays open: it reconnects with growing pauses until it is closed, here
// or by a server that refuses it for good. While the user sits at a table, it is back within 5 seconds of the
// network.
//
// Three threads serve it, so that no handler holds up the connection and no network trouble holds up a
// caller: one connects and receives, one sends, one hands the events over, in order.
#pragma once

#include <pybind11/pybind11.h>

#include <functional>
#include <memory>
#include <string>

#include "kit/event_flag.h"

namespace livewire {

namespace py = pybind11;

struct Settings {
    py::object api_client;                       // gives the server's address and the signed headers
    std::string path;                            // "/ws/..."
    double ping_interval = 30;                   // seconds
    bool at_table = false;                       // whether the user sits at a table
    std::function<py::dict()> headers;           // asked anew for each connection
    std::function<void(const char*)> on_status;  // "connected", "disconnected"; "refused" is the last one
    std::function<void(py::object)> on_event;    // each message, a JSON map
    std::function<void(const std::string&, int)> on_kicked;  // the user signed in elsewhere
};

class Channel {
  public:
    static std::shared_ptr<Channel> open(Settings settings);

    // Never waits, and may be called from any handler.
    void close();

    // Closes once the queued messages are sent, or at once when there is no connection to send them over.
    void finish();

    void set_at_table(bool at_table);

    // Ends the pause between two attempts. A connection that stands has to give a sign of life soon.
    void try_now();

    bool is_closed() const { return closed_.is_set(); }

    // Queues a JSON message; it goes out as soon as the connection stands. `still_holds` is asked when it is
    // about to leave, and drops it with a no; without one it always goes out.
    void send(const py::dict& message, const py::object& still_holds = py::none());

  private:
    explicit Channel(Settings settings);

    void connect_and_receive();
    // The two answer why the connection ended: the server's code, or 0.
    int connect_once();
    int receive(const py::object& socket);
    void send_queued();
    void hand_over();
    void tell(const char* status);
    // Wakes the receiver at once, out of a handshake too; a polite close would wait for the server's answer.
    void hang_up() const;
    int silence_allowed() const;  // in seconds
    void watch_line() const;
    // Does something to the connection under the websocket, unless it was lost before.
    void on_line(const std::function<void(const py::object&)>& work) const;

    Settings settings_;
    kit::EventFlag closed_, connected_, pause_is_over_;
    bool is_finishing_ = false;
    bool is_in_doubt_ = false;  // the application slept, and the connection may have been lost meanwhile
    py::object outgoing_;       // queue.Queue of (text, still_holds), none at the end
    py::object incoming_;       // queue.Queue of callables, none at the end
    py::object socket_ = py::none();
};

}  // namespace livewire
