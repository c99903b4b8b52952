#include "OrvikCode/services/servercourier/answer.h"

#include <chrono>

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

// Callers ask several things in a row, and the user waits for all of them: what follows a request that the
// server left unanswered waits only shortly.
class Patience {
    using Clock = std::chrono::steady_clock;

  public:
    void lose() { until_ = Clock::now() + std::chrono::seconds(2); }
    py::tuple time_out() const {
        const bool is_lost = Clock::now() < until_;
        return py::make_tuple(is_lost ? 1 : connect_seconds, is_lost ? 1 : answer_seconds);
    }

  private:
    Clock::time_point until_;
};
Patience patience;

const char* in(const kit::Text& text, const std::string& language) {
    return text.in(language == "zh-hans" ? "CHN" : "ENG");
}

// Takes the answer's JSON map; there may be none at all.
void read_body(Answer& answer, const py::object& response) {
    if (py::len(response.attr("content")) == 0) return;
    answer.is_readable = false;
    try {
        const py::object body = response.attr("json")();
        answer.is_readable = body.is_none() || py::isinstance<py::dict>(body);
        if (py::isinstance<py::dict>(body)) answer.body = body;
    } catch (py::error_already_set&) {
        kit::log_warning("The server's answer is no JSON.");
    }
}

}  // namespace

Answer send(const char* verb, const std::string& url, const py::dict& headers, const py::object& body,
            const py::object& files, const std::string& language) {
    Answer answer;
    try {
        const py::object response =
            kit::from("requests", "request")(verb, url, "headers"_a = headers, "json"_a = body,
                                             "files"_a = files, "timeout"_a = patience.time_out());
        answer.status_code = response.attr("status_code").cast<int>();
        read_body(answer, response);
        if (!answer.ok() && !answer.body.contains("error")) {
            // Some refusals carry their reason under "detail".
            answer.body["error"] = answer.body.contains("detail") ? py::object(answer.body["detail"])
                                                                  : py::str(in(refused, language));
        }
    } catch (py::error_already_set& error) {
        if (error.matches(kit::from("requests", "Timeout"))) patience.lose();
        // Only the kind: the text of a request error can hold what was sent.
        kit::log_warning(std::string(verb) + " " + url +
                         " failed: " + py::str(error.type().attr("__name__")).cast<std::string>());
        answer.body["error"] = in(no_connection, language);
    }
    if (!answer.ok()) answer.body["ok"] = false;
    return answer;
}

}  // namespace courier
