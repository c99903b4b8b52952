"""Makes this process believe that it runs on a phone. Call `become` before the application's modules are loaded."""
import ctypes
import os
import sys
import time
import types
from pathlib import Path

import kivy.utils

native = {}  # the native classes looked up so far, by their short name


class NativeClass:
    """Writes down its calls, and answers what `answers` has for them: a value, a function, or an error."""

    def __init__(self):
        self.calls, self.answers = [], {}

    def __getattr__(self, name):
        if name.startswith("__"):
            raise AttributeError(name)

        def call(*arguments):
            self.calls.append((name, *arguments))
            answer = self.answers.get(name)
            if isinstance(answer, Exception):
                raise answer
            return answer(*arguments) if callable(answer) else answer

        return call


missing = set()  # short names that the look-up doesn't find


def _native_class(name):
    short = name.rpartition(".")[2]
    if short in missing:
        raise RuntimeError(f"class not found: {name}")
    return native.setdefault(short, NativeClass())


def _module(name, **content):
    sys.modules[name] = types.ModuleType(name)
    sys.modules[name].__dict__.update(content)


class Intent:
    """Android's message to the application; it may hold a link."""

    def __init__(self, link=None):
        self.link = link

    def getData(self):
        return self.link and types.SimpleNamespace(toString=lambda: self.link)

    def setData(self, link):
        self.link = link


class Activity:
    """The running application, as Android sees it."""

    def __init__(self, width=400):
        self.intent, self.started = Intent(), []
        self._screen = types.SimpleNamespace(smallestScreenWidthDp=width)

    def getIntent(self):
        return self.intent

    def setIntent(self, intent):
        self.intent = intent

    def startActivity(self, intent):
        self.started.append(intent)

    def getResources(self):
        return types.SimpleNamespace(getConfiguration=lambda: self._screen)


def _android():
    from fakes import java_security

    os.environ["ANDROID_PRIVATE"] = os.environ["HOME"] + "/private"
    native["PythonActivity"] = types.SimpleNamespace(mActivity="the activity")
    _module("jnius", autoclass=lambda name: java_security.classes.get(name) or _native_class(name))
    _module("android")
    _module("android.activity", bind=lambda on_new_intent: new_intent_listeners.append(on_new_intent))
    _module("android.runnable", run_on_ui_thread=lambda task: lambda *arguments: android_tasks.append(task))


android_tasks = []  # what was posted to Android's own UI thread
new_intent_listeners = []
frameworks = []  # what the iOS bridge loaded


def _ios():
    import OrvikCode

    library = Path(OrvikCode.__file__).parents[1] / "tests/fakes/libapple_security.so"
    load = ctypes.CDLL
    ctypes.CDLL = lambda name, *rest, **more: load(
        str(library) if str(name).startswith("/System/Library/Frameworks/") else name, *rest, **more)
    _module("pyobjus", autoclass=_native_class)
    _module("pyobjus.dylib_manager", load_framework=frameworks.append)


def become(platform):
    {"android": _android, "ios": _ios}[platform]()
    kivy.utils.platform = platform


def with_window():
    """Lets Kivy itself stay what it is: there is no phone's window here."""
    phone, kivy.utils.platform = kivy.utils.platform, "linux"
    from kivy.core import audio, window  # noqa: F401 (they settle on what they find)
    from kivy.metrics import dp

    dp(1)
    kivy.utils.platform = phone


def let_time_pass(seconds=0.4):
    """The UI thread does what is due meanwhile."""
    from kivy.clock import Clock

    end = time.monotonic() + seconds
    while time.monotonic() < end:
        Clock.tick()
