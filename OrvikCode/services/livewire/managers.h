// The two channels of the game server as the application uses them. No call waits or throws.
#pragma once

#include <pybind11/pybind11.h>

#include <memory>
#include <string>

#include "OrvikCode/services/livewire/channel.h"

namespace livewire {

struct Handlers {
    py::object api_client;
    double ping_interval;
    py::object on_status;
    py::object on_event;
    py::object on_kicked = py::none();
};

// The signed-in user's own channel: invitations, hands, results.
class Presence {
  public:
    Presence(Handlers handlers, std::string device_id, std::string path)
        : handlers_(std::move(handlers)), device_id_(std::move(device_id)), path_(std::move(path)) {}
    ~Presence() { stop(); }

    // Opens the channel for the session in `session_id`; does nothing without one, or when it is open for it.
    void start();
    void stop();

    // The server's questions to a player come over this channel too.
    void set_at_table(bool at_table);
    bool is_at_table() const { return at_table_; }

    py::object session_id = py::none();

  private:
    Handlers handlers_;
    std::string device_id_;
    std::string path_;
    bool at_table_ = false;
    std::string open_for_;  // the session that the open channel was made for
    std::shared_ptr<Channel> channel_;
};

// The channel of the table that the user sits at.
class GameTable {
  public:
    GameTable(Handlers handlers, py::object id, std::string path)
        : table_id(std::move(id)), handlers_(std::move(handlers)), path_(std::move(path)) {}
    ~GameTable() { disconnect(); }

    void start();
    void disconnect();

    // Without a connection, tries for one at once.
    void try_now() const;

    // Tells the server, and leaves: the table is dissolved.
    void stop_game();

    // Sends {"type": type, "data": data}, what the player does in the course of a round; nothing when the
    // channel is not open.
    void answer(const char* type, py::dict data = {}) const;

    py::object table_id;
    // Called with each answer as it is given. Returns what is called when it is about to leave, maybe over a
    // later connection, and tells whether it still holds then.
    py::object on_answer = py::none();

  private:
    Handlers handlers_;
    std::string path_;
    std::shared_ptr<Channel> channel_;
};

}  // namespace livewire
