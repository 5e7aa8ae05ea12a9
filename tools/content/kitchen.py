"""What all parts of the content step share: the cache, the cores, the packs."""
import hashlib
import json
import os
import shutil
import subprocess
import sys
from concurrent.futures import ProcessPoolExecutor

import pack

ROOT = os.path.dirname(os.path.dirname(os.path.dirname(os.path.abspath(__file__))))
CACHE = os.path.join(os.environ.get("XDG_CACHE_HOME") or os.path.expanduser("~/.cache"), "tallymoons")


def key_of(*parts):
    """A name for what is made of these texts, bytes and numbers."""
    whole = hashlib.sha256()
    for part in parts:
        whole.update(part if isinstance(part, bytes) else str(part).encode())
        whole.update(b"\0")
    return whole.hexdigest()[:32]


def kept(kind, key, make):
    """The path of a file in the cache; make(path) writes it when it is not there yet."""
    path = os.path.join(CACHE, kind, key[:2], key)
    if not os.path.exists(path):
        os.makedirs(os.path.dirname(path), exist_ok=True)
        fresh = f"{path}.{os.getpid()}"
        make(fresh)
        os.replace(fresh, path)
    return path


def installed(version, names):
    """The folder in which these npm packages lie."""
    room = os.path.join(CACHE, "npm-" + key_of(version, *names))
    if not os.path.exists(os.path.join(room, "done")):
        os.makedirs(room, exist_ok=True)
        with open(os.path.join(room, "package.json"), "w") as file:
            json.dump({"private": True}, file)
        # Without a network it would try for ten minutes.
        quick = ["--fetch-retries=1", "--fetch-retry-mintimeout=1000", "--fetch-retry-maxtimeout=1000", "--fetch-timeout=60000"]
        command = ["npm", "install", "--ignore-scripts", "--no-audit", "--no-fund", "--loglevel=error", *quick, *names]
        if subprocess.run(command, cwd=room, stdout=subprocess.DEVNULL).returncode:
            sys.exit("content.py: npm cannot fetch the letters; why stands above")
        open(os.path.join(room, "done"), "w").close()
    return os.path.join(room, "node_modules")


def stamp(sources, more):
    """Changes with any file's path, size or time."""
    lines = [more]
    for source in sources:
        for at, folders, files in os.walk(source):
            folders[:] = sorted(f for f in folders if f != "__pycache__")
            for name in sorted(files):
                status = os.stat(os.path.join(at, name))
                lines.append(f"{os.path.relpath(at, ROOT)}/{name} {status.st_size} {status.st_mtime_ns}")
    return key_of("\n".join(lines))


def is_fresh(out, sources, more):
    try:
        with open(os.path.join(out, "content.stamp")) as file:
            return file.read() == stamp(sources, more)
    except OSError:
        return False


def note_fresh(out, sources, more):
    with open(os.path.join(out, "content.stamp"), "w") as file:
        file.write(stamp(sources, more))


class Kitchen:
    """Cooks on all cores and says how far it is."""

    def __init__(self, out, languages):
        self.out, self.languages = out, languages
        self.pool = ProcessPoolExecutor(max(1, len(os.sched_getaffinity(0))))

    def __enter__(self):
        os.environ["RAYON_NUM_THREADS"] = "1"
        return self

    def __exit__(self, *trouble):
        self.pool.shutdown(cancel_futures=True)

    def each(self, what, make, jobs):
        """make(job) for all of them, the largest first if they are sorted so; the answers in the same order."""
        answers = []
        for done, answer in enumerate(self.pool.map(make, jobs, chunksize=1), 1):
            answers.append(answer)
            if sys.stdout.isatty():
                print(f"\r{what}: {done} of {len(jobs)} ", end="", flush=True)
        if sys.stdout.isatty() and jobs:
            print("\r" + " " * 60 + "\r", end="")
        return answers

    def pack(self, name, files, ships):
        """Makes a pack of {path in it: path on disk, or bytes}."""
        folder = os.path.join(self.out, "assets" if ships else "packs")
        os.makedirs(folder, exist_ok=True)
        target = os.path.join(folder, name + ".pack")
        key = key_of(pack.FORMAT, *(f"{path} {len(f)} {key_of(f)}" if isinstance(f, bytes) else f"{path} {f}" for path, f in sorted(files.items())))

        def build(path):
            room = path + ".folder"
            for inner, source in files.items():
                place = os.path.join(room, inner)
                os.makedirs(os.path.dirname(place), exist_ok=True)
                if isinstance(source, bytes):
                    with open(place, "wb") as file:
                        file.write(source)
                else:
                    os.symlink(source, place)
            pack.pack(room, path)
            shutil.rmtree(room)

        made = kept("packs", key, build)
        if os.path.lexists(target):
            os.remove(target)
        try:
            os.link(made, target)
        except OSError:
            shutil.copyfile(made, target)
