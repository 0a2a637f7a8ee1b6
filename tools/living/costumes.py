"""What living idols wear besides everyday clothes: those that the photos know, seen from the front."""
import xml.etree.ElementTree as xml
from itertools import dropwhile

import arms
import art
import body
import legs
from curves import path
from trunk import Stance, Trunk

WORN = {2: 'lesson', 3: 'yukata', 4: 'stage', 5: 'own'}  # by the numbers of models
BOXES = {'arm': (20, 80, 300, 660), 'fore': (-90, 20, 330, 700)}  # wide sleeves need more room than others
DEFS = body.ARM_DEFS + '''<defs><filter id="soft" x="-30%" y="-30%" width="160%" height="160%" color-interpolation-filters="sRGB"><feGaussianBlur stdDeviation="2"/></filter>
    <filter id="softer" x="-50%" y="-50%" width="200%" height="200%" color-interpolation-filters="sRGB"><feGaussianBlur stdDeviation="8"/></filter></defs>'''
# Cloth that hangs from forearms is a wide sleeve on one that is upright.
arms.SLEEVES |= {'yukata_rest': (50, 62, 96, 1.84, 0), 'yukata_raised': (52, 66, 92, 1.62, 0), 'happi_rest': (52, 56, 72, 1.46, 0), 'happi_raised': (52, 58, 68, 1.4, 0)}


class Front(Stance):
    """A body as it is drawn. All the depth that it has by itself is that belts and collars are seen a little from above."""
    def __call__(self, x, y, z):
        return x, y + .2 * z, z


class Costume:
    """Trunk, arms and what is worn below, for the head of a figure."""
    sharp = .75  # no screen comes as close to them as stories do

    def __init__(self, kit, figure, wears):
        self.top, self.values = kit.dressed(xml.Element('idol', name=figure.name, wears=wears))
        self.build, self.below = figure.build, figure.below
        self.collar = kit.sheets.clothes.get(wears)  # in place of the lines around the neck
        self.trunk = Trunk(self.build, Front(0, 0), float(self.top.get('loose', 0)), float(self.top.get('bottom')))
        self.joints = {pose: body.joints_of(pose, self.build) for pose in body.POSES}
        self.pieces = {'chest': self.chest(), 'lower': self.lower(kit.sheets.clothes.get(self.values['bottom']))}
        for pose in body.POSES:
            self.pieces[f'arm_{pose}'], self.pieces[f'fore_{pose}'] = self.arm(pose)
        self.boxes = {f'{kind}_{pose}': box for kind, box in BOXES.items() for pose in body.POSES}

    def svg(self, name):
        return art.expand(DEFS + self.pieces[name], self.values)

    def chest(self):
        pieces, low = list(self.top), float(self.top.get('from', 0))
        cut = [piece.tag for piece in pieces].index('neck')
        shape = body.trunk(self.build, self.trunk.loose / body.LOOSE, self.trunk.bottom)
        side = body.NECK[self.build]
        if low:
            bare = f'<path d="{path(shape)}" fill="{{tone}}"/>' + ''.join(
                f'<path d="{path(part, False)}" fill="none" stroke="{{skin_line}}" stroke-width="3.4"/>' for part in self.shoulders(shape))
            covered = f'<path d="M-200 {low}H-80Q0 {low + 20} 80 {low}H200V700H-200z"/>'
        else:
            bare = ''
            covered = f'<path d="M-200 60H{-side}V106Q{-side - 3} 121 {-side - 16} 128-17 146 0 146 17 146 {side + 16} 128 {side + 3} 121 {side} 106V60H200V700H-200z"/>'
        cloth, over, collar = pieces[:cut], pieces[cut + 1:], ''
        if self.collar is not None:
            cloth = [piece for piece in cloth if piece.tag != 'line']
            over = dropwhile(lambda piece: piece.tag == 'line', over)
            collar = body.layer(self.values, self.collar, 'over')
        return body.dressed(self.build, shape, covered, bare, self.trunk.draw(cloth), collar + self.trunk.draw(over))

    def shoulders(self, shape):
        """Their lines, which end where a bare arm begins."""
        high = [point for point in shape if point[1] < 148]
        return [point for point in high if point[0] > 0], [point for point in high if point[0] < 0]

    def lower(self, drawn):
        """Skirt, shorts, trousers or the lower half of a robe, and what of a coat hangs over them."""
        given, wear = self.top.get('tails'), self.values['bottom']
        behind, before = legs.tails(self.trunk, *map(float, given.split()), (0, 0)) if given else ('', '')
        if drawn is None:
            hips = Trunk(self.build, self.trunk.view, 4)
            knees = [(x, 650, 0) for x in (-34, 34)]
            drawn = legs.skirt(hips if wear == 'robe' else self.trunk, hips.outline(376, 470), (0, 0), knees, wear, self.values['weave'])
            if wear == 'robe':  # as long as the legs are drawn
                drawn = f'<path d="{hips.outline(376, 500)}" stroke="{{c1_line}}" stroke-width="3.2"/>{drawn}'
                drawn = f'<g transform="translate(0 {-.14 * self.trunk.bottom:.0f}) scale(1 1.14)">{drawn}</g>'
        else:
            drawn = body.lower(self.values, drawn)
        return behind + drawn + before

    def arm(self, pose):
        """The upper arm and the forearm. The latter's outline at the elbow lies below both, so that no line crosses the arm."""
        cut, cloth = self.top.get('sleeve').split()
        cut = f'{cut}_{pose}' if f'{cut}_{pose}' in arms.SLEEVES else cut
        joints, wide = self.joints[pose], 1.13 if self.build == 'boy' else 1
        covered = arms.covers(cut, False)
        lines, upper, lines_fore, fore, _ = arms.arm(joints, wide, cut, [self.values[cloth + kind] for kind in ('', '_low', '_line')] + ['{cuff}'], covered)
        hand = body.hand_at(body.bent(joints)[1], pose, self.build)
        x, y = joints[2]
        wrist = f'<circle cx="{x:.1f}" cy="{y:.1f}" r="{8 * wide:.1f}" fill="{{tone}}"/>'
        ex, ey = joints[1]
        near = f'<clipPath id="near"><circle cx="{ex:.1f}" cy="{ey:.1f}" r="52"/></clipPath><g clip-path="url(#near)">{lines_fore}</g>'
        return lines + near + upper, hand + fore if covered else fore + wrist + hand
