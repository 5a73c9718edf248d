"""The page that the game opens with, played against the real server."""

import os
import pathlib
import re
import subprocess
import tempfile
import time
import unittest

BIN = pathlib.Path(os.environ.get("BUILD", "build/check"), "bin")
CONTENT = BIN.parent / "content"


class LivePageTest(unittest.TestCase):
    def setUp(self):
        folder = tempfile.TemporaryDirectory()
        self.addCleanup(folder.cleanup)
        self.folder = pathlib.Path(folder.name)
        self.port = "0"
        self.start_server()

    def start_server(self):
        command = [BIN / "server", "--port", self.port, "--quiet", "--content", CONTENT]
        command += ["--world", self.folder / "world.json"]
        self.server = subprocess.Popen(command, stdout=subprocess.PIPE, text=True)
        self.addCleanup(self.stop_server, self.server)
        self.port = re.search(r"\d+$", self.server.stdout.readline().strip())[0]

    def stop_server(self, server):
        server.terminate()
        server.wait(60)
        server.stdout.close()

    def play(self, script):
        command = [BIN / "game", "--headless", "--server", f"127.0.0.1:{self.port}", "--script", script]
        command += ["--data", self.folder / "player", "--pictures", self.folder]
        home = {"HOME": str(self.folder), "XDG_CONFIG_HOME": str(self.folder / "config")}
        game = subprocess.Popen(command, stderr=subprocess.PIPE, text=True, env={**os.environ, **home})
        self.addCleanup(game.stderr.close)
        self.addCleanup(game.kill)
        return game

    def wait_for_picture(self, name):
        deadline = time.monotonic() + 120
        while not (self.folder / name).exists():
            self.assertLess(time.monotonic(), deadline, f"no {name}")
            time.sleep(0.05)

    def test_a_new_player_rolls_and_says_hello(self):
        game = self.play("tests/scripts/live.txt")
        self.assertEqual((game.wait(120), game.stderr.read()), (0, ""))
        self.stop_server(self.server)  # which writes down the world
        self.assertIn("Where do you need me?", (self.folder / "world.json").read_text())

    def test_a_lost_server_is_told_and_found_again(self):
        script = self.folder / "script"
        script.write_text("""
            wait object dice/roll 60
            picture playing.png
            wait object lost/card 60
            picture lost.png
            tap dice/roll
            wait object dice/result 20
            quit
        """)
        game = self.play(script)
        self.wait_for_picture("playing.png")
        self.stop_server(self.server)
        self.wait_for_picture("lost.png")
        self.start_server()
        self.assertEqual(game.wait(120), 0, game.stderr.read())
