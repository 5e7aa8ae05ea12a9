#!/usr/bin/python3
"""content.py OUT [--languages EN,HI | all]: makes all that a child sees and hears, out of the sources in art/, content/ and
resources/. OUT gets assets/ (what ships with the game) and packs/ (what is delivered when asked for).

What is made is kept in ${XDG_CACHE_HOME:-~/.cache}/tallymoons by the hash of its sources: only what changed is made again.
That folder can be deleted at any time.
"""
import argparse
import os
import subprocess
import sys
import time

from content import cast, fonts, kitchen, pictures, plates, sounds, texts, voices
from content.kitchen import ROOT

DISHES = [texts, fonts, cast, pictures, plates, sounds, voices]


def main():
    options = argparse.ArgumentParser(description=__doc__, formatter_class=argparse.RawDescriptionHelpFormatter)
    options.add_argument("out")
    options.add_argument("--languages", default="EN,HI,AR,ES", help="whose voices are made; 'all' for every one")
    options = options.parse_args()
    sources = [os.path.join(ROOT, name) for name in ("art", "content", "game", "resources", "tools")]
    if kitchen.is_fresh(options.out, sources, options.languages):
        return
    start = time.time()
    with kitchen.Kitchen(options.out, options.languages) as cook:
        for dish in DISHES:
            dish.make(cook)
    kitchen.note_fresh(options.out, sources, options.languages)
    print(f"Pictures and sounds are ready ({time.time() - start:.0f} s).")


if __name__ == "__main__":
    try:
        main()
    except subprocess.CalledProcessError as error:
        words = error.stderr.decode(errors="replace") if isinstance(error.stderr, bytes) else error.stderr or ""
        sys.exit(f"content.py: {error.cmd[0]} failed: {words.strip()}")
    except OSError as error:
        sys.exit(f"content.py: {error}")
