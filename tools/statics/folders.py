"""Writes generated folders."""
import shutil


def write_folder(folder, files):
    """Makes the folder hold exactly `files`, given as {name: bytes}. Unchanged files are not touched."""
    folder.mkdir(parents=True, exist_ok=True)
    for path in folder.iterdir():
        if path.is_dir():
            shutil.rmtree(path)
        elif path.name not in files:
            path.unlink()
    for name, data in files.items():
        path = folder / name
        if not path.exists() or path.read_bytes() != data:
            path.write_bytes(data)
