"""Idols in the pictures of sheets, and whole scenes, drawn with the kit of the photos.

  <idol name="a1" mood="_smile" wears="stage" .../>   0 0 lies between the eyes, a head is 300 high. like="c1" is somebody else,
                                                      built like that idol, with colours and hair of her own
  <photo hour="noon"><place name="quay"/>...</photo>  a recipe as photos.py knows them, 1280 x 900. <behind/> in an idol is SVG
                                                      that takes the place of her body

For an idol whose pose, face or head isn't given, content/art/portrait/people.xml tells how she holds herself.
"""
import hashlib
import re
import sys
import xml.etree.ElementTree as xml
from functools import lru_cache
from pathlib import Path

TOOLS = Path(__file__).resolve().parent.parent
DRAWN = re.compile(r'<(photo|idol)\b[^>]*?(?:/>|>.*?</\1>)', re.DOTALL)
HEAD = 300
LIGHT = dict(air='#FFFFFF', color='#FFF0C8', shade='#9C92DC', rim='#FFFFFF', edge='4')


@lru_cache
def kit_of(look, sheets):
    """All that every idol is drawn with, and the places and things of which a picture shows some."""
    used = [Path(look), sheets / 'idols.xml', *sheets.glob('portrait/*.xml'), *sheets.glob('living/*.xml'),
            *(sheets / f'photos/{name}.xml' for name in ('clothes', 'faces', 'hours', 'poses')),
            Path(__file__), *TOOLS.glob('living/*.py'), *TOOLS.glob('photos/*.py')]
    named = [(f'"{one.get("name")}"', xml.tostring(one, 'unicode')) for name in ('places', 'things') for one in xml.parse(sheets / f'photos/{name}.xml').getroot()]
    return '\n'.join(file.read_text() for file in sorted(used)), (sheets / 'portrait/people.xml').read_text(), named


def state(shown, look, sheets):
    """Changes with whatever changes how the idols and places in these pictures are drawn."""
    shared, text, named = kit_of(look, sheets)
    text += shown
    for name, drawn in named:  # places first, which hold things
        if name in text:
            text += drawn
    return hashlib.sha256((shared + text).encode()).hexdigest()


@lru_cache
def tools(look, sheets):
    """The kit, how idols hold themselves, and the light on those who stand nowhere."""
    sys.path[:0] = [str(TOOLS / tool) for tool in ('living', 'photos')]  # only now: others have modules of the same names
    from kit import Kit
    from photos import lit
    usual = {(one.get('name'), one.get('mood', '')): one for one in xml.parse(sheets / 'portrait/people.xml').getroot()}
    light = lambda mark, dark, shine: lit(lambda key, other=None: (LIGHT | dict(dark=dark, shine=shine)).get(key, other), mark)
    return Kit(look, sheets), usual, light('light', '.38', '.7') + light('light_face', '.1', '.5')


def complete(kit, idol, usual):
    """Adds what isn't said about an idol."""
    name, like = idol.get('name'), idol.get('like')
    if like:
        kit.sheets.figures[name], kit.heads[name] = kit.sheets.figures[like] | idol.attrib, kit.heads[like]
    known = usual.get((name, idol.get('mood', '')))
    if known is not None and not idol.attrib.keys() & {'pose', 'face', 'head'}:
        idol.attrib = known.attrib | idol.attrib
        idol.extend([] if len(idol) else known)


def alone(kit, idol):
    """An idol for a picture that says where she stands."""
    from figure import Idol
    body = idol.find('behind')
    drawn = Idol(kit, idol)
    x, y, head = drawn.middle()
    place = f'<g transform="scale({HEAD / head:.4f}) translate({-x:.1f} {-y:.1f})">'
    parts = [f'{place}<g filter="url(#light{"_face" * clear})">{part}</g></g>' for part, clear in drawn.layers()]
    if body is not None:
        parts = [parts[0], *(xml.tostring(piece, 'unicode') for piece in body), parts[2]]
    return ''.join(parts)


def put_in(svg, look, sheets):
    """The same picture with its idols and scenes."""
    if not DRAWN.search(svg):
        return svg
    kit, usual, light = tools(look, sheets)
    from photos import layers
    kit.parts = 0

    def draw(found):
        element = xml.fromstring(found[0])
        for idol in element.iter('idol'):
            complete(kit, idol, usual)
        if element.tag == 'idol':
            return alone(kit, element)
        return ''.join(part for _, part, where in layers(kit, element) if where != 'lists')
    return re.sub('(<svg[^>]*>)', rf'\1{light}', DRAWN.sub(draw, svg), count=1)
