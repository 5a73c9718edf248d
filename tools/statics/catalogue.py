"""The file catalogue: matches its rows with the built files and publishes those under their versioned names."""
import dataclasses
import hashlib
import json
import re

from .errors import Wrong
from .folders import write_folder

DOWNLOAD_TYPES = {"with the game": "in", "early": "pre", "": ""}
HD_QUALITY = 100
# The positions of the digest and the size in a version row. A bundle is the same on Android and iOS.
PLACES = {"png": [(1, 6)], "bundle": [(2, 7), (3, 8)], "bank": [(11, 12)]}


@dataclasses.dataclass
class File:
    row: object
    id: int
    name: str
    kind: str
    download_type: str
    data: bytes | None  # None if the built files were not given

    def digest(self):
        return hashlib.md5(self.data).hexdigest()

    def versioned_name(self):
        return f"{self.name}_{self.digest()}.{self.kind}"

    def versions(self):
        if self.data is None:
            return []
        version = ["0.0"] + [None] * 5 + [0] * 5 + [None, 0]
        for digest_at, size_at in PLACES[self.kind]:
            version[digest_at], version[size_at] = self.digest(), len(self.data)
        return [version]


def read_catalogue(book):
    """Returns the catalogue's files. A row without a built file is an error, and so is the reverse."""
    files, unlisted = [], {path.name for path in book.files.iterdir()} if book.files else set()
    for source, kind in (("pictures", "png"), ("bundles", "bundle"), ("banks", "bank")):
        for row in book.rows(source):
            with book.collecting():
                name = row.text("name")
                unlisted.discard(f"{name}.{kind}")
                if not re.fullmatch(r"[a-z0-9_]+(__\w+)?", name, re.ASCII):
                    raise row.wrong("name", f'"{name}" may contain only lower-case letters, digits and "_"')
                load = row.choice("load", ["with the game", "early"], "")
                path = book.files and book.files / f"{name}.{kind}"
                if path and not path.is_file():
                    raise row.wrong("name", f'no source builds "{path.name}"')
                files.append(File(row, row.number("id"), name, kind, DOWNLOAD_TYPES[load], path and path.read_bytes()))
    book.errors += [Wrong(f"{name} is built, but the catalogue has no row for it") for name in sorted(unlisted)]
    return files


def publish(files, out):
    """Writes all files for the asset server, and copies of those that ship with the game together with their list."""
    shipped = [file for file in files if file.download_type == "in"]
    write_folder(out / "assets", {file.versioned_name(): file.data for file in files})
    write_folder(out / "bundles_included", {file.versioned_name().lower(): file.data for file in shipped})
    listing = [{"Id": file.id, "Quality": HD_QUALITY, "FileName": file.versioned_name()} for file in shipped]
    (out / "bundles_included.json").write_text(json.dumps(listing, indent=1) + "\n")
