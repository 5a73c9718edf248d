"""The texts of the game, one file a language: "TAG  text" on a line; "\\n" begins a new line, "\\s" is a last space.

Here they are read and checked: placeholders, plural forms, and the tags that code and view templates ask for.
"""
import re
import zlib

from .errors import Wrong

# How many forms "{0:plural:...}" may have: the game picks by the language's own rule and knows no other count.
PLURAL_FORMS = {"en": [2, 3, 4], "pl": [3, 4]}
LINE = re.compile(r"([A-Za-z0-9_-]+)\s+(.+)")
PLACEHOLDER = re.compile(r"\{(\d+)(?::(?:(plural|gender):)?([^{}]*))?\}")
REFERENCE = re.compile(r"\{\{([A-Za-z0-9_-]+)\}\}")
QUOTED_TAG = re.compile(r'"((?:[BGIQT]_|CHAT_|GENERIC_|SERVER-|TUTORIAL_)[A-Z0-9_{}-]*)"')
TEMPLATE_TAG = re.compile(r'\b_(?:translation|url)Tag="([^"]+)"')
CODE = (".cpp", ".h", ".xml")
NOT_THE_GAME = ("build", "tests", "benchmarks", "docs", "tools")


class Text:
    """What one language says for a tag."""

    def __init__(self, file, line, text):
        self.file, self.line, self.text = file, line, text

    def wrong(self, reason):
        return Wrong(f"{self.file}:{self.line}: {reason}")


def read_texts(content):
    """tag -> language -> Text."""
    texts = {}
    for language in PLURAL_FORMS:
        path = content / "texts" / f"{language}.txt"
        file = path.relative_to(content.parent).as_posix()
        for number, line in enumerate(path.read_text().splitlines(), 1):
            if not line.strip() or line.startswith("#"):
                continue
            found = LINE.fullmatch(line.rstrip())
            if not found:
                raise Wrong(f'{file}:{number}: "{line}" is no tag with its text')
            tag, text = found.groups()
            by_language = texts.setdefault(tag, {})
            if language in by_language:
                raise Wrong(f"{file}:{number}: {tag} stands in line {by_language[language].line} too")
            by_language[language] = Text(file, number, text.replace(r"\n", "\n").replace(r"\s", " "))
    return texts


def text_id(tag):
    """A number of 31 bits that stays the same whatever is written around the text."""
    return zlib.crc32(tag.encode()) & 0x7fffffff


def wrong_texts(texts):
    """Texts that the game could not format, and those that lack a language."""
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
        yield text.wrong("a brace belongs to no placeholder")


def unknown_tags(texts, root):
    """Tags that the code or a view template asks for and nobody wrote."""
    for folder in sorted(root.iterdir()):
        if not folder.is_dir() or folder.name in NOT_THE_GAME or folder.name.startswith("."):
            continue
        for path in sorted(path for path in folder.rglob("*") if path.suffix in CODE):
            for number, line in enumerate(path.read_text(errors="replace").splitlines(), 1):
                for tag in dict.fromkeys(QUOTED_TAG.findall(line) + TEMPLATE_TAG.findall(line)):
                    if not is_written(tag, texts):
                        yield f"{path.relative_to(root)}:{number}: no text {tag} below content/texts"


def is_written(tag, texts):
    """A tag that ends in "_" or holds "{0}" is completed by the code: one text that begins so is enough."""
    if tag in texts:
        return True
    if not (tag.endswith("_") or "{" in tag):
        return False
    pattern = re.compile(re.sub(r"\\\{\d*\\\}", "[A-Z0-9_]+", re.escape(tag)) + (".+" if tag.endswith("_") else ""))
    return any(pattern.fullmatch(known) for known in texts)
