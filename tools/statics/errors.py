class Wrong(Exception):
    """Something that a person has to mend in a source; the text begins with file and line."""
