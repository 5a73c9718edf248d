"""The program as people start it."""

import signal
import subprocess

from program import BIN, ProgramTest


class GameTest(ProgramTest):
    def log(self):
        return "".join(file.read_text(errors="replace") for file in self.data.glob("halvik/logs/*.log"))

    def test_runs_as_many_frames_as_asked_for_and_leaves_its_log(self):
        self.assertEqual(self.play("--headless", "--frames", "5"), (0, ""))
        self.assertRegex(self.log(), r"Halvik initialized(.|\n)*\[5\] application quitting")

    def test_ends_in_order_when_it_is_asked_to_stop(self):
        game = self.start("--headless")
        self.wait_until(game, lambda: "init finished" in self.log())
        game.send_signal(signal.SIGTERM)
        self.assertEqual(self.end_of(game), (0, ""))
        self.assertIn("application quitting", self.log())

    def test_plays_by_a_script_and_fails_with_it(self):
        for command, expected in {"wait 0.1": 0, "expect music Start loud": 1}.items():
            status, errors = self.play("--headless", "--script", self.script(f"{command}\nquit\n"))
            self.assertEqual(status, expected, errors)

    def test_prints_a_first_template(self):
        printed = subprocess.check_output([BIN / "game", "--new-template", "Label"], text=True)
        self.assertIn("<template", printed)

    def test_says_what_it_cannot_use(self):
        for options, reason in {
            ("--frames", "many"): "--frames: Value many not in range",
            ("--frames",): "--frames: 1 required",
            ("--sever", "here"): "not expected: here --sever",
            ("--platform", "Toaster"): "unknown platform: Toaster",
        }.items():
            status, errors = self.play("--headless", *options)
            self.assertEqual(status, 1)
            self.assertIn(reason, errors)
