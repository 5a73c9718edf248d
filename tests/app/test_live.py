"""The page that the game opens with, played against the real server."""

import base64
import hashlib
import json
import os
import pathlib
import re
import socket
import subprocess
import tempfile
import textwrap
import threading
import time
import unittest

from program import BIN, PATIENCE

CONTENT = BIN.parent / "content"


def read_frame(stream):
    """One WebSocket frame, as it came and its payload. Raises EOFError when the connection ends."""
    raw = bytearray()

    def take(count):
        raw.extend(data := stream.read(count))
        if len(data) < count:
            raise EOFError
        return data

    second = take(2)[1]
    size = {126: 2, 127: 8}.get(second & 127)
    length = int.from_bytes(take(size), "big") if size else second & 127
    mask = take(4) if second & 128 else None
    payload = take(length)
    return bytes(raw), bytes(byte ^ mask[at % 4] for at, byte in enumerate(payload)) if mask else payload


def read_head(stream):
    return b"".join(iter(lambda: stream.readline().strip(b"\r\n"), b""))


def frame(message):
    text = json.dumps(message, separators=(",", ":")).encode()
    return bytes([0x81, len(text)]) + text


class Wire:
    """Stands between game and server, at an address that stays when the server goes. Can slip in messages of its own,
    and answer new connections in the server's place."""

    def __init__(self):
        self.server = None  # its port
        self.answer = None  # to every request
        self.answered = []  # their tasks
        self.game = None
        self.sending = threading.Lock()
        self.listener = socket.create_server(("127.0.0.1", 0))
        self.port = self.listener.getsockname()[1]
        threading.Thread(target=self.accept, daemon=True).start()

    def accept(self):
        while True:
            try:
                self.game, _ = self.listener.accept()
            except OSError:  # closed
                return
            threading.Thread(target=self.serve, args=[self.game], daemon=True).start()

    def serve(self, game):
        with game:
            try:
                if self.answer is not None:
                    self.stand_in(game)
                elif self.server:
                    self.carry(game)
            except (OSError, EOFError):  # one end has gone
                pass

    def carry(self, game):
        with socket.create_connection(("127.0.0.1", self.server)) as server, server.makefile("rb") as stream:
            threading.Thread(target=self.carry_requests, args=[game, server], daemon=True).start()
            try:
                for line in stream:
                    game.sendall(line)
                    if line == b"\r\n":
                        break
                while True:  # in whole frames, so that a push lands between two
                    raw, _ = read_frame(stream)
                    with self.sending:
                        game.sendall(raw)
            finally:
                game.shutdown(socket.SHUT_RDWR)

    def carry_requests(self, game, server):
        try:
            while data := game.recv(1 << 16):
                server.sendall(data)
            server.shutdown(socket.SHUT_RDWR)
        except OSError:  # the other direction has closed both
            pass

    def stand_in(self, game):
        with game.makefile("rb") as stream:
            key = re.search(rb"Sec-WebSocket-Key: (\S+==)", read_head(stream))[1]
            proof = base64.b64encode(hashlib.sha1(key + b"258EAFA5-E914-47DA-95CA-C5AB0DC85B11").digest())
            game.sendall(b"HTTP/1.1 101 Switching Protocols\r\nUpgrade: websocket\r\nConnection: upgrade\r\n"
                         b"Sec-WebSocket-Accept: " + proof + b"\r\n\r\n")
            while True:
                raw, payload = read_frame(stream)
                if raw[0] != 0x82 or (answer := self.answer) is None:
                    return
                request = json.loads(payload)
                self.answered.append(request["task"])
                game.sendall(frame({"req_id": request["req_id"], **answer}))

    def push(self, message):
        with self.sending:
            self.game.sendall(frame(message))

    def cut(self):
        self.game.shutdown(socket.SHUT_RDWR)


class LivePageTest(unittest.TestCase):
    def setUp(self):
        folder = tempfile.TemporaryDirectory()
        self.addCleanup(folder.cleanup)
        self.folder = pathlib.Path(folder.name)
        self.wire = Wire()
        self.addCleanup(self.wire.listener.close)
        # Nobody can roll in the last minutes of a line: at any time of day, one that has hours to go.
        self.line = next(seconds for seconds in range(40000, 86400) if 3600 < time.time() % seconds < seconds - 7200)

    def start_server(self):
        command = [BIN / "server", "--port", "0", "--quiet", "--content", CONTENT, "--line", str(self.line)]
        command += ["--world", self.folder / "world.json"]
        self.server = subprocess.Popen(command, stdout=subprocess.PIPE, text=True)
        self.addCleanup(self.stop_server, self.server)
        self.wire.server = int(re.search(r"\d+$", self.server.stdout.readline().strip())[0])

    def stop_server(self, server):
        self.wire.server = None
        server.terminate()
        server.wait(PATIENCE)
        server.stdout.close()

    def play(self, script):
        """Starts the game with a script: a file, or its text."""
        if isinstance(script, str):
            text, script = script, self.folder / "script"
            script.write_text(textwrap.dedent(text))
        command = [BIN / "game", "--headless", "--server", f"127.0.0.1:{self.wire.port}", "--script", script]
        command += ["--data", self.folder / "player", "--pictures", self.folder]
        home = {"HOME": str(self.folder), "XDG_CONFIG_HOME": str(self.folder / "config")}
        with open(self.folder / "errors", "w") as errors:
            self.game = subprocess.Popen(command, stderr=errors, env={**os.environ, **home})
        self.addCleanup(self.game.wait)
        self.addCleanup(self.game.kill)

    def errors(self):
        return (self.folder / "errors").read_text()

    def wait_until(self, condition):
        deadline = time.monotonic() + PATIENCE
        while not condition():
            self.assertIsNone(self.game.poll(), self.errors())
            self.assertLess(time.monotonic(), deadline)
            time.sleep(0.05)

    def wait_for_picture(self, name):
        self.wait_until((self.folder / name).exists)

    def expect_good_end(self):
        self.assertEqual((self.game.wait(PATIENCE), self.errors()), (0, ""))

    def test_a_new_player_rolls_and_says_hello(self):
        self.start_server()
        self.play(pathlib.Path("tests/scripts/live.txt"))
        self.expect_good_end()
        self.stop_server(self.server)  # which writes down the world
        self.assertIn("Where do you need me?", (self.folder / "world.json").read_text())

    def test_a_server_that_is_not_there_or_goes_is_told_and_found(self):
        self.play("""
            wait object lost/card 120
            expect text lost/text "The connection is gone. We keep trying."
            picture alone.png
            wait object dice/roll 120
            picture playing.png
            wait object lost/card 120
            picture lost.png
            wait object nothing 120
            tap dice/roll
            wait object dice/result 120
            quit
        """)
        self.wait_for_picture("alone.png")
        self.start_server()
        self.wait_for_picture("playing.png")
        self.stop_server(self.server)
        self.wait_for_picture("lost.png")
        self.start_server()
        self.expect_good_end()

    def test_a_refused_start_and_maintenance_are_told_and_end_by_themselves(self):
        self.start_server()
        self.wire.answer = {"ymsg": "Not today"}
        self.play("""
            wait object lost/card 120
            expect text lost/text "Not today"
            picture refused.png
            wait object dice/roll 120
            picture playing.png
            wait object maintenance/card 120
            picture maintenance.png
            wait object nothing 120
            picture open.png
            tap dice/roll
            wait object dice/result 120
            quit
        """)
        self.wait_for_picture("refused.png")
        self.wire.answer = None
        self.wait_for_picture("playing.png")
        self.wire.answer = {"maintenance_on": 2}
        self.wire.push({"maintenance_on": 600})
        self.wait_for_picture("maintenance.png")
        self.wire.cut()
        self.wait_until(lambda: "unlogged/checkmaintenance" in self.wire.answered)
        self.assertIn("logged/player/init", self.wire.answered)
        self.assertFalse((self.folder / "open.png").exists(), "a login that is merely answered lets nobody in")
        self.wire.answer = None
        self.expect_good_end()

    def test_a_restart_takes_the_page_away_and_another_device_is_told(self):
        self.start_server()
        self.play("""
            wait object dice/roll 120
            picture playing.png
            wait object loading 120
            wait object dice/roll 120
            tap dice/roll
            wait object dice/result 120
            picture again.png
            wait object lost/card 120
            expect text lost/text "You are playing on another device now."
            tap lost/again
            wait object nothing 120
            quit
        """)
        self.wait_for_picture("playing.png")
        self.wire.push({"forceinit": 1})
        self.wait_for_picture("again.png")
        self.wire.push({"status": "device_changed"})
        self.wire.cut()
        self.expect_good_end()
