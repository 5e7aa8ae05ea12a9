"""The licences of others' work ask to go with the game: their texts lie in a folder beside it, which LICENCES.md names."""
import os

from .fonts import FACES, packages

# What is linked or played, by its Debian package.
LIBRARIES = """libsdl2-dev zlib1g-dev libpng-dev libjpeg-dev libwebp-dev libyuv-dev libvpx-dev libopus-dev libopusfile-dev libogg-dev libwebm-dev
    libfreetype-dev libharfbuzz-dev libicu-dev libpugixml-dev nlohmann-json3-dev libbox2d-dev libcurl4-openssl-dev libssl-dev libcups2-dev
    fluid-soundfont-gm""".split()


def read(path):
    with open(path, encoding="utf-8-sig") as file:
        return file.read()


def font_notice(room, package):
    """Some of Baloo's sisters have forgotten theirs; it is the family's."""
    for text in f"{package}/LICENSE_FONT", "@expo-google-fonts/baloo-2/LICENSE_FONT" if "/baloo-" in package else f"{package}/LICENSE":
        if os.path.exists(path := os.path.join(room, text)):
            return read(path)
    raise FileNotFoundError(f"{package} has no licence")


def make(cook):
    folder = os.path.join(cook.out, "licences")
    os.makedirs(folder, exist_ok=True)

    def write(name, text):
        with open(os.path.join(folder, name + ".txt"), "w", encoding="utf-8") as file:
            file.write(text)

    room = packages()
    for _, package, *_ in FACES:
        write(os.path.basename(package), font_notice(room, package))
    for package in LIBRARIES:
        name, notice = package.removesuffix("-dev"), f"/usr/share/doc/{package}/copyright"
        if os.path.exists(notice):
            write(name, read(notice))
        else:                                               # elsewhere than on Debian and Ubuntu
            print(f"The notice of {name} has to be put into {folder} by hand.", flush=True)
