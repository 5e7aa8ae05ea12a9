"""What is spoken: the numbers, the lines of all games, and how many of a thing there are. All of it lies recorded in art/voices, and
each language becomes a pack of its own."""
import json
import os
import sys

from .counted import counted
from .games import in_languages, pack_of, voice_packs
from .kitchen import ROOT

VOICES = os.path.join(ROOT, "art/voices")
FRIENDS = {"pombo", "zuli", "mipsy", "dravo", "father", "mother", "baby", "granny", "grandpa"}
COUNTED = ("One Two Three Four Five Six Seven Eight Nine Ten Eleven Twelve Thirteen Fourteen Fifteen Sixteen Seventeen "
           "Eighteen Nineteen Twenty").split()
OLD_NAMES = {"EN", "ES", "MR", "DE", "PT", "RU", "FR", "HI"}          # the others' clips bear the language's code at the end


def said():
    """(language, clip, line, number) for all that is spoken. A line is what clips.txt beside the recordings has first: who says what, and
    how it is read: "zuli: Wow! | Wau!". The number, up to 50, is there when the line says it and nothing else."""
    with open(os.path.join(ROOT, "resources/DataFiles/NumberWords.json"), encoding="utf-8") as file:
        numbers = json.load(file)
    for code, words in numbers.items():
        for number, name in enumerate(["Zero", *COUNTED, *map(str, range(21, 51))]):
            yield code, name, f"pombo: {words[number]}", number
    for entry in in_languages("lines.txt"):
        name, _, speaker = entry.name.partition(" | ")
        if speaker not in FRIENDS:
            sys.exit(f"content.py: content/{entry.game}/lines.txt: who says '{name}'?")
        if len(entry.words) > 1 and (mute := [code for code in numbers if code not in entry.words]):     # else the game asks for it in English alone
            sys.exit(f"content.py: content/{entry.game}/lines.txt: '{entry.name}' lacks {', '.join(mute)}")
        yield from ((code, name, f"{speaker}: {words}", None) for code, words in entry.words.items())
    for row in counted():
        yield row.code, f"{row.number} {row.thing}" if row.is_whole else f"{row.thing} after {row.number}", f"pombo: {row.spoken}", None


def recorded(code):
    """What lies recorded in a language: each line, with its file, its seconds, and how loud it is all along."""
    path = os.path.join(VOICES, code, "clips.txt")
    if not os.path.exists(path):
        return {}
    with open(path, encoding="utf-8") as file:
        return {line: row for line, *row in (row.rstrip("\n").split("\t") for row in file)}


def unrecorded():
    """(language, line) for each line that nobody has recorded yet."""
    known = {}
    for code, _, line, _ in said():
        if line not in known.setdefault(code, recorded(code)):
            yield code, line


def make(cook):
    packs = voice_packs()
    known = {code: recorded(code) for code in packs}
    games = {entry.name.partition(" | ")[0]: entry.game for entry in in_languages("lines.txt")}

    def put(pack, name, code, line, ships=False):
        file, *row = known[code][line]
        cook.put(pack, {"voices/" + file: os.path.join(VOICES, code, file)}, ships, clips=["\t".join([name, "voices/" + file, *row])])

    for code, name, line, _ in said():
        if line not in known[code]:
            print(f"Nobody has recorded yet, in {code}: {line}\n    ./tools/recorder/record {code}", flush=True)
            continue
        ships = name.startswith(("CountObjects/", "Intro_Video_"))      # needed before or beside any language's pack
        if not name.startswith("Speech_"):                              # long, and only for grown-ups who ask for it
            put("words" if ships else packs[code], name if code in OLD_NAMES else f"{name}_{code.lower()}", code, line, ships)
        if code == "EN" and name in games and (pack := pack_of(games[name])):
            put(pack, name, code, line)                                 # the game's own friends speak English, whatever the language
