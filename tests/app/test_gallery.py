"""The gallery's command line, and that the walks cover every page."""

import pathlib
import re

from program import ProgramTest

WALKS = pathlib.Path("tests/walks")


def pages():
    for file in pathlib.Path("demos/gallery/content/templates").rglob("Gallery?*.xml"):
        root = re.search(r"<template[^>]*>", file.read_text())[0]
        if 'anchor="stretch"' in root and "panel=" not in root:
            yield file.stem


class GalleryTest(ProgramTest):
    program = "gallery"

    def test_a_walk_takes_a_picture_of_each_page(self):
        script = "\n\n".join(file.read_text() for file in WALKS.glob("*.txt"))
        shown = [part for part in script.split("\n\n") if "\npicture " in part]
        for page in pages():
            is_shown = any(re.search(rf" {page}$", part, re.MULTILINE) for part in shown)
            self.assertTrue(is_shown, f"no walk takes a picture of {page}")

    def test_starts_with_no_display_and_no_audio_device(self):
        nothing = dict.fromkeys(("DISPLAY", "WAYLAND_DISPLAY"), "")
        status, errors = self.play("--frames", "5", **nothing, SDL_AUDIODRIVER="none")
        self.assertEqual(status, 0, errors)
        self.assertIn("no window: no display", errors)

    def test_starts_without_fonts_and_pictures(self):
        content = self.folder / "content"
        content.mkdir()
        (content / "templates").symlink_to(pathlib.Path("content/templates").absolute())
        (content / "theme.json").symlink_to(pathlib.Path("content/theme/theme.json").absolute())
        status, errors = self.play("--headless", "--content", content, "--frames", "5")
        self.assertEqual(status, 0, errors)
        self.assertIn("cannot use font file", errors)
        self.assertIn("is not a valid Sprite", errors)
