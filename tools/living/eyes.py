"""Eyes and brows, drawn flat around their own middle, with the outer corner to the right."""
from math import cos, pi, sin

from curves import mix, numbers, pairs, part, path, ribbon, through

COUNT = 33  # points of a lid, from the inner to the outer corner
# Half as wide; the points of the upper and of the lower lid; how heavy the lashes are, and how far they reach beyond.
SHAPES = {
    'round': (24, '-24 3, -20 -12, -6 -22.5, 10 -22, 21 -12, 26 2', '-24 3, -20 14, -6 21, 11 20.5, 22 13, 26 2', 6.6, 5.5),
    'soft': (24, '-24 1, -19 -12, -6 -20.5, 10 -20, 21 -9, 26 6', '-24 1, -20 13, -6 20.5, 11 21.5, 22 16, 26 6', 6.2, 4.5),
    'sharp': (25, '-25 6, -20 -8, -6 -18, 10 -21.5, 21 -16, 28 -5', '-25 6, -19 17, -5 20.5, 12 18, 23 8, 28 -5', 6.6, 7.5),
    'calm': (24, '-24 3, -19 -8, -6 -15.5, 10 -16.5, 21 -10, 26 2', '-24 3, -20 13, -6 20, 11 19.5, 22 12, 26 2', 6.8, 5.5),
    'cool': (25, '-25 4, -19 -6, -6 -13, 10 -16, 21 -12, 28 -3', '-25 4, -19 14, -5 18.5, 12 17, 23 8, 28 -3', 6.2, 7),
    'boy': (23, '-23 4, -18 -6, -6 -13, 9 -15, 19 -10, 25 -1', '-23 4, -18 12, -5 16.5, 11 15, 20 8, 25 -1', 5.6, 3),
    'boy_sharp': (24, '-24 7, -18 -2, -6 -9.5, 9 -13.5, 20 -12, 26 -4', '-24 7, -17 13, -4 15.5, 11 13, 20 5, 26 -4', 5.8, 4),
    'boy_soft': (23, '-23 3, -18 -7, -6 -13, 9 -13.5, 19 -7, 25 5', '-23 3, -18 11, -5 16.5, 11 16.5, 20 12, 25 5', 5.4, 2)}
BROWS = {
    'arch': '-21 3.5, -7 -2.4, 9 -3.4, 25 4', 'straight': '-21 .8, -6 -1.4, 10 -2, 25 1.6', 'sharp': '-22 5, -4 -1.5, 12 -5, 27 .5',
    'short': '-14 1.6, -4 -1.8, 7 -2, 17 2', 'gentle': '-20 -2.6, -6 -3.4, 8 -1.6, 24 5'}


def heights(points, wide):
    curve, found, j = through(pairs(points), 10), [], 1
    for i in range(COUNT):
        x = mix(-wide, wide, i / (COUNT - 1))
        while j < len(curve) - 1 and curve[j][0] < x:
            j += 1
        (x0, y0), (x1, y1) = curve[j - 1], curve[j]
        found.append(mix(y0, y1, min(max((x - x0) / ((x1 - x0) or 1), 0), 1)))
    return found


def mirrored(color):
    """What bursts or burns before the eyes, small, on both of them."""
    if not color:
        return ''
    rays = ''.join(f'M{3 * cos(a):.1f} {3 * sin(a):.1f}L{r * cos(a):.1f} {r * sin(a):.1f}' for a, r in ((pi * k / 6, (10, 7)[k % 2]) for k in range(12)))
    return f'<g transform="translate(0 8)"><circle r="9" fill="{color}" opacity=".35"/><path d="{rays}" stroke="{color}" stroke-width="1.3" stroke-linecap="round"/><circle r="2" fill="#FFF"/></g>'


def iris(mirrors):
    return f'''<ellipse rx="17.6" ry="22.6" fill="url(#iris)"/><ellipse cy="12" rx="13" ry="9.5" fill="url(#glow)"/>
        <path d="M-11.5 6.5Q-9 17.5 0 18 9 17.5 11.5 6.5 7 13.5 0 13.5-7 13.5-11.5 6.5z" fill="{{eye_glow}}" opacity=".55"/>
        <ellipse cy="-1.5" rx="7.4" ry="10" fill="{{eye_pupil}}"/><ellipse cy="-1.5" rx="9.4" ry="12" fill="{{eye_pupil}}" opacity=".28"/>
        <ellipse rx="16.7" ry="21.7" fill="none" stroke="{{eye_deep}}" stroke-width="2"/><path d="M-17.6-1C-16.5-14-10-22.6 0-22.6S16.500-14 17.6-1C11-9 6-11 0-11S-11-9-17.6-1z" fill="{{eye_deep}}" opacity=".6"/>
        {mirrored(mirrors)}'''


def sparkle(shine):
    """Light on the eye; shine: -1 with the light on the left."""
    return f'''<ellipse cx="{-8.6 * shine:.1f}" cy="-8" rx="4.6" ry="6" fill="{{eye_glow}}" opacity=".35"/><ellipse cx="{6.8 * shine:.1f}" cy="-9.4" rx="5.6" ry="6.8" fill="#FFF" transform="rotate({18 * shine} {6.8 * shine:.1f} -9.4)"/>
        <circle cx="{-7.6 * shine:.1f}" cy="9.4" r="3" fill="#FFF" opacity=".95"/><circle cx="{10 * shine:.1f}" cy="1.4" r="1.5" fill="#FFF" opacity=".8"/>'''


def over(top, heavy):
    """The upper edge of the lashes on a lid: thin inside, heavy outside."""
    last = len(top) - 1
    thick = lambda t: heavy * (.2 + .8 * sin(min(t * 1.2, 1) * pi / 2) ** 1.5)
    return [(x + 1.5 * i / last, y - thick(i / last)) for i, (x, y) in enumerate(top)]


def lashes(top, heavy, wing, rise=.55):
    """Along the upper lid, with a wing; rise: how steep that is."""
    x, y = top[-1]
    return path(over(top, heavy) + [(x + wing, y - wing * rise), (x + wing * .4, y + 1.5), (x - 1.5, y + 3.6)] + [(x, y + .8) for x, y in top[::-1]])


def single_lashes(top, heavy, wing):
    """They stand out from the others of an open eye."""
    drawn, edge = '', over(top, heavy)
    for t, long in ((.72, 3.2), (.86, 4.4)) if wing > 4 else ():
        x, y = edge[round(t * (len(top) - 1))]
        drawn += f'M{x - 3.4:.1f} {y + 1.4:.1f}Q{x + 2:.1f} {y - long * .3:.1f} {x + long:.1f} {y - long:.1f}Q{x + 4:.1f} {y - 1:.1f} {x + 2.4:.1f} {y + 2.4:.1f}z'
    return drawn


def crease(top, heavy, opacity=.85):
    return f'<path d="{ribbon([(x * .84 + 2.5, y - 6.5 - heavy * .6) for x, y in part(top, .2, .86)], [0, 1.2, 1.5, 0])}" fill="{{skin_line}}" opacity="{opacity}"/>'


def lower_lashes(low):
    return f'<path d="{ribbon(part(low, .3, 1), [0, 1, 1.5, 2.1, 1.6])}" fill="{{lash_tone}}" opacity=".85"/><path d="{ribbon(part(low, 0, .34), [.8, .9, 0])}" fill="{{skin_line}}"/>'


def closed(upper):
    """Where a closed lid lies: hanging down, and as an arc that laughs."""
    arc = [sin(pi * i / (COUNT - 1)) for i in range(COUNT)]
    corner = [mix(upper[0], upper[-1], i / (COUNT - 1)) for i in range(COUNT)]
    return [c + 11 * a + 2 for c, a in zip(corner, arc)], [c - 13 * a + 5 for c, a in zip(corner, arc)]


def line(lid, wide):
    return [(mix(-wide, wide, i / (COUNT - 1)), y) for i, y in enumerate(lid)]


def eye(kind, look, out, mark):
    """out: on which side of the picture the eye is."""
    wide, upper, lower, heavy, wing = SHAPES[kind]
    upper, lower = heights(upper, wide), heights(lower, wide)
    arc = [sin(pi * i / (COUNT - 1)) for i in range(COUNT)]
    opening, smile = look.get('open', 1), look.get('smile', 0)
    upper = [mix(mix(*ends, smile), y, opening) for *ends, y in zip(*closed(upper), upper)]
    lower = [max(y - 7 * look.get('squint', 0) * a, u) for u, y, a in zip(upper, lower, arc)]
    top, low = line(upper, wide), line(lower, wide)
    shut = opening < .2
    lash = lashes(top, heavy * .75, wing, .55 if smile else .1) if shut else lashes(top, heavy, wing) + single_lashes(top, heavy, wing)
    lash = f'<path d="{lash}" fill="url(#lash)"/>'
    drawn = crease(top, heavy, .35 if shut else .85)
    if shut:
        return drawn + lash
    gaze_x, gaze_y = numbers(look.get('look', '0 0'))
    white, place = path(top + low[::-1]), f'translate({gaze_x * 6.5 * out + .6:.1f} {gaze_y * 6 - .8:.1f}) scale({1.05 * look.get("iris", 1):.3f})'
    shade = lambda down: path([(x, y - 4) for x, y in top] + [(x * .98, y + down) for x, y in top[::-1]])
    drawn += f'''<clipPath id="{mark}"><path d="{white}"/></clipPath><path d="{white}" fill="#FDFBFE"/><g clip-path="url(#{mark})"><path d="{shade(8)}" fill="#BBAFD2" opacity=".55"/>
        <g transform="{place}">{iris(look.get('mirrors'))}</g><path d="{shade(4.5)}" fill="{{lash}}" opacity=".35"/><g transform="{place}">{sparkle(-out)}</g></g>
        {lower_lashes(low)}'''
    return drawn + lash


def brow(kind, weight):
    return f'<path d="{ribbon(through(pairs(BROWS[kind])), [weight * wide for wide in (2.6, 4, 3.6, 2.3, .2)])}" fill="{{brow}}"/>'


DEFS = '''<linearGradient id="iris" x2="0" y2="1"><stop offset=".04" stop-color="{eye_deep}"/><stop offset=".42" stop-color="{eye}"/><stop offset=".95" stop-color="{eye_light}"/></linearGradient>
    <radialGradient id="glow"><stop offset="0" stop-color="{eye_glow}" stop-opacity=".9"/><stop offset="1" stop-color="{eye_glow}" stop-opacity="0"/></radialGradient>
    <linearGradient id="lash"><stop offset="0" stop-color="{lash_warm}"/><stop offset=".3" stop-color="{lash}"/><stop offset=".8" stop-color="{lash}"/><stop offset="1" stop-color="{lash_warm}"/></linearGradient>'''
