"""Bodies from the neck to the knees. Arms are drawn around three joints, so a pose is a few numbers."""
import xml.etree.ElementTree as xml
from math import atan2, cos, degrees, hypot, pi, sin

from curves import between, mix, numbers, pairs, part, path, ribbon, sides, through

# Half of the trunk: from the neck over shoulder, armpit and waist to the hips.
BUILDS = {
    'girl': [(19, 112), (30, 124), (58, 133), (79, 142), (87, 160), (80, 184), (71, 206), (72, 240), (65, 286), (55, 336), (53, 374), (64, 420), (77, 470), (80, 500)],
    'boy': [(24, 112), (38, 126), (72, 136), (95, 146), (104, 166), (97, 192), (86, 216), (83, 252), (76, 300), (69, 346), (67, 384), (70, 430), (75, 474), (76, 500)],
}
LOOSE = 6  # how much wider a wide garment is, below the arms
NECK = {'girl': 17.5, 'boy': 22}

# Shoulder, elbow and wrist of the right arm, the turn of the hand against the forearm, and its shape.
POSES = {
    'rest': ((70, 162), (102, 318), (95, 464), 3, 'loose'),
    'heart': ((70, 162), (128, 318), (50, 262), -14, 'flat'),
    'chin': ((70, 162), (122, 310), (46, 168), 6, 'thought'),
    'raised': ((70, 162), (146, 298), (172, 166), 6, 'open'),
}
# How wide the sleeve is at shoulder, elbow and its end, and where it ends between elbow (0) and wrist (1).
SLEEVES = {'close': (44, 37, 30, .95), 'wide': (47, 46, 42, 1.04), 'puff': (50, 46, 34, .93)}

# Seen from the wrist downwards: the fingers from back to front as (width, points), the palm, and the thumb.
HANDS = {
    'loose': ([(7.6, '7.5 30, 10 44, 8 55'), (8.4, '3 32, 5 50, 2 62'), (8.4, '-3 33, -2 52, -5 64'), (8, '-8.5 30, -9 46, -11 57')],
              'M-9-6C-13 10-14 22-12 33Q0 40 11 32C13 20 11 8 8-6z', (8.6, '-9 8, -17 22, -16 36')),
    'flat': ([(7.4, '9 28, 15 44, 18 56'), (8.2, '4 31, 7 50, 9 64'), (8.4, '-2.5 32, -2 53, -2 67'), (8, '-9 30, -12 48, -14 61')],
             'M-9-6C-13 8-15 22-13 33Q0 40 12 31C14 20 12 8 9-6z', (8.8, '-9 6, -20 16, -27 28')),
    'thought': ([(8.6, '8 28, 11 42, 3 46'), (8.8, '3 30, 6 46, -3 49'), (9, '-3 31, -1 49, -9 50'), (8.4, '-9 29, -13 48, -9 67')],
                'M-9-6C-13 8-15 22-13 33Q0 40 12 32C14 20 12 8 9-6z', (8.8, '-8 10, -16 26, -10 40')),
    'open': ([(7.4, '11 28, 18 42, 23 54'), (8.2, '4.5 32, 8 51, 10 65'), (8.4, '-3 33, -4 53, -5 68'), (8, '-10 30, -15 47, -19 60')],
             'M-9-6C-13 8-15 22-14 33Q0 40 13 32C15 20 12 8 9-6z', (8.8, '9 8, 21 17, 31 23')),
}


def trunk(build, loose=False, bottom=500):
    """The outline of the trunk down to a height."""
    points = [(x + LOOSE * min(max((y - 190) / 90, 0), 1) * loose, y) for x, y in BUILDS[build]]
    half = [point for point in through(points, 5) if point[1] <= bottom]
    wide, low = half[-1]
    hem = [(wide * (1 - i / 4), low + 9 * (1 - (1 - i / 4) ** 2)) for i in range(1, 8)]  # cloth falls lower in the middle
    return half + hem + [(-x, y) for x, y in half[::-1]]


def hand(shape):
    """Fingers are thick lines: once as an outline, once in skin, from the back to the front."""
    fingers, palm, thumb = HANDS[shape]

    def finger(width, points):
        line = path(through(pairs(points), 5), False)
        return f'<path d="{line}" stroke="{{skin_line}}" stroke-width="{width + 2.8}"/><path d="{line}" stroke="{{tone}}" stroke-width="{width}"/>'

    nails = ''
    if shape in ('loose', 'flat'):
        for width, points in fingers:
            x, y = pairs(points)[-1]
            nails += f'<ellipse cx="{x}" cy="{y + 1}" rx="{width * .26:.1f}" ry="{width * .34:.1f}" fill="{{skin_shade}}" opacity=".6"/>'
    lines = '<path d="M-7 27Q0 21 9 26M-8 18Q2 12 8 20" stroke="{skin_line}" stroke-width="1.1" opacity=".45"/>' if shape == 'open' else ''
    return f'''<g fill="none" stroke-linecap="round" stroke-linejoin="round">
        {''.join(finger(*one) for one in fingers)}<path d="{palm}" fill="{{skin_line}}" stroke="{{skin_line}}" stroke-width="2.4"/><path d="{palm}" fill="{{tone}}"/>
        {''.join(f'<path d="{path(through(pairs(points), 5)[:5], False)}" stroke="{{tone}}" stroke-width="{width}"/>' for width, points in fingers)}
        {finger(*thumb)}<path d="{path(through(pairs(thumb[1]), 5)[:4], False)}" stroke="{{tone}}" stroke-width="{thumb[0] + 1}"/>{nails}{lines}
        <path d="{palm}" fill="url(#palm)"/></g>'''


def bent(joints):
    """The middle line of an arm, round at the elbow: its upper and its lower half."""
    (sx, sy), (ex, ey), (wx, wy) = joints
    toward = lambda x, y, share: (mix(ex, x, share), mix(ey, y, share))
    before, after = toward(sx, sy, .3), toward(wx, wy, .3)
    steps = [i / 12 for i in range(13)]
    around = [tuple((1 - t) ** 2 * a + 2 * t * (1 - t) * b + t * t * c for a, b, c in zip(before, (ex, ey), after)) for t in steps]
    line = lambda a, b, count: [(mix(a[0], b[0], i / count), mix(a[1], b[1], i / count)) for i in range(count)]
    return line((sx, sy), before, 14) + around[:7], around[6:] + line(after, (wx, wy), 14)[1:] + [(wx, wy)]


def cap(curve, widths, start):
    """A round end for a ribbon, from its left to its right side."""
    (x, y), (inner_x, inner_y) = (curve[0], curve[1]) if start else (curve[-1], curve[-2])
    long = hypot(x - inner_x, y - inner_y) or 1
    out = (x - inner_x) / long, (y - inner_y) / long
    left = (-out[1], out[0]) if start else (out[1], -out[0])
    radius = widths[0 if start else -1] / 2
    turns = [pi * k / 10 for k in range(1, 10)]
    return [(x + radius * (cos(a) * left[0] + sin(a) * out[0]), y + radius * (cos(a) * left[1] + sin(a) * out[1])) for a in turns]


def folds(curve, width, inside, places):
    """Tapering shadows that run from the bend of an elbow into the cloth: where they begin, how long, how far across."""
    left, right = sides(curve, [width, width])
    edge, other = (left, right) if inside > 0 else (right, left)
    drawn = ''

    def at(t, across):
        a, b = (tuple(between(axis, t) for axis in zip(*line)) for line in (edge, other))
        return mix(a[0], b[0], across), mix(a[1], b[1], across)

    for t, long, across in places:
        drawn += f'<path d="{ribbon(through([at(t, -.04), at(t + long * .45, across * .6), at(t + long, across)]), [1, 4.4, 2.6, 0])}"/>'
    return drawn


ARM_DEFS = '''<defs><filter id="fold"><feGaussianBlur stdDeviation="3"/></filter><filter id="round" x="-50%" width="200%"><feGaussianBlur stdDeviation="4.5"/></filter>
    <linearGradient id="palm" x2="0" y2="1"><stop offset="0" stop-color="{skin_shade}" stop-opacity=".75"/><stop offset=".5" stop-color="{skin_shade}" stop-opacity="0"/></linearGradient></defs>'''


def joints_of(pose, build):
    boy = build == 'boy'
    return [(x * (1.16 if boy and (i < 2 or pose == 'rest') else 1), y + 4 * boy) for i, (x, y) in enumerate(POSES[pose][:3])]


def hand_at(fore, pose, build):
    """The hand at the end of a forearm."""
    *_, turn, shape = POSES[pose]
    (ax, ay), (bx, by) = fore[-8], fore[-1]
    angle = degrees(atan2(by - ay, bx - ax)) - 90
    return f'<g transform="translate({bx:.1f} {by:.1f}) rotate({angle + turn:.1f}) scale({1.02 * (1.1 if build == "boy" else 1):.2f})">{hand(shape)}</g>'


def arm(pose, sleeve, build):
    """The right arm in two pieces: the upper arm lies behind the trunk, the forearm before it, at times before the face."""
    broad, joints = 1.16 if build == 'boy' else 1, joints_of(pose, build)
    *wide, end = SLEEVES[sleeve]
    wide = [one * broad for one in wide]
    upper, fore = bent(joints)
    cloth = part(fore, 0, min(end, 1))
    if end > 1:
        (ax, ay), (bx, by) = fore[-6], fore[-1]
        cloth = fore + [(bx + (bx - ax) * .35, by + (by - ay) * .35)]
    (sx, sy), (ex, ey), (wx, wy) = joints
    inside = 1 if (ex - sx) * (wy - ey) - (ey - sy) * (wx - ex) < 0 else -1
    up_wide, fore_wide = [wide[0], mix(wide[0], wide[1], .6), wide[1]], [wide[1], mix(wide[1], wide[2], .35), wide[2]]

    def tube(name, curve, widths, creases, shade):
        left, right = sides(curve, widths)
        outline = path(left + cap(curve, widths, False) * (name == 'upper') + right[::-1] + cap(curve, widths, True)[::-1])
        edge = path(cap(curve, widths, True)[::-1] * (name == 'upper') + left, False) + path(right, False)
        dark, bright = (right, left) if shade > 0 else (left, right)
        third = len(curve) // 3  # nothing ends at the elbow, where both halves meet
        free = slice(0, -third) if name == 'upper' else slice(third, None)
        toward = lambda side, share: [(mix(c[0], a[0], share), mix(c[1], a[1], share)) for a, c in zip(side[free], curve[free])]
        return f'''<clipPath id="{name}"><path d="{outline}"/></clipPath><path d="{edge}" fill="none" stroke="{{sleeve_line}}" stroke-width="3.4" stroke-linejoin="round" stroke-linecap="round"/>
            <path d="{outline}" fill="{{sleeve}}"/><g clip-path="url(#{name})" fill="{{sleeve_dark}}"><path d="{path(toward(bright, .8) + toward(bright, .2)[::-1])}" fill="{{sleeve_high}}" opacity=".45" filter="url(#round)"/><path d="{path(toward(dark, 1.1) + toward(dark, .45)[::-1])}" opacity=".7" filter="url(#round)"/><g opacity=".8">{creases}</g></g>'''

    # The side that looks away from the light, which comes from the upper left.
    normal = lambda curve: 1 if curve[0][1] < curve[-1][1] else -1
    upper_svg = tube('upper', upper, up_wide, folds(upper, wide[1], inside, ((.97, -.2, .6), (.84, -.2, .75))), normal(upper))
    bare = [27 * broad, 23 * broad, 16 * broad]
    left, right = sides(part(fore, .5, 1), bare[1:])
    skin = f'<path d="{path(left + right[::-1])}" fill="{{tone}}" stroke="{{skin_line}}" stroke-width="2.2"/>'
    cuffed = part(cloth, .9, 1)
    left, right = sides(cuffed, [fore_wide[-1] * 1.06, fore_wide[-1] * 1.04])
    cuff = f'<path d="{path(left + right[::-1])}" fill="{{cuff}}" stroke="{{sleeve_line}}" stroke-width="1.7" stroke-linejoin="round"/>'
    fore_svg = skin + hand_at(fore, pose, build) + tube('fore', cloth, fore_wide, folds(cloth, wide[1], inside, ((.05, .2, .6), (.2, .2, .75), (.76, .12, .5))), normal(cloth)) + cuff
    return ARM_DEFS + upper_svg, ARM_DEFS + fore_svg, joints


# ---------------------------------------------------------------- clothes

def svg(element, values):
    """A piece of clothes.xml: SVG, with <both> for what is there on the left and on the right, and <fold> for folds."""
    drawn = ''
    for child in element:
        if child.tag == 'both':
            inner = svg(child, values)
            drawn += f'{inner}<g transform="scale(-1 1)">{inner}</g>'
        elif child.tag == 'fold':
            width = float(child.get('w', 5))
            drawn += f'<path d="{ribbon(through(pairs(child.get("at"))), [0, width, width * .7, 0])}" fill="{child.get("fill", "{dark}")}" opacity="{child.get("opacity", ".8")}"/>'
        elif len(child):
            attributes = ' '.join(f'{key}="{value}"' for key, value in child.attrib.items())
            drawn += f'<{child.tag} {attributes}>{svg(child, values)}</{child.tag}>'
        else:
            drawn += xml.tostring(child, 'unicode').strip()
    return drawn


def chest(figure, top):
    build = figure['build']
    covered = f'<path d="{top.get("neck", "M-200 100H200V700H-200z")}" {fitted(build)}/>'
    shape = trunk(build, top.get('fit') == 'loose', float(top.get('bottom', 470)))
    return dressed(build, shape, covered, *(layer(figure, top, tag) for tag in ('under', 'cloth', 'over')))


def fitted(build):
    return f'transform="scale({1.12 if build == "boy" else 1} 1)"'


def layer(figure, top, tag):
    return f'<g {fitted(figure["build"])}>{"".join(svg(child, figure) for child in top if child.tag == tag)}</g>'


def dressed(build, shape, covered, under, cloth, over):
    """A trunk in a garment that covers a part of it; with what lies under, on and over the garment."""
    outline, neck = path(shape), NECK[build]
    bust = '<path d="M-64 252Q-36 278-8 256-34 290-64 268zM64 252Q36 278 8 256 34 290 64 268z" fill="#2E2160" opacity=".15" filter="url(#fold)"/>' if build == 'girl' else ''
    return f'''<defs><clipPath id="in_t"><path d="{outline}"/></clipPath><filter id="fold"><feGaussianBlur stdDeviation="3"/></filter><filter id="wide"><feGaussianBlur stdDeviation="9"/></filter>
            <linearGradient id="cloth" x2="0" y2="1"><stop offset="0" stop-color="{{c1}}"/><stop offset="1" stop-color="{{c1_low}}"/></linearGradient></defs>
        <path d="M{-neck} 60V114Q{-neck - 4} 126-54 136L0 210 54 136Q{neck + 4} 126 {neck} 114V60z" fill="{{tone}}"/>
        <path d="M{-neck} 66V112Q{-neck - 2} 122-40 132M{neck} 66V112Q{neck + 2} 122 40 132" fill="none" stroke="{{skin_line}}" stroke-width="1.9" stroke-linecap="round"/>
        <path d="M{-neck} 64H{neck}V96Q{neck - 6} 118-2 118 {-neck + 3} 112 {-neck} 100z" fill="{{skin_shade}}" opacity=".95"/>
        <path d="M-38 141Q-18 139-7 148M38 141Q18 139 7 148" fill="none" stroke="{{skin_shade}}" stroke-width="2.6" stroke-linecap="round"/>
        <g clip-path="url(#in_t)">{under}</g>
        <path d="{outline}" fill="none" stroke="{{c1_line}}" stroke-width="3.2" stroke-linejoin="round" clip-path="url(#garment)"/>
        <clipPath id="garment">{covered}</clipPath>
        <g clip-path="url(#in_t)"><g clip-path="url(#garment)"><path d="M-130 90H130V520H-130z" fill="url(#cloth)"/><path d="M-90 146Q-46 142-36 190-26 270-44 380L-60 500H-120z" fill="{{c1_high}}" opacity=".38" filter="url(#wide)"/>{cloth}
            <path d="M44 150Q104 190 66 300 46 360 66 520H130V130z" fill="#2E2160" opacity=".26" filter="url(#wide)"/>{bust}
            <path d="{ribbon(through([(-80, 204), (-58, 212), (-44, 230)]), [1, 6, 0])}{ribbon(through([(80, 204), (58, 212), (42, 228)]), [1, 6, 0])}" fill="{{dark}}" opacity=".7"/>
            <path d="M-34 60H40Q64 120 46 144 20 172-6 170-34 164-48 142-50 120-34 60z" fill="#2E2160" opacity=".2" filter="url(#fold)"/></g></g>
        {over}'''


SKIRT_TOP = 372


def lower(figure, bottom):
    """Skirts, shorts and trousers with the legs that show below."""
    kind = bottom.get('name')
    defs = '''<defs><linearGradient id="k" x2="0" y2="1"><stop offset="0" stop-color="{c4}"/><stop offset="1" stop-color="{c4_low}"/></linearGradient><filter id="fold"><feGaussianBlur stdDeviation="3"/></filter></defs>'''
    return defs + svg(bottom, figure)


LEGS = {
    'girl': 'M-78 470C-86 560-76 640-66 700-64 760-62 800-58 840H-20C-16 780-14 700-8 620L0 540 8 620C14 700 16 780 20 840H58C62 800 64 760 66 700 76 640 86 560 78 470z',
    'boy': 'M-74 470C-80 560-74 640-66 700-64 760-62 800-60 840H-18C-14 780-12 700-8 620L0 540 8 620C12 700 14 780 18 840H60C62 800 64 760 66 700 74 640 80 560 74 470z'}


def legs(build):
    return f'''<defs><linearGradient id="leg"><stop offset="0" stop-color="{{skin_shade}}" stop-opacity=".5"/><stop offset=".2" stop-color="{{skin_shade}}" stop-opacity="0"/><stop offset=".36" stop-color="{{skin_shade}}" stop-opacity=".1"/><stop offset=".5" stop-color="{{skin_shade}}" stop-opacity=".8"/><stop offset=".6" stop-color="{{skin_shade}}" stop-opacity="0"/><stop offset="1" stop-color="{{skin_shade}}" stop-opacity=".7"/></linearGradient></defs>
        <path d="{LEGS[build]}" fill="{{tone}}" stroke="{{skin_line}}" stroke-width="2"/><path d="{LEGS[build]}" fill="url(#leg)"/>'''
