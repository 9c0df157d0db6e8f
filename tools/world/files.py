"""Reads the tuning data, and writes JSON files below data/resources/ so that a small change affects few lines."""
import json
import pathlib
import textwrap
from functools import cache

ROOT = pathlib.Path(__file__).resolve().parents[2]
RESOURCES = ROOT / "data/resources"
LINE_LENGTH = 120

# The paths of all files that this run has written.
written = set()


@cache
def read_tuning():
    """Returns the rows of each table of the tuning data, by the table's name."""
    tuning = json.loads((RESOURCES / "tables/data_game_tuning.json").read_text())
    return {table["key"]: table["value"] for table in tuning["mapEntryList"]}


def lay_out(value, indent=0):
    """Formats a value on one line if it fits, and otherwise with one entry on each line."""
    line = json.dumps(value, ensure_ascii=False)
    if len(line) + indent <= LINE_LENGTH or not isinstance(value, (dict, list)):
        return line
    blank = " " * (indent + 1)
    if isinstance(value, dict):
        entries = [f"{json.dumps(key)}: {lay_out(entry, indent + 1)}" for key, entry in value.items()]
        return "{\n" + blank + (",\n" + blank).join(entries) + "}"
    entries = [lay_out(entry, indent + 1) for entry in value]
    if not isinstance(value[0], dict):
        # Put as many numbers and points on each line as fit.
        entries = textwrap.wrap(", ".join(entry.replace(" ", "\u00a0") for entry in entries), LINE_LENGTH - indent,
                                break_long_words=False, break_on_hyphens=False)
        return "[\n" + blank + ("\n" + blank).join(entries).replace("\u00a0", " ") + "]"
    return "[\n" + blank + (",\n" + blank).join(entries) + "]"


def write(name, content):
    """Writes a resource of the world, and returns the reference to it."""
    path = RESOURCES / "world" / (name + ".json")
    path.parent.mkdir(parents=True, exist_ok=True)
    path.write_text(lay_out(content) + "\n", encoding="utf-8")
    written.add(path)
    return "world/" + name


def delete_old(*folders):
    """Deletes the world's resources in these folders that this run has not written, because nothing uses them any more.

    Call this at the end, so that an error in a generator deletes nothing.
    """
    for folder in folders:
        for path in (RESOURCES / "world" / folder).rglob("*.json"):
            if path not in written:
                path.unlink()
