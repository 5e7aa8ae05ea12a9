"""The small friends who go along with a child's finger. Wings and ears are parts of their own, as in the cast's figures.
They hang in the air: their middle is 130 above the origin, and they turn about it."""
from draw.balloon import BALLOONS as B
from draw.face import eye
from draw.figure import Figure
from draw.ink import at, fill, line
from draw.shape import ell, leaf, smooth

UP = -130
SIDES = (-1, "L"), (1, "R")

class Companion(Figure):
    """Parts are drawn about the middle."""
    def add(self, name, parent, x, y, z, art, **more): self.part(name, parent, x, y + UP, z, at(0, UP, art), **more)

    def face(self, y, s, iris, lid, gap, lash=False):
        """Eyes that blink and laugh, a mouth, and cheeks."""
        k = self.ink
        shut = 'fill="none" stroke="%s" stroke-width="10" stroke-linecap="round"' % lid
        for side, n in SIDES:
            x = side * gap * s
            for look, art in (("open", eye(k, side, iris, lid, lash)), ("blink", '<path d="M-31 4C-19 22 19 22 31 4" %s/>' % shut),
                    ("happy", '<path d="M-31 12C-21 -22 21 -22 31 12" %s/>' % shut)):
                self.add("eye%s_%s" % (n, look), "head", x, y, 66, at(x, y, art, s * .98), turn=22, slot="eye" + n, show=look == "open")
            self.add("cheek" + n, "head", x, y, 65, fill(ell(side * (gap + 30) * s, y + 44 * s, 20 * s, 13 * s), "#ff7f8e", .42, k.blur(4)), turn=18)
        m = y + 46 * s
        for shape, wide, deep in (("smile", 20, 44), ("open", 26, 62)):
            mouth = "M%.1f %.1fQ0 %.1f %.1f %.1fQ0 %.1f %.1f %.1fZ" % (-wide * s, m, m + 8 * s, wide * s, m, m + deep * s, -wide * s, m)
            self.add("mouth_" + shape, "head", 0, m, 68, fill(mouth, "#7a1f32", 1, 'stroke-width="4" stroke-linejoin="round" stroke="%s"' % lid)
                + fill(ell(0, m + deep * .39 * s, wide * .45 * s, 5 * s), "#ff7f8e"), turn=28, slot="mouth", show=shape == "smile")

def bee():
    f = Companion("bee", "be"); k = f.ink
    wing = lambda q: smooth([(q * 40, -36), (q * 96, -112), (q * 150, -104), (q * 158, -54), (q * 112, -10), (q * 52, -4)])
    for q, n in SIDES:
        f.add("wing" + n, "torso", q * 48, -20, 10, k.solid(wing(q), ("#ffffff", "#eefaff", "#a9d8f4")))
        f.add("ear" + n, "head", q * 24, -84, 12,
            line("M%g -84Q%g -126 %g -132" % (q * 24, q * 30, q * 52), "#6a3a1a", 8) + k.solid(ell(q * 56, -134, 13, 13), ("#b0703a", "#84481e", "#552a0e"), -3, -3, 2))
    body = smooth([(0, -94), (66, -80), (104, -24), (98, 42), (54, 94), (0, 106), (-54, 94), (-98, 42), (-104, -24), (-66, -80)])
    bands = "".join(fill("M-130 %gQ0 %g 130 %gV%gQ0 %g -130 %gZ" % (y, y + 26, y, y + 20, y + 46, y + 20), "#7a4420") for y in (46, 84))
    f.add("torso", "root", 0, 0, 30, k.solid(body, ("#fff2a0", "#ffcf33", "#f0960f"), -10, -12, 11, bands + fill(ell(-30, -50, 46, 30), "#fff6b8", .6, k.blur(11))))
    f.add("head", "torso", 0, 20, 60, "")
    f.face(-16, .88, ("#7a4a2a", "#4a2a1a", "#2a1410"), "#4a2410", 44)
    return f

def butterfly():
    f = Companion("butterfly", "bu"); k = f.ink
    up = lambda q: smooth([(q * 16, -24), (q * 66, -118), (q * 140, -120), (q * 158, -58), (q * 112, -4), (q * 30, 8)])
    low = lambda q: smooth([(q * 20, 4), (q * 90, 6), (q * 122, 52), (q * 84, 102), (q * 36, 74)])
    for q, n in SIDES:
        f.add("sail" + n, "torso", q * 14, 0, 10, k.solid(low(q), B["purple"], -7, -9) + k.solid(up(q), B["pink"], -8, -10)
            + fill(ell(q * 112, -74, 20, 22), "#fff", .75) + fill(ell(q * 84, 50, 14, 15), "#ffd93b"))
        f.add("ear" + n, "head", q * 16, -78, 12, line("M%g -78Q%g -118 %g -126" % (q * 16, q * 18, q * 38), "#5b2f8f", 7) + k.solid(ell(q * 41, -128, 11, 11), B["yellow"], -2, -3, 2))
    f.add("torso", "root", 0, 0, 30, k.solid(smooth([(0, 10), (26, 30), (20, 84), (0, 112), (-20, 84), (-26, 30)]), B["blue"], -5, -6, 4))
    f.add("head", "torso", 0, 30, 60, k.solid(ell(0, -22, 68, 64), ("#d6f2ff", "#7cc8fa", "#3a86dc"), -8, -9))
    f.face(-24, .66, ("#5fa0ff", "#2f5fd0", "#1a2f7a"), "#1f3570", 44, lash=True)
    return f

def sitting(f, fur, shirt, head, muzzle=""):
    """A small body with two paws under a large head."""
    k = f.ink
    f.add("torso", "root", 0, 0, 30, k.solid(smooth([(0, 20), (50, 34), (60, 84), (40, 104), (-40, 104), (-60, 84), (-50, 34)]), shirt, -7))
    for q, n in SIDES: f.add("paw" + n, "torso", q * 34, 78, 32, k.solid(ell(q * 40, 96, 30, 22), fur, -4, -5, 4))
    f.add("head", "torso", 0, 40, 60, k.solid(smooth(head), fur, -10, -12, 11, muzzle))

def dog():
    f = Companion("dog", "do"); k = f.ink
    fur = ("#ffe9c8", "#f3c78c", "#c98a4a")
    sitting(f, fur, ("#ff8f8f", "#f4564f", "#c02838"), [(0, -112), (66, -102), (104, -54), (102, -2), (60, 40), (0, 50), (-60, 40), (-102, -2), (-104, -54), (-66, -102)],
        fill(ell(0, 20, 48, 34), "#fffaf0", .9, k.blur(4)))
    for q, n in SIDES:
        f.add("ear" + n, "head", q * 84, -96, 62, k.solid(smooth([(q * 62, -106), (q * 106, -104), (q * 140, -50), (q * 138, 8), (q * 112, 18), (q * 96, -20), (q * 86, -64)]),
            ("#c88a55", "#9a5c2e", "#683a1a")), turn=-8)
    f.face(-34, .82, ("#8a5a34", "#5a3218", "#341a0c"), "#4a2410", 48)
    f.add("nose", "head", 0, 0, 70, k.solid(ell(0, -2, 16, 11), ("#7a4a3a", "#4a2418", "#2a100a"), -3, -4, 2), turn=32)
    return f

def rabbit():
    f = Companion("rabbit", "ra"); k = f.ink
    fur = ("#fffaf2", "#fbe6cc", "#dcae86")
    for q, n in SIDES:
        f.add("ear" + n, "head", q * 36, -84, 20,
            k.solid(leaf((q * 36, -70), (q * 40, -130), (q * (62 if q > 0 else 54), -186), 46, ((0, .8), (.2, 1), (.5, 1), (.8, .8), (1, .3))), fur, -5, -7, 4)
            + fill(leaf((q * 39, -90), (q * 42, -130), (q * 57, -170), 20, ((0, .8), (.5, 1), (.8, .8), (1, .2))), "#ffb3c0"), turn=-8)
    sitting(f, fur, B["teal"], [(0, -104), (64, -94), (104, -46), (104, 4), (62, 42), (0, 52), (-62, 42), (-104, 4), (-104, -46), (-64, -94)])
    f.face(-32, .82, ("#9a6a4a", "#6a3e22", "#3a1c0e"), "#5a3018", 48, lash=True)
    f.add("nose", "head", 0, 0, 70, k.solid(ell(0, 0, 11, 8), ("#ffb3c0", "#f4708c", "#c84868"), -2, -3, 2), turn=32)
    return f

COMPANIONS = bee, dog, butterfly, rabbit

def whole(figure):
    """All parts that show, about the middle, as one picture."""
    return at(0, -UP, "".join(art for _, _, _, _, _, art, _, _, show in sorted(figure.parts, key=lambda p: p[0]) if show))
