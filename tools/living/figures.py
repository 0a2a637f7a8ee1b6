"""The pieces of each living character, as SVG: what content/art says of idols, in the colours of the one at hand."""
import xml.etree.ElementTree as xml

import art
import body
import face
import hair
import head
import locks
from curves import mixed
from worn import PLACES, worn


def shaded(color):
    """A colour as it looks in the shade."""
    parts = (int(color[i:i + 2], 16) * share for i, share in ((1, .66), (3, .6), (5, .8)))
    return '#' + ''.join(f'{round(part):02X}' for part in parts)


def colors(values):
    """The tones between an idol's colours."""
    skin = f'skin_{values["skin"]}'
    found = {'tone': values[skin], 'skin_shade': values[f'{skin}_shade'], 'skin_line': values[f'{skin}_line'], 'lip_line': '#B8545C'}
    between = {  # name: two colours and how far from one to the other
        'hair_top': ('hair', 'white', .14), 'hair_mid': ('hair', 'shade', .5), 'hair_deep': ('shade', 'lash', .15), 'hair_line': ('shade', 'lash', .4),
        'hair_shine': ('hair', 'white', .5), 'hair_glow': ('hair', 'white', .2), 'lash_tone': ('shade', 'lash', .5),
        'eye_light': ('eye', 'white', .35), 'eye_glow': ('eye', 'white', .72), 'eye_deep': ('eye', 'lash', .62), 'eye_pupil': ('eye', 'lash', .85)}
    for cloth in ('c1', 'c2', 'c3', 'c4'):
        between |= {f'{cloth}_low': (cloth, '#6B62A8', .2), f'{cloth}_line': (cloth, '#3A2450', .58), f'{cloth}_high': (cloth, 'white', .4)}
    found |= {name: mixed(values.get(a, a), values.get(b, b), share) for name, (a, b, share) in between.items()}
    return found | {'dark': shaded(values['c1']), 'c2_dark': shaded(values['c2']), 'c4_dark': shaded(values['c4'])}


class Sheets:
    def __init__(self, look, folder):
        self.values = art.read_look(look)
        self.values |= {shape.get('name'): art.inside(shape) for shape in xml.parse(folder / 'portrait/face.xml').getroot().iter('shape')}
        read = lambda name: xml.parse(folder / f'living/{name}.xml').getroot()
        self.hair = {style.get('name'): style for style in read('hair')}
        self.clothes = {piece.get('name'): piece for piece in read('clothes')}
        idols = {item.get('name'): item.attrib for item in xml.parse(folder / 'idols.xml').getroot().find("list[@name='idol']")}
        faces = {one.get('name'): dict(mark='', size='1', weight='1') | one.attrib for one in xml.parse(folder / 'photos/faces.xml').getroot()}
        self.figures = {figure.get('name'): idols[figure.get('name')] | faces[figure.get('name')] | figure.attrib for figure in read('figures')}


class Figure:
    sharp = 1

    def __init__(self, sheets, name, columns):
        self.values = sheets.values | sheets.figures[name]
        self.values |= colors(self.values)
        self.values |= head.tones(self.values) | locks.tones(self.values) | {'fang': face.FANG if self.values['mark'] == 'fang' else ''}
        own = self.values
        self.name, self.build, self.arm = name, own['build'], own['arm']
        self.eye = face.Eye(own, columns)
        top = sheets.clothes[own['top']]
        sleeve = top.get('sleeve')
        self.values |= {'sleeve': own[sleeve], 'sleeve_dark': shaded(own[sleeve]), 'sleeve_high': own[f'{sleeve}_high'], 'sleeve_line': own[f'{sleeve}_line'], 'cuff': own[top.get('cuff')]}
        front = sheets.hair[f'front_{own["front"]}']
        around, over = locks.Hair(front, own['back'], face.FRONT, near=60), hair.locks(sheets.hair[f'over_{own["over"]}'])
        self.strands = hair.strands(front)
        # Around which x an ornament lies, and how much it is bent with the head: glasses as eyes are, a headband fully.
        self.lies = {'glasses': '45 .45', 'headband': '0 1'}.get(own['extra'], f'{PLACES.get(own["extra"], [0])[0]} .2')
        # Heads are all of one size, and bodies fit them: the smaller, the younger somebody looks.
        self.small, self.neck = float(own['head']), 105 if self.build == 'boy' else 97
        self.joints, self.pieces = {}, {
            'hair_back': locks.DRAWN + around.behind(), 'hair_front': locks.DRAWN + around.before(),
            'over': locks.DRAWN + ''.join(locks.strand((0, 'cap', *one, 0), 'hair') for one in over),
            'head': face.bare(own, around.shadow()), 'ear': face.ear() if own['back'] in head.EARS else '',
            'extra': face.glasses(own) if own['extra'] == 'glasses' else worn(own['extra'], face.FRONT),
            'legs': body.legs(self.build), 'lower': body.lower(own, sheets.clothes[own['bottom']]), 'chest': body.chest(own, top)}
        for pose in body.POSES:
            upper, fore, self.joints[pose] = body.arm(pose, top.get('cut'), self.build)
            self.pieces |= {f'arm_{pose}': upper, f'fore_{pose}': fore}
        self.boxes = {}
        for kind, (box, text) in (self.eye.pieces | face.MOUTH).items():
            self.boxes[kind], self.pieces[kind] = box, text

    def below(self, x, y):
        """From the drawing of a body to its place under the head."""
        return x / self.small, 88 + (y - self.neck) / self.small

    def svg(self, name):
        return art.expand(self.pieces[name], self.values)
