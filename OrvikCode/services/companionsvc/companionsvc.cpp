// The client of the friends service. It never raises: its callers unpack what it answers without a guard, and
// show the "message" in it as it is.
#include <pybind11/pybind11.h>

#include <string>

#include "kit/log.h"
#include "kit/record.h"

namespace {

namespace py = pybind11;
using namespace pybind11::literals;

struct Reply {
    bool ok = false;
    py::dict body;  // with a "message" whenever there is something to say

    // The entry when it is what it has to be; without it the answer is of no use.
    template <class T>
    T take(const char* name) {
        if (ok && body.contains(name) && py::isinstance<T>(body[name])) return body[name];
        ok = false;
        return T();
    }
};

class Companions {
  public:
    explicit Companions(py::object api_client) : api_client_(std::move(api_client)) {}

    py::tuple list_friends() const {
        Reply reply = get("/friends/");
        const auto friends = reply.take<py::list>("friends");
        const auto tables = reply.take<py::dict>("tables");
        return py::make_tuple(reply.ok, reply.body, friends, tables);
    }
    py::tuple list_requests(const char* path) const {
        Reply reply = get(path);
        const auto requests = reply.take<py::list>("requests");
        return py::make_tuple(reply.ok, reply.body, requests);
    }
    py::tuple act(const char* path, const char* name, const py::object& value) const {
        const Reply reply =
            call([&] { return api_client_.attr("post")(path, py::dict(py::arg(name) = value)); });
        return py::make_tuple(reply.ok, reply.body);
    }

  private:
    Reply get(const char* path) const {
        return call([&] { return api_client_.attr("get")(path); });
    }

    template <class F>
    static Reply call(F send) {
        Reply reply;
        kit::guarded("The friends service", [&] {
            const py::object answer = send();
            const py::dict body = answer.attr("json")();
            bool agreed = true;
            if (body.contains("ok")) kit::read(body["ok"], agreed);
            reply.ok = agreed && answer.attr("ok").template cast<bool>();
            std::string message;
            const bool is_said = body.contains("message") && kit::read(body["message"], message);
            if (is_said || (!reply.ok && body.contains("error") && kit::read(body["error"], message)))
                body["message"] = message;
            else body.attr("pop")("message", py::none());
            reply.body = body;
        });
        return reply;
    }

    py::object api_client_;
};

}  // namespace

PYBIND11_MODULE(companionsvc, m) {
    m.doc() = "The client of the friends service.";
    py::class_<Companions> service(m, "Companionsvc");
    service.def(py::init<py::object>(), "api_client"_a)
        .def("list_friends", &Companions::list_friends)
        .def("list_inbox", [](const Companions& c) { return c.list_requests("/friends/inbox/"); })
        .def("list_outbox", [](const Companions& c) { return c.list_requests("/friends/outbox/"); });

    struct Action {
        const char *name, *path, *argument;
    };
    for (const Action action : {
             Action{"accept_request", "/friends/accept/", "request_id"},
             Action{"decline_request", "/friends/decline/", "request_id"},
             Action{"cancel_request", "/friends/cancel/", "request_id"},
             Action{"unfriend", "/friends/unfriend/", "user_id"},
             Action{"send_friend_request", "/friends/request/", "email"},
         }) {
        service.def(
            action.name,
            [action](const Companions& c, const py::object& value) {
                return c.act(action.path, action.argument, value);
            },
            py::arg(action.argument));
    }
}
