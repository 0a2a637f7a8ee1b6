#!/usr/bin/env python3
"""Makes the photos: photos.py LOOK SHEETS OUTPUT [PATTERN]

LOOK is content/look/look.xml, SHEETS the folder content/art, whose photos/*.xml hold the recipes:

  <photo name="151_a1_0" hour="dawn" tilt="-2">     number, idol, bloomed; hours.xml colours all by the hour
    <place name="quay"/>                            from back to front: a place of places.xml, and things of scenery.py and town.py
    <own blur="3"><path d="..."/></own>             SVG, for what only this photo has
    <light from="-1 -.4" color="#FFC48A"/>          how the idols after it are lit, when the hour's light won't do
    <idol name="a1" wears="stage" pose="reach" camera="waist right" face="song"/>   figure.py tells what it knows
    <words text="..." at="150 130"/>                what the draw shows first
    <idol name="b1" for="-70" .../>                 in lists it stands so much further to the right: there is less room
    <idol name="a1" for="lists" .../>               only in the small pictures of lists, another one for="photo": who is seen
                                                    from behind needs a face there
  </photo>

Lists show what lies around the face of the idol in the name; face="x y size" names another place, list="x y size" one for
lists alone, where several should be seen.

OUTPUT gets three pictures for each, and in l_151_a1_0.txt where the face is: "[x,y,w,h]", in parts of the large one.
PATTERN picks photos by name. A photo is drawn anew when something that it shows has changed; one without a recipe goes.
"""
import fnmatch
import hashlib
import sys
import xml.etree.ElementTree as xml
from concurrent.futures import ProcessPoolExecutor
from math import hypot
from pathlib import Path

TOOLS = [Path(__file__).resolve().parent.parent / tool for tool in ('living', 'art', 'photos')]
sys.path[:0] = map(str, TOOLS)
import art
import figure
import rsvg
import scenery
import town
import webp
from curves import mixed, numbers, turned
from kit import Kit

SIZE = scenery.WIDTH, scenery.HEIGHT
SMALL = {'m': (360, 480), 's': (192, 256)}  # as lists show them
EDGE = 40  # drawn around a photo and cut off: light must not find an edge where people leave the picture


def lit(get, mark):
    """Light on people: from, its colour on the broad side, shade on the other one, rim on the edge, air over all. Faces
    stay clear: they have less of the shade."""
    x, y = numbers(get('from', '-1 -1'))
    x, y = x / hypot(x, y), y / hypot(x, y)
    wide, edge = float(get('wide', 46)), float(get('edge', 5))

    def side(name, color, alpha, shift, mode, below, deep):
        """What a silhouette no longer covers when it is moved aside, in a colour."""
        red, green, blue = (int(color[i:i + 2], 16) / 255 for i in (1, 3, 5))
        return f'''<feOffset in="{alpha}" dx="{-x * shift:.1f}" dy="{-y * shift:.1f}" result="o"/><feComposite in="SourceAlpha" in2="o" operator="out"/>
            <feColorMatrix values="0 0 0 0 {red:.3f} 0 0 0 0 {green:.3f} 0 0 0 0 {blue:.3f} 0 0 0 {deep} 0"/><feBlend in2="{below}" mode="{mode}" result="{name}"/>'''

    around, rim = float(get('around') or 0), get('rim', '#FFFFFF')
    return f'''<filter id="{mark}" x="-6%" y="-6%" width="112%" height="112%" color-interpolation-filters="sRGB"><feFlood flood-color="{get("air", "#FFFFFF")}"/><feBlend in2="SourceGraphic" mode="multiply" result="air"/><feGaussianBlur in="SourceAlpha" stdDeviation="{wide * .5}" result="soft"/>
        {side('shade', get('shade', '#8A86C8'), 'soft', -wide * 1.4, 'multiply', 'air', get('dark', '.62'))}{side('light', get('color', '#FFE6BE'), 'soft', wide, get('mode', 'soft-light'), 'shade', get('bright', '.9'))}{side('rim', rim, 'SourceAlpha', edge, 'screen', 'light', get('shine', '.75'))}
        {f'<feGaussianBlur in="SourceAlpha" stdDeviation="{around}" result="near"/>' + side('around', rim, 'near', 0, 'screen', 'rim', 1.5) if around else ''}<feComposite in2="SourceAlpha" operator="in"/></filter>'''


def asking(element, hour, colors):
    """What an element says, else what the hour says for all of its kind."""
    usual = hour.find(element.tag)

    def get(key, other=None):
        value = element.get(key, usual.get(key) if usual is not None else None)
        return other if value is None else art.expand(value, colors)
    return get


def layers(kit, recipe):
    """All that a photo shows, from back to front: the kind of each, what draws it, and in which pictures it is."""
    drawn, stands = [], {}
    light, lights, hour = '', 0, kit.hours[recipe.get('hour', 'noon')]
    unit = kit.sheets.figures[recipe.find('idol').get('name')]['unit']
    colors = kit.sheets.values | {'unit': kit.sheets.values[f'unit_{unit}'], 'unit_light': kit.sheets.values[f'unit_{unit}_light']}
    found = [part for element in recipe for part in (kit.places[element.get('name')] if element.tag == 'place' else (element,)) if part.tag != element.get('without')]
    first = next(i for i, element in enumerate(found) if element.tag in ('idol', 'light'))
    for element in found[:first] + [hour.find('light')] * (found[first].tag == 'idol') + found[first:]:
        get = asking(element, hour, colors)
        if element.tag == 'light':
            lights += 1
            light = f'light{lights}'
            less = lambda key, other=None: str(.28 * float(get(key, .62))) if key == 'dark' else mixed(get(key), '#FFF8F2', .62) if key == 'air' and get(key) else {'shine': '.5', 'around': None}.get(key, get(key, other))
            drawn.append((element.tag, lit(get, light) + lit(less, f'{light}_face'), None))
            continue
        if element.tag == 'idol':
            idol = figure.Idol(kit, element)
            kit.faces.setdefault((idol.name, element.get('for') == 'lists'), idol.middle())
            part = ''.join(f'<g filter="url(#{light}{"_face" * clear})">{layer}</g>' for layer, clear in idol.layers())
            stands[idol.name] = len(drawn)
            if idol.reaching:  # an arm behind somebody who stands there already
                drawn.insert(stands[idol.behind], (element.tag, f'<g filter="url(#{light})">{idol.reaching}</g>', element.get('for')))
        elif element.tag == 'thing':
            part = kit.own(art.expand(f'<g transform="translate({get("at")}) rotate({get("turn", 0)}) scale({get("size", 1)})">{{thing_{get("name")}}}</g>', colors | kit.shapes | {'c3': get('color', '#8FD0F4')}))
            part = f'<g filter="url(#{light})">{part}</g>' if get('lit') else part
        elif element.tag == 'own':  # SVG, for what only one photo has
            part = kit.own(art.expand(''.join(xml.tostring(child, 'unicode') for child in element), colors))
        else:
            part = kit.own((getattr(scenery, element.tag, None) or getattr(town, element.tag))(get))
        if get('blur'):
            part = kit.own(f'<filter id="blur" x="-10%" y="-10%" width="120%" height="120%" color-interpolation-filters="sRGB"><feGaussianBlur stdDeviation="{get("blur")}"/></filter><g filter="url(#blur)">') + f'{part}</g>'
        if get('opacity') or get('move'):
            part = f'<g opacity="{get("opacity", 1)}" transform="{get("move", "")}">{part}</g>'
        drawn.append((element.tag, part, element.get('for')))
    return drawn


def picture(recipe, parts, box, size, edge):
    """The photo, or what lies in a box of it, as rows of pixels."""
    tilt = float(recipe.get('tilt', 0))
    grow = 1 + abs(tilt) * .0125  # a tilted picture still fills its frame
    x, y, wide, high = box
    width, height, one = size[0] + 2 * edge, size[1] + 4 * edge, wide / size[0]  # below most of all: there people leave it
    frame = f'{x - edge * one} {y - edge * one} {width * one} {height * one}'
    left, top, across, down = frame.split()
    svg = f'''<svg xmlns="http://www.w3.org/2000/svg" width="{width}" height="{height}" viewBox="{frame}">
        <filter id="bloom" filterUnits="userSpaceOnUse" x="{left}" y="{top}" width="{across}" height="{down}" color-interpolation-filters="sRGB"><feColorMatrix values="1.6 .3 .3 0 -1.15 .3 1.6 .3 0 -1.15 .3 .3 1.6 0 -1.15 0 0 0 1 0"/><feGaussianBlur stdDeviation="15" result="b"/>
        <feFlood flood-color="#000" flood-opacity="{1 - float(recipe.get("bloom", .4))}"/><feComposite in2="b" operator="over" result="b"/><feBlend in="b" in2="SourceGraphic" mode="screen"/></filter>
        <g filter="url(#bloom)"><g transform="translate(640 450) rotate({tilt}) scale({grow}) translate(-640 -450)">{''.join(parts)}</g></g></svg>'''
    return [row[edge * 4:-edge * 4] for row in rsvg.draw(svg, width, height)[edge:edge + size[1]]]


def placed(recipe, face):
    """Where the face lies in the tilted picture, and how high the head is."""
    x, y, head = face
    tilt = float(recipe.get('tilt', 0))
    grow = 1 + abs(tilt) * .0125
    dx, dy = turned(x - SIZE[0] / 2, y - SIZE[1] / 2, tilt)
    return SIZE[0] / 2 + grow * dx, SIZE[1] / 2 + grow * dy, head * grow


def upright(x, y, head):
    """The part that lists show: the face in its upper half."""
    high = min(head * 1.9, SIZE[1])
    wide = high * .75
    return min(max(x - wide / 2, 0), SIZE[0] - wide), min(max(y - high * .43, 0), SIZE[1] - high), wide, high


def closer(part, where):
    """Moves what stands nearer to the others in lists."""
    return f'<g transform="translate({where} 0)">{part}</g>' if where and where != 'lists' else part


def digest(*texts):
    return hashlib.sha256('\n'.join(texts).encode()).hexdigest()[:16]


def make(look, folder, text, output, shared):
    recipe, asked = xml.fromstring(text), digest(text, shared)
    name = recipe.get('name')
    note = output / f'{name}.drawn'
    known = note.read_text().split() if note.exists() else []
    if asked in known:
        return
    kit = Kit(look, folder)
    parts = layers(kit, recipe)
    idol = name.split('_')[1]
    face = numbers(recipe.get('face', '')) or kit.faces.get((idol, False)) or next(iter(kit.faces.values()))
    x, y, head = placed(recipe, face)
    listed = placed(recipe, numbers(recipe.get('list', '')) or kit.faces.get((idol, True)) or face)
    drawn = digest(Path(__file__).read_text(), Path(webp.__file__).read_text(), text, *(part for _, part, _ in parts))
    if drawn in known:  # what has changed doesn't show on it
        note.write_text(f'{asked} {drawn}')
        return
    webp.write(output / f'l_{name}.webp', picture(recipe, [part for _, part, where in parts if where != 'lists'], (0, 0, *SIZE), SIZE, EDGE))
    small = [closer(part, where) for tag, part, where in parts if tag != 'words' and where != 'photo']
    for kind, size in SMALL.items():
        webp.write(output / f'{kind}_{name}.webp', picture(recipe, small, upright(*listed), size, 12))
    (output / f'l_{name}.txt').write_text('[%.3f,%.3f,%.3f,%.3f]' % ((x - head * .45) / SIZE[0], (y - head * .4) / SIZE[1], head * .9 / SIZE[0], head * .9 / SIZE[1]))
    note.write_text(f'{asked} {drawn}')


def main(look, sheets, output, pattern='*'):
    sheets, output = Path(sheets), Path(output)
    lock = art.alone(output)
    photos, shared = [], [Path(look), sheets / 'idols.xml', sheets / 'portrait/face.xml', *sheets.glob('living/*.xml'), *(file for tool in TOOLS for file in tool.glob('*.py'))]
    for file in (sheets / 'photos').glob('*.xml'):
        found = list(xml.parse(file).getroot().iter('photo'))
        photos += found
        shared += [] if found else [file]
    shared = digest(*(file.read_text() for file in sorted(shared)))
    with ProcessPoolExecutor() as workers:
        for done in [workers.submit(make, look, sheets, xml.tostring(photo, 'unicode'), output, shared) for photo in photos if fnmatch.fnmatch(photo.get('name'), pattern)]:
            done.result()
    names = {photo.get('name') for photo in photos}
    for old in output.glob('*_*'):
        if old.stem not in names and old.stem[2:] not in names:
            old.unlink()
    lock.close()


if __name__ == '__main__':
    try:
        main(*sys.argv[1:])
    except (ValueError, KeyError, OSError, xml.ParseError) as error:
        sys.exit(f'photos.py: {error}')
