#!/usr/bin/env python3
"""Draws the pictures of the game: art.py LOOK SHEETS OUTPUT

LOOK is content/look/look.xml, SHEETS the folder content/art, OUTPUT gets PNG files and their list, sprites.xml.
A picture is drawn anew when something that it shows has changed.

Sheets
  A sheet is an XML file of SVG pieces; `button.xml` holds the sprites "button/...". In all attributes and pieces
  {name} stands for a value, looked up from near to far: an attribute of the sprite or of an element around it, the
  item of a list, a shape, a value of the look. Braces may stand inside others, {hair_{length}}.

  <shape name="...">   SVG for use elsewhere, as {name}
  <values .../>        attributes that stand for all sheets, unless something nearer has another value
  <list name="...">    items with values; each="list" repeats an element for every item, each="one two" for every
                       pair, each="list=item" takes one item. The item's name has the list's name. with="other": an item
                       has the values of the other list's item that it names, too.
  <group ...>          gives its attributes to what stands inside
  <sprite name="...">  a picture. Its SVG stands inside, for others as {SHEET_NAME}: {icon_home}
  <part ...>           SVG inside a sprite with values of its own, given like a group's. So a shape can be there twice.

  A sprite's values for the tool, lengths in UI units:
  width, height        the size of the shape. Its upper left corner is 0 0.
  margin               left, bottom, right, top: how far a shadow or glow reaches beyond the shape
  border               left, bottom, right, top: the edges of the shape that keep their size when it is stretched
  pivot                the point that it turns around, "0.5 0.5" is its centre
  scale                pixels for each unit
  tones                colours are rounded to multiples of it. 4 can't be seen, and makes a file smaller by a third.
  atlas                the picture that it shares with others. Without one it has its own, named like the sprite.
  draw                 what is drawn, "{body}" unless something else is given: the SVG that stands inside
  The shape "defs" comes first in every picture. <idol/> and <photo/> among the SVG are drawn by people.py.

sprites.xml
  <picture file="ui.png" drawn="..."> is a PNG file beside the list; `drawn` tells the tool what it shows.
  <sprite name="icon/home" rect="x y width height" scale="2" pivot="x y" border="l b r t" margin="l b r t"/> is a
  part of it. All but name, scale and pivot is in pixels, y counts from the lower edge. `rect` and `border` include
  the margin; an object is as large as the shape, so a sprite is drawn larger than its object by the margin.

Opacity is not premultiplied. Transparent pixels have the colour of their neighbours and sprites in an atlas are
surrounded by copies of their edge, so filtering shows neither dark fringes nor the next sprite.
"""
import fcntl
import hashlib
import itertools
import re
import sys
import xml.etree.ElementTree as xml
from concurrent.futures import ProcessPoolExecutor, ThreadPoolExecutor
from pathlib import Path
from xml.sax.saxutils import quoteattr

import people
import rsvg

ATLAS_WIDTH, ATLAS_HEIGHT = 2048, 4096  # phones take no larger textures
NAME = re.compile(r'\{(\w+)\}')
GAP = 2  # pixels around a sprite in an atlas, filled with its edge
DEFAULTS = {'margin': '0 0 0 0', 'border': '0 0 0 0', 'pivot': '0.5 0.5', 'scale': '1',
            'tones': '1', 'atlas': '', 'draw': '{body}'}


def inside(element):
    return (element.text or '').strip() + ''.join(xml.tostring(child, 'unicode').strip() for child in element)


def drawing_of(sprite, values, chosen):
    """The SVG inside a sprite. The ids in a part get its number, so that parts may have the same ones."""
    text = (sprite.text or '').strip()
    for number, child in enumerate(sprite):
        drawn = xml.tostring(child, 'unicode').strip()
        if child.tag == 'part':
            own = dict(values)
            for name in expand(child.get('each', ''), values).split():
                own |= chosen(name)[0]
            drawn = expand(inside(child), own | child.attrib)
            for name in set(re.findall(r' id="(\w+)"', drawn)):
                drawn = re.sub(rf'( id="|#){name}\b', rf'\g<1>{name}_{number}', drawn)
        text += drawn
    return text


def expand(text, values):
    """Replaces {names} by their values, the innermost first."""
    try:
        for _ in range(20):
            text, count = NAME.subn(lambda found: values[found[1]], text)
            if not count:
                return text
    except KeyError as error:
        raise ValueError(f'nothing is named {{{error.args[0]}}}') from None
    raise ValueError(f'{NAME.search(text)[0]} holds itself')


def read_look(path):
    """Colours by their name, all else by kind, name and attribute: ink, radius_card, shadow_card_blur."""
    values = {}
    for element in xml.parse(path).getroot():
        name = element.get('name')
        for key, value in element.attrib.items():
            short = name if element.tag == 'color' else f'{element.tag}_{name}'
            values[short if key == 'value' else f'{short}_{key}'] = value
    return values


class Sprite:
    def __init__(self, name, body, values):
        self.name = name
        numbers = lambda key: [float(number) for number in expand(values[key], values).split()]
        (self.scale,), (self.tones,), margin, border = map(numbers, ('scale', 'tones', 'margin', 'border'))
        width, height = numbers('width')[0], numbers('height')[0]
        left, bottom, right, top = margin
        box = width + left + right, height + bottom + top
        self.width, self.height = (round(length * self.scale) for length in box)
        self.margin = [length * self.scale for length in margin]
        self.border = [(edge + outside) * self.scale for edge, outside in zip(border, margin)] if any(border) else []
        self.pivot = numbers('pivot')
        self.atlas = expand(values['atlas'], values)
        drawing = expand('{defs}{draw}', values | {'body': body})
        self.svg = (f'<svg xmlns="http://www.w3.org/2000/svg" width="{self.width}" height="{self.height}" '
                    f'viewBox="{-left} {-top} {box[0]} {box[1]}">{drawing}</svg>')

    def draw(self):
        try:
            rows = bleed(rsvg.draw(self.svg, self.width, self.height))
            return round_colors(rows, self.tones) if self.tones > 1 else rows
        except ValueError as error:
            raise ValueError(f'{self.name}: {error}') from None

    def listed(self, x, y, atlas_height):
        rect = x, atlas_height - y - self.height, self.width, self.height
        attributes = {'rect': rect, 'scale': [self.scale], 'pivot': self.pivot}
        if self.border:
            attributes['border'] = self.border
        if any(self.margin):
            attributes['margin'] = self.margin
        given = ' '.join(f'{key}="{" ".join(f"{number:g}" for number in numbers)}"' for key, numbers in attributes.items())
        return f'    <sprite name={quoteattr(self.name)} {given}/>'


def read_sheets(folder, look):
    """All sprites of the folder, in the order of their names."""
    sheets = {path.relative_to(folder).with_suffix('').as_posix(): xml.parse(path).getroot()
              for path in sorted(folder.rglob('*.xml'))}
    values, lists, builds_on = DEFAULTS | look, {}, {}
    for sheet, root in sheets.items():
        for sprite in root.iter('sprite'):
            values.setdefault(f'{sheet}_{sprite.get("name")}', inside(sprite))
        for shape in root.iter('shape'):
            values[shape.get('name')] = inside(shape)
        for shared in root.iter('values'):
            values |= shared.attrib
        for entry in root.iter('list'):
            name = entry.get('name')
            lists[name] = [item.attrib | {name: item.get('name')} for item in entry]
            builds_on |= {name: entry.get('with', '').split()}
    for name, others in builds_on.items():
        for other, item in itertools.product(others, lists[name]):
            item |= next(base for base in lists[other] if base[other] == item.get(other, '')) | item

    def chosen(each):
        name, _, only = each.partition('=')
        return [item for item in lists[name] if only in ('', item[name])]

    def collect(sheet, element, values):
        for items in itertools.product(*map(chosen, element.get('each', '').split())):
            own = dict(values)
            for item in items:
                own |= item
            own |= element.attrib
            if element.tag == 'sprite':
                name = f'{sheet}/{expand(element.get("name"), own)}' if 'name' in element.attrib else sheet
                try:
                    yield Sprite(name, drawing_of(element, own, chosen), own)
                except (KeyError, ValueError) as error:
                    raise ValueError(f'{name}: {error}') from None
            elif element.tag not in ('shape', 'list', 'values'):
                for child in element:
                    yield from collect(sheet, child, own)

    found = [sprite for sheet, root in sheets.items() for sprite in collect(sheet, root, values)]
    return sorted(found, key=lambda sprite: sprite.name)


def bleed(rows):
    """Gives transparent pixels the colour of their neighbours in the row, and empty rows that of the next one."""
    empty = set()
    for y, row in enumerate(rows):
        opacity = bytes(row[3::4])
        if not any(opacity):
            empty.add(y)
            continue
        for run in re.finditer(b'\0+', opacity):
            start, end = run.span()
            left, right = row[start * 4 - 4:start * 4 - 1], row[end * 4:end * 4 + 3]
            middle = (start + end) // 2 if left and right else end if left else start
            row[start * 4:end * 4] = (left + b'\0') * (middle - start) + (right + b'\0') * (end - middle)
    downwards = [(y, y - 1) for y in range(1, len(rows))]
    for y, neighbour in downwards + [(above, y) for y, above in reversed(downwards)]:
        if y in empty and neighbour not in empty:
            rows[y] = rows[neighbour][:]
            rows[y][3::4] = bytes(len(rows[y]) // 4)
            empty.remove(y)
    return rows


def round_colors(rows, step):
    table = bytes(min(255, round(round(value / step) * step)) for value in range(256))
    rounded = [row.translate(table) for row in rows]
    for row, exact in zip(rounded, rows):
        row[3::4] = exact[3::4]
    return rounded


def pack(sprites):
    """Places sprites in rows, the highest first: a list of (sprite, x, y), and the height that they need."""
    placed, x, y, row = [], GAP, GAP, 0
    for sprite in sorted(sprites, key=lambda sprite: (-sprite.height, sprite.name)):
        if x + sprite.width + GAP > ATLAS_WIDTH:
            x, y, row = GAP, y + row + 2 * GAP, 0
        placed.append((sprite, x, y))
        x, row = x + sprite.width + 2 * GAP, max(row, sprite.height)
    if y + row + GAP > ATLAS_HEIGHT:
        raise ValueError(f'the atlas {sprites[0].atlas} is full: give some of its sheets another')
    return placed, y + row + GAP


def join(placed, drawn, height):
    """The rows of an atlas, each sprite with copies of its edge around it."""
    rows = [bytearray(ATLAS_WIDTH * 4) for _ in range(height)]
    for (_, x, y), sprite in zip(placed, drawn):
        wide = [row[:4] * GAP + row + row[-4:] * GAP for row in sprite]
        for i, row in enumerate(wide[:1] * GAP + wide + wide[-1:] * GAP, y - GAP):
            rows[i][(x - GAP) * 4:(x - GAP) * 4 + len(row)] = row
    return rows


def draw_file(file, placed, height, look, sheets):
    for sprite, *_ in placed:
        sprite.svg = people.put_in(sprite.svg, look, sheets)
    with ThreadPoolExecutor() as workers:
        drawn = list(workers.map(Sprite.draw, (sprite for sprite, *_ in placed)))
    file.parent.mkdir(parents=True, exist_ok=True)
    rsvg.write_png(file, join(placed, drawn, height) if placed[0][0].atlas else drawn[0])


def alone(folder):
    """Waits until no other build draws into the folder, which all builds of a checkout share."""
    folder.resolve().mkdir(parents=True, exist_ok=True)  # a link, whose folder may have been cleared away
    lock = open(folder / '.lock', 'w')
    fcntl.flock(lock, fcntl.LOCK_EX)
    return lock


def main(look, sheets, output):
    sheets, output = Path(sheets), Path(output)
    lock = alone(output)
    listing = output / 'sprites.xml'
    known = {}
    if listing.exists():
        known = {picture.get('file'): picture.get('drawn') for picture in xml.parse(listing).getroot()}

    pictures = {}
    for sprite in read_sheets(sheets, read_look(look)):
        pictures.setdefault(f'{sprite.atlas or sprite.name}.png', []).append(sprite)

    lines, tasks = ['<sprites>'], []
    for file, sprites in pictures.items():
        if sprites[0].atlas:
            placed, height = pack(sprites)
        else:
            placed, height = [(sprites[0], 0, 0)], sprites[0].height
        shown = '\n'.join(f'{sprite.tones:g} {sprite.svg}' for sprite in sprites)
        if people.DRAWN.search(shown):
            shown = people.state(shown, look, sheets)
        drawn = hashlib.sha256(shown.encode()).hexdigest()[:16]
        lines += [f'  <picture file={quoteattr(file)} drawn="{drawn}">',
                  *(sprite.listed(x, y, height) for sprite, x, y in placed), '  </picture>']
        if known.get(file) != drawn or not (output / file).exists():
            tasks.append((output / file, placed, height))

    tasks.sort(key=lambda task: -task[2])  # atlases take longest
    with ProcessPoolExecutor() as workers:
        for written in [workers.submit(draw_file, *task, look, sheets) for task in tasks]:
            written.result()
    listing.write_text('\n'.join([*lines, '</sprites>', '']))
    for old in known.keys() - pictures.keys():
        (output / old).unlink(missing_ok=True)
    lock.close()


if __name__ == '__main__':
    try:
        main(*sys.argv[1:])
    except (ValueError, OSError, xml.ParseError) as error:
        sys.exit(f'art.py: {error}')
