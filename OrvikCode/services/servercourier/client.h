// The game server's REST calls, made in the name of the signed-in user.
#pragma once

#include <pybind11/pybind11.h>

#include <string>

#include "OrvikCode/services/servercourier/answer.h"

namespace courier {

class Client {
  public:
    Client(std::string base_url, py::object token_manager, std::string language)
        : base_url(std::move(base_url)),
          token_manager(std::move(token_manager)),
          language(std::move(language)) {}

    // `path` is relative to the base. A body makes it a POST, none a GET.
    Answer get(const std::string& path) const { return call("GET", path, py::none(), py::none()); }
    Answer post(const std::string& path, const py::dict& body) const {
        return call("POST", path, body, py::none());
    }
    Answer upload(const std::string& path, const py::dict& files) const {
        return call("POST", path, py::none(), files);
    }
    // For a call that a user makes who is not signed in yet.
    Answer post_unsigned(const std::string& path, const py::dict& body) const;

    // Tells the server and forgets the tokens, whatever the server says.
    void logout() const;

    // The headers that tell the server whose call it is; a token that has run out is renewed first.
    py::dict signed_headers() const;

    std::string base_url;
    py::object token_manager;
    std::string language;
    py::object session_id = py::none();
    py::object on_sign_in_lost = py::none();  // called when the server renews it no more

  private:
    Answer call(const char* verb, const std::string& path, const py::object& body,
                const py::object& files) const;
    py::dict plain_headers() const;
};

}  // namespace courier
