"""What is written, in all languages. A text that one of them lacks would stay in English, and a digit would be left out:
15 would read 1. So that fails the build."""
import os
import re
import sys
from xml.sax.saxutils import escape, quoteattr

from .counted import counted
from .games import LANGUAGES, in_languages
from .kitchen import ROOT

NUMBERS = [f"txt_{digit}" for digit in range(11)] + "Zero One Two Three Four Five Six Seven Eight Nine Ten".split()
ASKED = re.compile(r'txtID="([^"]+)"|GetTextFromID(?:ByLocaleCode)?\("([^"]+)"[,)]')
TAG = re.compile(r"<(/?)(b|i|size|color)\b[^>]*>", re.IGNORECASE)


def asked_for():
    """The ids that templates and code name."""
    for folder in ("content", "game", "resources"):
        for at, _, files in os.walk(os.path.join(ROOT, folder)):
            for name in files:
                if name.endswith((".cpp", ".h", ".xml")):
                    with open(os.path.join(at, name), encoding="utf-8") as file:
                        yield from (template or code for template, code in ASKED.findall(file.read()))


def closes_tags(text):
    still_open = []
    for end, name in TAG.findall(text):
        if not end:
            still_open.append(name.lower())
        elif not still_open or still_open.pop() != name.lower():
            return False
    return not still_open


def faults(texts):
    counts = {f"{number} {row.thing}" for row in counted() for number in range(1, 21)}         # English has its things in the code
    for id in sorted({*NUMBERS, *asked_for(), *(id for id, words in texts.items() if "EN" in words), *counts}):
        if missing := [code for code in LANGUAGES if code not in texts.get(id, {}) and (code != "EN" or id not in counts)]:
            yield f"{id} is missing in {' '.join(missing)}"
    for id, words in texts.items():
        for code, text in words.items():
            if not closes_tags(text):
                yield f"{id} does not close a tag in {code}"
            if text.count("###") != words.get("EN", text).count("###"):
                yield f"{id} has a ### too many or too few in {code}"


def make(cook):
    texts = {entry.name: {code: text.replace("\\n", "\n") for code, text in entry.words.items()} for entry in in_languages("texts.txt")}
    for row in counted():                                   # "3 APPLES": "사과###개"; the number has a place of its own
        before, _, after = row.written.partition(str(row.number)) if row.is_whole else ("", "", row.written)
        texts.setdefault(f"{row.number} {row.thing}", {})[row.code] = f"{before.strip()}###{after.strip()}"
    if found := list(faults(texts)):
        sys.exit("content.py: " + "\n            ".join(found))
    files = {}
    for code in LANGUAGES:
        rows = "".join(f"  <string name={quoteattr(id)}>{escape(words[code])}</string>\n" for id, words in texts.items() if code in words)
        files[f"Locales/strings-{code.upper()}.xml"] = f"<strings>\n{rows}</strings>\n".encode()
    cook.put("texts", files, ships=True)
