/*
 * Binds posted work and waiting threads to one stay by its number. The number grows when a stay
 * begins and when it ends, so work posted before either is dropped when its time comes. Beginning
 * a stay also closes table_is_ready, which holds waiting threads back until let_events_come().
 */
#include "OrvikCode/tessaly/online/stay.h"

#include <utility>

#include "OrvikCode/tessaly/common/dialogs.h"
#include "OrvikCode/tessaly/online/course.h"
#include "OrvikCode/tessaly/state/services.h"
#include "OrvikCode/tessaly/table/game_screen.h"
#include "kit/event_flag.h"
#include "kit/ui_thread.h"

namespace tessaly {
namespace {

unsigned stay_number = 0;

// Never destroyed, so a thread still waiting at exit keeps a valid flag. It starts set, as there
// is no table to wait for before the first stay.
kit::EventFlag& table_is_ready = *[] {
    auto* flag = new kit::EventFlag;
    flag->set();
    return flag;
}();

}  // namespace

bool is_at_table() {
    const py::object screen = py::getattr(GameScreen::game_app, "name", py::none());
    return my_seat_no && !screen.equal(py::str("single_player"));
}

void post_for_stay(const char* name, std::function<void()> work, double delay) {
    kit::post(
        name,
        [number = stay_number, work = std::move(work)] {
            if (number == stay_number) work();
        },
        delay);
}

void post_face(const Face& face) {
    post_for_stay("seat", [face] {
        GameScreen::update_player_local_display(face.player, face.nickname, face.avatar, face.title_level);
    });
}

void begin_stay() {
    ++stay_number;
    table_is_ready.clear();
    ws_mgr.attr("at_table") = true;
}

void let_events_come() { table_is_ready.set(); }

bool wait_for_table() {
    const unsigned arrived = stay_number;
    // The UI thread is the one that makes the table ready.
    while (!table_is_ready.is_set() && !kit::is_ui_thread()) table_is_ready.wait(1);
    return arrived == stay_number;
}

void end_stay() {
    round_is_over();
    ++stay_number;
    is_table_host = false;
    ws_mgr.attr("at_table") = false;
}

void show_single_player_table() {
    GameScreen::screen_switch(false);
    GameScreen::human_player.reset();
}

void lose_seat(const std::string& news) {
    // Has to come before the post below, which would otherwise carry the old number and be
    // dropped. If another stay begins first, the post is dropped and leaves the new table alone.
    end_stay();
    my_seat_no.reset();
    table_seats = table_seats_default;
    post_for_stay("lose seat", [news] {
        show_single_player_table();
        status_line(news);
    });
}

}  // namespace tessaly
