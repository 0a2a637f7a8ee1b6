"""A face in a view: its skin, and on it eyes, brows, nose and mouth, as a mood wants them."""
from math import radians, sin

import eyes
from curves import mixed, path, ribbon, through
from skin import Skin

EYE, BROW, MOUTH = (42.5, 11), (42.5, -23), 60
LARGE = 1.12  # eyes and mouth on their way onto the face
EARS = 'crop', 'crisp', 'pony', 'twin'  # hair that leaves them free
# open, smile, squint: the lids; look: where to; up, turn: the brows; red: the cheeks; mirrors: the colour of a light in the eyes.
MOODS = {
    'calm': dict(), 'soft': dict(open=.86, squint=.25, mouth='smile', red=.35), 'smile': dict(open=.9, squint=.5, up=.3, mouth='smile', red=.5),
    'laugh': dict(open=0, smile=1, up=.7, mouth='laugh', red=.6), 'joy': dict(open=.98, squint=.6, up=.8, mouth='laugh', red=.6),
    'grin': dict(open=.9, squint=.7, up=.4, mouth='grin', red=.45), 'wink': dict(open=.96, open_right=0, smile=1, squint=.4, up=.6, mouth='laugh', red=.6),
    'surprise': dict(open=1.1, iris=.88, up=1.3, mouth='oh', red=.3), 'awe': dict(open=1.08, up=1.1, turn=5, mouth='open', red=.5, iris=1.04),
    'sing': dict(open=0, up=.7, turn=7, mouth='sing', red=.4), 'song': dict(open=.84, up=.6, turn=6, mouth='sing', red=.45),
    'sad': dict(open=.8, up=.2, turn=13, mouth='frown', red=.3), 'moved': dict(open=.96, squint=.3, up=.6, turn=13, mouth='tremble', red=.7, tears=1, iris=1.04),
    'shy': dict(open=.78, up=.3, turn=11, mouth='wave', red=1, look='.3 .3'), 'pout': dict(open=.72, up=-.2, turn=-7, mouth='pout', red=.6),
    'angry': dict(open=.84, up=-.9, turn=-13, mouth='shout', red=.5), 'tease': dict(open=.76, squint=.4, up=.3, turn=-4, mouth='smirk', red=.35),
    'asleep': dict(open=0, up=.1, turn=3, mouth='calm', red=.4), 'full': dict(open=1.02, up=.8, turn=6, mouth='full', red=.6),
    'stiff': dict(open=1.06, iris=.78, up=.5, turn=10, mouth='flat', red=.25)}
CHANGES = 'open open_left open_right smile squint up turn red iris tears look mouth mirrors'.split()  # what a recipe may change

LINE = 'fill="none" stroke="{lip_line}" stroke-linecap="round" stroke-linejoin="round"'
GLOSS = '<path d="M-4.5 {y}Q0 {y} 4.5 {y}" stroke="{skin_shade}" stroke-width="2.2" fill="none" stroke-linecap="round" opacity=".8"/>'


def opened(lips, tongue, teeth, low):
    """An open mouth: tongue and teeth inside its lips; low: where the shade below the lip is."""
    return (f'<clipPath id="lips"><path d="{lips}"/></clipPath><path d="{lips}" fill="url(#mouth)"/><g clip-path="url(#lips)"><ellipse cy="{tongue}" rx="11" ry="8" fill="#F4908F"/><path d="{teeth}" fill="#FFFDFB"/>{{fang}}</g>'
            f'<path d="{lips}" stroke-width="1.6" {LINE}/>' + GLOSS.replace('{y}', str(low)))


def closed(line, low=9):
    return f'<path d="{line}" stroke-width="2" {LINE}/>' + GLOSS.replace('{y}', str(low))


MOUTHS = {
    'calm': closed('M-8 0Q0 2.6 8-.4'), 'flat': closed('M-8 1Q0 .4 8 1'), 'frown': closed('M-8 3.4Q0-2.4 8 3.4'),
    'smile': closed('M-12.5-3Q-7 3.2 0 3.4 7 3.2 12.5-3M-13.8-4.2l2 1.8M13.800-4.2l-2 1.8', 10.5),
    'smirk': closed('M-9 1.5Q2 4.5 11-3.5l1.500-2'), 'wave': closed('M-10 1Q-7-3-3.5 0T3.5 0 10-1'), 'pout': closed('M-6 2.5Q-3-2 0 0 3-2 6 2.5'), 'full': closed('M-6 2Q-3-2 0 1 3-2 6 2'),
    'tremble': opened('M-11-2Q-5 1.5 0 0T11-3Q10 7 1 7.5-9 7.5-11-2z', 11, 'M-12-6H12V1.500H-12z', 12),
    'laugh': opened('M-17-6Q-8-1.5 0-1.5T17-6.5C17 8 10 17 1 17S-16 9-17-6z', 17, 'M-18-9H18L15 2.5Q0 5.5-15 3z', 22),
    'grin': opened('M-16-4.5Q0 1.5 16-5.5C15 5 9 10 0 10S-14 6-16-4.5z', 30, 'M-18-9H18V14H-18z', 15),
    'sing': opened('M-9-4Q-3-7 1-6.6 7-7 10-3 12 7 7 14 1 18-6 13-11 7-9-4z', 14, 'M-10-9H11L9-2Q0 0-8-2z', 21),
    'open': opened('M-7.5-3Q0-5.5 7.5-3 8.5 5 5 9 0 11.5-5 9-8.5 5-7.5-3z', 11, 'M-8-8H8V-1H-8z', 16), 'oh': opened('M-5-3Q0-6 5-3 6.5 4 3.5 8 0 9.5-3.5 8-6.5 4-5-3z', 18, 'M0 0z', 14),
    'shout': opened('M-13-5Q0-8 13-5 15 4 10 11 0 8-10 11-15 4-13-5z', 13, 'M-14-10H14L12-1Q0-3-12-1z', 17)}

DEFS = eyes.DEFS + '''<linearGradient id="mouth" x2="0" y2="1"><stop offset="0" stop-color="#7E2440"/><stop offset="1" stop-color="#C2505F"/></linearGradient>
    <radialGradient id="skin_light" gradientUnits="userSpaceOnUse" cx="-18" cy="12" r="118"><stop offset=".5" stop-color="{tone}"/><stop offset="1" stop-color="{skin_low}"/></radialGradient>
    <radialGradient id="red"><stop offset="0" stop-color="{blush}" stop-opacity=".62"/><stop offset=".5" stop-color="{blush}" stop-opacity=".3"/><stop offset="1" stop-color="{blush}" stop-opacity="0"/></radialGradient>
    <filter id="soft" x="-30%" y="-30%" width="160%" height="160%" color-interpolation-filters="sRGB"><feGaussianBlur stdDeviation="2"/></filter><filter id="softer" x="-50%" y="-50%" width="200%" height="200%" color-interpolation-filters="sRGB"><feGaussianBlur stdDeviation="8"/></filter>'''
WATER = '<path d="M-18-8Q0-1 17-10 14-3 0-3-13-3-18-8z" fill="#FFF" opacity=".85"/>'  # along the lower lid
DROP = '<path d="M13-4C18 14 21 20 17 30 11 36 6 28 8 20 10 10 11 4 13-4z" fill="#E4F5FF" opacity=".92" stroke="#8FBFE8" stroke-width="1"/><circle cx="12.6" cy="25" r="2.2" fill="#FFF"/>'


def tones(own):
    return {'skin_low': mixed(own['tone'], own['skin_shade'], .45), 'lash_warm': mixed(own['lash'], own['skin_line'], .45), 'brow': mixed(own['hair_line'], own['hair'], .25)}


def ear(view, out):
    """Seen best from the side; the hair hides what it covers."""
    x, y, z = view(86 * out, 16, -10)
    wide = .55 + .45 * abs(sin(radians(view.yaw)))
    return '' if z < -50 else f'''<g transform="translate({x:.1f} {y:.1f}) scale({(out if abs(view.yaw) < 50 else -out * (1 if x * out > 0 else -1)) * wide:.2f} 1)"><path d="M-8-12C0-23 16-18 14 0 12 10 8 12 4 19-2 24-8 18-9 10z" fill="{{tone}}" stroke="{{skin_line}}" stroke-width="1.6"/>
        <path d="M-2-9Q10-15 9 0 7 7 3 11M2-4Q-2 2 3 6" fill="none" stroke="{{skin_shade}}" stroke-width="2.4" stroke-linecap="round"/></g>'''


def marks(own, skin, turn):
    """Freckles, moles, a plaster."""
    kind = own['mark']
    drawn = ''
    if kind == 'freckles':
        drawn = ''.join(f'<g transform="{skin.lay(47 * out, 34, out)}" fill="{{skin_line}}" opacity=".5"><circle cx="-6" r="1.3"/><circle cx="1" cy="3.5" r="1.5"/><circle cx="7" cy="-1" r="1.2"/></g>' for out in (-1, 1) if out * skin.view.yaw < 45)
    elif kind in ('tear', 'mole'):
        x, y = (56, 38) if kind == 'tear' else (-19, 68)
        drawn = f'<circle r="1.8" fill="#5A3040" transform="{skin.lay(x, y)}"/>' if x * skin.view.yaw < 2000 else ''
    if own['extra'] == 'plaster' and skin.view.yaw < 45:
        drawn += f'<g transform="{skin.lay(52, 44)} rotate(-14) scale(.9)"><rect x="-17" y="-6.5" width="34" height="13" rx="6" fill="#F6D9B0" stroke="#B98A62" stroke-width="1.6"/><rect x="-6" y="-6.5" width="12" height="13" fill="#FFF1DA"/></g>'
    return drawn


def cheek(red):
    lines = '<path d="M-9 3l3.500-7M-2 4l3.500-7M5 3l3.500-7" stroke="#E25D70" stroke-width="1.4" stroke-linecap="round" opacity=".55"/>' if red > .55 else ''
    return f'<ellipse rx="25" ry="14" fill="url(#red)" opacity="{.4 + .6 * red:.2f}"/>{lines}<ellipse cx="5" cy="-6" rx="4" ry="1.8" fill="#FFF" opacity=".35"/>'


def bare(own, skin, red, shadow):
    """A face without eyes and mouth: light and shade, cheeks, marks and nose."""
    view, outline = skin.view, skin.outline()
    turn, steep = 1 if view.yaw >= 0 else -1, abs(sin(radians(view.yaw)))
    x, y, _ = skin.at(0, skin.long - 4)
    drawn = f'''<clipPath id="skin"><path d="{outline}"/></clipPath><path d="{outline}" fill="url(#skin_light)"/>
        <g clip-path="url(#skin)"><path d="{outline}" fill="none" stroke="{{blush}}" stroke-width="15" opacity=".2" filter="url(#soft)"/><ellipse cx="{x + 26 * turn * steep:.1f}" cy="{y + 9:.1f}" rx="60" ry="17" fill="{{skin_shade}}" opacity=".6" filter="url(#softer)"/>
        <path d="{shadow}" transform="translate(3 10)" fill="{{skin_shade}}" filter="url(#soft)"/>'''
    drawn += ''.join(f'<g transform="{skin.lay(54 * out, 39, out, 0, .3)}">{cheek(red)}</g>' for out in (-1, 1) if out * view.yaw < 62)
    drawn += f'{marks(own, skin, turn)}</g><path d="{outline}" fill="none" stroke="{{skin_line}}" stroke-width="1.7" stroke-linejoin="round"/>'
    if abs(view.yaw) < 50:  # the nose: a point of light, and a touch of shade on the side that is turned away
        x, y, _ = skin.at(0, 37)
        drawn += f'<path d="{ribbon(through([(x + 1.4 * turn, y - 4), (x + 2.8 * turn, y + .8), (x - 1.5 * turn, y + 2.6)]), [0, 1.8, .3])}" fill="{{skin_line}}"/><circle cx="{x - 2 * turn:.1f}" cy="{y - 4.5:.1f}" r="1.5" fill="#FFF" opacity=".9"/>'
    return drawn


def lens(place, far=False):
    return f'<g transform="{place}" fill="none" stroke="#2B2D52" stroke-width="2.6"><path d="M32-6L{40 if far else 52}-9" stroke-width="3"/><rect x="-33" y="-23" width="66" height="48" rx="22" fill="#FFF" fill-opacity=".1"/><path d="M-20 12L-2-16M-8 15L6-8" stroke="#FFF" stroke-width="3.5" opacity=".35" stroke-linecap="round"/></g>'


def bridge(skin):
    return f'<path d="M-11 0Q0-6 11 0" transform="{skin.lay(0, 10, 1, 0, .4)}" fill="none" stroke="#2B2D52" stroke-width="2.6"/>'


def draw(own, view, look, shadow):
    """The face in a view, and what of it is seen through the hair. shadow: path data of the hair before it."""
    skin = Skin(own['shape'], view)
    turn, steep, mouth = 1 if view.yaw >= 0 else -1, abs(sin(radians(view.yaw))), look.get('mouth', 'calm')
    drawn = ''.join(ear(view, out) for out in (-1, 1) if own['back'] in EARS)
    drawn += bare(own, skin, look.get('red', .15), shadow)
    if mouth == 'full':  # crumbs
        drawn += f'<g transform="{skin.lay(-14 * turn, 62)}" fill="#E0A04E"><circle r="2.2"/><circle cx="7" cy="-7" r="1.5"/><circle cx="-7" cy="6" r="1.7"/></g>'
    through_hair, size = '', LARGE * float(own['size'])
    for out in (-1, 1):
        far = out * turn > 0 and abs(view.yaw) > 6
        if far and abs(view.yaw) > 58:
            continue
        x, least = EYE[0] * out, .22 if far else .5
        one = dict(look, open=look.get('open_left' if out < 0 else 'open_right', look.get('open', 1)))
        seen = eyes.eye(own['eyes'], one, out, 'eye' + 'lr'[out > 0])
        middle, matrix = skin.at(x, EYE[1])[0], skin.lay(x, EYE[1], out, 0, least)
        wide = float(matrix[7:].split()[0]) * out * 27 * size
        room = skin.edge(skin.at(x, EYE[1])[1], turn > 0)  # the far eye keeps a little skin beside it
        shift = min(room - 1 - wide - middle, 0) if far and turn > 0 else max(room + 1 + wide - middle, 0) if far else -turn * 9 * steep ** 2
        place = f'<g transform="{skin.lay(x, EYE[1], out, shift, least)} scale({size})">'
        brow = f'<g transform="{skin.lay(x, BROW[1] - look.get("up", 0) * 5.5, out, shift, least)} rotate({look.get("turn", 0)})">{eyes.brow(own["brows"], float(own["weight"]))}</g>'
        drawn += f'{place}{seen}</g>{brow}'
        through_hair += brow
        if look.get('tears'):
            drawn += f'<g transform="{skin.lay(x + 5 * out, 35, out, shift, least)}">{WATER}{"" if far and steep > .2 else DROP}</g>'
        if own['extra'] == 'glasses':
            drawn += lens(skin.lay(x, EYE[1] + 3, out, shift, least), far)
    if own['extra'] == 'glasses' and abs(view.yaw) < 66:
        drawn += bridge(skin)
    fang = '<path d="M7.500-2L10 6 13-3z" fill="#FFFDFB" stroke="#C98A90" stroke-width=".5"/>' if own['mark'] == 'fang' else ''
    lips = f'<g transform="{skin.lay(0, MOUTH, 1, -turn * 9 * steep ** 3, .34)} scale({LARGE})">{MOUTHS[mouth].replace("{fang}", fang)}</g>'
    return drawn + (f'<g clip-path="url(#skin)">{lips}</g>' if steep > .8 else lips), through_hair
