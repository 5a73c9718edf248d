"""Tests how the build renders small SVGs and halves pictures."""
import filecmp
import json
import os
import pathlib
import random
import resource
import signal
import struct
import subprocess
import tempfile
import unittest
import zlib

ROOT = pathlib.Path(__file__).resolve().parents[2]
BUILD = pathlib.Path(os.environ["BUILD"])
SQUARE = '<rect width="20" height="10" fill="#FF0000"/>'


def svg(inside=SQUARE, attributes=""):
    return f'<svg xmlns="http://www.w3.org/2000/svg" width="20" height="10" {attributes}>{inside}</svg>'


def noise(width, height):
    """A PNG that hardly shrinks."""
    def chunk(name, data):
        return struct.pack(">I", len(data)) + name + data + struct.pack(">I", zlib.crc32(name + data))
    rows = b"".join(b"\0" + random.Random(y).randbytes(4 * width) for y in range(height))
    header = struct.pack(">IIBBBBB", width, height, 8, 6, 0, 0, 0)
    return b"\x89PNG\r\n\x1a\n" + chunk(b"IHDR", header) + chunk(b"IDAT", zlib.compress(rows)) + chunk(b"IEND", b"")


def limit_file_size(size):
    """Makes writes fail as on a full disk."""
    signal.signal(signal.SIGXFSZ, signal.SIG_IGN)
    resource.setrlimit(resource.RLIMIT_FSIZE, (size, size))


class Pictures(unittest.TestCase):
    def draw(self, **files):
        """Renders {folder__name: SVG source}. Returns the completed process and the output folder."""
        folder = tempfile.TemporaryDirectory()
        self.addCleanup(folder.cleanup)
        source, out = pathlib.Path(folder.name, "pictures"), pathlib.Path(folder.name, "out")
        for name, text in files.items():
            path = source / (name.replace("__", "/") + ".svg")
            path.parent.mkdir(parents=True, exist_ok=True)
            path.write_text(text)
        command = [ROOT / "tools/build-assets", "--content", folder.name, "--tools", BUILD / "bin", "--atlases", out,
                   "--files", out / "files"]
        environment = os.environ | {"XDG_CACHE_HOME": folder.name}
        return subprocess.run(command, capture_output=True, text=True, env=environment), out

    def test_a_folder_becomes_an_atlas(self):
        done, out = self.draw(ui__box=svg(attributes='data-border="6 3 6 4" data-pivot="0.5 1"'),
                              ui__pill=svg(attributes='data-colors="red #FF0000; blue #0000FF"'))
        self.assertEqual((0, ""), (done.returncode, done.stderr))
        atlas = json.loads((out / "ui.json").read_text())
        self.assertEqual({"box", "pill_red", "pill_blue"}, set(atlas["sprites"]))
        box = atlas["sprites"]["box"]
        self.assertEqual((20, 10, [6, 3, 6, 4], [0.5, 1]), (box["w"], box["h"], box["border"], box["pivot"]))
        self.assertTrue((out / atlas["pages"][box["page"]]).is_file())

    def test_fetched_pictures_become_separate_files(self):
        image = '<image href="icons/coin.svg" width="20" height="10"/>'
        done, out = self.draw(icons__coin=svg(), **{"files__season_@_key": svg(image, 'data-colors="spring; frost"')})
        self.assertEqual((0, ""), (done.returncode, done.stderr))
        for name in ("season_spring_key", "season_frost_key"):
            png = (out / f"files/{name}.png").read_bytes()
            self.assertEqual((20, 10), struct.unpack(">II", png[16:24]))

    def test_errors_name_the_file(self):
        for text, reason in {
            svg("<rect"): "line 1",
            svg(""): "renders as empty",
            svg('<rect width="9" height="9" fill="url(#sky)"/>'): "no element has the id sky",
            svg('<image href="icons/none.svg" width="9" height="9"/>'): "there is no picture icons/none.svg",
            svg(attributes='data-border="1 2 x 4"'): "data-border needs 4 numbers",
            svg(attributes='data-border="12 0 12 0"'): "data-border is larger than the picture",
            svg(attributes='data-colors="red #FF0000; blue"'): "a different number of colours",
        }.items():
            with self.subTest(reason):
                done, _ = self.draw(ui__box=text)
                self.assertEqual(1, done.returncode)
                self.assertRegex(done.stderr, f"ui/box.svg: .*{reason}")

    def test_a_name_is_unique_across_folders(self):
        done, _ = self.draw(icons__coin=svg(), files__coin=svg())
        self.assertRegex(done.stderr, "files/coin.svg: coin is already defined by .*icons")

    def test_every_folder_fits_on_its_contact_sheet(self):
        with tempfile.TemporaryDirectory() as out:
            subprocess.run([BUILD / "bin/pictures", "--sheet", ROOT / "content/pictures", out], check=True)

    def test_a_full_disk_leaves_no_part_of_a_half_size_picture(self):
        folder = tempfile.TemporaryDirectory()
        self.addCleanup(folder.cleanup)
        source, half = pathlib.Path(folder.name, "pictures"), pathlib.Path(folder.name, "half")
        source.mkdir()
        (source / "noise.png").write_bytes(noise(200, 200))
        halve = [BUILD / "bin/halves", source, half]
        full = subprocess.run(halve, capture_output=True, preexec_fn=lambda: limit_file_size(10_000))
        self.assertEqual(1, full.returncode)
        subprocess.run(halve, check=True)
        subprocess.run([*halve[:2], f"{half}-anew"], check=True)
        self.assertTrue(filecmp.cmp(f"{half}-anew/noise.png", half / "noise.png", shallow=False))


if __name__ == "__main__":
    unittest.main()
