"""Heads and faces. Lids are curves: what is drawn here is bent along them later, so their heights go into the model."""
from math import sin, pi

from curves import closed, mix, pairs, part, path, ribbon, through

SAMPLES = 33  # of a lid, from the inner to the outer corner
# Half as wide as the eye; the points of the upper and of the lower lid; how heavy the lashes are, and their wing.
EYES = {
    'round': (27, '-27 8, -23 -10, -9 -24, 7 -26, 20 -18, 26 -4, 27 3', '-27 8, -21 17, -6 23, 10 23, 22 15, 27 3', 6, 9),
    'soft': (27, '-27 4, -22 -11, -8 -21, 7 -22, 20 -13, 26 1, 27 8', '-27 4, -21 14, -6 21, 10 23, 23 17, 27 8', 5.6, 7),
    'sharp': (28, '-28 11, -22 -7, -8 -19, 7 -23, 20 -20, 26 -10, 28 -6', '-28 11, -19 18, -4 21, 10 19, 22 9, 28 -6', 6, 11),
    'calm': (27, '-27 7, -21 -7, -8 -15, 7 -17, 20 -12, 26 -2, 27 3', '-27 7, -20 16, -6 21, 10 21, 22 14, 27 3', 6, 8),
    'cool': (27, '-27 8, -21 -6, -8 -14, 7 -17, 20 -14, 26 -5, 27 -1', '-27 8, -20 16, -6 20, 10 19, 22 11, 27 -1', 5.4, 7),
    'boy': (25, '-25 7, -19 -5, -7 -13, 7 -15, 18 -11, 24 -3, 25 0', '-25 7, -18 12, -4 15, 10 14, 20 8, 25 0', 4.6, 3),
    'boy_sharp': (26, '-26 9, -18 -2, -6 -9, 7 -13, 18 -12, 25 -6, 26 -3', '-26 9, -18 12, -4 13, 10 11, 20 4, 26 -3', 4.8, 4),
    'boy_soft': (25, '-25 5, -19 -7, -7 -14, 7 -14, 18 -8, 24 2, 25 5', '-25 5, -18 11, -4 15, 10 15, 20 11, 25 5', 4.4, 2),
}
# Half as wide as the face at the cheeks and at the jaw, and how long it is.
FACES = {'round': (88, 71, 88), 'oval': (86, 66, 91), 'slim': (84, 62, 93), 'boy': (84, 66, 98), 'boy_broad': (86, 71, 99)}


def heights(points, wide):
    """A lid at evenly spread places."""
    curve, found, j = through(pairs(points), 12), [], 1
    for i in range(SAMPLES):
        x = mix(-wide, wide, i / (SAMPLES - 1))
        while j < len(curve) - 1 and curve[j][0] < x:
            j += 1
        (x0, y0), (x1, y1) = curve[j - 1], curve[j]
        found.append(mix(y0, y1, min(max((x - x0) / ((x1 - x0) or 1), 0), 1)))
    return found


class Eye:
    def __init__(self, kind):
        self.wide, upper, lower, self.heavy, self.wing = EYES[kind]
        self.upper, self.lower = heights(upper, self.wide), heights(lower, self.wide)
        corners = [mix(self.upper[0], self.upper[-1], i / (SAMPLES - 1)) for i in range(SAMPLES)]
        arc = [sin(pi * i / (SAMPLES - 1)) for i in range(SAMPLES)]
        self.shut = [corner + 11 * bow + 1 for corner, bow in zip(corners, arc)]  # hangs down
        self.smile = [corner - 13 * bow + 7 for corner, bow in zip(corners, arc)]  # an arc

    def line(self, lid):
        return [(mix(-self.wide, self.wide, i / (SAMPLES - 1)), y) for i, y in enumerate(lid)]

    def opening(self):
        return path(self.line(self.upper) + self.line(self.lower)[::-1])

    def lash(self):
        """Thin inside, heavy outside, with a wing."""
        line = through(self.line(self.upper), 2)
        count = len(line) - 1
        thick = lambda t: self.heavy * (.32 + .68 * sin(min(t * 1.15, 1) * pi / 2) ** 1.4)
        above = [(x + 1.5 * i / count, y - thick(i / count)) for i, (x, y) in enumerate(line)]
        (x, y), w = line[-1], self.wing
        wing = [(x + w, y - w * .62), (x + w * .55, y + .6), (x + w * .25, y + 2.6), (x - 1, y + 4.5)] if w > 4 else [(x + w, y - 1), (x, y + 2.5)]
        small = f'M{x - 3:.1f} {y - 7:.1f}Q{x + w * .5:.1f} {y - w * .9:.1f} {x + w * .7:.1f} {y - w * 1.5:.1f}Q{x + w * .55:.1f} {y - w * .5:.1f} {x + 2:.1f} {y:.1f}z' if w > 6 else ''
        return path(above + wing + [(x, y + .8) for x, y in line[::-1]]) + small

    def lash_low(self):
        line = part(through(self.line(self.lower), 2), .1, .99)
        return ribbon(line, [0, .9, 1.1, 1.6, 2.3, 2.3, 1.2])


def face(kind):
    cheek, jaw, long = FACES[kind]
    half = [(0, long), (9, long - 1.2), (34, long - 13), (jaw, long - 36), (cheek - 3, 26), (cheek, -6), (cheek + 1, -50), (72, -108), (30, -132)]
    return path(closed(half + [(-x, y) for x, y in half[:0:-1]]))


def eye_pieces(eye):
    wide = eye.wide
    return {
        # name: (box around its own middle, SVG)
        'white': ((-34, -34, 34, 30), '''<defs><linearGradient id="w" x2="0" y2="1"><stop offset=".12" stop-color="#D9CFE2"/><stop offset=".42" stop-color="#FBF8FC"/></linearGradient></defs>
            <path d="M-34-34H34V30H-34z" fill="url(#w)"/>'''),
        'iris': ((-21, -26, 21, 26), '''<defs>
            <linearGradient id="i" x2="0" y2="1"><stop offset=".06" stop-color="{eye_deep}"/><stop offset=".46" stop-color="{eye}"/><stop offset=".95" stop-color="{eye_light}"/></linearGradient>
            <radialGradient id="g" cx=".5" cy=".86" r=".42"><stop offset="0" stop-color="{eye_glow}" stop-opacity=".95"/><stop offset="1" stop-color="{eye_glow}" stop-opacity="0"/></radialGradient>
            <radialGradient id="p" cy=".45"><stop offset=".55" stop-color="{eye_pupil}"/><stop offset="1" stop-color="{eye_pupil}" stop-opacity="0"/></radialGradient></defs>
            <ellipse rx="18.6" ry="23.6" fill="url(#i)"/><ellipse rx="18.6" ry="23.6" fill="url(#g)"/>
            <ellipse cy="-1.5" rx="8.6" ry="11.4" fill="url(#p)"/>
            <ellipse rx="17.7" ry="22.7" fill="none" stroke="{eye_deep}" stroke-width="2.2"/>
            <path d="M-14.5-9Q0-19 14.5-9 11-21 0-22.4-11-21-14.5-9z" fill="{eye_pupil}" opacity=".45"/>
            <ellipse cx="-6.8" cy="-9.5" rx="5.8" ry="6.8" fill="{white}" transform="rotate(-16 -6.8 -9.5)"/><circle cx="7.6" cy="9.4" r="2.9" fill="{white}" opacity=".92"/><circle cx="-8.4" cy="5.4" r="1.5" fill="{white}" opacity=".7"/>'''),
        'lid_shade': ((-34, 0, 34, 12), '''<defs><linearGradient id="l" x2="0" y2="1"><stop offset="0" stop-color="{lash}" stop-opacity=".42"/><stop offset="1" stop-color="{lash}" stop-opacity="0"/></linearGradient></defs>
            <path d="M-34 0H34V12H-34z" fill="url(#l)"/>'''),
        'lash': ((-wide - 4, -42, wide + 14, 16), f'''<defs><linearGradient id="l"><stop offset=".2" stop-color="{{lash_tone}}"/><stop offset=".6" stop-color="{{lash}}"/><stop offset="1" stop-color="{{lash_tone}}"/></linearGradient></defs>
            <path d="{eye.lash()}" fill="url(#l)" stroke="{{lash}}" stroke-width=".8" stroke-linejoin="round"/>'''),
        'lash_low': ((-30, -10, 34, 28), f'<path d="{eye.lash_low()}" fill="{{lash_tone}}" opacity=".85"/>'),
        'crease': ((-30, -42, 36, -8), f'<path d="{ribbon([(x * .82 + 3, y - 8.5 - eye.heavy * .5) for x, y in part(through(eye.line(eye.upper), 2), .22, .86)], [0, 1.5, 1.7, 0])}" fill="{{skin_line}}" opacity=".75"/>'),
        'brow': ((-30, -12, 32, 12), f'<path d="{ribbon(through([(-23, 3), (-8, -2.4), (8, -3), (26, 3.6)]), [float(b) for b in ("3.4 4.6 4 2.4 .4").split()])}" fill="{{hair_line}}" stroke="{{hair_line}}" stroke-width="{{brow}}" stroke-linejoin="round"/>'),
    }


LIP = (-16, -3, 16, 3), '<path d="M-14.6 0C-12-1.7-7-1.5 0-1.4S12-1.7 14.6 0C12 1.7 7 1.4 0 1.3S-12 1.7-14.6 0z" fill="{lip_line}"/>'
MOUTH = {
    'mouth': ((-26, -10, 26, 34), '''<defs><linearGradient id="m" x2="0" y2="1"><stop offset=".15" stop-color="#8A2A40"/><stop offset=".85" stop-color="#C24F5C"/></linearGradient></defs><path d="M-26-10H26V34H-26z" fill="url(#m)"/>'''),
    'tongue': ((-15, -9, 15, 9), '<ellipse cy="2" rx="12" ry="7.6" fill="#F79A97"/>'),
    'teeth': ((-20, -3, 20, 6), '<path d="M-20-3H20V3Q0 7-20 3z" fill="{white}"/>'),
    'lip': LIP,
    'lip_low': LIP,
    'tear': ((-7, -10, 7, 11), '<path d="M0-9Q7 2 5.5 6.5 0 12-5.5 6.5-7 2 0-9z" fill="#D6F0FF" fill-opacity=".9" stroke="#86BFEF" stroke-width="1.2"/><circle cx="-1.6" cy="5" r="1.7" fill="{white}"/>'),
    'blush': ((-32, -18, 32, 18), '''<defs><radialGradient id="b"><stop offset=".05" stop-color="{blush}" stop-opacity=".62"/><stop offset="1" stop-color="{blush}" stop-opacity="0"/></radialGradient></defs>
        <ellipse rx="30" ry="16" fill="url(#b)"/><path d="M-10 4l4-8M-2 5l4-8M6 4l4-8" stroke="#E8586A" stroke-width="1.6" stroke-linecap="round" opacity=".5"/>'''),
}


def head(kind, shadow):
    """`shadow`: path data of the hair that casts it."""
    outline = face(kind)
    long = FACES[kind][2]
    return f'''<defs><clipPath id="in_f"><path d="{outline}"/></clipPath><filter id="soft"><feGaussianBlur stdDeviation="1.6"/></filter><filter id="softer"><feGaussianBlur stdDeviation="7"/></filter>
        <radialGradient id="warm"><stop offset="0" stop-color="{{blush}}" stop-opacity=".3"/><stop offset="1" stop-color="{{blush}}" stop-opacity="0"/></radialGradient></defs>
    <path d="{outline}" fill="{{tone}}" stroke="{{skin_line}}" stroke-width="1.8"/>
    <g clip-path="url(#in_f)"><path d="{shadow}" transform="translate(3 9)" fill="{{skin_shade}}" opacity=".9" filter="url(#soft)"/>
        <path d="M60-60Q92 20 58 66 30 96 0 {long + 4}H110V-60z" fill="{{skin_shade}}" opacity=".5" filter="url(#softer)"/>
        <g fill="url(#warm)"><ellipse cx="-54" cy="36" rx="26" ry="15"/><ellipse cx="54" cy="36" rx="26" ry="15"/></g></g>
    <path d="M-1.5 39Q2.5 42 4 38.5" fill="none" stroke="{{skin_line}}" stroke-width="1.9" stroke-linecap="round"/><circle cx="-1.6" cy="34" r="1.6" fill="{{white}}" opacity=".85"/>'''


EAR = '<path d="M82-2c16-10 24 6 18 26-5 15-14 19-22 12z" fill="{tone}" stroke="{skin_line}" stroke-width="2.2"/><path d="M88 5q9-3 7 7-2 8-8 11" fill="none" stroke="{skin_shade}" stroke-width="3" stroke-linecap="round"/>'
