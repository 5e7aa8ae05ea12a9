#!/usr/bin/python3
"""content.py OUT: makes all that a child sees and hears, out of the sources in art/, content/ and resources/.
OUT gets assets/ (what ships with the game), packs/ (what is delivered when asked for) and licences/ (of others' work in both).

What is made is kept in ${XDG_CACHE_HOME:-~/.cache}/tallymoons by the hash of its sources: only what changed is made again.
That folder can be deleted at any time.
"""
import importlib
import os
import subprocess
import sys
import time

ROOT = os.path.dirname(os.path.dirname(os.path.abspath(__file__)))
COURSES = {                                         # what is made, and out of which files
    "texts": ["content", "game", "resources", "tools"],
    "games fonts notices cast pictures plates sounds voices digits": ["art", "content", "resources/DataFiles", "resources/Locale.xml", "tools"]}


def files(path):
    """Each file with its size and time."""
    if os.path.isdir(path):
        for entry in sorted(os.scandir(path), key=lambda entry: entry.name):
            if entry.is_dir():
                yield from files(entry.path) if entry.name != "__pycache__" else ()
            else:
                status = entry.stat()
                yield f"{entry.path} {status.st_size} {status.st_mtime_ns}\n"
    else:
        yield f"{path} {os.stat(path).st_mtime_ns}\n"


class Course:
    """Some dishes, and the note that says of which files they were made."""

    def __init__(self, dishes, sources, out):
        self.dishes, self.sources = dishes.split(), sources
        self.note = os.path.join(out, self.dishes[0] + ".stamp")
        self.noted = ""
        if os.path.exists(self.note):
            with open(self.note) as note:
                self.noted = note.read()

    def seen(self):
        return "".join(line for source in self.sources for line in files(source))

    def make(self, out):
        from content.kitchen import Kitchen         # only now: all that it needs takes longer to read than to see that nothing has changed
        seen = self.seen()                          # what changes from now on is made the next time
        Kitchen(out).cook([importlib.import_module("content." + dish) for dish in self.dishes])
        with open(self.note, "w") as note:
            note.write(seen)


def main():
    if len(sys.argv) != 2:
        sys.exit(__doc__)
    out = os.path.abspath(sys.argv[1])
    os.chdir(ROOT)
    start = time.time()
    stale = [course for dishes, sources in COURSES.items() if (course := Course(dishes, sources, out)).seen() != course.noted]
    for course in stale:
        course.make(out)
    if (seconds := time.time() - start) > 3:
        print(f"Pictures and sounds are ready ({seconds:.0f} s).")


if __name__ == "__main__":
    try:
        main()
    except subprocess.CalledProcessError as error:
        words = error.stderr.decode(errors="replace") if isinstance(error.stderr, bytes) else error.stderr or ""
        sys.exit(f"content.py: {error.cmd[0]} failed: {words.strip()}")
    except OSError as error:
        sys.exit(f"content.py: {error}")
