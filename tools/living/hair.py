"""Hair: locks that lie over one another, each with its own light, shade and line.

  <lock at="x y, x y, ..." w="30" form="bang" twice="yes"/>   a lock along a curve, from the root to its tip
  <mass d="..."/>                                             what lies behind the locks, as SVG path data
"""
from curves import between, numbers, pairs, part, path, ribbon, sides, through

FORMS = {  # how wide a lock is on its way from the root to the tip
    'bang': (.5, .85, 1, .98, .82, .5, 0),
    'side': (.6, .9, 1, 1, .95, .8, .5, 0),
    'long': (.7, .9, 1, 1, 1, .96, .86, .62, 0),
    'curl': (.5, .9, 1, 1, 1, 1, .9, .5),
    'wave': (.5, .9, 1, 1, 1, .95, .7, 0),
    'spike': (1.5, 1.15, .8, .45, 0),
    'tail': (.4, .9, 1.1, 1.1, 1, .9, .7, .4, 0),
    'thin': (.3, 1, .9, .6, 0),
}


def locks(style):
    """All locks of a style as (curve, widths), the lowest first."""
    found = []
    for element in style.iter('lock'):
        points, wide = pairs(element.get('at')), float(element.get('w'))
        widths = [wide * share for share in FORMS[element.get('form', 'bang')]]
        found.append((through(points), widths))
        if element.get('twice'):
            found.append((through([(-x, y) for x, y in points]), widths))
    return found


def lock(curve, widths, ring, light):
    """`ring`: the height at which hair shines in the middle of the head, None for no light."""
    left, right = sides(curve, widths)
    outline = path(left + right[::-1])
    free = len(curve) // 4  # near its root a lock has no line, so that it grows out of the others
    edge = path(left[free:] + right[free:][::-1], False)
    # The shade lies on the side that looks away from the light, which comes from the upper left.
    away = right if sum(x for x, _ in right) > sum(x for x, _ in left) else left
    inner = [(a[0] * .45 + c[0] * .55, a[1] * .45 + c[1] * .55) for a, c in zip(away, curve)]
    drawn = f'<path d="{outline}" fill="url(#{light})"/><path d="{path(away + inner[::-1])}" fill="{{hair_mid}}" opacity=".5"/>'
    if ring is not None:
        height = lambda point: point[1] - ring - 40 * (point[0] / 110) ** 2
        for i in range(1, len(curve)):
            if height(curve[i - 1]) <= 0 < height(curve[i]):
                t, long = i / (len(curve) - 1), 17 / max(abs(curve[-1][1] - curve[0][1]), 40)
                wide = between(widths, t)
                shine = part(curve, max(t - long, 0), min(t + long * 1.3, 1))
                seen = [wide * .72 * share for share in (0, .62, .92, 1, .9, .72, .5, .24, 0)]
                drawn += f'<path d="{ribbon(shine, seen)}" fill="{{hair_shine}}" opacity=".5"/>'
                break
    fine = ribbon([(x + between(widths, .5) * .16, y) for x, y in part(curve, .3, .9)], [0, 1.6, 0])
    return (drawn + f'<path d="{fine}" fill="{{hair_line}}" opacity=".35"/>'
            f'<path d="{edge}" fill="none" stroke="{{hair_line}}" stroke-width="1.7" stroke-linejoin="round" stroke-linecap="round"/>')


def outline(style):
    """All that a style covers, as path data: for the shadow that it casts."""
    masses = [mass.get('d') for mass in style.iter('mass')]
    return ' '.join(masses + [ribbon(*one) for one in locks(style)])


def draw(style, kind):
    top, bottom, colors = {
        'front': (-150, 80, ('hair_top', 'hair', 'hair_glow', 'hair', 'hair', 'hair', 'hair', 'hair_mid')),
        'back': (-60, 330, ('hair_deep', 'hair_deep', 'hair_mid', 'hair')),
        'over': (40, 330, ('hair', 'hair', 'hair_mid', 'hair'))}[kind]
    stops = ''.join(f'<stop offset="{i / (len(colors) - 1):.2f}" stop-color="{{{color}}}"/>' for i, color in enumerate(colors))
    defs = f'<defs><linearGradient id="{kind}_hair" gradientUnits="userSpaceOnUse" x1="0" y1="{top}" x2="0" y2="{bottom}">{stops}</linearGradient></defs>'
    masses = ''.join(f'<path d="{mass.get("d")}" fill="url(#{kind}_hair)" stroke="{{hair_line}}" stroke-width="1.9" stroke-linejoin="round"/>'
                     for mass in style.iter('mass'))
    ring = float(style.get('ring', -92)) if kind == 'front' else None
    return defs + masses + ''.join(lock(*one, ring, f'{kind}_hair') for one in locks(style))


def strands(style):
    """Where one strand of the fringe ends and the next begins, from left to right: each swings by itself."""
    tips = sorted(curve[-1][0] for curve, _ in locks(style))
    return [(a + b) / 2 for a, b in zip(tips, tips[1:]) if b - a > 8]
