"""The game in a process of its own, used by touch and keyboard.

    with Client(server, user) as ling:
        ling.tap("Friends")
        ling.write("Email", "robin@example.org")
        ling.tap("Add Friend")
        ling.sees("Request sent to robin@example.org")
"""
import json
import os
import queue
import subprocess
import sys
import tempfile
import threading
import time


class Client:
    """Starts signed in when a user is given. A folder that is given stays, for another start from it."""

    script = __file__  # the other end

    def __init__(self, server, user=None, language="ENG", home=None, **settings):
        self.name = user.profile["nickname"] if user else "the player"
        self._own_home = None if home else tempfile.TemporaryDirectory()
        home = home or self._own_home.name
        start = {"language": language, **settings}
        if user:
            user.profile["language"] = "zh-hans" if language == "CHN" else "en"
            tokens = server.accounts.tokens(user)
            start["tokens"] = [tokens["access_token"], tokens["refresh_token"]]
        folders = {"HOME": str(home), "XDG_DATA_HOME": f"{home}/data", "KIVY_HOME": f"{home}/kivy"}
        os.makedirs(folders["KIVY_HOME"], exist_ok=True)
        self.process = subprocess.Popen([sys.executable, self.script, json.dumps(start)], stdin=subprocess.PIPE,
                                        stdout=subprocess.PIPE, text=True,
                                        env={**os.environ, **folders, "TESSALY_WEB_BASE": server.url})

    def __enter__(self):
        self.ask("texts")
        return self

    def __exit__(self, *_):
        from kivy.clock import Clock

        Clock.tick()  # timers of this process count from its clock's last tick, and there was none meanwhile
        self.process.stdin.close()
        self.process.wait(20)
        if self._own_home:
            self._own_home.cleanup()

    def ask(self, *order):
        print(json.dumps(order), file=self.process.stdin, flush=True)
        for line in self.process.stdout:
            if line.startswith("> "):
                return json.loads(line[2:])
        raise AssertionError(f"{self.name}'s game has ended")

    def tap(self, text, beside=None):
        """Touches what has this text or is the picture of this file, in the line that shows `beside`."""
        self._until(lambda: self.ask("tap", text, beside), f"{text!r} to touch" + (f" beside {beside!r}" if beside else ""))

    def tick(self, beside):
        """Touches the tick box in the line that shows this."""
        self._until(lambda: self.ask("tick", beside), f"a box to tick beside {beside!r}")

    def write(self, field, text):
        """Types into the field with this hint, or the one with this number."""
        self._until(lambda: self.ask("write", field, text), f"a field {field!r}")

    def log_in(self, user):
        time.sleep(1)  # presses of one button in quick succession count once
        self.tap("Log In")
        self.write("email address", user.email)
        self.write(1, user.password)
        self.tap("Sign In")
        self.sees("Successfully logged in.")

    def log_out(self):
        self.tap("Log Out")
        self.tap("Yes")
        self.sees("Logged out.")

    def sees(self, part):
        self._until(lambda: any(part in text for text in self.ask("texts")), repr(part))

    def misses(self, part):
        self._until(lambda: not any(part in text for text in self.ask("texts")), f"an end of {part!r}")

    def _until(self, condition, what, seconds=30):
        end = time.monotonic() + seconds
        while not condition():
            assert time.monotonic() < end, f"{self.name} waits for {what} and sees {self.ask('texts')}"
            time.sleep(0.1)


class Game:
    """The other end: what an order does here."""

    def __init__(self, tessaly):
        self.tessaly = tessaly

    @staticmethod
    def _shown():
        from kivy.core.window import Window
        from kivy.uix.dropdown import DropDown
        from kivy.uix.modalview import ModalView

        def visible(widget):
            if widget.opacity:
                yield widget
                for child in widget.children[::-1]:
                    yield from visible(child)
        layers = [layer for layer in Window.children if isinstance(layer, (DropDown, ModalView))][:1] or Window.children
        return [widget for layer in layers for widget in visible(layer)]

    def texts(self):
        return [widget.text for widget in self._shown() if getattr(widget, "text", "")]

    def tap(self, text, beside=None):
        for widget in self._shown():
            picture = getattr(widget, "picture_path", "")
            if text not in (getattr(widget, "text", None), os.path.basename(picture)) or widget.disabled or beside and not self._stands_by(widget, beside):
                continue
            return self._touch(widget)
        return False

    def tick(self, beside):
        box = next(widget for widget in self._shown() if hasattr(widget, "active") and
                   self._stands_by(widget.parent, beside))
        return self._touch(box)

    def _touch(self, widget):
        """Answers whether it could: what has just come up hears nothing for a moment."""
        from OrvikCode.widgetry import is_new_at

        place = widget.to_window(*widget.center)
        if is_new_at(*place):
            return False
        self.tap_at(*place)
        return True

    @staticmethod
    def tap_at(x, y):
        from kivy.core.window import Window

        for event in ("on_mouse_down", "on_mouse_up"):
            Window.dispatch(event, x, Window.height - y, "left", [])

    @staticmethod
    def _stands_by(widget, text):
        line = widget.parent.parent
        return any(text in getattr(other, "text", "") for other in line.walk(restrict=True))

    def write(self, place, text):
        from kivy.core.window import Window
        from kivy.uix.textinput import TextInput

        fields = [getattr(widget, "field", widget) for widget in self._shown()
                  if isinstance(widget, TextInput) or hasattr(widget, "get_code")]
        found = fields[place:place + 1] if isinstance(place, int) else [f for f in fields if f.hint_text == place]
        if not found or not found[0].focus:
            for field in found[:1]:
                self._touch(field)
            return False
        found[0].text = ""
        Window.dispatch("on_textinput", text)
        return True

    def is_online(self, friend):
        return next(widget.online for widget in self._shown() if getattr(widget, "nickname", None) == friend)

    def picture(self, path):
        from kivy.core.window import Window

        return os.rename(Window.screenshot(path), path)

    @staticmethod
    def tell_app(event):
        from kivy.app import App

        return getattr(App.get_running_app(), event)()

    def size(self, width, height):
        from kivy.core.window import Window

        Window.size = width, height


def main(settings, game_class=Game):
    import OrvikCode.tessaly as tessaly
    from kivy.clock import Clock

    tessaly.GOOGLE_AUTH_ENDPOINT = tessaly.SITE_BASE_URL + "/o/oauth2/auth"  # the test server plays Google, too
    if "tokens" in settings:
        tessaly.token_manager.save_tokens(*settings["tokens"])
    if tessaly.IS_FIRST_TIME_RUN:  # without the tour
        tessaly.set_gui_language(settings["language"], True)
        tessaly.params = {**tessaly.params, "first_time_run": False, "language": settings["language"]}
        tessaly.IS_FIRST_TIME_RUN = False
    app, orders = tessaly.AmbrelApp(), queue.Queue()

    def listen():
        for line in sys.stdin:
            orders.put(json.loads(line))
        orders.put(None)

    def obey(_dt):
        if tessaly.GameScreen.game_app is None or app.sm.transition.is_active or orders.empty():
            return  # a screen that slides in hears no touch
        if theme := settings.pop("theme", None):
            tessaly.on_theme_main_selected(None, theme)
        while tessaly.warning_popup_OK:  # of the start
            tessaly.warning_popup_OK.dispatch("on_release")
            tessaly.warning_popup_OK = None
        order = orders.get()
        if order is None:
            return app.stop()
        print(">", json.dumps(getattr(game, order[0])(*order[1:])), flush=True)

    game = game_class(tessaly)
    threading.Thread(target=listen, daemon=True).start()
    Clock.schedule_interval(obey, 0)
    app.run()


if __name__ == "__main__":
    main(json.loads(sys.argv[1]))
    sys.stdout.flush()
    os._exit(0)
