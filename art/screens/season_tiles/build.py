"""The tiles of the seasons' games. They have the measures of the home's, and stand first on its strip."""
from draw.ink import at, fill, line
from draw.letter import LETTERS, along, pen
from draw.shape import ell, rrect, star
from draw.sprite import Screen
from draw.tile import foot, ground, rays, twinkle
from draw.tone import TONE
from screens.home.tiles import frame, wheel
from screens.themes.autumn import maple, oak, pumpkin, squash_leaf
from screens.themes.land import GOLD_T, ORANGE_T, RED_T
from screens.themes.school import schoolhouse
from screens.themes.seasons import ghost, jack

S = Screen(__file__)

def harvest(t):
    """The train brings pumpkins home."""
    k = t.k
    s = ground(t, "#ffe2a0", "#ffb25a") + rays(o=.16, cx=-40, cy=-60) + fill("M-120 44C-60 10 0 22 40 32C70 18 100 22 120 30V120H-120Z", k.lin([(0, "#dbd84e"), (1, "#93a834")]))
    s += fill("M-120 78H120V94H-120Z", "#a9703c") + "".join(fill(rrect(x, 76, 9, 24, 3), "#8a5528") for x in range(-110, 112, 22)) + fill("M-120 75H120V81H-120Z", "#cdd8ea")
    s += "".join(at(x, y, f(k), .22, a) for f, x, y, a in ((maple(RED_T), -78, -72, 20), (oak(GOLD_T), 84, -62, -30), (maple(ORANGE_T), -92, 4, 60)))
    load = "".join(at(x, y, pumpkin(k) + squash_leaf(k), q, a) for x, y, q, a in ((-46, -24, .42, -8), (46, -24, .42, 8), (0, -44, .54, 0)))
    wagon = k.solid("M-88 -8H88L78 62C50 68 -50 68 -78 62Z", TONE["violet"], -4, -6) + k.solid(rrect(-96, -16, 192, 20, 10), TONE["yellow"], -3, -4, 4)
    return s, load + wagon + t.num("3", 0, 34, 44) + wheel(t, -48, 68, 20, "yellow") + wheel(t, 48, 68, 20, "yellow")

def moonlight(t):
    """A number to write under the large moon, and who looks on."""
    k = t.k
    s = ground(t, "#4a3a9e", "#b26ac8", "#8f6ae0") + fill(ell(-30, -14, 84, 84), "#fff6c8", .35, k.blur(11)) + k.solid(ell(-30, -14, 70, 70), ("#fffbe2", "#fff0b0", "#ffdf8a"), -4, -6)
    s += "".join(twinkle(x, y, r) for x, y, r in ((74, -76, 9), (92, -20, 6), (-92, -74, 7), (-98, 30, 5))) + fill("M-120 62C-50 40 60 44 120 62V120H-120Z", k.lin([(0, "#6fc08a"), (1, "#2f7a74")]))
    place = lambda q: ((q[0] - 34) * 1.5 - 30, (q[1] - 50) * 1.5 - 10)
    way = [place(q) for line_ in LETTERS["2"][1] for q in line_]
    d, done = pen(way, 34), pen(way[:5], 34)
    if t.plain: t.places = []
    else: t.places = [{"text": "2", "x": -30, "y": 10, "size": 160, "turn": 0, "colour": "#ffffff", "outline": "#ffffff"}]
    if t.plain:                             # a star is traced in all languages
        d = done = star(66, .56, -30, -12, k=.4)
        rest = []
    else: rest = along(way[4:], 15)[0]
    s += fill(d, "#4a2a86", .4, 'transform="translate(4 8)" ' + k.blur(4)) + k.solid(d, ("#fff", "#ffffff", "#e4d4f4"), -3, -5, 4)
    s += "".join(fill(ell(x, y, 4, 4), "#f0a63c") for x, y in rest[1:]) + k.solid(done, TONE["orange"], -4, -5, 4)
    return s + at(-76, 74, jack(k), .3), foot(t, 62, 88, 34, 7, "#1a1a50", .4) + at(60, 42, ghost(k), .4, 6)

def morning(t):
    """The bus is on its way to school."""
    k = t.k
    s = ground(t, "#7fd2fa", "#e4f8ff") + rays(o=.2, cx=70, cy=-70) + fill("M-120 20C-60 -6 30 -2 120 22V120H-120Z", k.lin([(0, "#c8ea58"), (1, "#74b83c")]))
    s += at(38, 20, schoolhouse(k), .26) + fill("M-120 68H120V100H-120Z", "#8488c2") + fill("M-120 66H120V71H-120Z", "#e4e7fb") + "".join(fill(rrect(x, 85, 26, 5, 2.5), "#ffffff", .9) for x in range(-112, 110, 48))
    body = k.solid(rrect(-92, -6, 150, 72, 18), TONE["yellow"], -4, -6) + k.solid("M50 22H74C84 22 88 30 88 40V66H50Z", TONE["yellow"], -3, -5, 4) + fill("M-92 50H88V56H-92Z", "#3b3f66", .85)
    body += "".join(k.solid(rrect(x, 5, 28, 24, 7), ("#eafcff", "#a5e6ff", "#58b8ea"), 2, 3, 2) for x in (-80, -46, 22)) + k.solid(ell(82, 46, 7, 8), ("#fff", "#fff8c8", "#ffcf4a"), -1, -2, 2)
    return s, foot(t, 0, 84, 94, 7, "#2a2a5a", .35) + body + t.num("1", 2, 33, 36, "white", 0, "#c4581c", 5) + wheel(t, -52, 68, 19, "red") + wheel(t, 48, 68, 19, "red")

table = {}
for name, label, tone, draw in (("harvest", "Harvest", "orange", harvest), ("moonlight", "Boo!", "night", moonlight), ("morning", "School", "blue", morning)):
    for plain in False, True:
        art, t = frame(tone, draw, plain)
        S.keep("tile_%s%s" % (name, "_plain" if plain else ""), (256, 256), t.k, art)
        if not plain: table[name] = {"label": label, "outline": TONE[tone][3], "digits": t.places if name != "moonlight" else []}
S.table("tiles", table)
S.shown({"tile_*": 190})
