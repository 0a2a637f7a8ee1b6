"""Hair around the whole head: the fringe of content/art/living/hair.xml, lifted from the paper onto the skull, and locks
from the crown down to where a cut ends. Wind and weight bend each the more the further it is from its root."""
from math import atan2, cos, hypot, pi, radians, sin

from curves import between, mix, mixed, pairs, part, path, ribbon, sides, through
from hair import FORMS

MIDDLE, WIDE, HIGH, DEEP = (0, -42, -6), 106, 111, 103  # the skull with its hair
# How far down the hair hangs at the nape and at the ears, how far it stands out there, how many locks of what form there
# are, and how much their lengths differ.
CUTS = {
    'bob': (132, 124, .1, 15, 'full', 6), 'short': (108, 84, .0, 15, 'soft', 9), 'neat': (112, 112, -.02, 15, 'full', 3), 'crop': (72, 8, -.05, 15, 'tip', 14),
    'flip': (118, 112, .24, 15, 'soft', 12), 'wolf': (128, 96, .3, 15, 'tip', 22), 'spiky': (110, 80, .3, 15, 'tip', 22), 'curly': (124, 116, .2, 17, 'curls', 12),
    'crisp': (72, 20, .04, 15, 'curls', 10), 'long': (384, 360, .07, 20, 'long', 16), 'pony': (42, 18, -.1, 15, 'soft', 2), 'twin': (42, 18, -.1, 15, 'soft', 2),
}
FORMS = FORMS | {'curls': (0, .3, .56, .76, .9, 1, .84, 1, .8, .66, 0), 'full': (0, .3, .56, .76, .9, 1, 1, 1, 1, .94, .8, .42), 'long': (0, .3, .56, .76, .9, 1, 1, 1, .98, .9, .7, 0), 'soft': (0, .3, .56, .76, .9, 1, 1, 1, .92, .64, 0), 'tip': (0, .3, .56, .76, .9, 1, .94, .74, .4, 0)}
SPIKES = {'front_blaze': 44, 'front_night': 32}  # how far they stand up
TAILS = {'pony': (((36, -112, -62), (96, -148, -92), (146, -112, -104), (160, -20, -102), (150, 76, -92), (172, 172, -90)), (1,)),
         'twin': (((74, -70, -36), (112, -86, -44), (150, -50, -50), (160, 40, -50), (150, 140, -46), (170, 246, -44)), (-1, 1))}
HIGH_BROWS = 'front_side', 'front_center', 'front_ledger'  # a parting shows more of the brow


def tones(own):
    return {'hair_line': mixed(own['shade'], '#2A1838', .18), 'hair_tip': mixed(mixed(own['hair'], own['shade'], .12), own['tone'], .2), 'hair_shine': mixed(own['hair'], '#FFFFFF', .62)}


def chance(*seed):
    """The same number between 0 and 1 for the same seed, always."""
    value = sin(sum((i + 1) * 12.9898 * float(n) for i, n in enumerate(seed))) * 43758.5453
    return value - int(value) if value >= 0 else value - int(value) + 1


def lift(x, y, loose=False):
    """From a drawing of the head onto the skull."""
    up = min((y - MIDDLE[1]) / HIGH, 0)
    far = ((x / WIDE) ** 2 + up * up) ** .5
    if up < 0 and far > .93 and not loose:  # no lock stands off
        x, y, up = x * .93 / far, MIDDLE[1] + (y - MIDDLE[1]) * .93 / far, up * .93 / far
    rest = max(1 - (x / WIDE / 1.12) ** 2 - up * up, 0)  # not too steep at the sides, where locks wave
    return x, y, MIDDLE[2] + DEEP * rest ** .5 - 11 * rest * min(max((y + 62) / 50, 0), 1)  # tips lie on the brow


class Hair:
    def __init__(self, front, back, view, wind=(0, 0), lies=False, near=0):
        """wind: where it carries the tips of long hair; lies: on the ground, spread around the head; near: how far forward
        a lock must hang to lie before the face."""
        self.view, self.wind, self.near, self.seen, self.ties = view, wind, near, [], []
        self.line = -88 if front.get('name') in HIGH_BROWS else -70
        for i, lock in enumerate(front.iter('lock')):
            points, wide, form = pairs(lock.get('at')), float(lock.get('w')), lock.get('form', 'bang')
            for side in (1, -1) if lock.get('twice') else (1,):
                points = [(2 * points[0][0] - points[1][0], 2 * points[0][1] - points[1][1])] + points if form == 'thin' and points[1][1] < points[0][1] else points  # a loose hair grows out of the others
                self.add([lift(x * side, y, form == 'thin') for x, y in through(points)], wide, form, i + side * .5, .3, 'fringe')
        self.spikes(SPIKES.get(front.get('name'), 0))
        length, ears, stand, count, form, differ = CUTS[back]
        start = 86 if ears > 200 else 74 if ears > 30 else 96
        for i in range(110 if lies else 0):
            a, reach = radians(-214 + 248 * (i * 31 % 110) / 109 + 5 * chance(i, 40)), (length - 20) * (.6 + .6 * chance(i, 41))
            wave, points = (chance(i, 42) - .5) * .3, []
            for t in (0, .12, .3, .48, .66, .84, 1):  # it lies in waves, as it fell
                bow = a + wave * t + .07 * sin(t * 8 + a * 2.5) * (.4 + t)
                points.append(((48 + (reach + 40) * t) * cos(bow), MIDDLE[1] + (48 + (reach + 40) * t) * sin(bow), -70))
            self.add(through(points, 5), 18 + 16 * chance(i, 43), 'long', i, 0, 'lying')
        for i in range(0 if lies else count):
            turn = start + (360 - 2 * start) * i / (count - 1)
            a, wide = radians(turn), (360 - 2 * start) / count * 3.5 * (.7 + .6 * chance(i, 5))
            long = mix(ears, length, max(-cos(a), 0) ** (.6 if ears > 30 else 1.3)) + differ * (chance(i, length) * 2 - 1)
            points = [(0, -150, -24)]
            for share in (.3, .62, .86, 1):
                b = share * pi / 2
                points.append(((WIDE - 11) * sin(b) * sin(a), MIDDLE[1] - (HIGH - 4) * cos(b), MIDDLE[2] + (DEEP - 11) * sin(b) * cos(a)))
            for share in (.3, .6, .85, 1) if long < 200 else (.1, .28, .6, 1):
                out = 1 + stand * sin(share * pi * (.5 if stand > .2 else 1.05)) - (.12 if form in ('side', 'curl') else 0) * share ** 4
                deep = 1 - .45 * (share ** 1.6 if long > 200 else 0)  # long hair lies on the back
                points.append(((WIDE - 11) * out * sin(a), mix(MIDDLE[1], long, share), MIDDLE[2] + (DEEP - 11) * out * cos(a) * deep))
            self.add(through(points, 5), wide, form, i, .0 if long < 90 else 1, 'cap', .5)
        for i in range(7 if hypot(*wind) > 20 else 0):  # single hairs that the wind has loosened
            a, long = radians(80 + 200 * chance(i, 31)), min(mix(ears, length, .5), 150) * (.6 + .5 * chance(i, 32))
            points = [(WIDE * sin(a) * r, y, MIDDLE[2] + DEEP * cos(a) * r) for r, y in ((.5, -130), (.98, -60), (1.02, long * .4), (.96, long))]
            self.add(through(points, 8), 4, 'side', i, min(.8 + .5 * chance(i, 33), 110 / hypot(*wind)), 'cap', .25)
        if back in TAILS:
            points, both = TAILS[back]
            for side in both:
                for i in range(6):
                    spread = [(x * side + (i - 2.5) * 15 * t * t, y + (i - 2.5) * 7 * (.2 < t < .5) + 34 * t * (chance(i, side) - .3), z + i * 4) for t, (x, y, z) in zip((0, .16, .36, .6, .8, 1), points)]
                    self.add(through(spread, 6), 40 - 2 * i, 'tail', i + side, 1, 'tail', .2)
                self.ties.append(self.view(*[(a * 2 + b) / 3 for a, b in zip((points[1][0] * side, *points[1][1:]), (points[0][0] * side, *points[0][1:]))]))

    def spikes(self, long):
        """They stand up all over the crown."""
        for ring, (down, count) in enumerate(((12, 4), (36, 9), (60, 12)) if long else ()):
            for i in range(count):
                turn, b = radians(360 * (i + .5 * (ring % 2) + .3 * chance(i, ring)) / count), radians(down)
                x, y, z = sin(b) * sin(turn), -cos(b), sin(b) * cos(turn)
                out = long * (.75 + .5 * chance(i, ring, 3)) * (.55 if z > .6 else 1)
                points = [(WIDE * r * x, MIDDLE[1] + HIGH * r * y - up * out, MIDDLE[2] + DEEP * r * z - back * out) for r, up, back in ((.82, 0, 0), (1.02, .1, 0), (1.12, .5, .1), (1.17, 1, .4))]
                self.add(through(points, 6), 50 - 6 * ring, 'spike', i + ring, .1, 'spike')

    def add(self, points, wide, form, seed, loose, kind, free=.0):
        """free: from which share on wind can take it."""
        last, bent = len(points) - 1, []
        cx, cy, _ = self.view(*MIDDLE)
        inner = .95 if kind == 'cap' and sum(self.view(*point)[2] for point in points) < 0 else 1  # what hangs behind stays behind
        for i, point in enumerate(points):
            x, y, z = self.view(*point)
            x = cx + (x - cx) * inner
            t = max((i / last - free) / (1 - free), 0) * loose
            gust = t * t * (.75 + .5 * chance(seed, 3))
            ripple = sin(t * 5 + seed * 2.1) * t * hypot(*self.wind) * .09
            bent.append((x + self.wind[0] * gust + ripple * .4, y + self.wind[1] * gust + ripple, z))
        shine = next((i for i, (_, y, _) in enumerate(points) if y > -100 + 34 * (points[i][0] / 110) ** 2), 0) if kind not in ('tail', 'lying') else last // 3
        self.seen.append((sum(z for *_, z in bent) / len(bent), kind, [(x, y) for x, y, _ in bent], [wide * share for share in (FORMS[form] if kind != 'fringe' else (.12, *FORMS[form]))], shine))

    def crown(self):
        """The hair above the brow: between the hairline and the outline of the skull."""
        cx, cy, _ = self.view(*MIDDLE)
        line = []
        for i in range(47):
            a = radians(-115 + 5 * i)
            y = self.line + (4 - self.line) * (abs(a) / 2) ** 2.4
            share = (1 - min((y - MIDDLE[1]) / HIGH, 0) ** 2) ** .5
            x, y, z = self.view(WIDE * share * sin(a), y, MIDDLE[2] + DEEP * share * cos(a))
            if z > 4:
                line.append((x, y))
        if len(line) < 4:
            start, end = 0, 2 * pi
        else:
            start, end = (atan2((y - cy) / HIGH, (x - cx) / WIDE) for x, y in (line[-1], line[0]))
            start, end = (start - 2 * pi if start > 1.6 else start), (end - 2 * pi if end > -pi / 2 else end)
        steps = [start + (end - start) * i / 40 for i in range(41)]
        return path(line + [(cx + (WIDE + 1) * cos(a), cy + (HIGH + 1) * sin(a)) for a in steps])

    def shadow(self):
        return self.crown() + ''.join(ribbon(curve, widths) for z, kind, curve, widths, _ in self.seen if kind == 'fringe' and z > 0)

    def behind(self):
        cx, cy, _ = self.view(*MIDDLE)
        under = f'<ellipse cx="{cx:.1f}" cy="{cy + 8:.1f}" rx="{WIDE - 3}" ry="{HIGH - 4}" fill="url(#inner)"/>'
        low = sorted(curve[-3] for z, kind, curve, *_ in self.seen if z < 0 and kind == 'cap')
        if len(low) > 2 and hypot(*self.wind) < 20:  # no light falls between the locks at the nape
            under += f'<path d="{path([(cx - WIDE + 14, cy), *low, (cx + WIDE - 14, cy)])}" fill="{{hair_deep}}"/>'
        spread = [one for one in self.seen if one[1] == 'lying']
        lying = ''.join(f'<path d="{ribbon(curve, [2.3 * wide for wide in widths])}" fill="{{hair_mid}}"/>' for _, _, curve, widths, _ in spread)
        lying += ''.join(strand(one, 'hair') for one in spread)
        tails = ''.join(strand(one, 'hair') for one in self.seen if one[1] == 'tail' and one[0] < 0)
        tails += ''.join(f'<ellipse cx="{x:.1f}" cy="{y:.1f}" rx="12" ry="17" fill="{{c3}}" stroke="{{c3_line}}" stroke-width="1.6" transform="rotate(24 {x:.1f} {y:.1f})"/>' for x, y, z in self.ties if z < 0)
        return lying + tails + under + ''.join(strand(one, 'inner' if one[0] < 0 else 'hair') for one in sorted(self.seen, key=lambda one: one[0]) if one[0] < (self.near if one[1] == 'cap' else 0) and one[1] in ('cap', 'spike')) + ''.join(strand(one, 'inner') for one in self.seen if one[1] == 'fringe' and one[0] <= -6)

    def before(self):
        crown = f'<path d="{self.crown()}" fill="url(#hair)" stroke="{{hair_line}}" stroke-width="1.4" stroke-linejoin="round"/>'
        caps = ''.join(strand(one, 'hair') for one in sorted(self.seen, key=lambda one: one[0]) if one[0] >= (self.near if one[1] == 'cap' else 0) and one[1] in ('cap', 'tail', 'spike'))
        return crown + caps + ''.join(strand(one, 'hair') for one in self.seen if one[1] == 'fringe' and one[0] > -6)


def ring_of_light(left, right, at, long):
    """Light lies around a head like a ring with torn edges; here is the piece of one lock."""
    last = len(left) - 1
    step, wide = last / max(long, 40), hypot(left[at][0] - right[at][0], left[at][1] - right[at][1])
    teeth = max(2, round(wide / 9))

    def edge(base, tip, seed):
        found = []
        for k in range(2 * teeth + 1):
            u = .04 + .92 * k / (2 * teeth)
            t = min(max((at + step * (base + (k % 2) * tip * (.5 + chance(k, at, seed)))) / last, 0), 1)
            found.append(tuple(mix(between(a, t), between(b, t), u) for a, b in zip(zip(*left), zip(*right))))
        return found
    return path(edge(-4, -6, 1) + edge(7, 15, 2)[::-1]), path(edge(-1, -2, 3) + edge(4, 6, 4)[::-1])


def strand(one, light):
    """A lock: its body, a shade on the side away from the light, a shine across the head, and a line that grows to the tip."""
    _, kind, curve, widths, ring = one
    left, right = sides(curve, widths)
    free, last = len(curve) // (8 if kind == 'spike' else 4), len(curve) - 1
    away = right if sum(x for x, _ in right) > sum(x for x, _ in left) else left
    inner = [tuple(mix(a, c, .6 * min(i / 9, 1)) for a, c in zip(edge, middle)) for i, (edge, middle) in enumerate(zip(away[free:], curve[free:]))]
    drawn = f'<path d="{path(left + right[::-1])}" fill="url(#{"tips" if kind == "fringe" and light == "hair" else light})"/><path d="{path(away[free:] + inner[::-1])}" fill="{{hair_mid}}" opacity=".42"/>'
    if light == 'hair' and 1 < ring < last - 1 and kind != 'spike':
        wide, bright = ring_of_light(left, right, ring, sum(hypot(a[0] - b[0], a[1] - b[1]) for a, b in zip(curve, curve[1:])))
        drawn += f'<path d="{wide}" fill="{{hair_shine}}" opacity=".4"/><path d="{bright}" fill="{{hair_shine}}" opacity=".6"/>'
    for share, start, deep in ((.2, .4, .45), (-.16, .55, .3))[:1 if kind == 'cap' else 2]:
        fine = [(x + between(widths, .5) * share * (1 - i / 14), y) for i, (x, y) in enumerate(part(curve, start, .95))]
        drawn += f'<path d="{ribbon(fine, [0, 1.4, 0])}" fill="{{hair_line}}" opacity="{deep}"/>'
    for side in (left, right):
        drawn += f'<path d="{ribbon(side[free:], [0, .7, 1.2, 1.4, 1.2])}" fill="{{hair_line}}" opacity="{.7 if kind == "cap" else .95}"/>'
    return drawn


DEFS = '''<linearGradient id="hair" gradientUnits="userSpaceOnUse" x1="-30" y1="-150" x2="30" y2="170"><stop offset="0" stop-color="{hair_top}"/><stop offset=".2" stop-color="{hair}"/><stop offset=".5" stop-color="{hair}"/><stop offset="1" stop-color="{hair_mid}"/></linearGradient>
    <linearGradient id="tips" x2="0" y2="1"><stop offset="0" stop-color="{hair_top}"/><stop offset=".3" stop-color="{hair}"/><stop offset=".66" stop-color="{hair}"/><stop offset="1" stop-color="{hair_tip}"/></linearGradient>
    <linearGradient id="inner" gradientUnits="userSpaceOnUse" x1="0" y1="-110" x2="0" y2="330"><stop offset="0" stop-color="{hair}"/><stop offset=".22" stop-color="{hair_deep}"/><stop offset=".6" stop-color="{hair_mid}"/><stop offset="1" stop-color="{hair}"/></linearGradient>
    <linearGradient id="shine" x2="0" y2="1"><stop offset="0" stop-color="{hair_shine}" stop-opacity=".1"/><stop offset=".4" stop-color="{hair_shine}" stop-opacity=".85"/><stop offset="1" stop-color="{hair_shine}" stop-opacity="0"/></linearGradient>'''
DRAWN = f'<defs>{DEFS}</defs>'
