// The fields of a server's event. One that is missing where it is needed, or of another kind, makes the event
// one that cannot be followed.
#pragma once

#include <pybind11/pybind11.h>

#include <stdexcept>
#include <string>

#include "OrvikCode/tessaly/online/seats.h"
#include "kit/card_casters.h"
#include "kit/record.h"

namespace tessaly {

namespace py = pybind11;

// Names the field only: the event may hold somebody's cards.
struct BadEvent : std::runtime_error {
    explicit BadEvent(const std::string& field) : runtime_error("bad or missing: " + field) {}
};

class EventData {
  public:
    explicit EventData(py::dict data) : data_(std::move(data)) {}

    template <class T>
    T get(const char* name, T otherwise = {}) const {
        const py::object value = raw(name);
        if (!value.is_none() && !kit::read(value, otherwise)) throw BadEvent(name);
        return otherwise;
    }

    template <class T>
    T need(const char* name) const {
        if (raw(name).is_none()) throw BadEvent(name);
        return get<T>(name);
    }

    // The player on the seat that the field names.
    int player(const char* name) const {
        const std::optional<int> player = player_at(get<SeatNo>(name), my_seat_no);
        if (!player) throw BadEvent(name);
        return *player;
    }

    // Whether one of the fields has this value.
    bool says(const char* value) const { return py::list(data_.attr("values")()).contains(value); }

    // All of it, to know the same event again.
    std::string words() const { return py::repr(data_); }

    // As it came, for what only goes back to the server.
    py::object raw(const char* name) const { return data_.attr("get")(name); }

  private:
    py::dict data_;
};

}  // namespace tessaly
