"""A mesh with its material: what the game draws in one call."""
from dataclasses import dataclass, field

import numpy as np

from mesh import Mesh
from skeleton import GROWN, PLACE

MIDDLE = np.array([0, 1.139, -.005])  # of the ball by which faces and hair are lit


def grown(position):
    return PLACE['j_head_c'] + (position - PLACE['j_head_c']) * GROWN


@dataclass
class Surface:
    name: str
    mesh: Mesh
    png: bytes
    extras: dict = field(default_factory=dict)


def plain(name, mesh, png):
    return Surface(name, mesh, png, {'shader': 'toon', 'outline': .8})


def on_head(name, mesh, png, shader):
    """Skin, hair and what is worn in it."""
    mesh.position = grown(mesh.position)
    return Surface(name, mesh, png,
                   {'shader': shader, 'values': {'head': grown(MIDDLE).round(4).tolist()}, 'outline': .8})


def patterns(name, mesh, png, **values):
    """Drawn after all else, `nearer` than the skin it lies on: two numbers, for the first and the second kind."""
    mesh.position = grown(mesh.position)
    return Surface(name, mesh, png, {'shader': 'toon_pattern', 'values': values, 'seeThrough': True, 'outline': 0})
