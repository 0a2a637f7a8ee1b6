"""Motions from a few key poses. Hands and feet are put somewhere, the joints between follow; hair and skirt have springs."""
import numpy as np

from mesh import smooth, unit
from moves import MOTIONS
from poses import REST, SINGING
from skeleton import ARM, PARENT, PLACE, below

RATE = 20  # keys a second in the files
LATE = {'hand': .05, 'head': .04, 'elbo': .03, 'grip': .05, 'wris': .06,
        'ches': .015}  # what follows the rest of the body, by seconds
VOWELS = 0, 4, 3, 1, 0, 2, 4, 1  # mouths of who sings
PALM = np.array([ARM[1], -ARM[0], 0])  # where it looks at rest
BODY = [bone for bone in PLACE if bone.startswith('j_') and not bone.startswith(('j_hair', 'j_tail', 'j_skirt'))]


def pop(share):
    """Quickly there, a little too far, and back."""
    return smooth(share, 0, .62) + .06 * np.sin(np.pi * smooth(share, .35, 1))


def between(keys, part, now, length, flowing):
    """A part of the pose between two keys, and how far it is on its way."""
    times, poses = list(keys), list(keys.values())
    i = max((k for k, start in enumerate(times) if start <= now + 1e-9), default=len(times) - 1)
    begin, end = times[i], times[i + 1] if i + 1 < len(times) else length + times[0]
    share = max(now - begin, 0) / (end - begin)
    before, a, b, after = (np.asarray((REST | poses[k % len(poses)])[part], float) for k in range(i - 1, i + 3))
    if part == 'face':
        return a, 0, 0
    if part == 'turn':  # the short way, half a turn to the right
        return a + ((b - a + 180) % 360 - 180) * smooth(share), 0, 0
    if flowing and len(poses) > 2:
        t = share
        return .5 * (2 * a + (b - before) * t + (2 * before - 5 * a + 4 * b - after) * t ** 2 +
                     (3 * a - before - 3 * b + after) * t ** 3), share, b - a
    share = smooth(share) if flowing else pop(share)
    return a + (b - a) * share, share, b - a


def pose_at(name, time):
    """The pose at a time, with what makes it alive: it breathes, goes down on the beat, lifts its feet to step."""
    motion, pose = MOTIONS[name], {}
    for part in REST:
        late = 0 if motion.still else LATE.get(part[:4], 0)
        pose[part], share, way = between(motion.keys, part, (time - late) % motion.length, motion.length,
                                         motion.flowing)
        if part.startswith('foot'):
            step = np.hypot(way[0], way[2])
            pose[part] = pose[part] + [
                0, min(step * .3, .05) * np.sin(np.pi * np.clip(share, 0, 1)) * (pose[part][1] < .02), 0
            ]
    beat = np.cos(np.pi * time / motion.beat) ** 2  # 1 on the beat
    late_beat = np.cos(np.pi * (time - .06) / motion.beat) ** 2
    breath = np.sin(2 * np.pi * time / motion.length * max(round(motion.length / 2.8), 1))
    pose['hip'] = pose['hip'] - [0, motion.bounce * beat, 0]
    pose['chest'] = pose['chest'] + [motion.bounce * 120 * beat - breath * 1.2, 0, 0]
    pose['head'] = pose['head'] + [motion.bounce * 200 * late_beat + breath * .8, 0, 0]
    if pose['face'][2] == SINGING:
        pose['face'] = np.array([*pose['face'][:2], VOWELS[int(time / motion.beat * 2 + .01) % len(VOWELS)]])
    return pose


def turned(degrees):
    """The matrix of pitch, yaw and roll."""
    (cx, cy, cz), (sx, sy, sz) = np.cos(np.radians(degrees)), np.sin(np.radians(degrees)) * [1, 1, -1]
    return np.array([[cy, 0, sy], [0, 1, 0], [-sy, 0, cy]]) @ [[1, 0, 0], [0, cx, -sx], [0, sx, cx]
                                                               ] @ [[cz, -sz, 0], [sz, cz, 0], [0, 0, 1]]


def about(axis, degrees):
    """The matrix of a turn about an axis."""
    x, y, z = axis
    k, angle = np.array([[0, -z, y], [z, 0, -x], [-y, x, 0]]), np.radians(degrees)
    return np.eye(3) + np.sin(angle) * k + (1 - np.cos(angle)) * k @ k


def fingers(pose, side):
    """How hand and fingers are turned. `grip` says how far index, other fingers and thumb are closed."""
    (bend, twist, lean), (index, others, thumb) = pose[f'wrist_{side}'], pose[f'grip_{side}']
    turns = {
        'hand': about(ARM, twist) @ about([0, 0, 1], -bend) @ about(PALM, -lean), 'index': about([0, 0, 1], -index),
        'fingers': about([0, 0, 1], -others), 'thumb': about(ARM, thumb)
    }
    flip = np.diag([1 if side == 'l' else -1, 1, 1])
    return {f'j_{name}_{side}': flip @ turn @ flip for name, turn in turns.items()}


def limb_turns(start, target, spans, rest_pole, pole):
    """The turns of a limb's two bones that bring its end to the target, with the joint between them toward the pole."""
    first, second = (np.linalg.norm(span) for span in spans)
    far = np.clip(np.linalg.norm(target - start), abs(first - second) + .02, (first + second) * .998)
    way = unit(target - start)
    along = (first ** 2 - second ** 2 + far ** 2) / (2 * far)
    joint = way * along + unit(pole - way * (way @ pole)) * np.sqrt(max(first ** 2 - along ** 2, 0))
    turns = []
    for span, to in zip(spans, (joint, way * far - joint)):
        frames = []
        for direction, facing in ((unit(span), rest_pole), (unit(to), pole)):
            hinge = unit(np.cross(facing, direction))
            frames.append(np.stack([direction, hinge, np.cross(direction, hinge)], 1))
        turns.append(frames[1] @ frames[0].T)
    return turns


def solve(pose):
    """Where all bones are, and how they are turned: bone to (matrix, place)."""
    whole = turned([0, pose['turn'][0], 0])
    own = {
        'j_pelvis_c': whole @ turned(pose['pelvis']), 'j_spine_c': turned(pose['spine']),
        'j_chest_c': turned(pose['chest']), 'j_neck_c': turned(pose['head'] * .4),
        'j_head_c': turned(pose['head'] * .6), **fingers(pose, 'l'), **fingers(pose, 'r')
    }
    known = {f'j_foot_{side}': whole @ turned(pose[f'toes_{side}'])
             for side in 'lr'}  # turns that don't depend on the bone above
    bones = {'scale': (np.eye(3), np.zeros(3))}
    for bone in below('scale')[1:]:
        turn, place = bones[PARENT[bone]]
        place = place + turn @ (PLACE[bone] - PLACE[PARENT[bone]]) + (whole
                                                                      @ pose['hip'] if bone == 'j_pelvis_c' else 0)
        if bone.startswith('j_upper'):
            side, lower = bone[-1], bone.replace('upper', 'lower')
            if 'arm' in bone:
                end, facing, pole = f'j_hand_{side}', [0, 0, -1], turn @ unit(pose[f'elbow_{side}'])
                target = bones['j_chest_c'][1] + turn @ (pose[f'hand_{side}'] - PLACE['j_chest_c'])
            else:
                end, facing, pole = f'j_foot_{side}', [0, 0, 1
                                                       ], whole @ turned(pose[f'toes_{side}'] * [0, .7, 0]) @ [0, 0, 1]
                target = whole @ (pose[f'foot_{side}'] + PLACE[end] * [0, 1, 1])
            known[bone], known[lower] = limb_turns(place, target,
                                                   (PLACE[lower] - PLACE[bone], PLACE[end] - PLACE[lower]), facing,
                                                   pole)
        bones[bone] = known[bone] if bone in known else turn @ own.get(bone, np.eye(3)), place
    return bones


def quaternion(m):
    x, y, z, w = np.sqrt(np.maximum(0,
                                    1 + np.array([[1, -1, -1], [-1, 1, -1], [-1, -1, 1], [1, 1, 1]]) @ np.diag(m))) / 2
    return np.array(
        [np.copysign(x, m[2, 1] - m[1, 2]),
         np.copysign(y, m[0, 2] - m[2, 0]),
         np.copysign(z, m[1, 0] - m[0, 1]), w])


def face_scales(eyes, brows, mouth):
    """How the game reads the patterns of a face: from the scales of the nodes that control it."""
    eye = {0: (1, 3, 0), 1: (1, 2, 1), 2: (1, 1, 1), 3: (1, 0, 1)}.get(eyes, (1, 3, eyes - 3))
    return {('c_eye_l', 'scale'): eye, ('c_eye_r', 'scale'): eye, ('c_eyebrows', 'scale'): (1, brows, brows),
            ('c_mouth', 'scale'): (1, 0, mouth - 5) if mouth >= 5 else (1, 5 - mouth, 0)}


def bake(name):
    """Times and tracks for a file."""
    count = round(MOTIONS[name].length * RATE)
    times, tracks = np.arange(count + 1) * MOTIONS[name].length / count, {}
    for time in times:
        pose = pose_at(name, time)
        bones = solve(pose)
        values = {(bone, 'rotation'): quaternion(bones[PARENT[bone]][0].T @ bones[bone][0]) for bone in BODY}
        values |= {('j_pelvis_c', 'translation'): bones['j_pelvis_c'][1], **face_scales(*pose['face'])}
        for target, value in values.items():
            track = tracks.setdefault(target, [])
            track.append(np.negative(value) if target[1] == 'rotation' and track and track[-1] @ value < 0 else value)
    return times, {target: np.array(values) for target, values in tracks.items()}
