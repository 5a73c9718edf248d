"""Tests how the program `sounds` reads recipes."""
import os
import pathlib
import subprocess
import tempfile
import unittest
import wave

BUILD = pathlib.Path(os.environ["BUILD"])


class Sounds(unittest.TestCase):
    def test_a_loop_is_measured_in_beats_wherever_the_tempo_stands(self):
        with tempfile.TemporaryDirectory() as name:
            folder = pathlib.Path(name)
            (folder / "sounds.txt").write_text("before tempo 120 loop 4\n  bell C5\nafter loop 4 tempo 120\n  bell C5\n"
                                               "seconds loop 4\n  bell C5\n")
            (folder / "events.json").write_text('{"name": "test", "events": {}}')
            subprocess.run([BUILD / "bin/sounds", folder / "sounds.txt", folder / "events.json", folder / "test.bank",
                            folder], check=True)
            for sound, length in {"before": 2, "after": 2, "seconds": 4}.items():
                with wave.open(str(folder / f"{sound}.wav")) as file:
                    self.assertAlmostEqual(length, file.getnframes() / file.getframerate(), places=2, msg=sound)


if __name__ == "__main__":
    unittest.main()
