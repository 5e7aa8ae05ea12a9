#!/usr/bin/python3
"""check_voices.py BUILD [--quick]: is every voice as loud as it should be, does none clip, are numbers short enough to count
with, and are the English words understood?
With --quick only the English clips are measured, and it fails when one strays or any language's number is too long.
The words want Debian's pocketsphinx and pocketsphinx-en-us. They know grown-ups only, so they hear what is read before the
friends' own voices are made of it."""
import glob
import os
import re
import subprocess
import sys
import tempfile
from concurrent.futures import ThreadPoolExecutor

from content import voices
from pack import assets


def loudness(build, languages="*"):
    """The clips that stray from -16 LUFS by more than 1, or reach the top."""
    def measured(clip):
        with tempfile.NamedTemporaryFile(suffix=".ogg") as file:
            file.write(clip[1])
            file.flush()
            return clip[0], *voices.measured(file.name)

    packs = glob.glob(f"{build}/packs/{languages}sound*.pack") + glob.glob(build + "/assets/words.pack")
    clips = [(f"{os.path.basename(pack)} {name}", data) for pack in packs for name, data in assets(pack) if name.endswith(".opus")]
    with ThreadPoolExecutor() as pool:
        found = list(pool.map(measured, clips))
    stray = [clip for clip in found if abs(clip[1] + 16) > 1 or clip[2] > -.1]
    print(f"{len(clips)} clips, {min(f[1] for f in found)} to {max(f[1] for f in found)} LUFS, highest peak {max(f[2] for f in found)} dB; {len(stray)} stray")
    return stray


def slow_numbers(build):
    """Those that would talk into the next one when things are counted, with their seconds."""
    packs = [(os.path.basename(pack), dict(assets(pack))["clips.txt"].decode()) for pack in glob.glob(build + "/packs/*sound*.pack")]
    clips = [(pack, *line.split("\t")) for pack, table in packs for line in table.splitlines()]
    numbers = [(pack, name, float(seconds)) for pack, name, _, seconds, _ in clips if name.split("_")[0] in voices.COUNTED]
    print(f"{len(numbers)} numbers to count with, the longest takes {max(n[2] for n in numbers):.2f} s")
    return [number for number in numbers if number[2] > voices.LONGEST]


def understood():
    """How many of the English words a machine hears right, in percent, and what it misheard."""
    def heard(words):
        with tempfile.TemporaryDirectory() as room:
            read, wave = room + "/read.wav", room + "/wave.wav"
            voices.read("EN", words, read)
            voices.run("sox", "-V1", read, "-r", "16000", "-c", "1", "-b", "16", wave, "pad", ".3", ".3")
            return voices.run("pocketsphinx_continuous", "-infile", wave, "-logfn", "/dev/null", text=True).stdout

    def words(text):
        return re.sub(r"[^a-z' ]", "", text.lower().replace("-", " ").replace("\n", " ")).split()

    said = list(dict.fromkeys(part.split(": ")[-1] for _, _, line in voices.lines("EN") for part in line.split(" / ")))
    with ThreadPoolExecutor() as pool:
        answers = list(pool.map(heard, said))
    wrong, missed, total = [], 0, 0
    for text, answer in zip(said, answers):
        asked, got = words(text), words(answer)
        total += len(asked)
        row = list(range(len(got) + 1))                     # how many words must change to turn one into the other
        for i, word in enumerate(asked, 1):
            last, row[0] = row[0], i
            for j, other in enumerate(got, 1):
                last, row[j] = row[j], min(row[j] + 1, row[j - 1] + 1, last + (word != other))
        missed += min(row[-1], len(asked))
        if row[-1]:
            wrong.append(f"{text} -> {' '.join(got)}")
    print(f"{100 - 100 * missed / total:.0f} % of {total} English words understood")
    return wrong


if __name__ == "__main__":
    if len(sys.argv) == 3 and sys.argv[2] == "--quick":
        sys.exit("\n".join(map(str, loudness(sys.argv[1], "english") + slow_numbers(sys.argv[1]))) or None)
    if len(sys.argv) != 2:
        sys.exit(__doc__)
    print(*loudness(sys.argv[1]), *slow_numbers(sys.argv[1]), sep="\n")
    print(*understood(), sep="\n")
