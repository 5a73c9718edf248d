"""Tests the output and error messages of tools/build-static on small sources."""
import json
import pathlib
import subprocess
import tempfile
import unittest

ROOT = pathlib.Path(__file__).resolve().parents[2]
SOURCES = {
    "static/pictures.txt": "id | name | load\n1 | key | early\n2 | hat |\n",
    "static/items.txt": """
        id | name | type | quality | picture | boost | strength | hours
        7 | key | ChestKey | rare | key | | |
        9 | hat | Boost | common | hat | xp | 0.5 | 2""",
    "static/season/ranking_rewards.txt": "place | season | reward\n1 | 0 | 50 gems + 2 key\n2, 3-4 | 0 | 10% xp + hat\n",
    "static/season/pass.txt": "season | tier | points | free | premium\n1 | 1 | 0 | 5 gems | 5 energy + key\n",
    "texts/en/en.txt": "T_ITEM_KEY   Key\nT_ITEM_HAT  {0:plural:[] hat|[] hats}\\n!\n",
    "texts/pl/pl.txt": "T_ITEM_KEY   Klucz\nT_ITEM_HAT  {0:plural:[] czapka|[] czapki|[] czapek}\\n!\n",
}


class BuildStatic(unittest.TestCase):
    def setUp(self):
        folder = tempfile.TemporaryDirectory()
        self.addCleanup(folder.cleanup)
        self.folder = pathlib.Path(folder.name)
        self.out = self.folder / "out"

    def build(self, **changed):
        """Builds the sources above with `changed` = {file: (old text, new text)}."""
        for name, text in SOURCES.items():
            path = self.folder / "content" / name
            path.parent.mkdir(parents=True, exist_ok=True)
            old, new = changed.get(path.stem, ("", ""))
            self.assertIn(old, text)
            path.write_text(text.replace(old, new, 1) if old else text)
        return subprocess.run([ROOT / "tools/build-static", "--content", self.folder / "content", self.out],
                              capture_output=True, text=True)

    def group(self, name):
        return (self.out / "halvik/static_data" / f"{name}.txt").read_text().split("\n")

    def test_writes_header_index_columns_and_entries(self):
        self.assertEqual(self.build().stderr, "")
        head, key, hat = self.group("static_items")
        self.assertEqual(head, "|2|2")
        self.assertTrue(key.startswith('7,3,ChestKey,{"q":3,"t":"ChestKey","fi":1,'), key)
        self.assertEqual(json.loads(hat.split(",", 3)[3])["dur"], 7200)

    def test_lists_every_group_file(self):
        self.build()
        listed = (self.out / "included_static_data.txt").read_text().split()
        self.assertEqual(sorted(listed), sorted(path.relative_to(self.out).as_posix()
                                                for path in self.out.glob("halvik/static_data/*")))

    def test_names_and_ranges_become_ids_and_entries(self):
        self.build()
        first, *others = self.group("static_playerrankingrewards")
        self.assertEqual(first, '1_0,{"no":1,"sno":0,"reward":{"gems":50,"items":[7],"items_amount":[2]}}')
        self.assertEqual([line.split(",")[0] for line in others], ["2_0", "3_0", "4_0"])

    def test_texts_carry_both_languages(self):
        self.build()
        head, _, hat = self.group("static_clientstrings")
        self.assertEqual(head, "|1|2")
        _, tag, entry = hat.split(",", 2)
        self.assertEqual(tag, "T_ITEM_HAT")
        self.assertEqual(json.loads(entry)["pl"], "{0:plural:[] czapka|[] czapki|[] czapek}\n!")

    def test_rejects_invalid_sources(self):
        items, ranking = "content/static/items.txt", "content/static/season/ranking_rewards.txt"
        for change, reason in [
            ({"items": ("| rare", "| rar")}, f'{items}:3: quality: "rar" is not one of'),
            ({"items": ("| key | |", "| kay | |")},
             f'{items}:3: picture: no picture is named "kay", did you mean "key"?'),
            ({"items": ("9 |", "7 |")}, f"{items}:4: id: 7 is taken by key"),
            ({"items": ("| 2", "")}, f"{items}:4: 7 cells in a table of 8 columns"),
            ({"items": ("| hours", "| ours")}, f"{items}:4: hours: is missing"),
            ({"ranking_rewards": ("2 key", "two keys")}, f'{ranking}:2: reward: "two keys" is not a reward'),
            ({"ranking_rewards": ("2, 3-4", "1-4")}, f"{ranking}:3: 1_0 is already defined at {ranking}:2"),
            ({"ranking_rewards": ("2, 3-4", "4-2")}, f'{ranking}:3: place: "4-2" is neither'),
            ({"pass": ("5 gems", "5 gems + key")}, "content/static/season/pass.txt:2: free: a tier has room for 1"),
            ({"pass": ("+ key", "+ key + hat")}, "content/static/season/pass.txt:2: premium: a tier has room for 2"),
            ({"items": ("| 2", "| -2")}, f'{items}:4: hours: "-2" is not a whole number from 0 up'),
            ({"en": ("T_ITEM_KEY", "T_ITEM,KEY")}, "content/texts/en/en.txt:1: "),
            ({"pl": ("|[] czapek", "")}, "content/texts/pl/pl.txt:2: plural has 2 forms, not 3"),
            ({"pl": ("Klucz", "{1}")}, "T_ITEM_KEY has different placeholders"),
            ({"pl": ("T_ITEM_KEY", "T_ITEM_KAY")}, "T_ITEM_KEY has no pl"),
        ]:
            with self.subTest(reason):
                built = self.build(**change)
                self.assertNotEqual(built.returncode, 0)
                self.assertIn(reason, built.stderr)
                self.assertFalse(self.out.exists())

    def test_aligning_keeps_cells_that_other_rows_lack(self):
        self.build(ranking_rewards=("reward\n", "reward | note\n"))
        subprocess.run([ROOT / "tools/build-static", "--content", self.folder / "content", "--align"], check=True)
        text = (self.folder / "content/static/season/ranking_rewards.txt").read_text()
        self.assertTrue(text.startswith("place  | season | reward          | note\n"), text)

    def test_reports_undefined_text_tags(self):
        self.build()
        (self.folder / "game").mkdir()
        (self.folder / "game/Bag.cpp").write_text('Translate("T_ITEM_KEY", "T_ITEM_");\nTranslate("T_ITEM_SOCK");')
        (self.folder / "content/Bag.xml").write_text('<TextSetter _translationTag="BAG"/>')
        checked = subprocess.run([ROOT / "tools/build-static", "--content", self.folder / "content", "--check-texts"],
                                 capture_output=True, text=True)
        self.assertNotEqual(checked.returncode, 0)
        self.assertEqual(checked.stderr.splitlines(), ["content/Bag.xml:1: no text BAG in content/texts",
                                                       "game/Bag.cpp:2: no text T_ITEM_SOCK in content/texts"])


if __name__ == "__main__":
    unittest.main()
