from recording import fault

if fault("no-pillow"):
    raise ImportError("No module named 'PIL'")
