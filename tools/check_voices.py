#!/usr/bin/python3
"""check_voices.py BUILD [--quick]: is every line recorded and as loud as it should be, does none clip, and are numbers short enough to
count with? With --quick only the English clips are measured."""
import glob
import os
import subprocess
import sys
from concurrent.futures import ThreadPoolExecutor

import numpy

from content.loudness import loudness, peak
from content.voices import COUNTED, unrecorded
from pack import assets

LONGEST = .95                                       # seconds for each number up to twenty: the games count one a second


def strays(build, languages):
    """The clips that stray from -16 LUFS by more than 1, or reach the top."""
    def measured(clip):
        name, data = clip
        sound = subprocess.run("ffmpeg -nostdin -v error -i - -f f32le -ar 48000 -ac 1 -".split(),
                               check=True, stdout=subprocess.PIPE, input=data).stdout
        samples = numpy.frombuffer(sound, numpy.float32)
        return name, loudness(samples), peak(samples)

    packs = glob.glob(f"{build}/packs/{languages}sound*.pack") + glob.glob(build + "/assets/words.pack")
    clips = [(f"{os.path.basename(pack)} {name}", data) for pack in packs for name, data in assets(pack) if name.endswith(".opus")]
    with ThreadPoolExecutor() as pool:
        found = list(pool.map(measured, clips))
    stray = [clip for clip in found if abs(clip[1] + 16) > 1 or clip[2] > -.1]
    print(f"{len(clips)} clips, {min(f[1] for f in found):.1f} to {max(f[1] for f in found):.1f} LUFS, "
          f"highest peak {max(f[2] for f in found):.1f} dB; {len(stray)} stray")
    return stray


def slow_numbers(build):
    """Those that would talk into the next one when things are counted, with their seconds."""
    packs = [(os.path.basename(pack), dict(assets(pack))["clips.txt"].decode()) for pack in glob.glob(build + "/packs/*sound*.pack")]
    clips = [(pack, *line.split("\t")) for pack, table in packs for line in table.splitlines()]
    numbers = [(pack, name, float(seconds)) for pack, name, _, seconds, _ in clips if name.split("_")[0] in COUNTED]
    print(f"{len(numbers)} numbers to count with, the longest takes {max(n[2] for n in numbers):.2f} s")
    return [number for number in numbers if number[2] > LONGEST]


if __name__ == "__main__":
    if not 2 <= len(sys.argv) <= 3 or sys.argv[2:] not in ([], ["--quick"]):
        sys.exit(__doc__)
    languages = "english" if sys.argv[2:] else "*"
    found = [*unrecorded(), *strays(sys.argv[1], languages), *slow_numbers(sys.argv[1])]
    sys.exit("\n".join(map(str, found)) or None)
