"""The digits of other scripts: their pictures and strokes come with the voice of each language that writes them."""
import os
import sys

from PIL import Image

from .drawing import draw
from .games import in_languages, voice_packs
from .kitchen import ROOT, kept, key_of

VERSION = 1
FINER = {"-Shape.svg": 1.6875, "-Gloss.svg": .6}   # than a pixel a unit: one is all edge, the other has none


def parcel(job):
    """{path in the pack: path on disk, or bytes} of all that belongs to a digit of a language."""
    sign, language = job
    sys.path.insert(0, os.path.join(ROOT, "art"))
    from draw import digit, writing
    from draw.sprite import Screen
    screen, files = Screen(__file__), {}
    own = f"{sign} {language}"
    digit.parcel(screen, own if own in writing.LINES else sign, sign)
    for name, text in screen.texts.items():
        if name.endswith(".svg"):
            zoom = FINER.get(name[len(sign):], 1)
            files[name[:-4] + ".bytes"] = kept("digits", key_of(VERSION, text, zoom),
                                               lambda path: Image.fromarray(draw(text.encode(), zoom)).save(path, "png"))
        else:
            files[name] = text.encode()
    return files


def make(cook):
    texts = {entry.name: entry.words for entry in in_languages("texts.txt")}
    packs = voice_packs()
    jobs = [(sign, code) for code in packs for digit in range(10) if (sign := texts[f"txt_{digit}"][code]) != str(digit)]
    for (_, code), files in zip(jobs, cook.each(parcel, jobs)):
        cook.put(packs[code], files)
