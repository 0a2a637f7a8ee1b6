"""Things that play in films. What is held stands before the chest, in both hands; the viewer sees its front."""
import numpy as np

from mesh import Mesh, ball, join, limb
from props import COLORS, NONE, block, color, disc, pole
from surface import plain


def sheet(name):
    """A sheet of paper that shows {film_NAME}."""
    corners = np.array([(-.15, -.105, 0), (.15, -.105, 0), (.15, .105, 0), (-.15, .105, 0)])
    uv = np.array([(.005, .995), (.995, .995), (.995, .005), (.005, .005)])
    front = Mesh(corners + [0, 0, .003], uv, [(0, 1, 2), (0, 2, 3)], NONE)
    back = Mesh(corners - [0, 0, .003], np.full((4, 2), .03), [(2, 1, 0), (3, 2, 0)], NONE)

    def made(drawing):
        return [plain(name, join([front, back]), drawing.two_tones(f'{{film_{name}}}', '0 0 300 210', 600, 420, {}))]
    return made


def clock(drawing):
    """An alarm clock that goes again."""
    parts = [disc((0, 0, -.03), .115, 'gold', .05), disc((0, 0, .02), .098, 'white'), disc((0, 0, .030), .012, 'ink'),
             pole((0, 0, .031), (0, .072, .031), .006, 'ink'), pole((0, 0, .031), (.045, .028, .031), .007, 'ink')]
    parts += [disc((.083 * np.sin(a), .083 * np.cos(a), .025), .007, 'ink_soft', .004) for a in np.arange(0, 6.2, np.pi / 6)]
    for x in (-.065, .065):
        parts += [ball((x, .125, 0), (.042, .032, .032), color('gold_light'), NONE, 12, 6), pole((x, -.09, 0), (x * 1.35, -.135, 0), .011, 'gold')]
    return [plain('clock', join(parts), drawing.palette(COLORS))]


def cat(drawing):
    """It has had a whole tuna, and sits on the floor."""
    coat, pale = color('gold'), color('white')
    parts = [ball((0, .145, 0), (.175, .150, .150), coat, NONE, 20, 10), ball((0, .125, .045), (.125, .112, .120), pale, NONE, 18, 9),
             ball((0, .325, .03), (.125, .102, .100), coat, NONE, 20, 10), ball((0, .292, .085), (.058, .038, .052), pale, NONE, 14, 7),
             ball((0, .312, .135), (.013, .009, .008), color('pink'), NONE, 8, 5)]
    for side in (-1, 1):
        parts += [limb([[side * .075, .385, .03], [side * .088, .425, .03], [side * .096, .465, .03]], [.040, .026, .004], coat, NONE, 10, start=.004, end=.002),
                  ball((side * .062, .028, .135), (.042, .030, .055), pale, NONE, 10, 6),
                  # Eyes shut, as one does after a meal.
                  pole((side * .074, .338, .120), (side * .052, .349, .128), .0055, 'ink'), pole((side * .052, .349, .128), (side * .030, .338, .130), .0055, 'ink')]
        parts += [pole((side * .075, .300 + y, .105), (side * .150, .305 + 2 * y, .085), .0022, 'ink_soft') for y in (-.008, .008)]
    parts += [limb([[.13, .05, -.06], [.22, .05, -.02], [.235, .06, .07], [.19, .07, .13]], [.034, .034, .032, .022], coat, NONE, 10, across=(0, 1, 0), start=.01, end=.02)]
    return [plain('cat', join(parts), drawing.palette(COLORS))]


FILM = {'prop_clock': clock, 'prop_cat': cat} | {f'prop_{name}': sheet(name) for name in ('letter', 'notice', 'plan')}
