"""Shared code for the tests that run a program from the command line."""

import os
import pathlib
import socket
import subprocess
import tempfile
import time
import unittest

BIN = pathlib.Path(os.environ.get("BUILD", "build/check"), "bin").absolute()

# Only ends a program that hangs, so it is far more than the slowest machine needs.
TIMEOUT = 900


class ProgramTest(unittest.TestCase):
    """Gives each test its own home folder, and a server port that refuses connections."""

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
        command = [BIN / self.program, "--data", self.data, "--server", f"127.0.0.1:{self.port}", *options]
        home = {"HOME": str(self.folder), "XDG_CONFIG_HOME": str(self.folder / "config")}
        errors = tempfile.TemporaryFile("w+")  # an unread pipe would block the program once it is full
        self.addCleanup(errors.close)
        game = subprocess.Popen(command, stdout=subprocess.DEVNULL, stderr=errors, env=os.environ | home | environment)
        game.errors = errors
        self.addCleanup(game.wait)
        self.addCleanup(game.kill)
        return game

    def end_of(self, game):
        """Returns the exit status and the standard error output."""
        status = game.wait(TIMEOUT)
        game.errors.seek(0)
        return status, game.errors.read()

    def play(self, *options, **environment):
        return self.end_of(self.start(*options, **environment))

    def wait_until(self, game, condition):
        deadline = time.monotonic() + TIMEOUT
        while not condition():
            if game.poll() is not None:
                self.fail(f"the program has exited: {self.end_of(game)}")
            self.assertLess(time.monotonic(), deadline)
            time.sleep(0.05)
