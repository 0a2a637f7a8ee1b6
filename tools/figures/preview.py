#!/usr/bin/env python3
"""Shows figures without the game: preview.py LOOK SHEETS PICTURE.png [IDOL,... [MOTION,... [COSTUME]]]

One row for each motion, with all the idols, or one idol at eight moments. COSTUME is a name of figures.py, as everyday. Needs
python3-moderngl and python3-pil. The game's own shaders draw the same: two tones, a rim of light, a band of light on hair,
thin outlines.
"""
import io
import sys
from pathlib import Path

import moderngl
import numpy as np
from PIL import Image

from body import body
from drawing import Drawing
from gltf import skinned
from hair import hair
from head import face
from motion import pose_at, solve
from moves import MOTIONS
from skeleton import PARTS, PLACE
from springs import Springs
from surface import MIDDLE, grown

VERTICES = '''#version 300 es
precision highp float;
uniform mat4 camera, bones[32];
uniform vec3 head, eye;
uniform vec2 nearer;
uniform float outline;
in vec3 position, normal;
in vec2 uv;
in vec4 joints, weights;
out vec3 place, n, n_head;
out vec2 at;
void main() {
    mat4 moved = mat4(0.0);
    for (int i = 0; i < 4; ++i) moved += bones[int(joints[i])] * weights[i];
    place = (moved * vec4(position, 1.0)).xyz;
    n = normalize(mat3(moved) * normal);
    n_head = normalize(mat3(moved) * (position - head));
    at = uv;
    gl_Position = camera * vec4(place, 1.0);
    // The outline is the mesh turned inside out and pushed outwards on the screen, so it is as thin near as far.
    vec2 side = (camera * vec4(n, 0.0)).xy;
    gl_Position.xy += normalize(side + 1e-6) * min(length(side) * 3.0, 1.0) * outline * sqrt(gl_Position.w);
    // Patterns are drawn a little nearer than the skin they lie on, brows even nearer than the fringe.
    vec4 closer = camera * vec4(place + normalize(eye - place) * (uv.x < 1.0 ? nearer.x : nearer.y), 1.0);
    gl_Position.z = closer.z / closer.w * gl_Position.w;
}'''
TOON = '''#version 300 es
precision highp float;
uniform sampler2D picture;
uniform vec3 light, eye, tint, rim;
uniform float soft, shine, outline;
in vec3 place, n, n_head;
in vec2 at;
out vec4 color;
void main() {
    vec3 lit = texture(picture, vec2(at.x, at.y * .5)).rgb, shade = texture(picture, vec2(at.x, at.y * .5 + .5)).rgb;
    vec3 normal = normalize(n), view = normalize(eye - place);
    // Faces and hair are lit as if the head were a ball: no ugly shadows of noses and locks.
    float facing = dot(normalize(mix(normal, n_head, soft)), light) + .12 + .2 * soft;
    float bright = gl_FrontFacing ? smoothstep(-.03, .05, facing) : 0.0;
    vec3 c = mix(shade, lit, bright);
    // The band of light lies on the head like a ring, and breaks from lock to lock.
    float ring = dot(normalize(mix(n_head, normal, .3)), normalize(vec3(0, 1, 0) - .18 * vec3(view.x, 0, view.z)));
    c += shine * smoothstep(.50, .52, ring) * (1.0 - smoothstep(.61, .63, ring)) * bright * .3 * (lit + .2);
    c += rim * smoothstep(.62, .72, 1.0 - max(dot(normal, view), 0.0)) * smoothstep(-.1, .5, dot(normal, light * vec3(-1, 1, -1)));
    color = vec4((outline > 0.0 ? shade * shade * .55 : c) * tint, 1.0);
}'''
PATTERN = '''#version 300 es
precision highp float;
uniform sampler2D picture;
uniform vec3 tint;
uniform vec2 patterns;
in vec2 at;
out vec4 color;
void main() {
    float cell = at.x < 1.0 ? patterns.x : patterns.y;
    color = texture(picture, (vec2(mod(cell, 6.0), floor(cell / 6.0)) + vec2(fract(at.x), at.y)) / 6.0);
    color.rgb *= tint;
}'''
# What surfaces differ in, by the names of their materials.
LOOKS = {
    'skin': {'soft': .75}, 'hair': {'soft': .5, 'shine': 1.0}, 'mouth': {'nearer': (.015, .015)},
    'eye_l': {'nearer': (.012, .10)}, 'eye_r': {'nearer': (.012, .10)}
}


def look_at(eye, target, width, height, degrees, near=.3, far=60.0):
    z = np.subtract(eye, target) / np.linalg.norm(np.subtract(eye, target))
    x = np.cross([0, 1, 0], z) / np.linalg.norm(np.cross([0, 1, 0], z))
    view, f = np.eye(4), 1 / np.tan(np.radians(degrees) / 2)
    view[:3, :3] = x, np.cross(z, x), z
    view[:3, 3] = -view[:3, :3] @ eye
    return np.array([[f * height / width, 0, 0, 0], [0, f, 0, 0],
                     [0, 0, (far + near) / (near - far), 2 * far * near / (near - far)], [0, 0, -1, 0]]) @ view


class Canvas:
    def __init__(self, width, height):
        self.gl, self.size = moderngl.create_context(standalone=True, backend='egl', require=300), (width, height)
        self.buffer = self.gl.framebuffer([self.gl.renderbuffer(self.size, samples=4)],
                                          self.gl.depth_renderbuffer(self.size, samples=4))
        self.flat = self.gl.simple_framebuffer(self.size)
        self.toon, self.pattern = (self.gl.program(vertex_shader=VERTICES, fragment_shader=fragments)
                                   for fragments in (TOON, PATTERN))
        self.buffer.use()
        self.gl.enable(moderngl.DEPTH_TEST | moderngl.BLEND)
        self.gl.blend_func = moderngl.SRC_ALPHA, moderngl.ONE_MINUS_SRC_ALPHA, moderngl.ONE, moderngl.ONE_MINUS_SRC_ALPHA
        self.gl.cull_face = 'front'

    def texture(self, png):
        image = Image.open(io.BytesIO(png)).convert('RGBA')
        texture = self.gl.texture(image.size, 4, image.tobytes())
        texture.build_mipmaps()
        texture.repeat_y = False
        return texture

    def image(self, width, height):
        """What was drawn, its colours multiplied by its opacity."""
        self.gl.copy_framebuffer(self.flat, self.buffer)
        image = Image.frombytes('RGBA', self.size, self.flat.read(components=4), 'raw', 'RGBA', 0, -1)
        return Image.merge('RGBA', [channel.resize((width, height), Image.LANCZOS) for channel in image.split()])


class Figure:
    """The parts of an idol, ready to be drawn: part to its surfaces."""
    def __init__(self, canvas, parts):
        self.canvas, self.surfaces = canvas, []
        for part, surfaces in parts.items():
            for surface in surfaces:
                name, mesh, png = surface.name, surface.mesh, surface.png
                program = canvas.pattern if 'nearer' in LOOKS.get(name, {}) else canvas.toon
                columns = {
                    'position': mesh.position, 'normal': mesh.normal, 'uv': mesh.uv,
                    **dict(zip(('joints', 'weights'), skinned(mesh, PARTS[part])))
                }
                used = {column: values for column, values in columns.items() if column in program}
                data = canvas.gl.buffer(np.hstack(list(used.values())).astype('f4').tobytes())
                array = canvas.gl.vertex_array(
                    program, [(data, ' '.join(f'{values.shape[1]}f' for values in used.values()), *used)],
                    canvas.gl.buffer(mesh.triangles.astype('i4').tobytes()))
                self.surfaces.append((name, PARTS[part], program, array, canvas.texture(png)))
        self.surfaces.sort(key=lambda surface: surface[2] is canvas.pattern)  # what is see-through comes last

    def draw(self, camera, eye, bones, face, place=(0, 0, 0), yaw=0.0, light=(-.62, .6, .55), tint=(1, 1, 1),
             rim=(.16, .16, .2), line=.004):
        """`bones` as motion.solve gives them, `face` the patterns of eyes, brows, mouth and cheeks."""
        c, s = np.cos(np.radians(yaw)), np.sin(np.radians(yaw))
        stand, moved = np.array([[c, 0, s, place[0]], [0, 1, 0, place[1]], [-s, 0, c, place[2]], [0, 0, 0, 1]]), {}
        for bone, (turn, at) in bones.items():
            moved[bone] = stand @ np.vstack([np.column_stack([turn, at - turn @ PLACE[bone]]), [0, 0, 0, 1]])
        shared = {
            'eye': tuple(eye), 'head': tuple(grown(MIDDLE)), 'light': tuple(np.divide(light, np.linalg.norm(light))),
            'tint': tint, 'rim': rim
        }
        for outline in (0.0, line):
            (self.canvas.gl.enable if outline else self.canvas.gl.disable)(moderngl.CULL_FACE)
            for name, names, program, array, texture in self.surfaces:
                if outline and program is self.canvas.pattern:
                    continue
                program['camera'].write(camera.T.astype('f4').tobytes())
                program['bones'].write(
                    np.array([moved[bone].T for bone in names] + [np.eye(4)] * (32 - len(names)), 'f4').tobytes())
                patterns = {'patterns': (face[2], 29 + face[3]) if name == 'mouth' else (face[0], 28 + face[1])}
                values = {'soft': 0.0, 'shine': 0.0, 'nearer': (-outline, 0)} | shared | LOOKS.get(
                    name, {}) | patterns | {'outline': outline}
                for uniform, value in values.items():
                    if uniform in program:
                        program[uniform].value = value
                texture.use()
                self.canvas.buffer.depth_mask = program is self.canvas.toon
                array.render()
                self.canvas.buffer.depth_mask = True


def main(look, sheets, picture, idols='', motions='idle', costume='stage', width=210, height=320):
    drawing, canvas, rows = Drawing(Path(look), Path(sheets)), Canvas(width * 2, height * 2), []
    shown = [idol for idol in drawing.idols if not idols or idol['name'] in idols.split(',')]
    figures = [
        Figure(canvas, {'body': body(drawing, idol, costume), 'face': face(drawing, idol), 'hair': hair(drawing, idol)})
        for idol in shown
    ]
    eye, camera = (1, 1.1, 5.2), look_at((1, 1.1, 5.2), (0, .76, 0), width, height, 19)
    for motion in motions.split(','):
        moments = [(figure, .12)
                   for figure in figures] if len(figures) > 1 else [(figures[0], MOTIONS[motion].length * i / 8)
                                                                    for i in range(8)]
        row = Image.new('RGB', (width * len(moments), height), drawing.values['blue_pale'])
        for i, (figure, time) in enumerate(moments):
            springs = Springs()
            for frame in range(-20, 1):  # until hair and skirt have caught up
                pose = pose_at(motion, time + frame / 30)
                bones = springs.follow(solve(pose))
            canvas.buffer.clear(0, 0, 0, 0)
            figure.draw(camera, eye, bones, (*pose['face'], 0))
            front = canvas.image(width, height)
            row.paste(front.convert('RGB'), (i * width, 0), front)
        rows.append(np.asarray(row))
    Image.fromarray(np.vstack(rows)).save(picture)


if __name__ == '__main__':
    main(*sys.argv[1:])
