"""The gallery: every page that there is opens and can be looked at."""

import os
import pathlib
import re
import subprocess
import tempfile
import unittest

GAME = pathlib.Path(os.environ.get("BUILD", "build/check"), "bin", "game")
SCRIPT = pathlib.Path("tests/scripts/gallery.txt")


def pages():
    for file in pathlib.Path("content/templates").rglob("Gallery?*.xml"):
        root = re.search(r"<template[^>]*>", file.read_text())[0]
        if 'anchor="stretch"' in root and "panel=" not in root:
            yield file.stem


class GalleryTest(unittest.TestCase):
    def setUp(self):
        folder = tempfile.TemporaryDirectory()
        self.addCleanup(folder.cleanup)
        self.folder = pathlib.Path(folder.name)

    def play(self, *options, **environment):
        command = [GAME, "--data", self.folder, "--pictures", self.folder, "--gallery", *options]
        return subprocess.run(command, capture_output=True, text=True, timeout=120, env={**os.environ, **environment})

    def test_the_script_leaves_a_picture_of_each_page(self):
        script = SCRIPT.read_text()
        shown = [part for part in script.split("\n\n") if "\npicture " in part]
        for page in pages():
            is_shown = any(re.search(rf" {page}$", part, re.MULTILINE) for part in shown)
            self.assertTrue(is_shown, f"{SCRIPT} takes no picture of {page}")
        game = self.play("--headless", "--script", SCRIPT)
        self.assertEqual((game.returncode, game.stderr), (0, ""))
        for name in re.findall(r"^picture (\S+)", script, re.MULTILINE):
            self.assertGreater((self.folder / name).stat().st_size, 10_000, name)

    def test_starts_with_no_display_and_no_loudspeaker(self):
        nothing = dict.fromkeys(("DISPLAY", "WAYLAND_DISPLAY"), "")
        game = self.play("--frames", "5", **nothing, SDL_AUDIODRIVER="none")
        self.assertEqual(game.returncode, 0, game.stderr)
        self.assertIn("no window: no display", game.stderr)

    def test_starts_without_fonts_and_pictures(self):
        content = self.folder / "content"
        content.mkdir()
        (content / "templates").symlink_to(pathlib.Path("content/templates").absolute())
        (content / "theme.json").symlink_to(pathlib.Path("content/theme/theme.json").absolute())
        game = self.play("--headless", "--content", content, "--frames", "5")
        self.assertEqual(game.returncode, 0, game.stderr)
        self.assertIn("cannot use font file", game.stderr)
        self.assertIn("is no Sprite", game.stderr)
