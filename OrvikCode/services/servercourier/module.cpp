// The client's face: one operation a line, as the application names it, with its path on the server.
#include <pybind11/pybind11.h>

#include "OrvikCode/services/servercourier/client.h"

using namespace pybind11::literals;
using courier::Answer;
using courier::Client;
namespace py = pybind11;

namespace {

// The body of an answer; a failure says "ok" false and "error".
py::dict told(const Answer& answer) { return answer.body; }

// The body, or none when there is nothing to read.
py::object known(const Answer& answer) { return answer.ok() ? py::object(answer.body) : py::none(); }

// One entry of the body, or none.
py::object entry(const Answer& answer, const char* name) {
    // ok() comes first because a failed answer has a body as well. The test for the name keeps a
    // successful answer without the entry from raising a KeyError; the caller can't tell the two
    // cases apart, as both give none.
    return answer.ok() && answer.body.contains(name) ? py::object(answer.body[name]) : py::none();
}

// The provider is part of the path and the platform a query value: "google" with "android" asks
// for /auth/google/client-id/?platform=android.
py::object client_id(const Client& client, const char* provider, const std::string& platform) {
    return entry(client.get(std::string("/auth/") + provider + "/client-id/?platform=" + platform),
                 "client_id");
}

// The body that both provider sign-ins share. The result is passed on unread and has to be
// something that JSON can hold; otherwise building the request fails, and send() reports that like
// a missing connection, with status 0.
py::dict provider_result(const py::object& platform, const py::object& result, const py::object& language,
                         const py::object& install_id) {
    return py::dict("platform"_a = platform, "result"_a = result, "language"_a = language,
                    "install_id"_a = install_id);
}

}  // namespace

// What a binding returns is part of its contract with Python. An Answer carries the status code,
// told() gives the body alone with its "error", and known() turns a failure into None and drops
// the reason. Exchanging one for another changes what the callers have to test.
PYBIND11_MODULE(servercourier, m) {
    m.doc() = "The authenticated client of the game server.";

    // `ok` is a property and json() a method, as on a response of requests, so code written for
    // one can read the other. json() hands out the same dict each time and no copy: what a caller
    // changes in it shows in the next call.
    py::class_<Answer>(m, "Answer")
        .def_readonly("status_code", &Answer::status_code)
        .def_property_readonly("ok", &Answer::ok)
        .def("json", [](const Answer& answer) { return answer.body; });

    // Answer is registered before this class so that pybind11 can name it in the signatures of the
    // methods below. The variable is kept because the groups that follow add to the same class.
    py::class_<Client> client(m, "Servercourier");
    // The attributes may be changed while the client is in use. They are read anew for each
    // request, so a new language or session id counts from the next call on.
    client
        .def(py::init<std::string, py::object, std::string>(), "base_url"_a, "token_manager"_a,
             "language"_a = "en")
        .def_readwrite("base_url", &Client::base_url)
        .def_readwrite("token_manager", &Client::token_manager)
        .def_readwrite("language", &Client::language)
        .def_readwrite("session_id", &Client::session_id)
        .def_readwrite("on_sign_in_lost", &Client::on_sign_in_lost)
        .def("signed_headers", &Client::signed_headers)
        // For the services beside this one, each with its own paths.
        .def("get", &Client::get, "path"_a)
        .def("post", &Client::post, "path"_a, "body"_a);

    // Signing in and out. All arguments are taken as objects: an argument error would print the secrets too.
    client
        .def(
            "login",
            [](const Client& c, py::object email, py::object password, py::object language,
               py::object install_id) {
                // Sent unsigned, so no old token is renewed or sent along with the new sign-in. An
                // argument left at None is not omitted but goes out as a JSON null. The caller
                // gets the whole Answer and can tell a refusal, which has the server's status
                // code, from a missing connection, which has 0.
                return c.post_unsigned("/auth/login/",
                                       py::dict("email"_a = email, "password"_a = password,
                                                "language"_a = language, "install_id"_a = install_id));
            },
            "email"_a, "password"_a, "language"_a = py::none(), "install_id"_a = py::none())
        .def(
            "register",
            [](const Client& c, py::object email, py::object password, py::object nickname,
               py::object app_name, py::object language) {
                return c.post_unsigned(
                    "/auth/register/",
                    py::dict("email"_a = email, "password"_a = password, "nickname"_a = nickname,
                             "app_name"_a = app_name, "language"_a = language));
            },
            "email"_a, "password"_a, "nickname"_a = py::none(), "app_name"_a = py::none(),
            "language"_a = py::none())
        .def(
            "verify_email_code",
            [](const Client& c, py::object email, py::object code, py::object language,
               py::object install_id) {
                // Only the body comes back, without the status code. A failure has "ok" set to
                // False; on success nothing is added, so "ok" is there only if the server sent it,
                // and its absence is no failure.
                return told(c.post_unsigned("/auth/code/verify/",
                                            py::dict("email"_a = email, "code"_a = code,
                                                     "language"_a = language, "install_id"_a = install_id)));
            },
            "email"_a, "code"_a, "language"_a = py::none(), "install_id"_a = py::none())
        .def(
            "resend_email_code",
            [](const Client& c, py::object email) {
                return told(c.post_unsigned("/auth/code/send/", py::dict("email"_a = email)));
            },
            "email"_a)
        .def(
            "get_google_client_id",
            [](const Client& c, const std::string& platform) { return client_id(c, "google", platform); },
            "platform"_a)
        .def(
            "get_apple_client_id",
            [](const Client& c, const std::string& platform) { return client_id(c, "apple", platform); },
            "platform"_a)
        .def(
            "login_with_google_backend",
            [](const Client& c, py::object platform, py::object callback_result, py::object language,
               py::object install_id) {
                // Returns the whole Answer, while the Apple call below returns the body alone. A
                // caller that handles both has to go through json() for this one.
                return c.post_unsigned("/auth/google/",
                                       provider_result(platform, callback_result, language, install_id));
            },
            "platform"_a, "callback_result"_a, "language"_a = "en", "install_id"_a = py::none())
        .def(
            "login_with_apple_backend",
            [](const Client& c, py::object platform, py::object callback_result, py::object language,
               py::object install_id) {
                return told(c.post_unsigned(
                    "/auth/apple/", provider_result(platform, callback_result, language, install_id)));
            },
            "platform"_a, "callback_result"_a, "language"_a = "en", "install_id"_a = py::none())
        .def("logout", &Client::logout);

    // The session and the profile.
    client
        .def(
            "activate_session",
            [](const Client& c, py::object device_id) {
                // The call carries X-Session-Id only if `session_id` was set before. Nothing here
                // takes a session id out of the answer either: the application has to set the
                // attribute itself for later calls to carry it.
                return c.post("/session/activate/", py::dict("device_id"_a = device_id));
            },
            "device_id"_a)
        .def("get_data_profile", [](const Client& c) { return known(c.get("/profile/")); })
        .def("update_profile_settings",
             [](const Client& c, const py::kwargs& fields) {
                 // The keywords become the body as they are:
                 // update_profile_settings(nickname="Li") posts {"nickname": "Li"}. Without
                 // keywords an empty map is posted.
                 return told(c.post("/profile/settings/", fields));
             })
        .def(
            "update_game_progress",
            [](const Client& c, py::object progress, py::object bonus_exp) {
                return told(c.post("/profile/progress/",
                                   py::dict("progress"_a = progress, "bonus_exp"_a = bonus_exp)));
            },
            "progress"_a, "bonus_exp"_a = py::none())
        .def(
            "upload_avatar",
            [](const Client& c, py::object fname, py::object buf, py::object mime) {
                // A tuple of name, content and type is how requests takes a file, and "avatar" is
                // the name of the form field. requests writes the multipart Content-Type with its
                // boundary itself, so the signed headers must not bring one of their own.
                return told(
                    c.upload("/profile/avatar/", py::dict("avatar"_a = py::make_tuple(fname, buf, mime))));
            },
            "fname"_a, "buf"_a, "mime"_a)
        .def(
            "change_password",
            [](const Client& c, py::object current_password, py::object new_password,
               py::object confirm_password) {
                // The new password and its confirmation both go to the server; they are not
                // compared here.
                return c.post("/account/password/", py::dict("current_password"_a = current_password,
                                                             "new_password"_a = new_password,
                                                             "confirm_password"_a = confirm_password));
            },
            "current_password"_a, "new_password"_a, "confirm_password"_a)
        .def(
            "cancel_account",
            [](const Client& c, py::object reason, py::object platform, py::object app_version,
               py::object language) {
                // The argument `language` travels under the key "locale".
                return told(c.post("/account/cancel/",
                                   py::dict("reason"_a = reason, "platform"_a = platform,
                                            "app_version"_a = app_version, "locale"_a = language)));
            },
            "reason"_a, "platform"_a, "app_version"_a, "language"_a);

    // The game.
    client.def("get_game_params", [](const Client& c) { return known(c.get("/game/params/")); })
        .def("get_game_state", [](const Client& c) { return known(c.get("/game/state/")); })
        .def("update_game_state",
             [](const Client& c, const py::kwargs& fields) { return told(c.post("/game/state/", fields)); })
        .def(
            "get_leaderboard",
            [](const Client& c, int num_to_show, bool is_around_me) {
                // With 20 and True this asks for /leaderboard/?count=20&around_me=1. When the flag
                // is off it is left out, not sent as 0.
                return told(c.get("/leaderboard/?count=" + std::to_string(num_to_show) +
                                  (is_around_me ? "&around_me=1" : "")));
            },
            "num_to_show"_a = 10, "is_around_me"_a = false)
        .def("send_feedback",
             [](const Client& c, const py::kwargs& fields) { return told(c.post("/feedback/", fields)); });

    // Tables.
    client
        .def(
            "create_game_table",
            [](const Client& c, py::object together_list) {
                // Without a list the key is still sent, with null as its value.
                return told(c.post("/tables/create/", py::dict("together_list"_a = together_list)));
            },
            "together_list"_a = py::none())
        .def(
            "request_join_game_table",
            [](const Client& c, py::object table_id, py::object nickname) {
                return told(c.post("/tables/request-join/",
                                   py::dict("table_id"_a = table_id, "nickname"_a = nickname)));
            },
            "table_id"_a, "nickname"_a);
    // Both pointers refer to string literals, which last as long as the program, so the functions
    // registered below can keep the path after the list is gone. A path built at run time would
    // need a std::string instead.
    struct TableCall {
        const char* name;
        const char* path;
    };
    // These send their keywords as they are.
    for (const TableCall call : {
             TableCall{"join_game_table", "/tables/join/"},
             TableCall{"leave_game_table", "/tables/leave/"},
             TableCall{"decline_game_table", "/tables/decline/"},
             TableCall{"respond_join_request", "/tables/respond-join/"},
             TableCall{"get_table_human_players", "/tables/players/"},
             TableCall{"mute_table_player", "/tables/mute/"},
             TableCall{"send_table_message", "/tables/message/"},
         }) {
        // The path is captured by value because `call` ends with each turn of the loop, while the
        // function lives on in the class. Only keywords are accepted: join_game_table(table_id=7)
        // posts {"table_id": 7} to /tables/join/, and a positional argument raises a TypeError.
        client.def(call.name, [path = call.path](const Client& c, const py::kwargs& fields) {
            return told(c.post(path, fields));
        });
    }
}
