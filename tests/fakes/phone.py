"""Makes this process believe that it runs on a phone. Call `become` before the application's modules are loaded."""
import ctypes
import os
import sys
import types
from pathlib import Path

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


def _android():
    from fakes import java_security

    os.environ["ANDROID_PRIVATE"] = os.environ["HOME"] + "/private"
    native["PythonActivity"] = types.SimpleNamespace(mActivity="the activity")
    _module("jnius", autoclass=lambda name: java_security.classes.get(name) or _native_class(name))
    _module("android")
    _module("android.runnable", run_on_ui_thread=lambda task: lambda *arguments: android_tasks.append(task))


android_tasks = []  # what was posted to Android's own UI thread


def _ios():
    import OrvikCode

    library = Path(OrvikCode.__file__).parents[1] / "tests/fakes/libapple_security.so"
    load = ctypes.CDLL
    ctypes.CDLL = lambda name, *rest, **more: load(
        str(library) if str(name).startswith("/System/Library/Frameworks/") else name, *rest, **more)
    _module("pyobjus", autoclass=_native_class)


def become(platform):
    import kivy.utils

    {"android": _android, "ios": _ios}[platform]()
    kivy.utils.platform = platform
