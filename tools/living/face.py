"""Faces taken apart, seen from the front: lids and lips are curves, and what is drawn here is bent along them later."""
import re

import eyes
import head
from curves import between
from skin import Skin
from space import View

FRONT = View()
DEFS = f'<defs>{head.DEFS}</defs>'


def scaled(size, box, svg):
    return tuple(edge * size for edge in box), f'{DEFS}<g transform="scale({size:.3f})">{svg}</g>'


def straight(svg, box, lid, wide, columns):
    """Lashes as they are on a lid that is a straight line: the game bends them along the real one, column by column."""
    step = (box[2] - box[0]) / columns
    heights = [between(lid, ((box[0] + i * step) / wide + 1) / 2) for i in range(columns + 1)]

    def point(match):
        x, y = float(match[1]), float(match[2])
        return f'{x:.2f} {y - between(heights, (x - box[0]) / step / columns):.2f}'
    return re.sub(' d="[^"]*"', lambda path: re.sub(r'(-?[\d.]+) (-?[\d.]+)', point, path[0]), svg)


class Eye:
    """Its lids from the inner to the outer corner, and the pieces between them, each with the box around its own middle.
    columns: of the grids on which the pieces lie."""
    BENT = 'lash', 'lash_low', 'crease'

    def __init__(self, own, columns):
        wide, upper, lower, heavy, wing = eyes.SHAPES[own['eyes']]
        upper, lower = eyes.heights(upper, wide), eyes.heights(lower, wide)
        shut, smile = eyes.closed(upper)
        size = head.LARGE * float(own['size'])
        self.half = wide * size
        self.lids = {name: [y * size for y in lid] for name, lid in (('open', upper), ('low', lower), ('shut', shut), ('smile', smile))}
        top, low = eyes.line(upper, wide), eyes.line(lower, wide)
        shade = eyes.path([(x, y - 14) for x, y in top] + [(x * .98, y + 8) for x, y in top[::-1]])
        self.pieces = {
            'white': scaled(size, (-wide, -34, wide, 30), f'<path d="M-40-40H40V40H-40z" fill="#FDFBFE"/><path d="{shade}" fill="#BBAFD2" opacity=".55"/>'),
            'iris': scaled(size * 1.05, (-18.5, -23.5, 18.5, 23.5), eyes.iris('') + eyes.sparkle(-1)),
            'lid_shade': scaled(size, (-wide, -2, wide, 6), '<path d="M-40-9H40V4.500H-40z" fill="{lash}" opacity=".35"/>'),
            'lash_single': scaled(size, (-2, -40, wide + 12, 10), f'<path d="{eyes.single_lashes(top, heavy, wing)}" fill="{{lash}}"/>'),
            'brow': ((-30, -12, 32, 12), eyes.brow(own['brows'], float(own['weight']))),
        }
        for name, box, lid, svg in (('lash', (-wide - 3, -16, wide + 10, 12), upper, f'<path d="{eyes.lashes(top, heavy, wing)}" fill="url(#lash)"/>'),
                                    ('lash_low', (-wide - 2, -5, wide + 2, 5), lower, eyes.lower_lashes(low)),
                                    ('crease', (-wide, -24, wide + 2, -4), upper, eyes.crease(top, heavy))):
            self.pieces[name] = scaled(size, box, straight(svg, box, lid, wide, columns[name]))


FANG = '<path d="M8.500 2L11.200 9.500 14 1z" fill="#FFFDFB" stroke="#C98A90" stroke-width=".6"/>'
MOUTH = {
    'mouth': ((-26, -10, 26, 34), f'{DEFS}<path d="M-26-10H26V34H-26z" fill="url(#mouth)"/>'),
    'tongue': ((-15, -9, 15, 9), '<ellipse cy="2" rx="12.3" ry="8" fill="#F4908F"/>'),
    'teeth': ((-21, -8, 21, 10), '<path d="M-22-9H22V3.500Q0 8-22 3.500z" fill="#FFFDFB"/>{fang}'),
    'lip': ((-16, -3, 16, 3), '<path d="M-13.400 0H13.400" stroke="{lip_line}" stroke-width="2.300" stroke-linecap="round"/>'),
    'lip_low': ((-16, -3, 16, 3), '<path d="M-13.400 0H13.400" stroke="{lip_line}" stroke-width="1.900" stroke-linecap="round"/>'),
    'tear': ((-20, -11, 20, 38), head.WATER + head.DROP),
    'blush': ((-27, -16, 27, 16), f'{DEFS}<g opacity=".75">{head.cheek(1)}</g>'),
}


def bare(own, shadow):
    """`shadow`: path data of the hair that casts it."""
    skin = Skin(own['shape'], FRONT)
    return f'{DEFS}{head.bare(own, skin, .15, shadow)}<g transform="{skin.lay(0, head.MOUTH)}">{head.GLOSS.replace("{y}", "10")}</g>'


def ear():
    """Wider than it is from the front, for heads that turn."""
    return f'<g transform="translate(78 0) scale(1.500 1) translate(-78 0)">{head.ear(FRONT, 1)}</g>'


def glasses(own):
    skin = Skin(own['shape'], FRONT)
    x, y = head.EYE
    return ''.join(head.lens(skin.lay(x * out, y + 3, out), True) for out in (-1, 1)) + head.bridge(skin)
