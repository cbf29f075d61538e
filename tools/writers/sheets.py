"""What all writers share: the files that they read and the tables that they fill."""
import pathlib

root = pathlib.Path(__file__).resolve().parent.parent.parent
plans, tables = root / "tools/balance", root / "assets/tables"
written = {}  # file: its text; tools/tables puts them all in place at once


def lines(path, comment="#"):
    """The words of each line, without comments."""
    kept = [line.split(comment)[0].split() for line in path.read_text().splitlines()]
    return [words for words in kept if words]


def read(table):
    """The rows of a table as it lies there, each by its columns."""
    head, *rows = [line.split("\t") for line in (tables / f"{table}.tsv").read_text().splitlines() if line[:1] != "#"]
    return [dict(zip(head, row)) for row in rows]


def number(value):
    """A value as a cell shows it: three figures are enough to play by."""
    return f"{value:.4g}" if isinstance(value, float) and abs(value) < 1000 else str(round(value))


def cell(value):
    if isinstance(value, (list, tuple)):
        return " | ".join(map(cell, value))
    return value if isinstance(value, str) else number(value)


def write(table, columns, rows):
    """The first column, which is always there, is the name of the row."""
    note = "# Written by tools/tables: change its plan in tools/balance, not this file."
    text = [("name " + columns).replace(" ", "\t"), note, *("\t".join(map(cell, row)) for row in rows)]
    written[tables / f"{table}.tsv"] = "\n".join(text) + "\n"


def copy(table, source):
    """The same rows under another name, for the variant that needs a table of its own."""
    head, *rows = (tables / f"{source}.tsv").read_text().splitlines()
    note = f"# Written by tools/tables from {source}."
    rows = [row for row in rows if not row.startswith("#")]
    written[tables / f"{table}.tsv"] = "\n".join([head, note, *rows]) + "\n"
