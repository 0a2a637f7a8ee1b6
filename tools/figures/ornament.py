"""What idols wear on hair and face, in plain colours: built flat, x to the side, y up, z outwards, then put into place."""
import numpy as np

from head import HEAD, surface, toward
from mesh import ball, bow_loop, join, limb, unit

COLORS = ('white', 'ink', 'gold', 'gold_light', 'pink', 'pink_deep', 'unit_b', 'unit_a_light', 'blue', 'mint',
          'gold_pale', 'pink_light')
CLOTH = {color: ((i + .4) / 16, .4, .01, .01) for i, color in enumerate(COLORS)}


def blob(x, y, wide, high, color, deep=.010, z=.006):
    return ball((x, y, z), (wide, high, deep), CLOTH[color], HEAD, rows=4)


def wire(points, radii, color, across=(0, 0, 1)):
    path = np.array([(*point, .008)[:3] for point in points])
    radii = np.asarray(radii) if np.ndim(radii) == 2 else np.broadcast_to(radii, len(path))
    return limb(path, radii, CLOTH[color], HEAD, 6, across, .002, .002)


def ring(count, reach, turn=90):
    angles = np.radians(np.arange(count) * 360 / count + turn)
    return np.stack([np.cos(angles), np.sin(angles)], 1) * reach


def flower(reach, size, color, heart):
    return [blob(x, y, size, size, color) for x, y in ring(5, reach)] + [blob(0, 0, size * .7, size * .7, heart, .016)]


def ribbon(size):
    loop = bow_loop(size, CLOTH['pink'], HEAD)
    return [loop, loop.mirrored(), blob(0, 0, size * .2, size * .24, 'pink_deep', size * .2, .014)]


ORNAMENTS = {  # where on the portrait, how far turned, and of what
    'shell': (96, -78, -24, lambda: [wire([(0, -.026), (x * .55, 0), (x, .024)], [.004, .011, .009], color) for x, color in
                                     ((-.034, 'white'), (-.018, 'unit_a_light'), (0, 'white'), (.018, 'unit_a_light'), (.034, 'white'))]),
    'feather': (-100, -74, 30, lambda: [wire([(0, -.05), (0, -.01), (.002, .03), (.008, .066)], [.005, .018, .018, .003], 'white'),
                                        wire([(0, -.06, .016), (.002, .04, .016)], .0035, 'blue')]),
    'drop': (104, -66, 0, lambda: [wire([(0, .044), (0, .02), (0, -.004), (0, -.016)], [.002, .012, .021, .016], 'unit_a_light')]),
    'flower': (-104, -82, 0, lambda: [*flower(.032, .024, 'unit_b', 'gold_light'), *(wire([(x, -.04), (x * 1.4, -.12)], .004, 'gold') for x in (-.016, .006))]),
    'blossom': (100, -78, 0, lambda: flower(.026, .020, 'white', 'gold')),
    'ribbon': (86, -136, -30, lambda: ribbon(.105)),
    'moon': (-100, -84, 20, lambda: [wire(ring(12, .036, 60)[:9], [.002, .009, .013, .016, .017, .016, .013, .009, .002], 'gold_light')]),
    'pins': (88, -78, -38, lambda: [part for y, color in ((.011, 'mint'), (-.011, 'pink_light'))
                                    for part in (wire([(-.03, y), (.035, y)], .0055, 'gold_light'), blob(-.034, y, .012, .012, color))]),
    'star': (98, -86, -14, lambda: [wire([(0, 0), (x / 2, y / 2), (x, y)], [.019, .012, .002], 'gold_light') for x, y in ring(5, .046)]),
    'keys': (92, -80, -34, lambda: [wire([(-.045, 0), (.045, 0)], .019, 'white'), *(blob(x, .007, .006, .014, 'ink', .010, .020) for x in (-.024, 0, .024))]),
    'plaster': (78, 78, 20, lambda: [blob(0, 0, .034, .014, 'gold_pale', .007, 0)]),
}


def glasses():
    angle = np.linspace(0, 2 * np.pi, 17)
    x, y = (np.sign(f(angle)) * np.abs(f(angle)) ** .7 for f in (np.cos, np.sin))
    frame = [(side * 60 + 47 * x, 12 + 40 * y)
             for side in (-1, 1)] + [(np.array([107, 116, 126]) * side, np.array([2, 0, -2])) for side in (-1, 1)]
    return [
        wire(surface(toward(*way), .026), .0042, 'ink', (.1, .3, 1))
        for way in [*frame, (np.array([-14, 0, 14]), np.array([2, -3, 2]))]
    ]


def headband():
    turn, knot = np.linspace(-np.pi, np.pi, 33), surface(toward(128, -84), .07) + [0, 0, -.06]
    band = wire(
        surface(np.stack([np.sin(turn), .40 + .12 * np.cos(turn), np.cos(turn)], -1), .080),
        np.tile([.019, .007], (33, 1)), 'white', (0, 1, 0))
    return [band] + [
        wire([knot, knot + [.05, y, -.01], knot + [.11, y * 2.4, -.02]], [[.008, .012], [.006, .022], [.005, .026]],
             'white') for y in (.02, -.02)
    ] + [
        wire(surface(toward(np.array([x - 6, x + 6]),
                            np.array([-99, -88]) + abs(x) * .12), .088), .005, 'unit_b') for x in (-66, -24, 24, 66)
    ]


def ornament(name):
    """Its meshes."""
    if name not in ORNAMENTS:
        return {'glasses': glasses, 'headband': headband, 'none': list}[name]()
    x, y, turn, build = ORNAMENTS[name]
    out, c, s = unit(toward(x, y) * [.7, .4, .4] + [0, 0, .6]), np.cos(np.radians(turn)), np.sin(np.radians(turn))
    side = unit(np.cross([0, 1, 0], out))
    frame = np.stack([side, np.cross(out, side), out], 1) @ [[c, -s, 0], [s, c, 0], [0, 0, 1]]
    return [join(build()).moved(frame, surface(toward(x, y), {'plaster': .003, 'ribbon': .05}.get(name, .06)))]
