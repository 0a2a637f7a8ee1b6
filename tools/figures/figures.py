#!/usr/bin/env python3
"""Makes the models of the small 3D idols: figures.py LOOK SHEETS OUTPUT

LOOK is content/look/look.xml, SHEETS the folder content/art. OUTPUT gets a .glb file for each part of a figure, and the
motions for all of them. A file is made anew when its drawings, its idol or this tool have changed.

  skeleton.py   the bones                        poses.py      poses of arms, legs, faces
  mesh.py       soft shapes from rings           moves.py      dances, acts, stances: lists of poses
  head.py       the head and its face            drawing.py    draws the textures
  hair.py       hair styles                      surface.py    materials, as the game reads them
  ornament.py   what is worn in the hair         gltf.py       writes the files
  trunk.py      what clothes are built around    motion.py     what happens between the poses
  clothes.py    their cuts                       preview.py    shows figures without the game, with
  body.py       the body in its clothes          springs.py    hair and skirts that swing
  props.py      what they hold, and a stage      room_props.py  a film's waiting room
"""
import hashlib
import json
import os
import sys
import xml.etree.ElementTree as xml
from concurrent.futures import ProcessPoolExecutor
from functools import cache, partial
from pathlib import Path

os.environ['OPENBLAS_NUM_THREADS'] = '1'  # figures are made side by side already

import moves
from body import body
from drawing import Drawing
from film_props import FILM
from gltf import save_motions, save_part
from hair import hair
from head import face
from motion import bake
from props import PROPS as HELD
from room_props import ROOM
from skeleton import PARTS, below

PROPS = HELD | ROOM | FILM
# By group, as the master table MinigameModel counts them.
COSTUMES = {
    100: 'stage', 200: 'lesson', 300: 'coat', 301: 'work', 302: 'school', 303: 'robe', 304: 'evening', 400: 'everyday',
    700: 'summer', 800: 'yukata', 900: 'own'
}


@cache
def parts_of(idol):
    """File name to the part, and what makes it."""
    name = f'ch_{idol}'
    bodies = {f'{name}_{group:07}_bo': ('body', partial(body, costume=costume)) for group, costume in COSTUMES.items()}
    return bodies | {f'{name}_0000000_fa': ('face', face), f'{name}_0000000_ha': ('hair', hair)}


def listing():
    """What a dance can be made of: at 120 beats a minute, a move takes as many beats as it says."""
    lines = [
        f'  <motion name="{name}" kind="{motion.kind}" seconds="{motion.length:g}"' +
        (f' beats="{motion.length * 2:g}"' if motion.kind == 'dance' else '') + '/>'
        for name, motion in moves.MOTIONS.items()
    ]
    return '\n'.join(['<motions>', *lines, '</motions>', ''])


def make(look, sheets, output, task):
    name, idol = task
    drawing = Drawing(look, sheets)
    if idol:
        part, shape = parts_of(idol['name'])[Path(name).stem]
        save_part(output / name, part, PARTS[part], shape(drawing, idol))
    elif Path(name).stem in PROPS:
        save_part(output / name, 'prop', [], PROPS[Path(name).stem](drawing))
    else:
        save_motions(output / name, below('scale'), {motion: bake(motion) for motion in moves.MOTIONS})
        (output / 'motions.xml').write_text(listing())


def fingerprints(drawing):
    """File to its idol and to what it looks like."""
    tool = b''.join(path.read_bytes() for path in sorted(Path(__file__).parent.glob('*.py')))
    mark = lambda *values: hashlib.sha256(tool + repr(values).encode()).hexdigest()[:16]
    drawn = mark(drawing.values, drawing.lists)
    files = {f'{name}.glb': (idol, mark(idol, drawn)) for idol in drawing.idols for name in parts_of(idol['name'])}
    return files | {f'{name}.glb': (None, drawn) for name in PROPS} | {'motions.glb': (None, mark())}


def main(look, sheets, output):
    output.mkdir(parents=True, exist_ok=True)
    listing = output / 'made.json'
    known = json.loads(listing.read_text()) if listing.exists() else {}
    files = fingerprints(Drawing(look, sheets))
    tasks = [(name, idol)
             for name, (idol, mark) in files.items()
             if known.get(name) != mark or not (output / name).exists()]
    tasks.sort(key=lambda task: task[1] is not None)  # motions take longest
    with ProcessPoolExecutor() as workers:
        for _ in workers.map(partial(make, look, sheets, output), tasks):
            pass
    listing.write_text(json.dumps({name: mark for name, (_, mark) in files.items()}, indent=1))
    for old in known.keys() - files.keys():
        (output / old).unlink(missing_ok=True)


if __name__ == '__main__':
    try:
        main(*map(Path, sys.argv[1:4]))
    except (ValueError, OSError, xml.ParseError) as error:
        sys.exit(f'figures.py: {error}')
