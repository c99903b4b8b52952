/*
 * Runs a whole round as a straight sequence of phases on the worker. play_round builds one Round,
 * fills it from a saved game or a new deal, and hands the same object to set-up, tricks and
 * scoring. A stop becomes RoundStopped in go_on and unwinds through whatever phase is running to
 * play_game_with_gui; a phase that merely finds nothing to play answers false instead.
 */
#include "OrvikCode/tessaly/round/round.h"

#include "OrvikCode/tessaly/globals.h"
#include "OrvikCode/tessaly/table/round_number.h"
#include "OrvikCode/tessaly/table/table_tasks.h"
#include "kit/log.h"
#include "kit/ui_thread.h"

namespace tessaly {
namespace {

void begin() {
    disable({"login_button"});
    isConnected = is_connected();
    // A stop that came during the connection check takes effect here, before anything is shown.
    go_on(!stopped());
    if (isConnected) return;
    show_status(tr("离线模式下无法享用一些功能。", "Some features are not available in offline mode."));
    rest(0.3);
}

// While cards are dealt there is a sound and no help; both end however the deal ends.
class Dealing {
  public:
    Dealing() {
        start_deal_sound();
        disable({"help_button", "new_button"});
    }
    ~Dealing() {
        // The destructor also runs while RoundStopped unwinds, and an exception leaving it then
        // would end the program.
        kit::guarded("ending the deal", [this] {
            // Not only for this round: a stopped one gives Help back, too.
            kit::post("help after the deal", [help = help_] { help.attr("disabled") = false; });
            stop_deal_sound();
        });
    }

  private:
    // Fetched before the constructor's body runs. The posted lambda takes its own copy, because
    // this object may be gone when it runs.
    py::object help_ = GameScreen::root().attr("help_button");
};

Cards deal(Round& round) {
    kit::log_info("------------ Dealing cards ------------");
    Cards bottom;
    {
        // The inner scope ends the sound as soon as the deal is over, not at the end of the
        // function.
        const Dealing dealing;
        bottom = deal_cards_gui(round);
    }
    kit::log_debug("Bottom cards after dealing: " + rulecraft::text(bottom));
    kit::log_info("------------ Cards dealt ------------");
    return bottom;
}

void clear_table() {
    post_for_round("clear labels", [] { GameScreen::clear_host_label(); });
    clear_tricks();
}

// Answers whether there is a round to play.
bool begin_new_round(Round& round) {
    kit::log_info("------ Starting a new round. ------");
    clear_table();
    show_status(tr("开始新的一局", "Starting a new round"));
    show_bottom(bottom_face_down);
    // Must precede the deal, which sorts the hand and names the called card by this rank.
    GameScreen::trump_rank = rulecraft::lead_rank;

    const Cards bottom = deal(round);
    if (bottom.empty()) {
        // play_round returns at once after this, without leave_table_idle, so the buttons are
        // given back here.
        enable({"new_button", "login_button"});
        return false;
    }
    pick_up_bottom(round, bottom);
    lay_bottom(round);
    if (!settle_trump(round)) return false;
    form_sides(round);
    return true;
}

void play_round() {
    begin();
    const bool is_saved = saved_hands.has_value();
    // A saved round takes the trump that GameScreen already holds; a new one starts without a
    // call.
    Round round(is_saved ? GameScreen::trump() : rulecraft::Trump());
    if (!(is_saved ? take_up_saved_round(round) : begin_new_round(round))) return;
    make_table_ready(round);
    play_tricks(round);
    score_round(round);
    leave_table_idle();
}

}  // namespace

void rest(double seconds) { go_on(pause(seconds)); }

// `bots` points into `human` and `computers`, so those must be declared first. A copied or moved
// Round would still point at the computers of the old one.
Round::Round(const rulecraft::Trump& trump)
    : human(std::make_shared<HumanPlayer>(0, trump)),
      computers{rulecraft::Seat(1, trump), rulecraft::Seat(2, trump), rulecraft::Seat(3, trump)},
      bots{human.get(), &computers[0], &computers[1], &computers[2]} {
    human->player_records = py::cast(player_records);
    human->nickname = params.nickname;
    human->ask_nothing();  // before it is the player's turn
}

std::array<Cards, 4> Round::hands() const {
    return {bots[0]->hand, bots[1]->hand, bots[2]->hand, bots[3]->hand};
}

void play_game_with_gui(int) {
    try {
        play_round();
    } catch (const RoundStopped&) {
        // A stop leaves the buttons as they are; only an error hands them back, so that the player
        // can start again.
        kit::log_info("The round was stopped.");
    } catch (...) {
        kit::log_exception("The round ended with an error");
        enable({"new_button", "login_button"});
    }
}

void show_scores() {
    post_for_round("scores", [] {
        // Read when the posted call runs, so a partner revealed in the meantime is taken into
        // account.
        if (!is_partner_revealed) return GameScreen::update_player_score(saved_scores);
        GameScreen::update_score_display();
        GameScreen::clear_player_score();
        GameScreen::update_partner_label();
    });
}

}  // namespace tessaly
