"""Checks that code excerpts and links in the documentation are up to date."""
import pathlib
import re
import unittest

ROOT = pathlib.Path(__file__).resolve().parents[2]
# A link to a file, followed by an excerpt of it. A "…" line marks an omission.
EXCERPT = re.compile(r"^\[[^]]*\]\(([^)]+)\)\n```\w*\n(.*?)^```$", re.MULTILINE | re.DOTALL)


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


if __name__ == "__main__":
    unittest.main()
