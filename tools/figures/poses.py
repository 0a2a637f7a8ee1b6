"""Poses that motions are put together from: POSE | ANOTHER takes what both say from the second.

A pose says what differs from REST. Turns are pitch (forward), yaw (to the left) and roll, in degrees. Hands are places
beside the resting trunk and move along with the chest, feet are places on the floor with their height; `elbow` is where
the elbow points to. `wrist` bends and twists a hand and leans it to its thumb, `grip` closes its index, the other fingers
and the thumb. `face` has the patterns of eyes, brows and mouth. other(POSE) is the same to the other side.
"""
import numpy as np

RELAXED, OPEN, FIST, POINT, HOLD = (16, 26, 8), (-4, -4, -18), (92, 96, 62), (0, 96, 62), (66, 78, 40)
SINGING = -1  # a mouth that sings along
REST = {
    'turn': (0, ),
    'hip': (0, 0, 0),
    'pelvis': (0, 0, 0),
    'spine': (0, 0, 0),
    'chest': (0, 0, 0),
    'head': (0, 0, 0),
    'face': (0, 0, 5),
    'hand_l': (.19, .535, .06),
    'hand_r': (-.19, .535, .06),
    'elbow_l': (.6, -.2, -.8),
    'elbow_r': (-.6, -.2, -.8),
    'wrist_l': (0, 0, 0),
    'wrist_r': (0, 0, 0),
    'grip_l': RELAXED,
    'grip_r': RELAXED,
    'foot_l': (.066, 0, 0),
    'foot_r': (-.066, 0, 0),
    'toes_l': (0, 10, 0),
    'toes_r': (0, -10, 0),
}


def other(pose):
    swapped = {}
    for name, value in pose.items():
        flips = 1 if name in ('face', 'turn') or name[:4] in ('grip', 'wris') else [1, -1, -1] if name[:4] in (
            'toes', 'pelv', 'spin', 'ches', 'head') else [-1, 1, 1]
        swapped[name[:-2] + {'_l': '_r', '_r': '_l'}.get(name[-2:], name[-2:])] = tuple(np.multiply(value, flips))
    return swapped


def arms(left, right=None):
    """Arms on both sides: right like left, if nothing else is said."""
    return left | other(left if right is None else right)


# Left arms.
UP = {'hand_l': (.37, 1.06, .14), 'elbow_l': (.5, -1, -.2), 'grip_l': OPEN, 'wrist_l': (0, 0, 0)}
HIGH = {'hand_l': (.28, 1.07, .22), 'elbow_l': (.9, -.8, -.1), 'grip_l': OPEN}
OUT = {'hand_l': (.42, .84, .08), 'elbow_l': (.1, -1, -.4), 'grip_l': OPEN}
LOW = {'hand_l': (.33, .62, .10), 'elbow_l': (.5, -.3, -.8), 'grip_l': OPEN, 'wrist_l': (-30, 0, 0)}
FORWARD = {'hand_l': (.13, .84, .31), 'elbow_l': (.8, -1, 0), 'grip_l': OPEN}
ON_HIP = {'hand_l': (.155, .615, .075), 'elbow_l': (1, .2, -.5), 'grip_l': (40, 50, 20), 'wrist_l': (20, 0, 0)}
CHEST = {'hand_l': (.05, .76, .155), 'elbow_l': (1, -.6, 0), 'grip_l': (20, 24, 0)}
FISTS = {'hand_l': (.14, .80, .19), 'elbow_l': (.8, -1, 0), 'grip_l': FIST}
CHEEK = {'hand_l': (.165, .90, .185), 'elbow_l': (.9, -1, .1), 'grip_l': (20, 24, 0), 'wrist_l': (10, 0, 0)}
MIC = {'hand_l': (.095, .84, .225), 'elbow_l': (1, -1, .1), 'grip_l': HOLD, 'wrist_l': (10, 0, 0)}
STICK = {'hand_l': (.36, .98, .14), 'elbow_l': (.8, -1, -.2), 'grip_l': HOLD, 'wrist_l': (-10, 0, 60)}
POINT_UP = {'hand_l': (.35, 1.08, .15), 'elbow_l': (.6, -1, -.1), 'grip_l': POINT}
POINT_OUT = {'hand_l': (.38, .90, .20), 'elbow_l': (.3, -1, 0), 'grip_l': POINT}
POINT_YOU = {'hand_l': (.10, .86, .32), 'elbow_l': (.9, -.8, 0), 'grip_l': POINT}
ACROSS = {'hand_l': (-.13, .86, .24), 'elbow_l': (.9, -.7, .3), 'grip_l': OPEN}
CLASPED = {'hand_l': (.035, .58, .135), 'elbow_l': (1, 0, -.3), 'grip_l': (30, 40, 10)}
BEHIND = {'hand_l': (.05, .57, -.135), 'elbow_l': (1, 0, -.5), 'grip_l': (40, 50, 20)}
FOLDED_UNDER = {'hand_l': (-.075, .705, .105), 'elbow_l': (1, -.7, .1), 'grip_l': (10, 10, 0)}
FOLDED_OVER = {'hand_l': (-.055, .745, .178), 'elbow_l': (1, -.6, .1), 'grip_l': (40, 50, 20)}
HEART = {'hand_l': (.052, .80, .225), 'elbow_l': (1, -.7, 0), 'grip_l': (55, 60, -30)}

# Legs and hips, to the left.
WIDE = {
    'foot_l': (.135, 0, 0), 'foot_r': (-.135, 0, 0), 'hip': (0, -.02, 0), 'toes_l': (0, 24, 0), 'toes_r': (0, -24, 0)
}
STEP = {
    'hip': (.07, -.026, 0), 'pelvis': (0, 8, 8), 'chest': (0, -4, -10), 'foot_l': (.155, 0, .03),
    'foot_r': (-.12, .02, -.03), 'toes_r': (26, -26, 0), 'toes_l': (0, 20, 0)
}
SWAY = {
    'hip': (.052, -.014, 0), 'pelvis': (0, 0, 11), 'chest': (0, 0, -10), 'head': (0, 0, 6), 'foot_l': (.095, 0, 0),
    'foot_r': (-.11, .012, .03), 'toes_r': (14, -20, 0)
}
KNEE = {
    'hip': (-.035, 0, 0), 'foot_l': (.075, .21, .10), 'toes_l': (14, 8, 0), 'foot_r': (-.045, 0, 0),
    'pelvis': (-6, 0, -7), 'chest': (4, 0, 8)
}
KICK = {
    'hip': (-.05, -.008, -.015), 'pelvis': (-8, -12, -6), 'chest': (4, 6, 9), 'foot_l': (.20, .12, .19),
    'toes_l': (-22, 18, 0), 'foot_r': (-.055, 0, 0)
}
BACK = {
    'hip': (-.04, -.015, .015), 'pelvis': (10, 0, -5), 'chest': (-6, 0, 8), 'foot_l': (.09, .15, -.16),
    'toes_l': (62, 6, 0), 'foot_r': (-.05, 0, .01)
}
HEEL = {
    'hip': (-.045, -.034, -.02), 'pelvis': (0, 14, -6), 'chest': (0, -6, 8), 'foot_l': (.16, .014, .15),
    'toes_l': (-28, 20, 0), 'foot_r': (-.075, 0, -.03)
}
CROSS = {
    'hip': (-.03, -.025, 0), 'pelvis': (0, -20, 0), 'chest': (0, 10, 6), 'foot_l': (-.05, 0, .11),
    'foot_r': (-.09, .014, -.05), 'toes_r': (22, -22, 0)
}
DOWN = {
    'hip': (0, -.085, -.025), 'pelvis': (14, 0, 0), 'chest': (-4, 0, 0), 'foot_l': (.115, 0, 0),
    'foot_r': (-.115, 0, 0), 'toes_l': (0, 28, 0), 'toes_r': (0, -28, 0)
}
HOP = {
    'hip': (0, .10, 0), 'chest': (-6, 0, 0), 'foot_l': (.11, .12, -.05), 'foot_r': (-.09, .15, -.09),
    'toes_l': (34, 14, 0), 'toes_r': (44, -12, 0)
}
TIPTOE = {
    'hip': (0, .025, 0), 'foot_l': (.045, .022, 0), 'foot_r': (-.045, .022, 0), 'toes_l': (26, 8, 0),
    'toes_r': (26, -8, 0)
}

# Faces, and where the head looks.
SING, GLAD, LAUGH, WINK, COOL = ({'face': face}
                                 for face in ((0, 0, SINGING), (0, 3, 11), (7, 3, 11), (10, 3, 6), (20, 3, 18)))
TILT, TO_SIDE, LOOK_UP, NOD = {'head': (0, 0, 10)}, {'head': (0, 22, 4)}, {'head': (-12, 10, 4)}, {'head': (10, 0, 0)}
