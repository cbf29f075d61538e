"""Reads plans and tables, and formats the tables that the writers generate."""
import pathlib

root = pathlib.Path(__file__).resolve().parent.parent.parent
plans, tables = root / "tools/balance", root / "assets/tables"
written = {}  # path: text; tools/tables writes all files together


def lines(path, comment="#"):
    """Returns the words of each line, without comments and empty lines."""
    kept = [line.split(comment)[0].split() for line in path.read_text().splitlines()]
    return [words for words in kept if words]


def read(table):
    """Returns the rows of an existing table as dictionaries."""
    head, *rows = [line.split("\t") for line in (tables / f"{table}.tsv").read_text().splitlines() if line[:1] != "#"]
    return [dict(zip(head, row)) for row in rows]


def number(value):
    """Formats a number for a cell, with four significant digits."""
    return f"{value:.4g}" if isinstance(value, float) and abs(value) < 1000 else str(round(value))


def cell(value):
    if isinstance(value, (list, tuple)):
        return " | ".join(map(cell, value))
    return value if isinstance(value, str) else number(value)


def write(table, columns, rows):
    """Adds a table to `written`. Its first column is the name of the row."""
    note = "# Written by tools/tables: change its plan in tools/balance, not this file."
    text = [("name " + columns).replace(" ", "\t"), note, *("\t".join(map(cell, row)) for row in rows)]
    written[tables / f"{table}.tsv"] = "\n".join(text) + "\n"


def copy(table, source):
    """Copies a table for the game variant that needs a separate one."""
    head, *rows = (tables / f"{source}.tsv").read_text().splitlines()
    note = f"# Written by tools/tables from {source}."
    rows = [row for row in rows if not row.startswith("#")]
    written[tables / f"{table}.tsv"] = "\n".join([head, note, *rows]) + "\n"
