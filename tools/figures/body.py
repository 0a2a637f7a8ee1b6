"""The body with its clothes. Pieces overlap like real ones, so that nothing gapes when joints bend."""
import numpy as np

from clothes import (CUTS, SWATCH, bow, cape, collar, frill, hood, jacket, obi, piece, ribbon, sash, scarf, shoe, skirt,
                     sleeve, trousers, wrap)
from mesh import ball, join, limb, smooth
from skeleton import ARM, KNUCKLES, PLACE, SHOULDER, WRIST
from surface import plain
from trunk import arm, leg


def hand():
    """Palm, four fingers side by side of which the first can point alone, and a thumb in front."""
    at = lambda along, forward, inward: SHOULDER + ARM * (WRIST - .008 + along
                                                          ) + [ARM[1] * inward, -ARM[0] * inward, forward]

    def part(path, radii, sides, end, bone='j_hand_l'):
        bent = np.array([0, *[1] * (len(path) - 1)]) if bone != 'j_hand_l' else 0
        return limb(path, radii, SWATCH['skin'],
                    {'j_hand_l': 1 - bent, bone: bent} if bone != 'j_hand_l' else {bone: 1}, sides, (0, 0, 1), end=end)

    palm = part([at(0, 0, 0), at(.018, 0, 0), at(.038, .001, 0),
                 at(.052, .002, .001)], [[.016, .014], [.024, .016], [.029, .016], [.027, .013]], 8, .004)
    thumb = part(
        [at(.012, .018, .002), at(.030, .034, .008), at(.050, .041, .012)], [.0115, .0108, .0085], 6, .006, 'j_thumb_l')
    fingers = [
        part(
            [at(KNUCKLES - .006, z, 0),
             at(KNUCKLES + reach * .5, z * 1.08, .001),
             at(KNUCKLES + reach, z * 1.1, .006)], [.0094, .0094, .0078], 5, .006,
            'j_index_l' if z > .015 else 'j_fingers_l')
        for z, reach in ((-.0205, .028), (-.007, .036), (.007, .038), (.021, .034))
    ]
    return [palm, thumb, *fingers]


def body(drawing, idol, costume='stage'):
    """`costume` is a list of who wears which cut."""
    worn = idol | next(item for item in drawing.lists[costume] if item['name'] in (idol['name'], idol['unit']))
    cut, x = CUTS[worn['cut']], PLACE['j_upperleg_l'][0]
    lower = cut.get('lower', {}).get(worn['lower'], worn['lower'])
    shoes = cut.get('shoe', 'low')
    if (lower, shoes) == ('long', 'boot'):
        shoes = 'low'  # the shafts would show through the trousers
    hem, *sizes = {
        'skirt': (.40, .056, .060), 'shorts': (.325, .064, .068), 'tights': (.30, .064, .060),
        'long': (.085, .064, .047)
    }[lower]
    shape = np.array([(.50, 0, .056), (.45, 0, .058), (.38, .003, .054), (.32, .006, .047), (.285, .008, .044),
                      (.25, .006, .042), (.21, -.002, .045), (.16, -.008, .043), (.11, -.010, .035),
                      (.06, -.010, .032)])  # of a leg: height, how far in front, radius
    y, z, radius = shape[shape[:, 0] < hem + .07].T
    reach = np.array([.06, .12, .15, .17, .19, .23, .28, WRIST])
    reach = reach[reach > cut['sleeve'][3] - .06]
    left_edge, top, width, height = piece('leg')
    above = (len(shape) - len(y)) / (len(shape) - 1)  # what trousers hide isn't there
    leg_piece = left_edge, top + height * above, width, height * (1 - above)
    left = [
        limb(np.stack([y * 0 + x, y, z], 1), radius, leg_piece, leg(y), 10),
        limb(SHOULDER + np.outer(reach, ARM), np.interp(reach, [.06, .17, WRIST], [.033, .028, .019]), SWATCH['skin'],
             arm(reach), across=(0, 0, 1)),
        sleeve(*cut['sleeve']), *hand(), *shoe(shoes)
    ]
    middle = [
        jacket(*cut['jacket']),
        limb([[0, .93, -.012], [0, .89, -.012], [0, .86, -.010]], [.040, .040, .05], SWATCH['neck'],
             {'j_neck_c': [1, .7, 0], 'j_chest_c': [0, .3, 1]}, 10)
    ]
    leg_worn, seat = trousers(hem, *sizes)
    left.append(leg_worn)
    middle += [seat] + ([skirt(*cut['skirt'])] if lower == 'skirt' else [])
    middle += [wrap(*cut['wrap'])] if 'wrap' in cut else []
    for name, shape in (('belt', sash), ('cape', cape), ('bow', bow), ('frill', frill), ('hood', hood),
                        ('obi', obi), ('ribbon', ribbon), ('scarf', scarf), ('collar', collar)):
        if name in cut:
            middle += shape(*cut[name])
    side = join(left)
    sheet = drawing.two_tones('{costume_sheet}', '0 0 512 512', 512, 512, worn)
    return [plain('body', join([*middle, side, side.mirrored()]), sheet)]
