#!/usr/bin/python3
"""language_sheet.py BUILD OUT SCREEN [SIZE [COMMAND ...]]: a screen in all languages, side by side, to be looked at one by one:
nothing cut, nothing tiny, no letter missing, right-to-left ones mirrored. SCREEN is a template, like UIScreens/AddUpdateUserDetail.
Story commands are done before the picture is taken: "tap btnAdd" "type Mia" "tap btnDone"."""
import concurrent.futures
import os
import re
import subprocess
import sys
import tempfile

from PIL import Image, ImageDraw

ROOT = os.path.dirname(os.path.dirname(os.path.abspath(__file__)))


def picture(build, folder, screen, size, commands, code):
    file = os.path.join(folder, code + ".png")
    story = ["prefs IsShowCharIntroOnLaunch 0", "restart", "until MainScreen 20", "wait 5", f"prefs getDeviceSystemLanguage_V1.2.6 {code}",
             f"create {screen} in Maincanvas", "wait 2", *(line for command in commands for line in (command, "wait 0.6")), f"shot {file}"]
    game = subprocess.run([os.path.join(build, "tallymoons"), "--headless", "--language", code, "--size", size, "--story", "-"],
                          input="\n".join(story) + "\n", capture_output=True, text=True)
    if not os.path.exists(file) or "failed:" in game.stdout:
        sys.exit(f"{code}: {game.stdout}{game.stderr}")
    return code, Image.open(file).convert("RGB")


def main(build, out, screen, size="1138x640", *commands):
    codes = re.findall(r'languageLocale="(\w+)"', open(os.path.join(ROOT, "resources/Locale.xml"), encoding="utf-8").read())
    with tempfile.TemporaryDirectory() as folder, concurrent.futures.ThreadPoolExecutor(os.cpu_count()) as cooks:
        pictures = list(cooks.map(lambda code: picture(build, folder, screen, size, commands, code), codes))
    width, columns = 600, 5
    height = width * pictures[0][1].height // pictures[0][1].width
    sheet = Image.new("RGB", (columns * width, -(-len(pictures) // columns) * height))
    for i, (code, image) in enumerate(pictures):
        at = i % columns * width, i // columns * height
        sheet.paste(image.resize((width, height), Image.LANCZOS), at)
        ImageDraw.Draw(sheet).text((at[0] + 8, at[1] + 6), code, "white")
    sheet.save(out)


if __name__ == "__main__":
    main(*sys.argv[1:]) if len(sys.argv) > 3 else sys.exit(__doc__)
