#!/usr/bin/env python3
"""Tells where the face is in each large photo: photo_faces.py LOOK SHEETS OUTPUT

OUTPUT gets a text file for each sprite card/l_...: "[x,y,w,h]", the left and upper edge of the face and its size, as parts
of the picture. Screens that show only the face ask for it.
"""
import math
import re
import sys
import xml.etree.ElementTree as xml
from pathlib import Path

import art

FACE = -117, -92, 234, 234  # around the face of a portrait; 0 0 lies between the eyes
SVG = '{http://www.w3.org/2000/svg}'


def moved(transform, x, y):
    """Where a point goes."""
    for kind, text in reversed(re.findall(r'(\w+)\(([^)]*)\)', transform)):
        a, b, c = ([float(number) for number in text.replace(',', ' ').split()] + [None, None, None])[:3]
        if kind == 'translate':
            x, y = x + a, y + (b or 0)
        elif kind == 'scale':
            x, y = x * a, y * (a if b is None else b)
        elif kind == 'rotate':
            sine, cosine, x, y = math.sin(math.radians(a)), math.cos(math.radians(a)), x - (b or 0), y - (c or 0)
            x, y = x * cosine - y * sine + (b or 0), x * sine + y * cosine + (c or 0)
    return x, y


def face_in(sprite):
    """Of several idols, the photo's own stands in front."""
    root = xml.fromstring(sprite.svg)
    lit = next(group for group in root.iter(SVG + 'g') if group.get('filter') == 'url(#lit)')
    several = 'scale' not in lit.get('transform')
    places = [lit.get('transform')] + ([lit[-1].get('transform')] if several else [])
    left, top, width, height = FACE
    corners = [(x, y) for x in (left, left + width) for y in (top, top + height)]
    for place in reversed(places):
        corners = [moved(place, *corner) for corner in corners]
    _, _, wide, high = map(float, root.get('viewBox').split())
    xs, ys = [x / wide for x, _ in corners], [y / high for _, y in corners]
    return min(xs), min(ys), max(xs) - min(xs), max(ys) - min(ys)


def main(look, sheets, output):
    output = Path(output)
    output.mkdir(parents=True, exist_ok=True)
    made = set()
    for sprite in art.read_sheets(Path(sheets), art.read_look(look)):
        if sprite.name.startswith('card/l_'):
            file = output / (sprite.name.removeprefix('card/') + '.txt')
            file.write_text(f'[{",".join(f"{number:.3f}" for number in face_in(sprite))}]\n')
            made.add(file)
    for old in set(output.iterdir()) - made:
        old.unlink()


if __name__ == '__main__':
    try:
        main(*sys.argv[1:])
    except (ValueError, OSError, xml.ParseError) as error:
        sys.exit(f'photo_faces.py: {error}')
