"""Parses the hand-written tables and lists in content/ and reports errors by file and line.

A table has its column names in the first line and "|"      A list has a name, and below it, indented,
between the cells:                                          one property per line:
    id | name     | price                                       wooden_chest
    1  | sip      | 10                                              id     101
    2  | bottle   | 25                                              price  40
Both produce the same rows. Empty lines and lines that begin with "#" are ignored.
"""
import contextlib
import difflib
import functools
import itertools
import re

from .catalogue import read_catalogue
from .errors import Wrong
from .texts import read_texts

REQUIRED = object()
WIDEST = 45    # longer cells do not widen their column
QUALITIES = ["free", "common", "uncommon", "rare", "epic", "legendary"]
REWARDS = {"gems": "gems", "energy": "en", "xp": "xp", "score": "score", "season_points": "spass_pts", "coins": "softc"}


class Row:
    """One entry of a source. Each accessor validates a cell and returns it in the form the game expects."""

    def __init__(self, book, file, cells):
        self.book, self.file, self.cells = book, file, cells
        self.line = min(line for _, line in cells.values())

    def text(self, column, default=REQUIRED):
        self.book.used.add((self.file, column))
        text = self.cells.get(column, ("", self.line))[0]
        if text:
            return text
        if default is REQUIRED:
            raise self.wrong(column, "is missing")
        return default

    def number(self, column, default=REQUIRED):
        return self._read(column, default, r"\d+", int, "a whole number from 0 up")

    def decimal(self, column, default=REQUIRED):
        return self._read(column, default, r"\d+(\.\d+)?", float, "a number from 0 up")

    def yes(self, column):
        """Returns True for "yes" and None for "no", because the game treats an omitted value as false."""
        return {"yes": True, "no": None}[self.choice(column, ["yes", "no"], "no")]

    def colour(self, column, default=REQUIRED):
        return self._read(column, default, r"#[0-9a-fA-F]{6}", str, "a colour such as #ff8800")

    def choice(self, column, choices, default=REQUIRED):
        text = self.text(column, default)
        if text is not default and text not in choices:
            raise self.wrong(column, f'"{text}" is not one of {", ".join(choices)}')
        return text

    def quality(self, column="quality"):
        return QUALITIES.index(self.choice(column, QUALITIES))

    def many(self, column, read, default=None):
        """Parses a comma-separated cell. `read` is the accessor for each part, such as Row.number."""
        text = self.text(column, default)
        if text is default:
            return default
        return [read(self.replaced(column, part.strip()), column) for part in text.split(",")]

    def range(self, column):
        """Parses a number, a range such as '4-10', or several of them, such as '1, 4-10'."""
        numbers = []
        for part in self.text(column).split(","):
            found = re.fullmatch(r"(\d+)(?:-(\d+))?", part.strip())
            if not found or int(found[2] or found[1]) < int(found[1]):
                raise self.wrong(column, f'"{part.strip()}" is neither a number nor a range such as 4-10')
            numbers += range(int(found[1]), int(found[2] or found[1]) + 1)
        return numbers

    def named(self, kind, column, default=REQUIRED):
        """Returns the id of the item, picture, chest, etc. that the cell names."""
        name = self.text(column, default)
        return default if name is default else self._id(kind, name, column)

    def picture(self, column, default=REQUIRED):
        return self.named("picture", column, default)

    def pictures(self, kind, keys):
        """Returns the ids of pictures named after this row: season_frost_home is the "home" of season frost."""
        names = {key: f"{kind}_{self.text('name')}_{what}" for key, what in keys.items()}
        ids = self.book.ids("picture")
        missing = [f'"{name}"' for name in names.values() if name not in ids]
        if missing:
            raise self.wrong("name", f"no picture is named {', '.join(missing)}")
        return {key: ids[name] for key, name in names.items()}

    def optional_picture(self, kind, what):
        """Like `pictures`, for one file that need not exist."""
        return self.book.ids("picture").get(f"{kind}_{self.text('name')}_{what}")

    def item(self, column, default=REQUIRED):
        return self.named("item", column, default)

    def tag(self, column, default=REQUIRED):
        """Returns a text tag, which must be defined in content/texts."""
        tag = self.text(column, default)
        return default if tag is default else self.known_tag(tag, column)

    def title(self, pattern):
        """Returns the text tag derived from this row's name: T_ITEM_{} for sip is T_ITEM_SIP."""
        return self.known_tag(pattern.format(self.text("name").upper()), "name")

    def known_tag(self, tag, column):
        if tag not in self.book.texts:
            raise self.wrong(column, f"no text {tag} in content/texts")
        return tag

    def reward(self, column, default=REQUIRED):
        """Parses '50 gems + 2 silver_key + 10% xp' into the game's reward record."""
        text = self.text(column, default)
        if text is default:
            return default
        reward, items = {}, {}
        for part in text.split("+"):
            found = re.fullmatch(r"(?:(\d+)(%?) )?([a-z][a-z0-9_]*)", part.strip())
            if not found:
                raise self.wrong(column, f'"{part.strip()}" is not a reward such as "50 gems" or "2 silver_key"')
            amount, percent, name = int(found[1] or 1), found[2], found[3]
            if percent and name != "xp":
                raise self.wrong(column, f"only xp is given in percent, not {name}")
            where, key = (reward, "xp_pct" if percent else REWARDS[name]) if name in REWARDS \
                else (items, self._id("item", name, column))
            where[key] = where.get(key, 0) + amount
        if items:
            reward |= {"items": list(items), "items_amount": list(items.values())}
        return reward

    def wrong(self, column, reason):
        line = self.cells.get(column, ("", self.line))[1]
        return Wrong(f"{self.file}:{line}: {column}: {reason}")

    def replaced(self, column, text):
        return Row(self.book, self.file, self.cells | {column: (text, self.cells[column][1])})

    def _read(self, column, default, pattern, convert, expected):
        text = self.text(column, default)
        if text is default:
            return default
        if not re.fullmatch(pattern, text):
            raise self.wrong(column, f'"{text}" is not {expected}')
        return convert(text)

    def _id(self, kind, name, column):
        ids = self.book.ids(kind)
        if name not in ids:
            near = difflib.get_close_matches(name, ids, 1)
            raise self.wrong(column, f'no {kind} is named "{name}"' + (f', did you mean "{near[0]}"?' if near else ""))
        return ids[name]


def tables(root):
    return sorted(path for path in root.rglob("*.txt") if path.name != "CMakeLists.txt")


class Book:
    """All sources in a content folder, with name lookup for references between them."""

    # The kinds of entry that can be referenced by name, and the sources that define their "name" and "id".
    NAMED = {
        "picture": ["pictures", "bundles", "banks"],
        "item": ["items", "skins", "cards/cards", "cooking/recipes"],
        "skin": ["skins"],
        "chest": ["shop/chests"],
        "product": ["shop/energy"],
        "trophy": ["season/trophies"],
        "tournament": ["season/tournaments"],
        "card set": ["cards/sets"],
        "quest": ["events/quests"],
        "quest type": ["events/quest_types"],
        "run obstacle": ["run/obstacles"],
    }

    def __init__(self, content, files=None):
        self.files, self.errors, self.used = files, [], set()
        self._ids, self._rows, self.texts = {}, {}, read_texts(content)
        root = content / "static"
        for path in tables(root):
            self._rows[path.relative_to(root).with_suffix("").as_posix()] = self.read(path, content)
        for kind in ("bundles", "banks"):
            self._rows[kind] = [self._folder_row(path, content)
                                for path in sorted(content.glob(f"{kind}/*/catalogue.txt"))]

    @functools.cached_property
    def catalogue(self):
        return read_catalogue(self)

    def rows(self, source, spread=()):
        """Returns the rows of a source. A row with "4-10" in a `spread` column expands to seven rows."""
        rows = self._rows.get(source, [])
        for column in spread:
            rows = [row.replaced(column, str(value)) for row in rows for value in row.range(column)]
        return rows

    def ids(self, kind):
        if kind not in self._ids:
            ids = self._ids[kind] = {}
            taken = {}
            for row in (row for source in self.NAMED[kind] for row in self.rows(source)):
                name, number = row.text("name"), row.number("id")
                if name in ids:
                    raise row.wrong("name", f'another {kind} is named "{name}"')
                if number in taken:
                    raise row.wrong("id", f"{number} is taken by {taken[number]}")
                ids[name], taken[number] = number, name
        return self._ids[kind]

    @contextlib.contextmanager
    def collecting(self):
        """Records a row's error and continues, so that all errors are reported together."""
        try:
            yield
        except Wrong as error:
            self.errors.append(error)

    def unread(self):
        """Yields an error for each column that no group read, which is usually a typo."""
        for rows in self._rows.values():
            for file, column in {(row.file, column): 0 for row in rows for column in row.cells}:
                if (file, column) not in self.used and column != "note":
                    row = next(row for row in rows if column in row.cells)
                    yield row.wrong(column, "unknown column")

    def read(self, path, content):
        file = path.relative_to(content.parent).as_posix()
        lines = [(number, line.rstrip()) for number, line in enumerate(path.read_text().splitlines(), 1)
                 if line.strip() and not line.startswith("#")]
        if lines and "|" in lines[0][1]:
            return list(self._table(file, lines))
        return list(self._list(file, lines))

    def _folder_row(self, path, content):
        """Reads the catalogue row of a bundle or bank, which is named after its folder."""
        rows = self.read(path, content)
        if len(rows) != 1:
            raise Wrong(f"{path.relative_to(content.parent)}: needs exactly one row")
        return Row(self, rows[0].file, rows[0].cells | {"name": (path.parent.name, rows[0].line)})

    def _table(self, file, lines):
        columns = [cell.strip() for cell in lines[0][1].split("|")]
        for number, line in lines[1:]:
            cells = [cell.strip() for cell in line.split("|")]
            if len(cells) != len(columns):
                raise Wrong(f"{file}:{number}: {len(cells)} cells in a table of {len(columns)} columns")
            yield Row(self, file, {column: (cell, number) for column, cell in zip(columns, cells)})

    def _list(self, file, lines):
        things = []
        for number, line in lines:
            if not line[0].isspace():
                things.append({"name": (line, number)})
                continue
            name, _, value = line.strip().partition(" ")
            if not things:
                raise Wrong(f"{file}:{number}: {name} has no entry: an entry's name must not be indented")
            if name in things[-1]:
                raise Wrong(f"{file}:{number}: {name} is given twice")
            things[-1][name] = (value.strip(), number)
        return (Row(self, file, thing) for thing in things)


def aligned(text):
    """Returns the source with its table columns aligned."""
    lines = text.splitlines()
    is_table = [("|" in line and not line.startswith("#")) for line in lines]
    if True not in is_table or any(line.strip() and not line.startswith("#") for line in lines[:is_table.index(True)]):
        return text
    cells = [[cell.strip() for cell in line.split("|")] if table else None for line, table in zip(lines, is_table)]
    columns = itertools.zip_longest(*(row for row in cells if row), fillvalue="")
    widths = [max(len(cell) for cell in column if len(cell) <= WIDEST) for column in columns]
    return "".join((" | ".join(map(str.ljust, row, widths)).rstrip() if row else line) + "\n"
                   for row, line in zip(cells, lines))
