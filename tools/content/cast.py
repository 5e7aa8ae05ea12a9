"""How the friends are put together, and how they move: figures and clips as the game reads them."""
import glob
import json
import os
import sys
from xml.etree import ElementTree

from .games import rows
from .kitchen import ROOT
from .pictures import COMPANIONS, FAMILY, FRIENDS, figure_file, is_drawn


def parts(figure):
    """What each part of a drawing says about itself."""
    for group in ElementTree.parse(figure_file(figure)).getroot():
        if group.get("data-parent"):
            yield group.get("id"), {
                "parent": group.get("data-parent"), "pivot": [float(v) for v in group.get("data-pivot").split()],
                "z": float(group.get("data-z")), "turn": float(group.get("data-turn", 0)), "slot": group.get("data-slot") or "",
                "shown": group.get("display") != "none", "drawn": is_drawn(group)}


def named():
    """The clips that games ask for by name."""
    clips = {}
    for _, place, line in rows("motions.txt"):
        try:
            clip = json.loads(line)
        except ValueError as error:
            sys.exit(f"content.py: {place} cannot be read: {error}")
        if clips.setdefault(clip["name"], clip) is not clip:
            sys.exit(f"content.py: {place} names {clip['name']} again")
    return list(clips.values())


def make(cook):
    motion = os.path.join(ROOT, "art/motion")
    read = lambda path: json.load(open(path, encoding="utf-8"))
    clips = {}
    for path in sorted(glob.glob(motion + "/*.json")):
        if os.path.basename(path) != "rules.json":
            clips.update(read(path))
    files = {f"cast/{figure}.json": dict(parts(figure)) for figure in (*FRIENDS, *FAMILY, *COMPANIONS, "props")}
    files["motion/clips.json"] = clips
    files["motion/rules.json"] = read(motion + "/rules.json")
    files["motion/names.json"] = named()
    pack = {path: json.dumps(content, separators=(",", ":"), ensure_ascii=False).encode() for path, content in files.items()}
    cook.put("cast", pack, ships=True)
