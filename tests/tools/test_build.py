"""Tests the generated build files."""
import json
import os
import pathlib
import re
import subprocess
import unittest

ROOT = pathlib.Path(__file__).resolve().parents[2]


class Build(unittest.TestCase):
    def test_editors_find_the_flags_of_every_source_file(self):
        text = pathlib.Path(os.environ["BUILD"], "compile_commands.json").read_text()
        commands = {command["file"]: command["command"] for command in json.loads(text)}
        own = {str(path) for path in ROOT.glob("*/**/*.cpp") if path.relative_to(ROOT).parts[0] != "build"}
        self.assertEqual(own, set(commands))
        self.assertEqual([path for path, command in commands.items() if "include-pch" in command], [])

    def test_no_program_is_compiled_where_content_is_written(self):
        # The content steps delete what they have not written there, so every build would compile it again.
        targets = subprocess.run(["ninja", "-C", os.environ["BUILD"], "-t", "targets", "all"], capture_output=True,
                                 text=True, check=True).stdout
        objects = re.findall(r"(?m)^(\S+/pictures\.dir/\S+\.o): ", targets)
        self.assertTrue(objects)
        self.assertEqual([path for path in objects if path.startswith("content/")], [])
