#include "OrvikCode/tessaly/online/course.h"

#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/online/question.h"
#include "OrvikCode/tessaly/online/stay.h"
#include "OrvikCode/tessaly/table/game_screen.h"
#include "OrvikCode/tessaly/table/table_tasks.h"
#include "OrvikCode/tessaly/table/turn.h"

namespace tessaly {
namespace {

bool is_round_on = false;

}  // namespace

void round_begins() {
    is_round_on = true;
    show_manager_buttons();
}

void forget_round() {
    is_round_on = false;
    end_any_step();
    stop_deal_sound();
}

void round_is_over() {
    forget_round();
    enable({"leave_button"});
    disable_calling_buttons();
    hideshow_assign_button(true);
    show_turn({});
    show_manager_buttons();
}

void show_manager_buttons() {
    post_for_stay("manager's buttons", [] {
        const py::object table = GameScreen::root();
        table.attr("start_button").attr("disabled") = !is_table_host || is_round_on;
        table.attr("mute_button").attr("disabled") = !is_table_host;
    });
}

}  // namespace tessaly
