"""Pictures for the enumerations in game/rules/. Each has the name of its enumerator: tools/make_tuning finds it by that."""
from costumes import COSTUMES
from goods import GOODS as VENDORS_GOODS
from icons import shapes
from pieces import *
from world.areas import AREAS
from world.bodies import UNIFORMS

pictures = {}


def add(folder, name, body, outline=6, size=256):
    pictures[f'{folder}/{name}'] = icon(body, outline, size)


def disc(colour):
    """A round badge, lighter at the top and darker at the bottom."""
    return (f'<circle cx="64" cy="64" r="56" fill="{colour}"/>'
            f'<path d="M12 76a54 54 0 0 0 104 0 60 50 0 0 1-104 0Z" fill="{darker(colour)}" {SOLID}/>'
            f'<path d="M28 36Q42 16 64 15" fill="none" stroke="{lighter(colour, .5)}" stroke-width="7"/>')


def lines(*paths, colour=WHITE, width=7):
    return ''.join(f'<path d="{path}" fill="none" stroke="{colour}" stroke-width="{width}"/>' for path in paths)


def up(x, y, size=44, colour='#7ADE90'):
    """The upward arrow that marks an increase."""
    return put(f'<path d="M64 10 114 66H86V116H42V66H14Z" fill="{colour}"/>', x, y, size, outline=5)


FLAME = '<path d="M64 4Q76 26 96 42 122 66 110 94 96 122 64 122T18 94Q8 68 30 46 34 60 44 60 42 28 64 4Z" fill="#FF9A2E"/><path d="M66 50Q92 72 86 94 80 112 64 112T42 94Q40 80 54 70 60 66 66 50Z" fill="#FFDD6B" stroke="none"/>'
FLAKE = ''.join(f'<g transform="rotate({k * 60} 64 64)"><path d="M64 64V12M64 32 50 20M64 32 78 20" fill="none" stroke="#fff" stroke-width="9"/></g>' for k in range(6))
ball, glove, bat, shoe, star, coin, skill, seat, ticket, shirt, cap, crown, gem, wheel, clock, fan, trophy = (
    shapes[name] for name in 'ball glove bat shoe star coin skill seat ticket shirt cap crown gem wheel clock fan trophy'.split())
WING = '<path d="M112 96Q40 104 12 40 40 54 58 52 26 36 22 12 62 44 84 42 96 60 112 96Z" fill="#fff"/><path d="M40 70Q66 78 92 70" fill="none" stroke="#C3CCDD" stroke-width="7"/>'
TARGET = '<circle cx="64" cy="64" r="50" fill="#fff"/><circle cx="64" cy="64" r="34" fill="#F0503C" stroke="none"/><circle cx="64" cy="64" r="18" fill="#fff" stroke="none"/><circle cx="64" cy="64" r="7" fill="#F0503C" stroke="none"/>'
BURST = '<path d="M64 4 76 36 108 18 94 50 124 64 94 78 108 110 76 94 64 124 52 94 20 110 34 78 4 64 34 50 20 18 52 36Z" fill="#FFC531"/>'
MASK = ('<path d="M20 58Q18 12 64 12T108 58V72Q108 116 64 118 20 116 20 72Z" fill="#2F80ED"/><path d="M32 58Q32 40 64 40T96 58V74Q96 104 64 106 32 104 32 74Z" fill="#F7C9A0"/>'
        '<path d="M50 40 47 104M78 40 81 104M32 62H96M34 84H94" fill="none" stroke-width="8"/><path d="M50 40 47 104M78 40 81 104M32 62H96M34 84H94" fill="none" stroke="#DCE6F5" stroke-width="3"/>')
BASE = '<path d="M64 30 116 62 64 96 12 62Z" fill="#fff"/><path d="M12 62 64 96 116 62V74L64 108 12 74Z" fill="#C3CCDD"/>'

# ---- Skills, archetypes and power-ups.

for name, colour, body in (
        ('Pitching', RED, lines('M18 48H40M14 66H36M22 84H42') + put(ball, 76, 64, 66)),
        ('Fielding', BLUE, put(ball, 92, 38, 34) + lines('M48 88Q54 52 74 42', colour='#FFDD6B') + put(glove, 48, 78, 62)),
        ('Catching', TEAL, put(glove, 62, 66, 84) + put(ball, 60, 76, 36, outline=5)),
        ('HitAccuracy', PURPLE, put(TARGET, 62, 66, 80) + put(ball, 84, 44, 36, outline=5)),
        ('HitPower', ORANGE, put(BURST, 80, 48, 68, outline=5) + put(bat, 56, 70, 84)),
        ('Running', GREEN, lines('M14 56H34M12 74H30M20 92H36') + put(shoe, 72, 66, 74))):
    add('skills', f'Player_Skill_{name}_01', disc(colour) + body)

for name, colour, body in (
        ('Fielder', BLUE, put(glove, 64, 64, 84)), ('Pitcher', RED, put(ball, 64, 64, 76)), ('Catcher', TEAL, put(MASK, 64, 64, 80)),
        ('AllRounder', YELLOW, put(star.replace('#FFC531', '#FFFFFF').replace('#FFE796', '#FFFFFF'), 64, 62, 82)),
        ('PowerHitter', ORANGE, put(bat, 58, 64, 80, -18) + put(bat, 70, 64, 80, 18, mirror=True)),
        ('AccurateHitter', PURPLE, put(TARGET, 64, 64, 84))):
    add('archetypes', name, disc(colour) + body)

for name, colour, body in (
        ('Null', GREY, lines('M42 64H86', width=14)),
        ('Catching1', TEAL, put(glove, 54, 66, 78) + up(96, 44)),
        ('Fireball1', RED, put(FLAME, 64, 56, 92) + put(ball, 64, 76, 50)),
        ('Pitching1', BLUE, lines('M16 50H32M14 66H28') + put(ball, 62, 68, 62) + up(98, 44)),
        ('Running1', GREEN, put(shoe, 56, 72, 76) + up(96, 42, colour='#FFDD6B')),
        ('Iceball1', '#4FC3F7', put(FLAKE, 64, 64, 100) + put(ball.replace('#FFFDF6', '#D6F3FF').replace('#F0503C', '#2F80ED'), 64, 64, 48)),
        ('IllusionBall', PURPLE, f'<g opacity=".45">{put(ball, 36, 52, 44)}{put(ball, 92, 52, 44)}</g>' + put(ball, 64, 74, 56)),
        ('TripleBall', ORANGE, put(ball, 64, 42, 46) + put(ball, 40, 80, 46) + put(ball, 88, 80, 46)),
        ('Team1', BLUE, put(fan, 36, 70, 50) + put(fan, 92, 70, 50) + put(fan, 64, 76, 62) + up(64, 30, 36)),
        ('Hitting1', PURPLE, put(bat, 54, 70, 82) + put(star, 88, 40, 50)),
        ('Running2', TEAL, put(WING, 42, 46, 64) + put(shoe, 70, 74, 74)),
        ('StealBase1', PINK, put(BASE, 72, 90, 62) + lines('M24 76Q24 26 54 26 72 28 72 44', width=9) + put('<path d="M20 14 112 64 20 114Z" fill="#fff"/>', 72, 50, 32, 90, 5)),
        ('Catching2', RED, put(FLAME, 64, 46, 88) + put(glove, 64, 78, 68)),
        ('Pitching2', GREEN, lines('M20 40Q44 10 58 44T94 70', colour=WHITE, width=9) + put(ball, 90, 78, 46) + put('<path d="M64 118 14 62H42V12H86V62H114Z" fill="#F0503C"/>', 38, 84, 40, outline=5)),
        ('Bunt1', ORANGE, put(bat, 60, 78, 84, 42) + put(ball, 70, 44, 42)),
        ('Fielding1', BLUE, lines('M30 88Q36 34 84 40', colour='#FFDD6B', width=9) + put(ball, 92, 46, 42) + put(glove, 40, 86, 50))):
    add('powerups', name, disc(colour) + body)

# ---- Ranks. Higher leagues have more ornaments. The lowest step of a league, 3, has one star, and step 1 has three.

SHIELD = 'M64 20 108 30Q112 88 64 116 16 88 20 30Z'
branch = ''.join(f'<ellipse cx="{x}" cy="{y}" rx="6.500" ry="13" transform="rotate({turn} {x} {y})" fill="#7ADE90" stroke-width="5"/>'
                 for x, y, turn in ((116, 36, -12), (119, 58, 8), (115, 80, 24), (104, 99, 44), (88, 112, 62)))
laurel = branch + f'<g transform="translate(128) scale(-1 1)">{branch}</g>'
wings = put(WING, 28, 58, 50) + put(WING, 100, 58, 50, mirror=True)
for league, colour in (('Bronze', '#D98A52'), ('Silver', '#B9C6D8'), ('Gold', YELLOW), ('Diamond', '#4FC3F7'), ('Master', PURPLE), ('GrandMaster', RED)):
    for step in (3, 2, 1) if league != 'GrandMaster' else (0,):
        behind = {'Gold': laurel, 'Diamond': laurel, 'Master': wings, 'GrandMaster': put(BURST, 64, 64, 118) + wings}.get(league, '')
        above = put(crown, 64, 20, 42, outline=5) if league in ('Master', 'GrandMaster') else ''
        inner = (f'<path d="{SHIELD}" fill="{colour}"/><path d="M64 20V116Q16 88 20 30Z" fill="{lighter(colour, .3)}" {SOLID}/>'
                 f'<path d="M64 34 95 41Q97 82 64 101 31 82 33 41Z" fill="{darker(colour, .18)}" stroke="{lighter(colour, .6)}" stroke-width="4"/>'
                 f'<path d="{SHIELD}" fill="none"/>')
        stars = {3: ((64, 66, 40),), 2: ((51, 64, 30), (77, 64, 30)), 1: ((64, 54, 28), (50, 75, 28), (78, 75, 28)), 0: ()}[step]
        mark = ''.join(put(star, x, y, size, outline=4) for x, y, size in stars) or put(trophy, 64, 68, 56, outline=5)
        add('ranks', league + (str(step) if step else ''), behind + put(inner, 64, 66, 104 if behind else 118) + mark + above)

# ---- Stores and their goods.

HOTDOG = ('<path d="M10 74Q8 56 28 54H100Q120 56 118 74 116 100 92 100H36Q12 100 10 74Z" fill="#F0B968"/><path d="M4 58Q4 40 22 40H106Q124 40 124 58 122 74 106 74H22Q6 74 4 58Z" fill="#D9512F"/>'
          '<path d="M18 56q9-12 18 0t18 0 18 0 18 0 18 0" fill="none" stroke="#FFC531" stroke-width="8"/><path d="M26 90H84" fill="none" stroke="#FFDDA6" stroke-width="6"/>')
DRINK = ('<path d="M70 30 80 12H96" fill="none" stroke-width="14"/><path d="M70 30 80 12H96" fill="none" stroke="#F0503C" stroke-width="6"/><path d="M28 40H100L92 120H36Z" fill="#fff"/>'
         '<path d="M31 58H97L94 94H34Z" fill="#23B5A6" stroke="none"/><rect x="20" y="26" width="88" height="18" rx="8" fill="#DCE6F5"/><circle cx="64" cy="76" r="11" fill="#fff" stroke="none"/><path d="M28 40H100L92 120H36Z" fill="none"/>')
POPCORN = ('<g fill="#FFF0B8"><circle cx="36" cy="42" r="16"/><circle cx="92" cy="42" r="16"/><circle cx="52" cy="26" r="16"/><circle cx="78" cy="24" r="16"/><circle cx="64" cy="42" r="17"/></g>'
           '<path d="M18 50H110L98 120H30Z" fill="#fff"/><path d="M36 50H54L56 120H42ZM74 50H92L86 120H72Z" fill="#F0503C" stroke="none"/><path d="M18 50H110L98 120H30Z" fill="none"/>')
TICKETS = put(ticket.replace('#FFC531', '#F0503C').replace('#E8960C', '#FFB0A4'), 58, 52, 108, -8) + put(ticket, 68, 76, 108, 4)
GOODS = {'Food01': HOTDOG, 'Food02': DRINK, 'Food03': POPCORN,
         'Kit01': cap.replace(RED, BLUE).replace('#FF8570', '#7FB6FF').replace(NAVY, YELLOW), 'Kit02': shirt, 'Kit03': glove, 'Ticket': TICKETS}


def awning(colour, y, height=26):
    parts = ''.join(f'<path d="M{14 + k * 20} {y}h20v{height}a10 9 0 0 1-20 0Z" fill="{colour if k % 2 == 0 else CREAM}" stroke-width="4"/>' for k in range(5))
    return parts


def shop(colour, sign):
    """A store. The player chooses its goods after buying it, so the sign must not show any of them."""
    return (f'<rect x="18" y="62" width="92" height="56" rx="5" fill="{CREAM}"/><rect x="28" y="84" width="34" height="20" rx="3" fill="#7FD0FF" stroke-width="4"/>'
            f'<path d="M74 118V84H98V118" fill="{darker(colour)}" stroke-width="5"/><rect x="12" y="48" width="104" height="14" rx="5" fill="{colour}"/>{awning(colour, 60, 12)}' + put(sign, 64, 30, 54))


for name, goods in GOODS.items():
    add('stores', name, goods)

# ---- Areas.


def stand(colour, rows, roof=False):
    """A stand with rising rows of seats and a few visitors."""
    top = 96 - rows * 17
    body = ''
    if roof:
        body += f'<path d="M22 60V24M106 60V24" stroke-width="8"/>'
    for row in range(rows):
        y = top + row * 17
        left = 20 - row * 12 / max(rows - 1, 1)
        step = (128 - 2 * left) / 6
        body += ''.join(f'<path d="M{left + k * step:.1f} {y + 20}V{y + 6}q0-6 6-6h{step - 12:.1f}q6 0 6 6V{y + 20}Z" fill="{colour if (k + row) % 2 else lighter(colour)}" stroke-width="4"/>' for k in range(6))
        for k in ((row * 2 + 1) % 6, (row * 2 + 4) % 6):
            x = left + (k + .5) * step
            hat = (RED, YELLOW, TEAL, PURPLE, BLUE)[(k + row * 2) % 5]
            body += f'<circle cx="{x:.1f}" cy="{y + 3}" r="7.500" fill="#F7C9A0" stroke-width="4"/><path d="M{x - 7.5:.1f} {y + 1}a7.500 7.500 0 0 1 15 0Z" fill="{hat}" stroke-width="4"/>'
        body += f'<rect x="{left - 4:.1f}" y="{y + 14}" width="{136 - 2 * left:.1f}" height="9" rx="3" fill="{CREAM}" stroke-width="4"/>'
    body += f'<rect x="4" y="{top + rows * 17 + 4}" width="120" height="20" rx="6" fill="{colour}"/>'
    if roof:
        body += f'<rect x="10" y="8" width="108" height="12" rx="5" fill="{colour}"/>{awning(colour, 18, 8)}'
    return body


def vendor(colour, goods):
    """A vendor behind a tray, with the goods in large in front."""
    return (put(fan.replace(RED, colour).replace(BLUE, WHITE), 42, 46, 92) + f'<path d="M6 84H122L114 122H14Z" fill="{YELLOW}"/><path d="M10 100H118" fill="none" stroke="#FFE796" stroke-width="6"/>'
            + f'<g stroke="#fff">{put(goods, 77, 66, 84, outline=12)}</g>'.replace('stroke-width="5"', 'stroke-width="12"') + put(goods, 77, 66, 84, outline=5))


training = (f'<rect x="16" y="60" width="96" height="58" rx="6" fill="{CREAM}"/><path d="M8 66Q8 34 36 32H92Q120 34 120 66Z" fill="{PURPLE}"/><path d="M40 34V64M88 34V64" stroke="{WHITE}" stroke-width="6"/>'
            f'<rect x="50" y="80" width="28" height="38" rx="4" fill="{NAVY}"/><rect x="24" y="80" width="18" height="14" rx="3" fill="#7FD0FF" stroke-width="4"/><rect x="86" y="80" width="18" height="14" rx="3" fill="#7FD0FF" stroke-width="4"/>'
            + put(bat, 52, 24, 44, -8) + put(bat, 76, 24, 44, 8, mirror=True) + put(ball, 64, 18, 26, outline=5))


def find_drawing(name, owner, drawings=shapes, source='icons'):
    if name not in drawings:
        raise SystemExit(f'{owner}: there is no drawing "{name}" in art/game/{source}.py. There are: {" ".join(drawings)}')
    return drawings[name]


SALES = {'hotdog': HOTDOG, 'popcorn': POPCORN, **VENDORS_GOODS}
AREA_DRAWINGS = {'Area_Stand': stand, 'Area_Store': lambda colour, sign: shop(colour, find_drawing(sign, 'A store')),
                 'Area_Vendor': lambda colour, goods: vendor(colour, find_drawing(goods, 'A vendor', SALES, 'goods')),
                 'Area_Training': lambda: training}
for area in AREAS:
    add('areas', area.name, AREA_DRAWINGS[area.kind](*area.picture))

# ---- Upgrades, by their IDs.

PLANK = '<path d="M26 68V116M102 68V116" stroke-width="13"/><rect x="8" y="56" width="112" height="20" rx="7" fill="#E0A05E"/><path d="M34 36V60M94 36V60" stroke-width="10"/><rect x="8" y="22" width="112" height="20" rx="7" fill="#F0B968"/>'
SOFA = '<path d="M26 34Q26 18 42 18H86Q102 18 102 34V78H26Z" fill="#8C63E6"/><path d="M64 20V70" stroke-width="5"/><rect x="20" y="66" width="88" height="28" rx="10" fill="#A987F2"/><path d="M8 58Q8 46 20 46T32 58V104H8ZM96 58Q96 46 108 46T120 58V104H96Z" fill="#8C63E6"/><path d="M20 106V116M108 106V116" stroke-width="10"/>'


def chairs(colour):
    return seat.replace('#2F80ED', colour).replace('#7FB6FF', lighter(colour, .5)).replace('#1F66C9', darker(colour))


UPGRADES = {
    'stand_seats_a1': PLANK, 'stand_seats_a2': chairs(BLUE), 'stand_seats_a3': chairs(GREEN),
    'stand_seats_b1': chairs(RED), 'stand_seats_b2': put(chairs(YELLOW), 58, 70, 112) + put(crown, 92, 26, 52), 'stand_seats_b3': SOFA,
    'store_counter': f'<rect x="12" y="66" width="104" height="50" rx="7" fill="#E0A05E"/><rect x="6" y="54" width="116" height="18" rx="7" fill="#F0B968"/><rect x="50" y="18" width="56" height="38" rx="8" fill="#DCE6F5"/><rect x="60" y="26" width="36" height="13" rx="3" fill="#7ADE90" stroke-width="4"/>' + put(coin, 30, 38, 38) + '<path d="M40 84V104M64 84V104M88 84V104" stroke="#B2733C" stroke-width="6"/>',
    'store_shelves': '<rect x="12" y="10" width="104" height="108" rx="9" fill="#E0A05E"/><rect x="22" y="20" width="84" height="38" rx="4" fill="#FFF0D2" stroke-width="5"/><rect x="22" y="68" width="84" height="40" rx="4" fill="#FFF0D2" stroke-width="5"/>' + put(DRINK, 40, 40, 32, outline=4) + put(HOTDOG, 80, 44, 38, outline=4) + put(shapes['gift'], 42, 90, 34, outline=4) + put(cap, 82, 92, 40, outline=4),
    'store_staff': put(fan.replace(RED, GREEN).replace(BLUE, WHITE), 64, 64, 128) + '<path d="M46 92H82V124H46Z" fill="#3DBE5B"/><path d="M54 104H74" stroke="#fff" stroke-width="5"/>',
    'training_coaches': '<path d="M24 62Q4 20 44 14T104 36" fill="none" stroke-width="14"/><path d="M24 62Q4 20 44 14T104 36" fill="none" stroke="#F0503C" stroke-width="6"/><path d="M20 46H70L118 38V62L92 70Q92 112 56 114 20 110 20 74Z" fill="#DCE6F5"/><circle cx="56" cy="78" r="16" fill="#6D83AB"/><path d="M28 54H62" stroke="#fff" stroke-width="6"/>',
    'training_lockers': '<rect x="12" y="12" width="104" height="102" rx="9" fill="#2F80ED"/><path d="M46 12V114M82 12V114" stroke-width="6"/><path d="M22 32H36M22 44H36M57 32H71M57 44H71M93 32H107M93 44H107" stroke="#BFE0FF" stroke-width="5"/><path d="M38 66V80M74 66V80M108 66V80" stroke="#FFC531" stroke-width="6"/>',
    'marching_band': '<path d="M104 14V78" fill="none" stroke-width="8"/><path d="M52 26 104 14V34L52 46Z" fill="#FFC531"/><path d="M52 30V92" fill="none" stroke-width="8"/><ellipse cx="38" cy="96" rx="20" ry="15" fill="#F0503C"/><ellipse cx="90" cy="82" rx="20" ry="15" fill="#2F80ED"/>',
    'lively_crowd': put(fan.replace(RED, TEAL).replace(BLUE, PINK), 36, 48, 66) + put(fan.replace(BLUE, YELLOW), 90, 48, 66) + put(shoe, 64, 92, 66),
}
for upgrade in (upgrade for area in AREAS for upgrade in area.upgrades if upgrade.name not in UPGRADES):
    UPGRADES[upgrade.name] = find_drawing(upgrade.icon, upgrade.name)
for name, body in UPGRADES.items():
    add('upgrades', name, body)

CAR = '<path d="M8 92V70L26 62 38 36H88L102 62 120 70V92Z" fill="#F0503C"/><path d="M44 44H60V62H36ZM68 44H84L92 62H68Z" fill="#BFE0FF" stroke-width="5"/><circle cx="36" cy="94" r="14" fill="#51617E"/><circle cx="92" cy="94" r="14" fill="#51617E"/>'
for name, body in dict(Capacity=put(seat, 54, 68, 112) + up(98, 38, 52), Rate=put(clock, 56, 64, 112) + up(98, 38, 52), Value=put(coin, 54, 70, 108) + up(98, 38, 52),
                       Speed=put(shoe, 56, 72, 112) + up(98, 34, 52), BuggyCapacity=put(CAR, 58, 74, 112) + up(100, 30, 48),
                       ReceptionistCapacity=put(UPGRADES['store_staff'], 54, 66, 112) + up(100, 36, 50), CarParkCapacity=put(CAR.replace(RED, BLUE), 58, 74, 112) + up(100, 30, 48),
                       Misc=put(star, 56, 68, 112) + up(100, 36, 50)).items():
    add('upgrade_types', name, body)

# ---- Uniforms, with the colours of their cloth and trim, and one of four patterns.

BODY = 'M44 12Q64 28 84 12L120 34 108 64 95 57V116H33V57L20 64 8 34Z'
for number, (cloth, trim) in enumerate(UNIFORMS):
    pattern = (f'<path d="M64 26V116" stroke="{trim}" stroke-width="6"/>', ''.join(f'<path d="M{x} 18V116" stroke="{trim}" stroke-width="4"/>' for x in (42, 53, 64, 75, 86)),
               f'<path d="M33 66H95V84H33Z" fill="{trim}" {SOLID}/>', f'<path d="M40 8 33 52H95L88 8Z" fill="{trim}" {SOLID}/>')[number % 4]
    add('uniforms', f'Team{number + 1}',
        f'<defs><clipPath id="c"><path d="{BODY}"/></clipPath></defs><path d="{BODY}" fill="{cloth}" {SOLID}/><g clip-path="url(#c)">{pattern}'
        f'<path d="M33 104H95V118H33Z" fill="#1B2A55" fill-opacity=".12" {SOLID}/></g><path d="M44 12Q64 38 84 12" fill="none" stroke="{trim}" stroke-width="7"/><path d="{BODY}" fill="none"/>'
        + put(star.replace('#FFE796', '#FFFFFF').replace('#FFC531', '#FFFFFF'), 80, 52, 22, outline=4))

# ---- Card packs and card backgrounds, by rarity.

RARITY = dict(Common=('#7FB6FF', BLUE), Rare=('#7ADE90', GREEN), Epic=('#C9A8FF', PURPLE), Legendary=('#FFE07A', ORANGE))


def pack(light, colour, mark):
    notches = ''.join(f'l{4.4 if k % 2 else 4.4} {-5 if k % 2 else 5}' for k in range(20))
    return (f'<path d="M20 14{notches}V116L{108} 116{"".join(f"l-4.4 {5 if k % 2 else -5}" for k in range(20))}Z" fill="{colour}"/>'
            f'<path d="M26 34H102V94H26Z" fill="{light}" {SOLID}/><path d="M26 94 62 34H86L50 94Z" fill="#fff" fill-opacity=".45" {SOLID}/><path d="M21 34H107M21 94H107" stroke-width="4.500"/>' + mark)


def star_in_costume(costume):
    """Somebody who looks out of a pack, because players with costumes are what everybody wants from it."""
    return ('<defs><clipPath id="window"><path d="M0 0H128V94H0Z"/></clipPath></defs><g clip-path="url(#window)">'
            + put(COSTUMES[costume](PINK, 'laugh', False), 64, 57, 76, outline=3.5) + '</g><path d="M21 94H107" stroke-width="4.500"/>')


for number, (name, (light, colour)) in enumerate(RARITY.items()):
    mark = put(ball, 64, 64, 48) if number == 0 else star_in_costume(('Hotdog', 'Dinosaur', 'Unicorn')[number - 1])
    add('packs', name, pack(light, colour, mark), size=384)
add('packs', 'Daily', pack('#FFC0D3', PINK, put(shapes['gift'], 64, 64, 52)), size=384)

for name, (light, colour) in {**RARITY, 'Event': ('#FFC0D3', PINK)}.items():
    rays = ''.join(f'<path d="M128 150 104-120H152Z" fill="#fff" fill-opacity=".2" transform="rotate({k * 30} 128 150)"/>' for k in range(12))
    pictures['cards/backgrounds/' + name] = svg(
        256, 320, f'<defs><linearGradient id="a" x2="0" y2="1"><stop stop-color="{light}"/><stop offset="1" stop-color="{colour}"/></linearGradient><clipPath id="b"><rect x="14" y="14" width="228" height="292" rx="22"/></clipPath></defs>'
        f'<rect x="3" y="3" width="250" height="314" rx="32" fill="{NAVY}"/><rect x="9" y="9" width="238" height="302" rx="27" fill="{"#FFC531" if name == "Legendary" else "#fff"}"/>'
        f'<g clip-path="url(#b)"><rect width="256" height="320" fill="url(#a)"/>{rays}</g>', 1.5)
pictures['cards/backgrounds/Back'] = svg(
    256, 320, f'<rect x="3" y="3" width="250" height="314" rx="32" fill="{NAVY}"/><rect x="9" y="9" width="238" height="302" rx="27" fill="#fff"/><rect x="18" y="18" width="220" height="284" rx="20" fill="{RED}"/>'
    + ''.join(f'<circle cx="{x}" cy="{y}" r="5" fill="#fff" fill-opacity=".25"/>' for y in range(40, 300, 28) for x in range(40 + y // 28 % 2 * 14, 230, 28))
    + f'<g stroke="{NAVY}" stroke-linejoin="round" stroke-linecap="round">{put(ball, 128, 160, 130, outline=9)}</g>', 1.5)

# ---- Rewarded videos and the wheel's prizes.

coins = shapes['coins']
for name, body in dict(
        GoldReward=put(shapes['money_bag'], 64, 64, 124), EarningsBoostStack=put(coins, 52, 72, 104) + up(98, 42, 58),
        EarningsBoostVendors=vendor(RED, HOTDOG), EarningsBoostMatch=put(shapes['board'], 62, 70, 116) + put(coin, 98, 32, 54),
        SkillPointBoost=put(skill, 44, 54, 84) + put(skill, 84, 76, 84)).items():
    add('videos', name, body)
for name, body in dict(
        FreeSpin=wheel, Reward=coins, HardCurrency=put(gem, 40, 74, 66) + put(gem, 90, 78, 60) + put(gem, 66, 44, 76)).items():
    add('prizes', name, body)
