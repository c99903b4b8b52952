"""The files here run in processes of their own, each as one platform: see test_phones.py."""
import os

from fakes import phone

if "PHONE" in os.environ:
    phone.become(os.environ["PHONE"])
