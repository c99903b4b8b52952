#!/usr/bin/env python3
"""Shows every widget and every card, in both themes and languages, and takes their pictures.

    PYTHONPATH=build tests/gallery/gallery.py [--size 1000x700] [--shots FOLDER] [--pages controls,cards]

Without --shots the pages stay on screen; the arrow keys turn them.
"""
import argparse
import os
import sys

options = argparse.ArgumentParser(description=__doc__, formatter_class=argparse.RawDescriptionHelpFormatter)
options.add_argument("--size", default="800x600")
options.add_argument("--shots", help="save a picture of each page in this folder and end")
options.add_argument("--pages", help="only these, separated by commas")
args = options.parse_args()
os.environ["KIVY_NO_ARGS"] = "1"

from kivy.config import Config

WIDTH, HEIGHT = (int(n) for n in args.size.split("x"))
Config.set("graphics", "width", WIDTH)
Config.set("graphics", "height", HEIGHT)

import OrvikCode

ROOT = os.path.dirname(OrvikCode.__file__)

from kivy.core.text import LabelBase
from kivy.resources import resource_add_path

for folder in ("images", "cards", "avatars", "fonts"):
    resource_add_path(os.path.join(ROOT, folder))
LabelBase.register("Roboto", os.path.join(ROOT, "fonts/NotoSansSC-Regular.ttf"),
                   fn_bold=os.path.join(ROOT, "fonts/NotoSansSC-Bold.ttf"))

from kivy.app import App
from kivy.clock import Clock
from kivy.core.window import Window
from kivy.uix.boxlayout import BoxLayout
from kivy.uix.gridlayout import GridLayout
from kivy.uix.label import Label

from OrvikCode.toplistview import LeaderBoardPanel
from OrvikCode.widgetry import *

BUTTONS = {"Dark": ((0.26, 0.32, 0.61, 1), (0.9, 0.9, 0.9, 1)), "Light": ((0.3, 0.6, 0.7, 1), (0.9, 0.1, 0.1, 1))}
INPUTS = {"Dark": ((0.2, 0.2, 0.2, 0.8), (1, 1, 1, 1)), "Light": ((0.8, 0.8, 0.8, 0.8), (0, 0, 0, 1))}
WINDOW_TEXT = {"Dark": (1, 1, 1, 1), "Light": (0, 0, 0, 1)}
SCALE = min(WIDTH / 800, HEIGHT / 600)
FONT = 15 * SCALE
GAP = 10 * SCALE


class Page:
    """What a page is built with: one theme and one language."""

    def __init__(self, theme, language):
        self.theme, self.language = theme, language
        self.plate, self.text = BUTTONS[theme]
        self.field, self.typed = INPUTS[theme]

    def say(self, chinese, english):
        return chinese if self.language == "CHN" else english

    def coloured(self, widget):
        widget.set_bg_color(self.plate)
        widget.set_text_color(self.text)
        return widget

    def button(self, text, **more):
        return self.coloured(RoundedButtonImg(text=text, font_size=FONT, **more))

    def label(self, text, **more):
        return self.coloured(RoundedLabel(text=text, font_size=FONT, **more))

    def typing(self, widget):
        widget.set_bg_color(self.field)
        widget.set_text_color(self.typed)
        return widget

    def chooser(self, text, values, **more):
        made = StyledSpinner(text=text, values=values, selected_font_size=FONT, dropdown_font_size=FONT,
                             dropdown_height=3 * GAP, item_bg_color=self.plate, text_color=self.text, **more)
        made.set_selected_color(self.plate)
        made.set_panel_color(AppBackground.clear_color(self.theme), self.theme)
        return made


def row(*widgets, **more):
    made = BoxLayout(spacing=GAP, **more)
    for widget in widgets:
        made.add_widget(widget)
    return made


def column(*rows):
    made = row(*rows, orientation="vertical", padding=GAP)
    return made


def asset(name):
    return os.path.join(ROOT, name)


def controls(page):
    say, button, label = page.say, page.button, page.label
    down, off, lit = button(say("按下", "Pressed")), button(say("停用", "Disabled")), button(say("悬停", "Hovered"))
    down.state, off.disabled, lit.hovered = "down", True, True
    suits = [RoundedButtonImg(image_source=asset(f"cards/{suit}.png"), flat_bg=True, disabled=i % 2 == 0)
             for i, suit in enumerate(("spade", "heart", "club", "diamond", "BJ2", "RJ2"))]
    score = RoundedButtonImg(text="85", color=(0.9, 0.1, 0.1, 1), flat_bg=True, font_size=FONT, disabled=True)
    logo = page.button(say("使用谷歌账号登录", "Sign in with Google"), image_source=asset("images/logo_google.png"))
    bar = LabeledProgressBar(max=1200, value=430)
    bar.set_bar_color(page.plate)
    bar.set_text_color(page.text)
    bar.font_size = FONT
    on, off_switch, dead = ColoredSwitch(active=True), ColoredSwitch(), ColoredSwitch(active=True, disabled=True)
    for switch in (on, off_switch, dead):
        switch.set_bg_color(page.plate)
    password = page.typing(PasswordField(font_size=FONT))
    password.set_btn_color(page.plate)
    password.text = "secret"
    code = VerificationCodeInput(font_size=1.5 * FONT, box_spacing=GAP, bg_color=page.field, text_color=page.typed)
    code.field.text = "4821"
    menu = page.coloured(KivyMenu(text=say("游戏菜单", "Game Menu"), font_size=FONT))
    return column(
        row(button(say("出牌", "Play")), lit, down, off, menu),
        row(*suits, score, logo),
        row(label(say("玩家昵称", "Nickname")), page.typing(RoundedInput(text=say("小明", "Robin"), font_size=FONT, flat_bg=True)),
            page.typing(RoundedInput(hint_text=say("电子邮件", "Email"), font_size=FONT)), password),
        row(label(say("颜色主题", "Color Theme")), page.chooser("Dark", ["Dark", "Light"]),
            page.chooser("Afternoon", ["Morning", "Noon", "Afternoon"])),
        row(label(say("背景音乐", "Game Music")), on, off_switch, dead, ScalableCheckBox(active=True), ScalableCheckBox(),
            ScalableCheckBox(active=True, disabled=True)),
        CustomDivider(size_hint_y=None, height=2 * SCALE),
        row(code, bar),
        row(button(say("查看排名相近的玩家", "Show the players ranked around me"), size_hint_x=0.16),
            button(say("默认设置", "Default Settings"), size_hint_x=0.12),
            label(say("您的账号已在另一台设备上登录。本机已退出，请重新登录后继续游戏。",
                      "Your account was used to sign in on another device. Please sign in again here to go on playing.")),
            RoundedLabel(text=say("没有底色的标签", "A label without a colour of its own"), font_size=FONT)),
    )


def pictures(page):
    tabs = CustomTabbedPanel(tab_names=[page.say("游戏战绩", "Game Stats"), page.say("好友", "Friends")], font_size=FONT,
                             tab_height=3.4 * GAP, btn_bg_color=page.plate, btn_text_color=page.text, size_hint=(1, 1))
    tabs.set_content_background_color(AppBackground.clear_color(page.theme))
    rows = [(page.say("胜局", "Rounds won"), "128"), (page.say("负局", "Rounds lost"), "97"),
            (page.say("最高得分", "Best score"), "240")]
    tabs.set_tab_content(0, column(*(row(page.label(name), page.label(value)) for name, value in rows)))
    avatars = GridLayout(cols=6, spacing=GAP)
    for number in (47, 22, 48, 26, 1, 5, 9, 13, 17, 21, 30, 40):
        avatars.add_widget(RobustImage(source=f"avatar_{number}.zip", fallback_source="avatar_47.zip",
                                       fit_mode="contain", anim_delay=2))
    belts = [FitImage(source=asset(f"images/title_belt_{n}.png"), fit_mode="contain") for n in range(1, 14)]
    return column(tabs, avatars, row(*belts, FitImage(source=asset("images/level_star.png"), fit_mode="contain"),
                                     size_hint_y=0.3))


def cards(page):
    grid = GridLayout(cols=14, spacing=GAP / 2, padding=GAP)
    names = [rank + suit for suit in "1234" for rank in "A K Q J 10 9 8 7 6 5 4 3 2".split()]
    extra = iter(["cards/RJ.png", "cards/BJ.png", "images/cardback.png", "cards/RJ2.png"])
    for i, name in enumerate(names):
        grid.add_widget(ImageButton(source=asset(f"cards/{name}.png"), fit_mode="contain"))
        if i % 13 == 12:
            grid.add_widget(ImageButton(source=asset(next(extra)), fit_mode="contain"))
    return grid


def dialog(page):
    ok = page.button(page.say("确定", "OK"), size_hint=(0.4, 0.4), pos_hint={"center_x": 0.5})
    content = column(RoundedLabel(text=page.say("请先登录。", "Please log in first."), font_size=FONT, color=page.text,
                                  size_hint=(1, 0.6)), ok)
    frame = DialogFrame(title=page.say("提示", "Reminder"), title_color=WINDOW_TEXT[page.theme], background="",
                        background_color=AppBackground.clear_color(page.theme), title_align="center", title_size=FONT,
                        separator_color=page.plate, content=content, size_hint=(0.5, 0.4))
    Clock.schedule_once(lambda dt: frame.open(), 0)
    return controls(page)


def leaders(page):
    players = [{"rank": i + 1, "user_id": i, "nickname": name, "score": 9800 - 617 * i}
               for i, name in enumerate(["青山", "Robin", "一叶知秋", "Maximiliane von Hohenstein", "阿明", "Lin", "Sue", "老王"])]
    panel = LeaderBoardPanel(lst_players={"score": players, "total_winning_rounds": players[::-1]}, num_to_show=20,
                             language=page.language, my_user_id=2, btn_bg_color=page.plate, btn_text_color=page.text)
    panel.size_hint, panel.pos_hint = (0.6, 0.85), {"center_x": 0.5, "center_y": 0.5}
    panel.font_sp = FONT
    return panel


def lists(page):
    made = controls(page)
    chooser = next(widget for widget in made.walk() if isinstance(widget, StyledSpinner))
    Clock.schedule_once(lambda dt: chooser.dispatch("on_release"), 0.2)
    return made


def menu(page):
    made = controls(page)
    opened = next(widget for widget in made.walk() if isinstance(widget, KivyMenu))
    for text in (page.say("新游戏", "New Game"), page.say("出牌记录", "Trick History"), page.say("保存", "Save")):
        opened.register(RoundedButtonImg(text=text, disabled=text in ("Save", "保存")))
    Clock.schedule_once(lambda dt: opened.dispatch("on_release"), 0.2)
    return made


def picker(page):
    made = AvatarPicker(start_path=asset("avatars"), title=page.say("选择图片文件", "Select Image File"),
                        language=page.language, title_color=WINDOW_TEXT[page.theme], title_align="center", title_size=FONT,
                        font_size=FONT, size_hint=(0.6, 0.8), background="",
                        background_color=AppBackground.clear_color(page.theme))
    Clock.schedule_once(lambda dt: made.open(), 0)
    return Label()


PAGES = {page.__name__: page for page in (controls, pictures, cards, dialog, lists, menu, leaders, picker)}


class Gallery(App):
    def build(self):
        chosen = args.pages.split(",") if args.pages else PAGES
        self.shown = [(name, theme, language) for name in chosen
                      for theme, language in (("Dark", "ENG"), ("Light", "CHN"))]
        self.at = -1
        self.ground = AppBackground()
        Window.bind(on_key_down=lambda window, key, *rest: key in (275, 276) and self.turn(1 if key == 275 else -1))
        Clock.schedule_once(lambda dt: self.turn(1), 0)
        return self.ground

    def turn(self, by=1):
        self.at = (self.at + by) % len(self.shown)
        name, theme, language = self.shown[self.at]
        for layer in Window.children[:]:
            if layer is not self.ground:
                Window.remove_widget(layer)
        self.ground.clear_widgets()
        self.ground.set_theme(theme)
        Window.clearcolor = AppBackground.clear_color(theme)
        self.ground.add_widget(PAGES[name](Page(theme, language)))
        if args.shots:
            Clock.schedule_once(lambda dt: self.shoot("-".join((name, theme, language, args.size)).lower()), 1.5)

    def shoot(self, name):
        os.makedirs(args.shots, exist_ok=True)
        os.replace(Window.screenshot(os.path.join(args.shots, name + ".png")), os.path.join(args.shots, name + ".png"))
        if self.at + 1 == len(self.shown):
            self.stop()
        else:
            self.turn()


if __name__ == "__main__":
    sys.exit(Gallery().run())
