"""Hair and skirts that swing, for pictures without the game, which does the same with its spring bones."""
import numpy as np

from mesh import unit
from skeleton import PARENT, PLACE, below

# Where a bone's end is at rest, seen from the bone. Ends keep out of thighs, trunk and arms.
ENDS = {
    'j_hair_b': (0, -.2, -.02), 'j_hair_a': (.01, -.2, 0), 'j_tail_a1': (.1, -.12, 0), 'j_tail_a2': (0, -.2, .02),
    'j_skirt_a': (.05, -.15, .07), 'j_skirt_b': (.10, -.15, 0), 'j_skirt_c': (.05, -.15, -.07)
}
SPRINGS = {
    bone: np.multiply(ENDS[name], [-1 if bone[-1] == 'r' else 1, 1, 1])
    for bone in below('scale') for name in ENDS if bone.startswith(name)
}
LEGS = ('j_upperleg_l', 'j_lowerleg_l', .11), ('j_upperleg_r', 'j_lowerleg_r', .11)
TRUNK = ('j_chest_c', 'j_pelvis_c', .12), ('j_upperarm_l', 'j_lowerarm_l', .07), ('j_upperarm_r', 'j_lowerarm_r', .07)


class Springs:
    """A particle at the end of each bone: it keeps some speed, is pulled home and down, and pushed out of the body."""
    def __init__(self):
        self.ends = {}

    def follow(self, bones, step=1 / 30):
        """Turns the springs' bones; one call a frame."""
        for bone, rest in SPRINGS.items():
            turn, place = bones[PARENT[bone]]
            skirt, way, place = 'skirt' in bone, turn @ rest, place + turn @ (PLACE[bone] - PLACE[PARENT[bone]])
            if skirt:  # a thigh that comes up takes the skirt along
                way = max(way, .4 * way + .6 * bones[f'j_upperleg_{bone[-1]}'][0] @ rest,
                          key=lambda v: v @ turn @ (rest * [1, 0, 1]))
            now, before = self.ends.get(bone, (place + way, place + way))
            end = now + (now - before) * .86 + (place + way - now) * (.45 if skirt else .16) - [0, 3 * step * step, 0]
            for upper, lower, radius in LEGS if skirt else TRUNK:
                a, b = bones[upper][1], bones[lower][1]
                nearest = a + (b - a) * np.clip((end - a) @ (b - a) / ((b - a) @ (b - a)), 0, 1)
                end = nearest + unit(end - nearest) * max(np.linalg.norm(end - nearest), radius)
            end = place + unit(end - place) * np.linalg.norm(rest)
            self.ends[bone] = end, now
            a, b = unit(turn @ rest), unit(end - place)  # the shortest turn from one to the other
            x, y, z = np.cross(a, b)
            k = np.array([[0, -z, y], [z, 0, -x], [-y, x, 0]])
            bones[bone] = (np.eye(3) + k + k @ k / max(1 + a @ b, .01)) @ turn, place
        return bones
