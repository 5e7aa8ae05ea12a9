"""Music and effects: the scores and recipes of art/sound, each made anew only when it has changed."""
import os
import re
import shutil
import sys
import tempfile

from .games import pack_of, rows
from .kitchen import ROOT, kept, key_of

SOUND = os.path.join(ROOT, "art/sound")
sys.path.insert(0, SOUND)
sys.dont_write_bytecode = True
import effects
import music

BOOK = effects.recipes()


def read(name):
    with open(os.path.join(SOUND, name), "rb") as file:
        return file.read()


def recipe(name):
    """An effect's recipe with all that it uses."""
    seconds, level, mood, lines, value = BOOK[name]
    used = [recipe(other) for line in lines for other in re.findall(r"\buse (\w+)", line)]
    return f"{name} {seconds} {level} {lines} {value} {used}"


def effect(name):
    def make(path):
        with tempfile.TemporaryDirectory() as room:
            wave = effects.make(name, BOOK, room, {})
            effects.press(wave, path)
    return kept("sounds", key_of(read("effects.py"), read("music.py"), recipe(name)), make)


def tune(name):
    def make(path):
        with tempfile.TemporaryDirectory() as room:
            score = music.Score(os.path.join(SOUND, "tunes", name + ".txt"))
            score.play()
            music.render(score, room)
            shutil.move(os.path.join(room, name + ".opus"), path)
    return kept("sounds", key_of(read("music.py"), read(f"tunes/{name}.txt")), make)


def asked_for():
    """(pack, name, [file of an effect or a tune]) for each sound that a game in a pack has a name for. Those that are spoken have a line."""
    for game, place, line in rows("sounds.txt"):
        if not (pack := pack_of(game)):
            sys.exit(f"content.py: {place}: {game} ships, and its templates name effects and tunes as they are called in art/sound")
        name, _, found = line.partition(" = ")
        files = [f"tunes/{sound[5:]}" if sound.startswith("tune ") else f"effects/{sound}" for sound in found.split(" / ") if sound != "voice"]
        for file in files:
            if file[8:] not in BOOK and not os.path.exists(os.path.join(SOUND, file + ".txt")):
                sys.exit(f"content.py: {place} asks for {file}, which nobody plays")
        yield pack, name, files


def length(path):
    """Exact, in seconds: the last page tells the samples, the first how many of them are the run-up."""
    with open(path, "rb") as file:
        data = file.read()
    last = data.rindex(b"OggS")
    return (int.from_bytes(data[last + 6:last + 14], "little") - int.from_bytes(data[38:40], "little")) / 48000


def play(file):
    kind, name = file.split("/")
    return (tune if kind == "tunes" else effect)(name)


def put(cook, pack, name, file, path, ships=False):
    """Puts a sound into a pack, under a name."""
    cook.put(pack, {file + ".opus": path}, ships, clips=[f"{name}\t{file}.opus\t{length(path):.5f}\t"])


def make(cook):
    files = sorted(f"tunes/{file[:-4]}" for file in os.listdir(os.path.join(SOUND, "tunes"))) + [f"effects/{name}" for name in BOOK]
    made = dict(zip(files, cook.each(play, files)))
    for file, path in made.items():
        put(cook, "sounds", os.path.basename(file), file, path, ships=True)
    # A game that comes in a pack finds there what it asks for by its own names. Of several that take turns each has a number.
    for pack, name, found in asked_for():
        for number, file in enumerate(found, 1):
            put(cook, pack, name if len(found) == 1 else f"{name}_{number}", file, made[file])
