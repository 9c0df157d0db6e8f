"""Portraits in costumes, which their owners also wear on the field (tools/world/figures/costumes.py).

A costume is a function of the team's colour, the mood, and whether the owner has long lashes. Shapes in the team's
colour get the colours of the player's team in a match, where the figure's clothes have them, too.
"""
from pieces import *
from people import beard, face, hair_behind, hair_front, head, shirt
from world.bodies import LOOKS, SKINS

GOLD, GOLD_LIGHT, GOLD_DARK, RUBY = YELLOW, '#FFE98F', '#E59A1C', '#E8365D'


def shine(path, opacity=.6, width=5):
    return f'<path d="{path}" fill="none" stroke="#fff" stroke-width="{width}" stroke-opacity="{opacity}"/>'


def sparkle(x, y, size):
    """A star with four points, which shows how precious a legendary card is."""
    return f'<path d="M{x} {y - size}Q{x} {y} {x + size} {y} {x} {y} {x} {y + size} {x} {y} {x - size} {y} {x} {y} {x} {y - size}Z" fill="#FFFBE0" stroke="#FFFBE0" stroke-width="2.500"/>'


def jewel(x, y, size, colour=RUBY):
    return (f'<path d="M{x} {y - size}L{x + size} {y} {x} {y + size} {x - size} {y}Z" fill="{colour}" stroke-width="4"/>'
            f'<path d="M{x - size * .4:g} {y - size * .1:g}L{x} {y - size * .5:g}" stroke="#fff" stroke-width="2.500" fill="none"/>')


def collar(cloth):
    """A golden collar with jewels, below which the shirt stays visible."""
    return (f'<path d="M34 94Q64 132 94 94L84 88Q64 108 44 88Z" fill="{GOLD}" stroke-width="5"/>'
            + ''.join(f'<circle cx="{x}" cy="{y}" r="3.200" fill="{colour}" {SOLID}/>'
                      for x, y, colour in ((45, 98, RUBY), (54, 105, '#28C3C9'), (74, 105, '#28C3C9'), (83, 98, RUBY))) + jewel(64, 111, 7))


def pirate(cloth, mood, lashes):
    skin, hair, hat = LOOKS['Female1_Paint'].skin, LOOKS['Female1_Paint'].hair, '#3A3F6B'
    return (hair_behind('curls', hair) + shirt(cloth, WHITE) + head(skin) + face(skin, mood, 'up', lashes)
            + f'<path d="M31 64Q28 50 34 42L42 42Q42 54 37 62ZM97 64Q100 50 94 42L86 42Q86 54 91 62Z" fill="{hair}" stroke-width="5"/>'
            + '<path d="M88 58 96 54" stroke-width="4"/><path d="M65 56Q77 51 89 56 90 71 77 72T65 56Z" fill="#3A3F6B" stroke-width="4.500"/>' + shine('M72 60q3-2 6-2', .5, 3)
            + f'<circle cx="32" cy="75" r="5.500" fill="none" stroke-width="8"/><circle cx="32" cy="75" r="5.500" fill="none" stroke="{GOLD}" stroke-width="3.500"/>'
            + f'<path d="M96 42q14 0 20 14-9-2-13 0 5 8 2 16-12-8-13-20Z" fill="{cloth}" stroke-width="5"/><path d="M30 50Q64 34 98 50V36H30Z" fill="{cloth}"/>'
            + f'<path d="M8 42Q4 22 26 24 38 1 64 1T102 24Q124 22 120 42 96 34 64 34T8 42Z" fill="{hat}"/>'
            + f'<path d="M12 37Q12 28 28 29 41 7 64 7T100 29Q116 28 116 37" fill="none" stroke="{GOLD}" stroke-width="3.500"/>'
            + ''.join(f'<path d="M{64 - 15 * s} 12 {64 + 15 * s} 29" stroke="#fff" stroke-width="5"/>' for s in (-1, 1))
            + '<circle cx="64" cy="20" r="9.500" fill="#fff" stroke-width="3"/>'
            + f'<path d="M59 14q4 6 0 12M69 14q-4 6 0 12" fill="none" stroke="{RED}" stroke-width="2.500"/>')


def robot(cloth, mood, lashes):
    steel, light = '#BFD0E6', '#62F2FF'
    mouth = {'smile': 'M53 72q11 9 22 0', 'laugh': 'M53 70h22q-2 11-11 11T53 70Z', 'cool': 'M55 75q10 2 18-5'}[mood]
    eyes = {'smile': ''.join(f'<rect x="{x - 6}" y="50" width="12" height="15" rx="6" fill="{light}" {SOLID}/>' for x in (50, 78)),
            'laugh': f'<path d="M43 61q7-11 14 0M71 61q7-11 14 0" fill="none" stroke="{light}" stroke-width="5.500"/>',
            'cool': f'<path d="M43 52H57V58Q56 65 50 65T43 58ZM71 52H85V58Q84 65 78 65T71 58Z" fill="{light}" {SOLID}/>'}[mood]
    return (shirt(cloth, WHITE) + f'<path d="M52 86h24v14q-12 9-24 0Z" fill="#8FA3C2"/><path d="M54 96h20" stroke-width="3.500"/>'
            + f'<path d="M64 24V10" stroke-width="12"/><path d="M64 24V10" stroke="{steel}" stroke-width="4"/><circle cx="64" cy="9" r="8.500" fill="{cloth}"/>' + shine('M60 8q1-3 4-3', .8, 3)
            + f'<rect x="16" y="46" width="18" height="30" rx="7" fill="{cloth}"/><rect x="94" y="46" width="18" height="30" rx="7" fill="{cloth}"/>'
            + f'<rect x="26" y="22" width="76" height="71" rx="20" fill="{steel}"/><path d="M30 74V76Q32 89 46 89H82Q96 89 98 76V74Q94 84 82 84H46Q34 84 30 74Z" fill="#94A9C9" {SOLID}/>'
            + shine('M35 40Q36 30 46 29', .9) + f'<circle cx="88" cy="31" r="3" fill="#8297BA" {SOLID}/><circle cx="80" cy="31" r="3" fill="#8297BA" {SOLID}/>'
            + '<rect x="35" y="40" width="58" height="45" rx="14" fill="#2A3A6E" stroke-width="5"/>' + eyes
            + f'<path d="{mouth}" fill="{light if mood == "laugh" else "none"}" stroke="{light}" stroke-width="4"/>'
            + ''.join(f'<ellipse cx="{x}" cy="70" rx="4" ry="2.800" fill="#FF7FA5" {SOLID}/>' for x in (42, 86)))


def dinosaur(cloth, mood, lashes):
    skin, green, pale = LOOKS['Female2_Paint'].skin, '#62C94B', '#8FE070'
    return (shirt(cloth, WHITE)
            + ''.join(f'<path d="M{64 + s * 38} {y - 13}Q{64 + s * 52} {y - 13} {64 + s * 61} {y}Q{64 + s * 52} {y + 13} {64 + s * 38} {y + 13}Z" fill="{cloth}" stroke-width="5"/>' for s in (-1, 1) for y in (47, 72))
            + f'<path d="M48 22Q50 8 64 3 78 8 80 22Z" fill="{cloth}" stroke-width="5"/>'
            + f'<path d="M20 66Q18 14 64 14T108 66Q110 94 92 104 64 114 36 104 18 94 20 66Z" fill="{green}"/>'
            + f'<path d="M35 62Q35 40 64 40T93 62Q94 93 64 93T35 62Z" fill="{skin}"/>' + face(skin, mood, 'up', lashes)
            + ''.join(f'<path d="M{x - 6} {y}h12l-6 12Z" fill="#fff" stroke-width="3"/>' for x, y in ((34, 46), (49, 43), (64, 41), (79, 43), (94, 46)))
            + f'<path d="M25 42Q24 20 64 20T103 42Q104 51 94 48 64 37 34 48 24 51 25 42Z" fill="{pale}"/>'
            + f'<ellipse cx="56" cy="33" rx="2.500" ry="3.500" fill="{NAVY}" {SOLID}/><ellipse cx="72" cy="33" rx="2.500" ry="3.500" fill="{NAVY}" {SOLID}/>'
            + ''.join(f'<circle cx="{x}" cy="20" r="12" fill="{green}"/><circle cx="{x}" cy="20" r="7.500" fill="#fff" {SOLID}/><circle cx="{x + t}" cy="21" r="4.500" fill="{NAVY}" {SOLID}/><circle cx="{x + t + 1.5}" cy="19" r="1.500" fill="#fff" {SOLID}/>'
                      for x, t in ((36, 1), (92, -1))))


def astronaut(cloth, mood, lashes):
    skin, hair = LOOKS['Male1_Beard'].skin, LOOKS['Male1_Beard'].hair
    return (shirt(cloth, WHITE) + '<path d="M32 100Q64 122 96 100V92H32Z" fill="#C7D3E6"/>'
            + '<path d="M102 22 112 6" stroke-width="6"/>' + f'<circle cx="113" cy="6" r="5" fill="{cloth}" stroke-width="5"/>'
            + '<rect x="10" y="10" width="108" height="94" rx="47" fill="#F6F9FF"/><path d="M16 72Q24 99 57 99H71Q104 99 112 72 116 102 71 102H57Q12 102 16 72Z" fill="#C9D5EA" stroke="none"/>'
            + f'<path d="M53 10H75V30H53Z" fill="{cloth}" stroke-width="5"/>'
            + f'<rect x="24" y="27" width="80" height="68" rx="32" fill="#8ED8F8"/>'
            + f'<path d="M36 58Q36 32 64 32T92 58V66Q92 92 64 92T36 66Z" fill="{skin}" stroke-width="5"/>' + face(skin, mood, 'up', lashes)
            + f'<path d="M36 54Q37 31 64 31T92 54Q86 44 76 41 64 46 52 41 42 44 36 54Z" fill="{hair}" stroke-width="5"/>'
            + '<rect x="24" y="27" width="80" height="68" rx="32" fill="none" stroke-width="11"/><rect x="24" y="27" width="80" height="68" rx="32" fill="none" stroke="#AEBFDA" stroke-width="3.500"/>'
            + shine('M88 37Q98 44 98 56', .85, 6) + shine('M97 66v1', .85, 6)
            + f'<rect x="4" y="46" width="14" height="28" rx="6" fill="{cloth}"/><rect x="110" y="46" width="14" height="28" rx="6" fill="{cloth}"/>')


def knight(cloth, mood, lashes):
    skin = LOOKS['Male2_Paint'].skin
    return (shirt(cloth, GOLD)
            + f'<path d="M62 16Q60-2 82 0 114 0 120 32 124 54 112 68 112 46 98 34 84 20 66 22Z" fill="{cloth}"/>' + shine('M76 8Q100 10 108 32', .45)
            + head(skin) + face(skin, mood, 'bold', lashes)
            + ''.join(f'<path d="M{64 + s * 56} 134Q{64 + s * 58} 102 {64 + s * 36} 99 {64 + s * 22} 102 {64 + s * 24} 114 {64 + s * 38} 114 {64 + s * 40} 134Z" fill="{GOLD}"/>' for s in (-1, 1)) + shine('M15 116Q17 107 26 105', .8, 4)
            + f'<path d="M24 88Q16 10 64 10T104 88Q100 99 88 94 82 90 88 76 92 60 88 46H40Q36 60 40 76 46 90 40 94 28 99 24 88Z" fill="{GOLD}"/>'
            + f'<path d="M28 80Q24 64 28 50 32 66 34 88 30 90 28 80ZM100 80Q104 64 100 50 96 66 94 88 98 90 100 80Z" fill="{GOLD_DARK}" {SOLID}/>'
            + f'<path d="M20 48Q26 24 64 22T108 48Q108 58 98 55L64 46 30 55Q20 58 20 48Z" fill="{GOLD_LIGHT}"/>'
            + '<path d="M34 43 50 37M94 43 78 37" stroke-width="5.500"/><path d="M64 10V22" stroke-width="5"/>' + shine('M36 30Q42 20 54 17', .8) + jewel(64, 35, 9)
            + ''.join(f'<circle cx="{x}" cy="{y}" r="2.500" fill="{NAVY}" {SOLID}/>' for x in (32, 96) for y in (68, 82)) + sparkle(16, 30, 10) + sparkle(28, 12, 6))


def queen(cloth, mood, lashes):
    skin, hair = LOOKS['Male2_Beard'].skin, LOOKS['Male2_Beard'].hair
    return (hair_behind('curls', hair) + shirt(cloth, GOLD) + head(skin) + face(skin, mood, 'up', lashes) + collar(cloth)
            + hair_front('curls', hair)
            + ''.join(f'<circle cx="{x}" cy="76" r="5" fill="{GOLD}" stroke-width="4"/>' for x in (31, 97))
            + f'<path d="M36 36Q34 14 64 14T92 36Z" fill="{cloth}"/>'
            + f'<path d="M34 44 25 14 45 27 64 7 83 27 103 14 94 44Q64 34 34 44Z" fill="{GOLD}"/><path d="M38 33 33 20 44 29ZM56 26 63 16 65 25Z" fill="{GOLD_LIGHT}" {SOLID}/>'
            + f'<path d="M33 46Q64 34 95 46V36Q64 25 33 36Z" fill="{GOLD_LIGHT}" stroke-width="5"/>'
            + jewel(64, 34, 8) + ''.join(f'<circle cx="{x}" cy="37" r="3.500" fill="#28C3C9" {SOLID}/>' for x in (45, 83))
            + ''.join(f'<circle cx="{x}" cy="{y}" r="5" fill="{colour}" stroke-width="4.500"/>' for x, y, colour in ((25, 13, '#fff'), (64, 7, RUBY), (103, 13, '#fff'))) + sparkle(114, 34, 8) + sparkle(12, 28, 10))


def unicorn(cloth, mood, lashes):
    skin = LOOKS['Male1'].skin
    mane = (YELLOW, '#4FD6C0', '#9B7BF2')
    locks = ''.join(f'<path d="{path}" fill="{colour}" stroke-width="5"/>' for path, colour in (
        ('M92 62Q120 66 116 92 112 112 94 110 102 96 92 82Z', mane[2]), ('M94 42Q124 46 119 74 114 88 98 84 102 68 90 56Z', mane[1]),
        ('M84 22Q118 22 116 52 112 64 98 60 98 44 82 36Z', mane[0])))
    return (shirt(cloth, GOLD) + f'<path d="M28 34Q16 20 22 4 38 8 46 22Z" fill="#fff"/><path d="M30 26Q24 18 26 10 34 14 38 22Z" fill="#FFB3D2" {SOLID}/>'
            + f'<path d="M100 34Q112 20 106 4 90 8 82 22Z" fill="#fff"/><path d="M98 26Q104 18 102 10 94 14 90 22Z" fill="#FFB3D2" {SOLID}/>'
            + '<path d="M20 68Q18 18 64 18T108 68Q110 96 92 104 64 114 36 104 18 96 20 68Z" fill="#fff"/><path d="M24 78Q26 96 40 101 64 110 88 101 64 104 44 94 30 88 24 78Z" fill="#DCD3FA" stroke="none"/>' + locks
            + f'<path d="M35 62Q35 38 64 38T93 62Q94 93 64 93T35 62Z" fill="{skin}"/>' + face(skin, mood, 'up', lashes)
            + f'<path d="M66 26Q98 24 96 56 82 54 70 42Z" fill="{cloth}" stroke-width="5"/><path d="M62 26Q30 24 31 58 48 56 62 40Z" fill="{cloth}" stroke-width="5"/>' + shine('M40 42Q44 34 52 33', .6, 4)
            + f'<path d="M49 38 61 4Q64 0 67 4L79 38Q64 46 49 38Z" fill="{GOLD}" stroke-width="5"/><path d="M56 33 73 26M59 22 70 17" stroke="{GOLD_DARK}" stroke-width="4"/><path d="M63 12 64 9" stroke="{GOLD_LIGHT}" stroke-width="3.500"/>'
            + f'<circle cx="64" cy="110" r="11" fill="{GOLD}" stroke-width="5"/>' + jewel(64, 110, 6) + sparkle(12, 50, 9) + sparkle(120, 22, 6))


def pharaoh(cloth, mood, lashes):
    skin = LOOKS['Female3_Hair'].skin
    cloth_path = 'M30 36Q40 12 64 12T98 36Q114 66 120 102 104 112 93 104V50H35V104Q24 112 8 102 16 66 30 36Z'
    bands = ''.join(f'<path d="M{64 + s * 26} {y}L{64 + s * 60} {y + 10}" stroke="{cloth}" stroke-width="7" stroke-linecap="butt"/>' for s in (-1, 1) for y in (54, 70, 86))
    return (shirt(cloth, GOLD) + head(skin) + face(skin, mood, 'bold', False) + '<path d="M44 63 37 66M84 63 91 66" stroke-width="4"/>' + collar(cloth)
            + f'<defs><clipPath id="scarf"><path d="{cloth_path}"/></clipPath></defs><path d="{cloth_path}" fill="{GOLD}" {SOLID}/><g clip-path="url(#scarf)">{bands}'
            + ''.join(f'<path d="M{64 + k * 13} 44 {64 + k * 7} 8" stroke="{cloth}" stroke-width="6"/>' for k in (-2, -1, 1, 2)) + f'</g><path d="{cloth_path}" fill="none"/>'
            + f'<path d="M32 50Q64 36 96 50V41Q64 26 32 41Z" fill="{GOLD_LIGHT}" stroke-width="5"/>'
            + f'<path d="M58 40Q50 24 56 12 64 4 72 12 78 24 70 40 64 44 58 40Z" fill="{GOLD}" stroke-width="5"/>' + jewel(64, 27, 6) + f'<circle cx="60.500" cy="14" r="1.800" fill="{NAVY}" {SOLID}/><circle cx="67.500" cy="14" r="1.800" fill="{NAVY}" {SOLID}/>'
            + f'<path d="M58 89H70L68 108Q64 112 60 108Z" fill="{GOLD}" stroke-width="4.500"/><path d="M60 96h8M61 102h6" stroke="{NAVY}" stroke-width="3"/>' + sparkle(14, 30, 10) + sparkle(112, 18, 7))


# The costumes of the event cards, each of which has only one owner.
EVENT_COSTUMES = {
    'Santa': lambda cloth=RED, *_: (shirt(cloth, WHITE) + head(SKINS[1]) + face(SKINS[1], 'smile', 'up', False) + beard('#FFFFFF', 'full')
                                + f'<path d="M32 46Q36 8 76 8 108 10 112 50 96 36 88 34Z" fill="{RED}"/><circle cx="112" cy="54" r="10" fill="#fff"/>'
                                + '<rect x="26" y="38" width="76" height="16" rx="8" fill="#fff"/>'),
    'Cupid': lambda cloth=PINK, *_: (''.join(f'<path d="M{64 + s * 30} 100q{s * 6}-34 {s * 32}-30 0 10-{"" if s > 0 else "-"}8 14 {s * 8} 2 {s * 4} 12-{"" if s > 0 else "-"}6 4 0 8 0 8-{"" if s > 0 else "-"}20 10Z" fill="#fff"/>' for s in (-1, 1))
                                 + shirt(cloth, WHITE) + hair_behind('curls', '#F2BE5C') + head(SKINS[1]) + face(SKINS[1], 'laugh', 'up', True) + hair_front('curls', '#F2BE5C')
                                 + ''.join(f'<path d="M{x} 71q-13-8-11-15 5-7 11-1 6-6 11 1 2 7-11 15Z" fill="{RED}" stroke-width="4"/>' for x in (50, 78))
                                 + '<path d="M61 60h6" stroke-width="5"/><ellipse cx="64" cy="10" rx="22" ry="6" fill="none" stroke="#22375C" stroke-width="10"/><ellipse cx="64" cy="10" rx="22" ry="6" fill="none" stroke="#FFC531" stroke-width="5"/>'),
    'Hotdog': lambda cloth=YELLOW, *_: (shirt(cloth, RED) + head(SKINS[2]) + face(SKINS[2], 'laugh', 'up', False)
                                    + '<path d="M24 44Q20 20 40 18H88Q108 20 104 44 96 54 64 52T24 44Z" fill="#F0B968"/>'
                                    + '<path d="M18 26Q16 10 32 10H96Q112 10 110 26 108 36 96 36H32Q20 36 18 26Z" fill="#D9512F"/>'
                                    + '<path d="M30 22q6-8 12 0t12 0 12 0 12 0 12 0 8-2" fill="none" stroke="#FFC531" stroke-width="6"/>'),
    'Reaper': lambda cloth='#5B6092', *_: ('<path d="M18 128Q10 8 64 6T110 128Z" fill="#4A4E78"/><path d="M32 96Q22 24 64 22T96 96Q64 116 32 96Z" fill="#2B3054"/>'
                                       + '<path d="M37 58Q38 34 64 34T91 58Q91 74 80 78V88Q64 96 48 88V78Q37 74 37 58Z" fill="#FFFDF6"/>'
                                       + f'<ellipse cx="52" cy="60" rx="8" ry="9" fill="{NAVY}" {SOLID}/><ellipse cx="76" cy="60" rx="8" ry="9" fill="{NAVY}" {SOLID}/>'
                                       + f'<circle cx="54" cy="58" r="2.500" fill="#37C7F5" {SOLID}/><circle cx="78" cy="58" r="2.500" fill="#37C7F5" {SOLID}/>'
                                       + '<path d="M61 73l3-4 3 4ZM56 80v9M64 81v10M72 80v9" stroke-width="3.500"/>'
                                       + f'<path d="M18 128Q22 104 44 100L64 112 84 100Q106 104 110 128Z" fill="{cloth}"/>'),
}
COSTUMES = EVENT_COSTUMES | {'Pirate': pirate, 'Robot': robot, 'Dinosaur': dinosaur, 'Astronaut': astronaut,
                             'Knight': knight, 'Queen': queen, 'Unicorn': unicorn, 'Pharaoh': pharaoh}
