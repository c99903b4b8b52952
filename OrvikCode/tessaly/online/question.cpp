#include "OrvikCode/tessaly/online/question.h"

#include <array>
#include <chrono>

#include "OrvikCode/tessaly/common/dialogs.h"
#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/online/stay.h"
#include "OrvikCode/tessaly/round/round.h"
#include "OrvikCode/tessaly/table/calling.h"
#include "OrvikCode/tessaly/table/game_screen.h"
#include "OrvikCode/tessaly/table/round_number.h"
#include "OrvikCode/tessaly/table/turn.h"
#include "kit/kivy.h"
#include "kit/ui_thread.h"

namespace tessaly {
namespace {

using Clock = std::chrono::system_clock;  // it goes on while a phone sleeps

struct Question {
    Step step = Step::none;
    std::string words;
    Clock::time_point since = Clock::now();
    bool is_table_heard = is_table_connected;  // all the time: it would have told that the step is over
    bool is_answered = false;
    bool is_answer_held = false;  // for want of a connection
    bool may_be_repeated = false;
};

Question question;
std::string words_over;    // of the last one that the server told to be over
unsigned step_number = 0;  // whoever waits under an older one waits no more

// The newest of what was told while the player was asked.
std::string held_news;

// By step: then the server goes on without the player. What answers no step can't wait at all.
constexpr std::array seconds_to_choose{0, 10, 30, 60, 60};

bool is_asked() { return question.step > Step::call && !question.is_answered; }

bool is_time_up() {
    // Nothing is told at the end of an offer.
    if (question.is_table_heard && question.step != Step::anti_call) return false;
    const double seconds = kit::pace * seconds_to_choose[static_cast<std::size_t>(question.step)];
    return Clock::now() - question.since > std::chrono::duration<double>(seconds);
}

// Called by the channel with each answer, and what it returns when the answer is about to leave.
py::object hold_answer() {
    // A round is started: of several taps the last one counts.
    if (question.step == Step::none) ask(Step::none);
    question.is_answer_held = true;
    // A call can be tried again, until somebody has called.
    question.is_answered = question.step != Step::call;
    return py::cpp_function([number = step_number] {
        const bool holds = number == step_number && !is_time_up();
        if (holds) question.is_answer_held = false;
        return holds;
    });
}

}  // namespace

void ask(Step step, const std::string& words) {
    question = {.step = step, .words = words};
    ++step_number;
    if (const auto seat = GameScreen::human_player) {
        seat->ask_nothing();
        if (step == Step::play || step == Step::bottom) seat->ready_to_play.clear();
        if (step == Step::bottom) seat->ready_to_assign_bottom.clear();
        seat->is_anti_call_over = step != Step::anti_call;
    }
    show_answer_buttons();
}

void show_answer_buttons() {
    kit::post("answer buttons", [] {
        const auto seat = GameScreen::human_player;
        if (!seat || !is_at_table()) return;
        if (is_asked()) light_seat(0);
        const Step open = question.is_answered ? Step::none : question.step;
        if (open == Step::bottom) show_assign_button();
        else show_play_button(open == Step::play);
        if (open == Step::call)
            offer_first_call(seat->calling_card_counts, tr("正在发牌...", "Dealing cards..."));
        else light_calls(open == Step::anti_call ? seat->anti_suits : std::vector<Suit>());
    });
}

bool is_asked_already(const std::string& words) {
    // The channels know nothing of each other: a repetition can come after the news that its step is over.
    if (words == words_over) return true;
    if (question.words != words || is_time_up()) return false;
    const bool may_be_repeated = std::exchange(question.may_be_repeated, false);
    if (!question.is_answered || question.is_answer_held) return true;
    // The same suits are offered anew after a pass. No other question has the same words twice.
    if (!may_be_repeated && question.step == Step::anti_call) return false;
    // The answer was sent: it is lost, or has crossed the question, and then the table soon tells of it.
    rest(1);
    return question.words != words;
}

void expect_repetition() { question.may_be_repeated = true; }

void end_step(Step step) {
    if (step == Step::none || question.step != step) return;
    const Question ended = question;
    forget_question();
    if (step != Step::anti_call) words_over = ended.words;
    if (!ended.is_answered) post_for_round("held news", [] { show_after_choice(); });
}

void end_step() { end_step(question.step); }

void forget_question() {
    words_over.clear();
    ask(Step::none);
}

bool is_waiting_for(Step step) { return question.step == step && !question.is_answered; }

void answer_over(const py::object& channel) {
    is_table_connected = true;
    channel.attr("on_answer") = py::cpp_function(&hold_answer);
}

void table_falls_silent() { question.is_table_heard = false; }

void show_news(const std::string& text) {
    post_for_round("news", [text] {
        if (is_asked()) held_news = text;
        else status_line(text);
    });
}

void show_after_choice(const std::string& text) {
    const std::string news = std::exchange(held_news, "");
    status_line(text.empty() ? news : text);
}

void show_whose_turn(std::optional<int> player) {
    post_for_round("turn", [player] { light_seat(is_asked() ? 0 : player); });
}

void post_for_step(const char* name, std::function<void()> work, double delay) {
    post_for_round(
        name,
        [number = step_number, work = std::move(work)] {
            if (number == step_number) work();
        },
        delay);
}

void post_step(Step step, const std::string& words, std::function<void()> begin) {
    held_news.clear();
    ask(step, words);
    post_for_step("begin step", std::move(begin));
}

void wait_for_player(Step step, std::function<bool(HumanPlayer&)> has_chosen,
                     std::function<void(HumanPlayer&)> answer) {
    if (!is_waiting_for(step)) ask(step);
    const auto look = [number = ++step_number, seat = GameScreen::human_player,
                       has_chosen = std::move(has_chosen), answer = std::move(answer)] {
        if (number != step_number || seat != GameScreen::human_player) return false;
        if (is_time_up()) {
            forget_question();
            show_after_choice();
            return false;
        }
        if (!has_chosen(*seat)) return true;
        if (number != step_number) return false;
        question.is_answered = true;
        light_seat({});
        answer(*seat);
        show_answer_buttons();
        return false;
    };
    kit::from("kivy.clock", "Clock")
        .attr("schedule_interval")(kit::repeat("wait for the player", look), 0.1 * kit::pace);
}

}  // namespace tessaly
