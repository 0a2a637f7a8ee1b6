"""Clothes: each is a shape of a few numbers, CUTS says which of them a costume has. Their pictures are in content/art/figure."""
import numpy as np

from mesh import around, ball, bow_loop, join, limb, smooth, tube
from skeleton import ARM, ELBOW, PLACE, SHOULDER
from trunk import TRUNK, arm, leg, ring, spine, trunk

# Places on the sheet of a costume: left, top, width, height. Below them lie plain colours.
PIECES = {
    'torso': (0, 0, 512, 192), 'sleeve': (0, 192, 256, 96), 'skirt': (256, 192, 256, 96), 'leg': (0, 288, 256, 128),
    'shorts': (256, 288, 256, 64), 'seat': (256, 292, 256, 4), 'cape': (256, 352, 256, 64)
}
SWATCH = {
    name: ((i * 32 + 14) / 512, 460 / 512, 4 / 512, 4 / 512)
    for i, name in enumerate(('skin', 'neck', 'bow', 'knot', 'shoe', 'sole', 'white', 'gold', 'hem'))
}

# How costumes are cut.
#   jacket   its hem, and how wide it is            skirt   its hem, flare and pleats, and where it begins
#   sleeve   radius at shoulder, elbow and cuff, length    belt    its height
#   cape     how far it falls, and its point        bow     size, height, how far in front
#   shoe     low, sneaker, boot or clog             lower   what is worn in place of a skirt or of shorts
#   wrap     a long, narrow skirt: its hem, and how wide
#   ribbon   on the back: size, height, how far its ends stand out
CUTS = {
    'a': {
        'jacket': (.55, .006), 'sleeve': (.046, .050, .046, .305), 'skirt': (.375, .105, 14), 'cape': (.085, .06),
        'bow': (.055, .80, .032)
    },
    'b': {
        'jacket': (.49, .014), 'sleeve': (.050, .066, .082, .27), 'skirt': (.385, .085, 12), 'bow': (.03, .655, .028),
        'belt': (.63,), 'shoe': 'boot'
    },
    'c': {
        'jacket': (.555, .004), 'sleeve': (.052, .060, .040, .305), 'skirt': (.375, .10, 10), 'bow': (.038, .852, .012)
    },
    'd': {
        'jacket': (.55, .006), 'sleeve': (.046, .047, .050, .31), 'skirt': (.365, .10, 10), 'frill': (), 'shoe': 'boot'
    },
    'e': {
        'jacket': (.57, .002), 'sleeve': (.045, .058, .062, .30), 'skirt': (.355, .12, 8), 'cape': (.15, .02),
        'bow': (.05, .845, .034)
    },
    'lesson': {
        'jacket': (.49, .012), 'sleeve': (.050, .060, .062, .135), 'shoe': 'sneaker',
        'lower': {'skirt': 'tights', 'shorts': 'long'}
    },
    # Every day.
    'cardigan': {
        'jacket': (.545, .026), 'sleeve': (.052, .058, .050, .320), 'skirt': (.375, .095, 14, .60), 'cape': (.035, .03),
        'bow': (.046, .815, .038)
    },
    'vest': {
        'jacket': (.550, .022), 'sleeve': (.050, .060, .046, .320), 'skirt': (.375, .090, 14, .60), 'cape': (.035, .03)
    },
    'hoodie': {
        'jacket': (.505, .028), 'sleeve': (.052, .060, .046, .320), 'skirt': (.385, .080, 14, .55), 'hood': (),
        'shoe': 'sneaker'
    },
    'knit': {
        'jacket': (.515, .020), 'sleeve': (.054, .066, .050, .325), 'skirt': (.365, .095, 10, .56), 'collar': ()
    },
    'track': {
        'jacket': (.515, .020), 'sleeve': (.052, .060, .048, .320), 'skirt': (.385, .085, 12, .58), 'collar': (),
        'shoe': 'sneaker'
    },
    'blouse': {
        'jacket': (.57, .004), 'sleeve': (.060, .072, .042, .310), 'skirt': (.355, .105, 9), 'collar': (),
        'bow': (.052, .815, .022), 'shoe': 'boot'
    },
    'apron': {
        'jacket': (.53, .010), 'sleeve': (.050, .060, .046, .320), 'skirt': (.365, .095, 10, .60), 'cape': (.035, .03),
        'bow': (.038, .815, .038), 'ribbon': (.070, .630, .070)
    },
    'pinafore': {
        'jacket': (.57, .004), 'sleeve': (.060, .070, .042, .310), 'skirt': (.355, .110, 10), 'cape': (.035, .03),
        'bow': (.044, .815, .038)
    },
    'coat': {
        'jacket': (.55, .016), 'sleeve': (.052, .060, .058, .315), 'skirt': (.29, .070, 5),
        'belt': (.63,), 'lower': {'shorts': 'skirt'}
    },
    'work': {
        'jacket': (.49, .014), 'sleeve': (.050, .066, .082, .27), 'belt': (.63,),
        'lower': {'skirt': 'long', 'shorts': 'long'}
    },
    'school': {
        'jacket': (.535, .014), 'sleeve': (.050, .055, .047, .315), 'skirt': (.375, .090, 12, .58),
        'bow': (.034, .835, .012), 'lower': {'shorts': 'long'}
    },
    'summer': {
        'jacket': (.545, .012), 'sleeve': (.052, .062, .058, .115), 'skirt': (.375, .100, 12, .58), 'cape': (.070, .055),
        'bow': (.042, .800, .034)
    },
    'robe': {
        'jacket': (.60, .010), 'sleeve': (.056, .080, .100, .290), 'skirt': (.13, .085, 9, .67), 'belt': (.655,),
        'lower': {'shorts': 'skirt'}
    },
    'evening': {
        'jacket': (.55, .006), 'sleeve': (.046, .047, .050, .31), 'skirt': (.365, .10, 10), 'frill': (),
        'shoe': 'boot', 'lower': {'shorts': 'long'}
    },
    'yukata': {
        'jacket': (.60, .010), 'sleeve': (.056, .084, .108, .285), 'wrap': (.115, .034), 'obi': (), 'shoe': 'clog',
        'lower': {'shorts': 'tights', 'skirt': 'tights'}
    },
    # What only one of them wears.
    'gown': {
        'jacket': (.57, .002), 'sleeve': (.064, .078, .046, .125), 'skirt': (.325, .125, 9), 'cape': (.030, .02),
        'bow': (.040, .825, .036), 'ribbon': (.085, .610, .085)
    },
    'sundress': {
        'jacket': (.57, .002), 'sleeve': (.040, .036, .029, .10), 'skirt': (.335, .115, 8),
        'ribbon': (.060, .615, .060), 'shoe': 'sneaker'
    },
    'duffle': {
        'jacket': (.50, .020), 'sleeve': (.054, .064, .060, .315), 'skirt': (.345, .072, 5, .60), 'scarf': (),
        'shoe': 'boot', 'lower': {'shorts': 'long'}
    },
    'jacket': {
        'jacket': (.515, .030), 'sleeve': (.056, .068, .050, .315), 'skirt': (.385, .085, 12, .58), 'shoe': 'sneaker',
        'lower': {'shorts': 'long'}
    },
    'dress': {
        'jacket': (.57, .002), 'sleeve': (.040, .036, .029, .10), 'skirt': (.235, .165, 9), 'ribbon': (.105, .620, .125)
    },
}


def piece(name):
    x, y, width, height = PIECES[name]
    return (x + 1.5) / 512, (y + 1.5) / 512, (width - 3) / 512, (height - 3) / 512  # its neighbours keep off


def jacket(hem, wider):
    heights = np.concatenate([TRUNK[:5, 0], np.linspace(.72, hem, 6)])
    rows = [ring(y, *trunk(y, wider * (smooth(.86 - y, 0, .1) + 1.4 * smooth(.62 - y, 0, .12)))) for y in heights]
    return tube([*rows, rows[-1] * [.8, 1, .8]], piece('torso'), spine(np.append(heights, hem)))


def sleeve(shoulder, elbow, cuff, length):
    inner = np.linspace(ELBOW - .03, ELBOW + .03, 3) if length > ELBOW + .05 else []
    reach = np.concatenate([[-.045, -.03, -.01, .015, .05, .09], inner,
                            np.linspace(ELBOW + .06, length, 3) if len(inner) else [length]])
    size = np.interp(reach, [0, min(.12, length * .7), length], [shoulder, elbow, cuff]) * np.interp(
        reach, [-.045, -.03, -.01, .015, .05], [.2, .55, .82, .95, 1])
    return limb(SHOULDER + np.outer(reach, ARM), size, piece('sleeve'), arm(reach), sides=12, across=(0, 0, -1),
                end=-.02)


def skirt(hem, flare, pleats, top=.625):
    """A skirt in pleats. It follows six springs: two in front, two at the sides, two behind."""
    angle, rows = np.linspace(0, 2 * np.pi, pleats * 4, endpoint=False), []
    for t in np.linspace(0, 1, 6):
        y = top + (hem - top) * t
        width, depth, forward = trunk(max(y, .53), .004 + flare * t ** .8)
        fold = 1 + np.cos(angle * pleats) * .055 * t
        rows.append(
            np.stack([-np.sin(angle) * width * fold,
                      np.full(len(angle), y), -np.cos(angle) * depth * fold + forward], 1))
    mesh = tube(rows, piece('skirt'), {'j_pelvis_c': 1})
    x, y, z = mesh.position.T
    azimuth, loose = np.degrees(np.arctan2(x, z)), smooth(top - y, .04, .16)
    mesh.weights = {'j_pelvis_c': 1 - loose}
    for bone, at in (('a_l', 30), ('b_l', 90), ('c_l', 150), ('a_r', -30), ('b_r', -90), ('c_r', -150)):
        mesh.weights[f'j_skirt_{bone}'] = loose * np.clip(1 - np.abs((azimuth - at + 180) % 360 - 180) / 60, 0, 1)
    return mesh


def wrap(hem, wider):
    """A long, narrow skirt from the waist on. It follows the legs, so that she can walk and sit in it."""
    y = np.linspace(.67, hem, 11)
    width, depth, forward = trunk(np.maximum(y, .53), .012 + wider * smooth(.67 - y, 0, .5))
    mesh = tube([ring(*level) for level in zip(y, width, depth, forward)], piece('skirt'), {'j_pelvis_c': 1})
    x, y, _ = mesh.position.T
    loose, shin, left = smooth(.60 - y, 0, .14), smooth(.32 - y, 0, .12), smooth(x, -.07, .07)
    mesh.weights = {'j_pelvis_c': 1 - loose}
    for end, side in (('l', left), ('r', 1 - left)):
        mesh.weights |= {f'j_upperleg_{end}': loose * side * (1 - shin), f'j_lowerleg_{end}': loose * side * shin}
    return mesh


def trousers(hem, top, end):
    """One leg of them, and the seat. Short ones are worn under skirts, too."""
    legs, seat = np.linspace(.50, hem, 5 if hem > .2 else 10), np.array([.60, .55, .50, .455, .43])
    sizes = (.086, .068), (.100, .078), (top + .052, .084), (top + .045, .076), (.05, .04)
    forward = np.interp(legs, [.08, .285, .5], [-.010, .006, 0])
    return [
        limb(np.stack([legs * 0 + PLACE['j_upperleg_l'][0] + .002, legs, forward], 1),
             np.interp(legs, [hem, .43, .50], [end, top, top - .018]), piece('shorts'), leg(legs), 12, end=-.01),
        tube([ring(y, *size) for y, size in zip(seat, sizes)], piece('seat'), {'j_pelvis_c': 1})
    ]


def cape(drop, point):
    """A collar that lies on the shoulders and falls from them, in front by `point` longer."""
    rows, (x, z) = [], around(32)
    for t in np.linspace(0, 1, 6):
        y = .888 - .03 * t - drop * t ** 1.5 - point * np.maximum(z, 0) ** 6 * t
        width, depth, forward = trunk(np.minimum(y, .88), .010 + .035 * t)
        rows.append(np.stack([x * (width + .02 * t), y, z * depth + forward], 1))
    return [tube(rows, piece('cape'), {'j_chest_c': 1})]


def bow(size, y, out):
    front, chest = trunk(y, out)[1], spine(y)
    loop = bow_loop(size, SWATCH['bow'], chest, (0, y, front))
    tail = limb(
        [[.002, y, front - .002], [size * .3, y - size * .6, front + .004], [size * .52, y - size * 1.3, front]],
        [[size * .1, .005], [size * .2, .006], [size * .3, .004]], SWATCH['bow'], chest, sides=6, end=.002)
    return [
        loop,
        loop.mirrored(), tail,
        tail.mirrored(),
        ball((0, y, front + .006), np.multiply([.2, .22, .16], size), SWATCH['knot'], chest, 7, 4)
    ]


def sash(middle, tall=.028, out=.012, color='knot'):
    y = middle + np.array([tall, tall - .006, .006 - tall, -tall])
    wider = np.array([out, out + .012, out + .012, out])
    return [tube([ring(*level) for level in zip(y, *trunk(y, wider))], SWATCH[color], spine(y))]


def ribbon(size, y, out):
    """A large bow on the back. Its ends fall over the skirt, which holds them that far out."""
    back, hips = trunk(y, .016)[1], spine(y)
    loop = bow_loop(size, SWATCH['bow'], hips, (0, y, back))
    tail = limb([[.006, y, back], [size * .28, y - size * .7, back + out * .6],
                 [size * .42, y - size * 1.5, back + out]],
                [[size * .12, .005], [size * .2, .006], [size * .26, .004]], SWATCH['bow'], hips, sides=6, end=.002)
    knot = ball((0, y, back + .008), np.multiply([.2, .24, .16], size), SWATCH['knot'], hips, 7, 4)
    around_her = [[-1, 0, 0], [0, 1, 0], [0, 0, -1]]
    return [part.moved(around_her, 0) for part in (loop, loop.mirrored(), tail, tail.mirrored(), knot)]


def obi():
    """A wide belt with a cord, bound to a bow behind."""
    return [*sash(.655, .052, .010, 'bow'), *sash(.655, .010, .016), *ribbon(.088, .665, .028)]


def collar(wide=.066, thick=.018, color='hem'):
    """It stands around the neck."""
    turn = np.linspace(-np.pi, np.pi, 17)
    return [
        limb(np.stack([np.sin(turn) * (wide + .010), .886 - .010 * np.cos(turn), np.cos(turn) * wide * .84 - .008], 1),
             np.full(17, thick), SWATCH[color], {'j_chest_c': 1}, 8, (0, 1, 0))
    ]


def scarf():
    """Wound around the neck, one end in front."""
    chest = {'j_chest_c': 1}
    end = limb([[.030, .885, .070], [.040, .83, .098], [.044, .75, .112], [.044, .69, .104]],
               [[.022, .010], [.030, .010], [.034, .009], [.035, .008]], SWATCH['bow'], chest, 8, end=.002)
    fringe = limb([[.044, .692, .104], [.044, .672, .102]], [[.035, .008], [.036, .007]], SWATCH['knot'], chest, 8,
                  end=.002)
    return [*collar(.074, .026, 'bow'), end, fringe]


def frill():
    """A frill on the chest, and epaulettes."""
    falls = [
        ball((0, y, trunk(y)[1] + .014), (width, .022, .016), SWATCH['white'], spine(y), 9, 4)
        for y, width in ((.845, .030), (.815, .035), (.78, .040))
    ]
    epaulette = ball(SHOULDER + [.012, .034, 0], (.046, .017, .046), SWATCH['gold'],
                     {'j_chest_c': .5, 'j_upperarm_l': .5}, 10, 4)
    return [
        *falls,
        ball((0, .872, .045), (.014, .016, .010), SWATCH['bow'], {'j_chest_c': 1}, 6, 4), epaulette,
        epaulette.mirrored()
    ]


def hood():
    """It lies on the back, its edge around the neck. Two strings hang in front."""
    turn = np.linspace(-np.pi, np.pi, 15)
    edge = limb(np.stack([np.sin(turn) * .088, .880 - .020 * np.cos(turn),
                          np.cos(turn) * .064 - .012], 1), np.interp(np.abs(turn), [0, np.pi], [.017, .027]),
                SWATCH['hem'], {'j_chest_c': 1}, 7, (0, 1, 0))
    bag = ball((0, .838, -.080), (.094, .072, .048), SWATCH['bow'], {'j_chest_c': 1}, 10, 6)
    string = limb([[.026, .862, .050], [.030, .82, .086], [.028, .765, .100]], [.0045, .0045, .0055], SWATCH['white'],
                  {'j_chest_c': 1}, 5, end=.004)
    return [edge, bag, string, string.mirrored()]


def shoe(kind):
    x, foot = PLACE['j_foot_l'][0], {'j_foot_l': 1}
    thick = 1.5 if kind == 'sneaker' else 1
    upper = limb([[x, .040, -.052], [x, .043, -.02], [x, .040, .025], [x, .034, .068]],
                 [[.031, .036], [.037, .042], [.043, .038], [.039, .028]], SWATCH['shoe'], foot, 10, start=.014,
                 end=.022)
    sole = limb([[x, .010 * thick, z] for z in (-.050, -.02, .025, .072)],
                np.multiply([[.031, .010], [.037, .010], [.045, .010], [.040, .010]], [1, thick]), SWATCH['sole'], foot,
                start=.014, end=.022, square=4)
    if kind == 'low':
        return [
            upper, sole,
            limb([[x, .098, -.012], [x, .075, -.014]], [.040, .042], SWATCH['white'], leg(np.array([.09, .07])), 10,
                 start=.003, end=.003)
        ]
    if kind == 'sneaker':
        ankle = limb([[x, .096, -.014], [x, .070, -.016]], [.041, .044], SWATCH['shoe'], leg(np.array([.07, .06])), 10,
                     start=.003, end=.003)
        return [
            upper, sole, ankle,
            limb([[x, .088 - i * .012, .026 + i * .014] for i in range(3)], [[.020, .006]] * 3, SWATCH['white'], foot,
                 6, start=.003, end=.003)
        ]
    if kind == 'clog':
        bare = limb([[x, .062, -.045], [x, .062, -.02], [x, .060, .025], [x, .052, .064]],
                    [[.026, .026], [.031, .030], [.036, .024], [.032, .016]], SWATCH['skin'], foot, 10, start=.012,
                    end=.016)
        board = limb([[x, .032, z] for z in (-.056, -.02, .025, .078)],
                     [[.034, .008], [.038, .008], [.042, .008], [.038, .008]], SWATCH['sole'], foot,
                     start=.006, end=.008, square=4)
        teeth = [ball((x, .014, z), (.036, .016, .012), SWATCH['sole'], foot, 8, 3) for z in (-.028, .036)]
        strap = limb([[x - .038, .054, -.002], [x - .018, .082, .030], [x, .076, .056], [x + .018, .082, .030],
                      [x + .038, .054, -.002]], [.007] * 5, SWATCH['shoe'], foot, 6, (0, 1, 0))
        return [bare, board, *teeth, strap]
    heights = np.array([.20, .193, .15, .10, .05])
    return [
        upper, sole,
        limb([[x, y, -.010] for y in heights], [.052, .054, .049, .046, .042], SWATCH['shoe'], leg(heights), 10),
        limb([[x, .208, -.010], [x, .190, -.010]], [.055, .056], SWATCH['knot'], {'j_lowerleg_l': 1}, 10, start=0,
             end=0)
    ]
