/*
 * Forwards what the rules report to the application's Python logger. `log_rules` registers one
 * static sink with the most detailed level that logger lets through. Each report then takes the
 * interpreter lock before it touches a Python object.
 */
#include "kit/rules_log.h"

#include "OrvikCode/rulecraft/log.h"
#include "kit/cards.h"
#include "kit/kivy.h"
#include "kit/log.h"

namespace kit {
namespace {

using rulecraft::Level;

// Called by whoever plays, with or without the interpreter lock.
class RulesLog : public rulecraft::Log {
  public:
    void line(Level level, const std::string& text) override {
        py::gil_scoped_acquire locked;
        logger().attr("log")(static_cast<int>(level), "%s", text);
    }
    void choices(int player, const std::vector<rulecraft::RankedPlay>& best) override {
        py::gil_scoped_acquire locked;
        py::list ranked;
        for (const rulecraft::RankedPlay& play : best)
            ranked.append(py::dict("play"_a = to_python(rulecraft::CardSpan(play.cards)),
                                   "score"_a = from("builtins", "round")(play.score, 2)));
        logger().attr("debug")("Player %s strategic choices: %s", player, ranked);
    }
};

}  // namespace

void log_rules() {
    static RulesLog log;
    const py::object enabled = logger().attr("isEnabledFor");
    Level lowest = Level::off;
    // The last enabled level wins: a logger at info lets error and info through but not debug, so
    // info is kept; with none enabled it stays off.
    for (const Level level : {Level::error, Level::info, Level::debug})
        if (py::bool_(enabled(static_cast<int>(level)))) lowest = level;
    rulecraft::set_log(&log, lowest);
}

}  // namespace kit
