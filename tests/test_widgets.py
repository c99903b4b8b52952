"""The widgets in a real window: what is seen, what can be tapped, and what is drawn."""
import http.server
import io
import os
import threading
import time
import zipfile

import pytest

os.environ.setdefault("KIVY_NO_ARGS", "1")
os.environ.setdefault("KIVY_NO_CONSOLELOG", "1")

from kivy.base import EventLoop
from kivy.clock import Clock
from kivy.core.text import LabelBase
from kivy.core.window import Window
from kivy.metrics import Metrics
from kivy.uix.boxlayout import BoxLayout
from PIL import Image as Picture

import OrvikCode
from OrvikCode.toplistview import LeaderBoardPanel
from OrvikCode.widgetry import *
from window import Finger, frames, tap, tap_at_once, until

ASSETS = os.path.dirname(OrvikCode.__file__)
LabelBase.register("Roboto", f"{ASSETS}/fonts/NotoSansSC-Regular.ttf", fn_bold=f"{ASSETS}/fonts/NotoSansSC-Bold.ttf")
THEMES = {
    "Default": ((0.26, 0.32, 0.61, 1), (0.9, 0.9, 0.9, 1)),
    "Morning": ((0.3, 0.5, 0.3, 1), (0.9, 0.1, 0.1, 1)),
    "Noon": ((0.3, 0.6, 0.7, 1), (0.9, 0.1, 0.1, 1)),
    "Afternoon": ((0.45, 0.35, 0.25, 1), (0.9, 0.9, 0.9, 1)),
    "Evening": ((0.2, 0.4, 0.7, 1), (0.9, 0.9, 0.1, 1)),
    "Night": ((0.4, 0.4, 0.3, 1), (1, 1, 1, 1)),
}


@pytest.fixture
def show():
    """Puts widgets side by side in the window."""
    EventLoop.ensure_window()
    if EventLoop.status != "started":
        EventLoop.start()
    before = Window.children[:]

    def place(*widgets):
        row = BoxLayout()
        for widget in widgets:
            row.add_widget(widget)
        Window.add_widget(row)
        frames()
        return row

    yield place
    for layer in Window.children[:]:
        if layer not in before:
            Window.remove_widget(layer)


def releases(widget):
    seen = []
    widget.bind(on_release=seen.append)
    return seen


def test_menu_mirrors_its_buttons_and_leaves_them_where_they_are(show):
    new, save = RoundedButtonImg(text="New Game"), RoundedButtonImg(text="Save", disabled=True)
    menu = KivyMenu(text="Menu", size_hint=(1, 0.45), font_size=15)
    row = show(menu, new)
    menu.register(new)
    menu.register(save)
    assert new.parent is row
    new_released, save_released = releases(new), releases(save)

    def choose(index):
        tap(menu)
        entry = menu.entries[index]
        shown = entry.text
        tap(entry)
        return shown

    assert choose(0) == "New Game" and new_released == [new]
    assert choose(1) == "Save" and save_released == []
    menu.list.dismiss()
    frames(30)
    new.text, save.disabled = "新游戏", False
    assert choose(0) == "新游戏" and choose(1) == "Save"
    assert len(new_released) == 2 and save_released == [save]


def test_hidden_button_is_out_of_sight_and_reach_and_comes_back_enabled(show):
    assign, play = RoundedButtonImg(text="Assign"), RoundedButtonImg(text="Play")
    row = show(assign, play)
    width, seen = play.width, releases(assign)
    assign.disabled = True
    assign.hide()
    assign.hide()
    assign.disabled = False
    frames()
    assert assign.opacity == 0 and play.width == row.width
    tap(assign)
    assert seen == []
    assign.show()
    frames()
    assert assign.opacity == 1 and not assign.disabled and play.width == width
    tap(assign)
    assert seen == [assign]


@pytest.mark.parametrize("kind", [RoundedButtonImg, ImageButton, ScalableCheckBox])
def test_a_press_ends_when_the_button_is_disabled(show, kind):
    button = kind()
    show(button)
    seen = releases(button)
    for is_lit_again in (False, True):
        finger = Finger(*button.to_window(*button.center))
        EventLoop.post_dispatch_input("begin", finger)
        assert button.state == "down"
        button.disabled = True
        assert button.state == "normal"
        button.disabled = not is_lit_again
        EventLoop.post_dispatch_input("end", finger)
        button.disabled = False
    assert seen == []
    tap(button)
    assert seen == [button]


def luminance(colour):
    linear = [c / 12.92 if c <= 0.04045 else ((c + 0.055) / 1.055) ** 2.4 for c in colour[:3]]
    return 0.2126 * linear[0] + 0.7152 * linear[1] + 0.0722 * linear[2]


def drawn_contrast(widget):
    """Between the text and that part of the plate, beside it, which is closest to it."""
    shot = widget.export_as_image()
    picture = Picture.frombytes("RGBA", shot.texture.size, shot.texture.pixels).convert("RGB")

    def shades(left, right):
        part = picture.crop((left, 12, right, picture.height - 12))
        return [luminance([c / 255 for c in colour]) for _, colour in part.getcolors(1 << 20)]

    plate, everything = shades(2, 5), shades(12, picture.width - 12)
    return max((max(everything) + 0.05) / (max(plate) + 0.05), (min(plate) + 0.05) / (min(everything) + 0.05))


@pytest.mark.parametrize("theme", THEMES)
def test_text_can_be_read_on_every_theme(show, theme):
    plate, text = THEMES[theme]
    button, down, off = (RoundedButtonImg(text="MMMM", font_size=60) for _ in range(3))
    label = RoundedLabel(text="MMMM", font_size=60, color=text)
    tile = RoundedButtonImg(text="85", font_size=60, flat_bg=True, flat_disabled_color=(0.9, 0.9, 0.9, 0.9),
                            disabled=True)
    tile.set_text_color((0.9, 0.1, 0.1, 1))
    for widget in (button, down, off, label):
        widget.set_bg_color(plate)
        widget.set_text_color(text)
    down.state, off.disabled = "down", True
    show(button, down, off, label, tile)
    for widget in (button, down, off, label, tile):
        assert drawn_contrast(widget) >= 4.5
    assert tuple(button.color) == pytest.approx(text)


@pytest.mark.parametrize("text", ["Play", "Default Settings", "Incomprehensibilities", "查看排名相近的玩家",
                                  "Your account was used to sign in on another device. Please sign in again.",
                                  "您的账号已在另一台设备上登录。\n本机已退出，请重新登录后继续游戏。"])
@pytest.mark.parametrize("kind", [RoundedLabel, RoundedButtonImg])
def test_captions_stay_inside(show, kind, text):
    for size in ((90, 60), (200, 60), (400, 120)):
        widget = kind(text=text, font_size=26, size_hint=(None, None), size=size)
        show(widget)
        assert 0 < widget.texture_size[0] <= size[0] and 0 < widget.texture_size[1] <= size[1]
        assert widget.font_size == 26


@pytest.mark.parametrize("kind", [RoundedLabel, RoundedButtonImg])
@pytest.mark.parametrize("density", [1, 3])
def test_a_caption_keeps_its_size_where_its_line_fits(show, density, kind, monkeypatch):
    monkeypatch.setattr(Metrics, "density", density)
    for text, width, height, size in [("Play ...", 64, 20, 15), ("Robin (Level: 1)", 130, 20, 12), ("Add Friend", 90, 15, 10),
                                      ("一起玩", 52, 20, 14)]:
        widget = kind(text=text, font_size=size * density, size_hint=(None, None), size=(width * density, height * density))
        show(widget)
        assert widget._label.options["font_size"] == size * density, text


def test_colours_may_be_left_out(show):
    button = RoundedButtonImg(text="Join", color=None)
    colour = button.bg_color
    button.set_bg_color(None)
    assert button.bg_color == colour


@pytest.mark.parametrize("mode, size", [("contain", [100, 100]), ("fill", [300, 100]), ("scale-down", [2, 2])])
def test_fit_mode(show, tmp_path, mode, size):
    Picture.new("RGB", (2, 2), "red").save(tmp_path / "small.png")
    image = AvatarImageButton(source=str(tmp_path / "small.png"), fit_mode=mode, size_hint=(None, None), size=(300, 100))
    show(image)
    assert list(image.norm_image_size) == size


@pytest.fixture
def web():
    """Pictures from the web: /<width>.png answers after a while, anything else is missing."""

    class Pictures(http.server.BaseHTTPRequestHandler):
        def do_GET(self):
            name = self.path.strip("/").removesuffix(".png")
            time.sleep(0.3)
            self.send_response(200 if name.isdigit() else 404)
            self.end_headers()
            if name.isdigit():
                data = io.BytesIO()
                Picture.new("RGB", (int(name), 8), "blue").save(data, "PNG")
                self.wfile.write(data.getvalue())

        def log_message(self, *_):
            pass

    server = http.server.ThreadingHTTPServer(("127.0.0.1", 0), Pictures)
    threading.Thread(target=server.serve_forever, daemon=True).start()
    yield f"http://127.0.0.1:{server.server_port}"
    server.shutdown()


def test_avatar_falls_back_until_its_picture_is_there(show, web, tmp_path):
    Picture.new("RGB", (5, 5), "red").save(tmp_path / "own.png")
    own = str(tmp_path / "own.png")
    avatar = RobustImage(source="nowhere.zip", fallback_source=own, fit_mode="contain", anim_delay=2)
    show(avatar)

    def width():
        return avatar.texture.width

    assert width() == 5
    avatar.source = f"{web}/21.png"
    assert width() == 5
    assert until(lambda: width() == 21)
    # The picture that was asked for last stays, whichever arrives last.
    avatar.source = f"{web}/31.png"
    avatar.source = f"{web}/missing"
    assert not until(lambda: width() != 5, 1.5)
    avatar.source = own
    avatar.nocache = True
    Picture.new("RGB", (9, 9), "red").save(own)
    avatar.reload()
    assert width() == 9


def test_switch_leaves_flipping_to_its_handler(show):
    switch, box = ColoredSwitch(active=True), ScalableCheckBox()
    show(switch, box)
    seen = releases(switch)
    tap(switch)
    tap(box)
    assert seen == [switch] and switch.active and box.active
    switch.disabled = box.disabled = True
    tap(switch)
    tap(box)
    assert seen == [switch] and box.active


def test_spinner_takes_the_chosen_value(show):
    spinner = StyledSpinner(text="Dark", values=["Dark", "Light"], selected_font_size=15, dropdown_height=30,
                            dropdown_font_size=15, item_bg_color=(0.2, 0.2, 0.2, 0.8), text_color=(1, 1, 1, 1), size_hint=(1, 0.2))
    spinner.set_panel_color((0, 0, 0, 1), "Dark")
    show(spinner)
    seen = []
    spinner.bind(text=lambda _, text: seen.append(text))
    tap(spinner)
    entries = spinner.list.container.children[::-1]
    assert [entry.text for entry in entries] == ["Dark", "Light"]
    tap(entries[1])
    assert seen == ["Light"]


def test_code_can_be_typed_and_pasted(show):
    code = VerificationCodeInput(font_size=20, box_spacing=5, bg_color=(0, 0, 0, 1), text_color=(1, 1, 1, 1))
    show(code)
    code.field.insert_text("12")
    assert not code.is_complete()
    code.field.insert_text(" 34-567 ")
    assert code.is_complete() and code.get_code() == "123456"
    assert [box.text for box in code.boxes] == list("123456")


def test_password_reaches_its_field_both_ways(show):
    field = PasswordField(font_size=15)
    show(field)
    field.field.insert_text("tiger")
    assert field.text == "tiger" and field.field.password
    field.text = ""
    assert field.field.text == ""
    tap(field.eye)
    assert not field.field.password


def test_tabs_show_the_chosen_page(show):
    tabs = CustomTabbedPanel(tab_names=["Stats", "Friends"], font_size=15, tab_height=40, btn_bg_color=(0, 0, 1, 1),
                             btn_text_color=(1, 1, 1, 1))
    pages = RoundedLabel(text="1"), RoundedLabel(text="2")
    for index, page in enumerate(pages):
        tabs.set_tab_content(index, page)
    show(tabs)
    assert pages[0].parent and not pages[1].parent
    tap(tabs.tabs[1])
    assert pages[1].parent and not pages[0].parent


def dialog_with(button, **place):
    return DialogFrame(title="Reminder", size_hint=(0.5, 0.5), content=button, **place)


def test_tap_is_not_taken_by_a_dialog_that_has_just_come_or_gone(show):
    """Neither by the one above nor by what it uncovers, but by what has lain beside it all the time."""
    seen = []
    below, beside = (RoundedButtonImg(text=name, on_release=lambda button: seen.append(button.text))
                     for name in ("below", "beside"))
    row = show(below, beside)
    below.size_hint_x = 9
    frames()
    ok = RoundedButtonImg(text="OK", on_release=lambda button: seen.append(button.text))
    dialog = dialog_with(ok)
    ok.bind(on_release=dialog.dismiss)
    for opened_again in range(2):
        seen.clear()
        dialog.open()
        frames(2)
        for place in (ok, beside):  # beside it a tap would close the dialog
            tap_at_once(place)
        assert not seen and dialog.parent
        tap(ok)
        tap_at_once(ok)
        assert seen == ["OK"]
        assert until(lambda: not dialog.parent)
        frames(1)
        tap_at_once(below)
        assert seen == ["OK"]
        tap_at_once(beside)
        assert seen == ["OK", "beside"]
        tap(below)
        assert seen == ["OK", "beside", "below"]
    dialog.open()
    tap(beside)
    assert until(lambda: not dialog.parent)
    frames(1)
    tap_at_once(beside)  # to close it, once more
    assert seen == ["OK", "beside", "below"] and row.parent


def test_something_new_without_a_place_keeps_taps_away_for_a_moment_only(show):
    class Lost(BoxLayout):
        def to_window(self, *_):
            raise RuntimeError("nowhere")
    button, lost = RoundedButtonImg(text="Play"), Lost()
    show(button, lost)
    seen = releases(button)
    shows_new(lost)
    frames()
    tap_at_once(button)
    assert not seen
    tap(button)
    assert seen


def test_tap_that_waited_is_meant_for_what_was_seen(show):
    seen = []
    show()
    dialog = dialog_with(RoundedButtonImg(text="Accept", on_release=seen.append))
    dialog.open(animation=False)
    frames()
    Clock.schedule_once(lambda _: time.sleep(0.6))
    frames(1)
    frames(1)  # takes all that long, and then hears what was tapped meanwhile
    tap_at_once(dialog.content)
    assert not seen
    tap(dialog.content)
    assert seen


def test_finger_that_was_down_before_acts_on_what_it_touched(show):
    seen = []
    button = RoundedButtonImg(text="Play", on_release=lambda _: seen.append("Play"))
    show(button)
    dialog = dialog_with(RoundedButtonImg(text="Join", on_release=lambda _: seen.append("Join")))
    assert until(lambda: not is_new_at(*button.center))
    finger = Finger(*button.center)
    EventLoop.post_dispatch_input("begin", finger)
    dialog.open(animation=False)
    frames()
    EventLoop.post_dispatch_input("end", finger)
    assert seen == ["Play"] and dialog.parent


def test_tall_dialog_stays_in_the_window(show):
    dialog = DialogFrame(title="Reminder", size_hint=(0.5, 0.8), pos_hint={"center_y": 0.65})
    dialog.open(animation=False)
    frames()
    assert dialog.top == pytest.approx(Window.height)
    assert dialog.height == 0.8 * Window.height
    dialog.dismiss(animation=False)


def test_avatar_becomes_a_square_png(tmp_path):
    photo, packed, text = tmp_path / "me.jpg", tmp_path / "fox.zip", tmp_path / "notes.png"
    Picture.new("RGB", (600, 300), "green").save(photo)
    with zipfile.ZipFile(packed, "w") as archive:
        archive.write(photo, "1.jpg")
    text.write_text("no picture")
    for path in (photo, str(packed)):
        name, mime, data = AvatarImageUpload.avatar_to_image_bytes(file_path=path)
        picture = Picture.open(io.BytesIO(data))
        assert (name[-4:], mime, picture.format) == (".png", "image/png", "PNG") and picture.width == picture.height
    for path in (text, tmp_path / "missing.png"):
        with pytest.raises(AvatarImageError, match="picture"):
            AvatarImageUpload.avatar_to_image_bytes(file_path=path)


def test_avatar_picker_hands_over_the_confirmed_picture(show, tmp_path):
    for name in ("a.png", "b.png"):
        Picture.new("RGB", (20, 20), "red").save(tmp_path / name)
    (tmp_path / "notes.txt").write_text("")
    show()
    picker = AvatarPicker(start_path=str(tmp_path), title="Pick", language="ENG", title_color=(1, 1, 1, 1),
                          title_align="center", title_size=15, font_size=15, size_hint=(0.6, 0.8))
    chosen = []
    picker.bind(on_choose=lambda picker, path: chosen.append(path))
    picker.open()
    frames(30)
    pictures = [tile for tile in picker.grid.children[::-1] if hasattr(tile, "picture_path")]
    assert len(pictures) == 2
    tap(picker.confirm)
    tap(pictures[1])
    assert chosen == []
    tap(picker.confirm)
    assert chosen == [str(tmp_path / "b.png")]
    picker.dismiss(animation=False)


@pytest.mark.parametrize("players", [
    {"score": [{"user_id": 7, "nickname": "Robin", "score": 90}, {"user_id": 8, "nickname": "Lin", "score": 80},
               {"user_id": 9, "nickname": "Sue", "score": 70}]},
    [{"category": "score", "players": [{"id": 7, "name": "Robin", "value": 90}, {"id": 8, "name": "Lin", "value": 80}]}],
    {"score": None, "strange": ["text", 3, None]},
])
def test_leaderboard_shows_players_and_closes_itself(show, players):
    panel = LeaderBoardPanel(lst_players=players, num_to_show=2, language="ENG", my_user_id=None,
                             btn_bg_color=(0, 0, 1, 1), btn_text_color=(1, 1, 1, 1))
    panel.size_hint, panel.font_sp = (0.6, 0.85), 21
    row = show(panel)
    labels = [widget for widget in panel.walk() if isinstance(widget, RoundedLabel)]
    names = [label.text for label in labels if label.text in ("Robin", "Lin", "Sue")]
    assert names == (["Robin", "Lin"] if "Robin" in str(players) else [])
    assert {label.font_size for label in labels} == {21}
    tap(next(widget for widget in panel.walk() if getattr(widget, "text", "") == "Close"))
    assert panel not in row.children


def test_tile_with_nothing_to_show_stays_quiet(show):
    tile = RoundedButtonImg(image_source=f"{ASSETS}/images/empty.png", flat_bg=True, disabled=True)
    show(tile)

    def brightness():
        shot = tile.export_as_image().texture
        return max(Picture.frombytes("RGBA", shot.size, shot.pixels).convert("RGB").getpixel((20, 20)))

    assert brightness() < 100
    tile.image_source = f"{ASSETS}/cards/spade.png"
    frames()
    assert brightness() > 200


def test_card_stays_sharp_at_a_third_of_its_size(show, tmp_path):
    stripes = Picture.new("L", (390, 450))
    stripes.putdata([255 * (x // 6 % 2) for _ in range(450) for x in range(390)])
    stripes.save(tmp_path / "stripes.png")
    show(FitImage(source=str(tmp_path / "stripes.png"), size_hint=(None, None), size=(130, 150), fit_mode="fill"))
    shot = Picture.open(Window.screenshot(str(tmp_path / "shot.png"))).convert("L")
    line = shot.crop((10, shot.height - 75, 120, shot.height - 74))
    assert sum(line.histogram()[64:192]) < 0.25 * line.width
