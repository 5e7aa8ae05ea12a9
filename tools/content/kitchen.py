"""What all parts of the content step share: the cache, the cores, the packs."""
import hashlib
import json
import os
import shutil
import subprocess
import sys
import time
from concurrent.futures import ProcessPoolExecutor, ThreadPoolExecutor, as_completed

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


class Kitchen:
    """Cooks on all cores, says how far it is, and fills the packs."""

    def __init__(self, out):
        self.out = out
        self.packs = {}                             # name: whether it ships, {path in it: path on disk, or bytes}, {table: lines}
        self.ordered = self.done = 0
        self.told = time.time()

    def cook(self, dishes):
        """All at the same time, so that no core waits for the last tune."""
        os.environ["RAYON_NUM_THREADS"] = "1"
        with ProcessPoolExecutor(len(os.sched_getaffinity(0))) as self.cores:
            self.cores.submit(int).result()         # the processes begin before the threads do
            with ThreadPoolExecutor(len(dishes)) as cooks:
                for dish in as_completed([cooks.submit(dish.make, self) for dish in dishes]):
                    if dish.exception():
                        self.cores.shutdown(cancel_futures=True)
                    dish.result()
            self.serve()
        self.tell("")

    def each(self, make, jobs):
        """make(job) for all of them, the largest first if they are sorted so; the answers in the same order."""
        self.ordered += len(jobs)
        making = [self.cores.submit(make, job) for job in jobs]
        for job in making:
            job.add_done_callback(self.count)
        return [job.result() for job in making]

    def count(self, _):
        self.done += 1
        self.tell(f"Pictures and sounds: {self.done} of {self.ordered}")

    def tell(self, words):
        if sys.stdout.isatty():
            print(f"\r{words:60}\r", end="", flush=True)
        elif words and time.time() - self.told > 10:
            self.told = time.time()
            print(words, flush=True)

    def put(self, pack, files, ships=False, **tables):
        """Puts {path in the pack: path on disk, or bytes} into a pack, and lines into its tables: sprites, clips."""
        _, all_files, all_tables = self.packs.setdefault(pack, (ships, {}, {}))
        all_files.update(files)
        for table, lines in tables.items():
            all_tables.setdefault(table + ".txt", []).extend(lines)

    def serve(self):
        jobs = [{**files, **{table: "".join(line + "\n" for line in sorted(lines)).encode() for table, lines in tables.items()}}
                for _, files, tables in self.packs.values()]
        for (name, (ships, _, _)), made in zip(self.packs.items(), self.each(packed, jobs)):
            target = os.path.join(self.out, "assets" if ships else "packs", name + ".pack")
            os.makedirs(os.path.dirname(target), exist_ok=True)
            if os.path.lexists(target):
                os.remove(target)
            try:
                os.link(made, target)
            except OSError:
                shutil.copyfile(made, target)


def packed(files):
    """The pack of {path in it: path on disk, or bytes}."""
    def make(path):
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
        shutil.rmtree(room, ignore_errors=True)

    def content(source):
        if isinstance(source, str) and not source.startswith(CACHE):
            with open(source, "rb") as file:
                source = file.read()
        return key_of(source)                       # what lies in the cache is known by its name

    return kept("packs", key_of(pack.FORMAT, *(f"{path} {content(source)}" for path, source in sorted(files.items()))), make)
