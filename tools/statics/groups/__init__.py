"""The groups that the game reads, one function each: it turns a row of a source into the entry that ships.

The game reads what an entry leaves out as 0, no or nothing, so a function answers None for what a row does not say.
"""
import importlib
import pkgutil

GROUPS = {}    # name -> the functions that make its lines: from the book to (row, key, columns, entry)


def lines(name):
    def add(make):
        GROUPS.setdefault(name, []).append(make)
        return make
    return add


def group(name, source, key=None, columns=(), spread=()):
    """`key` makes the line's key from the row, where that is not the row's id. `columns` are the entry's values that
    the line repeats in front, for the game to search them unparsed. In `spread` columns a row may say 4-10."""
    def add(make_entry):
        @lines(name)
        def make(book):
            for row in book.rows(source, spread):
                with book.collecting():
                    entry = make_entry(row)
                    if entry is not None:
                        yield row, key(row) if key else row.number("id"), [entry[c] for c in columns], entry
        return make_entry
    return add


def joined(*columns):
    return lambda row: "_".join(row.text(column) for column in columns)


def called(kind):
    return lambda row, column: row.named(kind, column)


for module in pkgutil.iter_modules(__path__):
    importlib.import_module(f"{__name__}.{module.name}")
