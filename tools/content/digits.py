"""The digits of other scripts: their pictures and strokes come with the voice of each language that writes them."""
import os
import sys
from xml.etree import ElementTree

from PIL import Image

from .drawing import draw
from .games import in_languages
from .kitchen import ROOT, kept, key_of

VERSION = 1
FINER = {"-Shape.svg": 1.6875, "-Gloss.svg": .6}   # than a pixel a unit: one is all edge, the other has none


def parcel(sign):
    """{path in the pack: path on disk, or bytes} of all that belongs to a digit."""
    sys.path.insert(0, os.path.join(ROOT, "art"))
    from draw import digit
    from draw.sprite import Screen
    screen, files = Screen(__file__), {}
    digit.parcel(screen, sign)
    for name, text in screen.texts.items():
        if name.endswith(".svg"):
            zoom = FINER.get(name[len(sign):], 1)
            files[name[:-4] + ".bytes"] = kept("digits", key_of(VERSION, text, zoom), lambda path: Image.fromarray(draw(text.encode(), zoom)).save(path, "png"))
        else:
            files[name] = text.encode()
    return files


def make(cook):
    texts = {entry.name: entry.words for entry in in_languages("texts.txt")}
    languages = ElementTree.parse(os.path.join(ROOT, "resources/DataFiles/LanguagesBundleNames.xml")).getroot()
    written = {language.get("LangBundleName"): {texts[f"txt_{digit}"][language.get("LangCode")] for digit in range(10)} for language in languages}
    signs = sorted(set().union(*written.values()) - set("0123456789"))
    parcels = dict(zip(signs, cook.each(parcel, signs)))
    for pack, ten in written.items():
        for sign in ten & set(signs):
            cook.put(pack, parcels[sign])
