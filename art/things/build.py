"""Draws the seventeen kinds of things that a child counts, each about (0, 0). The content step gives all of them one size."""
from draw import animals, fruits, pictures, toys
from draw.animals import INK, cat_smile, nose, snout
from draw.face import cheeks, dots, grin, smile
from draw.ink import at, fill, gloss, line, shine
from draw.shape import capsule, ell, leaf, mirror, smooth, tube
from draw.sprite import Screen, inset
from draw.tone import DARK, GREEN, ORANGE, PINK, WHITE, YELLOW

S = Screen(__file__)
GINGER, CREAM = ("#ffd79a", "#ffa63d", "#e07112"), ("#ffffff", "#fff1d8", "#f0cfa0")
TAN, BROWN = ("#ffe6bd", "#f4c078", "#cf8438"), ("#c98d5c", "#a4632f", "#74401f")
GREY_BLUE = ("#cfe6ff", "#8fc0f2", "#5a8fd0")

def sitting(k, fur, belly):
    """Body, arms and feet of a small animal that sits and looks at us; its head stands about (0, -42)."""
    body = k.solid(smooth(mirror([(0, -20), (34, -6), (54, 44), (50, 82), (0, 96)])), fur, inner=fill(ell(0, 56, 29, 36), belly[1]))
    feet = "".join(k.solid(ell(q * 34, 86, 25, 15), fur, -3, -4, 4) + line("M%g 84V92M%g 84V92" % (q * 34 - 7, q * 34 + 7), fur[2], 3.5) for q in (-1, 1))
    return body + "".join(k.solid(capsule(q * 32, 20, q * 19, 62, 12), fur, -3, -4, 4) for q in (-1, 1)) + feet

def banana(k):
    c = ("#fff6a0", "#ffd92e", "#f2a012")
    d = smooth([(-86, -52, .4), (-72, -62, .4), (-52, -14), (-6, 22), (50, 24), (86, -4, .5), (98, 10, .5), (78, 56), (20, 80), (-44, 62), (-84, 10)])
    edge = line("M-80 -44C-66 18 -14 62 84 22", c[2], 5, .55)
    return at(-4, -6, k.solid(d, c, -4, -10, 7, edge) + k.solid(smooth([(-94, -70, .3), (-76, -76, .3), (-68, -52, .5), (-86, -44, .5)]), BROWN, -2, -2, 2)
        + k.solid(smooth([(84, -8), (98, -4), (102, 10), (92, 14)]), BROWN, -2, -2, 2) + gloss(-52, 22, -8, 50, 9, 8, .65))

def cookie(k):
    c, chip = ("#ffdda0", "#eda854", "#bd6c28"), ("#9a5c3a", "#6e3a24", "#432014")
    d = smooth([(0, -90), (48, -80), (82, -44), (91, 4), (76, 52), (38, 84), (-8, 90), (-54, 74), (-84, 34), (-90, -12), (-70, -56), (-36, -82)])
    s = k.solid(d, c, -7, -10, 7, "".join(fill(ell(x, y, r, r * .8), c[2], .35) for x, y, r in ((-60, 10, 6), (14, -64, 5), (40, 64, 6), (66, -18, 5), (-16, 30, 5))))
    for x, y, a in ((-42, -40, 10), (8, -34, -20), (50, -46, 30), (-56, 32, -30), (-10, 4, 15), (36, 12, -10), (-14, 56, 25), (64, 20, 50), (26, 50, -35)):
        s += at(x, y, k.solid(smooth([(-13, -6), (2, -12), (14, -3), (9, 10), (-8, 10)]), chip, -2, -3, 2) + fill(ell(-4, -4, 4, 2.4), "#fff", .5), 1, a)
    return s + shine(-56, -60, 15, 7, -42, .5)

def cat(k):
    tail = k.solid(tube([(36, 78), (78, 76), (96, 44), (80, 16)], [(0, 20), (.85, 20), (1, 11)])[0] + ell(82, 19, 10.5, 10.5), GINGER, -3, -4, 4)
    head = (animals.tips(k, GINGER, "#ffb3c0", 42, -38, 42) + animals.face(k, GINGER, 70, 52)
        + "".join(line("M%g -50V%g" % (x, y), GINGER[2], 7) for x, y in ((-13, -36), (0, -30), (13, -36))) + snout(k, CREAM, 25, 17, 19)
        + dots(30, -2, 1.25) + nose(k, 11, 9, "#f26a86") + cat_smile(18, 11) + cheeks(47, 18, r=10)
        + "".join(line("M%g %gL%g %g" % (q * 52, y, q * 80, y + t), "#fff", 3.5, .9) for q in (-1, 1) for y, t in ((10, -5), (21, 3))))
    return tail + sitting(k, GINGER, CREAM) + at(0, -44, head)

def dog(k):
    tail = k.solid(tube([(38, 74), (74, 60), (86, 28)], [(0, 18), (.85, 17), (1, 9)])[0] + ell(85, 31, 9, 9), TAN, -3, -4, 4)
    patch = fill(ell(30, -8, 25, 28), BROWN[1], .85)
    head = (animals.face(k, TAN, 62, 54) + patch + snout(k, CREAM, 29, 21, 22) + dots(28, -6, 1.25) + nose(k, 12, 13, DARK) + line("M0 18V26", INK, 4) + cat_smile(25, 12)
        + "".join(k.solid(smooth([(q * 34, -46), (q * 62, -48), (q * 86, -8), (q * 80, 30), (q * 62, 26), (q * 52, -10)]), BROWN, -4, -5, 4) for q in (-1, 1))
        + cheeks(46, 20, r=8))
    return tail + sitting(k, TAN, CREAM) + line("M-32 8Q0 22 32 8", "#f4473f", 11) + at(0, -42, head) + k.solid(ell(0, 24, 9, 9), YELLOW, -2, -2, 2)

def elephant(k):
    e, foot = GREY_BLUE, lambda x: "".join(fill(ell(x + q, 88, 5, 4), "#fff", .8) for q in (-11, 0, 11))
    s = line("M-84 4C-104 14 -104 40 -94 50", e[2], 8) + fill(ell(-93, 52, 7, 9), e[2])
    s += k.solid(capsule(-26, 40, -26, 74, 19), (e[1], e[2], "#4a78b8")) + k.solid(capsule(30, 40, 30, 74, 19), (e[1], e[2], "#4a78b8"))
    s += k.solid(ell(-20, 14, 74, 56), e) + "".join(k.solid(capsule(x, 40, x, 74, 20), e) + foot(x) for x in (-60, 6))
    s += k.solid(smooth([(12, -44), (46, -76), (86, -56), (96, -16), (102, 26), (114, 44), (108, 58), (92, 56), (78, 30), (68, 12), (36, 12)]), e)
    s += k.solid(smooth([(32, -58), (2, -70), (-24, -40), (-12, 6), (20, 16), (42, -14)]), e, inner=fill(ell(8, -26, 19, 29), "#ffb3c7", .9))
    return s + fill(ell(66, -32, 8, 10), DARK) + fill(ell(63, -36, 3, 3.6), "#fff") + cheeks(0, -10, 64, r=8) + line("M74 2Q66 12 56 6", e[2], 4.5)

def flower(k):
    s = k.solid(leaf((-2, 88), (-34, 80), (-62, 42), 30), GREEN, -3, -4, 4) + k.solid(leaf((2, 88), (34, 84), (60, 50), 28), GREEN, -3, -4, 4)
    s += k.solid(capsule(0, 0, 0, 98, 7), GREEN, -2, 0, 2)
    s += "".join(at(0, -32, k.solid(ell(0, -40, 26, 30), PINK, -4, -6, 4), 1, i * 60) for i in range(6))
    return s + k.solid(ell(0, -32, 29, 29), YELLOW, -4, -5, 4) + dots(10, -36, .9) + smile(0, -28, 16) + shine(-8, -86, 9, 5, -20, .6)

def frog(k):
    f = ("#d8fb9a", "#8fdc3f", "#4da52a")
    legs = "".join(k.solid(smooth([(q * 30, 22), (q * 70, 16), (q * 88, 50), (q * 70, 82), (q * 34, 86)]), f, -4, -5, 4) for q in (-1, 1))
    toes = "".join(k.solid(ell(q * 58 + x, 88, 13, 9), f, -2, -3, 2) for q in (-1, 1) for x in (-16, 16, 0))
    arms = "".join(k.solid(capsule(q * 26, 34, q * 20, 80, 11), f, -3, -4, 4) + k.solid(ell(q * 20, 86, 17, 9), f, -2, -3, 2) for q in (-1, 1))
    eyes = "".join(k.solid(ell(q * 36, -42, 25, 25), f, -3, -4, 4) + fill(ell(q * 36, -42, 16, 17), "#fff") for q in (-1, 1)) + dots(34, -41, 1.35)
    head = eyes + animals.face(k, f, 74, 46, 4) + fill(ell(-7, -6, 3, 2.4) + ell(7, -6, 3, 2.4), f[2]) + at(0, 8, grin(k, 44)) + cheeks(52, 12, r=10)
    return legs + toes + k.solid(ell(0, 42, 48, 46), f, inner=fill(ell(0, 54, 32, 36), "#eefcc0")) + arms + at(0, -30, head)

THINGS = {
    "Apple": fruits.apple, "Ball": toys.ball, "Banana": banana, "Butterfly": lambda k: inset("tracing/companion_butterfly", 0, 0, 204), "Cat": cat,
    "Cookie": cookie, "Cupcake": pictures.cupcake, "Dog": dog, "Duck": toys.duck, "Elephant": elephant, "Fish": lambda k: inset("fishing/fish_orange", 0, 0, 200),
    "Flower": flower, "Frog": frog, "Kite": toys.kite, "Strawberry": fruits.straw, "Teddy bear": toys.teddy, "orange": fruits.orange}
for name, draw in THINGS.items(): S.sprite(name, (-140, -140, 280, 280), draw)
