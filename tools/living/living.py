#!/usr/bin/env python3
"""Draws the living characters of the stories: living.py LOOK SHEETS MODEL OUTPUT

LOOK is content/look/look.xml, SHEETS the folder content/art, MODEL content/living/model.xml. OUTPUT gets, for each
idol, one picture with all layers, a1.png, and what the game has to know of it, a1.xml:

  <figure drawn="..." build="girl" arm="right" size="2048 1900" strands="...">
    <piece name="head" box="left top right bottom" place="x y width height"/>    on the figure; in the picture, in pixels;
                                                         lies: how an ornament follows the head
    <joints pose="heart" at="..."/>      shoulder, elbow and wrist of the right arm
    <lids half="27" open="..." low="..." shut="..." smile="..."/>    their heights from the inner to the outer corner

Her other clothes, of which costumes.py tells, are pictures without the rest of her, a1_c2.png and so on. There is room for it:
the game puts the pieces of a1.png where a1_c2.xml says. That has a box only for what is in its own picture.

All is made anew when a piece or its place has changed.
"""
import hashlib
import sys
import xml.etree.ElementTree as xml
from concurrent.futures import ProcessPoolExecutor, ThreadPoolExecutor
from pathlib import Path

TOOLS = Path(__file__).resolve().parent.parent
sys.path[:0] = [str(TOOLS / 'art'), str(TOOLS / 'photos')]
import art
import body
import costumes
import figures
import rsvg
from kit import Kit

SIDE, GAP = 2048, 8  # the room between pieces is for the light on their edges
STEP = 4  # where pieces may begin: there they do in the quarter of a picture, too
CLOTHES = 'arm', 'fore', 'lower', 'chest'


def trim(rows, box, sharp, whole):
    """What a picture really holds, and its place on the figure. whole: as wide as it is."""
    filled = [y for y, row in enumerate(rows) if any(row[3::4])]
    if not filled:
        return [bytearray(4)], (0, 0, 0, 0)
    rows = rows[filled[0]:filled[-1] + 1]
    seen = int.from_bytes(rows[0][3::4], 'big')
    for row in rows[1:]:
        seen |= int.from_bytes(row[3::4], 'big')
    wide = len(rows[0]) // 4
    columns = seen.to_bytes(wide, 'big')
    left, right = (0, wide) if whole else (len(columns) - len(columns.lstrip(b'\0')), len(columns.rstrip(b'\0')))
    place = (box[0] + left / sharp, box[1] + filled[0] / sharp, box[0] + right / sharp, box[1] + (filled[-1] + 1) / sharp)
    return [row[left * 4:right * 4] for row in rows], place


class Piece:
    def __init__(self, figure, name, layer):
        box = figure.boxes.get(name) or [float(edge) for edge in layer.get('box').split()]
        self.name, self.box, self.sharp = name, box, float(layer.get('sharp', 2.3)) * figure.sharp
        self.on_figure = figure.below if layer.get('on') == 'body' else lambda x, y: (x, y)
        self.size = [round((box[i + 2] - box[i]) * self.sharp) for i in (0, 1)]
        self.svg = (f'<svg xmlns="http://www.w3.org/2000/svg" width="{self.size[0]}" height="{self.size[1]}" preserveAspectRatio="none" '
                    f'viewBox="{box[0]} {box[1]} {box[2] - box[0]} {box[3] - box[1]}">{figure.svg(name)}</svg>')

    def draw(self):
        try:
            self.rows, box = trim(rsvg.draw(self.svg, *self.size), self.box, self.sharp, self.name in figures.face.Eye.BENT)
            self.box = (*self.on_figure(*box[:2]), *self.on_figure(*box[2:]))
        except ValueError as error:
            raise ValueError(f'{self.name}: {error}') from None


def pack(pieces):
    """Places the pieces, the highest first, each as high up as it fits; gives the height that they need."""
    line = [(0, SIDE, GAP)]  # the lower edge of what is there: from, to, height
    for piece in sorted(pieces, key=lambda piece: (-len(piece.rows), piece.name)):
        wide, high = (-(-size // STEP) * STEP + GAP for size in (len(piece.rows[0]) // 4, len(piece.rows)))
        best = None
        for x, _, _ in line:
            if x + wide + GAP <= SIDE:
                y = max(top for start, end, top in line if start < x + wide and end > x)
                best = min(best or (y, x), (y, x))
        if not best:
            raise ValueError(f'{piece.name} is too wide')
        y, x = best
        piece.place = x + GAP, y
        parts = []
        for start, end, top in line:
            parts += [(a, b, top) for a, b in ((start, min(end, x)), (max(start, x + wide), end)) if a < b]
        line = sorted(parts + [(x, x + wide, y + high)])
    return max(top for _, _, top in line)


def numbers(values):
    return ' '.join(f'{value:g}' for value in (round(value, 2) for value in values))


def pieces_of(figure, layers, wanted=lambda kind: True):
    found = []
    for kind, layer in {layer.get('name'): layer for layer in reversed(layers)}.items():  # one picture for all layers of a name
        if wanted(kind):
            found += [Piece(figure, one, layer) for one in ([f'{kind}_{pose}' for pose in body.POSES] if kind in ('arm', 'fore') else [kind])]
    return found


def write(output, name, own, others, about, figure, worn, lines):
    """A picture of her own pieces with room for others, and its listing."""
    height = pack(own + others)
    if height > SIDE:
        raise ValueError(f'{name}: the pieces are {height} pixels high, there is room for {SIDE}')
    rows = [bytearray(SIDE * 4) for _ in range(height)]
    for piece in own:
        x, y = piece.place
        for i, row in enumerate(piece.rows, y):
            rows[i][x * 4:x * 4 + len(row)] = row
    rsvg.write_png(output / f'{name}.png', rows)
    lies = f' lies="{figure.lies}"'
    place = lambda piece: f'place="{piece.place[0]} {piece.place[1]} {len(piece.rows[0]) // 4} {len(piece.rows)}"'
    lines = [*(f'<piece name="{piece.name}" box="{numbers(piece.box)}" {place(piece)}{lies * (piece.name == "extra")}/>' for piece in own),
             *(f'<piece name="{piece.name}" {place(piece)}/>' for piece in others),
             *(f'<joints pose="{pose}" at="{numbers(sum((figure.below(*joint) for joint in joints), ()))}"/>' for pose, joints in worn.joints.items()), *lines]
    (output / f'{name}.xml').write_text('\n'.join([f'<figure {about}size="{SIDE} {height}">', *(f'  {line}' for line in lines), '</figure>', '']))


def draw(name, kit, layers, output):
    figure = figures.Figure(kit.sheets, name, {layer.get('name'): int(layer.get('grid').split()[0]) for layer in layers})
    whole = pieces_of(figure, layers)
    worn = {number: costumes.Costume(kit, figure, wears) for number, wears in costumes.WORN.items()}
    clothes = {number: pieces_of(costume, layers, CLOTHES.__contains__) for number, costume in worn.items()}
    every = sum(clothes.values(), whole)
    drawn = hashlib.sha256('\n'.join([figure.lies, str(figure.below(0, 0)), *(piece.svg for piece in every)]).encode()).hexdigest()[:16]
    listing = output / f'{name}.xml'
    if listing.exists() and f'drawn="{drawn}"' in listing.read_text():
        return
    with ThreadPoolExecutor(2) as workers:
        list(workers.map(Piece.draw, every))
    shared = [piece for piece in whole if piece.name.split('_')[0] not in CLOTHES]
    for number, costume in worn.items():
        write(output, f'{name}_c{number}', clothes[number], shared, '', figure, costume, [])
    lids = ' '.join(f'{name}="{numbers(lid)}"' for name, lid in figure.eye.lids.items())
    about = f'drawn="{drawn}" build="{figure.build}" arm="{figure.arm}" strands="{numbers(figure.strands)}" '
    write(output, name, whole, [], about, figure, figure, [f'<lids half="{figure.eye.half:g}" {lids}/>'])  # last: it tells that all is there


def main(look, sheets, model, output):
    output = Path(output)
    lock = art.alone(output)
    kit = Kit(look, Path(sheets))
    layers = list(xml.parse(model).getroot())
    with ProcessPoolExecutor() as workers:
        for done in [workers.submit(draw, name, kit, layers, output) for name in kit.sheets.figures]:
            done.result()
    lock.close()


if __name__ == '__main__':
    try:
        main(*sys.argv[1:])
    except (ValueError, OSError, xml.ParseError) as error:
        sys.exit(f'living.py: {error}')
