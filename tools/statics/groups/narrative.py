"""Talks between characters."""
import itertools

from . import lines


def dialogue_line(row):
    # The client knows the left side by its name. Any other number is the right one.
    return {"av": row.picture("avatar", None), "em": row.picture("emote", None),
            "pos": {"left": "Left", "right": 1}[row.choice("side", ["left", "right"])],
            "n": row.tag("speaker"), "t": row.tag("text"), "voice": row.text("voice", None)}


@lines("static_dialogues")
def dialogues(book):
    for number, rows in itertools.groupby(book.rows("dialogues"), lambda row: row.number("dialogue")):
        with book.collecting():
            spoken = list(rows)
            yield spoken[0], number, [], {"lines": [dialogue_line(row) for row in spoken]}
