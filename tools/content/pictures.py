"""Drawings become sprites, sprites atlases. An atlas exists in two sizes, 1.125 and 1.6875 pixels a canvas unit, laid out alike."""
import json
import os
import pickle
import re
import subprocess
import sys
import tempfile
import zlib

import numpy
from PIL import Image

from . import tiles
from .drawing import draw, size_of
from .games import pack_of, rows
from .kitchen import ROOT, kept, key_of

VERSION, LAYOUT = 4, 2                              # another one makes all pictures anew, or only their atlases
SMALL, LARGE = 1.125, 1.6875
RIM = 2                                             # clear pixels between neighbours, at the small size
WIDEST, HIGHEST = 2048, 900                         # of an atlas, at the small size: a screen shall not load much that it does not show

# How much of a picture's rim stays unstretched, in canvas units: left, bottom, right, top.
BORDERS = {
    "ui/panel": (90, 90, 90, 90), "ui/wide_green": (60, 48, 60, 48), "ui/wide_orange": (60, 48, 60, 48),
    "ui/keys_frame": (79, 79, 79, 79), "ui/keys_glow": (79, 79, 79, 79),
    "parents/card": (40, 40, 40, 40), "parents/note_pill": (22, 0, 22, 0), "parents/capsule": (28, 28, 28, 28),
    "popups/panel_grownup": (90, 90, 90, 90), "colouring/panel": (120, 50, 20, 50), "popups/row": (50, 50, 50, 50), "popups/row_on": (50, 50, 50, 50),
    "home/language_name": (18, 0, 18, 0), "about/field": (40, 40, 40, 40), "language/item": (50, 54, 50, 54), "language/item_on": (50, 54, 50, 54)}

# Shown larger than they are drawn, at least in wide windows, or smaller: so much finer than others.
FINER = {"touch_number/garden_top": 1.25}
FINER |= {f"certificate/certificate_{number}": 0.68 for number in range(1, 6)}      # small ones; those to be printed are files of their own
FINER |= dict.fromkeys(("curtain/glow", "home/haze", "fireflies/jar_glow", "themes/halloween_ghost_glow"), 0.25)       # light without an edge

# What is seen together lies in an atlas of its own; all others of a folder share theirs.
SHEETS = ((r"(\w+)/.*_plain", r"\1_plain"), (r"digits/(digit_\d).*", r"\1"),
          (r"curtain/(leaves|corner|mound)", r"curtain_\1"),         # these three leave gaps on a sheet
          (r"themes/([a-z]+)_(curtain|corner|mound)", r"themes_\1_\2"), (r"themes/([a-z]+)_.*", r"themes_\1"),
          (r"themes/([A-Z][a-z]+[A-Z][a-z]+).*", r"themes_\1"))
# Pictures that the game asks for by another name.
CALLED = ((r"themes/AutumnObject_(\d+)", r"Assets/ThemeContent/Autumn/Gameplay/Objects/AutumnObject_\1.png"),
          (r"themes/(Halloween\w+BG)", r"Assets/ThemeContent/Halloween/Gameplay/\1.jpg"),
          (r"themes/(Autumn|Halloween)(\w+)", r"Assets/ThemeContent/\1/Gameplay/\1\2.png"))

# What the game reads itself: where strokes and holes are, pictures whose parts are painted one by one, and strokes each in a
# colour of its own, which are drawn without smoothing, a pixel a unit.
DATA = re.compile(r"(digits|pop_it)/.*\.json|colouring/((bg|digit)_\d+|.*_tile|.*_grain)\.svg|digits/digit_\d_trace\.svg")
# For designs, figures, stickers and the task bar.
NOT_PACKED = re.compile(r"ui/(sheet|progress)\.svg|loading/icon\.svg|popups/(father|mother)\.svg|family/.*|tracing/companion_.*")


def first_fit(table, name, otherwise):
    """What a table of patterns makes of a name."""
    return next((re.sub(pattern, made, name) for pattern, made in table if re.fullmatch(pattern, name)), otherwise)


def drawings(folder):
    """(name, file) of each sprite of a folder of art/."""
    home = os.path.join(ROOT, "art", folder)
    short = os.path.basename(folder)
    for file in sorted(os.listdir(home)):
        path = f"{short}/{file}"
        if file.endswith(".svg") and not NOT_PACKED.fullmatch(path) and not DATA.fullmatch(path):
            yield path[:-4], os.path.join(home, file)


def data(folder):
    """(path in the pack, file) of what the game reads itself."""
    home = os.path.join(ROOT, "art", folder)
    for name in sorted(os.listdir(home)):
        path, file = f"{os.path.basename(folder)}/{name}", os.path.join(home, name)
        if "_trace" in path:
            yield path[:-3] + "png", traced(file)
        elif re.fullmatch(r"colouring/(bg|digit)_\d+\.svg", path):
            yield from to_paint(path[:-4], file)
        elif path.startswith("colouring/") and DATA.fullmatch(path):
            yield path[:-3] + "png", traced(file, SMALL)             # brushes: two tiles are as wide as a grain
        elif DATA.fullmatch(path):
            yield path, file


def traced(file, zoom=1):
    with open(file, "rb") as drawing:
        svg = drawing.read()
    return kept("traces", key_of(VERSION, svg, zoom), lambda path: Image.fromarray(draw(svg, zoom)).save(path, "png"))


def things_to_paint(svg):
    """(x, y, pixels) of each group of a picture, from its lower left corner. Red numbers the group's regions, green is how much a line covers."""
    head, *groups = re.split(rb'(?=<g id="Prop-)', svg.replace(b"</svg>", b""))
    for group in groups:
        colours = [c for c in dict.fromkeys(re.findall(rb'fill="#([0-9a-f]{6})"', group)) if c != b"000000"]
        flat = draw(head + group.replace(b"<g ", b'<g shape-rendering="crispEdges" ', 1) + b"</svg>", 1)
        white = draw(head + re.sub(rb'fill="#(?!000000)[0-9a-f]{6}"', b'fill="#ffffff"', group) + b"</svg>", 1).astype(int)
        lines = white[:, :, 3] * (255 - white[:, :, 0]) // 255
        regions = numpy.zeros(lines.shape, numpy.uint8)
        for number, colour in enumerate(colours, 1):
            regions[(flat[:, :, :3] == list(bytes.fromhex(colour.decode()))).all(2) & (flat[:, :, 3] > 0)] = number
        for _ in range(2):                          # paint goes on under the soft edge of a line
            for way, axis in (1, 0), (-1, 0), (1, 1), (-1, 1):
                regions = numpy.where((regions == 0) & (lines > 0), numpy.roll(regions, way, axis), regions)
        seen = (regions > 0) | (lines > 0)
        rows, columns = numpy.flatnonzero(seen.any(1)), numpy.flatnonzero(seen.any(0))
        cut = slice(rows[0], rows[-1] + 1), slice(columns[0], columns[-1] + 1)
        yield int(columns[0]), int(len(seen) - rows[-1] - 1), numpy.dstack([regions[cut], lines[cut], lines[cut] * 0]).astype(numpy.uint8)


def to_paint(name, file):
    """A picture's things, one below the other, and a list of where they belong."""
    with open(file, "rb") as drawing:
        svg = drawing.read()

    def sheet(path):
        things = [pixels for _, _, pixels in things_to_paint(svg)]
        widest = max(pixels.shape[1] for pixels in things)
        Image.fromarray(numpy.vstack([numpy.pad(pixels, ((0, 0), (0, widest - pixels.shape[1]), (0, 0))) for pixels in things])).save(path, "png")

    def places(path):
        with open(path, "w") as file:
            print(*(round(side) for side in size_of(svg)), file=file)
            for x, y, pixels in things_to_paint(svg):
                print(x, y, pixels.shape[1], pixels.shape[0], file=file)

    yield name + ".png", kept("to_paint", key_of(VERSION, svg, "sheet"), sheet)
    yield name + ".places", kept("to_paint", key_of(VERSION, svg, "places"), places)


def whole(row):
    """A picture that is a file of its own, to be read, printed or shared: "worksheets/worksheet_1.jpg = screens/worksheets/count 1240", the
    width in pixels. Bytes are PNG, too."""
    _, place, line = row
    asked = re.fullmatch(r"(\S+\.(png|bytes|jpg|webp)) = (\S+) (\d+)", line)
    drawing = asked and os.path.join(ROOT, "art", asked[3] + ".svg")
    if not asked or not os.path.exists(drawing):
        sys.exit(f"content.py: {place} is no file, drawing and width")
    with open(drawing, "rb") as file:
        svg = file.read()

    def make(path):
        picture = Image.fromarray(draw(svg, int(asked[4]) / size_of(svg)[0]))
        if asked[2] == "jpg":
            picture = Image.alpha_composite(Image.new("RGBA", picture.size, "white"), picture).convert("RGB")
        picture.save(path, {"jpg": "jpeg", "webp": "webp"}.get(asked[2], "png"), quality=90)

    return kept("whole", key_of(VERSION, svg, asked[2], asked[4]), make)


def fitted(pixels, width, height):
    out = numpy.zeros((height, width, 4), numpy.uint8)
    out[:min(height, len(pixels)), :min(width, len(pixels[0]))] = pixels[:height, :width]
    return out


def cut(job):
    """Draws a sprite in both sizes and cuts off its clear rim. The cut lies on whole pixels of both."""
    name, svg = job
    finer = FINER.get(name, 1)

    def make(path):
        width, height = size_of(svg)
        large = draw(svg, LARGE * finer)
        seen = large[:, :, 3] > 3
        rows, columns = numpy.flatnonzero(seen.any(1)), numpy.flatnonzero(seen.any(0))
        if not len(rows):
            rows = columns = [0]
        left, top = columns[0] // 3 * 3, rows[0] // 3 * 3
        right, bottom = -(-(columns[-1] + 1) // 3) * 3, -(-(rows[-1] + 1) // 3) * 3
        large = fitted(large, right, bottom)[top:, left:]
        small = fitted(draw(svg, SMALL * finer), right * 2 // 3, bottom * 2 // 3)[top * 2 // 3:, left * 2 // 3:]
        sprite = {"size": (width, height), "finer": finer, "cut": (int(left), int(top)), "small": small, "large": large}
        with open(path, "wb") as file:
            file.write(zlib.compress(pickle.dumps(sprite), 1))

    return name, kept("sprites", key_of(VERSION, svg, finer), make)


def load(path):
    with open(path, "rb") as file:
        return pickle.loads(zlib.decompress(file.read()))


def place(sizes):
    """Rows of sprites, the highest first: [(atlas, x, y)] and the width and height of each atlas. There are several when one is full."""
    area = sum((w + RIM) * (h + RIM) for w, h in sizes)
    widest = max(w for w, h in sizes) + RIM
    width = min(WIDEST, max(widest, -(-int(area ** .5 * 1.05) // 4) * 4))
    sheets, places = [[RIM, RIM, 0]], [None] * len(sizes)           # each: where the next one goes, the row's height
    for i in sorted(range(len(sizes)), key=lambda i: (-sizes[i][1], -sizes[i][0])):
        w, h = sizes[i]
        sheet = sheets[-1]
        if sheet[0] + w + RIM > width:
            sheet[0], sheet[1], sheet[2] = RIM, sheet[1] + sheet[2] + RIM, 0
        if sheet[1] + h + RIM > HIGHEST and sheet[1] > RIM:
            sheet = [RIM, RIM, 0]
            sheets.append(sheet)
        places[i] = len(sheets) - 1, sheet[0], sheet[1]
        sheet[0] += w + RIM
        sheet[2] = max(sheet[2], h)
    widths = [0] * len(sheets)
    for (at, x, _), (w, _) in zip(places, sizes):
        widths[at] = max(widths[at], x + w + RIM)
    return places, [(width, sheet[1] + sheet[2] + RIM) for width, sheet in zip(widths, sheets)]


def spread_colour(pixels):
    """Clear pixels take the colour of their neighbours: what is pressed with loss would else draw a dark seam along the edges."""
    alpha = pixels[:, :, 3:] > 0
    for _ in range(2):
        sums, counts = numpy.zeros(pixels.shape[:2] + (3,), numpy.uint16), numpy.zeros(pixels.shape[:2] + (1,), numpy.uint16)
        for dy, dx in ((0, 1), (0, -1), (1, 0), (-1, 0)):
            known = numpy.roll(alpha, (dy, dx), (0, 1))
            sums += numpy.roll(pixels[:, :, :3], (dy, dx), (0, 1)) * known
            counts += known
        fresh = ~alpha & (counts > 0)
        pixels[:, :, :3] = numpy.where(fresh, sums // numpy.maximum(counts, 1), pixels[:, :, :3])
        alpha |= fresh


def paste(sheet, sprite, x, y, rim, edges):
    height, width = sprite.shape[:2]
    sheet[y:y + height, x:x + width] = sprite
    left, top, right, bottom = edges                # where the drawing reaches its own edge it goes on for the rim
    if left:
        sheet[y:y + height, x - rim:x] = sprite[:, :1]
    if right:
        sheet[y:y + height, x + width:x + width + rim] = sprite[:, -1:]
    if top:
        sheet[y - rim:y, x:x + width] = sprite[:1]
    if bottom:
        sheet[y + height:y + height + rim, x:x + width] = sprite[-1:]


def lay_out(job):
    """The atlases of one folder: the lines for sprites.txt and {path: file}."""
    def make(path):
        with open(path, "wb") as file:
            pickle.dump(atlases(*job), file)

    known = kept("layouts", key_of(VERSION, LAYOUT, RIM, WIDEST, HIGHEST, BORDERS, job), make)
    with open(known, "rb") as file:
        return pickle.load(file)


def atlases(folder, sprites):
    loaded = [(name, load(path)) for name, path in sprites]
    sizes = [(data["small"].shape[1], data["small"].shape[0]) for _, data in loaded]
    places, areas = place(sizes)
    lines = [f"@\tatlas/{folder}_{i}\t{width}\t{height}" for i, (width, height) in enumerate(areas)]
    files = {}
    for form, times in ("small", 2), ("large", 3):
        sheets = [numpy.zeros((height * times // 2, width * times // 2, 4), numpy.uint8) for width, height in areas]
        for (name, data), (at, x, y) in zip(loaded, places):
            sprite, (left, top), unit = data[form], data["cut"], LARGE * data["finer"]
            right, bottom = left + data["large"].shape[1], top + data["large"].shape[0]
            edges = left == 0, top == 0, right >= data["size"][0] * unit - .5, bottom >= data["size"][1] * unit - .5
            paste(sheets[at], sprite, x * times // 2, y * times // 2, RIM * times // 2 // 2, edges)
        for i, sheet in enumerate(sheets):
            opaque = (sheet[:, :, 3] == 255).mean() > .9
            if opaque:
                spread_colour(sheet)

            def encode(path, sheet=sheet, opaque=opaque):
                Image.fromarray(sheet).save(path + ".png", compress_level=0)
                how = ["-q", "88", "-sharp_yuv", "-m", "4"] if opaque else ["-lossless", "-z", "4"]
                subprocess.run(["cwebp", "-quiet", *how, path + ".png", "-o", path], check=True)
                os.remove(path + ".png")

            files[f"atlas/{folder}_{i}@{times - 1}.webp"] = kept("atlases", key_of(VERSION, sheet.tobytes(), opaque), encode)
    for (name, data), (at, x, y), (w, h) in zip(loaded, places, sizes):
        (left, top), (wide, high), unit = data["cut"], data["size"], SMALL * data["finer"]
        left, top = left / unit / 1.5, top / unit / 1.5
        inked = (left, high - top - h / unit, w / unit, h / unit)
        fields = [x, y, w, h, wide, high, *inked, .5, .5, *BORDERS.get(name, (0, 0, 0, 0))]
        lines.append("\t".join([name, f"atlas/{folder}_{at}"] + [f"{field:.6g}" for field in fields]))
    return lines, files


def figure_file(figure):
    return os.path.join(ROOT, "art/screens/family" if figure in FAMILY else "art/cast", figure + ".svg")


def is_drawn(part):
    """Others only hold parts together: an empty picture in a corner would be drawn anew with each motion, and all between."""
    return any(not shape.tag.endswith("}g") for shape in part.iter())


def figure_parts(figure, unit):
    """A figure's parts as drawings of their own, all on the figure's whole rectangle, so that each lies where it belongs."""
    from xml.etree import ElementTree
    space = "{http://www.w3.org/2000/svg}"
    ElementTree.register_namespace("", space[1:-1])
    ElementTree.register_namespace("xlink", "http://www.w3.org/1999/xlink")
    root = ElementTree.parse(figure_file(figure)).getroot()
    box = root.get("viewBox")
    _, _, width, height = map(float, box.split())
    shared = {d.get("id"): ElementTree.tostring(d, encoding="unicode") for d in root.find(space + "defs")}
    for group in root:
        if group.tag != space + "g" or not group.get("data-parent") or not is_drawn(group):
            continue
        text = ElementTree.tostring(group, encoding="unicode").replace('display="none"', "", 1)
        used = "".join(shared[name] for name in sorted(set(re.findall(r"url\(#([^)]+)\)", text))))
        yield f"cast/{figure}/{group.get('id')}", (f'<svg xmlns="{space[1:-1]}" xmlns:xlink="http://www.w3.org/1999/xlink" viewBox="{box}" '
            f'width="{width * unit:g}" height="{height * unit:g}"><defs>{used}</defs>{text}</svg>').encode()


FRIENDS = "pombo", "zuli", "mipsy", "dravo"
FAMILY = "father", "mother", "baby", "cat", "granny", "grandpa"
COMPANIONS = "bee", "dog", "butterfly", "rabbit"
FRIEND_UNIT, COMPANION_UNIT = .62, .38              # canvas units a figure's unit takes where it stands largest


def garden():
    """The layers of the garden are drawn by a script of their own."""
    with tempfile.TemporaryDirectory() as room:
        subprocess.run([sys.executable, os.path.join(ROOT, "art/scenes/build.py"), room], check=True, stdout=subprocess.DEVNULL,
                       env={**os.environ, "PYTHONDONTWRITEBYTECODE": "1"})
        for file in sorted(os.listdir(room)):
            with open(os.path.join(room, file), "rb") as drawing:
                yield "scenes/" + file[:-4], drawing.read()


def things():
    """What is counted, all of one size to the eye: a kite and a cat cover as much of the board."""
    for name, file in drawings("things"):
        with open(file, "rb") as drawing:
            svg = drawing.read()
        left, top, wide, _ = (float(n) for n in re.search(rb'viewBox="([^"]+)"', svg).group(1).split())
        seen = draw(svg, 1)[:, :, 3] > 20
        rows, columns = numpy.flatnonzero(seen.any(1)), numpy.flatnonzero(seen.any(0))
        scale = wide / seen.shape[1]
        width, height = (columns[-1] - columns[0] + 3) * scale, (rows[-1] - rows[0] + 3) * scale
        unit = 270 / (width * height * seen.sum() * scale ** 2) ** .25
        head = (f'<svg xmlns="http://www.w3.org/2000/svg" '
                f'viewBox="{left + (columns[0] - 1) * scale:g} {top + (rows[0] - 1) * scale:g} {width:g} {height:g}" '
                f'width="{width * unit:.2f}" height="{height * unit:.2f}">')
        yield f"CountObjects/Art/{name.split('/')[1]}", re.sub(rb"<svg[^>]*>", head.encode(), svg, count=1)


def make(cook):
    folders = ["ui", "effects"] + [f"screens/{name}" for name in sorted(os.listdir(os.path.join(ROOT, "art/screens")))]
    families = {}
    for folder in folders:
        jobs = []
        for name, path in drawings(folder):
            with open(path, "rb") as file:
                jobs.append((name, file.read()))
        families[os.path.basename(folder)] = jobs
    families["scenes"] = list(garden())
    families["things"] = list(things())
    for friend in (*FRIENDS, *FAMILY, "props"):
        families["cast_" + friend] = list(figure_parts(friend, FRIEND_UNIT))
    families["companions"] = [part for companion in COMPANIONS for part in figure_parts(companion, COMPANION_UNIT)]

    jobs = sorted((job for family in families.values() for job in family), key=lambda job: -len(job[1]))
    cut_out = dict(cook.each(cut, jobs))
    # Layers of a landscape and things to count are textures of their own: only some are shown at a time.
    sheets = []
    for family, sprites in families.items():
        named = [(name, cut_out[name]) for name, _ in sprites]
        alone = [s for s, (_, svg) in zip(named, sprites) if size_of(svg)[0] > 1200 or family == "things"]
        sheets += [(s[0].replace("/", "_"), [s]) for s in alone]
        together = {}
        for s in named:
            if s not in alone:
                together.setdefault(first_fit(SHEETS, s[0], family), []).append(s)
        sheets += together.items()
    laid_out = dict(zip((family for family, _ in sheets), cook.each(lay_out, sheets)))

    def put(game, files, **tables):
        pack = pack_of(game) or "pictures"
        cook.put(pack, files, ships=pack == "pictures", **tables)

    for folder in folders:
        put(os.path.basename(folder), dict(data(folder)))
    for family, sprites in sheets:
        lines, files = laid_out[family]
        lines = [first_fit(CALLED, name, name) + tab + rest for name, tab, rest in (line.partition("\t") for line in lines)]
        put(sprites[0][0].split("/")[0], files, sprites=lines)
    asked = list(rows("pictures.txt"))
    for (game, _, line), path in zip(asked, cook.each(whole, asked)):
        put(game, {line.split(" = ")[0]: path})
    put("home", tiles.templates())
