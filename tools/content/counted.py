"""How many of a thing there are, as people say it: "5 слонов", "사과 3개". content/things has the words."""
import collections

from .games import rows

Counted = collections.namedtuple("Counted", "code thing number written spoken is_whole")


def counted():
    """A thing behind each number up to 20. Whole phrases say the number, too, and come last: they hold where there are both."""
    for file in "things.txt", "phrases.txt":
        for _, _, line in rows(file, ["things"]):
            code, thing, numbers, written, spoken = line.split("\t")
            first, _, last = numbers.partition("-")
            for number in range(int(first), int(last or first) + 1):
                yield Counted(code, thing, number, written, spoken, file == "phrases.txt")
