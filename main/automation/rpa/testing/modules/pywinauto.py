raise ImportError("only for Windows")
