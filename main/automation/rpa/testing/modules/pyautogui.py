import os
import time
from decimal import Decimal

from recording import fault, record

print("A library may print, too", end="")
if fault("slow-start"):
    time.sleep(60)
FAILSAFE = False
PAUSE = 0.1


class ImageNotFoundException(Exception):
    pass


def recorded(name):
    def call(*args, **options):
        assert FAILSAFE and PAUSE == 0.3
        record(name, *args, *([options] if options else []))
        if fault("corner"):
            raise RuntimeError("fail-safe triggered")
        if fault("dies"):
            os._exit(1)
        if fault("silent"):
            os._exit(0)
        if fault("slow"):
            time.sleep(60)

    return call


for name in ("click", "doubleClick", "rightClick", "hotkey", "scroll", "moveTo", "alert"):
    globals()[name] = recorded(name)


def isValidKey(key):
    return len(key) == 1 or key in ("ctrl", "command", "enter")


class Screenshot:
    def save(self, path):
        with open(path, "w") as file:
            file.write("screen")


screenshot = Screenshot


def locateOnScreen(image, confidence):
    record("locateOnScreen", image.path, confidence)
    if fault("not-found"):
        raise ImageNotFoundException()
    # Like OpenCV's numbers, these can't be written as JSON.
    return None if fault("none") else [Decimal(number) for number in (10, 20, 30, 40)]
