"""The page that the game opens with, played against the real server."""

import contextlib
import socket
import subprocess
import threading
import time

from program import BIN, PATIENCE, ProgramTest


def line_that_has_just_begun():
    """Its seconds. Lines follow each other since 1970, and in the last minutes of each nobody may roll."""
    now = int(time.time())
    return min(range(8000, 9000), key=lambda seconds: abs(now % seconds - 600))


def read_head(stream):
    head = b""
    while not head.endswith(b"\r\n\r\n") and (line := stream.readline()):
        head += line
    return head


def read_frame(stream):
    head = stream.read(2)
    if len(head) < 2:
        return b""
    length = stream.read({126: 2, 127: 8}.get(head[1], 0))
    return head + length + stream.read(int.from_bytes(length, "big") if length else head[1])


class Wire:
    """Stands between game and server, and can slip in messages of its own between two of the server's."""

    def __init__(self, port):
        self.server = ("127.0.0.1", port)
        self.game = None  # its WebSocket; other connections only fetch something
        self.sending = threading.Lock()
        self.listener = socket.create_server(("127.0.0.1", 0))
        self.port = self.listener.getsockname()[1]
        threading.Thread(target=self.accept, daemon=True).start()

    def accept(self):
        with contextlib.suppress(OSError):  # closed
            while True:
                ends = (self.listener.accept()[0], socket.create_connection(self.server))
                for carry in (self.carry_up, self.carry_down):
                    threading.Thread(target=carry, args=ends, daemon=True).start()

    def carry_up(self, game, server):
        with contextlib.suppress(OSError):  # the server has gone first
            while data := game.recv(1 << 16):
                server.sendall(data)
            server.shutdown(socket.SHUT_WR)

    def carry_down(self, game, server):
        with contextlib.suppress(OSError), game, server, server.makefile("rb") as stream:
            data = read_head(stream)
            is_web_socket = data.startswith(b"HTTP/1.1 101")
            if is_web_socket:
                self.game = game
            while data:
                with self.sending:
                    game.sendall(data)
                data = read_frame(stream) if is_web_socket else stream.read1()
            game.shutdown(socket.SHUT_RDWR)

    def push(self, message):
        with self.sending:
            self.game.sendall(bytes([0x81, len(message)]) + message.encode())


class LivePageTest(ProgramTest):
    def setUp(self):
        super().setUp()
        self.line = line_that_has_just_begun()
        self.start_server()

    def start_server(self):
        command = [BIN / "server", "--port", str(self.port), "--quiet", "--content", BIN.parent / "content"]
        command += ["--world", self.folder / "world.json", "--line", str(self.line)]
        self.server = subprocess.Popen(command, stdout=subprocess.PIPE, text=True)
        self.addCleanup(self.stop_server, self.server)
        self.assertIn(str(self.port), self.server.stdout.readline())  # it listens

    def stop_server(self, server):
        server.terminate()
        server.wait(PATIENCE)
        server.stdout.close()

    def wait_for_picture(self, game, name):
        self.wait_until(game, (self.folder / name).exists)

    def test_a_new_player_rolls_and_says_hello(self):
        self.assertEqual(self.play("--headless", "--script", "tests/scripts/live.txt"), (0, ""))
        self.stop_server(self.server)  # which writes down the world
        self.assertIn("Where do you need me?", (self.folder / "world.json").read_text())

    def test_a_lost_server_is_told_and_found_again(self):
        script = self.script(f"""
            wait object dice/roll {PATIENCE}
            picture playing.png
            wait object lost/card {PATIENCE}
            expect text lost/lostText "The connection is gone. We keep trying."
            picture lost.png
            wait object nothing {PATIENCE}
            tap dice/roll
            wait object dice/result {PATIENCE}
            quit
        """)
        game = self.start("--headless", "--script", script)
        self.wait_for_picture(game, "playing.png")
        self.stop_server(self.server)
        self.wait_for_picture(game, "lost.png")
        self.start_server()
        status, errors = self.end_of(game)
        self.assertEqual(status, 0, errors)

    def test_maintenance_is_told_and_ends_by_itself(self):
        wire = Wire(self.port)
        self.addCleanup(wire.listener.close)
        script = self.script(f"""
            wait object dice/roll {PATIENCE}
            picture playing.png
            wait object maintenance/card {PATIENCE}
            picture maintenance.png
            wait object nothing {PATIENCE}
            tap dice/roll
            wait object dice/result {PATIENCE}
            quit
        """)
        game = self.start("--headless", "--script", script, port=wire.port)
        self.wait_for_picture(game, "playing.png")
        wire.push('{"maintenance_on":5}')
        status, errors = self.end_of(game)
        self.assertEqual(status, 0, errors)
