"""Checks that what the documentation names still exists: files, classes, commands and excerpts of the code."""
import functools
import pathlib
import re
import subprocess
import unittest

ROOT = pathlib.Path(__file__).resolve().parents[2]
# A link to a file, followed by an excerpt of it. A "…" line marks an omission.
EXCERPT = re.compile(r"^\[[^]]*\]\(([^)]+)\)\n```\w*\n(.*?)^```$", re.MULTILINE | re.DOTALL)
CODE_BLOCK = re.compile(r"^```(\w*)\n(.*?)^```$", re.MULTILINE | re.DOTALL)
COMMENTS = {".h": r"(?m)(?:^|\s)//.*$", ".cpp": r"(?m)(?:^|\s)//.*$", ".xml": r"(?s)<!--.*?-->"}
SOURCES = (".h", ".cpp", ".xml", ".json", ".txt", ".py", ".svg", "")


@functools.cache
def files():
    """The paths of all files that belong to the project."""
    listing = subprocess.run(["git", "ls-files", "-z", "--cached", "--others", "--exclude-standard"], cwd=ROOT,
                             check=True, capture_output=True, text=True).stdout
    return [name for name in listing.split("\0") if name and (ROOT / name).is_file()]


@functools.cache
def code():
    """The text of all sources, without their comments."""
    texts = []
    for name in files():
        suffix = pathlib.Path(name).suffix
        if suffix in SOURCES and not name.endswith("test_docs.py"):
            texts.append(re.sub(COMMENTS.get(suffix, "(?!)"), "", (ROOT / name).read_text(errors="ignore")))
    return "\n".join(texts)


@functools.cache
def words():
    return set(re.findall(r"\w+", code())) | {pathlib.Path(name).stem for name in files()}


@functools.cache
def paths():
    """All files and folders, by each end of their path: a document may leave out the beginning. Also all extensions."""
    ends = {pathlib.Path(name).suffix for name in files()}
    for name in files():
        parts = name.split("/")
        for end in range(1, len(parts) + 1):
            ends.update("/".join(parts[start:end]) for start in range(end))
    return ends


def pages():
    return [ROOT / name for name in files() if name.endswith(".md")]


@functools.cache
def console_commands():
    """The client's commands, such as "template.check", and the server's, such as ".levelup"."""
    commands = set()
    for name in files():
        if name.endswith(".cpp"):
            text = (ROOT / name).read_text()
            names = re.findall(r'\bCommand\("([\w.]+)"', text)
            commands.update(prefix + name for prefix in re.findall(r'^COMMANDS\("([\w.]*)"', text, re.MULTILINE)
                            for name in names)
            if name.startswith("server/"):
                commands.update("." + name for name in re.findall(r'\{"(\w+)",\s+"', text))
    return commands


def missing_names(span):
    """What a piece of code in a text names and the project does not have."""
    is_beginning = "…" in span
    missing = [name for name in re.findall(r"\b[A-Z]\w*[a-z]\w*", span)
               if name not in words() and not (is_beginning and name in code())]
    name = span.split()[0].rstrip("/")
    is_example = re.search(r"[^\w./-]|[A-Z]{4}|\.\.", name) or name.startswith(("build/", "./"))
    if not is_example and re.search(r"[./]", name):  # a path, a request or a command of the console
        if name not in paths() and name not in console_commands() and (name[0] == "." or name not in code()):
            missing.append(name)
    return missing


def missing_parts(command):
    """What a shell command needs and the project does not have: a program, an option, a walk, a page, a test folder."""
    program, *arguments = re.split(r"\s{2,}#?|#", command)[0].split()
    missing = [option for option in re.findall(r"(?<!\S)--[a-z][\w-]+", command) if option not in code()]
    file = program.split("/")[-1] if program.startswith("build/") else program.removeprefix("./")
    if file.startswith("test_"):  # a folder of tests
        file = file.replace("test_", "tests/").replace("_", "/")
    if file not in paths() | words():
        missing.append(program)
    needed = [f"tests/walks/{value}.txt" for value in following("--walk", arguments)]
    needed += [f"{value}.xml" for value in following("--page", arguments)]
    if program == "./check" and arguments and "/" in arguments[0]:
        folder, _, name = arguments[0].partition("/")
        needed.append(f"tests/walks/{name}.txt" if folder == "walk" else f"tests/{folder}/{name}".rstrip("/"))
    return missing + [path for path in needed if path not in paths()]


def following(option, arguments):
    values = [value for name, value in zip(arguments, arguments[1:]) if name == option]
    return [value for value in values if not value.isupper() and "/" not in value]

CODE = ["app", "demos", "engine", "framework", "game", "launcher", "minigames", "parts", "platform", "product", "services"]


def unused_components():
    """Lists the components that no template names and no code beyond their own file, as lines "- `name` (folder)"."""
    bases, homes = {}, {}
    used = set()  # in templates, or as a template argument or base class
    mentions = {}  # name: the files, without their suffixes, that contain it
    for path in (path for folder in ["content", *CODE] for path in sorted((ROOT / folder).rglob("*.*"))):
        if path.suffix == ".xml":
            used.update(re.findall(r"[<=](\w+)", path.read_text()))  # also classes="Base=Derived"
        elif path.suffix in (".h", ".cpp"):
            text = re.sub(r"//.*", "", path.read_text())
            home = path.with_suffix("")
            for name, base in re.findall(r"^TYPE(?:_AS\(\w+, |\()(\w+), (?:\w+::)*(\w+)", text, re.MULTILINE):
                if name != base:  # a class may extend one of the same name in another namespace
                    bases[name] = base
                    homes[name] = home
            used.update(re.findall(r"(?:<|public |using \w+ = |, (?=\w+>))(?:const )?(?:\w+::)*(\w+)", text))
            for word in set(re.findall(r"\w+", text)):
                mentions.setdefault(word, set()).add(home)

    def is_component(name):
        while name in bases and name != "Component":
            name = bases[name]
        return name == "Component"

    return [f"- `{name}` ({home.relative_to(ROOT).parent})" for name, home in sorted(homes.items())
            if name not in used and mentions[name] == {home} and is_component(name)]


class Documentation(unittest.TestCase):
    def test_excerpts_match_the_code(self):
        for page in pages():
            excerpts = EXCERPT.findall(page.read_text())
            self.assertTrue(excerpts or page.name != "architecture.md", page)
            for path, excerpt in excerpts:
                text = (page.parent / path).read_text()
                for piece in excerpt.split("…\n"):
                    self.assertIn(piece, text, f"{page}: {path} has changed")
                    text = text[text.index(piece) + len(piece):]

    def test_link_targets_exist(self):
        for page in pages():
            text = re.sub(r"`[^`\n]*`", "", CODE_BLOCK.sub("", page.read_text()))
            for link, heading in re.findall(r"(?:\]\(|src=\")([^)#:\"]*)(?:#([^)]*))?[)\"]", text):
                target = page.parent / link if link else page
                self.assertTrue(target.exists(), f"{page}: {link}")
                if heading:
                    headings = re.findall(r"^#+ (.*)$", target.read_text(), re.MULTILINE)
                    names = [re.sub(r"[^\w -]", "", name.lower()).replace(" ", "-") for name in headings]
                    self.assertIn(heading, names, f"{page}: {link}")

    def test_names_exist(self):
        for page in pages():
            for span in re.findall(r"`([^`\n]+)`", CODE_BLOCK.sub("", page.read_text())):
                with self.subTest(page=str(page.relative_to(ROOT)), code=span):
                    self.assertEqual(missing_names(span), [])

    def test_folders_in_tables_exist(self):
        for page in pages():
            for rows in re.findall(r"^\| Folder \|.*\n\|[-|]+\n((?:\|.*\n)+)", page.read_text(), re.MULTILINE):
                for folder in re.findall(r"`([^`]+)`", "".join(row.split("|")[1] for row in rows.splitlines())):
                    self.assertTrue((page.parent / folder).is_dir(), f"{page}: {folder}")

    def test_commands_exist(self):
        for page in pages():
            text = page.read_text()
            commands = re.findall(r"`((?:\./|tools/|build/\w+/bin/)[^`\n]+)`", CODE_BLOCK.sub("", text))
            for language, block in CODE_BLOCK.findall(text):
                if not language:
                    commands += re.findall(r"^(?:\./|tools/|build/\w+/bin/).*$", block, re.MULTILINE)
            for command in commands:
                if command.rstrip("/") in paths():
                    continue
                with self.subTest(page=str(page.relative_to(ROOT)), command=command):
                    self.assertEqual(missing_parts(command), [])

    def test_unused_components_are_listed(self):
        page = (ROOT / "docs/unused-components.md").read_text()
        self.assertEqual([line for line in page.splitlines() if line.startswith("- ")], unused_components())


if __name__ == "__main__":
    unittest.main()
