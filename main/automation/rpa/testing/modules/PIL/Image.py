class Image:
    def __init__(self, path):
        self.path = path

    def convert(self, mode):
        return self


open = Image
