"""Checks that code excerpts and links in the documentation are up to date."""
import pathlib
import re
import unittest

ROOT = pathlib.Path(__file__).resolve().parents[2]
# A link to a file, followed by an excerpt of it. A "…" line marks an omission.
EXCERPT = re.compile(r"^\[[^]]*\]\(([^)]+)\)\n```\w*\n(.*?)^```$", re.MULTILINE | re.DOTALL)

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
        for page in ROOT.glob("docs/*.md"):
            excerpts = EXCERPT.findall(page.read_text())
            self.assertTrue(excerpts or page.name != "architecture.md", page)
            for path, excerpt in excerpts:
                text = (page.parent / path).read_text()
                for piece in excerpt.split("…\n"):
                    self.assertIn(piece, text, f"{page.name}: {path} has changed")
                    text = text[text.index(piece) + len(piece):]

    def test_link_targets_exist(self):
        for page in [*ROOT.glob("*.md"), *ROOT.glob("docs/*.md"), *ROOT.glob("content/**/*.md")]:
            for link in re.findall(r"\]\(([^)#:]+)\)", page.read_text()):
                self.assertTrue((page.parent / link).exists(), f"{page.name}: {link}")

    def test_unused_components_are_listed(self):
        page = (ROOT / "docs/unused-components.md").read_text()
        self.assertEqual([line for line in page.splitlines() if line.startswith("- ")], unused_components())


if __name__ == "__main__":
    unittest.main()
