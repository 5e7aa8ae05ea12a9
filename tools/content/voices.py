"""What is spoken: the numbers, and the lines of all games. Each language becomes a pack of its own."""
import json
import os
import re
import subprocess
import sys
import tempfile
from xml.etree import ElementTree

import numpy

from .games import in_languages, pack_of
from .kitchen import ROOT, kept, key_of
from .loudness import at_level, loudness, peak
from .sounds import put

VERSION = 8
# How each friend sounds: pitch in Hz, how much smaller the throat is than a grown-up's, how fast.
FRIENDS = {"pombo": (235, 1.13, 1.04), "zuli": (300, 1.2, 1.07), "mipsy": (195, 1.06, .96), "dravo": (127, .87, .94),
           "father": (108, .84, .93), "mother": (212, 1.02, .98), "baby": (340, 1.3, 1.02),
           "granny": (182, .96, .88), "grandpa": (96, .82, .85)}
# One machine reads English, another all else, by its own names of some languages.
WOMAN, MAN = (178, 1), (143, 1.1)                   # a reader's pitch in Hz, and how much smaller the throat must become for a woman's
READERS = {"PT": "pt-br", "NO": "nb", "IN": "id", "FIL": "id", "ZHsi": "cmn-latn-pinyin", "ZHtr": "cmn-latn-pinyin"}
SPELT_OUT = {"EN", "NE", "FIL"}                     # it needs their numbers in words
MUTE = {"TH"}                                       # it cannot read these
COUNTED = {"One", "Two", "Three", "Four", "Five", "Six", "Seven", "Eight", "Nine", "Ten", "Eleven", "Twelve", "Thirteen", "Fourteen",
           "Fifteen", "Sixteen", "Seventeen", "Eighteen", "Nineteen", "Twenty"}
LONGEST = .95                                       # seconds for each of these: the games count one a second
OLD_NAMES = {"EN", "ES", "MR", "DE", "PT", "RU", "FR", "HI"}          # the others' clips bear the language's code at the end


def run(*words, **more):
    return subprocess.run(words, check=True, capture_output=True, **more)


def read(code, words, wave, pace=1):
    """What the speaking machine makes of the words. It cannot hurry in English, and needn't."""
    if code == "EN":
        run("text2wave", "-eval", "(voice_cmu_us_slt_arctic_hts)", "-o", wave, input=words.encode())
    else:
        run("espeak-ng", "-v", READERS.get(code, code.lower()) + "+adam", "-s", str(round(140 * pace)), "-p", "85", "-w", wave, words)


def say(code, speaker, words, wave, longest=None):
    """Speaks one sentence in the friend's own voice, trimmed, at an even strength."""
    raw, sized, tuned = (f"{wave}.{step}.wav" for step in ("raw", "sized", "tuned"))

    def length_read(pace):
        read(code, words, raw, pace)
        run("sox", "-V1", raw, "-r", "48000", "-c", "1", "-b", "16", sized, "gain", "-3",
            "silence", "1", ".01", ".06%", "reverse", "silence", "1", ".01", ".06%", "reverse")    # more would cut the f of five
        return float(run("soxi", "-D", sized).stdout)

    pitch, throat = WOMAN if code == "EN" else MAN
    character = [] if code == "EN" else ["bass", "-6"]
    wanted, small, speed = FRIENDS[speaker]
    pause, pace = (.03, .06), 1
    seconds = length_read(pace)
    speed = min(speed, max(.7, seconds / .38))      # an "eight" would be over before a child listens
    if longest and seconds / speed + sum(pause) > longest:
        pause = .01, .02
        spoken = longest - sum(pause)
        while seconds / speed > spoken and pace < 2:                    # who reads faster stays clearer than what is squeezed
            pace *= 1.02 * seconds / speed / spoken
            seconds = length_read(pace)
        speed = max(speed, seconds / spoken)
    small *= throat
    run("ffmpeg", "-nostdin", "-v", "error", "-y", "-i", sized, "-af",
        f"asetrate={48000 * small},aresample=48000,rubberband=tempo={speed / small}:pitch={wanted / pitch / small}:formant=preserved:pitchq=quality", tuned)
    run("sox", "-V1", tuned, "-b", "16", wave, "highpass", "90", *character, "equalizer", "320", "1q", "-2.5", "equalizer", "2800", "1.2q", "2",
        "compand", ".004,.14", "6:-70,-70,-42,-32,-26,-20,-13,-9,0,-5", "0", "-90", ".08", "gain", "-n", "-6", "pad", *map(str, pause))


def samples_of(file):
    return numpy.frombuffer(run("ffmpeg", "-nostdin", "-v", "error", "-i", file, "-f", "f32le", "-ar", "48000", "-ac", "1", "-").stdout, numpy.float32)


def measured(file):
    """Loudness in LUFS, and the highest peak in dB."""
    samples = samples_of(file)
    return loudness(samples), peak(samples)


def lips(samples):
    """How loud it is all along: two hex digits for each 0.04 s."""
    frames = samples[:len(samples) // 1920 * 1920].reshape(-1, 1920)
    strength = numpy.sqrt((frames ** 2).mean(1))
    strength /= max(numpy.percentile(strength, 90), 1e-5) * 1.1
    return "".join(f"{int(min(1, s) * 255):02x}" for s in strength)


def speak(job):
    """The clip's path and how loud it is all along. Several friends can share a line: "Hi! / zuli: Hello!"."""
    code, speaker, words, *longest = job
    heard = []

    def make(path):
        with tempfile.TemporaryDirectory() as room:
            parts = []
            for part in words.split(" / "):
                who, _, said = part.partition(": ") if part.split(": ")[0] in FRIENDS else (speaker, "", part)
                parts.append(os.path.join(room, f"{len(parts)}.wav"))
                say(code, who, said, parts[-1], *longest)
            said = numpy.frombuffer(run("sox", "-V1", *parts, "-t", "raw", "-e", "float", "-b", "32", "-").stdout, numpy.float32)
        wanted, highest = -15.4, .63
        for _ in range(7):                                  # pressing takes half a decibel, and lifts some peaks
            run("ffmpeg", "-v", "error", "-y", "-f", "f32le", "-ar", "48000", "-ac", "1", "-i", "-", "-c:a", "libopus", "-b:a", "20k",
                "-application", "voip", "-f", "ogg", path, input=at_level(said, wanted, highest).astype(numpy.float32).tobytes())
            heard[:] = [samples_of(path)]
            strays = loudness(heard[0]) + 16
            if abs(strays) < .7 and peak(heard[0]) < -.5:
                break
            wanted -= strays
            highest *= 1 if peak(heard[0]) < -.5 else .88

    def listen(target):
        with open(target, "w") as file:
            file.write(lips(heard[0] if heard else samples_of(path)))

    path = kept("voices", key_of(VERSION, READERS.get(code, code), FRIENDS, speaker, words, *longest), make)
    with open(kept("lips", key_of(VERSION, os.path.basename(path)), listen)) as file:
        return path, file.read()


def lines(code):
    """Clip, speaker, words: the numbers up to 50, and the lines of all games."""
    with open(os.path.join(ROOT, "resources/DataFiles/NumberWords.json"), encoding="utf-8") as file:
        numbers = json.load(file)
    for number in range(51):
        name = numbers["EN"][number].capitalize() if number <= 20 else str(number)
        yield name, "pombo", numbers[code][number] if code in SPELT_OUT else str(number)
    for entry in in_languages("lines.txt"):
        if code in entry.words:
            name, _, speaker = entry.name.partition(" | ")
            if speaker not in FRIENDS:
                sys.exit(f"content.py: content/{entry.game}/lines.txt: who says '{name}'?")
            yield name, speaker, entry.words[code].split(" | ")[-1]


def make(cook):
    packs = {language.get("LangCode"): language.get("LangBundleName") for language in ElementTree.parse(os.path.join(ROOT, "resources/DataFiles/LanguagesBundleNames.xml")).getroot()}
    known = [code for code in packs if code not in MUTE]
    wanted = known if cook.languages == "all" else [code for code in known if code in cook.languages.split(",")]
    for entry in in_languages("lines.txt"):                 # what is asked for in English alone stands in English alone
        if len(entry.words) > 1 and (mute := [code for code in known if code not in entry.words]):
            sys.exit(f"content.py: content/{entry.game}/lines.txt: '{entry.name}' lacks {', '.join(mute)}")
    jobs = [(code, *line) for code in wanted for line in lines(code)]
    spoken = cook.each(speak, [(code, speaker, words, *[LONGEST] * (name in COUNTED)) for code, name, speaker, words in jobs])
    for pack in packs.values():                             # nobody could choose a language without one
        cook.put(pack, {}, clips=[])
    games = {entry.name.split(" | ")[0]: entry.game for entry in in_languages("lines.txt")}
    for (code, name, _, _), (path, loudness) in zip(jobs, spoken):
        ships = name.startswith(("CountObjects/", "Intro_Video_"))      # needed before or beside any language's pack
        own = name + ("" if code in OLD_NAMES else "_" + code.lower())
        if not name.startswith("Speech_"):                      # long, and only for grown-ups who ask for it
            put(cook, "words" if ships else packs[code], own, "voices/" + own, path, loudness, ships)
        if code == "EN" and name in games and (pack := pack_of(games[name])):
            put(cook, pack, name, "voices/" + name, path, loudness)     # the game's own friends speak English, whatever the language
