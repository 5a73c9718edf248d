"""The page that the game opens with, played against the real server."""

import os
import pathlib
import re
import socket
import subprocess
import tempfile
import threading
import time
import unittest

BIN = pathlib.Path(os.environ.get("BUILD", "build/check"), "bin")
CONTENT = BIN.parent / "content"


class Wire:
    """Stands between game and server, and can slip in messages of its own."""

    def __init__(self, port):
        self.server = ("127.0.0.1", int(port))
        self.games = []
        self.sending = threading.Lock()
        self.listener = socket.create_server(("127.0.0.1", 0))
        self.port = self.listener.getsockname()[1]
        threading.Thread(target=self.accept, daemon=True).start()

    def accept(self):
        while True:
            try:
                game, _ = self.listener.accept()
            except OSError:  # closed
                return
            server = socket.create_connection(self.server)
            self.games.append(game)
            for ends in ((game, server), (server, game)):
                threading.Thread(target=self.carry, args=ends, daemon=True).start()

    def carry(self, source, target):
        with source, target:
            try:
                while data := source.recv(1 << 20):
                    with self.sending:
                        target.sendall(data)
            except OSError:  # the other end has closed both
                pass

    def push(self, message):
        with self.sending:
            self.games[-1].sendall(bytes([0x81, len(message)]) + message.encode())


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

    def play(self, script, port=None):
        command = [BIN / "game", "--headless", "--server", f"127.0.0.1:{port or self.port}", "--script", script]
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
            expect text lost/lostText "The connection is gone. We keep trying."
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

    def test_maintenance_is_told_and_ends_by_itself(self):
        wire = Wire(self.port)
        self.addCleanup(wire.listener.close)
        script = self.folder / "script"
        script.write_text("""
            wait object dice/roll 60
            picture playing.png
            wait object maintenance/card 30
            picture maintenance.png
            wait object nothing 30
            tap dice/roll
            wait object dice/result 20
            quit
        """)
        game = self.play(script, wire.port)
        self.wait_for_picture("playing.png")
        wire.push('{"maintenance_on":5}')
        self.assertEqual(game.wait(120), 0, game.stderr.read())
