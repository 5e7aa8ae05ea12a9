"""What the game says, in all its languages. A text that one of them lacks would stay in English, and a digit would be left out:
15 would read 1. So that fails the build."""
import os
import re
import sys
from xml.etree import ElementTree

from .kitchen import ROOT

NUMBERS = [f"txt_{digit}" for digit in range(11)] + "Zero One Two Three Four Five Six Seven Eight Nine Ten".split()
ASKED = re.compile(r'txtID="([^"]+)"|GetTextFromID(?:ByLocaleCode)?\("([^"]+)"[,)]')
TAG = re.compile(r"<(/?)(b|i|size|color)\b[^>]*>", re.IGNORECASE)


def asked_for():
    """The ids that templates and code name."""
    for folder in ("game", "resources"):
        for at, _, files in os.walk(os.path.join(ROOT, folder)):
            for name in files:
                if name.endswith((".cpp", ".h", ".xml")):
                    with open(os.path.join(at, name), encoding="utf-8") as file:
                        yield from (template or code for template, code in ASKED.findall(file.read()))


def texts_of(code):
    file = os.path.join(ROOT, "resources", "Locales", f"strings-{code.upper()}.xml")
    try:
        entries = ElementTree.parse(file).iter("string")
    except (OSError, ElementTree.ParseError) as error:
        sys.exit(f"content.py: the texts of {code} cannot be read: {error}")
    return {entry.get("name"): entry.text or "" for entry in entries}


def closes_tags(text):
    still_open = []
    for end, name in TAG.findall(text):
        if not end:
            still_open.append(name.lower())
        elif not still_open or still_open.pop() != name.lower():
            return False
    return not still_open


def check():
    languages = [entry.get("languageLocale") for entry in ElementTree.parse(os.path.join(ROOT, "resources", "Locale.xml")).iter("Locale")]
    english = texts_of("EN")
    wanted = sorted({*NUMBERS, *english, *asked_for()})
    faults = []
    for code in languages:
        texts = texts_of(code)
        faults += [f"{code} has no text {id}" for id in wanted if not texts.get(id)]
        faults += [f"{code} does not close a tag in {id}" for id, text in texts.items() if not closes_tags(text)]
        faults += [f"{code} has a ### too many or too few in {id}" for id, text in texts.items() if text.count("###") != english.get(id, "").count("###")]
    if faults:
        sys.exit("content.py: " + "\n            ".join(faults))
