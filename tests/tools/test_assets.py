"""Tests packing, from the sources to the catalogue and the published files."""
import hashlib
import json
import os
import pathlib
import re
import shutil
import subprocess
import tempfile
import unittest
import zipfile

ROOT = pathlib.Path(__file__).resolve().parents[2]
BUILD = pathlib.Path(os.environ["BUILD"])


def svg(inside='<rect width="20" height="10" fill="#FF0000"/>', attributes=""):
    return f'<svg xmlns="http://www.w3.org/2000/svg" width="20" height="10" {attributes}>{inside}</svg>'


SOURCES = {
    "pictures/icons/coin.svg": svg(),
    "pictures/icons/gem.svg": svg(),
    "pictures/ui/box.svg": svg(),
    "pictures/files/key.svg": svg(),
    "pictures/files/prize.svg": svg('<image href="icons/coin.svg" width="20" height="10"/>',
                                    'data-colors="small icons/coin; large icons/gem"'),
    "static/pictures.txt": "id | name | load\n1 | key | early\n2 | prize_small |\n3 | prize_large |\n",
    "bundles/offer__Card/catalogue.txt": "id | load\n4 | with the game\n",
    "bundles/offer__Card/Card.xml": '<template name="Card"/>',
    "bundles/offer__Card/logo.svg": svg(),
    "bundles/offer__Card/pictures/frame.svg": svg(),
    "bundles/offer__Card/animations/flip.json": "{}",
    "banks/ding/catalogue.txt": "id | load\n5 |\n",
    "banks/ding/sounds.txt": "ding\n  bell C5 for 0.05\n",
    "banks/ding/events.json": '{"name": "ding", "events": {"event:/ding": {"sounds": ["ding"]}}}',
    "texts/en/en.txt": "Q_KEY Look: [file=key]\n",
    "texts/pl/pl.txt": "Q_KEY Patrz: [file=key]\n",
}


class Packing(unittest.TestCase):
    def setUp(self):
        folder = tempfile.TemporaryDirectory()
        self.addCleanup(folder.cleanup)
        self.folder = pathlib.Path(folder.name)
        self.content, self.out = self.folder / "content", self.folder / "out"

    def pack(self, changed={}):
        """Packs the sources above, with `changed` = {file: text, or None to remove it}. Returns all output."""
        shutil.rmtree(self.content, ignore_errors=True)
        for name, text in (SOURCES | changed).items():
            if text is not None:
                (self.content / name).parent.mkdir(parents=True, exist_ok=True)
                (self.content / name).write_text(text)
        common, output = ["--content", self.content, "--files", self.folder / "files"], ""
        for command in (["build-assets", "--tools", BUILD / "bin", "--atlases", self.out / "pictures"],
                        ["build-static", self.out]):
            done = subprocess.run([ROOT / "tools" / command[0], *command[1:], *common], capture_output=True, text=True,
                                  env=os.environ | {"XDG_CACHE_HOME": str(self.folder / "cache")})
            if done.returncode != 0:
                return "failed: " + done.stderr
            output += done.stdout
        return output

    def published(self):
        return {path.name for path in (self.out / "assets").iterdir()}

    def test_every_row_describes_a_published_file(self):
        self.pack()
        _, *lines = (self.out / "halvik/static_data/static_files.txt").read_text().split("\n")
        rows, names = [], set()
        for line in lines:
            number, name, kind, when, versions = line.split(",", 4)
            [version] = json.loads(versions)
            digest_at, size_at = {"png": (1, 6), "bundle": (2, 7), "bank": (11, 12)}[kind]
            path = self.out / "assets" / f"{name}_{version[digest_at]}.{kind}"
            self.assertEqual(hashlib.md5(path.read_bytes()).hexdigest(), version[digest_at])
            self.assertEqual(path.stat().st_size, version[size_at])
            rows.append((number, name, when))
            names.add(path.name)
        self.assertEqual(rows, [("1", "key", "pre"), ("2", "prize_small", ""), ("3", "prize_large", ""),
                                ("4", "offer__Card", "in"), ("5", "ding", "")])
        self.assertEqual(names, self.published())

    def test_a_shipped_bundle_is_listed_and_stored_in_lower_case(self):
        self.pack()
        [entry] = json.loads((self.out / "bundles_included.json").read_text())
        self.assertEqual((entry["Id"], entry["Quality"]), (4, 100))
        self.assertIn(entry["FileName"], self.published())
        with zipfile.ZipFile(self.out / "bundles_included" / entry["FileName"].lower()) as bundle:
            self.assertEqual(bundle.namelist(), ["Card.xml", "animations/flip.json", "logo.png",
                                                 "pictures/offer__Card-0.png", "pictures/offer__Card.json"])

    def test_texts_name_their_pictures_as_published(self):
        self.pack()
        texts = (self.out / "halvik/static_data/static_clientstrings.txt").read_text()
        self.assertIn(re.search(r"Look: \[file=(.*?)\]", texts)[1], self.published())

    def test_only_what_depends_on_a_change_is_built_and_renamed(self):
        self.pack()
        before = self.published()
        self.assertIn("built anew: nothing\n", self.pack())
        self.assertEqual(before, self.published())

        blue = svg('<rect width="20" height="10" fill="#0000FF"/>')
        self.assertIn("built anew: atlas icons, prize.svg\n", self.pack({"pictures/icons/gem.svg": blue}))
        self.assertEqual([name[:12] for name in before ^ self.published()], ["prize_large_"] * 2)

    def test_errors(self):
        for changed, message in (
            ({"pictures/files/key.svg": None}, 'pictures.txt:2: name: no source builds "key.png"'),
            ({"pictures/files/hat.svg": svg()}, "hat.png is built, but the catalogue has no row for it"),
            ({"banks/ding/catalogue.txt": None}, "ding.bank is built, but the catalogue has no row for it"),
            ({"banks/ding/catalogue.txt": "id | load\n1 |\n"}, "catalogue.txt:2: .*1 is"),
            ({"banks/ding/sounds.txt": None}, "sounds.txt"),
            ({"bundles/offer__Card/notes.md": ""}, "notes.md: a bundle cannot hold this file"),
            ({"texts/pl/pl.txt": "Q_KEY [file=kay]\n"}, 'pl.txt:1: no picture "kay"'),
            ({"bundles/empty/catalogue.txt": "id | load\n6 |\n"}, "empty: the bundle is empty"),
        ):
            with self.subTest(message):
                self.assertRegex(self.pack(changed), f"failed: .*{message}")


if __name__ == "__main__":
    unittest.main()
