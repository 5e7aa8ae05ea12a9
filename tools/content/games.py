"""What each game brings, in a folder of its own: content/GAME."""
import collections
import os
import sys
from xml.etree import ElementTree

from .kitchen import ROOT

HOME = os.path.join(ROOT, "content")
GAMES = sorted(os.listdir(HOME))
LANGUAGES = [entry.get("languageLocale") for entry in ElementTree.parse(os.path.join(ROOT, "resources/Locale.xml")).iter("Locale")]


def rows(file, games=GAMES):
    """(game, where it stands, line) for each line of this file in all games that have it, but for remarks."""
    for game in games:
        path = os.path.join(HOME, game, file)
        if os.path.exists(path):
            with open(path, encoding="utf-8") as lines:
                yield from ((game, f"content/{game}/{file}:{number}", line.rstrip())
                            for number, line in enumerate(lines, 1) if not line.startswith("#"))


def voice_packs():
    """{language: the pack that speaks it}"""
    names = ElementTree.parse(os.path.join(ROOT, "resources/DataFiles/LanguagesBundleNames.xml")).getroot()
    return {language.get("LangCode"): language.get("LangBundleName") for language in names}


Entry = collections.namedtuple("Entry", "game name words")


def in_languages(file):
    """What stands in many languages: a name, and below it, indented, a row "CODE words" for each language."""
    entries = {}
    for game, place, line in rows(file):
        if line.startswith(" "):
            code, _, words = line.strip().partition(" ")
            if not entries or code not in LANGUAGES or not words.strip():
                sys.exit(f"content.py: {place} is no language with its words")
            if code in entry.words:
                sys.exit(f"content.py: {place} says {entry.name} in {code} again")
            entry.words[code] = words.strip()
        elif line:
            if line in entries:
                sys.exit(f"content.py: {place} says {line} again; {entries[line].game} has it, too")
            entry = entries[line] = Entry(game, line, {})
    return entries.values()


def pack_of(game):
    """The pack that brings a game when it is asked for; none when it ships."""
    return next((line for _, _, line in rows("pack.txt", [game])), None)


READ_HERE = {"texts.txt", "lines.txt", "things.txt", "phrases.txt", "sounds.txt", "motions.txt", "pictures.txt", "pack.txt"}


def make(cook):
    """Templates and data lie in a game's pack as they lie in its folder."""
    for game in GAMES:
        home = os.path.join(HOME, game)
        paths = [os.path.relpath(os.path.join(at, name), home) for at, _, names in os.walk(home) for name in names]
        if files := {path: os.path.join(home, path) for path in paths if path not in READ_HERE}:
            if not (pack := pack_of(game)):
                sys.exit(f"content.py: {game} ships, so {min(files)} belongs into resources/")
            cook.put(pack, files)
