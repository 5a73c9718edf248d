"""Tests the generated build files."""
import os
import re
import subprocess
import unittest


class Build(unittest.TestCase):
    def test_no_program_is_compiled_where_content_is_written(self):
        # The content steps delete what they have not written there, so every build would compile it again.
        targets = subprocess.run(["ninja", "-C", os.environ["BUILD"], "-t", "targets", "all"], capture_output=True,
                                 text=True, check=True).stdout
        objects = re.findall(r"(?m)^(\S+/pictures\.dir/\S+\.o): ", targets)
        self.assertTrue(objects)
        self.assertEqual([path for path in objects if path.startswith("content/")], [])
