"""The shape of the body below the clothes, and which bones carry it."""
import numpy as np

from mesh import around, smooth
from skeleton import ELBOW, WRIST

# The trunk from neck to hip: height, half width, half depth, how far in front.
TRUNK = np.array([[.885, .034, .034, -.010], [.872, .060, .044, -.010], [.855, .092, .054, -.008],
                  [.825, .106, .064, -.004], [.775, .103, .074, .002], [.71, .090, .069, .002], [.65, .082, .063, 0],
                  [.60, .090, .070, -.002], [.545, .104, .080, -.004], [.49, .108, .084, -.004]])


def trunk(y, wider=0.0):
    """Half width, half depth and place in front at a height."""
    width, depth, forward = (np.interp(y, TRUNK[::-1, 0], TRUNK[::-1, i]) for i in (1, 2, 3))
    return width + wider, depth + wider, forward


def ring(y, width, depth, forward=0.0, sides=24):
    x, z = around(sides, 2.2)
    return np.stack([x * width, np.broadcast_to(y, sides), z * depth + forward], 1)


def spine(y):
    """Weights of the trunk by height; below, of an arm by the distance from its shoulder and of a leg by height."""
    chest, pelvis = smooth(y, .64, .74), 1 - smooth(y, .52, .62)
    return {'j_chest_c': chest, 'j_spine_c': 1 - chest - pelvis, 'j_pelvis_c': pelvis}


def arm(reach):
    lower, hand = smooth(reach, ELBOW - .03, ELBOW + .03), smooth(reach, WRIST - .015, WRIST + .01)
    return {'j_upperarm_l': 1 - lower, 'j_lowerarm_l': lower - hand, 'j_hand_l': hand}


def leg(y):
    upper, foot = smooth(y, .225, .305), 1 - smooth(y, .055, .08)
    return {'j_upperleg_l': upper, 'j_lowerleg_l': 1 - upper - foot, 'j_foot_l': foot}
