#!/usr/bin/env python3
"""Shows sprites side by side: contact_sheet.py LOOK SHEETS PICTURE.png [PATTERN [ZOOM [BACKGROUND]]]

PATTERN picks the sprites by name ("icon/*"), ZOOM is pixels for each UI unit, BACKGROUND a colour of the look.
"""
import base64
import fnmatch
import sys
from pathlib import Path

import art
import people
import rsvg

WIDTH, GAP = 1334, 8


def main(look, sheets, picture, pattern='*', zoom='1', background='track'):
    colors, sheets, x, y, row, shown = art.read_look(look), Path(sheets), GAP, GAP, 0, []
    for sprite in art.read_sheets(sheets, colors):
        if not fnmatch.fnmatch(sprite.name, pattern):
            continue
        width, height = sprite.width / sprite.scale, sprite.height / sprite.scale
        if x + width > WIDTH / float(zoom):
            x, y, row = GAP, y + row + GAP, 0
        data = base64.b64encode(people.put_in(sprite.svg, look, sheets).encode()).decode()
        shown.append(f'<image x="{x}" y="{y}" width="{width}" height="{height}" href="data:image/svg+xml;base64,{data}"/>')
        x, row = x + width + GAP, max(row, height)
    size = WIDTH, round((y + row + GAP) * float(zoom))
    svg = (f'<svg xmlns="http://www.w3.org/2000/svg" width="{size[0]}" height="{size[1]}"><rect width="100%" height="100%" '
           f'fill="{colors[background]}"/><g transform="scale({zoom})">{"".join(shown)}</g></svg>')
    rsvg.write_png(picture, rsvg.draw(svg, *size))


if __name__ == '__main__':
    main(*sys.argv[1:])
