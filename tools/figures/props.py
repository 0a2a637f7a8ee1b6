"""Things on a stage. What is held lies along z with its grip at the origin: it hangs on c_grip_l or c_grip_r of a body."""
import numpy as np

from drawing import png
from mesh import around, join, limb, tube
from surface import plain

COLORS = 'white', 'ink', 'ink_soft', 'off', 'gold_light', 'gold', 'ink_note'
NONE = {'scale': 1}


def color(name):
    return (COLORS.index(name) + .4) / 16, .4, .01, .01


def rod(parts):
    """Pieces along z: where each begins and ends, the radii there, and its colour."""
    return join([
        limb([[0, 0, z]
              for z in np.linspace(begin, end, len(radii))], radii, color(tone), NONE, 10, start=cap, end=cap)
        for begin, end, radii, tone, cap in parts
    ])


def microphone(drawing):
    mesh = rod([(-.055, .075, [.012, .0145, .0165], 'ink', .004), (.072, .082, [.020, .020], 'gold_light', .002),
                (.080, .124, [.020, .0285, .0285, .019], 'off', .006), (.099, .105, [.0298, .0298], 'ink_soft', .001)])
    return [plain('microphone', mesh, drawing.palette(COLORS))]


def stick(drawing, unit):
    """A glow stick in the colour of a unit."""
    handle = rod([(-.05, .04, [.0125, .0135], 'white', .004), (.038, .046, [.0165, .0165], 'off', .002)])
    light = limb([[0, 0, z] for z in (.045, .10, .20, .25)], [.0125, .0135, .0135, .011], (0, 0, 1, 1), NONE, 10,
                 start=.002, end=.012)
    glow = plain('glow', light, png(np.vstack([drawing.draw('{stick_glow}', '0 0 32 32', 32, 32, {'unit': unit})]
                                              * 2)))  # it knows no shade
    glow.extras |= {'outline': 0, 'values': {'_RimScale': 0}}
    return [plain('handle', handle, drawing.palette(COLORS)), glow]


def floor(drawing):
    """A plain stage, its front edge 1.7 m before the middle."""
    x, z = around(64, 7)
    rings = [
        np.stack([x * wide * 3.9, np.full(64, y), z * deep * 2.1 - .4], 1)
        for wide, deep, y in ((.001, .001, 0), (.5, .5, 0), (.985, .97, 0), (1, 1, -.012))
    ]
    top = tube(rings, (0, 0, 1, 1), NONE)
    top.uv = np.stack([top.position[:, 0] / 7.8 + .5, (top.position[:, 2] + 2.5) / 4.2], 1).clip(.002, .998)
    levels = (1, -.012), (1, -.07), (1.012, -.075), (1.012, -.11), (1, -.115), (1, -.40)
    edge = tube([np.stack([x * 3.9 * s, np.full(64, y), z * 2.1 * s - .4], 1) for s, y in levels], (0, 0, 1, 1), NONE)
    way = np.cumsum(np.hypot(*(np.diff(np.append(side, side[0]), prepend=side[0]) for side in (x * 3.9, z * 2.1))))
    edge.uv[:, 0] = np.tile(way * 2, len(levels))  # lamps at equal distances
    surfaces = [
        plain('floor', top, drawing.two_tones('{stage_floor}', '0 0 780 420', 1024, 512, {})),
        plain('edge', edge, drawing.two_tones('{stage_edge}', '0 0 64 64', 64, 64, {}))
    ]
    for surface in surfaces:
        surface.extras |= {'outline': 0, 'values': {'_RimScale': 0}}
    return surfaces


PROPS = {'prop_microphone': microphone, 'stage_floor': floor
         } | {f'prop_stick_{unit}': lambda drawing, unit=unit: stick(drawing, unit) for unit in 'abcde'}
