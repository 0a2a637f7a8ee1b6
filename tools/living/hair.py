"""Locks as content/art/living/hair.xml describes them; locks.py draws them.

  <lock at="x y, x y, ..." w="30" form="bang" twice="yes"/>   a lock along a curve, from the root to its tip
"""
from curves import pairs, through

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


def strands(style):
    """Where one strand of the fringe ends and the next begins, from left to right: each swings by itself."""
    tips = sorted(curve[-1][0] for curve, _ in locks(style))
    return [(a + b) / 2 for a, b in zip(tips, tips[1:]) if b - a > 8]
