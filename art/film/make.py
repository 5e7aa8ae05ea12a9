#!/usr/bin/python3
"""make.py BUILD [OUT]: films the four friends with the pictures, motions and sounds of a built game, and lays the music of
score.txt under it. Without OUT it becomes the film that the game shows: content/film/qweducation.webm. Takes some minutes."""
import os
import shutil
import subprocess
import sys
import tempfile

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path.insert(0, os.path.join(HERE, "..", "sound"))
import music  # noqa: E402

if len(sys.argv) < 2:
    sys.exit(__doc__)
build = os.path.abspath(sys.argv[1])
out = os.path.abspath(sys.argv[2] if len(sys.argv) > 2 else os.path.join(HERE, "../../content/film/qweducation.webm"))
subprocess.run(["ninja", "-C", build, "film"], check=True, stdout=subprocess.DEVNULL)
with tempfile.TemporaryDirectory() as room:
    score = music.Score(os.path.join(HERE, "score.txt"))
    score.play()
    music.render(score, room)
    film = os.path.join(room, "film")
    subprocess.run([os.path.join(build, "film"), build, os.path.join(HERE, "stage"), film], check=True)
    heard = ["-f", "f32le", "-ar", "48000", "-ac", "2", "-i", film + ".pcm"]
    subprocess.run(["ffmpeg", "-v", "error", "-y", "-i", film + ".webm", "-i", os.path.join(room, "score.opus"), *heard, "-filter_complex",
                    "[1]volume=.8[tune];[2]volume=.6[effects];[tune][effects]amix=normalize=0:duration=first,afade=out:st=98:d=2", "-map", "0:v", "-c:v", "copy",
                    "-c:a", "libopus", "-b:a", "96k", "-t", "100", film + ".done.webm"], check=True)
    os.makedirs(os.path.dirname(out), exist_ok=True)
    shutil.move(film + ".done.webm", out)
