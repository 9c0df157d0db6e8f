"""Portraits of team members, composed of skin, hair, headgear, face and an object in their hand.

The body variant (`PlayerGender`) determines skin, hair and face. Each card (`PlayerIndex`) adds clothes to one of the
variants.
"""
import re

from pieces import *
from world.bodies import BODIES, LOOKS, SKINS
from world.cards import card_body, card_names, card_rarity


def head(skin):
    return (f'<path d="M52 74h24v22q-12 9-24 0Z" fill="{darker(skin, .12)}"/>'
            f'<circle cx="33" cy="62" r="8" fill="{skin}"/><circle cx="95" cy="62" r="8" fill="{skin}"/>'
            f'<path d="M33 52Q33 24 64 24T95 52V62Q95 92 64 92T33 62Z" fill="{skin}"/>')


def face(skin, smile, brows, lashes):
    """The face without its outline. The mouth and the eyebrows show the mood."""
    dark = darker(skin, .45)
    eyes = ''.join(f'<ellipse cx="{x}" cy="62" rx="4.6" ry="5.800" fill="{NAVY}" {SOLID}/>'
                   f'<circle cx="{x + 1.6}" cy="59.600" r="1.700" fill="#fff" {SOLID}/>' for x in (51, 77))
    cheeks = ''.join(f'<ellipse cx="{x}" cy="72" rx="5.500" ry="3.800" fill="#F0503C" fill-opacity=".28" {SOLID}/>' for x in (43, 85))
    brow = {'calm': 'M45 51q6-4 11-1M72 50q5-3 11 1', 'bold': 'M44 49l12 4M84 49l-12 4', 'up': 'M45 49q6-5 11-2M72 47q5-3 11 2'}[brows]
    mouth = {
        'smile': '<path d="M56 76q8 7 16 0" fill="none" stroke-width="4"/>',
        'laugh': f'<path d="M54 74h20q-1 12-10 12t-10-12Z" fill="#fff" stroke-width="4"/>',
        'cool': '<path d="M57 79q9 1 15-5" fill="none" stroke-width="4"/>',
        'firm': '<path d="M57 78h14" fill="none" stroke-width="4"/>',
        'gum': '<path d="M55 76q5 3 9 2" fill="none" stroke-width="4"/><circle cx="71" cy="79" r="8" fill="#FF9EBC" stroke-width="4"/>',
    }[smile]
    lash = f'<path d="M45 59l-4-3M83 59l4-3" fill="none" stroke-width="3.500"/>' if lashes else ''
    nose = f'<path d="M62 69q2 2 4 0" fill="none" stroke="{dark}" stroke-width="3.500"/>'
    return cheeks + eyes + lash + f'<path d="{brow}" fill="none" stroke-width="4"/>' + nose + mouth


def hair_behind(style, colour):
    return {
        'long': f'<path d="M30 50Q26 20 64 20T98 50L102 98Q92 104 84 98H44Q36 104 26 98Z" fill="{colour}"/>',
        'curls': f'<path d="M26 84a13 13 0 0 1-6-22 14 14 0 0 1 4-22Q30 18 64 18t40 22a14 14 0 0 1 4 22 13 13 0 0 1-6 22q-6 8-14 4H40q-8 4-14-4Z" fill="{colour}"/>',
        'tail': f'<path d="M90 36q26 0 26 30 0 20-12 30 0-16-8-26T88 54Z" fill="{colour}"/>',
        'braids': ''.join(f'<path d="M{x - 8} 62h16l2 14-4 12 2 10-8 8-8-8 2-10-4-12Z" fill="{colour}"/><path d="M{x - 8} 76h16M{x - 6} 90h12" fill="none" stroke-width="4"/>' for x in (29, 99)),
    }.get(style, '')


def hair_front(style, colour):
    """The hair around the face, which also covers the top of the head. Headgear is drawn over it."""
    if style in ('long', 'tail', 'braids'):
        return f'<path d="M31 62Q26 20 64 20T97 62Q92 54 88 42 70 48 54 38 44 52 31 62Z" fill="{colour}"/>'
    if style == 'curls':
        return (f'<path d="M31 58q-8-10 2-18 0-14 14-14 8-10 18-4 12-6 19 4 12 0 11 14 10 8 2 18-8 0-10-10-10 2-15-6-8 6-16 0-6 8-14 6-2 8-11 10Z" fill="{colour}"/>')
    if style == 'mohawk':
        return f'<path d="M50 32q-4-22 14-24 18 2 14 24-14-5-28 0Z" fill="{colour}"/>'
    return f'<path d="M32 56Q26 20 64 20T96 56Q92 50 89 42 74 44 58 36 44 42 39 42 36 50 32 56Z" fill="{colour}"/>'


def beard(colour, style):
    if style == 'full':
        return (f'<path d="M33 62q3 8 9 11 9-5 22-2 13-3 22 2 6-3 9-11 5 36-31 38-36-2-31-38Z" fill="{colour}"/>'
                f'<path d="M54 76q10-5 20 0-1 10-10 10t-10-10Z" fill="#fff" stroke-width="3.500"/>')
    if style == 'goatee':
        return (f'<path d="M50 74q14-8 28 0 3 22-14 24-17-2-14-24Z" fill="{colour}"/>'
                f'<path d="M56 79q8 5 16 0" fill="none" stroke="#fff" stroke-width="4"/>')
    return (f'<path d="M46 78q6-11 18-6 12-5 18 6-10 5-18-1-8 6-18 1Z" fill="{colour}"/>')


def paint(style, colour):
    if style == 'bars':
        return f'<path d="M43 71h13M72 71h13" fill="none" stroke="{NAVY}" stroke-width="6"/>'
    if style == 'stripes':
        return ''.join(f'<path d="M{x} 68l9 3M{x + 1} 75l8 2" fill="none" stroke="{c}" stroke-width="4"/>'
                       for x, c in ((39, colour), (78, colour)))
    return f'<path d="M34 55q30-9 60 0v12q-30-7-60 0Z" fill="{colour}" fill-opacity=".75" {SOLID}/>'


def cap(colour, brim):
    return (f'<path d="M30 48Q28 12 64 12T98 48Q64 32 30 48Z" fill="{colour}"/>'
            f'<path d="M37 39Q40 20 56 17 48 26 47 37Z" fill="{lighter(colour)}" {SOLID}/>'
            f'<path d="M28 48Q64 28 100 48 110 60 94 58 64 44 34 58 18 60 28 48Z" fill="{brim}"/>'
            f'<circle cx="64" cy="12" r="4.500" fill="{brim}" stroke-width="5"/>'
            f'<path d="M64 21l2.600 5.200 5.800.8-4.200 4.100 1 5.700-5.200-2.700-5.200 2.700 1-5.700-4.200-4.100 5.800-.8Z" fill="#fff" {SOLID}/>')


def cap_back(colour, brim):
    """A cap that is worn backwards."""
    return (f'<path d="M30 48Q28 12 64 12T98 48Q64 38 30 48Z" fill="{colour}"/>'
            f'<path d="M37 40Q40 20 56 17 48 26 47 38Z" fill="{lighter(colour)}" {SOLID}/>'
            f'<path d="M50 41q2-14 14-14t14 14" fill="{SKINS[1]}" stroke-width="5"/><path d="M30 48q34-12 68 0" fill="none" stroke="{brim}" stroke-width="8"/>')


def helmet(colour, brim):
    return (f'<path d="M26 72Q20 10 64 10T101 50L88 46Q62 34 42 44L43 72Q36 80 26 72Z" fill="{colour}"/>'
            f'<path d="M34 42Q38 20 56 16 47 28 45 38Z" fill="{lighter(colour)}" {SOLID}/>'
            f'<path d="M42 44Q66 32 101 50 114 56 106 62 92 58 82 54 60 46 42 52Z" fill="{brim}"/>'
            f'<circle cx="33" cy="62" r="4" fill="{NAVY}" {SOLID}/>')


def mask(colour):
    """A catcher's mask, pushed up over the forehead."""
    return (f'<path d="M28 50Q26 14 64 14T100 50Q64 36 28 50Z" fill="{colour}"/>'
            f'<path d="M34 34Q40 4 64 4T94 34Q64 24 34 34Z" fill="#DCE6F5"/>'
            f'<path d="M50 8 46 28M64 5V26M78 8 82 28M38 22Q64 10 90 22" fill="none" stroke-width="4.500"/>')


def band(colour):
    return f'<path d="M32 45Q64 32 96 45V55Q64 42 32 55Z" fill="{colour}"/>'


def shirt(colour, trim, style=0):
    stripes = {0: f'<path d="M64 96V128" stroke="{trim}" stroke-width="5" fill="none"/>',
               1: ''.join(f'<path d="M{x} 98V128" stroke="{trim}" stroke-width="3" fill="none"/>' for x in (38, 51, 64, 77, 90)),
               2: f'<path d="M24 122Q28 98 44 93M104 122Q100 98 84 93" stroke="{trim}" stroke-width="7" fill="none"/>'}[style]
    outline = 'M14 132Q14 96 48 90 64 104 80 90 114 96 114 132Z'
    return (f'<path d="{outline}" fill="{colour}" {SOLID}/><g stroke-linecap="butt">{stripes}</g><path d="{outline}" fill="none"/>'
            f'<path d="M47 90Q64 110 81 90" fill="none" stroke="{trim}" stroke-width="6"/>')


def bat(mirror=False):
    turn = ' transform="translate(128) scale(-1 1)"' if mirror else ''
    return (f'<g{turn}><path d="M100 104 118 26q6-12 0-18-10-6-14 6L92 102Z" fill="#E8B06A"/>'
            f'<path d="M108 24 102 54" stroke="#FFDDA6" stroke-width="4" fill="none"/></g>')


def glove(ball):
    held = '<circle cx="104" cy="98" r="11" fill="#fff" stroke-width="5"/><path d="M99 90q5 8 0 16M109 90q-5 8 0 16" fill="none" stroke="#F0503C" stroke-width="2.500"/>' if ball else ''
    return (f'<path d="M84 112q-8-12 2-17 0-11 8-11 4-6 10-2 7-4 11 3 9 2 8 12 4 20-6 27-20 8-33-12Z" fill="#B8703A"/>'
            f'<path d="M95 86v9M104 84v9M114 87v8M90 112q12 8 26 0" fill="none" stroke-width="4"/><path d="M87 101q6 5 5 11" fill="none" stroke="#E0A05E" stroke-width="4"/>' + held)


def dressed(body, headgear='cap', colour=RED, brim=None, mood='smile', prop='', style=0, shirt_colour=None):
    look = LOOKS[body]
    skin, hair, cut = look.skin, look.hair, look.cut
    is_woman = body[0] == 'F'
    brim = brim or darker(colour, .3)
    gear = {'cap': cap, 'back': cap_back, 'helmet': helmet}.get(headgear)
    top = gear(colour, brim) if gear else mask(colour) if headgear == 'mask' else band(colour) if headgear == 'band' else ''
    if gear or headgear == 'mask':
        top = f'<g transform="translate(0 -5)">{top}</g>'
    if headgear == 'back':
        top = top.replace(SKINS[1], hair)
    number = BODIES.index(body)
    brows = ('calm', 'bold', 'up')[(number - number // 3 + 1) % 3]
    parts = [hair_behind(cut, hair), prop if 'E8B06A' in prop else '', shirt(shirt_colour or colour, WHITE if (shirt_colour or colour) != WHITE else colour, style), head(skin)]
    # Below headgear, draw only the hair at the temples, because the rest would stick out at the top.
    front = hair_front(cut, hair)
    if headgear in ('cap', 'back', 'helmet', 'mask'):
        front = f'<path d="M31 64Q28 50 34 42L42 42Q42 54 37 62ZM97 64Q100 50 94 42L86 42Q86 54 91 62Z" fill="{hair}" stroke-width="5"/>'
    parts += [face(skin, mood, brows, is_woman)]
    if look.beard:
        parts.append(beard(hair, look.beard))
    if look.paint:
        parts.append(paint(look.paint, BLUE))
    parts += [front, top, prop if 'E8B06A' not in prop else '']
    return ''.join(parts)


# The portraits in costumes, which their owners also wear on the field. Only the shirt has the team's colour.
COSTUMES = {
    'Santa': lambda cloth=RED: (shirt(cloth, WHITE) + head(SKINS[1]) + face(SKINS[1], 'smile', 'up', False) + beard('#FFFFFF', 'full')
                                + f'<path d="M32 46Q36 8 76 8 108 10 112 50 96 36 88 34Z" fill="{RED}"/><circle cx="112" cy="54" r="10" fill="#fff"/>'
                                + '<rect x="26" y="38" width="76" height="16" rx="8" fill="#fff"/>'),
    'Cupid': lambda cloth=PINK: (''.join(f'<path d="M{64 + s * 30} 100q{s * 6}-34 {s * 32}-30 0 10-{"" if s > 0 else "-"}8 14 {s * 8} 2 {s * 4} 12-{"" if s > 0 else "-"}6 4 0 8 0 8-{"" if s > 0 else "-"}20 10Z" fill="#fff"/>' for s in (-1, 1))
                                 + shirt(cloth, WHITE) + hair_behind('curls', '#F2BE5C') + head(SKINS[1]) + face(SKINS[1], 'laugh', 'up', True) + hair_front('curls', '#F2BE5C')
                                 + ''.join(f'<path d="M{x} 71q-13-8-11-15 5-7 11-1 6-6 11 1 2 7-11 15Z" fill="{RED}" stroke-width="4"/>' for x in (50, 78))
                                 + '<path d="M61 60h6" stroke-width="5"/><ellipse cx="64" cy="10" rx="22" ry="6" fill="none" stroke="#22375C" stroke-width="10"/><ellipse cx="64" cy="10" rx="22" ry="6" fill="none" stroke="#FFC531" stroke-width="5"/>'),
    'Hotdog': lambda cloth=YELLOW: (shirt(cloth, RED) + head(SKINS[2]) + face(SKINS[2], 'laugh', 'up', False)
                                    + '<path d="M24 44Q20 20 40 18H88Q108 20 104 44 96 54 64 52T24 44Z" fill="#F0B968"/>'
                                    + '<path d="M18 26Q16 10 32 10H96Q112 10 110 26 108 36 96 36H32Q20 36 18 26Z" fill="#D9512F"/>'
                                    + '<path d="M30 22q6-8 12 0t12 0 12 0 12 0 12 0 8-2" fill="none" stroke="#FFC531" stroke-width="6"/>'),
    'Reaper': lambda cloth='#5B6092': ('<path d="M18 128Q10 8 64 6T110 128Z" fill="#4A4E78"/><path d="M32 96Q22 24 64 22T96 96Q64 116 32 96Z" fill="#2B3054"/>'
                                       + '<path d="M37 58Q38 34 64 34T91 58Q91 74 80 78V88Q64 96 48 88V78Q37 74 37 58Z" fill="#FFFDF6"/>'
                                       + f'<ellipse cx="52" cy="60" rx="8" ry="9" fill="{NAVY}" {SOLID}/><ellipse cx="76" cy="60" rx="8" ry="9" fill="{NAVY}" {SOLID}/>'
                                       + f'<circle cx="54" cy="58" r="2.500" fill="#37C7F5" {SOLID}/><circle cx="78" cy="58" r="2.500" fill="#37C7F5" {SOLID}/>'
                                       + '<path d="M61 73l3-4 3 4ZM56 80v9M64 81v10M72 80v9" stroke-width="3.500"/>'
                                       + f'<path d="M18 128Q22 104 44 100L64 112 84 100Q106 104 110 128Z" fill="{cloth}"/>'),
}


def picture(body, size=256):
    return icon(f'<g transform="translate(0 3)">{body}</g>', 6, size)


def portrait(body, mood, cloth=RED, brim=None):
    """Somebody in the team's uniform."""
    costume = LOOKS[body].costume
    return COSTUMES[costume](cloth) if costume else dressed(body, colour=cloth, brim=brim, mood=mood)


def uniform_of(body, mood):
    """Only the parts in the team's colour, in shades of white. The game tints them and draws them over the portrait."""
    cloth, brim = '#FEFEFE', '#B8B8B8'
    drawing = portrait(body, mood, cloth, brim)
    shades = {cloth, brim, lighter(cloth)}
    # The mask shows the parts in the team's colour. All others are black, so that they also hide the parts behind them.
    stencil = re.sub('#[0-9A-Fa-f]{6}|#[0-9a-f]{3}(?![0-9A-Fa-f])', lambda found: '#FFFFFF' if found[0] in shades else '#000000', drawing)
    return (f'<mask id="cloth"><g stroke="#000000">{stencil}</g></mask><g mask="url(#cloth)">'
            f'<rect width="128" height="136" fill="{cloth}" {SOLID}/><g stroke="none">{drawing}</g></g>')


pictures = {}
for number, body in enumerate(BODIES):
    mood = ('smile', 'laugh', 'cool')[number % 3]
    pictures['faces/' + body] = picture(portrait(body, mood))
    pictures[f'faces/{body}_Uniform'] = picture(uniform_of(body, mood))

CAPS = [RED, BLUE, TEAL, YELLOW, PURPLE, ORANGE, GREEN, PINK]
MOODS = ['smile', 'cool', 'laugh', 'firm', 'gum']
for number, name in enumerate(card_names()):
    if '_Event_' in name:
        pictures['cards/' + name] = picture(COSTUMES[name.split('_')[-1]](), 384)
        continue
    role = name.split('_')[2]
    body = card_body(number)
    headgear = {'AllRounder': ('cap', 'band', 'back')[number % 3], 'Fielder': ('cap', 'back')[number % 2], 'Catcher': 'mask',
                'PowerHitter': 'helmet', 'AccurateHitter': 'helmet', 'Pitcher': 'cap'}[role]
    prop = {'PowerHitter': bat(), 'AccurateHitter': bat(True), 'Pitcher': glove(True), 'Catcher': glove(False), 'Fielder': glove(False), 'AllRounder': ''}[role]
    colour = CAPS[(number * 3 + number // 8) % 8]
    pictures['cards/' + name] = picture(dressed(
        body, headgear, colour, YELLOW if card_rarity(name) == 'Legendary' and colour != YELLOW else None, 'smile' if 'Beard' in body else MOODS[number % 5], prop=prop,
        style=number % 3, shirt_colour=WHITE if number % 4 == 1 else None), 384)
