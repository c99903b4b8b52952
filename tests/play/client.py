"""The game in a process of its own, signed in and used by touch.

    with Client(server, user) as ling:
        ling.tap("Friends")
        ling.write("Email", "robin@example.org")
        ling.tap("Add Friend")
        ling.sees("Request sent to robin@example.org")
"""
import json
import logging
import os
import queue
import subprocess
import sys
import tempfile
import threading
import time

sys.path.insert(0, os.path.dirname(os.path.dirname(os.path.abspath(__file__))))
from play.rounds import Errors  # noqa: E402


class Client:
    def __init__(self, server, user, language="ENG", **settings):
        self.name, self.home = user.profile["nickname"], tempfile.TemporaryDirectory()
        tokens = server.accounts.tokens(user)
        start = {"tokens": [tokens["access_token"], tokens["refresh_token"]], "language": language, **settings}
        folders = {"HOME": self.home.name, "XDG_DATA_HOME": f"{self.home.name}/data", "KIVY_HOME": f"{self.home.name}/kivy"}
        os.mkdir(folders["KIVY_HOME"])
        self.process = subprocess.Popen([sys.executable, __file__, json.dumps(start)], stdin=subprocess.PIPE,
                                        stdout=subprocess.PIPE, text=True,
                                        env={**os.environ, **folders, "TESSALY_WEB_BASE": server.url})

    def __enter__(self):
        self.ask("texts")
        return self

    def __exit__(self, *_):
        self.process.stdin.close()
        self.process.wait(20)
        self.home.cleanup()

    def ask(self, *order):
        print(json.dumps(order), file=self.process.stdin, flush=True)
        for line in self.process.stdout:
            if line.startswith("> "):
                return json.loads(line[2:])
        raise AssertionError(f"{self.name}'s game has ended")

    def tap(self, text, beside=None):
        """Touches what has this text, in the line that shows `beside`."""
        self._until(lambda: self.ask("tap", text, beside), f"{text!r} to touch" + (f" beside {beside!r}" if beside else ""))

    def write(self, name, text):
        """Replaces the text of the field with this hint, text or caption."""
        self._until(lambda: self.ask("write", name, text), f"a field for {name!r}")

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
        self.tessaly, self.log = tessaly, Errors()
        logging.getLogger("tessaly").addHandler(self.log)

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
        from kivy.core.window import Window

        for widget in self._shown():
            if getattr(widget, "text", None) != text or widget.disabled or beside and not self._stands_by(widget, beside):
                continue
            x, y = widget.to_window(*widget.center)
            for event in ("on_mouse_down", "on_mouse_up"):
                Window.dispatch(event, x, Window.height - y, "left", [])
            return True
        return False

    @staticmethod
    def _stands_by(widget, text):
        line = widget.parent.parent
        return any(text in getattr(other, "text", "") for other in line.walk(restrict=True))

    def write(self, name, text):
        from kivy.uix.textinput import TextInput

        fields = [widget for widget in self._shown() if isinstance(widget, TextInput)]
        field = next((field for field in fields if name in (field.hint_text, field.text) or self._stands_by(field, name)), None)
        if field:
            field.text = text
        return field is not None

    def is_online(self, friend):
        return next(widget.online for widget in self._shown() if getattr(widget, "nickname", None) == friend)

    def errors(self):
        return self.log.lines

    def picture(self, path):
        from kivy.core.window import Window

        return os.rename(Window.screenshot(path), path)

    def size(self, width, height):
        from kivy.core.window import Window

        Window.size = width, height


def main(settings):
    import OrvikCode.tessaly as tessaly
    from kivy.clock import Clock

    tessaly.token_manager.save_tokens(*settings["tokens"])
    tessaly.IS_LOGGED_IN = True
    tessaly.set_gui_language(settings["language"], True)
    tessaly.params = {**tessaly.params, "first_time_run": False, "nickname": settings.get("nickname", "Player")}
    tessaly.IS_FIRST_TIME_RUN = False
    tessaly.theme_main = settings.get("theme", "Dark")
    session = tessaly.api_client.activate_session(device_id=tessaly.INSTALL_ID).json()["session_id"]
    tessaly.ws_mgr._session_id = session
    tessaly.ws_mgr.start()
    app, orders = tessaly.AmbrelApp(), queue.Queue()

    def listen():
        for line in sys.stdin:
            orders.put(json.loads(line))
        orders.put(None)

    def obey(_dt):
        if tessaly.GameScreen.game_app is None or app.sm.transition.is_active or orders.empty():
            return
        while tessaly.warning_popup_OK:  # of the start
            tessaly.warning_popup_OK.dispatch("on_release")
            tessaly.warning_popup_OK = None
        order = orders.get()
        if order is None:
            return app.stop()
        print(">", json.dumps(getattr(game, order[0])(*order[1:])), flush=True)

    game = Game(tessaly)
    threading.Thread(target=listen, daemon=True).start()
    Clock.schedule_interval(obey, 0)
    app.run()


if __name__ == "__main__":
    main(json.loads(sys.argv[1]))
    sys.stdout.flush()
    os._exit(0)
