"""What the stand-in libraries of this folder share."""
import json
import os


def record(*call):
    with open(os.environ["STAND_IN_LOG"], "a") as log:
        log.write(json.dumps(call) + "\n")


def fault(name):
    """Whether the test has ordered this fault."""
    return name in os.environ.get("STAND_IN_FAULTS", "").split(",")
