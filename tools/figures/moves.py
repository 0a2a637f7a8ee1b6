"""All motions. Whoever writes dances finds their names and lengths in motions.xml beside the models."""
from dataclasses import dataclass, replace

from poses import (ACROSS, BACK, BEHIND, CHEEK, CHEST, CLASPED, COOL, CROSS, DOWN, FIST, FISTS, FOLDED_OVER,
                   FOLDED_UNDER, FORWARD, GLAD, HEART, HEEL, HIGH, HOLD, HOP, KICK, KNEE, LAUGH, LOOK_UP, LOW, MIC, NOD,
                   ON_HIP, OPEN, OUT, POINT, POINT_OUT, POINT_UP, POINT_YOU, SING, SINGING, STEP, STICK, SWAY, TILT,
                   TIPTOE, TO_SIDE, UP, WIDE, WINK, arms, other)


@dataclass
class Motion:
    length: float  # seconds
    keys: dict  # time to pose
    beat: float = .5
    bounce: float = 0.0  # how deep the hips go on each beat
    flowing: bool = True  # without stops at the keys
    still: bool = False  # all parts move at once
    kind: str = 'act'


def dance(*poses, each=1, bounce=.016, flowing=False):
    """One pose after the other, each for so many beats."""
    return Motion(
        len(poses) * each * .5, {i * each * .5: pose for i, pose in enumerate(poses)}, bounce=bounce, flowing=flowing,
        kind='dance')


def sides(*poses, **more):
    """The poses, and then the same to the other side."""
    return dance(*poses, *map(other, poses), **more)


HALF = {'turn': (180, )}
DANCES = {
    'reach': sides(STEP | UP | other(ON_HIP) | TILT | SING, STEP | HIGH | other(ON_HIP) | SING),
    'step_touch': sides(STEP | arms(LOW) | SING, SWAY | arms(CHEST) | GLAD),
    'heart': dance(WIDE | arms(HEART) | TILT | LAUGH, WIDE | arms(HEART) | other(TILT) | LAUGH,
                   WIDE | arms(FORWARD) | GLAD, WIDE | arms(OUT) | SING),
    'kick': sides(KICK | arms(OUT, UP) | SING, DOWN | arms(FISTS) | SING),
    'sky': sides(STEP | POINT_UP | other(ON_HIP) | LOOK_UP | SING, SWAY | POINT_YOU | other(ON_HIP) | WINK),
    'you': sides(STEP | POINT_YOU | other(ON_HIP) | WINK, SWAY | CHEST | other(ON_HIP) | SING),
    'waves': sides(SWAY | UP | other(OUT) | SING, SWAY | OUT | other(UP) | SING, flowing=True),
    'sway': sides(SWAY | arms(UP) | SING, SWAY | arms(HIGH) | LAUGH, flowing=True),
    'clap_high': sides(STEP | arms({'hand_l': (.10, 1.05, .28), 'elbow_l': (1, -.5, 0), 'grip_l': OPEN}) | SING,
                       SWAY | arms(OUT) | LAUGH),
    'clap_low': sides(HEEL | arms({'hand_l': (.03, .80, .24), 'elbow_l': (1, -.5, 0), 'grip_l': OPEN}) | SING,
                      WIDE | arms(LOW) | SING),
    'star': dance(DOWN | arms(FISTS) | NOD | SING, HOP | arms(UP) | LAUGH, WIDE | arms(UP) | LAUGH,
                  WIDE | arms(ON_HIP) | SING),
    'march': sides(KNEE | FISTS | other(LOW) | SING, WIDE | arms(FISTS) | SING),
    'punch': sides(STEP | UP | {'grip_l': FIST} | other(FISTS) | SING, DOWN | arms(FISTS) | SING),
    'drum': sides(DOWN | FISTS | other(HIGH) | {'grip_r': FIST} | SING,
                  WIDE | HIGH | {'grip_l': FIST} | other(FISTS) | GLAD),
    'roll': dance(
        *(SWAY | arms({'hand_l': (.02, .80 + y, .22 + z), 'elbow_l': (1, -.5, 0), 'grip_l': FIST},
                      {'hand_l': (.02, .80 - y, .22 - z), 'elbow_l': (1, -.5, 0), 'grip_l': FIST}) | SING
          for y, z in ((.05, 0), (0, .05), (-.05, 0), (0, -.05)) * 2), each=.5, flowing=True),
    'cheeks': sides(SWAY | arms(CHEEK) | TILT | LAUGH, SWAY | arms(CHEEK) | GLAD),
    'peek': sides(
        STEP | arms({'hand_l': (.13, 1.0, .27), 'elbow_l': (.8, -1, 0), 'grip_l': OPEN}) | {'face': (2, 0, 6)},
        STEP | arms(OUT) | TO_SIDE | LAUGH),
    'wings': dance(WIDE | arms(LOW) | SING, TIPTOE | arms(OUT) | SING, TIPTOE | arms(UP) | LOOK_UP | SING,
                   WIDE | arms(OUT) | SING, flowing=True),
    'lighthouse': sides(WIDE | arms(OUT, ON_HIP) | {'chest': (0, 26, 0), 'head': (0, 14, 0)} | SING,
                        WIDE | arms(OUT, ON_HIP) | {'chest': (0, -24, 0), 'head': (0, -10, 0)} | SING, flowing=True),
    'twist': sides(DOWN | arms(FISTS) | {'pelvis': (8, 24, 0), 'chest': (0, -32, 0)} | SING,
                   DOWN | arms(FISTS) | {'pelvis': (8, -24, 0), 'chest': (0, 32, 0)} | SING, each=.5),
    'hips': sides(SWAY | arms(ON_HIP) | SING,
                  other(SWAY) | arms(ON_HIP) | GLAD),
    'shoulders': sides(WIDE | arms(ON_HIP) | {'chest': (0, 12, 7)} | COOL,
                       WIDE | arms(ON_HIP) | {'chest': (0, -12, -7)} | COOL, each=.5),
    'cross': sides(CROSS | arms(ACROSS, LOW) | SING, WIDE | arms(OUT) | LAUGH),
    'heel': sides(HEEL | arms(POINT_OUT, ON_HIP) | SING, WIDE | arms(FISTS) | SING),
    'skip': sides(KNEE | HOP | {'foot_l': (.07, .20, .07), 'hip': (0, .045, 0)} | arms(FISTS, LOW) | LAUGH,
                  WIDE | arms(FISTS) | LAUGH, bounce=.02),
    'flick': sides(BACK | arms(FISTS, UP) | LAUGH, WIDE | arms(CHEST) | SING),
    'turn': dance(WIDE | arms(CHEST) | SING, TIPTOE | HALF | arms(LOW) | SING,
                  WIDE | {'turn': (360, )} | arms(OUT) | SING, WIDE | {'turn': (360, )} | arms(ON_HIP) | WINK),
    'surf': sides(DOWN | arms(OUT) | {'pelvis': (4, 40, 0), 'chest': (0, 10, 6), 'head': (0, -40, 0)} | SING,
                  DOWN | arms(OUT) | {'pelvis': (4, 40, 0), 'chest': (0, 10, -8), 'head': (0, -40, 0)} | GLAD),
    'fan': sides(STEP | CHEEK | {'grip_l': OPEN} | other(OUT) | SING, STEP | OUT | other(OUT) | TO_SIDE | SING,
                 flowing=True),
    'stars': sides(TIPTOE | arms(HIGH, CHEST) | LOOK_UP | SING, SWAY | arms(CHEST, HIGH) | SING, flowing=True),
    'piano': sides(SWAY | arms({'hand_l': (.16, .74, .26), 'elbow_l': (.9, -.8, 0), 'grip_l': (30, 10, 0)}) | SING,
                   SWAY | arms({'hand_l': (.10, .74, .26), 'elbow_l': (.9, -.8, 0), 'grip_l': (0, 40, 0)}) | GLAD,
                   each=.5),
    'jump': dance(DOWN | arms(FISTS) | SING, HOP | arms(UP) | LAUGH, bounce=0),
    'pose': dance(DOWN | arms(CHEST) | NOD | SING, STEP | UP | other(ON_HIP) | TO_SIDE | LAUGH,
                  STEP | UP | other(ON_HIP) | TO_SIDE | LAUGH, STEP | UP | other(ON_HIP) | TO_SIDE | WINK, bounce=.008),
}


def calm(length, *poses, **more):
    """Poses shared out over a time, one flowing into the next."""
    return Motion(length, {i * length / len(poses): pose for i, pose in enumerate(poses)}, beat=length, **more)


BREATHE = {'hip': (.006, -.006, 0), 'pelvis': (0, 0, 1)}
STEP_LONG = {
    'hip': (0, -.018, 0), 'pelvis': (3, -8, 0), 'chest': (0, 14, 0), 'head': (0, -4, 0), 'hand_l': (.18, .58, -.07),
    'hand_r': (-.16, .62, .16), 'foot_l': (.045, 0, .13), 'toes_l': (-14, 4, 0), 'foot_r': (-.045, .03, -.13),
    'toes_r': (34, -4, 0)
}
STEP_OVER = {
    'hip': (.012, 0, 0), 'pelvis': (3, 0, 0), 'foot_l': (.045, 0, 0), 'toes_l': (0, 4, 0), 'foot_r': (-.045, .07, -.02),
    'toes_r': (20, -4, 0)
}
RUN_LONG = {
    'hip': (0, .02, 0), 'pelvis': (12, -10, 0), 'chest': (4, 20, 0), 'head': (-10, -6, 0),
    **FISTS, 'hand_l': (.20, .68, -.06), 'hand_r': (-.13, .80, .20), 'grip_r': FIST, 'elbow_r': (-.6, -1, -.4),
    'foot_l': (.04, .05, .17), 'toes_l': (-8, 4, 0), 'foot_r': (-.04, .13, -.19), 'toes_r': (60, -4, 0),
    'face': (0, 3, 11)
}
RUN_OVER = {
    'hip': (0, -.03, 0), 'pelvis': (12, 0, 0), 'chest': (4, 0, 0), 'head': (-10, 0, 0),
    **arms({'hand_l': (.18, .70, .08), 'elbow_l': (.6, -.8, -.6), 'grip_l': FIST}), 'foot_l': (.04, 0, .01),
    'toes_l': (0, 4, 0), 'foot_r': (-.04, .15, -.06), 'toes_r': (40, -4, 0), 'face': (0, 3, 11)
}
BOW = {
    'hip': (0, -.01, -.05), 'pelvis': (20, 0, 0), 'spine': (14, 0, 0), 'chest': (10, 0, 0), 'head': (6, 0, 0),
    'face': (2, 0, 6)
}
SEATED = {
    'hip': (0, -.20, -.08), 'foot_l': (.07, 0, .17), 'foot_r': (-.07, 0, .17),
    **arms({'hand_l': (.075, .56, .20), 'elbow_l': (.9, -.2, -.5)})
}
SLUMP = {
    'hip': (0, -.03, -.03), 'pelvis': (14, 0, 0), 'spine': (12, 0, 0), 'chest': (10, 0, 0), 'head': (-24, 0, 4),
    'foot_l': (.10, 0, 0), 'foot_r': (-.10, 0, 0), **arms({'hand_l': (.13, .50, .18),
                                                           'elbow_l': (1, 0, -.3)}), 'face': (25, 2, 15)
}
GREET = arms({'hand_l': (.33, 1.0, .16), 'elbow_l': (.9, -1, 0), 'grip_l': OPEN}, {}) | LAUGH
BENT = {'hip': (0, -.014, -.02), 'pelvis': (8, 0, 0), 'chest': (12, 0, 0)}
AT_MOUTH = {'hand_l': (.045, .93, .225), 'elbow_l': (.9, -1, .1), 'grip_l': FIST}
ON_BELLY = {'hand_l': (.045, .63, .15), 'elbow_l': (1, -.1, -.5), 'grip_l': (20, 24, 0)}
CUP = arms({'hand_l': (.05, .90, .235), 'elbow_l': (.9, -1, 0), 'grip_l': HOLD})
CUP_LOW = arms({'hand_l': (.05, .78, .22), 'elbow_l': (.9, -.8, 0), 'grip_l': HOLD})
BOOK = arms({'hand_l': (.085, .77, .235), 'elbow_l': (.9, -.8, 0), 'grip_l': HOLD})
TALKING = arms({'hand_l': (.20, .74, .20), 'elbow_l': (.8, -.8, -.3), 'grip_l': OPEN},
               {'hand_l': (.15, .62, .14), 'elbow_l': (.8, -.5, -.4)})

ACTS = {
    'idle': calm(2.8, {}, BREATHE | {'head': (1, 5, 3)}),
    'walk': Motion(1, {0: STEP_LONG, .25: STEP_OVER, .5: other(STEP_LONG), .75: other(STEP_OVER)}, still=True),
    'run': Motion(.6, {0: RUN_LONG, .15: RUN_OVER, .3: other(RUN_LONG), .45: other(RUN_OVER)}, still=True),
    'bow': Motion(2.4, {0: arms(CLASPED), .7: arms(CLASPED) | BOW, 1.5: arms(CLASPED) | BOW, 2.2: arms(CLASPED)},
                  flowing=False),
    'wave': Motion(
        .8, {
            0: GREET | {'head': (0, 4, 8), 'wrist_l': (-20, 0, 0)},
            .4: GREET | {'head': (0, 4, 11), 'hand_l': (.39, .97, .13), 'wrist_l': (22, 0, 0)}
        }),
    'cheer': Motion(.7, {0: DOWN | arms(FISTS) | LAUGH, .35: HOP | arms(UP) | LAUGH}),
    'clap': Motion(
        .5, {
            0: arms({'hand_l': (.022, .80, .22), 'elbow_l': (1, -.6, 0), 'grip_l': OPEN}) | LAUGH,
            .25: arms({'hand_l': (.10, .79, .22), 'elbow_l': (1, -.6, 0), 'grip_l': OPEN}) | LAUGH
        }),
    'tired': calm(2.2, SLUMP, SLUMP | {'chest': (7, 0, 0), 'hip': (0, -.022, -.03), 'face': (25, 2, 16)}),
    'sit': calm(3, SEATED, SEATED | {'head': (0, 8, 5), 'chest': (-2, 0, 0)}),
    'sit_swing': calm(
        1.6, SEATED | {'foot_l': (.07, .05, .25), 'foot_r': (-.07, .03, .10), 'face': (0, 3, 6)},
        SEATED | {'foot_l': (.07, .03, .10), 'foot_r': (-.07, .05, .25), 'face': (0, 3, 6), 'head': (0, 0, 6)}),
    'talk': calm(2, TALKING | {'face': (0, 0, SINGING)},
                 other(TALKING) | {'head': (4, -6, -4), 'face': (0, 0, SINGING)}),
    'listen': calm(2.4,
                   arms(CLASPED) | {'head': (2, 8, 8)},
                   arms(CLASPED) | {'head': (8, 8, 8)},
                   arms(CLASPED) | {'head': (1, 8, 9)}),
    'think': calm(
        3,
        arms(FOLDED_OVER, {'hand_l': (.045, .86, .195), 'elbow_l': (1, -1, 0), 'grip_l': POINT}) |
        {'head': (-6, 8, 8), 'face': (17, 4, 17)},
        arms(FOLDED_OVER, {'hand_l': (.045, .86, .195), 'elbow_l': (1, -1, 0), 'grip_l': POINT}) |
        {'head': (-4, -6, 10), 'face': (17, 4, 17)}),
    'surprised': Motion(
        1.6, {
            0: {}, .2: TIPTOE | arms({'hand_l': (.20, .84, .18), 'elbow_l': (.8, -1, 0), 'grip_l': OPEN}) |
            {'chest': (-8, 0, 0), 'face': (19, 5, 12)}, 1.2: arms(FISTS) | {'face': (19, 5, 12)}
        }, flowing=False),
    'sad': calm(3,
                arms(CLASPED) | {'head': (16, 0, 4), 'chest': (6, 0, 0), 'face': (5, 2, 8)},
                arms(CLASPED) | {'head': (19, 4, 4), 'chest': (8, 0, 0), 'face': (5, 2, 8)}),
    'angry': Motion(
        .6, {
            0: WIDE | arms(ON_HIP) | {'chest': (4, 0, 0), 'face': (21, 1, 13)},
            .3: WIDE | arms(ON_HIP) | {'chest': (6, 0, 0), 'hip': (0, -.02, 0), 'face': (21, 1, 13)}
        }),
    'point': calm(2, POINT_OUT | other(ON_HIP) | GLAD, POINT_OUT | other(ON_HIP) | GLAD | {'hand_l': (.39, .93, .19)}),
    'run_off': Motion(.6, {time: pose | {'turn': (-90, )}
                           for time, pose in ((0, RUN_LONG), (.15, RUN_OVER), (.3, other(RUN_LONG)), (.45, other(RUN_OVER)))},
                      still=True),
    'cough': Motion(
        1.8, {
            0: arms(AT_MOUTH, CLASPED) | {'face': (5, 2, 8)}, .5: arms(AT_MOUTH, CLASPED) | BENT | {'face': (9, 1, 13)},
            .75: arms(AT_MOUTH, CLASPED) | {'face': (5, 2, 8)}, 1: arms(AT_MOUTH, CLASPED) | BENT | {'face': (9, 1, 13)}
        }, flowing=False),
    'sneeze': Motion(
        2.2, {
            0: arms(CLASPED) | {'face': (5, 2, 8)}, .7: arms(AT_MOUTH) | {'head': (-18, 0, 0), 'chest': (-8, 0, 0), 'face': (1, 5, 12)},
            1.2: arms(AT_MOUTH) | BENT | {'head': (26, 0, 0), 'face': (9, 1, 13)}
        }, flowing=False),
    'panic': Motion(
        .8, {
            0: WIDE | arms(CHEEK) | {'head': (0, 14, 4), 'face': (19, 5, 12)},
            .4: WIDE | arms(CHEEK) | {'head': (0, -14, -4), 'face': (19, 5, 12)}
        }),
    'hungry': calm(2.6, arms(ON_BELLY) | BENT | {'head': (8, 0, 6), 'face': (5, 2, 8)},
                   arms(ON_BELLY) | BENT | {'hip': (0, -.022, -.02), 'head': (12, 6, 8), 'face': (25, 2, 16)}),
    'sleepy': calm(3.4, {'head': (2, 0, 8), 'face': (25, 0, 5)}, {'head': (26, 0, 12), 'chest': (6, 0, 0), 'face': (2, 0, 5)},
                   {'head': (24, 0, 10), 'chest': (6, 0, 0), 'face': (2, 0, 5)}),
    'drink': calm(3, CUP_LOW | GLAD, CUP | {'head': (-10, 0, 0), 'face': (2, 0, 5)}, CUP | {'head': (-12, 0, 0), 'face': (2, 0, 5)}),
    'eat': calm(1.6, BOOK | arms({}, AT_MOUTH) | {'face': (7, 0, 12)}, BOOK | {'face': (7, 0, 6)}),
    'tissue': calm(1.8, arms(AT_MOUTH) | BENT | {'face': (2, 0, 8)}, arms(AT_MOUTH) | {'face': (7, 0, 6)}),
    'cry': calm(1.6, arms(AT_MOUTH) | BENT | {'face': (15, 2, 8)}, arms(AT_MOUTH) | {'face': (4, 2, 8)}),
    'read': calm(4, BOOK | {'head': (18, 8, 0), 'face': (16, 0, 5)}, BOOK | {'head': (18, -8, 0), 'face': (16, 0, SINGING)}),
    'stretch': calm(2.8, STEP | arms(HIGH) | LAUGH, other(STEP) | arms(HIGH) | LAUGH),
    'sing': Motion(2, {0: other(MIC) | SWAY | OUT | SING, 1: other(MIC) | other(SWAY) | CHEST | SING}, bounce=.01),
    'hold_mic': calm(2, other(MIC),
                     other(MIC) | {'hand_r': (-.085, .84, .215)}),  # for the right arm, over any dance
    'hold_stick': Motion(1, {0: other(STICK), .5: other(STICK | {'hand_l': (.33, 1.01, .16), 'wrist_l': (-4, 0, 45)})
                             }),  # the same with a glow stick
}

GUARD = {'turn': (62, ), 'hip': (0, -.03, 0), 'foot_l': (.09, 0, .09), 'foot_r': (-.09, 0, -.06), **arms(FISTS), 'face': (20, 1, 13)}
HIT = {'hand_l': (.07, .82, .34), 'elbow_l': (.9, -.6, 0), 'grip_l': FIST, 'chest': (4, -22, 0), 'face': (21, 1, 12)}
TREE = {
    'hip': (-.045, 0, 0), 'foot_r': (-.05, 0, 0), 'foot_l': (.01, .24, .07), 'toes_l': (24, 62, 0),
    **arms({'hand_l': (.024, .77, .185), 'elbow_l': (1, -.1, 0), 'grip_l': OPEN}), 'face': (2, 0, 6)
}
LUNGE = {
    'hip': (.05, -.07, 0), 'foot_l': (.20, 0, 0), 'foot_r': (-.20, 0, -.02), 'toes_l': (0, 60, 0), 'toes_r': (0, -16, 0),
    **arms(OUT), 'head': (0, 26, 0), 'face': (2, 0, 6)
}
PLEAD = other(ON_HIP) | {'face': (5, 2, SINGING)}

LESSONS = {  # what idols practise, beside dances and acts
    'train': Motion(1.2, {0: arms(FISTS) | TIPTOE | {'face': (0, 3, 11)}, .6: DOWN | arms(FORWARD) | {'face': (9, 1, 13)}}),
    'voice': Motion(2.4, {0: arms(LOW, ON_BELLY) | {'head': (-4, 0, 0)} | SING, 1.2: arms(UP, ON_BELLY) | TIPTOE | {'head': (-10, 0, 4)} | SING}),
    'fight': Motion(2.4, {0: GUARD, .4: GUARD | HIT, .8: GUARD, 1.2: GUARD | other(HIT), 1.6: GUARD, 1.9: GUARD | KICK | {'face': (21, 1, 12)}}, flowing=False),
    'yoga': calm(6, TREE, TREE | {'head': (-4, 0, 4)}, LUNGE, LUNGE | {'hip': (.05, -.085, 0)}),
    'act': Motion(4.8, {0: STEP | OUT | PLEAD | LOOK_UP, 1.2: arms(CHEST) | {'head': (14, 0, 0), 'face': (2, 2, 8)},
                        2.4: other(STEP | POINT_OUT | ON_HIP) | {'face': (20, 1, SINGING)}, 3.6: WIDE | arms(HIGH) | LAUGH}, flowing=False),
}
SITTING = {part: SEATED[part] for part in ('hip', 'foot_l', 'foot_r')}
ACTS |= {  # the same on a chair
    f'sit_{name}': replace(ACTS[name], keys={time: pose | SITTING for time, pose in ACTS[name].keys.items()}, bounce=0)
    for name in ('clap', 'talk', 'think', 'cough', 'sneeze', 'panic', 'tired', 'hungry', 'sleepy')
}


def stance(length, *poses):
    return calm(length, *poses, kind='stance')


ON_LEG = {
    'hip': (.025, -.004, 0), 'pelvis': (0, 0, 5), 'chest': (0, 0, -4), 'foot_r': (-.085, 0, .03), 'toes_r': (0, -26, 0)
}
STANCES = {  # how each idol stands when nothing happens
    'a1': stance(3.2, arms(CLASPED) | {'head': (0, 0, 5)}, arms(CLASPED) | BREATHE | {'head': (0, 4, 8), 'face': (0, 0, 6)}),
    'a2': stance(1.6, arms(BEHIND) | {'hip': (0, 0, .012), 'head': (0, 0, 6)} | GLAD, arms(BEHIND) | TIPTOE | {'head': (0, 0, -6)} | GLAD),
    'a3': stance(3.6, arms(FOLDED_UNDER, FOLDED_OVER), arms(FOLDED_UNDER, FOLDED_OVER) | BREATHE | {'head': (4, -6, 0), 'face': (16, 0, 5)}),
    'a4': stance(4, arms(CHEEK, CLASPED) | SWAY | LOOK_UP | {'face': (17, 5, 5)}, arms(CHEEK, CLASPED) | {'head': (-6, -6, 10), 'face': (16, 0, 5)}),
    'a5': stance(.9, arms(FISTS) | {'hip': (0, -.02, 0)} | GLAD, arms(FISTS) | TIPTOE | {'head': (0, 4, 4)} | GLAD),
    'b1': stance(2.4, WIDE | arms(ON_HIP) | GLAD | {'grip_l': FIST, 'grip_r': FIST}, WIDE | arms(ON_HIP) | GLAD | {'chest': (-6, 0, 0), 'head': (-4, 0, 0), 'grip_l': FIST, 'grip_r': FIST}),
    'b2': stance(3.4, ON_LEG | ON_HIP | {'head': (-3, -8, 0)}, ON_LEG | ON_HIP | {'head': (-4, 6, -4), 'hip': (.03, -.008, 0), 'face': (16, 0, 5)}),
    'b3': stance(1.2, ON_LEG | arms(FOLDED_UNDER, FOLDED_OVER) | {'toes_r': (-14, -26, 0)}, ON_LEG | arms(FOLDED_UNDER, FOLDED_OVER) | {'head': (0, 10, 0)}),
    'b4': stance(1.8, arms({'hand_l': (.03, .76, .19), 'elbow_l': (1, -.6, 0)}) | TILT | GLAD, arms({'hand_l': (.03, .74, .20), 'elbow_l': (1, -.6, 0)}, {'hand_l': (.03, .78, .19), 'elbow_l': (1, -.6, 0)}) | {'head': (0, 0, -8), 'hip': (.01, -.01, 0)} | GLAD),
    'c1': stance(2.8, arms(CHEST) | {'head': (2, 0, 7), 'face': (0, 0, 6)}, arms(CHEST) | SWAY | {'head': (0, 0, -5), 'face': (16, 0, 6)}),
    'c2': stance(4, ON_LEG | arms({'hand_l': (.145, .56, .05), 'elbow_l': (.8, 0, -.8), 'grip_l': FIST}) | {'spine': (5, 0, 0), 'head': (4, 0, 0)},
                 ON_LEG | arms({'hand_l': (.145, .56, .05), 'elbow_l': (.8, 0, -.8), 'grip_l': FIST}) | {'spine': (7, 0, 0), 'head': (2, -5, 4), 'face': (16, 0, 5)}),
    'c3': stance(2.4, ON_LEG | arms(LOW, ON_HIP) | {'head': (-4, 6, 4)} | GLAD, ON_LEG | arms(OUT | {'hand_l': (.38, .74, .12)}, ON_HIP) | {'head': (-8, 4, 8)} | GLAD),
    'c4': stance(3.6, arms(FOLDED_UNDER, {'hand_l': (.10, .93, .21), 'elbow_l': (1, -1, 0), 'grip_l': POINT}), arms(FOLDED_UNDER, {'hand_l': (.10, .94, .21), 'elbow_l': (1, -1, 0), 'grip_l': POINT}) | {'head': (5, 0, 3), 'face': (2, 0, 5)}),
    'd1': stance(3.6, ON_LEG | arms(CHEST, LOW) | {'head': (-6, 10, 0)}, ON_LEG | arms(CHEST, OUT | {'hand_l': (.36, .72, .16)}) | {'head': (-4, -10, -5), 'face': (16, 0, 6)}),
    'd2': stance(3, ON_LEG | arms(FOLDED_UNDER, {'hand_l': (.05, .87, .195), 'elbow_l': (1, -1, 0), 'grip_l': (40, 60, 20)}) | TILT, ON_LEG | arms(FOLDED_UNDER, {'hand_l': (.05, .87, .195), 'elbow_l': (1, -1, 0), 'grip_l': (40, 60, 20)}) | {'head': (0, 6, 5), 'face': (0, 3, 6)}),
    'd3': stance(4.4, ON_LEG | {'head': (4, -18, 0)}, ON_LEG | {'head': (2, -22, 0), 'hip': (.03, -.008, 0), 'face': (3, 0, 5)}),
    'e1': stance(4.4, arms(BEHIND) | {'head': (-14, 6, 0), 'face': (17, 0, 5)}, arms(BEHIND) | BREATHE | {'head': (-16, -8, 4), 'face': (0, 0, 6)}),
    'e2': stance(1.6, arms({'hand_l': (.15, .66, .20), 'elbow_l': (.9, -.6, -.3), 'grip_l': (34, 6, 0)}) | {'head': (0, 0, 9)}, arms({'hand_l': (.13, .65, .20), 'elbow_l': (.9, -.6, -.3), 'grip_l': (4, 38, 0)}) | {'head': (2, 0, -8), 'hip': (.012, -.01, 0)} | GLAD),
}
MOTIONS = ACTS | {f'stance_{idol}': motion
                  for idol, motion in STANCES.items()} | {f'dance_{name}': motion for name, motion in DANCES.items()} | {
    f'lesson_{name}': motion for name, motion in LESSONS.items()
}
