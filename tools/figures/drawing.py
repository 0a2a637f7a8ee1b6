"""Pictures for the figures, drawn with the shapes, colours and idols of the portraits and those in content/art/figure.

Faces are sheets of 6 x 6 patterns that the game switches between. All other pictures show their colours in the light
above, and the same in the shade below.
"""
import sys
import xml.etree.ElementTree as xml
import zlib
from pathlib import Path

import numpy as np

sys.path.insert(0, str(Path(__file__).parents[1] / 'art'))
import art
import rsvg

CELL = 128
# What is worn below the clothes of every day.
LOWER = {'pleats': 'skirt', 'flare': 'skirt', 'shorts': 'shorts', 'trousers': 'long'}


def rgb(color):
    return np.array([int(color[i:i + 2], 16) for i in (1, 3, 5)])


def mix(a, b, share):
    return '#%02X%02X%02X' % tuple(np.round(rgb(a) + (rgb(b) - rgb(a)) * share).astype(int))


def shaded(values):
    """All colours as they are in the shade: their deep tones, or else darker and a little violet."""
    tones = {}
    for name, color in values.items():
        if color.startswith('#') and len(color) == 7:
            deep = values.get(f'{name}_deep', values.get(f'{name}_shade'))
            tones[name] = mix(color, deep, .75) if deep else '#%02X%02X%02X' % tuple((rgb(color) *
                                                                                      (.78, .74, .88)).astype(int))
    return tones


def filled(picture):
    """Gives transparent pixels the colour that the drawing has at its edge, so that no dark fringe shows when it is made smaller."""
    opacity = picture[..., 3]
    edge = picture[(opacity > 0) & (opacity < 255)]
    if len(edge):
        picture[opacity == 0, :3] = np.average(edge[:, :3], axis=0, weights=edge[:, 3])
    return picture


def png(picture):
    """The bytes of a PNG file. Colours are rounded to steps that can't be seen."""
    height, width, channels = picture.shape
    picture = picture.copy()
    picture[..., :3] = np.minimum((picture[..., :3].astype(int) + 2) // 4 * 4, 255)
    rows = picture.reshape(height, -1)
    above = np.vstack([rows[:1] * 0, rows[:-1]])
    packed = min((zlib.compress(np.insert(data, 0, kind, axis=1).tobytes(), 6)
                  for kind, data in ((0, rows), (2, rows - above))), key=len)
    chunk = lambda name, data: len(data).to_bytes(4, 'big') + name + data + zlib.crc32(name + data).to_bytes(4, 'big')
    header = width.to_bytes(4, 'big') + height.to_bytes(4, 'big') + bytes([8, 6 if channels == 4 else 2, 0, 0, 0])
    return b'\x89PNG\r\n\x1a\n' + chunk(b'IHDR', header) + chunk(b'IDAT', packed) + chunk(b'IEND', b'')


class Drawing:
    """Draws with what the sheets of a folder hold."""
    def __init__(self, look, sheets):
        self.values, self.lists = art.read_look(look), {}
        for path in [
                sheets / 'idols.xml', *sorted((sheets / 'portrait').glob('*.xml')), *sorted(
                    (sheets / 'figure').glob('*.xml'))
        ]:
            root = xml.parse(path).getroot()
            self.values |= {shape.get('name'): art.inside(shape) for shape in root.iter('shape')}
            for values in root.iter('values'):
                self.values |= values.attrib
            self.lists |= {entry.get('name'): [item.attrib for item in entry] for entry in root.iter('list')}
        self.lists |= {'everyday': [], 'yukata': [], 'own': []}
        figures = {figure.get('name'): figure for figure in xml.parse(sheets / 'living/figures.xml').getroot()}
        for face in xml.parse(sheets / 'photos/faces.xml').getroot():
            self.read_clothes(face, figures[face.get('name')])
        self.idols = [{'lower': 'skirt', 'haircut': figures[idol['name']].get('back', '')} | idol
                      for idol in self.lists['idol']]

    def read_clothes(self, face, figure):
        """What only one of them wears looks as in her photos: cuts have the names of its tops, c1 to c4 are colours."""
        def add(costume, top, colors, **more):
            self.lists[costume].append({'name': face.get('name'), 'cut': 'duffle' if top == 'coat' else top,
                                        'motif': art.inside(face.find('motif')), 'c4': '{ink}'}
                                       | dict(zip(('c1', 'c2', 'c3', 'c4'), colors)) | more)

        colors = [figure.get(f'c{i}') for i in range(1, 5)]
        add('everyday', figure.get('top'), colors, lower=LOWER[figure.get('bottom')])
        add('yukata', 'yukata', face.get('yukata').split())
        top, *colors = face.get('own').split()
        add('own', top, colors)

    def draw(self, text, box, width, height, values):
        """The pixels of a drawing, with values that stand before those of all."""
        drawn = art.expand(text, self.values | values)
        return np.array(
            rsvg.draw(
                f'<svg xmlns="http://www.w3.org/2000/svg" width="{width}" height="{height}" viewBox="{box}" '
                f'preserveAspectRatio="none">{drawn}</svg>', width, height), np.uint8).reshape(height, width, 4)

    def patterns(self, idol, cells):
        """A sheet of them. `cells`: pattern to SVG, viewBox and what differs from the idol's values."""
        sheet = np.zeros((6 * CELL, 6 * CELL, 4), np.uint8)
        for pattern, (text, box, changed) in cells.items():
            y, x = pattern // 6 * CELL, pattern % 6 * CELL
            sheet[y:y + CELL, x:x + CELL] = filled(self.draw(text, box, CELL, CELL, idol | changed))
        return png(sheet)

    def two_tones(self, text, box, width, height, values):
        """The drawing in the light, and below in the shade."""
        lit, shade = (self.draw(text, box, width, height, values | tones)[..., :3]
                      for tones in ({}, shaded(self.values | values)))
        return png(np.vstack([lit, shade]))

    def palette(self, names):
        """Up to 16 plain colours side by side."""
        return self.two_tones(''.join(f'<path d="M{i} 0h1v1h-1z" fill="{{{name}}}"/>' for i, name in enumerate(names)),
                              '0 0 16 1', 128, 8, {})
