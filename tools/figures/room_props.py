"""Things of a film's waiting room: what the producer brings, and what they sit on. Each stands on the origin and is a
little larger than life, so that it is known at a glance."""
import numpy as np

from mesh import around, ball, join, limb, tube
from props import COLORS, NONE, block, color, disc, tilted
from surface import plain


def made(name, drawing, parts):
    return [plain(name, join(parts), drawing.palette(COLORS))]


def bowl(levels, tone, sides=20):
    """A round vessel, from below: (radius, height) for each ring."""
    x, z = around(sides)
    return tube([np.stack([x * r, np.full(sides, y), z * r], 1) for r, y in levels], color(tone), NONE)


def ring(middle, radius, thick, tone):
    """A handle that is seen from the front."""
    angle = np.linspace(0, 2 * np.pi, 15)
    path = np.stack([np.cos(angle) * radius, np.sin(angle) * radius, np.zeros(15)], 1) + middle
    return limb(path, [thick] * 15, color(tone), NONE, 8, across=(0, 0, 1))


def present(drawing):
    """From somebody who watches every film."""
    parts = [block((-.12, 0, -.10), (.12, .15, .10), 'pink'), block((-.13, .14, -.11), (.13, .185, .11), 'pink'),
             block((-.026, -.001, -.104), (.026, .19, .104), 'gold_light'), block((-.134, .146, -.022), (.134, .19, .022), 'gold_light')]
    for side in (-1, 1):
        path = np.array([[0, .19, 0], [.05, .235, .01], [.095, .24, .012], [.085, .205, .012], [.02, .192, .006]]) * [side, 1, 1]
        parts.append(limb(path, [(.016, .012), (.024, .016), (.024, .016), (.020, .014), (.012, .010)], color('gold'), NONE, 8,
                          across=(0, 0, 1), start=.004, end=.004))
    parts.append(ball((0, .20, .008), (.024, .020, .020), color('gold'), NONE, 10))
    return made('present', drawing, parts)


def candy(drawing):
    """A lozenge in its paper."""
    parts = [ball((0, .10, 0), (.080, .070, .060), color('mint'), NONE, 18, 9)]
    parts += [limb([[x, .045, .034], [x + .012, .10, .062], [x, .155, .034]], [.008, .011, .008], color('white'), NONE, 8) for x in (-.035, .012)]
    for side in (-1, 1):
        fan = np.array([[.070, .10, 0], [.090, .10, 0], [.150, .10, 0]]) * [side, 1, 1]
        parts.append(limb(fan, [(.016, .016), (.024, .014), (.062, .010)], color('mint'), NONE, 10, across=(0, 1, 0), end=.004))
        parts.append(disc((side * .126, .10, .012), .012, 'white'))
    return made('candy', drawing, parts)


def tissues(drawing):
    parts = [block((-.15, 0, -.085), (.15, .105, .085), 'blue_light'), block((-.152, .035, -.087), (.152, .055, .087), 'white'),
             block((-.075, .102, -.026), (.075, .110, .026), 'ink_soft', 2.5)]
    sheet = np.array([[0, .10, 0], [-.012, .15, .006], [.016, .195, 0], [.004, .235, -.004]])
    parts.append(limb(sheet, [(.050, .016), (.062, .020), (.050, .014), (.016, .006)], color('white'), NONE, 12, end=.006))
    return made('tissues', drawing, parts)


def teapot(drawing):
    parts = [bowl(((.001, 0), (.062, 0), (.098, .040), (.102, .075), (.080, .118), (.045, .134), (.001, .136)), 'leaf'),
             bowl(((.001, .128), (.050, .130), (.036, .150), (.001, .156)), 'white'), ball((0, .166, 0), (.016, .016, .016), color('gold_light'), NONE, 10),
             limb([[.085, .050, 0], [.130, .072, 0], [.150, .115, 0], [.176, .128, 0]], [.026, .019, .015, .013], color('leaf'), NONE, 10,
                  across=(0, 0, 1), end=.002),
             ring((-.112, .078, 0), .042, .011, 'leaf')]
    return made('teapot', drawing, parts + [disc((0, .07, .095), .028, 'white'), disc((0, .07, .101), .014, 'leaf')])


def vessel(drawing, name, tone, inside, deep):
    """A cup on its saucer; what is in it steams."""
    parts = [bowl(((.001, 0), (.075, .002), (.100, .016), (.096, .020), (.060, .010), (.001, .010)), 'gold_light'),
             bowl(((.001, .014), (.036, .014), (.058, deep * .5), (.066, deep), (.060, deep), (.052, deep - .012), (.001, deep - .012)), tone),
             bowl(((.056, deep - .013), (.050, deep - .010), (.001, deep - .009)), inside), ring((.078, deep * .58, 0), .026, .009, tone)]
    for x, high in ((-.018, .050), (.016, .066)):
        path = [[x + .012 * np.sin(t * 2 * np.pi), deep + .012 + high * t, 0] for t in np.linspace(0, 1, 7)]
        parts.append(limb(path, [.003, .006, .007, .007, .007, .006, .003], color('off'), NONE, 6))
    return made(name, drawing, parts)


def script(drawing):
    """Tonight's lines, with a ribbon where she stopped."""
    parts = [tilted(block((-.092, 0, -.015), (.092, .235, .015), 'unit_d_light'), -14, (0, .004, 0)),
             tilted(block((-.084, .006, -.012), (.098, .229, .012), 'white'), -14, (0, .004, 0)),
             tilted(block((-.058, .150, .013), (.062, .192, .019), 'white'), -14, (0, .004, 0)),
             tilted(block((-.093, -.001, -.017), (-.068, .236, .017), 'ink'), -14, (0, .004, 0)),
             tilted(block((.030, -.045, .004), (.046, .030, .008), 'pink'), -14, (0, .030, .006))]
    parts += [tilted(block((-.040, y, .014), (.044, y + .010, .018), 'ink_soft'), -14, (0, .004, 0)) for y in (.118, .092)]
    return made('script', drawing, parts)


def lunch(drawing):
    """Rice with a plum, and three things beside it; tilted, so that one sees them."""
    x, z = .165, .115
    parts = [block((-x, 0, -z), (x, .050, z), 'ink'), block((-x + .014, .030, -z + .014), (-.006, .056, z - .014), 'white'),
             block((.008, .030, .008), (x - .014, .058, z - .014), 'gold'), block((.008, .030, -z + .014), (.074, .060, -.006), 'leaf'),
             block((.086, .030, -z + .014), (x - .014, .062, -.006), 'roof'), ball((-.082, .058, 0), (.024, .012, .024), color('pink'), NONE, 12)]
    return made('lunch', drawing, [tilted(part, 52, (0, .095, 0)) for part in parts])


def stool(drawing):
    """As high as somebody who sits wants it."""
    parts = [block((-.19, .225, -.17), (.19, .290, .15), 'roof', 5), block((-.175, 0, -.155), (.175, .232, .135), 'wood_deep', 7)]
    return made('stool', drawing, parts + [block((-.125, .055, .128), (.125, .175, .142), 'wood', 7), disc((0, .115, .14), .018, 'gold_light')])


ROOM = {
    'ch_obj_0300011': teapot, 'ch_obj_0300012': lambda drawing: vessel(drawing, 'cup', 'leaf', 'gold', .078),
    'ch_obj_0300013': script, 'ch_obj_0300014': lambda drawing: vessel(drawing, 'mug', 'wood', 'wood_deep', .115),
    'ch_obj_0300015': lunch, 'ch_obj_0300016': present, 'ch_obj_0300017': candy, 'ch_obj_0300018': tissues, 'prop_room_stool': stool
}
