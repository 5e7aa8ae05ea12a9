"""Where on a picture a text may stand: read from the picture itself, for all that texts stand on or beside."""
import re

import numpy

from . import pictures
from .drawing import draw, size_of
from .kitchen import kept, key_of

VERSION = 1
AREA, INK = 32, 64
PLATES = re.compile(r"^(ui/(bubble|panel|ribbon|wide_\w+|button_blank)|touch_number/(ribbon_ask|badge|answer_board)"
                    r"|popups/(row\w*|ribbon_\w+|slot\w*)"
                    r"|home/(name_plate|mark_\w+)|language/\w+)$")


def largest(free):
    """The largest rectangle of free cells: left, bottom, right, top."""
    best, result = 0, (0, 0, 0, 0)
    heights = numpy.zeros(free.shape[1], int)
    for row in range(free.shape[0]):
        heights = numpy.where(free[row], heights + 1, 0)
        for left in range(free.shape[1]):
            lowest = heights[left]
            for right in range(left, free.shape[1]):
                lowest = min(lowest, heights[right])
                if not lowest:
                    break
                if lowest * (right - left + 1) > best:
                    best, result = lowest * (right - left + 1), (left, row - lowest + 1, right + 1, row + 1)
    return result


def plate(job):
    """Its line: no areas of their own, the core, and the ink. Free is what is opaque and calm: no rim, shadow or ornament."""
    name, svg = job

    def make(path):
        width, height = size_of(svg)
        pixels = draw(svg, 256 / max(width, height)).astype(float)[::-1]             # rows from below
        def cells(count, what):
            edges = [numpy.linspace(0, length, count + 1).astype(int) for length in pixels.shape[:2]]
            return numpy.array([[what(pixels[edges[0][r]:max(edges[0][r + 1], edges[0][r] + 1), edges[1][c]:max(edges[1][c + 1], edges[1][c] + 1)])
                                 for c in range(count)] for r in range(count)])
        ink = cells(INK, lambda part: part[:, :, 3].mean() > 128)
        opaque = cells(AREA, lambda part: part[:, :, 3].min() > 200)
        tone = cells(AREA, lambda part: part[:, :, :3].mean())
        middle = numpy.median(tone[opaque]) if opaque.any() else 0
        left, bottom, right, top = largest(opaque & (abs(tone - middle) < 34))
        core = ",".join(f"{n / AREA:g}" for n in (left, bottom, right, top))
        hexed = "".join(f"{int(''.join('1' if cell else '0' for cell in row[i:i + 4]), 2):x}" for row in ink for i in range(0, INK, 4))
        with open(path, "w") as file:
            file.write(f"{name}\t{'.' * AREA * AREA}\t{core}\t\t{hexed}\n")

    with open(kept("plates", key_of(VERSION, pictures.VERSION, svg, name), make)) as file:
        return file.read()


def make(cook):
    jobs = []
    for folder in ("ui", "screens/touch_number", "screens/popups", "screens/home", "screens/language"):
        for name, path in pictures.drawings(folder):
            if PLATES.match(name):
                with open(path, "rb") as file:
                    jobs.append((name, file.read()))
    cook.put("plates", {"TextPlates.txt": "".join(cook.each(plate, jobs)).encode()}, ships=True)
