"""Loaded by the interpreter itself: tells when the first frame was shown, and ends the program there."""
import os
import sys
import threading
import time


def watch():
    while True:
        time.sleep(0.001)
        window = getattr(sys.modules.get("kivy.core.window"), "Window", None)
        if window is not None:
            break

    def on_flip(*_):
        if getattr(sys.modules["kivy.app"].App.get_running_app(), "root", None):
            os.write(1, f"{time.time() - float(os.environ['STARTED'])}\n".encode())
            os._exit(0)

    window.bind(on_flip=on_flip)


threading.Thread(target=watch, daemon=True).start()
