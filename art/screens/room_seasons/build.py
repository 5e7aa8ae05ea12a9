"""What the three rooms wear at Easter, on Valentine's day and at Christmas."""
from draw.ink import at, fill, line, shine
from draw.room import BRASS, bloom, dot, ground, leaves, pot, wall_shade
from draw.shape import capsule, ell, heart, leaf, mirror, rrect, smooth, star
from draw.sprite import Screen
from draw.tone import BLUE, GREEN, PINK, RED, ROSE, TEAL, VIOLET, YELLOW
from screens.themes.seasons import cheeks, chick, egg, eggs, eyes, little_tulip

S = Screen(__file__, 2)
string = lambda x, y0, y1, c="#c98a58": line("M%g %gV%g" % (x, y0, y1), c, 5)

# ------------------------------------------------------------------ Christmas
BAUBLES = (-52, -72, RED), (8, -64, BLUE), (58, -80, YELLOW), (-28, -128, YELLOW), (30, -132, PINK), (-4, -184, RED)

def tree(k):
    g = ("#a8ec9a", "#3fb862", "#157a4a")
    s = ground(k, 70, -2) + pot(k, 46, 66, RED)
    for y, w, h in ((-50, 104, 118), (-112, 84, 104), (-168, 62, 92)):
        s += k.solid(smooth([(0, y - h, .5), (w * .5, y - h * .36), (w, y, .5), (w * .5, y - 10), (0, y + 6), (-w * .5, y - 10), (-w, y, .5), (-w * .5, y - h * .36)]), g, -7, -8)
    s += line("M-58 -82Q0 -54 66 -92M-42 -142Q0 -118 48 -152", "#fff3a0", 6, .9)
    for x, y, c in BAUBLES:
        s += k.solid(ell(x, y, 14, 14), c, -3, -4, 2) + shine(x - 4, y - 5, 4, 3)
    return s + at(0, -268, k.solid(star(31), YELLOW, -4, -5, 4) + fill(star(12), "#fff", .8))

S.sprite("tree", (-120, -306, 240, 320), tree)
S.sprite("tree_lights", (-120, -306, 240, 320), lambda k: "".join(fill(ell(x, y, 34, 34), k.rad([(0, "#ffffff", .95), (.3, c[0], .7), (1, c[0], 0)])) for x, y, c in BAUBLES)
    + fill(ell(0, -268, 56, 56), k.rad([(0, "#fffbe0", .9), (1, "#fff3a0", 0)])))

def stars(k):
    s = ""
    for x, l, r, c in ((-104, 60, 25, YELLOW), (-52, 112, 31, BLUE), (0, 74, 36, YELLOW), (52, 120, 28, PINK), (104, 64, 25, YELLOW)):
        s += string(x, -8, l, "#ffffff") + at(x, l + r, wall_shade(k, star(r), .2, 4) + k.solid(star(r), c, -4, -5, 4) + shine(-r * .2, -r * .3, 5, 4))
    return s

S.sprite("stars", (-140, -10, 280, 196), stars)

# ------------------------------------------------------------------ Valentine's day
def garland(k):
    s = line("M-236 6Q0 108 236 6", "#fff", 7) + line("M-236 4Q0 106 236 4", ROSE[0], 3)
    for i, c in enumerate((ROSE, PINK, VIOLET, ROSE, PINK, VIOLET, ROSE)):
        x = (i - 3) * 70; y = 55 - (x / 236) ** 2 * 52
        s += at(x, y + 26, wall_shade(k, heart(26), .2, 4) + k.solid(heart(26), c, -3, -5, 4) + shine(-10, -9, 4, 6, 40), 1, -x / 18)
    return s

S.sprite("garland", (-250, -8, 500, 136), garland)

def hearts(k):
    s = "".join(line("M%g -90Q%g -130 %g -158" % (x * .3, x * .5, x), "#3f9a44", 8) for x in (-46, 0, 46)) + at(0, -84, leaves(k, 4, 80, 74, 30))
    for x, y, r, c in ((-50, -166, 27, PINK), (50, -164, 27, VIOLET), (0, -192, 34, ROSE)): s += at(x, y, k.solid(heart(r), c, -4, -5, 4) + shine(-r * .4, -r * .35, 4, 7, 40), 1, x / 4)
    return s + pot(k, 62, 100, ("#ffffff", "#fff4f6", "#f0b8c8", "#c06a86"), True) + "".join(at(x, -84, fill(heart(8), ROSE[1])) for x in (-40, -14, 14, 40))

S.sprite("pot_hearts", (-100, -240, 200, 246), hearts)

# ------------------------------------------------------------------ Easter
def big_egg(k):
    d = smooth(mirror([(0, -190), (56, -150), (84, -74), (62, -16), (0, 0)]))
    zig = lambda y: "M-100 %g" % y + "".join("L%g %g" % (-96 + i * 24, y + (20 if i % 2 else -8)) for i in range(9))
    return ground(k, 74, -2) + k.solid(d, VIOLET, -9, -11, 11, fill("M-100 -128H100V-96H-100Z", PINK[1]) + line(zig(-60), YELLOW[1], 12) + line(zig(-36), "#fff", 9)
        + "".join(at(x, -112, fill(ell(0, 0, 9, 9), "#fff")) for x in (-60, -30, 0, 30, 60)) + "".join(dot(x, -154, 7, YELLOW[0]) for x in (-22, 0, 22))) + shine(-36, -126, 9, 22, 26, .8)

S.sprite("Egg_Desi", (-96, -204, 192, 220), big_egg)
SHELL = ("#ffffff", "#8fe6f4", "#3aa6cc")
broken = "".join("L%g %g" % (-64 + i * 21.3, -84 + (14 if i % 2 else -10)) for i in range(1, 6))
spots = lambda k, ys: "".join(dot(x, y, 9, c) for y in ys for x, c in ((-46, "#fff"), (-12, YELLOW[1]), (24, "#fff"), (54, PINK[1])))

S.sprite("egg_shell", (-96, -110, 192, 126), lambda k: ground(k, 74, -2)
    + k.solid("M-80 -84" + broken + "L80 -84C86 -30 52 0 0 0C-52 0 -86 -30 -80 -84Z", SHELL, -8, -10, 11, spots(k, (-52, -24))) + shine(-56, -50, 7, 15, 20, .8))
S.sprite("egg_lid", (-96, -204, 192, 130), lambda k: k.solid("M-80 -84" + broken + "L80 -84C78 -140 44 -190 0 -190C-44 -190 -78 -140 -80 -84Z", SHELL, -8, -10, 11,
    spots(k, (-118, -150))) + shine(-38, -142, 8, 18, 28, .8))

def bunny(k):
    """Head and paws, looking over an edge at y = 0."""
    c = ("#ffffff", "#fbf5ff", "#d5c3ec")
    s = ""
    for q, a in ((-1, -9), (1, 14)):
        s += at(q * 26, -104, k.solid(ell(0, -42, 19, 52), c, -3, -5, 4) + fill(ell(0, -40, 10, 38), "#ffb3c7"), 1, a)
    s += k.solid(ell(0, -58, 62, 54), c, -8, -10, 11) + eyes(k, 25, -66, .36, ("#c9a0ff", "#7d4fd0", "#3f2480")) + cheeks(44, -46, "#ff9db8", .7, 11)
    s += k.solid(ell(0, -50, 8, 6), PINK, -1, -2, 2) + line("M-12 -38Q-6 -30 0 -38Q6 -30 12 -38", "#7a3a5e", 5)
    return s + "".join(k.solid(ell(q * 44, -6, 18, 14), c, -3, -4, 4) for q in (-1, 1))

S.sprite("bunny", (-76, -206, 152, 216), bunny)

def mobile(k):
    s = k.solid(rrect(-74, -6, 148, 16, 8), BRASS, -2, -4, 2)
    for x, l, c, z in ((-56, 74, "pink", "#9a66f0"), (0, 118, "yellow", "#f4473f"), (56, 74, "blue", None)): s += string(x, 8, l, "#ffffff") + at(x, l + 30, egg(k, c, z), .56)
    for x in (-28, 28): s += string(x, 8, 46, "#ffffff") + at(x, 60, k.solid("M-17 14C-12 6 -13 -18 0 -18C13 -18 12 6 17 14Z", BRASS, -3, -4, 2) + dot(0, 17, 5, BRASS[2]))
    return s

S.sprite("Jhumer_2", (-88, -14, 176, 200), mobile)
S.sprite("basket", (-130, -140, 260, 250), eggs)
S.sprite("chick", (-92, -122, 184, 232), lambda k: at(0, 6, chick(k)))

def chair_dress(k):
    """For the frog chair: ears on its back, a bow, and an egg that sits on it."""
    s = "".join(at(q * 26, -258, k.solid(ell(0, -40, 17, 46), ("#fff", "#fff", "#e0d0f0"), -3, -4, 4) + fill(ell(0, -38, 8, 32), "#ffb3c7"), 1, q * 13) for q in (-1, 1))
    s += k.solid(capsule(-50, -262, 50, -262, 10), PINK, -2, -3, 2)
    bow = lambda q: smooth([(q * 5, 0), (q * 24, -19), (q * 44, -15), (q * 44, 15), (q * 24, 19)])
    return s + at(0, -130, k.solid(bow(-1), VIOLET, -3, -4, 4) + k.solid(bow(1), VIOLET, -3, -4, 4) + k.solid(ell(0, 0, 11, 12), VIOLET, -2, -3, 2)) \
        + at(-56, -130, egg(k, "pink", "#9a66f0"), .62, -14) + at(58, -130, egg(k, "yellow", None), .62, 12)

S.sprite("chair_dress", (-120, -350, 240, 260), chair_dress)

def easter_pot(k):
    s = "".join(at(x, -78, little_tulip(c)(k), 1.9, x / 3) for x, c in ((-40, "pink"), (40, "violet"), (0, "yellow"))) + at(0, -70, leaves(k, 4, 56, 66, 28))
    return ground(k, 62, -2) + s + pot(k, 60, 92, TEAL, True) + "".join(dot(x, -78, 6, "#fff", .9) for x in (-42, -14, 14, 42))

S.sprite("Easter_Pot", (-90, -196, 180, 210), easter_pot)
S.sprite("rabbit_pot", (-80, -110, 160, 126), lambda k: ground(k, 66, -2) + pot(k, 68, 100, PINK) + bloom(k, 0, -38, 22, ("#ffffff", "#ffffff", "#ffd3e4")))

def mock(m):
    """All of them, to judge the set."""
    m.raw('<rect x="-568" y="-320" width="1136" height="640" fill="#c4cffc"/>')
    for i, n in enumerate(("tree", "stars", "garland", "pot_hearts", "Egg_Desi", "egg_shell", "egg_lid", "bunny", "Jhumer_2", "basket", "chick", "chair_dress", "Easter_Pot", "rabbit_pot")):
        m.put(n, -460 + i % 5 * 230, (170, -50, -270)[i // 5])
