"""The pieces of each living character, as SVG: what content/art says of idols, in the colours of the one at hand."""
import xml.etree.ElementTree as xml

import art
import body
import face
import hair
from curves import mixed

# On the figure: where the eyes, the mouth and the brows are.
EYES, MOUTH, BROWS = (42, 8), (0, 59), (43, -32)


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
        for sheet in ('portrait/face', 'living/extras'):
            if (folder / f'{sheet}.xml').exists():
                self.values |= {shape.get('name'): art.inside(shape) for shape in xml.parse(folder / f'{sheet}.xml').getroot().iter('shape')}
        read = lambda name: xml.parse(folder / f'living/{name}.xml').getroot()
        self.hair = {style.get('name'): style for style in read('hair')}
        self.clothes = {piece.get('name'): piece for piece in read('clothes')}
        idols = {item.get('name'): item.attrib for item in xml.parse(folder / 'idols.xml').getroot().find("list[@name='idol']")}
        self.figures = {figure.get('name'): idols[figure.get('name')] | figure.attrib for figure in read('figures')}


class Figure:
    def __init__(self, sheets, name):
        self.values = sheets.values | sheets.figures[name]
        self.values |= colors(self.values)
        own = self.values
        self.name, self.build, self.arm = name, own['build'], own['arm']
        self.eye = face.Eye(own['eyes'])
        style = lambda kind: sheets.hair[f'{kind}_{own[kind]}']
        top = sheets.clothes[own['top']]
        sleeve = top.get('sleeve')
        self.values |= {'sleeve': own[sleeve], 'sleeve_dark': shaded(own[sleeve]), 'sleeve_line': own[f'{sleeve}_line'], 'cuff': own[top.get('cuff')]}
        self.strands = hair.strands(style('front'))
        self.joints, self.pieces = {}, {
            'hair_back': hair.draw(style('back'), 'back'), 'over': hair.draw(style('over'), 'over'), 'hair_front': hair.draw(style('front'), 'front'),
            'head': face.head(own['face'], hair.outline(style('front'))), 'ear': face.EAR, 'extra': f'<g transform="translate(0 2) scale(.8)">{{extra_{own["extra"]}}}</g>',
            'legs': body.legs(self.build), 'lower': body.lower(own, sheets.clothes[own['bottom']]), 'chest': body.chest(own, top)}
        for pose in body.POSES:
            upper, fore, self.joints[pose] = body.arm(pose, top.get('cut'), self.build)
            self.pieces |= {f'arm_{pose}': upper, f'fore_{pose}': fore}
        self.boxes = {}
        for kind, (box, text) in (face.eye_pieces(self.eye) | face.MOUTH).items():
            self.boxes[kind], self.pieces[kind] = box, text

    def svg(self, name):
        return art.expand(self.pieces[name], self.values)
