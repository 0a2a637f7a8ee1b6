"""The bones that all figures share. In the rest pose none is turned, so its place says all.

Metres, y up. Figures look along +z, their left is +x. Bones end in _l, _r or _c for left, right and middle.
"""
import numpy as np

ARM = np.array([.64, -.77, 0])  # the rest pose holds the arms away from the body
SHOULDER, ELBOW, WRIST = np.array([.104, .825, -.008]), .17, .335
KNUCKLES = .046  # beyond the wrist

BONES = {  # parent and place; those of the left are mirrored for the right
    'j_pelvis_c': ('scale', (0, .50, 0)),
    'j_spine_c': ('j_pelvis_c', (0, .58, 0)),
    'j_chest_c': ('j_spine_c', (0, .70, 0)),
    'j_neck_c': ('j_chest_c', (0, .85, -.01)),
    'j_head_c': ('j_neck_c', (0, .90, -.005)),
    'j_upperleg_l': ('j_pelvis_c', (.062, .47, 0)),
    'j_lowerleg_l': ('j_upperleg_l', (.062, .265, .006)),
    'j_foot_l': ('j_lowerleg_l', (.062, .065, -.008)),
    'j_upperarm_l': ('j_chest_c', SHOULDER),
    'j_lowerarm_l': ('j_upperarm_l', SHOULDER + ARM * ELBOW),
    'j_hand_l': ('j_lowerarm_l', SHOULDER + ARM * WRIST),
    # The index finger can point while the others are closed.
    'j_index_l': ('j_hand_l', SHOULDER + ARM * (WRIST + KNUCKLES - .010) + [0, 0, .021]),
    'j_fingers_l': ('j_hand_l', SHOULDER + ARM * (WRIST + KNUCKLES - .010)),
    'j_thumb_l': ('j_hand_l', SHOULDER + ARM * (WRIST + .008) + [0, 0, .020]),
    'c_grip_l': ('j_hand_l', SHOULDER + ARM * (WRIST + .046) + [-.017, -.014, 0]),  # for what a hand holds
    # The scales of these tell the game which patterns the face shows.
    'c_head_c': ('j_head_c', (0, 1.096, 0)),
    'c_eye_l': ('c_head_c', (.105, 1.096, .1315)),
    'c_eye': ('j_head_c', (0, 1.096, .76)),
    'c_mouth': ('j_head_c', (0, .97, .18)),
    'c_eyebrows': ('j_head_c', (0, 1.26, .18)),
    # These follow by springs: hair behind and at the sides, bound tails, the skirt in front, beside and behind.
    'j_hair_b1_c': ('j_head_c', (0, 1.05, -.20)),
    'j_hair_b2_c': ('j_hair_b1_c', (0, .84, -.23)),
    'j_hair_a1_l': ('j_head_c', (.215, 1.05, -.02)),
    'j_hair_a2_l': ('j_hair_a1_l', (.225, .86, -.02)),
    'j_tail_a1_l': ('j_head_c', (.22, 1.30, -.08)),
    'j_tail_a2_l': ('j_tail_a1_l', (.36, 1.15, -.10)),
    'j_skirt_a_l': ('j_pelvis_c', (.05, .53, .085)),
    'j_skirt_b_l': ('j_pelvis_c', (.105, .53, 0)),
    'j_skirt_c_l': ('j_pelvis_c', (.05, .53, -.085)),
}
for name, (parent, place) in list(BONES.items()):
    if name.endswith('_l'):
        BONES[name[:-2] + '_r'] = parent[:-2] + '_r' if parent.endswith('_l') else parent, np.multiply(
            place, [-1, 1, 1])
# Heads are built in the size of the portraits and then grow from their joint, with all that is on them.
GROWN = 1.10
for name, (parent, place) in BONES.items():
    if parent.endswith('head_c') or name.startswith(('j_hair', 'j_tail')):
        BONES[name] = parent, BONES['j_head_c'][1] + np.subtract(place, BONES['j_head_c'][1]) * GROWN
PARENT = {name: parent for name, (parent, _) in BONES.items()}
PLACE = {'scale': np.zeros(3)} | {name: np.asarray(place, float) for name, (_, place) in BONES.items()}


def below(bone):
    """A bone and all that hang on it, parents first."""
    return [bone] + [name for child, parent in PARENT.items() if parent == bone for name in below(child)]


# The bones in the files of body, face and hair: the body has only the joint of the head, the hair brings the head itself.
NECK = ['scale', 'j_pelvis_c', 'j_spine_c', 'j_chest_c', 'j_neck_c']
PARTS = {
    'body': [bone for bone in below('scale') if bone not in below('j_head_c')[1:]], 'face': [*NECK, 'j_head_c'],
    'hair': NECK + below('j_head_c')
}

# The game's own components on bones and on the parts body, face and hair: here, how hair and skirts swing.
COMPONENTS = {
    bone: f'<SpringBone stiffness="{0.45 if "skirt" in bone else 0.16}" drag="0.14" radius="0.02"/>'
    for bone in BONES
    if bone.startswith(('j_hair', 'j_tail', 'j_skirt'))
}
# Quick lids, and some seconds between two blinks.
COMPONENTS['face'] = ('<CatEyeController m_mouthIdx="1" m_mabataki="true" m_preInterpolate="true" m_interpolate="true" '
                      'm_closeSpeed="0.03" m_openSpeed="0.04" m_closeTime="0.03" m_openTime="2.5"/>')
