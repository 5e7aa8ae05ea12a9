#!/usr/bin/env python3
"""pack.py FOLDER FILE: makes one pack file of a folder. README.md tells what lies in it.

The file begins with "tallypak", the index's length and its checksum (little endian, 4 bytes each). The index has a line for
each asset: path, offset, length, checksum, separated by tabs. The assets follow, each at a multiple of 16 bytes after the index.
"""
import os
import struct
import sys
import zlib

FORMAT = 2                                          # packs made in another one are made anew


def paths(folder):
    for at, folders, files in os.walk(folder):
        folders.sort()
        for name in sorted(files):
            yield os.path.relpath(os.path.join(at, name), folder).replace(os.sep, "/")


def padded(length):
    return -length % 16


def pack(folder, target):
    assets, index, end = [], "", 0
    for path in paths(folder):
        with open(os.path.join(folder, path), "rb") as file:
            assets.append(file.read())
        index += f"{path}\t{end}\t{len(assets[-1])}\t{zlib.crc32(assets[-1])}\n"
        end += len(assets[-1]) + padded(len(assets[-1]))
    index = index.encode()
    fresh = target + ".new"
    with open(fresh, "wb") as file:
        file.write(b"tallypak" + struct.pack("<II", len(index), zlib.crc32(index)) + index + bytes(padded(len(index))))
        for asset in assets:
            file.write(asset + bytes(padded(len(asset))))
    os.replace(fresh, target)


def assets(path):
    """What lies in a pack file: (path, bytes) of each."""
    with open(path, "rb") as file:
        data = file.read()
    length, = struct.unpack("<I", data[8:12])
    start = 16 + length + padded(length)
    for line in data[16:16 + length].decode().splitlines():
        name, at, size, _ = line.split("\t")
        yield name, data[start + int(at):start + int(at) + int(size)]


if __name__ == "__main__":
    if len(sys.argv) != 3 or not os.path.isdir(sys.argv[1]):
        sys.exit(__doc__)
    pack(*sys.argv[1:])
