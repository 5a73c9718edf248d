"""Reads the game's texts: one folder per language, "TAG  text" per line; see content/texts/README.md.

Also validates placeholders, plural forms, and the tags that code and view templates use.
"""
import re
import zlib

from .errors import Wrong

# The numbers of "{0:plural:...}" forms that the game supports for each language.
PLURAL_FORMS = {"en": [2, 3, 4], "pl": [3, 4]}
LINE = re.compile(r"([A-Za-z0-9_-]+)\s+(.+)")
PLACEHOLDER = re.compile(r"\{(\d+)(?::(?:(plural|gender):)?([^{}]*))?\}")
REFERENCE = re.compile(r"\{\{([A-Za-z0-9_-]+)\}\}")
QUOTED_TAG = re.compile(r'"((?:[BGIQT]_|CHAT_|GENERIC_|SERVER-|TUTORIAL_)[A-Z0-9_{}-]*)"')
TEMPLATE_TAG = re.compile(r'\b_(?:translation|url)Tag="([^"]+)"')
CODE = (".cpp", ".h", ".xml")
NOT_THE_GAME = ("build", "tests", "benchmarks", "docs", "tools")


class Text:
    """The translation of a tag in one language."""

    def __init__(self, place, text):
        self.place, self.text = place, text

    def wrong(self, reason):
        return Wrong(f"{self.place}: {reason}")


def read_texts(content):
    """tag -> language -> Text."""
    texts = {}
    for language in PLURAL_FORMS:
        for path in sorted((content / "texts" / language).glob("*.txt")):
            read_file(path, path.relative_to(content.parent).as_posix(), language, texts)
    return texts


def read_file(path, file, language, texts):
    for number, line in enumerate(path.read_text().splitlines(), 1):
        if not line.strip() or line.startswith("#"):
            continue
        found = LINE.fullmatch(line.rstrip())
        if not found:
            raise Wrong(f'{file}:{number}: "{line}" is not a tag followed by its text')
        tag, text = found.groups()
        by_language = texts.setdefault(tag, {})
        if language in by_language:
            raise Wrong(f"{file}:{number}: {tag} is already defined at {by_language[language].place}")
        by_language[language] = Text(f"{file}:{number}", text.replace(r"\n", "\n").replace(r"\s", " "))


def text_id(tag):
    """Returns a stable 31-bit id that depends only on the tag."""
    return zlib.crc32(tag.encode()) & 0x7fffffff


def wrong_texts(texts):
    """Yields errors for texts that the game could not format or that lack a translation."""
    for tag, by_language in texts.items():
        some = next(iter(by_language.values()))
        for language in PLURAL_FORMS.keys() - by_language.keys():
            yield some.wrong(f"{tag} has no {language}")
        arguments = {}
        for language, text in by_language.items():
            yield from wrong_forms(texts, language, text)
            arguments[language] = {number for number, _, _ in PLACEHOLDER.findall(text.text)}
        if len({frozenset(numbers) for numbers in arguments.values()}) > 1:
            seen = "; ".join(f"{language}: {' '.join(sorted(numbers)) or 'none'}"
                             for language, numbers in arguments.items())
            yield some.wrong(f"{tag} has different placeholders ({seen})")


def wrong_forms(texts, language, text):
    for tag in REFERENCE.findall(text.text):
        if tag not in texts:
            yield text.wrong(f"no text {tag}")
    plain = REFERENCE.sub("", text.text)
    for _, kind, forms in PLACEHOLDER.findall(plain):
        allowed = {"plural": PLURAL_FORMS[language], "gender": [2]}.get(kind)
        if allowed and forms.count("|") + 1 not in allowed:
            yield text.wrong(f"{kind} has {forms.count('|') + 1} forms, not {allowed[0]}")
    if re.search("[{}]", PLACEHOLDER.sub("", plain)):
        yield text.wrong("stray brace outside a placeholder")


def unknown_tags(texts, root):
    """Yields errors for tags that code or a view template uses but no language defines."""
    for folder in sorted(root.iterdir()):
        if not folder.is_dir() or folder.name in NOT_THE_GAME or folder.name.startswith("."):
            continue
        for path in sorted(path for path in folder.rglob("*") if path.suffix in CODE):
            for number, line in enumerate(path.read_text(errors="replace").splitlines(), 1):
                for tag in dict.fromkeys(QUOTED_TAG.findall(line) + TEMPLATE_TAG.findall(line)):
                    if not is_written(tag, texts):
                        yield f"{path.relative_to(root)}:{number}: no text {tag} in content/texts"


def is_written(tag, texts):
    """A tag that ends in "_" or contains "{0}" is completed at run time, so any matching text is enough."""
    if tag in texts:
        return True
    if not (tag.endswith("_") or "{" in tag):
        return False
    pattern = re.compile(re.sub(r"\\\{\d*\\\}", "[A-Z0-9_]+", re.escape(tag)) + (".+" if tag.endswith("_") else ""))
    return any(pattern.fullmatch(known) for known in texts)
