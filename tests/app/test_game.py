"""The game's command line, start and shutdown."""

import signal
import subprocess

from program import BIN, ProgramTest


class GameTest(ProgramTest):
    def log(self):
        return "".join(file.read_text(errors="replace") for file in self.data.glob("halvik/logs/*.log"))

    def test_runs_the_given_number_of_frames_and_writes_its_log(self):
        self.assertEqual(self.play("--headless", "--frames", "5"), (0, ""))
        self.assertRegex(self.log(), r"Halvik initialized(.|\n)*\[5\] application quitting")

    def test_shuts_down_cleanly_on_a_termination_signal(self):
        game = self.start("--headless")
        self.wait_until(game, lambda: "init finished" in self.log())
        game.send_signal(signal.SIGTERM)
        self.assertEqual(self.end_of(game), (0, ""))
        self.assertIn("application quitting", self.log())

    def test_prints_a_first_template(self):
        printed = subprocess.check_output([BIN / "game", "--new-template", "Label"], text=True)
        self.assertIn("<template", printed)

    def test_rejects_bad_options(self):
        for options, reason in {
            ("--frames", "many"): "--frames: Value many not in range",
            ("--frames",): "--frames: 1 required",
            ("--sever",): "not expected: --sever",
            ("--platform", "Toaster"): "Toaster not in",
            ("--driver", "1234"): "--driver requires --developer",
        }.items():
            status, errors = self.play("--headless", *options)
            self.assertEqual(status, 1)
            self.assertIn(reason, errors)
