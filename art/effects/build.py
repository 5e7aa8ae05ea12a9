"""Draws what sprays and twinkles: white pieces, so that the game can give each one a colour of its own."""
from draw.ink import at, fill, line, shine
from draw.shape import ell, heart, leaf, plump_star, rrect, smooth
from draw.sprite import Screen

S = Screen(__file__, 2)
BODY = ("#ffffff", "#ffffff", "#d2bfe0")               # what it loses in the shade turns to violet, whatever the colour

def star(k):
    rim = '<path d="%s" fill="%s" stroke="%s" stroke-width="12" stroke-linejoin="round"/>' % (plump_star(46, .56), BODY[2], BODY[2])
    return at(60, 63, rim + at(-1, -2, rim.replace(BODY[2], "#f4ecf8")) + k.solid(plump_star(45, .56), BODY, -5, -7, 5) + fill(leaf((-20, -9), (-12, -13), (-5, -30), 8), "#fff"))

def love(k): return at(60, 60, k.solid(heart(50), BODY, -6, -7, 7) + shine(-24, -22, 11, 7, -40, .9))

def spark(k):
    """A twinkle: four long rays, a bright middle, a little light about it."""
    rays = smooth([(0, -56, 0), (7, -7, .2), (56, 0, 0), (7, 7, .2), (0, 56, 0), (-7, 7, .2), (-56, 0, 0), (-7, -7, .2)], k=.2)
    return fill(ell(60, 60, 34, 34), k.rad([(0, "#fff", .55), (.5, "#fff", .16), (1, "#fff", 0)])) + at(60, 60, fill(rays, "#fff"))

def glow(k): return fill(ell(80, 80, 78, 78), k.rad([(0, "#fff", .9), (.2, "#fff", .6), (.45, "#fff", .24), (.7, "#fff", .07), (1, "#fff", 0)]))

def ring(k): return fill(ell(100, 100, 96, 96), k.rad([(0, "#fff", 0), (.6, "#fff", 0), (.8, "#fff", .35), (.9, "#fff", 1), (.96, "#fff", .5), (1, "#fff", 0)]))

def puff(k):
    """Soft dust, thick in the middle."""
    d = smooth([(22, 84), (16, 58), (36, 40), (54, 20), (86, 22), (104, 42), (128, 52), (130, 82), (110, 102), (78, 106), (48, 104)])
    return fill(d, "#d9cbe8", .5, k.blur(4)) + fill(d, "#fff", .85, 'transform="translate(-3 -6)" ' + k.blur(7)) + fill(ell(62, 52, 26, 18), "#fff", .7, k.blur(7))

def streak(k): return fill(smooth([(4, 10, 0), (90, 2), (136, 4), (142, 10), (136, 16), (90, 18)]), k.lin([(0, "#fff", 0), (.6, "#fff", .7), (1, "#fff", 1)], 0, 0, 1, 0))

def bubble(k):
    return (fill(ell(50, 50, 45, 45), k.rad([(0, "#fff", .06), (.7, "#fff", .16), (.92, "#fff", .6), (1, "#fff", .9)]))
        + line("M22 44C24 32 32 24 42 21", "#fff", 7, .95) + shine(70, 72, 8, 5, -45, .7))

def paper(k): return k.solid(rrect(4, 4, 40, 26, 5), BODY, -2, -4, 2)

def curl(k):
    """A paper strip that has rolled up."""
    d = smooth([(6, 30), (18, 10), (34, 14), (46, 32), (62, 36), (76, 18), (84, 26), (72, 50), (50, 50), (36, 34), (26, 26), (16, 42)])
    return k.solid(d, BODY, -3, -5, 2)

def dot(k): return k.solid(ell(18, 18, 15, 15), BODY, -3, -4, 2)

def blown(k):
    """A leaf that the wind has taken along."""
    d = leaf((4, 34), (30, 14), (66, 10), 27, ((0, .1), (.2, .7), (.45, 1), (.75, .7), (1, 0)))
    return k.solid(d, BODY, -2, -3, 2, line("M4 34Q30 16 62 11M24 23L26 12M36 18L40 8M24 23L36 28M36 18L48 21", "#c9b6d8", 2.2, .9)) + line("M-2 40L8 31", "#d2bfe0", 3.4)

for name, size, draw in (("star", (120, 120), star), ("heart", (120, 120), love), ("spark", (120, 120), spark), ("glow", (160, 160), glow),
    ("ring", (200, 200), ring), ("puff", (146, 126), puff), ("streak", (146, 20), streak), ("bubble", (100, 100), bubble), ("paper", (48, 34), paper),
    ("curl", (90, 60), curl), ("dot", (36, 36), dot), ("leaf", (-4, 0, 76, 46), blown)):
    S.sprite(name, size, draw)
