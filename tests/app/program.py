"""What the tests of the program share."""

import os
import pathlib
import socket
import subprocess
import tempfile
import time
import unittest

BIN = pathlib.Path(os.environ.get("BUILD", "build/check"), "bin")

# Only ends what hangs. No test waits for it, so it is far beyond what the slowest machine needs.
PATIENCE = 900


class ProgramTest(unittest.TestCase):
    """Each test has a home of its own, and as its server a port where nobody can listen."""

    program = "game"

    def setUp(self):
        folder = tempfile.TemporaryDirectory()
        self.addCleanup(folder.cleanup)
        self.folder = pathlib.Path(folder.name)
        self.data = self.folder / "player"

        reservation = socket.socket()
        self.addCleanup(reservation.close)
        reservation.bind(("127.0.0.1", 0))
        self.port = reservation.getsockname()[1]

    def start(self, *options, **environment):
        command = [BIN / self.program, "--data", self.data, "--pictures", self.folder]
        command += ["--server", f"127.0.0.1:{self.port}", *options]
        home = {"HOME": str(self.folder), "XDG_CONFIG_HOME": str(self.folder / "config")}
        errors = tempfile.TemporaryFile("w+")  # a pipe that nobody reads would stop the game once it is full
        self.addCleanup(errors.close)
        game = subprocess.Popen(command, stdout=subprocess.DEVNULL, stderr=errors, env=os.environ | home | environment)
        game.errors = errors
        self.addCleanup(game.wait)
        self.addCleanup(game.kill)
        return game

    def end_of(self, game):
        """Its status, and what it had to complain of."""
        status = game.wait(PATIENCE)
        game.errors.seek(0)
        return status, game.errors.read()

    def play(self, *options, **environment):
        return self.end_of(self.start(*options, **environment))

    def script(self, text):
        file = self.folder / "script"
        file.write_text(text)
        return file

    def wait_until(self, game, has_happened):
        deadline = time.monotonic() + PATIENCE
        while not has_happened():
            if game.poll() is not None:
                self.fail(f"the game has ended: {self.end_of(game)}")
            self.assertLess(time.monotonic(), deadline)
            time.sleep(0.05)
