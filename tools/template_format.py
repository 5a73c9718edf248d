"""Lays out a template: one element a line, indented by its depth, with attributes wrapped at 120 columns.

Comments and single blank lines are kept. Attribute values are copied as written, except that a list of references
("#one #two") may be broken between its items. Every result is compared with its source by an independent XML parser.
"""
import dataclasses
import re
import textwrap
from xml.etree import ElementTree

MAX_COLUMNS = 120
INDENT = "  "
CONTINUATION = "    "

ATTRIBUTE = re.compile(r"""([^\s=]+)\s*=\s*("[^"]*"|'[^']*')""")
TOKEN = re.compile(r"""
    (?P<space>\s+)
  | <!--(?P<comment>.*?)-->
  | (?P<instruction><\?.*?\?>)
  | (?P<end></[^>]+>)
  | <(?P<name>[^\s/>!]+)(?P<attributes>(?:"[^"]*"|'[^']*'|[^"'/>])*)(?P<empty>/?)>
""", re.VERBOSE | re.DOTALL)
REFERENCE_LIST = re.compile(r"\s*#\S+(\s+#\S+)+\s*")
TEXT_ATTRIBUTE = re.compile(r"(text|format)$", re.IGNORECASE)


class TemplateError(Exception):
    pass


@dataclasses.dataclass
class Node:
    kind: str  # "element", "comment" or "instruction"
    text: str  # the element's name, or the content of any other node
    follows_blank_line: bool = False
    attributes: list = dataclasses.field(default_factory=list)  # (name, value with its quotes)
    children: list = dataclasses.field(default_factory=list)


def format_template(source):
    """Returns the formatted text. Raises TemplateError if the source is not a well-formed template."""
    before = meaning(source)
    formatted = "".join(line + "\n" for line in _write_nodes(_parse(source.replace("\r\n", "\n")), ""))
    if meaning(formatted) != before:
        raise TemplateError("formatting would change the meaning of this template")
    return formatted


def overlong_lines(text):
    """Returns the numbers of the lines that exceed the column limit."""
    return [number for number, line in enumerate(text.split("\n"), 1) if len(line) > MAX_COLUMNS]


def meaning(source):
    """Returns what the engine reads from a template: the tree of elements, with their attributes in order."""
    def describe(element):
        attributes = [(name, value.split() if _is_reference_list(name, value) else value)
                      for name, value in element.attrib.items()]
        return element.tag, attributes, [describe(child) for child in element]

    try:
        return describe(ElementTree.fromstring(source))
    except ElementTree.ParseError as error:
        raise TemplateError(str(error)) from None


def _is_reference_list(name, value):
    # A displayed text such as "#1  #2" only looks like a list: its spaces matter.
    return bool(REFERENCE_LIST.fullmatch(value)) and not TEXT_ATTRIBUTE.search(name)


def _parse(source):
    """Returns the top-level nodes of well-formed XML, with attribute values as they are written."""
    open_elements = [Node("element", "")]
    follows_blank_line = False
    position = 0
    while position < len(source):
        token = TOKEN.match(source, position)
        if not token:
            line = source.count("\n", 0, position) + 1
            raise TemplateError(f"text between elements: line {line}")
        position = token.end()
        siblings = open_elements[-1].children
        if token["end"]:
            open_elements.pop()
        elif token["name"]:
            siblings.append(Node("element", token["name"], follows_blank_line, ATTRIBUTE.findall(token["attributes"])))
            if not token["empty"]:
                open_elements.append(siblings[-1])
        elif not token["space"]:
            siblings.append(Node(token.lastgroup, token[token.lastgroup], follows_blank_line))
        follows_blank_line = (token["space"] or "").count("\n") > 1
    return open_elements[0].children


def _write_nodes(nodes, indent):
    for index, node in enumerate(nodes):
        if node.follows_blank_line and index > 0:
            yield ""
        if node.kind == "comment":
            yield from _write_comment(node.text, indent)
        elif node.kind == "instruction":
            yield indent + node.text
        elif node.children:
            yield from _write_start_tag(node, indent, ">")
            yield from _write_nodes(node.children, indent + INDENT)
            yield f"{indent}</{node.text}>"
        else:
            yield from _write_start_tag(node, indent, "/>")


def _write_comment(text, indent):
    """Keeps the comment's own line breaks. The end of a line that is too long moves to the beginning of the next."""
    opening, closing = indent + "<!-- ", " -->"
    width = MAX_COLUMNS - len(opening) - len(closing)
    lines = []
    excess = ""
    for line in [*text.strip().split("\n"), ""]:
        line = line.strip()
        if excess and not line:
            lines.append(excess)
            excess = ""
        pieces = textwrap.wrap(f"{excess} {line}".strip(), width, break_long_words=False, break_on_hyphens=False)
        excess = pieces.pop() if len(pieces) > 1 else ""
        lines += pieces or [""]
    lines[-2] += closing
    return [opening + lines[0]] + [line and " " * len(opening) + line for line in lines[1:-1]]


def _write_start_tag(element, indent, closing):
    lines = [f"{indent}<{element.text}"]
    if not element.attributes:
        return [lines[0] + closing]

    def append(word, continuation):
        if len(lines[-1]) + 1 + len(word) <= MAX_COLUMNS:
            lines[-1] += " " + word
        else:
            lines.append(continuation + word)

    continuation = indent + CONTINUATION
    for index, (name, quoted) in enumerate(element.attributes):
        quote, value = quoted[0], quoted[1:-1]
        words = value.split() if _is_reference_list(name, value) else [value]
        words[0] = f"{name}={quote}{words[0]}"
        words[-1] += quote + (closing if index == len(element.attributes) - 1 else "")
        whole = " ".join(words)
        if len(words) == 1 or len(continuation + whole) <= MAX_COLUMNS:
            append(whole, continuation)
            continue
        lines.append(continuation + words[0])
        for word in words[1:]:
            append(word, continuation + CONTINUATION)
    return lines
