#!/usr/bin/env python3
"""Draws the living characters of the stories: living.py LOOK SHEETS MODEL OUTPUT

LOOK is content/look/look.xml, SHEETS the folder content/art, MODEL content/living/model.xml. OUTPUT gets, for each
idol, one picture with all layers, a1.png, and what the game has to know of it, a1.xml:

  <figure drawn="..." build="girl" arm="right" size="2048 1900" strands="...">
    <piece name="head" box="left top right bottom" place="x y width height"/>    on the figure; in the picture, in pixels;
                                                         lies: how an ornament follows the head
    <joints pose="heart" at="..."/>      shoulder, elbow and wrist of the right arm
    <lids half="27" open="..." low="..." shut="..." smile="..."/>    their heights from the inner to the outer corner

All is made anew when a piece or its place has changed.
"""
import hashlib
import sys
import xml.etree.ElementTree as xml
from concurrent.futures import ProcessPoolExecutor, ThreadPoolExecutor
from pathlib import Path

sys.path.insert(0, str(Path(__file__).resolve().parent.parent / 'art'))
import art
import body
import figures
import rsvg

SIDE, GAP = 2048, 8  # the room between pieces is for the light on their edges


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
        self.name, self.box, self.sharp = name, box, float(layer.get('sharp', 2.3))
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
        wide, high = len(piece.rows[0]) // 4 + GAP, len(piece.rows) + GAP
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


def draw(name, sheets, layers, output):
    figure = figures.Figure(sheets, name, {layer.get('name'): int(layer.get('grid').split()[0]) for layer in layers})
    pieces = []
    for kind, layer in {layer.get('name'): layer for layer in reversed(layers)}.items():  # one picture for all layers of a name
        for one in [f'{kind}_{pose}' for pose in body.POSES] if kind in ('arm', 'fore') else [kind]:
            pieces.append(Piece(figure, one, layer))
    told = [figure.lies, str(figure.below(0, 0)), *(piece.svg for piece in pieces)]
    drawn = hashlib.sha256('\n'.join(told).encode()).hexdigest()[:16]
    listing, picture = output / f'{name}.xml', output / f'{name}.png'
    if picture.exists() and listing.exists() and f'drawn="{drawn}"' in listing.read_text():
        return
    with ThreadPoolExecutor(2) as workers:
        list(workers.map(Piece.draw, pieces))
    height = pack(pieces)
    if height > SIDE:
        raise ValueError(f'{name}: the pieces are {height} pixels high, there is room for {SIDE}')
    rows = [bytearray(SIDE * 4) for _ in range(height)]
    for piece in pieces:
        x, y = piece.place
        for i, row in enumerate(piece.rows, y):
            rows[i][x * 4:x * 4 + len(row)] = row
    rsvg.write_png(picture, rows)
    lies = f' lies="{figure.lies}"'
    lines = [f'<figure drawn="{drawn}" build="{figure.build}" arm="{figure.arm}" size="{SIDE} {height}" strands="{numbers(figure.strands)}">']
    lines += [f'  <piece name="{piece.name}" box="{numbers(piece.box)}" place="{piece.place[0]} {piece.place[1]} {len(piece.rows[0]) // 4} {len(piece.rows)}"{lies * (piece.name == "extra")}/>'
              for piece in pieces]
    lines += [f'  <joints pose="{pose}" at="{numbers(sum((figure.below(*joint) for joint in joints), ()))}"/>' for pose, joints in figure.joints.items()]
    lids = ' '.join(f'{name}="{numbers(lid)}"' for name, lid in figure.eye.lids.items())
    lines += [f'  <lids half="{figure.eye.half:g}" {lids}/>', '</figure>', '']
    listing.write_text('\n'.join(lines))


def main(look, sheets, model, output):
    output = Path(output)
    lock = art.alone(output)
    sheets = figures.Sheets(look, Path(sheets))
    layers = list(xml.parse(model).getroot())
    with ProcessPoolExecutor() as workers:
        for done in [workers.submit(draw, name, sheets, layers, output) for name in sheets.figures]:
            done.result()
    lock.close()


if __name__ == '__main__':
    try:
        main(*sys.argv[1:])
    except (ValueError, OSError, xml.ParseError) as error:
        sys.exit(f'living.py: {error}')
