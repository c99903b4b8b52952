#include "OrvikCode/tessaly/online/place_wait.h"

#include <utility>

#include "OrvikCode/tessaly/common/dialogs.h"
#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/table/game_screen.h"
#include "OrvikCode/tessaly/table/round_number.h"

namespace tessaly {
namespace {

constexpr double longest_wait = 20;  // seconds without a new game

bool is_waiting_for_place = false;

}  // namespace

void wait_for_place() {
    status_line(tr("等待当前牌局结束...", "Waiting for current game to finish..."));
    // The online table has no such button, and while cards are dealt it is off already.
    const py::object new_game = py::getattr(GameScreen::root(), "new_button", py::none());
    if (new_game.is_none() || py::bool_(new_game.attr("disabled"))) return;
    new_game.attr("disabled") = true;
    is_waiting_for_place = true;
    post_for_round("end of the wait", end_wait_for_place, longest_wait);
}

void end_wait_for_place() {
    if (!std::exchange(is_waiting_for_place, false)) return;
    const py::object new_game = py::getattr(GameScreen::root(), "new_button", py::none());
    if (!new_game.is_none()) new_game.attr("disabled") = false;
}

}  // namespace tessaly
