"""Back to school: what lies ready on the first morning, and the school that the ride leads to."""
from draw.ink import at, fill, line, shine
from draw.land import LEAVES, bush, pine, tree
from draw.shape import ell, leaf, mirror, rrect, smooth, star
from draw.tone import TONE
from draw.face import cheeks, dots, smile

LEATHER, WALL, ROOF = ("#ffb08a", "#e8603c", "#a8302a"), ("#fffaf0", "#fff0cf", "#e8c48a"), ("#ff9c8f", "#ee5a44", "#b32c34")
WORM = ("#d8f79a", "#96d84a", "#55a02e")

def shadow(k, y, w): return fill(ell(6, y, w, w * .12), "#2a4a1a", .3, k.blur(7))

def crayon(c):
    """60 x 170 about its middle, the tip down."""
    def f(k):
        t = TONE[c]
        return (k.solid("M-15 44L-5 78C-3 82 3 82 5 78L15 44Z", t, -2, -3, 2) + k.solid(rrect(-19, -76, 38, 124, 9), t, -4, -5, 4)
            + fill(rrect(-19, -54, 38, 78, 3), "#ffffff", .88) + fill(star(13, .5, 0, -16), t[1]) + shine(-11, -64, 3, 6, 0, .7))
    return f

def pencil(c, l=84):
    """It grows on the meadow like a flower: it stands on (0, 0), its tip up."""
    def f(k):
        t = TONE[c]
        return (k.solid("M-15 4V-%gH15V4Z" % l, t, -4, 0, 4, fill("M-5 10V-%gH5V10Z" % l, t[0], .8))
            + k.solid("M-15 %g L0 %g L15 %g Q8 %g 0 %g Q-8 %g -15 %g Z" % (-l, -l - 44, -l, -l - 8, -l, -l - 8, -l), ("#fff0d0", "#ffdfae", "#e0ac6c"), -2, -2, 2)
            + fill("M-5 %g L0 %g L5 %g Z" % (-l - 30, -l - 44, -l - 30), t[2]))
    return f

def book(k, c, w=150, h=34):
    """A closed book that lies on (0, 0)."""
    return (k.solid(rrect(-w / 2, -h, w, h, 9), TONE[c], -4, -5, 4) + k.solid(rrect(-w / 2 + 16, -h + 7, w - 10, h - 14, 4), ("#ffffff", "#fffaf0", "#d8c8b0"), -2, -2, 2)
        + line("M%g %gH%g" % (-w / 2 + 26, -h / 2, w / 2 - 4), "#d8c8b0", 3, .8))

def fruit(k, r=1):
    return at(0, 0, line("M2 -52C0 -72 6 -84 14 -92", "#8a5228", 10) + k.solid(leaf((8, -66), (34, -96), (68, -84), 30), LEAVES[0], -3, -4, 4)
        + k.solid(smooth([(0, -50), (-30, -64), (-70, -48), (-86, -4), (-68, 54), (-34, 86), (0, 80), (34, 86), (68, 54), (86, -4), (70, -48), (30, -64)]), ROOF)
        + shine(-52, -22, 9, 20, 26), r)

def satchel(k):
    """260 x 280 about (0, -20): a bag that looks forward to it."""
    s = shadow(k, 98, 104) + "".join(at(x, y, crayon(c)(k), .62, 180 + a) for x, y, c, a in ((-46, -76, "blue", -12), (-8, -86, "yellow", 2), (32, -78, "green", 14)))
    s += line("M-34 -62C-32 -108 32 -108 34 -62", LEATHER[2], 17) + line("M-34 -64C-32 -110 32 -110 34 -64", LEATHER[1], 9)
    s += k.solid(rrect(-112, -4, 34, 74, 15), LEATHER, -3, -5, 4) + k.solid(rrect(78, -4, 34, 74, 15), LEATHER, -3, -5, 4)
    s += k.solid(rrect(-92, -62, 184, 158, 34), LEATHER, -8, -10, 11)
    flap = smooth([(-96, -50, .4), (-80, -70), (0, -76), (80, -70), (96, -50, .4), (90, 8), (56, 26), (0, 30), (-56, 26), (-90, 8)])
    s += fill(flap, "#7a1c1c", .3, 'transform="translate(0 8)" ' + k.blur(4)) + k.solid(flap, TONE["blue"], -6, -8, 7, line("M-84 2C-50 22 50 22 84 2", "#ffffff", 4, .7, 'stroke-dasharray="11 10"'))
    s += at(0, -34, dots(30, 0, 1.7) + smile(0, 18, 30, t=6) + cheeks(54, 16, r=11))
    return s + "".join(fill(rrect(x - 11, 16, 22, 44, 8), LEATHER[2]) + k.solid(rrect(x - 15, 30, 30, 25, 7), TONE["yellow"], -2, -3, 2) for x in (-52, 52))

def bookworm(k, ducks=False):
    """220 x 290 about (0, -20): he lives in the apple on the books, and reads them all."""
    s = shadow(k, 104, 92) + at(4, 108, book(k, "violet", 176, 38)) + at(-6, 70, book(k, "yellow", 156, 34), 1, -1)
    s += at(0, -20, fruit(k), .72)
    hole = ell(22, -30, 25, 23)
    s += fill(hole, "#7a1420") + fill(ell(22, -26, 20, 18), "#4a0a18")
    if ducks:
        look = "".join(fill(ell(22 + x, -28, 7, 8), "#ffffff") + fill(ell(22 + x, -27, 4, 5), "#3a2145") for x in (-9, 9))
        return s + look
    neck = [(22, -22), (34, -44), (46, -60), (44, -82)]
    body = "".join(k.solid(ell(x, y, r, r), WORM, -3, -4, 4) for x, y, r in ((24, -28, 17), (36, -42, 18), (44, -58, 19)))
    head = k.solid(ell(0, 0, 33, 31), WORM, -5, -7, 4) + line("M-14 -28C-18 -40 -22 -44 -28 -46M12 -29C14 -42 20 -46 26 -48", WORM[2], 5) + fill(ell(-29, -47, 6, 6) + ell(27, -49, 6, 6), "#ff7fae")
    head += "".join(fill(ell(x, -3, 13, 13), "#ffffff") + fill(ell(x + 1, -2, 7, 8), "#3a2145") + fill(ell(x - 2, -6, 3, 3), "#ffffff") for x in (-14, 14))
    head += "".join('<path d="%s" fill="none" stroke="#6c3cc4" stroke-width="5"/>' % ell(x, -3, 14, 14) for x in (-14, 14)) + smile(0, 15, 14, t=4.5) + cheeks(25, 13, r=6)
    return s + body + at(42, -84, head, 1, 6)

def plane(k):
    """150 x 90: folded of paper, it flies to the right."""
    return (k.solid("M-64 -30L70 0L-34 10Z", ("#ffffff", "#ffffff", "#c8dcf4"), -2, -4, 4) + k.solid("M-34 10L70 0L-26 38Z", ("#ffffff", "#dcebfb", "#9fc0e6"), -2, -3, 4)
        + fill("M-34 10L70 0L-18 14Z", "#8fb0dc", .55))

def schoolhouse(k):
    """It stands on (0, 0), 420 wide and 430 high with its bell."""
    s = fill(ell(10, 4, 226, 20), "#2a5a2a", .28, k.blur(7)) + k.solid("M-34 -300V-368H34V-300Z", WALL, -4, -4, 4) + fill(rrect(-22, -356, 44, 50, 20), "#8a5a78")
    s += k.solid("M-18 -316C-18 -350 18 -350 18 -316L24 -308H-24Z", TONE["yellow"], -3, -4, 2) + fill(ell(0, -305, 6, 6), "#c96a08") + k.solid("M-52 -362L0 -418L52 -362Z", ROOF, -4, -6, 4)
    s += k.solid("M-196 0V-176H196V0Z", WALL, -8, -8) + k.solid("M-86 0V-236L0 -306L86 -236V0Z", WALL, -6, -8)
    s += k.solid("M-224 -168L-176 -250H-60L-92 -168ZM224 -168L176 -250H60L92 -168Z", ROOF, -4, -8, 7) + k.solid("M-116 -216L0 -318L116 -216L98 -196L0 -282L-98 -196Z", ROOF, -4, -6, 4)
    s += k.solid(ell(0, -210, 33, 33), ("#ffffff", "#ffffff", "#d4dcf0"), -2, -3, 4) + line("M0 -210V-230M0 -210L14 -204", "#4a2a5e", 6) + line(ell(0, -210, 33, 33), TONE["blue"][1], 6)
    s += k.solid("M-40 0V-96C-40 -150 40 -150 40 -96V0Z", TONE["blue"], -4, -6, 4, line("M0 0V-140", TONE["blue"][2], 5, .6)) + fill(ell(13, -58, 6, 6), "#ffd02e")
    for x in (-146, 146):
        s += fill(rrect(x - 33, -136, 66, 76, 12), "#ffffff") + k.solid(rrect(x - 26, -129, 52, 62, 8), ("#eafcff", "#a5e6ff", "#58b8ea"), 3, 4, 4) + fill("M%g -130H%gV-66H%gZ" % (x - 3, x + 3, x - 3), "#ffffff") + fill("M%g -101H%gV-95H%gZ" % (x - 27, x + 27, x - 27), "#ffffff")
        s += k.solid(rrect(x - 38, -62, 76, 14, 6), TONE["wood"], -2, -3, 2) + "".join(fill(ell(x + d, -66, 8, 8), c) for d, c in ((-24, "#ff7fae"), (-8, "#ffcb3d"), (8, "#ff6a4f"), (24, "#a77bf3")))
    return s

def bunting(x0, y0, x1, y1, n, sag=46, size=1):
    """Little flags on a string between two places."""
    colours = [TONE[c][1] for c in ("red", "yellow", "green", "blue", "violet")]
    place = lambda t: (x0 + (x1 - x0) * t, y0 + (y1 - y0) * t + sag * 4 * t * (1 - t))
    s = line("M%g %gQ%g %g %g %g" % (x0, y0, (x0 + x1) / 2, (y0 + y1) / 2 + sag * 2, x1, y1), "#ffffff", 4 * size)
    return s + "".join(at(*place((i + .5) / n), fill("M-15 -2H15L0 32Z", colours[i % 5]) + fill("M-15 -2H-3L0 32Z", "#ffffff", .25), size) for i in range(n))

def village(k, h):
    """The near hills of the ride: houses of those who are on their way, too."""
    def cottage(wall, roof, door):
        def f():
            return (fill(ell(6, 4, 96, 13), "#2a5a2a", .28, k.blur(7)) + k.solid(rrect(34, -188, 26, 60, 4), TONE["coral"], -3, -4, 2) + k.solid("M-74 2V-96H74V2Z", wall, -5, -7)
                + k.solid("M-98 -86L-52 -160H52L98 -86Z", TONE[roof], -5, -7) + k.solid("M-18 2V-44C-18 -62 18 -62 18 -44V2Z", TONE[door], -3, -4, 4)
                + "".join(fill(rrect(x - 15, -68, 30, 32, 6), "#ffffff") + fill(rrect(x - 11, -64, 22, 24, 4), "#8fd8f6") for x in (-46, 46)))
        return f
    homes = [k.stamp("home%d" % i, cottage(*c)) for i, c in enumerate(((("#ffffff", "#fff3dc", "#e4c296"), "red", "blue"), (("#fff6d8", "#ffe6a0", "#e0ac5c"), "violet", "green"),
        (("#ffffff", "#dff2ff", "#a4c8ea"), "orange", "pink")))]
    s = "".join(at(x, h(x) + 14, tree(k, LEAVES[p], x), z) for x, z, p in ((200, .78, 1), (760, .7, 2), (1330, .82, 0), (1820, .7, 1), (2230, .74, 2)))
    s += "".join(at(x, h(x) + 16, homes[i], z) for x, z, i in ((420, 1.05, 0), (1000, .92, 1), (1560, 1.05, 2), (2040, .92, 0)))
    s += "".join(bunting(x0, h(x0) - y0, x1, h(x1) - y1, n, 26, .8) for x0, y0, x1, y1, n in ((506, 110, 752, 150, 8), (1640, 116, 1812, 140, 6)))
    return s + "".join(at(x, h(x) + 16, bush(k, LEAVES[p]), z) for x, z, p in ((570, .6, 0), (1140, .64, 1), (1690, .56, 2), (2340, .6, 0)))

def schoolyard(k):
    """Where the ride ends: the school, with flags up to both posts."""
    s = at(0, 0, schoolhouse(k), 1.04)
    for x in (-300, 300):
        s += k.solid(rrect(x - 15, -330, 30, 334, 14), ("#fff", "#ffffff", "#cfd8ea"), -4, 0, 4, "".join(fill("M%d %dl40 -34v30l-40 34z" % (x - 20, -20 - i * 76), TONE["blue"][1]) for i in range(5)))
        s += k.solid(ell(x, -340, 24, 24), TONE["yellow"], -4, -6, 4)
    return s + bunting(-300, -330, -40, -404, 7, 26) + bunting(40, -404, 300, -330, 7, 26)
