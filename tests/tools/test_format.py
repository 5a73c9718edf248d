"""Tests tools/format and the template formatter behind it."""
import pathlib
import subprocess
import sys
import tempfile
import unittest
from unittest import mock

ROOT = pathlib.Path(__file__).resolve().parents[2]
sys.path.insert(0, str(ROOT / "tools"))
import template_format
from template_format import TemplateError, format_template


class TemplateLayout(unittest.TestCase):
    def assert_formats(self, source, expected):
        self.assertEqual(format_template(source), expected)
        self.assertEqual(format_template(expected), expected, "not idempotent")

    def test_layout(self):
        cases = {
            "one element a line": ('<a x = "1"><b><c  y="2" /></b><d></d></a>',
                                   '<a x="1">\n  <b>\n    <c y="2"/>\n  </b>\n  <d/>\n</a>\n'),
            "single blank lines between siblings": ("\n\n<a>\n\n<b/>\n\n\n\n<c/>\n\n</a>\n\n",
                                                    "<a>\n  <b/>\n\n  <c/>\n</a>\n"),
            "comments": ("<!--Top <b/>--><a><b/><!-- One.\n\n Two. --></a>",
                         "<!-- Top <b/> -->\n<a>\n  <b/>\n  <!-- One.\n\n       Two. -->\n</a>\n"),
            "values as written": ("""<a j='["x"]' t=" a  &lt;b/>&#10;" text="#1  #2"></a>""",
                                  """<a j='["x"]' t=" a  &lt;b/>&#10;" text="#1  #2"/>\n"""),
            "short reference lists are joined": ('<a r="#b\n   #c"/>', '<a r="#b #c"/>\n'),
            "Windows line ends": ('<?xml version="1.0"?>\r\n<a>\r\n</a>\r\n', '<?xml version="1.0"?>\n<a/>\n'),
        }
        for name, (source, expected) in cases.items():
            with self.subTest(name):
                self.assert_formats(source, expected)

    def test_wraps_attributes_beyond_the_limit(self):
        fitting = f'<a x="{"é" * 105}" y="1"/>'
        self.assertEqual(len(fitting), 120)
        self.assert_formats(fitting, fitting + "\n")
        self.assert_formats(f'<a x="{"é" * 106}" y="1"/>', f'<a x="{"é" * 106}"\n    y="1"/>\n')

    def test_wraps_long_reference_lists_and_comments(self):
        references = " ".join(f"#item{index}" for index in range(60))
        formatted = format_template(f'<a><!-- {"word " * 60}--><b list="{references}" x="1"/></a>')
        self.assertEqual(template_format.overlong_lines(formatted), [])
        self.assertIn(references, " ".join(formatted.split()))
        self.assertEqual(formatted.count("word"), 60)
        self.assertEqual(format_template(formatted), formatted)
        self.assert_formats(f'<!-- {"word " * 22}long.\n  Next line. -->\n<a/>',
                            f'<!-- {"word " * 21}word\n     long. Next line. -->\n<a/>\n')

    def test_rejects_what_is_not_a_template(self):
        for source in ["", "<a><b></a>", "<a>text</a>", '<a x="1" x="2"/>', "<a><![CDATA[x]]></a>"]:
            with self.subTest(source), self.assertRaises(TemplateError):
                format_template(source)

    def test_rejects_a_result_with_another_meaning(self):
        with mock.patch.object(template_format, "_write_nodes", return_value=['<a x="1 2"/>']):
            self.assertRaises(TemplateError, format_template, '<a x="1  2"/>')


class CommandLine(unittest.TestCase):
    def setUp(self):
        self.folder = pathlib.Path(self.enterContext(tempfile.TemporaryDirectory()))
        (self.folder / "templates").mkdir()

    def write(self, name, text):
        (self.folder / name).write_text(text)
        return self.folder / name

    def run_format(self, *arguments):
        return subprocess.run([ROOT / "tools/format", *arguments], cwd=self.folder, capture_output=True, text=True)

    def test_check_reports_what_format_then_fixes(self):
        for name, source, expected in [("A.cpp", "int a;\nint  * b;\n", "int a;\nint* b;\n"),
                                       ("templates/A.xml", "<a>\n<b/></a>", "<a>\n  <b/>\n</a>\n")]:
            with self.subTest(name):
                path = self.write(name, source)
                result = self.run_format("--check", name)
                self.assertEqual(result.returncode, 1)
                self.assertIn(f"{name}:2: not formatted", result.stderr)
                self.assertEqual(path.read_text(), source)
                self.assertEqual(self.run_format(name).returncode, 0)
                self.assertEqual(path.read_text(), expected)
                self.assertEqual(self.run_format("--check", name).returncode, 0)

    def test_fails_on_a_value_that_cannot_be_wrapped(self):
        self.write("templates/A.xml", f'<a\n    text="{"word " * 30}"/>\n')
        result = self.run_format("--check", "templates/A.xml")
        self.assertEqual(result.returncode, 1)
        self.assertIn("A.xml:2: longer than 120 columns", result.stderr)

    def test_leaves_a_broken_template_alone(self):
        path = self.write("templates/A.xml", "<a><b></a>")
        self.assertEqual(self.run_format(path).returncode, 1)
        self.assertEqual(path.read_text(), "<a><b></a>")

    def test_a_folder_includes_untracked_files_but_not_ignored_ones(self):
        subprocess.run(["git", "init", "--quiet"], cwd=self.folder, check=True)
        self.write(".gitignore", "Ignored.h\n")
        new, ignored = self.write("New.h", "int  a;\n"), self.write("Ignored.h", "int  a;\n")
        self.assertEqual(self.run_format(".").returncode, 0)
        self.assertEqual((new.read_text(), ignored.read_text()), ("int a;\n", "int  a;\n"))


if __name__ == "__main__":
    unittest.main()
