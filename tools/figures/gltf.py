"""Writes glTF 2.0 binary files: skinned meshes with their textures, and motions.

What the game needs beyond the format stands in `extras`: a material's shader and values, a node's components.
"""
import json
import os
import struct

import numpy as np

from skeleton import COMPONENTS, PARENT, PLACE

KINDS = {np.uint8: 5121, np.uint16: 5123, np.float32: 5126}
SHAPES = {1: 'SCALAR', 2: 'VEC2', 3: 'VEC3', 4: 'VEC4', 16: 'MAT4'}


def skinned(mesh, bones):
    """For each vertex the four bones that matter most, by their number, and their weights."""
    weights = np.zeros((len(mesh.position), max(len(bones), 4)))
    for bone, weight in mesh.weights.items():
        weights[:, bones.index(bone)] = weight
    joints = np.argsort(-weights, axis=1)[:, :4]
    best = np.take_along_axis(weights, joints, 1)
    return np.where(best > 0, joints, 0), best / best.sum(1, keepdims=True)


class File:
    """The nodes are root, root/mesh and root/scale with the bones below it."""
    def __init__(self, root, bones):
        self.data, names = b'', [root, 'mesh', *bones]
        self.number = {name: i for i, name in enumerate(names)}
        self.json = {
            'asset': {'version': '2.0'}, 'scene': 0, 'scenes': [{'nodes': [0]}],
            'nodes': [{'name': name} for name in names], 'accessors': [], 'bufferViews': []
        }
        for name in names[1:]:
            parent, node = PARENT.get(name, root), self.json['nodes'][self.number[name]]
            self.json['nodes'][self.number[parent]].setdefault('children', []).append(self.number[name])
            if name in PARENT:
                node['translation'] = np.round(PLACE[name] - PLACE[parent], 5).tolist()

    def add(self, kind, **entry):
        self.json.setdefault(kind, []).append(entry)
        return len(self.json[kind]) - 1

    def view(self, data):
        self.data += b'\0' * (-len(self.data) % 4)
        self.data += data
        return self.add('bufferViews', buffer=0, byteOffset=len(self.data) - len(data), byteLength=len(data))

    def array(self, values, kind=np.float32, limits=False):
        values = np.ascontiguousarray(values, kind)
        entry = {'min': np.atleast_1d(values.min(0)).tolist(), 'max': np.atleast_1d(values.max(0)).tolist()
                 } if limits else {}
        return self.add('accessors', bufferView=self.view(values.tobytes()), componentType=KINDS[kind],
                        count=len(values), type=SHAPES[int(np.prod(values.shape[1:]))], **entry)

    def save(self, path):
        self.json['buffers'] = [{'byteLength': len(self.data)}]
        text, data = json.dumps(self.json, separators=(',', ':')).encode(), self.data + b'\0' * (-len(self.data) % 4)
        text += b' ' * (-len(text) % 4)
        new = path.with_suffix(f'.{os.getpid()}')  # whoever reads the old file meanwhile gets all of it
        new.write_bytes(
            struct.pack('<4sIIII', b'glTF', 2, 28 + len(text) + len(data), len(text), 0x4E4F534A) + text
            + struct.pack('<II', len(data), 0x004E4942) + data)
        new.replace(path)


def save_part(path, part, bones, surfaces):
    """`part` is body, face, hair or another name for the mesh; `surfaces` are its materials. Without bones the mesh is stiff."""
    file, primitives, textures, skin = File(path.stem, bones), [], {}, {}
    used = {bone for surface in surfaces for bone, weight in surface.mesh.weights.items() if np.max(weight) > 0}
    joints = [bone for bone in bones if not bone.startswith('c_')]
    if joints:
        inverse = np.tile(np.eye(4), (len(joints), 1, 1))
        inverse[:, 3, :3] = [-PLACE[bone] for bone in joints]  # the format stores columns
        skin = {
            'skin': file.add('skins', joints=[file.number[bone] for bone in joints],
                             inverseBindMatrices=file.array(inverse), skeleton=file.number['scale'])
        }
    for surface in surfaces:
        if surface.png not in textures:
            textures[surface.png] = file.add(
                'textures', source=file.add('images', bufferView=file.view(surface.png), mimeType='image/png'))
        mesh, look = surface.mesh, {'baseColorTexture': {'index': textures[surface.png]}, 'metallicFactor': 0}
        columns = {
            'POSITION': file.array(mesh.position, limits=True), 'NORMAL': file.array(mesh.normal),
            'TEXCOORD_0': file.array(mesh.uv)
        }
        if joints:
            numbers, weights = skinned(mesh, joints)
            columns |= {'JOINTS_0': file.array(numbers, np.uint8), 'WEIGHTS_0': file.array(weights)}
        primitives.append({
            'material': file.add('materials', name=surface.name, extras=surface.extras, pbrMetallicRoughness=look,
                                 **({'alphaMode': 'BLEND'} if surface.extras.get('seeThrough') else {})),
            'indices': file.array(mesh.triangles.ravel(), np.uint16), 'attributes': columns
        })
    node = file.add('nodes', name=part, mesh=file.add('meshes', name=part, primitives=primitives), **skin)
    file.json['nodes'][file.number['mesh']]['children'] = [node]
    for entry in file.json['nodes']:
        if entry['name'] in COMPONENTS and entry['name'] in used | {part}:
            entry['extras'] = {'components': COMPONENTS[entry['name']]}
    file.save(path)


def save_motions(path, bones, motions):
    """`motions` by name: the times, and the values for each bone and what moves: rotation, translation or scale."""
    file = File(path.stem, bones)
    begin = file.array(np.zeros(1), limits=True)
    for name, (times, tracks) in motions.items():
        when, samplers, channels = file.array(times, limits=True), [], []
        for (bone, what), values in tracks.items():
            still = np.ptp(values, axis=0).max() < 1e-4  # one key is enough for what doesn't move
            channels.append({'sampler': len(samplers), 'target': {'node': file.number[bone], 'path': what}})
            samplers.append({
                'input': begin if still else when, 'output': file.array(values[:1] if still else values),
                'interpolation': 'STEP' if what == 'scale' else 'LINEAR'
            })
        file.add('animations', name=name, samplers=samplers, channels=channels)
    file.save(path)
