"""Portraits of team members, composed of skin, hair, headgear, face and an object in their hand.

The body variant (`PlayerGender`) determines skin, hair and face, or a costume. Each card (`PlayerIndex`) adds clothes,
colours and a mood to one of the variants.
"""
from costumes import COSTUMES
from people import bat, beard, face, glove, hair_behind, hair_front, head, shirt, short_bat
from pieces import *
from world.bodies import BODIES, LOOKS, SKINS
from world.cards import card_body, card_names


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


def dressed(body, headgear='cap', colour=RED, mood='smile', prop='', style=0, shirt_colour=None):
    look = LOOKS[body]
    skin, hair, cut = look.skin, look.hair, look.cut
    is_woman = body[0] == 'F'
    brim = darker(colour, .3)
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


def picture(body, size=256):
    return icon(f'<g transform="translate(0 3)">{body}</g>', 6, size)


def portrait(body, mood):
    costume = LOOKS[body].costume
    return COSTUMES[costume](RED, mood, False) if costume else dressed(body, mood=mood)


pictures = {}
for number, body in enumerate(BODIES):
    mood = ('smile', 'laugh', 'cool')[number % 3]
    pictures['faces/' + body] = picture(portrait(body, mood))

CAPS = [RED, BLUE, TEAL, YELLOW, PURPLE, ORANGE, GREEN, PINK]
MOODS = ['smile', 'cool', 'laugh', 'firm', 'gum']
# The colour, mood and lashes of each epic and legendary card. The three cards in a costume differ in colour and mood.
COSTUMED = {
    'T3_AllRounder_2': (BLUE, 'smile', False), 'T3_Fielder_1': (RED, 'laugh', True), 'T3_PowerHitter_1': (TEAL, 'cool', True),
    'T3_AllRounder_3': (ORANGE, 'laugh', False), 'T3_Catcher_1': (TEAL, 'smile', False), 'T3_AccurateHitter_1': (RED, 'cool', False),
    'T3_Fielder_3': (PINK, 'laugh', True), 'T3_PowerHitter_2': (ORANGE, 'cool', False), 'T3_Pitcher_2': (BLUE, 'smile', True),
    'T3_AllRounder_1': (YELLOW, 'cool', True), 'T3_Fielder_2': (PINK, 'laugh', True), 'T3_Pitcher_1': (RED, 'smile', False),
    'T4_AllRounder_3': (BLUE, 'cool', False), 'T4_Fielder_2': (TEAL, 'laugh', False), 'T4_Pitcher_2': (RED, 'smile', False),
    'T4_Fielder_3': (BLUE, 'cool', False), 'T4_PowerHitter_1': (PURPLE, 'smile', True), 'T4_Pitcher_1': (PINK, 'laugh', True),
    'T4_AllRounder_1': (PINK, 'laugh', True), 'T4_Fielder_1': (TEAL, 'smile', True), 'T4_PowerHitter_2': (RED, 'cool', True),
    'T4_AllRounder_2': (RED, 'laugh', False), 'T4_Catcher_1': (BLUE, 'cool', False), 'T4_AccurateHitter_1': (PURPLE, 'smile', False),
}


def card(number, name):
    body, role = card_body(number), name.split('_')[2]
    costume = COSTUMES.get(LOOKS[body].costume)
    if '_Event_' in name:
        return costume()
    prop = {'PowerHitter': bat(), 'AccurateHitter': bat(True), 'Pitcher': glove(True), 'Catcher': glove(False), 'Fielder': glove(False), 'AllRounder': ''}[role]
    if costume:
        if 'Hitter' in role:
            prop = short_bat()
        return costume(*COSTUMED[name.removeprefix('Player_')]) + prop
    headgear = {'AllRounder': ('cap', 'band', 'back')[number % 3], 'Fielder': ('cap', 'back')[number % 2], 'Catcher': 'mask',
                'PowerHitter': 'helmet', 'AccurateHitter': 'helmet', 'Pitcher': 'cap'}[role]
    return dressed(body, headgear, CAPS[(number * 3 + number // 8) % 8], mood='smile' if LOOKS[body].beard else MOODS[number % 5], prop=prop,
                   style=number % 3, shirt_colour=WHITE if number % 4 == 1 else None)


for number, name in enumerate(card_names()):
    pictures['cards/' + name] = picture(card(number, name), 384)
