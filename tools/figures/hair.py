"""Hair: a shell that falls from the whorl, its hem cut in points, and sculpted locks over brow and shoulders.

Styles are rows of a few numbers. Tips of the fringe are places of the portraits, all else goes by angles around the head.
"""
import numpy as np

from drawing import mix, png, rgb
from head import CENTER, HEAD, round_head, surface, toward
from mesh import ball, curve, join, limb, smooth, tube, unit
from ornament import CLOTH, COLORS, ornament
from surface import on_head

WHORL = unit([0, .93, -.36])
LEAF = np.array([[-1, 0], [-.62, .62], [0, 1], [.62, .62], [1, 0], [0, -.3]])  # locks when cut: flat inside ...
ROUND = np.array([[-1, 0], [-.6, .75], [0, 1], [.6, .75], [1, 0], [.6, -.75], [0, -1], [-.6, -.75]])  # ... or round
LOCK = (0, 0, 1, .84)  # the end of the texture is for what lies inside


def swing(position):
    """Which bones carry hair: the head where it lies on it, lower down the springs at the sides and behind."""
    x, y, z = position.T
    loose, low = smooth(1.10 - y, 0, .16), smooth(.93 - y, 0, .2)
    left, right = (smooth(side, .09, .2) * smooth(z, -.2, -.04) for side in (x, -x))
    shares = {
        'a1_l': left * (1 - low), 'a2_l': left * low, 'a1_r': right * (1 - low), 'a2_r': right * low,
        'b1_c': (1 - left - right) * (1 - low), 'b2_c': (1 - left - right) * low
    }
    return {'j_head_c': 1 - loose} | {f'j_hair_{bone}': loose * share for bone, share in shares.items()}


def shell(hem, lobes=14, point=.05, groove=.014, flare=0.0, lift=.045, face=58, hairline=40):
    """Hair all around: to the hairline in front, elsewhere down to a height. `face` is the angle where it gives way to
    the face, `point` the length of its tips, `flare` turns its end out or in."""
    azimuth = np.linspace(-180, 180, lobes * 4, endpoint=False)
    middle = np.abs(np.cos(np.radians(azimuth * lobes / 2)))  # 1 in the middle of a lobe, 0 between two
    azimuth = azimuth + 5 * np.sin(np.radians(azimuth * 5))  # some are wider than others
    behind = smooth(np.abs(azimuth), face - 5, face + 5)
    fall = np.maximum(surface(round_head(azimuth, 0), lift)[:, 1] - hem + point * (middle - 1), 0) * behind
    over, end, rows = .36, round_head(azimuth, hairline * (1 - behind)), []  # `over` is the way over the head
    for t in [*np.linspace(0, 1, 15), .97, .8]:  # the last two turn inwards
        way = t * (over + fall)
        on_head, hanging = np.minimum(way / over, 1)[:, None], np.maximum(way - over, 0)
        height = lift * (.4 + .6 * smooth(t, 0, .3)) - groove * (1 - middle) * smooth(t, .2,
                                                                                      .9) - .02 * (1 - behind) * t
        row = surface(unit(WHORL * (1 - on_head) + end * on_head), height - .03 * (len(rows) > 14))
        row += unit(row * [1, 0, 1]) * (flare * smooth(hanging / np.maximum(fall, .01), .2, 1))[:, None]
        rows.append(row - np.outer(hanging, [0, 1, 0]))
    mesh = tube(rows, (0, 0, lobes, 1), HEAD)
    mesh.weights = swing(mesh.position)
    return mesh


def lock(path, width, thick=.03, blunt=0.0, full=3.0, start=.5, leaf=LEAF, across=None, weights=None, rows=11):
    """A lock along a path. `start` is its share of the width at the root, `full` says how long it keeps it all, `blunt` 0
    ends in a tip, 1 as wide as it was."""
    t, path = np.linspace(0, 1, rows), curve(path, rows)
    along = unit(np.gradient(path, axis=0))
    core = np.stack([path[:, 0] * 0, np.minimum(path[:, 1], CENTER[1]), path[:, 2] * 0],
                    1)  # hair lies around this line
    side = unit(np.cross(unit(path - core), along)) if across is None else np.tile(across, (rows, 1))
    taper = (1 - t ** full) ** .75
    size = width * (1 - (1 - start) * smooth(1 - t, .55, 1)) * (taper + blunt * (1 - taper))
    deep = thick * (1 - (1 - start) * smooth(1 - t, .6, 1)) * np.maximum(taper, blunt * .4) ** .8
    rings = [
        p + np.outer(leaf[:, 0] * s, a) + np.outer(leaf[:, 1] * d, o)
        for p, s, d, a, o in zip(path, size, deep, side, np.cross(along, side))
    ]
    mesh = tube([*rings, np.tile(path[-1] + along[-1] * .004, (len(leaf), 1))], LOCK, HEAD)
    if weights:
        mesh.weights = weights(mesh.position)
    return mesh


def fringe(root, *tips, lift=.02, **more):
    """Locks from a parting to places on the face: they spread first, then fall. A tip is x, y and width."""
    locks = []
    for x, y, width in tips:
        over = root[0] + (x - root[0]) * .82, min(y - 62, -70)
        way = unit(curve([toward(*root), toward(*over), toward(x, y)], 7))
        lifts = np.interp(np.linspace(0, 1, 7), [0, .3, .7, 1], [.002, .045, .045, lift])
        locks.append(lock(surface(way, lifts), width, **more))
    return locks


def both(*tips):
    return [(side * x, y, width) for side in (-1, 1) for x, y, width in tips]


def puff(azimuth, elevation, size, lift=.02):
    """One ball of curly hair, shaded almost as if the head were smooth."""
    mesh = ball(surface(round_head(azimuth, elevation), lift), (size, size * .9, size), LOCK, HEAD, sides=9)
    mesh.normal = unit(mesh.normal + 1.6 * unit(mesh.position - CENTER))
    return mesh


def spike(azimuth, elevation, reach=.10, sweep=52, aside=.5):
    """A lock brushed back over the head, `aside` a little to the side, whose tip leaves it."""
    root = round_head(azimuth, elevation)
    axis = unit(np.cross(root, [np.sign(azimuth) * aside, .45, -1]))
    turn = np.radians(sweep) * np.array([-.25, .2, .6, 1])[:, None]
    way = root * np.cos(turn) + np.cross(axis, root) * np.sin(turn)
    return lock(surface(way, np.array([.0, .045, .055 + reach * .35, .03 + reach])), .072, .044, full=1.5, start=.6,
                rows=6)


def tail(points, size, side=1):
    """A bound tail on the springs of its side: one full lock, and two shorter ones that come out of it."""
    end = 'l' if side > 0 else 'r'

    def weights(position):
        first = smooth(np.linalg.norm(position - np.multiply(points[0], [side, 1, 1]), axis=1), .03, .12)
        low = smooth(points[0][1] - .06 - position[:, 1], 0, .16)
        return {'j_head_c': 1 - first, f'j_tail_a1_{end}': first * (1 - low), f'j_tail_a2_{end}': first * low}

    locks = [ball(np.multiply(points[0], [side, 1, 1]), .030, (0, .9, 1, .05), HEAD)]
    for x, z, length, width in ((0, 0, 40, 1), (-.05, .02, 32, .62), (.035, -.02, 34, .62)):
        path = curve(points, 41)[np.linspace(0, length,
                                             8).astype(int)] + np.linspace(0, 1, 8)[:, None] ** 1.5 * [x, 0, z]
        locks.append(
            lock(path * [side, 1, 1], size * width, size * .85 * width, full=2.2, start=.25, rows=9, leaf=ROUND,
                 weights=weights))
    return locks


def ties(idol):
    """What holds a tail together."""
    color = {'a': 'unit_a_light', 'b': 'unit_b', 'e': 'pink'}.get(idol['unit'], 'gold')
    band = lambda points: limb([points[0], np.add(points[0],
                                                  np.subtract(points[1], points[0]) * .35)], [.036, .034], CLOTH[color],
                               HEAD, 9, (0, 0, 1), .008, .008)
    return {'pony': lambda: [band(PONY)], 'twin': lambda: [band(TWIN), band(TWIN).mirrored()]}.get(idol['back'], list)()


def strands(wavy=0.0):
    """Two long locks that fall over the shoulders in front."""
    way = lambda s: [[s * .215, 1.20, .09], [s * .24, 1.04, .10], [s * (.225 + wavy), .88, .13],
                     [s * (.205 - wavy), .74, .14], [s * (.20 + wavy), .62, .13]]
    return [lock(way(side), .05, weights=swing) for side in (-1, 1)]


PONY = [.18, 1.30, -.10], [.26, 1.34, -.12], [.35, 1.31, -.13], [.41, 1.17, -.13], [.41, .99, -.11], [.35, .80, -.07]
TWIN = [.18, 1.04, -.10], [.25, 1.035, -.11], [.32, .98, -.11], [.36, .87, -.10], [.35, .75, -.08], [.29, .63, -.05]
SPIKES = ((-14, 34, .10), (14, 42, .13, 46), (-40, 28, .09), (42, 30, .10), (-66, 22, .08, 44, 1), (68, 20, .09, 44, 1),
          (-30, 58, .12), (32, 62, .11), (2, 70, .10), (-94, 22, .08, 40, 1.4), (96, 26, .08, 40, 1.4),
          (-80, 48, .10, 44, 1), (84, 50, .11, 44, 1), (-120, 40, .08, 34), (122, 38, .08, 34))
CURLS = *((side * a, e, size, lift)
          for side in (-1, 1)
          for a, e, size, lift in ((66, 0, .056, .012), (55, 20, .064, .014), (29, 28, .066, .014), (74, 34, .074, 0),
                                   (42, 50, .084, -.008))), (0, 30, .066, .014), (0, 55, .086, -.008)

# By the names that the portraits use: hair in front, behind, and over the shoulders. Where the living character has
# another cut that is here, too, the figure has it as well.
FRONT = {
    'sweep': lambda: fringe((52, -150), (100, -20, .06), (70, -44, .055), (114, 56, .04), (28, -40, .05),
                            (-16, -30, .06), (-58, -20, .062), (-96, -6, .06), (-114, 54, .045)),
    'center': lambda: fringe((0, -158), *both((114, 70, .045), (102, 0, .06), (70, -30, .06), (34, -52, .05))),
    'straight': lambda: fringe((0, -186), *both((112, 88, .044)), *both((92, -20, .05), (56, -26, .05),
                                                                        (18, -28, .05)), blunt=.35),
    'side': lambda: fringe((66, -142), (98, -14, .058), (114, 50, .045), (22, -48, .055), (-24, -34, .062),
                           (-66, -18, .064), (-100, 0, .06), (-114, 62, .045)),
    'spiky': lambda: fringe((0, -180), *both((114, 44, .045), (102, -4, .055)), (70, -24, .055), (-66, -18, .06),
                            (-26, -34, .055), (34, -14, .062), lift=.035) + [spike(*s) for s in SPIKES],
    'curly': lambda: [puff(*curl) for curl in CURLS],
}
BACK = {
    'short': lambda: [shell(.95, flare=-.045)],
    'bob': lambda: [shell(.905, point=.022, lift=.05, face=54)],
    'flip': lambda: [shell(.90, point=.045, lift=.05, flare=.055, face=54)],
    'neat': lambda: [shell(.905, point=.018, lift=.046, flare=-.02, face=54)],
    'long': lambda: [shell(.56, flare=.05)],
    'spiky': lambda: [shell(.98, lobes=12, point=.09, flare=.05, groove=.02)],
    'curly': lambda: [shell(.91, lobes=10, point=.012, lift=.055, flare=.01, groove=.03, face=54)],
    'crisp': lambda: [shell(1.02, lobes=12, point=.04, flare=-.03)],
    'pony': lambda: [shell(.97, flare=-.055)] + tail(PONY, .088),
    'twin': lambda: [shell(.97, flare=-.055, lobes=12)] + tail(TWIN, .082) + tail(TWIN, .082, -1),
}
OVER = {'none': lambda: [], 'long': strands, 'wavy': lambda: strands(.022)}


def picture(idol):
    """Across a lock, with thin lines at its sides; along it, from root to end. The last of it is the inside."""
    light, dark, strip = idol['hair'], idol['shade'], np.zeros((128, 64, 3), np.uint8)
    for y in range(64):
        tones = [mix(light, dark, .95)] * 2 if y > 54 else [
            mix(light, dark, .3 *
                (y / 54) ** 2), mix(light, dark, .5 + .25 * y / 54)
        ]
        for row, tone in zip((y, y + 64), tones):
            strip[row] = rgb(tone)
            strip[row, [0, 1, 62, 63]] = rgb(mix(tone, dark, .5))
    return png(strip)


def hair(drawing, idol):
    """The hair and, as a second material, what is worn on it."""
    back = BACK.get(idol['haircut'], BACK[idol['back']])
    surfaces = [
        on_head('hair', join(FRONT[idol['front']]() + back() + OVER[idol['over']]()), picture(idol), 'toon_hair')
    ]
    worn = ornament(idol['extra']) + ties(idol)
    return surfaces + ([on_head('ornament', join(worn), drawing.palette(COLORS), 'toon')] if worn else [])
