"""Soft shapes: rings joined to tubes, with texture coordinates and bone weights from the start."""
import numpy as np


def unit(v):
    v = np.asarray(v, float)
    return v / np.maximum(np.linalg.norm(v, axis=-1, keepdims=True), 1e-9)


def smooth(x, low=0.0, high=1.0):
    x = np.clip((np.asarray(x, float) - low) / (high - low), 0, 1)
    return x * x * (3 - 2 * x)


def curve(points, count):
    """Points on a smooth line through the given ones (Catmull-Rom)."""
    points = np.asarray(points, float)
    padded = np.vstack([2 * points[0] - points[1], points, 2 * points[-1] - points[-2]])
    at = np.linspace(0, len(points) - 1, count)
    i = np.minimum(at.astype(int), len(points) - 2)
    t, (a, b, c, d) = (at - i)[:, None], (padded[i + k] for k in range(4))
    return .5 * (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * t ** 2 + (3 * b - a - 3 * c + d) * t ** 3)


class Mesh:
    """Vertices in rows: position, normal, uv, and by the name of each bone its weights."""
    def __init__(self, position, uv, triangles, weights):
        self.position, self.uv, self.triangles = (np.asarray(values) for values in (position, uv, triangles))
        self.weights = {bone: np.broadcast_to(weight, len(self.position)) for bone, weight in weights.items()}
        # Vertices at one place share their normal, so no seam of a texture shows.
        _, same = np.unique(np.round(self.position, 5), axis=0, return_inverse=True)
        a, b, c = (self.position[self.triangles[:, i]] for i in range(3))
        total = np.zeros((same.max() + 1, 3))
        for i in range(3):
            np.add.at(total, same[self.triangles[:, i]], np.cross(b - a, c - a))
        self.normal = unit(total)[same]

    def mirrored(self):
        """The same for the other side."""
        other = {'_l': '_r', '_r': '_l'}
        weights = {bone[:-2] + other.get(bone[-2:], bone[-2:]): weight for bone, weight in self.weights.items()}
        return Mesh(self.position * [-1, 1, 1], self.uv, self.triangles[:, ::-1], weights)

    def moved(self, matrix, offset):
        return Mesh(self.position @ np.asarray(matrix).T + offset, self.uv, self.triangles, self.weights)


def join(meshes):
    """One mesh out of many. Normals stay as they are."""
    starts = np.cumsum([0] + [len(mesh.position) for mesh in meshes])
    whole = object.__new__(Mesh)
    for name in ('position', 'normal', 'uv'):
        setattr(whole, name, np.vstack([getattr(mesh, name) for mesh in meshes]))
    whole.triangles = np.vstack([mesh.triangles + start for mesh, start in zip(meshes, starts)])
    whole.weights = {}
    for mesh, start in zip(meshes, starts):
        for bone, weight in mesh.weights.items():
            whole.weights.setdefault(bone, np.zeros(starts[-1]))[start:start + len(weight)] = weight
    return whole


def tube(rings, box, weights, closed=True):
    """Joins rings of equal length. `box` is the part of the texture (left, top, width, height, in 0..1) that is wrapped
    around them; `weights` gives each bone one weight, or one for each ring."""
    rings = np.asarray(rings, float)
    if closed:
        rings = np.concatenate([rings, rings[:, :1]], axis=1)
    rows, columns = rings.shape[:2]
    v, u = np.meshgrid(np.linspace(0, 1, rows), np.linspace(0, 1, columns), indexing='ij')
    uv = np.stack([box[0] + u * box[2], box[1] + v * box[3]], -1).reshape(-1, 2)
    i = (np.arange(rows - 1)[:, None] * columns + np.arange(columns - 1)).ravel()
    triangles = np.vstack([np.stack([i, i + columns, i + 1], 1), np.stack([i + 1, i + columns, i + columns + 1], 1)])
    position = rings.reshape(-1, 3)
    a, b, c = (position[triangles[:, k]] for k in range(3))
    triangles = triangles[np.linalg.norm(np.cross(b - a, c - a), axis=1) > 1e-9]  # a ring may be a single point
    return Mesh(position, uv, triangles,
                {bone: np.repeat(np.broadcast_to(w, rows), columns) for bone, w in weights.items()})


def around(sides, square=2.0):
    """A ring seen from above, x and z, from behind over the right side. Above 2, `square` gives it corners."""
    angle = np.linspace(0, 2 * np.pi, sides, endpoint=False)
    return [-np.sign(f(angle)) * np.abs(f(angle)) ** (2 / square) for f in (np.sin, np.cos)]


def limb(path, radii, box, weights, sides=8, across=(1, 0, 0), start=None, end=None, square=2.0):
    """A tube along a path; from top to bottom, the middle of its texture is in front. `radii` has a number or a pair
    (along `across`, and deep) for each point. `start` and `end` close it with a cap of that height."""
    path, radii = np.asarray(path, float), np.asarray(radii, float)
    radii = np.stack([radii, radii], -1) if radii.ndim == 1 else radii
    along = unit(np.gradient(path, axis=0))
    side = unit(np.asarray(across) - along * (along @ np.asarray(across, float))[:, None])
    x, z = around(sides, square)
    rings = [
        p + np.outer(x * r[0], s) + np.outer(z * r[1], d)
        for p, r, s, d in zip(path, radii, side, np.cross(along, side))
    ]
    weights = {bone: list(np.broadcast_to(weight, len(path))) for bone, weight in weights.items()}
    for where, height in ((0, start), (-1, end)):
        if height is not None:
            middle, push = path[where], along[where] * height * (1 if where else -1)
            cap = [middle + (rings[where] - middle) * .72 + push * .7, np.tile(middle + push, (sides, 1))]
            rings = rings + cap if where else cap[::-1] + rings
            weights = {bone: w + [w[-1]] * 2 if where else [w[0]] * 2 + w for bone, w in weights.items()}
    return tube(rings, box, weights)


def ball(center, radii, box, weights, sides=8, rows=5):
    x, z = around(sides)
    rings = [
        np.stack([x * np.sin(a), np.full(sides, np.cos(a)), z * np.sin(a)], -1)
        for a in np.linspace(0, np.pi, rows + 1)
    ]
    return tube(np.asarray(rings) * radii + center, box, weights)


def bow_loop(size, box, weights, place=(0, 0, .01)):
    """The left loop of a bow."""
    path = np.array([[.004, 0, 0], [size * .5, size * .22, .008], [size, size * .25, 0]]) + place
    return limb(path, np.multiply([[.13, .13], [.40, .21], [.50, .12]], size), box, weights, across=(0, 1, 0),
                end=size * .1)
