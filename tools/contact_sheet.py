#!/usr/bin/python3
"""contact_sheet.py BUILD OUT: all sprites of the game on sheets, a family each, to be looked at: one hand, no fringes, nothing cut."""
import collections
import io
import os
import sys

from PIL import Image, ImageDraw

from pack import assets


def main(build, out):
    os.makedirs(out, exist_ok=True)
    families = collections.defaultdict(list)
    for folder in ("assets", "packs"):
        for name in sorted(os.listdir(os.path.join(build, folder))):
            files = dict(assets(os.path.join(build, folder, name))) if name.endswith(".pack") else {}
            atlases = {}
            for line in files.get("sprites.txt", b"").decode().splitlines():
                if line.startswith("@"):
                    continue
                sprite, atlas, x, y, width, height = line.split("\t")[:6]
                if atlas not in atlases:
                    atlases[atlas] = Image.open(io.BytesIO(files[atlas + "@2.webp"])).convert("RGBA")
                x, y, width, height = [int(int(n) * 1.5) for n in (x, y, width, height)]
                family = sprite.rsplit("/", 1)[0].replace("/", "_")
                families[family].append((sprite, atlases[atlas].crop((x, y, x + width, y + height))))
    for family, sprites in families.items():
        cell, columns = 180, 10
        sheet = Image.new("RGB", (cell * columns, (cell + 16) * -(-len(sprites) // columns)), "#dfe9f2")
        pen = ImageDraw.Draw(sheet)
        for i, (name, picture) in enumerate(sprites):
            picture.thumbnail((cell - 10, cell - 10))
            x, y = i % columns * cell, i // columns * (cell + 16)
            sheet.paste(picture, (x + (cell - picture.width) // 2, y + (cell - picture.height) // 2), picture)
            pen.text((x + 6, y + cell), name.rsplit("/", 1)[-1], "#334")
        sheet.save(os.path.join(out, family + ".jpg"), quality=88)
        print(f"{family}: {len(sprites)}")


if __name__ == "__main__":
    main(*sys.argv[1:3]) if len(sys.argv) == 3 else sys.exit(__doc__)
