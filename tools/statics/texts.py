"""The texts of the game: their ids, their placeholders, and the tags that code and view templates ask for."""
import re
import zlib

# How many forms "{0:plural:...}" may have in each language: the game chooses among so many and knows no other count.
PLURAL_FORMS = {"en": [2, 3, 4], "pl": [3, 4]}
PLACEHOLDER = re.compile(r"\{(\d+)(?::(?:(plural|gender):)?([^{}]*))?\}")
REFERENCE = re.compile(r"\{\{([A-Za-z0-9_-]+)\}\}")
QUOTED_TAG = re.compile(r'"((?:[BGIQT]_|CHAT_|GENERIC_|SERVER-|TUTORIAL_)[A-Z0-9_{}-]*)"')
CODE = (".cpp", ".h", ".xml")
NOT_THE_GAME = ("build", "tests", "bench", "docs")


def text_id(name):
    """A number of 31 bits that stays the same whatever is written around the text."""
    return zlib.crc32(name.encode()) & 0x7fffffff


def wrong_texts(book):
    """Texts that the game could not format."""
    for row in book.texts:
        arguments = {}
        for language in (column for column in row.cells if column != "name"):
            if language not in PLURAL_FORMS:
                yield row.wrong(language, f"the game speaks {', '.join(PLURAL_FORMS)}")
                continue
            text = row.text(language)
            for tag in REFERENCE.findall(text):
                if tag not in book.tags:
                    yield row.wrong(language, f"no text {tag}")
            text = REFERENCE.sub("", text)
            for _, kind, forms in PLACEHOLDER.findall(text):
                allowed = {"plural": PLURAL_FORMS[language], "gender": [2]}.get(kind)
                if allowed and forms.count("|") + 1 not in allowed:
                    yield row.wrong(language, f"{kind} has {forms.count('|') + 1} forms, not {allowed[0]}")
            if re.search("[{}]", PLACEHOLDER.sub("", text)):
                yield row.wrong(language, "a brace belongs to no placeholder")
            arguments[language] = {number for number, _, _ in PLACEHOLDER.findall(text)}
        if len({frozenset(numbers) for numbers in arguments.values()}) > 1:
            seen = "; ".join(f"{language}: {' '.join(sorted(numbers)) or 'none'}" for language, numbers in arguments.items())
            yield row.wrong("name", f"the languages use different placeholders ({seen})")


def missing_texts(book, root):
    """Texts that lack a language, and tags that the game asks for and nobody wrote."""
    for row in book.texts:
        for language in PLURAL_FORMS:
            if not row.text(language, None):
                yield row.wrong("name", f"{row.text('name')} has no {language}")
    for folder in sorted(root.iterdir()):
        if not folder.is_dir() or folder.name in NOT_THE_GAME or folder.name.startswith("."):
            continue
        for path in sorted(path for path in folder.rglob("*") if path.suffix in CODE):
            for number, line in enumerate(path.read_text(errors="replace").splitlines(), 1):
                for tag in QUOTED_TAG.findall(line):
                    if not is_written(tag, book.tags):
                        yield f"{path.relative_to(root)}:{number}: no text {tag} below content/texts"


def is_written(tag, tags):
    """A tag that ends in "_" or holds "{0}" is completed by the code: one text that begins so is enough."""
    if tag in tags:
        return True
    if not (tag.endswith("_") or "{" in tag):
        return False
    pattern = re.compile(re.sub(r"\\\{\d*\\\}", "[A-Z0-9_]+", re.escape(tag)) + ("" if tag[-1] != "_" else ".+"))
    return any(pattern.fullmatch(known) for known in tags)
