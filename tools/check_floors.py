#!/usr/bin/python3
"""Tells which file of the game includes something that does not stand on a floor below its own; game/floors.txt has the floors."""
import pathlib, re, sys

house = pathlib.Path(__file__).parent.parent
lines = (line.split("#")[0].split() for line in open(house / "game/floors.txt"))
floors = {folder: level for level, folders in enumerate(filter(None, lines)) for folder in folders}
faults = 0
for file in sorted(house.glob("game/*/**/*.*")):
    folder = file.parent.relative_to(house / "game").as_posix()
    for included in set(re.findall(r'#include "game/([\w/]+)/', file.read_text())) - {folder}:
        if folder not in floors or floors.get(included, 99) >= floors[folder]:
            print(f"{file.relative_to(house)}: {folder} may not know {included}")
            faults += 1
sys.exit(faults > 0)
