"""Both tables as a new player finds them, alone and with friends: one window, no round."""
import contextlib
import itertools
from types import SimpleNamespace

import pytest

from OrvikCode import tessaly  # prepares Kivy's environment, so it comes first

from kivy.core.window import Window

from OrvikCode.buddyview import FriendsPanel
from window import frames, tap, until

Game = tessaly.GameScreen


def new_table():
    return tessaly.SinglePlayerScreen(name="single_player")


def friends_table():
    return tessaly.MultiPlayerScreen(name="multi_player")


@contextlib.contextmanager
def on_show(screen):
    Window.add_widget(screen)
    Game.game_app = screen
    tessaly.hideshow_assign_button(True)
    frames(8)
    yield screen
    Window.remove_widget(screen)
    Game.game_app = None


@pytest.fixture
def screen():
    with on_show(new_table()) as shown:
        yield shown


@pytest.mark.parametrize("new_table, name, captions", [
    (new_table, "single_player",
     "called_label trump_label score_label help_button friend_button new_button load_button save_button "
     "settings_button history_button language_button login_button dashboard_button assign_button play_button "
     "auto_play_button game_menu"),
    (friends_table, "multi_player",
     "called_label trump_label score_label start_button chat_button mute_button leave_button assign_button "
     "play_button"),
])
def test_widgets_are_where_the_application_looks_for_them(new_table, name, captions):
    screen = new_table()
    root = screen.root
    assert screen.name == name and screen.children == [root]
    assert root.children[::-1] == [root.top_bar, root.player2_trick_box, root.player3_box.parent,
                                   root.player0_trick_box, root.message_bar, root.calling_layout, root.bottom_bar]
    for entry, names in {"player_trick_box": "trick_box", "player_img": "img", "player_name_label": "nickname_label",
                         "player_title_label": "title_label", "player_host_label": "host_label"}.items():
        assert getattr(root, entry) == [getattr(root, f"player{player}_{names}") for player in range(4)]
    assert root.translatable_widgets == [getattr(root, name) for name in captions.split()]
    borrowed = (root.level_star, root.title_belt, root.level_up_img, root.title_up_img, root.exp_progress_bar,
                root.level_value_label, root.title_value_label, root.win_value_label, root.lose_value_label,
                root.best_value_label, root.worst_value_label)
    assert not set(borrowed) & set(root.walk())


@contextlib.contextmanager
def window_of(size, language):
    before = Window.size
    Window.size = size
    try:
        assert until(lambda: tuple(Window.size) == size)
        tessaly.set_gui_language(language, True)
        yield
    finally:
        tessaly.set_gui_language("ENG", True)
        Window.size = before


def check_places(root, size):
    root.message_label.text = tessaly.play_message_0
    frames()

    def place(widget, width=None, height=None):
        x, y = widget.to_window(*widget.center)
        width, height = width or widget.width, height or widget.height
        return x - width / 2, y - height / 2, x + width / 2, y + height / 2

    places = {name: place(getattr(root, name)) for name in (
        "help_box called_box trump_box score_box player2_box new_box dashboard_box login_box start_box chat_box "
        "player3_box player1_box player0_box play_button auto_play_button").split() if hasattr(root, name)}
    places |= {f"call {i}": place(button) for i, button in enumerate(root.calling_buttons)}
    places["status line"] = place(root.message_label, *root.message_label.texture_size)
    for (one, a), (other, b) in itertools.combinations(places.items(), 2):
        assert a[2] <= b[0] or b[2] <= a[0] or a[3] <= b[1] or b[3] <= a[1], (one, a, other, b)
    for name, (left, bottom, right, top) in places.items():
        assert left >= 0 and bottom >= 0 and right <= size[0] and top <= size[1], name


@pytest.mark.parametrize("size", [(800, 600), (1280, 800), (1920, 1080)])
@pytest.mark.parametrize("language", ["ENG", "CHN"])
@pytest.mark.parametrize("new_table", [new_table, friends_table])
def test_nothing_covers_anything_else(new_table, size, language):
    with window_of(size, language), on_show(new_table()) as screen:
        check_places(screen.root, size)


@pytest.mark.parametrize("size, letters", [((480, 360), 7.5), ((960, 600), 22.5)])  # the latter are a tablet's
@pytest.mark.parametrize("language", ["ENG", "CHN"])
def test_the_usual_names_are_shown_whole(size, letters, language):
    with window_of(size, language), on_show(new_table()) as screen:
        names = screen.root.player_name_label
        for shown in ([label.text for label in names], [f"Player_{seat}" for seat in range(4)]):
            for label, text in zip(names, shown):
                label.text, label.font_size = text, letters
            frames()
            assert not any(label.is_shortened for label in names), shown


def test_a_theme_colours_the_buttons_of_an_open_panel_and_no_more(screen):
    friend = {"id": 7, "nickname": "Ann"}
    service = SimpleNamespace(list_friends=lambda: (True, "", [friend], {}), list_inbox=lambda: (True, "", []),
                              list_outbox=lambda: (True, "", []))
    panel = FriendsPanel(service, btn_bg_color=tessaly.button_color, btn_text_color=tessaly.bn_text_color)
    screen.root.add_widget(panel)
    assert until(lambda: panel.grid.children)
    row, = panel.grid.children
    others = panel.info_label, panel.email_input, row.name_label, row.lbl_together
    looks = [list(widget.bg_color) for widget in others]
    before = tessaly.background_theme
    tessaly.on_theme_selected(None, "Noon")
    try:
        assert [list(widget.bg_color) for widget in others] == looks
        for button in (panel.btn_close, row.btn_unfriend, screen.root.help_button):
            assert tuple(button.bg_color) == pytest.approx(tessaly.THEMES["Noon"]["button_bg"])
    finally:
        tessaly.on_theme_selected(None, before)


@pytest.mark.parametrize("signed_in", [True, False])
def test_what_can_be_pressed_before_the_first_round(monkeypatch, signed_in):
    monkeypatch.setattr(tessaly, "IS_LOGGED_IN", signed_in)
    root = new_table().root
    assert not root.new_button.disabled
    assert root.load_button.disabled != signed_in
    assert root.login_button.text == (tessaly.logout_button_text if signed_in else tessaly.login_button_text)
    for button in (*root.calling_buttons, root.assign_button, root.play_button, root.auto_play_button,
                   root.save_button, root.history_button, root.called_img, root.trump_img, root.score_label_2):
        assert button.disabled


def test_before_the_first_game_with_friends_only_the_host_buttons_wait():
    root = friends_table().root
    for button, enabled in ((root.start_button, True), (root.leave_button, True), (root.chat_button, True),
                            (root.mute_button, False), (root.assign_button, False), (root.play_button, False)):
        assert button.disabled != enabled


def test_a_call_among_friends_goes_to_the_server(monkeypatch):
    calls = []
    monkeypatch.setattr(tessaly, "table_ws", SimpleNamespace(call_card=lambda suit, seat: calls.append((suit, seat))))
    monkeypatch.setattr(tessaly, "my_seat_no", 0)
    with on_show(friends_table()) as screen:
        Game.is_called = False
        Game.human_player = tessaly.HumanPlayer(0, None, "7")
        for button in screen.root.calling_buttons:
            button.disabled = False
            tap(button)
    assert calls == [(suit, 0) for suit in "♠♥♣♦"]


def test_a_long_nickname_keeps_its_beginning(screen):
    label = screen.root.player_name_label[3]
    label.text = "Maximilian_von_1998"
    frames()
    assert label.texture_size[0] <= label.width and label.is_shortened


def test_a_long_notice_stays_on_the_table(screen):
    line = screen.root.message_label
    for text, widest in (("牌" * 100, Window.width), ("牌", 2 * line.font_size)):
        line.text = text
        frames()
        assert line.texture_size[0] < widest


def test_a_suit_button_calls_its_suit(screen):
    for suit, button in zip("♠♥♣♦", screen.root.calling_buttons):
        tessaly.clear_game_state()
        Game.human_player = tessaly.HumanPlayer(0, None, "7")
        Game.bottom_cards = []
        button.disabled = False
        tap(button)
        assert (Game.host_player, tessaly.called_suit) == (0, suit)
    tessaly.clear_game_state()


def test_notices_of_the_start_wait_on_the_status_line(monkeypatch):
    monkeypatch.setattr(tessaly, "exp_award_msg", "a bonus")
    monkeypatch.setattr(tessaly, "app_version_msg", "")
    assert new_table().root.message_label.text == "a bonus"
    monkeypatch.setattr(tessaly, "app_version_msg", "a new version")
    assert new_table().root.message_label.text == "a new version"


def test_a_short_list_of_avatars_leaves_the_usual_ones(monkeypatch):
    monkeypatch.setattr(tessaly, "avatar_files", ["avatar_3.zip"])
    root = new_table().root
    assert [image.source for image in root.player_img] == ["avatar_3.zip", *tessaly.avatar_files_default[1:]]
