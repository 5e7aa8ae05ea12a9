"""The pictures of a digit, all drawn from its writing strokes, and the marks by which a finger is led along them."""
import json
import math

from draw.ink import fill, line, short
from draw.shape import smooth
from draw.writing import T, centred, even, shape, thick, thickness

EDGE = 20                              # border round a digit
COVER = (255, 243, 214)                # colour of stroke 1 in the tracing picture; stroke n has red - (n - 1)

def outline(sign, more=0):
    """One path round all strokes, so much wider on each side."""
    return "".join(thick(l, thickness(sign) / 2 + more, centred(sign)) for l in shape(sign)[0])

def middle(sign):
    return "".join("M" + "L".join("%.0f %.0f" % p for p in even(l, 14)) for l in shape(sign)[0] if len(l) > 1)

def solid(k, sign, c):
    """The digit as a soft candy bar in tones c."""
    s, d, q = shape(sign)[0], outline(sign), thickness(sign) / T
    shine = '<g fill="none" stroke-linecap="round" stroke-linejoin="round"><path d="%s" stroke="%s" stroke-width="%g" opacity=".6" transform="translate(%g %g)" %s/>' % (
        middle(sign), c[0], 30 * q, -9 * q, -11 * q, k.blur(7 if q > .9 else 4))
    e = even(s[0], 6)
    if len(e) > 15:
        i = min(range(len(e)), key=lambda i: e[i][0] + e[i][1] * .9)
        i = max(7, min(len(e) - 8, i))
        a = e[i - 4:i + 5]
        nx, ny = a[-1][1] - a[0][1], a[0][0] - a[-1][0]
        off = (24 if nx + ny < 0 else -24) * q / math.hypot(nx, ny)
        shine += '<path d="%s" fill="none" stroke="#fff" stroke-width="%g" opacity=".85" transform="translate(%.0f %.0f)"/>' % (smooth(a, False), 9 * q, nx * off, ny * off)
    return k.solid(d, c, short(-8 * q), short(-10 * q), inner=shine + "</g>")

def gloss(k, sign):
    """Volume without colour: lies on the pattern that tracing uncovers."""
    q = thickness(sign) / T
    k.defs.append('<filter id="rim" x="-5%%" y="-5%%" width="110%%" height="110%%"><feGaussianBlur in="SourceAlpha" stdDeviation="%g"/><feOffset dx="%g" dy="%g" result="o"/><feComposite in="SourceGraphic" in2="o" operator="out"/></filter>' % (
        8 * q, -9 * q, -11 * q))
    return (fill(outline(sign), "#5a1030", .5, 'filter="url(#rim)"')
        + line(middle(sign), "#fff", 26 * q, .42, 'transform="translate(%g %g)" ' % (-9 * q, -11 * q) + k.blur(7 if q > .9 else 4)))

def border(k, sign):
    wide = outline(sign, EDGE - 3)
    return fill(wide, "#8cb8d6", 1, 'transform="translate(0 7)"') + fill(wide, "#fff") + fill(outline(sign, 4), "#bcd3e2")

def rim(k, sign):
    """The border alone, white, to lie under the digit or over what is painted into it."""
    hole = k.define('<mask id="%s"><rect x="-400" y="-400" width="800" height="800" fill="#fff"/>' + fill(outline(sign, -1), "#000") + "</mask>")
    return fill(outline(sign, EDGE - 3), "#fff", 1, 'mask="url(#%s)"' % hole)

def trace(k, sign):
    """Hard edges and exact colours: the game reads them."""
    o = ""
    for i, l in reversed(list(enumerate(shape(sign)[0]))):
        o += fill(thick(l, thickness(sign) / 2, centred(sign)), "#%02x%02x%02x" % (COVER[0] - i, COVER[1], COVER[2]))
    return '<g shape-rendering="crispEdges">%s</g>' % o

def ways(sign):
    """The points of each stroke."""
    for l in shape(sign)[0]:
        e = even(l, round(thickness(sign) * .27))
        yield e[:-2] if len(e) > 1 and math.dist(e[0], e[-1]) < 5 else e         # closed rings stop just short of their start

def marks(sign):
    """Start, end, way and finger size of each stroke, as the game reads them."""
    _, w, h, _ = shape(sign); layers = []
    half = thickness(sign) / 2
    finger = math.ceil(max(half + 2, min(half + 10, T / 2 + 2)) / .75)         # thin strokes are for small fingers, too
    def mark(name, p, r=6):
        x, y = round(p[0] + w / 2), round(p[1] + h / 2)
        layers.append({"name": name, "rect": [x - r, y - r, x + r, y + r], "parentIndex": 0})
    for i, e in enumerate(ways(sign), 1):
        mark("start%d" % i, e[0]); mark("end%d" % i, e[-1]); mark("box%d-%d" % (i, finger), e[0], 10)
        if len(e) == 1: mark("tap%d" % i, e[0])
        for j, p in enumerate(e[1:-1], 1): mark("part%d-%d" % (i, j), p)
    return json.dumps({"documentSize": {"x": w, "y": h}, "layers": layers}, separators=(",", ":"))

def pictures(S, sign, tones):
    """Puts all that writing needs on a Screen: digit_4, its _border, _gloss and _trace, and 4_layout.json."""
    _, w, h, _ = shape(sign); box = -w / 2, -h / 2, w, h
    wide = -w / 2 - EDGE, -h / 2 - EDGE, w + 2 * EDGE, h + 2 * EDGE + 8
    S.sprite("digit_" + sign, box, lambda k: solid(k, sign, tones))
    S.sprite("digit_%s_gloss" % sign, box, lambda k: gloss(k, sign))
    S.sprite("digit_%s_border" % sign, wide, lambda k: border(k, sign))
    S.sprite("digit_%s_trace" % sign, box, lambda k: trace(k, sign))
    S.texts[sign + "_layout.json"] = marks(sign)

def parcel(S, sign, name):
    """The same for a digit that comes with its language: the strokes, the white border alone, the smooth shape, the gloss."""
    _, w, h, _ = shape(sign); box = -w / 2, -h / 2, w, h
    S.sprite(name, box, lambda k: trace(k, sign))
    S.sprite(name + "-Border", (-w / 2 - EDGE, -h / 2 - EDGE, w + 2 * EDGE, h + 2 * EDGE), lambda k: rim(k, sign))
    S.sprite(name + "-Shape", box, lambda k: fill(outline(sign), "#fff"))
    S.sprite(name + "-Gloss", box, lambda k: gloss(k, sign))
    S.texts[name + "_layout.json"] = marks(sign)
