#!/usr/bin/env python3
"""Draws wide pictures with the living idols: posters.py LOOK SHEETS OUTPUT [PATTERN]

SHEETS/posters/*.xml hold the recipes. They are written like those of photos (tools/photos/photos.py), on the same ground,
1280 wide; {idol} stands for each idol.

  <poster name="login_start" size="1160 652" top="60">    how large it gets, and where on the ground it begins
  <poster name="login_birthday_{idol}" ...>               one for each idol
  <line at="60 170" size="96" turn="-5">...</line>        words with a thick edge: color, edge, deep (how thick)

What nobody draws on stays clear. OUTPUT gets a WebP file for each. One is drawn anew when something that it shows has
changed.
"""
import fnmatch
import sys
import xml.etree.ElementTree as xml
from concurrent.futures import ProcessPoolExecutor
from pathlib import Path

sys.path.insert(0, str(Path(__file__).resolve().parent.parent / 'photos'))
import photos
from photos import EDGE, art, figure, rsvg, webp
from kit import Kit

GROUND = photos.SIZE[0]


def lettering(line, colors):
    """Words in the game's own type."""
    x, y = line.get('at').split()
    size = float(line.get('size'))
    text = f'<text x="{x}" y="{y}" transform="rotate({line.get("turn", 0)} {x} {y})">{line.text}</text>'
    fill, edge = (art.expand(line.get(key, usual), colors) for key, usual in (('color', '{white}'), ('edge', '{blue_deep}')))
    return f'''<g font-family="Noto Sans CJK JP" font-weight="900" font-size="{size}" stroke-linejoin="round" text-anchor="{line.get("anchor", "start")}">
        <g fill="{edge}" stroke="{edge}" stroke-width="{float(line.get("deep", .24)) * size:.1f}">{text}</g><g fill="{fill}">{text}</g></g>'''


def picture(recipe, parts):
    width, height = (int(length) for length in recipe.get('size').split())
    one = GROUND / width
    wide, high = width + 2 * EDGE, height + 4 * EDGE  # below most of all: there people leave it
    frame = f'{-EDGE * one} {float(recipe.get("top", 0)) - EDGE * one} {wide * one} {high * one}'
    svg = f'<svg xmlns="http://www.w3.org/2000/svg" width="{wide}" height="{high}" viewBox="{frame}">{"".join(parts)}</svg>'
    return [row[EDGE * 4:-EDGE * 4] for row in rsvg.draw(svg, wide, high)[EDGE:EDGE + height]]


def make(look, sheets, text, output, shared):
    recipe, note = xml.fromstring(text), output / f'{xml.fromstring(text).get("name")}.drawn'
    asked = photos.digest(text, shared)
    if note.exists() and note.read_text() == asked:
        return
    kit = Kit(look, sheets)
    lines = recipe.findall('line')
    for line in lines:
        recipe.remove(line)
    parts = [part for _, part, _ in photos.layers(kit, recipe)] + [lettering(line, kit.sheets.values) for line in lines]
    webp.write(output / f'{recipe.get("name")}.webp', art.bleed(picture(recipe, parts)))
    note.write_text(asked)


def recipes(sheets, idols):
    for file in sorted((sheets / 'posters').glob('*.xml')):
        for poster in xml.parse(file).getroot():
            text = xml.tostring(poster, 'unicode')
            for idol in idols if '{idol}' in text else ['']:
                yield text.replace('{idol}', idol)


def main(look, sheets, output, pattern='*'):
    sheets, output = Path(sheets), Path(output)
    lock = art.alone(output)
    known = [Path(look), sheets / 'idols.xml', sheets / 'portrait/face.xml', *sheets.glob('living/*.xml'), Path(__file__),
             *(sheets / f'photos/{name}.xml' for name in ('clothes', 'faces', 'hours', 'places', 'poses', 'things')), *(file for tool in photos.TOOLS for file in tool.glob('*.py'))]
    shared = photos.digest(*(file.read_text() for file in sorted(known)))
    asked = {xml.fromstring(text).get('name'): text for text in recipes(sheets, Kit(look, sheets).sheets.figures)}
    with ProcessPoolExecutor(4) as workers:
        for done in [workers.submit(make, look, sheets, text, output, shared) for name, text in asked.items() if fnmatch.fnmatch(name, pattern)]:
            done.result()
    for old in output.glob('*.*'):
        if old.stem not in asked and old.name != '.lock':
            old.unlink()
    lock.close()


if __name__ == '__main__':
    try:
        main(*sys.argv[1:])
    except (ValueError, KeyError, OSError, xml.ParseError) as error:
        sys.exit(f'posters.py: {error}')
