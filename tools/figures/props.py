"""Things on a stage. What is held lies along z with its grip at the origin: it hangs on c_grip_l or c_grip_r of a body."""
import numpy as np

from drawing import png
from mesh import around, join, limb, tube
from surface import plain

COLORS = ('white', 'ink', 'ink_soft', 'off', 'gold_light', 'gold', 'ink_note', 'wood', 'wood_deep', 'pink', 'mint',
          'blue_light', 'velvet', 'leaf', 'unit_d_light', 'roof')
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


def block(low, high, tone, square=7):
    """A box with soft edges between two corners."""
    low, high = np.array([low, high], float)
    x, y, z = (high - low) / 2
    middle = (low + high) / 2
    return limb([middle - [0, y - .004, 0], middle + [0, y - .004, 0]], [(x, z)] * 2, color(tone), NONE, 16, start=.004,
                end=.004, square=square)


def pole(foot, top, radius, tone):
    return limb([foot, top], [radius] * 2, color(tone), NONE, 8, across=(0, 1, 0) if foot[1] == top[1] else (1, 0, 0),
                start=.002, end=.002)


def disc(middle, radius, tone, deep=.006):
    """A round plate that faces the viewer."""
    middle = np.array(middle, float)
    return limb([middle, middle + [0, 0, deep]], [radius] * 2, color(tone), NONE, 20, start=.001, end=.002)


def tilted(mesh, degrees, at):
    """Leaned back about the x axis, then put somewhere."""
    c, s = np.cos(np.radians(degrees)), np.sin(np.radians(degrees))
    turn = np.array([[1, 0, 0], [0, c, -s], [0, s, c]])
    mesh = mesh.moved(turn, at)
    mesh.normal = mesh.normal @ turn.T
    return mesh


def stand(drawing):
    """Sheets on a music stand; who reads them stands behind it."""
    parts = [pole((0, .03, 0), (0, .60, 0), .010, 'ink_soft')]
    parts += [pole((0, .10, 0), (.17 * np.sin(a), .008, .17 * np.cos(a)), .009, 'ink_soft') for a in (0, 2.1, 4.2)]
    parts += [tilted(block((-.17, 0, -.008), (.17, .23, .004), 'ink'), -24, (0, .58, 0)),
              tilted(block((-.155, .012, -.016), (-.004, .25, -.006), 'white'), -24, (0, .58, 0)),
              tilted(block((.004, .012, -.016), (.155, .25, -.006), 'white'), -24, (0, .58, 0)),
              tilted(disc((0, .115, .004), .045, 'gold_light'), -24, (0, .58, 0))]
    return [plain('stand', join(parts), drawing.palette(COLORS))]


def radio(drawing):
    """It plays what they dance to."""
    parts = [block((-.22, 0, -.06), (.22, .24, .06), 'pink'), block((-.07, .05, .05), (.07, .19, .066), 'ink')]
    for x in (-.145, .145):
        parts += [disc((x, .11, .058), .066, 'white'), disc((x, .11, .062), .054, 'ink'), disc((x, .11, .067), .022, 'off')]
    parts += [pole((x, .23, 0), (x, .30, 0), .009, 'off') for x in (-.16, .16)]
    parts += [pole((-.165, .30, 0), (.165, .30, 0), .011, 'white'), pole((.19, .23, -.03), (.27, .46, -.03), .004, 'off')]
    parts += [disc((x, .215, .058), .010, tone) for x, tone in ((-.03, 'gold_light'), (0, 'mint'), (.03, 'blue_light'))]
    return [plain('radio', join(parts), drawing.palette(COLORS))]


def mat(drawing):
    """To stand on barefoot, if they had time to take off their shoes."""
    parts = [block((-.42, .001, -.24), (.42, .012, .24), 'mint'), block((-.38, .008, -.20), (.38, .014, .20), 'white'),
             block((-.365, .010, -.185), (.365, .016, .185), 'mint')]
    parts += [pole((.46, .045, -.24), (.46, .045, .24), .045, 'mint'), pole((.46, .045, .235), (.46, .045, .242), .022, 'white')]
    return [plain('mat', join(parts), drawing.palette(COLORS))]


def bag(drawing):
    """A dummy that takes every blow and comes back."""
    trunk = limb([[0, y, 0] for y in (.05, .14, .55, .66, .80, .90)], [.15, .13, .135, .12, .115, .09], color('velvet'), NONE, 16,
                 start=.03, end=.05)
    parts = [trunk, block((-.19, 0, -.19), (.19, .06, .19), 'ink', 2), disc((0, .50, .128), .058, 'white'), disc((0, .50, .134), .040, 'velvet'),
             disc((0, .50, .140), .020, 'white'), disc((-.042, .79, .104), .013, 'white'), disc((.042, .79, .104), .013, 'white')]
    parts += [limb([[0, y, 0] for y in (.29, .31, .33)], [.140, .142, .140], color('gold_light'), NONE, 16, start=.001, end=.001)]
    return [plain('bag', join(parts), drawing.palette(COLORS))]


def desk(drawing):
    """A speaker's desk with a lamp for the right answer."""
    parts = [block((-.25, 0, -.10), (.25, .40, .08), 'wood'), block((-.29, .39, -.14), (.29, .43, .11), 'wood_deep'),
             block((-.19, .07, .072), (.19, .33, .086), 'white'), disc((0, .20, .086), .085, 'gold_light'), disc((0, .20, .092), .060, 'white'),
             limb([[.17, y, .02] for y in (.43, .47, .50)], [.050, .050, .036], color('pink'), NONE, 14, start=.001, end=.012),
             pole((-.15, .43, .02), (-.13, .56, -.02), .006, 'ink_soft'),
             limb([[-.13, .555, -.02], [-.125, .585, -.03], [-.12, .61, -.04]], [.014, .020, .016], color('ink'), NONE, 10, start=.004, end=.006)]
    return [plain('desk', join(parts), drawing.palette(COLORS))]


def book(drawing):
    """Held open before the chest; its back looks at the viewer."""
    def half(side):
        cover = block((0, -.10, -.004), (.135, .10, .004), 'blue_light').moved(np.eye(3), [0, 0, 0])
        pages = block((.002, -.092, -.014), (.126, .092, -.003), 'white')
        turn = np.radians(22 * side)
        matrix = np.array([[np.cos(turn) * side, 0, np.sin(turn)], [0, 1, 0], [-np.sin(turn) * side, 0, np.cos(turn)]])
        both = []
        for mesh in (cover, pages):
            mesh = mesh.moved(matrix, [0, 0, 0])
            mesh.normal = mesh.normal @ matrix.T
            if side < 0:
                mesh.triangles = mesh.triangles[:, ::-1]
            both.append(mesh)
        return both
    parts = half(1) + half(-1) + [disc((.06, .0, .026), .030, 'gold_light')]
    return [plain('book', join(parts), drawing.palette(COLORS))]


LESSON = {'stand': stand, 'radio': radio, 'mat': mat, 'bag': bag, 'desk': desk, 'book': book}
PROPS = {'prop_microphone': microphone, 'stage_floor': floor
         } | {f'prop_lesson_{name}': prop for name, prop in LESSON.items()
         } | {f'prop_stick_{unit}': lambda drawing, unit=unit: stick(drawing, unit) for unit in 'abcde'}
