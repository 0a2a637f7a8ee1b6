"""Head and face. Places on the face are those of the portraits: units of UNIT metres, y down, between the eyes."""
import numpy as np

from mesh import around, join, limb, smooth, tube, unit
from surface import MIDDLE, on_head, patterns

UNIT, EYES = .0018, 1.096  # the height of the eyes in metres
CENTER, SIZE = np.array(MIDDLE), np.array([.224, .243, .213])
HEAD = {'j_head_c': 1}


def fullness(y):
    """How much wider than an egg the head is: it has soft cheeks that reach down to a small chin."""
    return 1 + .13 * smooth(-y, .02, .7) - .12 * smooth(-y, .75, 1)


def surface(direction, lift=0.0):
    """The point of the head in a direction, so far above the skin."""
    x, y, z = np.moveaxis(unit(direction), -1, 0)
    flat, nose = np.exp(-(x ** 2 + (y + .1) ** 2) / .5), np.exp(-((x / .07) ** 2 + ((y + .27) / .09) ** 2))
    deep = z * (1 + (z > 0) * (.03 * nose - .06 * flat * z)) + .10 * smooth(-y, .45, .95)
    shape = np.stack([x * fullness(y), y * (1 - .22 * smooth(-z) * (y < 0)), deep], -1) * SIZE
    return CENTER + shape + unit(shape) * np.asarray(lift)[..., None]


def toward(x, y):
    """The direction of a place on the face."""
    up = np.clip((EYES - np.asarray(y, float) * UNIT - CENTER[1]) / SIZE[1], -.98, .98)
    room = np.sqrt(1 - up ** 2)
    side = np.clip(np.asarray(x, float) * UNIT / SIZE[0] / fullness(up), -.995 * room, .995 * room)
    return np.stack([side, up, np.sqrt(1 - up ** 2 - side ** 2)], -1)


def round_head(azimuth, elevation):
    """A direction by its angles: 0 0 is the front, 90 0 the figure's left."""
    a, e = np.radians(azimuth), np.radians(elevation)
    return np.stack(np.broadcast_arrays(np.sin(a) * np.cos(e), np.sin(e), np.cos(a) * np.cos(e)), -1)


def patch(x, y, width, height, second=0, mirrored=False, lift=.0016, cells=6):
    """A piece of the face that shows a pattern: one of the surface's first or of its `second` kind."""
    u = np.linspace(-.5, .5, cells + 1)
    rows = surface(toward(*np.meshgrid(x + u * width, y + u * height)), lift)
    box = (second + .97, .03, -.94, .94) if mirrored else (second + .03, .03, .94, .94)  # patterns keep off their edges
    return tube(rows, box, HEAD, closed=False)


def skin():
    x, z = around(28)
    angles = np.pi * np.linspace(0, 1, 15) ** .72  # more rows for the cheeks than below the hair
    rows = [surface(np.stack([x * np.sin(a), np.full(28, np.cos(a)), z * np.sin(a)], -1)) for a in angles]
    ear = limb([[.212, 1.136, -.01], [.228, 1.118, -.02], [.222, 1.078, -.015], [.206, 1.05, -.005]],
               [[.012, .018], [.016, .036], [.014, .028], [.008, .012]], (.4, .4, .1, .1), HEAD, sides=6, start=.01,
               end=.008)
    return join([tube(rows, (.05, .05, .9, .9), HEAD), ear, ear.mirrored()])


def eyes(drawing, idol, side):
    """The sheet for one eye. `side` is -1 for the right one, which is shown mirrored."""
    cells = {
        int(item['name']): (f'{{small_{item["shape"]}}}', '-50 -56 100 100', item | {'side': str(side)})
        for item in drawing.lists['eye_pattern']
    }
    for item in drawing.lists['brow_pattern']:
        text = f'<g transform="translate(0 {item["down"]}) rotate({item["turn"]} 0 -54)" opacity=".85">{{eyebrow}}</g>'
        cells[int(item['name'])] = text, '-50 -104 100 100', {}
    return drawing.patterns(idol, cells)


def mouths(drawing, idol):
    cells = {
        int(item['name']): (f'{{mouth_{item["shape"]}}}', '-40 60 80 80', {}) for item in drawing.lists['mouth_pattern']
    }
    return drawing.patterns(
        idol,
        cells | {int(item['name']): ('{cheeks}', '-115 -60 230 230', item) for item in drawing.lists['cheek_pattern']})


def face(drawing, idol):
    """Skin, mouth (with cheeks as its second kind of pattern), left and right eye (with brows): the game counts on this order."""
    eye = lambda side: join(
        [patch(side * 56, 6, 108, 116, 0, side < 0),
         patch(side * 57, -58, 104, 104, 1, side < 0, .0022)])
    mouth = join([patch(0, 42, 196, 196, 1, lift=.0008, cells=9), patch(0, 74, 72, 72, cells=3)])
    return [
        on_head('skin', skin(), drawing.two_tones('{head_skin}', '0 0 128 128', 16, 16, idol), 'toon_face'),
        patterns('mouth', mouth, mouths(drawing, idol), _Pattern=5, _CheekPattern=0, cheeks=1, nearer=[.015, .015]),
        patterns('eye_l', eye(1), eyes(drawing, idol, 1), _Pattern=0, _EyebrowPattern=0, cheeks=0, nearer=[.012, .10],
                 _IsLeft=1),
        patterns('eye_r', eye(-1), eyes(drawing, idol, -1), _Pattern=0, _EyebrowPattern=0, cheeks=0, nearer=[.012, .10],
                 _IsLeft=0)
    ]
