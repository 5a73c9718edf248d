"""The program as people start it."""

import os
import pathlib
import signal
import subprocess
import tempfile
import time
import unittest

GAME = pathlib.Path(os.environ.get("BUILD", "build/check"), "bin", "game")


class GameTest(unittest.TestCase):
    def setUp(self):
        folder = tempfile.TemporaryDirectory()
        self.addCleanup(folder.cleanup)
        self.data = pathlib.Path(folder.name)

    def start(self, *options):
        game = subprocess.Popen([GAME, "--headless", "--data", self.data, *options], stderr=subprocess.PIPE, text=True)
        self.addCleanup(game.stderr.close)
        return game

    def log(self):
        return "".join(file.read_text() for file in self.data.glob("halvik/logs/*.log"))

    def test_runs_as_many_frames_as_asked_for_and_leaves_its_log(self):
        game = self.start("--frames", "5")
        self.assertEqual((game.wait(60), game.stderr.read()), (0, ""))
        self.assertRegex(self.log(), r"Halvik initialized(.|\n)*\[5\] application quitting")

    def test_ends_in_order_when_it_is_asked_to_stop(self):
        game = self.start()
        deadline = time.monotonic() + 60
        while "init finished" not in self.log() and time.monotonic() < deadline:
            time.sleep(0.02)
        game.send_signal(signal.SIGTERM)
        self.assertEqual((game.wait(60), game.stderr.read()), (0, ""))
        self.assertIn("application quitting", self.log())

    def test_plays_by_a_script_and_fails_with_it(self):
        script = self.data / "script"
        for command, status in {"wait 0.1": 0, "expect music Start loud": 1}.items():
            script.write_text(f"{command}\nquit\n")
            game = self.start("--script", script)
            self.assertEqual(game.wait(60), status, game.stderr.read())

    def test_shows_a_page_alone(self):
        script = self.data / "script"
        script.write_text("wait panel GalleryHome\nquit\n")
        game = self.start("--page", "GalleryPanels", "--script", script)
        self.assertEqual((game.wait(60), game.stderr.read()), (0, ""))

    def test_prints_a_first_template(self):
        printed = subprocess.run([GAME, "--new-template", "Label"], capture_output=True, text=True, check=True).stdout
        self.assertIn("<template", printed)

    def test_says_what_it_cannot_use(self):
        for options, reason in {
            ("--frames", "many"): "--frames needs a number above 0",
            ("--frames",): "--frames needs a value",
            ("--sever", "here"): "unknown option --sever",
            ("--platform", "Toaster"): "unknown platform: Toaster",
        }.items():
            game = self.start(*options)
            self.assertEqual(game.wait(60), 1)
            self.assertIn(reason, game.stderr.read())
