"""The static data groups. Each has a function that converts a source row into an output entry.

The game treats omitted values as 0, false or empty, so the functions use None for anything a row leaves unset.
"""
import importlib
import pkgutil

GROUPS = {}    # name -> functions that take the Book and yield (row, key, columns, entry)


def lines(name):
    def add(make):
        GROUPS.setdefault(name, []).append(make)
        return make
    return add


def group(name, source, key=None, columns=(), spread=()):
    """`key` derives the line's key from the row (default: its id). `columns` are entry values copied in front of the
    JSON, so that the game can search them without parsing. `spread` columns accept ranges such as 4-10."""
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


def tournament_type(name):
    """The client knows continental tournaments, in which countries play, by this spelling."""
    return "Continental" if name == "continental" else name


for module in pkgutil.iter_modules(__path__):
    importlib.import_module(f"{__name__}.{module.name}")
