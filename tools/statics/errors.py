class Wrong(Exception):
    """An error in a source file. The message starts with the file and line."""
