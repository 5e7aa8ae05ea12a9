"""The game tiles as templates: "tiles/fishing" is a home tile with its picture, its English label, and its digits for other languages."""
import json
import os
from xml.sax.saxutils import quoteattr

from .kitchen import ROOT

UNIT = 190 / 256                                    # the drawings' own in canvas units
HEIGHT = 1.42                                       # of a text, for a digit that is drawn one high


def digit(name, place):
    """One of the numbers on a tile, written instead of drawn."""
    size, at = place["size"] * UNIT, f'{place["x"] * UNIT:.1f} {place["y"] * UNIT:.1f}'
    edge = f' outline="{size * .09:.1f}" outlineColor="{place["outline"]}"' if place["outline"] else ""
    return (f'<object name="{name}" at="{at}" size="{size * 2:.0f} {size * 1.8:.0f}" turn="{place["turn"]:g}">'
            f'<Text size="{size * HEIGHT:.1f}" bold="true" color="{place["colour"]}"{edge} '
            f'shadow="1 -2.5" shadowColor="#00000038" takesTaps="false" wraps="false"/>'
            f'<EnglishToCurrentLocaleTextConvert EnglishNumber="{place["text"]}" followLanguageOnly="true"/></object>')


def templates():
    """{path in the pack: template}"""
    return dict(template for folder in ("home", "season_tiles") for template in templates_of(folder))


def templates_of(folder):
    home = os.path.join(ROOT, "art/screens", folder)
    with open(os.path.join(home, "tiles.json"), encoding="utf-8") as file:
        tiles = json.load(file)
    for name, tile in tiles.items():
        plain = f' plainIcon="{folder}/tile_{name}_plain"' if os.path.exists(f"{home}/tile_{name}_plain.svg") else ""
        digits = "".join(digit(f"Digit{number}", place) for number, place in enumerate(tile["digits"], 1))
        closed = f'<Shadow color="{tile["outline"]}"/>' * 2                # between the letters no white rim looks like a full stop
        yield f"tiles/{name}.xml", (
            f'<object name="{name}" template="UI/HomeTile"> <MainMenuTile icon="{folder}/tile_{name}"{plain}/>'
            f'<object name="MenuLabel"> <Text text={quoteattr(tile["label"])} outlineColor="{tile["outline"]}"/> {closed} </object>'
            f'<object name="RedesignDigits">{digits}</object></object>').encode()
