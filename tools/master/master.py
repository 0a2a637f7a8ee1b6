#!/usr/bin/env python3
"""Writes out the master data: master.py SOURCE OUTPUT

Each JSON file of SOURCE becomes one of OUTPUT with the same tables, all rows and fields written out. The notation
stands in content/master/README.md.
"""
import itertools
import json
import re
import sys
from pathlib import Path

RANGE = re.compile(r'(\d+)\.\.(\d+)')


class Row(dict):
    def __getattr__(self, name):
        return self[name]


class World:
    def __init__(self, folder):
        self.files = {path.name: read(path) for path in sorted(folder.glob('*.json'))}
        self.sources = {name: table for tables in self.files.values() for name, table in tables.items()}
        self.tables, self.found = {}, {}

    def rows(self, table):
        if table not in self.tables:
            source = self.sources[table]
            rule, rows = (source['each'], source['rows']) if isinstance(source, dict) else ({}, source)
            self.tables[table] = [self.complete(table, row, rule) for short in rows for row in spread(short)]
        return self.tables[table]

    def find(self, table, key):
        if table not in self.found:
            self.found[table] = {row.get('id') or next(iter(row.values())): row for row in reversed(self.rows(table))}
        if key not in self.found[table]:
            raise KeyError(f'{table} has no row {key}')
        return self.found[table][key]

    def complete(self, table, row, rule):
        for name, value in rule.items():
            if name not in row:
                try:
                    row[name] = self.fill(value, row)
                except Exception as error:
                    sys.exit(f'{table}, {name} of {json.dumps(row, ensure_ascii=False)[:200]}: {error!r}')
        return row

    def fill(self, value, row):
        if isinstance(value, dict):
            return Row((name, self.fill(inner, row)) for name, inner in value.items())
        if isinstance(value, list):
            return [self.fill(inner, row) for inner in value]
        if not isinstance(value, str):
            return value
        if value.startswith('='):
            # As globals: that is all that the inside of a comprehension sees.
            return eval(value[1:], {'find': self.find, 'fill': lambda found: self.fill(found, row), **row})
        return value.format_map(row)


def read(path):
    lines = path.read_text().split('\n')
    text = '\n'.join('' if line.lstrip().startswith('//') else line for line in lines)
    try:
        return json.loads(text)
    except json.JSONDecodeError as error:
        sys.exit(f'{path}:{error.lineno}:{error.colno}: {error.msg}')


def spread(row):
    """The rows that a row with ranges stands for."""
    ranges = {name: RANGE.fullmatch(value) for name, value in row.items() if isinstance(value, str)}
    ranges = {name: range(int(found[1]), int(found[2]) + 1) for name, found in ranges.items() if found}
    for numbers in itertools.product(*ranges.values()):
        yield Row({**row, **dict(zip(ranges, numbers))})


def written(value):
    if isinstance(value, dict):
        return {name: written(inner) for name, inner in value.items() if not name.startswith('_')}
    return [written(inner) for inner in value] if isinstance(value, list) else value


def main(source, output):
    world = World(Path(source))
    output = Path(output)
    output.mkdir(parents=True, exist_ok=True)
    for old in output.glob('*.json'):
        if old.name not in world.files:
            old.unlink()
    for name, tables in world.files.items():
        document = {table: written(world.rows(table)) for table in tables if not table.startswith('_')}
        (output / name).write_text(json.dumps(document, ensure_ascii=False, separators=(',', ':')))


if __name__ == '__main__':
    main(*sys.argv[1:])
