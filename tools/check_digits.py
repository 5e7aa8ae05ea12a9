#!/usr/bin/python3
"""check_digits.py [4७...]: can a child write the digits of all scripts? A simulated finger does, judged as in the game, with a hand
that wobbles 60 units to each side, and with one that stays on the stroke."""
import json
import math
import os
import sys

sys.dont_write_bytecode = True
sys.path.insert(0, os.path.join(os.path.dirname(os.path.dirname(os.path.abspath(__file__))), "art"))
from draw.digit import marks  # noqa: E402
from draw.writing import LINES, thickness  # noqa: E402

WOBBLE = 60


def curve(points, along):
    """A soft line through all points (centripetal Catmull-Rom)."""
    span = min(int(along * (len(points) - 1)), len(points) - 2)
    t = along * (len(points) - 1) - span
    b, c = points[span], points[span + 1]
    a = points[span - 1] if span else (2 * b[0] - c[0], 2 * b[1] - c[1])
    d = points[span + 2] if span + 2 < len(points) else (2 * c[0] - b[0], 2 * c[1] - b[1])
    ab, bc, cd = (math.dist(p, q) ** .5 or 1 for p, q in ((a, b), (b, c), (c, d)))
    place = []
    for a, b, c, d in zip(a, b, c, d):
        leaves = ((b - a) / ab - (c - a) / (ab + bc) + (c - b) / bc) * bc
        arrives = ((c - b) / bc - (d - b) / (bc + cd) + (d - c) / cd) * bc
        place.append(b * (2 * t ** 3 - 3 * t * t + 1) + leaves * (t ** 3 - 2 * t * t + t) + c * (3 * t * t - 2 * t ** 3) + arrives * (t ** 3 - t * t))
    return tuple(place)


def ways(sign):
    """(points two units apart, how near a finger must be) of each stroke."""
    strokes = {}
    for mark in json.loads(marks(sign))["layers"]:
        role, _, rest = mark["name"].partition("-")
        left, top, right, bottom = mark["rect"]
        stroke = strokes.setdefault(int("".join(c for c in role if c.isdigit())), {"points": []})
        if role.startswith("box"):
            stroke["reach"] = int(int(rest) * .75)
        elif role.startswith("end"):
            stroke["end"] = (left + right) / 2, (top + bottom) / 2
        else:
            stroke["points"].append(((left + right) / 2, (top + bottom) / 2))
    for stroke in strokes.values():
        points = stroke["points"] + [stroke["end"]]
        if len(set(points)) == 1:
            yield points[:1], stroke["reach"]
            continue
        length = sum(math.dist(curve(points, i / 200), curve(points, (i + 1) / 200)) for i in range(200))
        n = int(length / 2)
        yield [curve(points, i / n) for i in range(n)], stroke["reach"]


def write(way, reach, finger):
    """How much of the way these places of a finger uncover, whether they end at its end, and how often the finger was lost."""
    at, lost, begun = 0, 0, False
    for place in finger:
        if not begun and math.dist(place, way[0]) > 2 * reach:
            return 0, False, 1
        begun = True
        ahead = 50 if len(way) < 200 else len(way) // 4
        near = [(math.dist(point, place), i) for i, point in enumerate(way[at:at + ahead], at)]
        distance, found = min(near)
        if distance < 2 * reach:
            at = found
        else:
            lost += 1
    return sum(any(math.dist(point, done) <= reach for done in way[:at + 1:4]) for point in way) / len(way), len(way) - at <= reach, lost


def hand(way, wobble):
    """A place each 10 units, off the way to both sides."""
    places = []
    for i in range(0, len(way), 5):
        (x0, y0), (x1, y1) = way[max(0, i - 2)], way[min(len(way) - 1, i + 2)]
        long = math.dist((x0, y0), (x1, y1)) or 1
        off = wobble * math.sin(i / 18) / long
        places.append((way[i][0] - (y1 - y0) * off, way[i][1] + (x1 - x0) * off))
    return places + [way[-1]]


def faults(sign):
    for number, (way, reach) in enumerate(ways(sign), 1):
        done, ended, _ = write(way, reach, hand(way, WOBBLE))
        if done < .91 or not ended:
            yield f"{sign}: a wobbling hand cannot write stroke {number}, only {done:.0%} of it"
        inside = hand(way, thickness(sign) / 2)
        _, _, lost = write(way, reach, inside)
        if lost > len(inside) / 10:                 # the way comes back along itself: two strokes are better
            yield f"{sign}: stroke {number} loses a hand that stays on it, at {lost} of {len(inside)} places"


if __name__ == "__main__":
    found = [fault for sign in "".join(sys.argv[1:]) or LINES for fault in faults(sign)]
    sys.exit("\n".join(found) if found else 0)
