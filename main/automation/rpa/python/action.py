"""Does one thing with mouse, keyboard or screen.

The order is JSON on standard input. The answer is JSON on the last line of
standard output, because the libraries print too.
"""
import importlib
import json
import sys
import time


def about():
    return {"version": sys.version.splitlines()[0], "path": sys.executable}


def importable(module):
    try:
        importlib.import_module(module)
        return True
    except (Exception, SystemExit):
        # Without a display, or on another system, an import fails in many ways.
        return False


def libraries():
    return {
        "pyautogui": importable("pyautogui"),
        "pywinauto": importable("pywinauto"),
        "pillow": importable("PIL.Image"),
    }


def hotkey(gui, keys):
    # The library would leave an unknown key out and press the others.
    names = [key.lower() if len(key) > 1 else key for key in keys]
    for name in names:
        if not gui.isValidKey(name):
            raise ValueError("Unknown key: " + name)
    gui.hotkey(*names)


def locate(gui, image_path, confidence):
    from PIL import Image

    try:
        # Given a path, OpenCV would open it, and on Windows fail at Chinese names.
        box = gui.locateOnScreen(Image.open(image_path).convert("RGB"), confidence=confidence)
    except gui.ImageNotFoundException:
        box = None
    if box is None:
        raise LookupError("Element not found on screen")
    # OpenCV's numbers are no JSON.
    return dict(zip(("x", "y", "width", "height"), map(int, box)))


def act(action):
    import pyautogui as gui

    gui.FAILSAFE = True
    gui.PAUSE = 0.3
    kind = action["type"]
    if kind in ("click", "doubleClick", "rightClick"):
        getattr(gui, kind)(action["x"], action["y"])
    elif kind == "hotkey":
        hotkey(gui, action["keys"])
    elif kind == "scroll":
        if action.get("x"):
            # Windows sends the wheel to what is under the pointer, whatever point is named.
            gui.moveTo(action["x"], action["y"])
        gui.scroll(int(action["scrollAmount"]))
    elif kind == "moveTo":
        gui.moveTo(action["x"], action["y"], duration=0.3)
    elif kind == "screenshot":
        gui.screenshot().save(action["savePath"])
        return {"screenshotPath": action["savePath"]}
    elif kind == "locateOnScreen":
        return {"location": locate(gui, action["imagePath"], action["confidence"])}
    elif kind == "wait":
        time.sleep(action["waitSeconds"])
    elif kind == "alert":
        gui.alert(text=action["text"], title="Kiv RPA")
    else:
        raise ValueError("Unknown action: " + kind)
    return {}


def main():
    try:
        order = json.loads(sys.stdin.buffer.read().decode("utf-8"))
        tasks = {"about": about, "libraries": libraries, "act": lambda: act(order["action"])}
        answer = dict(tasks[order["task"]](), success=True)
    except Exception as error:
        answer = {"success": False, "error": str(error) or type(error).__name__}
    print("\n" + json.dumps(answer))


main()
