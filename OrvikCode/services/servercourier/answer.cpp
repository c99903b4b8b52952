#include "OrvikCode/services/servercourier/answer.h"

#include <optional>

#include "kit/kivy.h"
#include "kit/language.h"
#include "kit/log.h"

namespace courier {
namespace {

using namespace pybind11::literals;

constexpr kit::Text no_connection{"无法连接服务器，请稍后再试。",
                                  "The server can't be reached. Please try again later."};
constexpr kit::Text refused{"服务器无法处理该请求，请稍后再试。",
                            "The server couldn't do this. Please try again later."};

constexpr double connect_seconds = 3, answer_seconds = 10;

const char* in(const kit::Text& text, const std::string& language) {
    return text.in(language == "zh-hans" ? "CHN" : "ENG");
}

// The answer's JSON map, empty for an empty body; nothing when the body is anything else.
std::optional<py::dict> read_body(const py::object& response) {
    if (py::len(response.attr("content")) == 0) return py::dict();
    try {
        const py::object body = response.attr("json")();
        if (py::isinstance<py::dict>(body)) return body;
    } catch (py::error_already_set&) {
        // A page of a proxy.
    }
    return {};
}

}  // namespace

Answer send(const char* verb, const std::string& url, const py::dict& headers, const py::object& body,
            const py::object& files, const std::string& language) {
    Answer answer;
    try {
        const py::object response = kit::from("requests", "request")(
            verb, url, "headers"_a = headers, "json"_a = body, "files"_a = files,
            "timeout"_a = py::make_tuple(connect_seconds, answer_seconds));
        answer.status_code = response.attr("status_code").cast<int>();
        const std::optional<py::dict> body = read_body(response);
        answer.body = body.value_or(py::dict());
        // Somebody else answered in the server's place, such as a hotel's login page.
        if (answer.ok() && !body) {
            kit::log_warning(std::string(verb) + " " + url + " was not answered by the game server");
            answer.status_code = 0;
            answer.body["error"] = in(no_connection, language);
        }
        if (!answer.ok() && !answer.body.contains("error")) {
            // Some refusals carry their reason under "detail".
            answer.body["error"] = answer.body.contains("detail") ? py::object(answer.body["detail"])
                                                                  : py::str(in(refused, language));
        }
    } catch (py::error_already_set& error) {
        // Only the kind: the text of a request error can hold what was sent.
        kit::log_warning(std::string(verb) + " " + url +
                         " failed: " + py::str(error.type().attr("__name__")).cast<std::string>());
        answer.body["error"] = in(no_connection, language);
    }
    if (!answer.ok()) answer.body["ok"] = false;
    return answer;
}

}  // namespace courier
