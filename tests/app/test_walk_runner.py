"""The ways in which a walk must fail."""

import subprocess

from program import BIN, TIMEOUT, ProgramTest


class WalkRunnerTest(ProgramTest):
    def play(self, text):
        file = self.folder / "walk.txt"
        file.write_text(text)
        command = [BIN / "walk", file, "--output", self.folder / "output", "--size", "270x480"]
        return subprocess.run(command, capture_output=True, text=True, timeout=TIMEOUT)

    def walk(self, text):
        result = self.play(text)
        return result.returncode, result.stderr

    def assert_fails(self, text, *reasons):
        status, errors = self.walk(text)
        self.assertEqual(status, 1, errors)
        for reason in reasons:
            self.assertIn(reason, errors)

    def test_rejects_a_mistake_before_it_starts(self):
        self.assert_fails("tap roll\ntab roll", "walk.txt:2: tab roll", "unknown command")
        self.assert_fails("skip", "usage: skip TIME")
        self.assert_fails("include walk.txt", "includes itself")
        self.assertFalse(any((self.folder / "output/phone/data").iterdir()))

    def test_a_failed_expectation_shows_the_screen(self):
        self.assert_fails("server stop\nwait object noConnection\nwait object unicorn 0",
                          "walk.txt:3:", 'there is no "unicorn"', "The connection is gone")
        self.assertTrue((self.folder / "output/failure.png").exists())

    def test_a_logged_error_fails_unless_it_was_announced(self):
        provoke = "wait panel PrivacyPolicy\npush '{\"player\":'\nwait 0.1\n"
        self.assert_fails(provoke, "unexpected error")
        self.assert_fails('announce ""\nannounce "never logged"\n' + provoke, "never came: never logged")

    def test_a_defect_in_a_picture_fails(self):
        self.assert_fails('fault refuse "" "Wait {0} days"\nwait object alert\npicture card', "unfilled placeholder")

    def test_prints_what_is_on_the_screen(self):
        output = self.play("wait panel PrivacyPolicy\nwait 0.5\ntouchable\ndescribe").stdout
        self.assertRegex(output, r"(?m)^accept\[0\] in PrivacyPolicy$")
        self.assertRegex(output, r"(?m)^panels from the top: .*PrivacyPolicy")

    def test_console_commands_run_only_in_a_development_build(self):
        self.assert_fails("server stop\ncommand game.reconnect", "need a development build")
        script = 'build developer\nwait panel PrivacyPolicy\ncommand game.ws.delay 500\nexpect answer "delay: 500"'
        self.assertEqual(self.walk(script), (0, ""))

    def test_a_program_that_does_not_start_fails(self):
        self.assert_fails("server stop\nprogram game --platform Toaster\nwait 1", "exited with status 1", "Toaster")
