"""The coach who explains the game, the illustrations of popups, and the towns."""
from emblems import DRINK, stand
from icons import shapes
from pieces import *
from players import SKINS

pictures = {}

SKIN = SKINS[2]
HAIR = '#DCE0EA'


def coach(eyes, mouth, arm):
    """The friendly coach, with grey hair, a cap, round glasses and a whistle."""
    brows = 'M45 50q6-4 11-1M72 49q5-3 11 1'
    dark = darker(SKIN, .4)
    sight = {
        'open': ''.join(f'<ellipse cx="{x}" cy="62" rx="4.800" ry="6" fill="{NAVY}" {SOLID}/><circle cx="{x + 1.7}" cy="59.500" r="1.800" fill="#fff" {SOLID}/>' for x in (51, 77)),
        'wink': f'<ellipse cx="51" cy="62" rx="4.800" ry="6" fill="{NAVY}" {SOLID}/><circle cx="52.700" cy="59.500" r="1.800" fill="#fff" {SOLID}/><path d="M71 63q6-6 12 0" fill="none" stroke-width="4.500"/>',
    }[eyes]
    lips = {
        'smile': '<path d="M54 82q10 9 20 0" fill="none" stroke-width="4"/>',
        'talk': '<path d="M54 82h20q-1 12-10 12t-10-12Z" fill="#A8323E" stroke-width="4"/><path d="M58 90q6-5 12 0-6 5-12 0Z" fill="#FF8570" stroke="none"/>',
    }[mouth]
    return (f'<path d="M8 134Q10 100 46 94L64 106 82 94Q118 100 120 134Z" fill="{TEAL}"/><path d="M46 94 64 108 82 94 76 88H52Z" fill="#fff"/>'
            f'<path d="M50 100Q52 120 64 122T78 100" fill="none" stroke="{RED}" stroke-width="4"/>' + put('<path d="M20 46H70L118 38V62L92 70Q92 112 56 114 20 110 20 74Z" fill="#FFC531"/>', 66, 121, 20, outline=4)
            + f'<path d="M52 76h24v18q-12 10-24 0Z" fill="{darker(SKIN, .12)}"/>'
            f'<circle cx="32" cy="64" r="8" fill="{SKIN}"/><circle cx="96" cy="64" r="8" fill="{SKIN}"/>'
            f'<path d="M32 54Q32 26 64 26T96 54V66Q96 100 64 100T32 66Z" fill="{SKIN}"/>'
            f'<path d="M30 62Q28 48 34 42L42 42Q42 52 37 60ZM98 62Q100 48 94 42L86 42Q86 52 91 60Z" fill="{HAIR}" stroke-width="5"/>'
            + ''.join(f'<ellipse cx="{x}" cy="73" rx="6" ry="4" fill="#F0503C" fill-opacity=".3" {SOLID}/>' for x in (42, 86))
            + sight + f'<path d="{brows}" fill="none" stroke="{HAIR}" stroke-width="9"/><path d="{brows}" fill="none" stroke="#fff" stroke-width="4"/>' + lips
            + f'<path d="M62 71q2 2 4 0" fill="none" stroke="{dark}" stroke-width="4"/>'
            + '<circle cx="50" cy="62" r="13" fill="none" stroke-width="4"/><circle cx="78" cy="62" r="13" fill="none" stroke-width="4"/><path d="M62 60q2-2 4 0M37 60l-6-2M91 60l6-2" fill="none" stroke-width="4"/>'
            + f'<g transform="translate(0 -4)"><path d="M30 48Q28 10 64 10T98 48Q64 32 30 48Z" fill="{TEAL}"/><path d="M37 39Q40 19 56 16 48 25 47 37Z" fill="#8FE3D8" {SOLID}/>'
            f'<path d="M28 48Q64 28 100 48 110 60 94 58 64 44 34 58 18 60 28 48Z" fill="{YELLOW}"/>{put(shapes["ball"], 64, 26, 20, outline=4)}</g>' + arm)


def arm(shoulder, wrist):
    """A sleeve with its cuff, from the shoulder to the wrist."""
    (x, y), (x2, y2) = shoulder, wrist
    cuff = f'M{x2 + (x - x2) * .16:g} {y2 + (y - y2) * .16:g}L{x2 + (x - x2) * .3:g} {y2 + (y - y2) * .3:g}'
    return (''.join(f'<path d="M{x} {y}L{x2} {y2}" stroke-width="{width}" stroke="{colour}"/>' for width, colour in ((27, NAVY), (16, TEAL)))
            + f'<path d="{cuff}" stroke-width="16" stroke="#fff" stroke-linecap="butt"/>')


# For each finger: its start, its end and its width. Positions are relative to the centre of the palm.
OPEN_HAND = (((-7, -3), (-16, -22), 9), ((-3, -6), (-5.500, -29), 9), ((3, -6), (6, -28), 9), ((7, -2), (17, -19), 9), ((-7, 6), (-23, -3), 10))


def open_hand(x, y, turn):
    """A waving hand with spread fingers."""
    fingers = ''.join(f'<path d="M{a} {b}L{c} {d}" stroke-width="{width + more}" stroke="{colour}"/>'
                      for more, colour in ((10, NAVY), (0, SKIN)) for (a, b), (c, d), width in OPEN_HAND)
    palm = f'<circle r="13" fill="{SKIN}" stroke-width="10"/>'
    return (f'<g transform="translate({x} {y}) rotate({turn}) scale(.88)">{palm}{fingers}<circle r="12.500" fill="{SKIN}" {SOLID}/>'
            f'<path d="M-5 5Q1 9 7 3" fill="none" stroke="{darker(SKIN, .25)}" stroke-width="3"/></g>')


def point_aside(x, y):
    """A hand whose forefinger points to the right, at the thing that the coach talks about."""
    return (f'<g transform="translate({x} {y}) rotate(-16)"><path d="M-15-9Q-8-13 4-12H28Q35-12 35-6.500T28-1H14Q18 3 14 7 15 12 10 14 9 19 3 19H-15Z" fill="{SKIN}"/>'
            f'<path d="M3 6H14M2 13H10M-6-3Q4-6 8-1" fill="none" stroke-width="3.500"/></g>')


def person(name, body):
    pictures['coach/' + name] = svg(160, 144, f'<g transform="translate(19 19) scale(.93)" stroke="{NAVY}" stroke-width="6" stroke-linejoin="round" stroke-linecap="round">{body}</g>', 4)


person('Talking', coach('open', 'talk', arm=arm((108, 126), (115, 108)) + open_hand(119, 92, 16)))
person('Pointing', coach('wink', 'smile', arm=arm((80, 128), (96, 112)) + point_aside(104, 104)))


def scene(name, body):
    """An illustration of 360 x 240 units: a rounded landscape, with objects in front that reach beyond its edge."""
    pictures['illustrations/' + name] = svg(360, 240, f'<g stroke="{NAVY}" stroke-width="6" stroke-linejoin="round" stroke-linecap="round">{body}</g>', 2)


def view(sky, ground, more=''):
    outline = 'M36 120Q36 24 130 24H230Q324 24 324 120T230 216H130Q36 216 36 120Z'
    return (f'<defs><clipPath id="v"><path d="{outline}"/></clipPath></defs><g clip-path="url(#v)" {SOLID}><rect width="360" height="240" fill="{sky}"/>{more}'
            f'<path d="M0 176Q180 130 360 176V240H0Z" fill="{ground}"/></g><path d="{outline}" fill="none" stroke="#fff" stroke-width="12"/><path d="{outline}" fill="none" stroke-width="5" transform="translate(-9.500 -6.500) scale(1.053)"/>')


def cloud(x, y, size):
    return f'<path d="M{x} {y}q-{size}-2-{size}-{size * .6:g} 2-{size * .6:g} {size * .8:g}-{size * .6:g} {size * .3:g}-{size * .8:g} {size}-{size * .7:g} {size * .8:g} 2 {size * .9:g} {size * .8:g} {size * .8:g} 0 {size * .8:g} {size * .6:g} 0 {size * .5:g}-{size * .8:g} {size * .5:g}Z" fill="#fff" fill-opacity=".8"/>'


def stars(positions):
    return ''.join(f'<circle cx="{x}" cy="{y}" r="{r}" fill="#fff"/>' for x, y, r in positions)


DAY = cloud(110, 90, 26) + cloud(264, 76, 22)
NIGHT = '<circle cx="262" cy="72" r="26" fill="#FFF0B8"/><circle cx="274" cy="64" r="22" fill="#2B3F8C"/>' + stars(((90, 70, 3), (130, 52, 2.5), (180, 66, 3), (214, 48, 2), (70, 110, 2.5)))
scene('OfflineEarnings', view('#2B3F8C', '#4C9A5C', NIGHT) + put(shapes['coins'], 102, 156, 112) + put(shapes['money_bag'], 186, 124, 160) + put(shapes['clock'], 274, 158, 84))
scene('Review', view('#FFE0B5', '#FFC531', '') + ''.join(put(shapes['star'], 68 + k * 56, y, size) for k, (y, size) in enumerate(((122, 60), (102, 70), (92, 84), (102, 70), (122, 60))))
      + put(shapes['heart'], 180, 176, 62))
scene('Video', view('#D6C6FF', '#A987F2', '') + put(shapes['film'], 180, 116, 176) + put(shapes['coin'], 80, 166, 72) + put(shapes['coin'], 282, 166, 72))
scene('CloudSave', view('#9BE0FF', '#8ED95F', DAY) + put(stand(RED, 3, roof=True), 170, 116, 180) + put(shapes['clock'], 266, 160, 90))
scene('Friends', view('#C9BDFF', '#8ED95F', '') + put(shapes['fan'], 104, 134, 112) + put(shapes['fan'].replace(RED, TEAL).replace(BLUE, YELLOW), 256, 134, 112) + put(shapes['chat'], 180, 92, 104))
scene('Reminder', view('#9BE0FF', '#8ED95F', DAY) + put('<path d="M18 94Q32 84 32 58 32 24 64 22T96 58Q96 84 110 94Z" fill="#FFC531"/><path d="M64 8V22M50 100Q64 118 78 100" fill="none" stroke-width="9"/><path d="M44 60Q44 38 58 34" fill="none" stroke="#FFF0B8" stroke-width="7"/>', 180, 116, 170, -10) + put(DRINK, 92, 154, 72))


def opening():
    """The splash screen: an empty field in front of a full stand. On some screens, its edges are cut off."""
    def tree(x, y, size):
        return (f'<path d="M{x - 5} {y}h10v{size * .5:g}h-10Z" fill="#9A6440"/><circle cx="{x}" cy="{y - size * .3:g}" r="{size * .6:g}" fill="url(#tree)"/>'
                f'<circle cx="{x - size * .16:g}" cy="{y - size * .5:g}" r="{size * .26:g}" fill="#A6E382" fill-opacity=".5"/>')

    heads = ''
    for row in range(5):
        y = 646 + row * 27
        heads += f'<rect x="150" y="{y + 8}" width="600" height="19" fill="{darker(CREAM, .05 + row * .01)}"/>'
        for seat in range(22):
            mixed = row * 7 + seat * 5 + seat * seat % 11
            x = 168 + seat * 26.8 + (row % 2) * 4
            shirt, skin = (RED, BLUE, TEAL, YELLOW, PURPLE, RED, PINK)[mixed % 7], SKINS[1 + mixed % len(SKINS)]
            heads += (f'<rect x="{x - 10:g}" y="{y + 6}" width="20" height="18" rx="7" fill="{shirt}"/><circle cx="{x:g}" cy="{y}" r="11.500" fill="{skin}"/>'
                      f'<path d="M{x - 12:g} {y - 1}a12 12 0 0 1 24 0Z" fill="{(WHITE, RED, NAVY, shirt)[mixed % 4]}"/>'
                      f'<circle cx="{x - 4:g}" cy="{y + 3}" r="1.500" fill="{NAVY}"/><circle cx="{x + 4:g}" cy="{y + 3}" r="1.500" fill="{NAVY}"/>')
    roof = ''.join(f'<path d="M{170 + k * 56} 560h56L{150 + (k + 1) * 60} 612v8a30 18 0 0 1-60 0v-8Z" fill="{(RED, CREAM)[k % 2]}"/>' for k in range(10))
    flags = ''.join(f'<path d="M{x} 560V496" stroke="{CREAM}" stroke-width="6"/><path d="M{x + 3} 498q18-8 34 0t20 2v26q-8 4-22-2t-32 0Z" fill="{colour}"/>'
                    for x, colour in ((196, YELLOW), (356, BLUE), (516, BLUE), (676, YELLOW)))
    lights = ''.join(f'<path d="M{x} 470V790" stroke="#C9D0DE" stroke-width="10"/><rect x="{x - 52}" y="420" width="104" height="56" rx="9" fill="{NAVY}"/>'
                     + ''.join(f'<circle cx="{x - 34 + k % 4 * 23}" cy="{437 + k // 4 * 22}" r="8" fill="#FFF0B8"/>' for k in range(8)) for x in (92, 808))
    fence = ''.join(f'<path d="M{k * 75} {824 - 26 * (1 - ((k - 6) / 6) ** 2):g}L{(k + 1) * 75} {824 - 26 * (1 - ((k - 5) / 6) ** 2):g}V868H{k * 75}Z" fill="{("#2C8C57", RED, "#2C8C57", CREAM, BLUE, CREAM)[k % 6]}"/>' for k in range(12))
    rail = '<path d="M0 824Q450 772 900 824" fill="none" stroke="#FFC531" stroke-width="9"/>'
    stripes = ''.join(f'<path d="M{450 + (k - 8) * 68} 800h68L{450 + (k - 7) * 170} 1200h-170Z" fill="{("#8ED95F", "#7CCB50")[k % 2]}"/>' for k in range(16))
    rays = ''.join(f'<path d="M450 300L{450 + x} {300 + y}L{450 + x2} {300 + y2}Z"/>' for x, y, x2, y2 in (
        (-700, -420, -420, -600), (-160, -700, 160, -700), (420, -600, 700, -420), (800, -120, 800, 130), (-800, -120, -800, 130), (-760, 380, -520, 560), (760, 380, 520, 560)))
    dirt = '<path d="M450 872L930 1060Q930 1240 450 1240T-30 1060Z" fill="#EBB47F"/><path d="M450 925L730 1060 450 1210 170 1060Z" fill="#8ED95F"/><ellipse cx="450" cy="1060" rx="74" ry="30" fill="#EBB47F"/><path d="M424 1056h52v9h-52Z" fill="#fff"/><path d="M450 903L482 917 450 931 418 917Z" fill="#fff"/>'
    return (f'<defs><linearGradient id="sky" x2="0" y2="1"><stop stop-color="#4FB4F7"/><stop offset="1" stop-color="#D3F3EE"/></linearGradient>'
            f'<linearGradient id="tree" x2="0" y2="1"><stop stop-color="#86D363"/><stop offset="1" stop-color="#37924A"/></linearGradient></defs>'
            f'<rect width="900" height="820" fill="url(#sky)"/><g fill="#fff" fill-opacity=".13">{rays}</g>'
            + cloud(190, 180, 60) + cloud(760, 130, 50) + cloud(860, 400, 44) + cloud(90, 410, 40)
            + '<path d="M0 700Q180 600 420 660T900 620V840H0Z" fill="#A9E0A0"/>' + ''.join(tree(x, y, size) for x, y, size in (
                (24, 700, 78), (140, 690, 60), (770, 690, 62), (880, 700, 84), (60, 770, 70), (846, 768, 72)))
            + lights + f'<path d="M150 600H750V800H150Z" fill="#C8553F"/>{heads}<rect x="138" y="776" width="624" height="44" rx="10" fill="{CREAM}"/>{flags}{roof}'
            + f'<rect y="810" width="900" height="390" fill="#7CCB50"/>{stripes}{fence}{rail}{dirt}')


pictures['illustrations/Opening'] = svg(900, 1200, f'<g {SOLID} stroke-linejoin="round" stroke-linecap="round">{opening()}</g>', 1.6)
pictures['illustrations/Emblem'] = svg(360, 300, f'<g stroke="{NAVY}" stroke-linejoin="round" stroke-linecap="round">'
                                       + put(shapes['bat'], 180, 150, 290, 0, outline=9) + put(shapes['bat'], 180, 150, 290, 0, outline=9, mirror=True)
                                       + put(shapes['ball'], 180, 150, 200, outline=9) + '</g>', 2)


# ---- The towns around the three stadiums.

PALM = (f'<path d="M60 128Q52 84 70 44" fill="none" stroke-width="20"/><path d="M60 128Q52 84 70 44" fill="none" stroke="#B98450" stroke-width="9"/>'
        + ''.join(f'<path d="M70 44Q{x} {y} {x2} {y2} {x3} {y3} 70 44Z" fill="#79CF70" stroke-width="5"/>' for x, y, x2, y2, x3, y3 in (
            (40, 16, 10, 44, 44, 40), (52, 0, 26, 10, 56, 24), (92, 0, 116, 14, 84, 26), (104, 20, 128, 52, 94, 42), (60, 60, 34, 78, 52, 50))))
BOAT = ('<path d="M62 14V92" stroke-width="8"/><path d="M68 18Q110 52 110 84H68Z" fill="#F0503C"/><path d="M56 32Q30 56 24 84H56Z" fill="#fff"/>'
        '<path d="M12 92H116Q108 118 88 118H38Q18 118 12 92Z" fill="#fff"/><path d="M16 98H112" stroke="#D9985A" stroke-width="6"/>')
CAPITOL = ('<path d="M64 6V24" stroke-width="7"/><path d="M36 58Q36 24 64 24T92 58Z" fill="#FFC531"/><rect x="16" y="56" width="96" height="14" rx="4" fill="#fff"/>'
           '<path d="M22 70H106V100H22Z" fill="#BFD0E8"/>' + ''.join(f'<path d="M{x} 70h12v28h-12Z" fill="#fff" stroke-width="4"/>' for x in (24, 47, 70, 92)) + '<path d="M10 118V98H118V118Z" fill="#DCE6F5"/>')


def round_tree(top):
    return f'<path d="M56 70H72V122H56Z" fill="#9A6440"/><circle cx="64" cy="50" r="40" fill="{top}"/><circle cx="50" cy="36" r="11" fill="#fff" fill-opacity=".4" {SOLID}/>'


def town(name, sky, ground, more, body):
    pictures['worlds/' + name] = svg(300, 300, f'<defs><clipPath id="v"><rect x="12" y="12" width="276" height="276" rx="48"/></clipPath></defs><g stroke="{NAVY}" stroke-width="6" stroke-linejoin="round" stroke-linecap="round">'
                                     f'<g clip-path="url(#v)"><g {SOLID}><rect width="300" height="300" fill="{sky}"/>{cloud(110, 78, 26)}{cloud(240, 60, 20)}<path d="M0 190Q150 140 300 190V300H0Z" fill="{ground}"/>{more}</g>{body}</g>'
                                     '<rect x="12" y="12" width="276" height="276" rx="48" fill="none" stroke-width="9"/></g>', 2)


town('world_hometown', '#9BE0FF', '#8ED95F', '', put(round_tree('#5DBB5C'), 62, 158, 120) + put(round_tree('#79CF70'), 244, 164, 104) + put(shapes['build'], 156, 186, 170))
town('world_harbour', '#9BE0FF', '#F7E3B5', '<path d="M0 206Q80 194 150 206T300 206V300H0Z" fill="#4FBBE8"/><path d="M30 246h44M200 268h52M96 276h30" stroke="#fff" stroke-width="7"/>',
     f'<ellipse cx="62" cy="232" rx="58" ry="17" fill="#F7E3B5" {SOLID}/>' + put(PALM, 62, 156, 150) + put(BOAT, 184, 176, 164))
town('world_capital', '#FFD9E6', '#8ED95F', '', put(round_tree('#FFB3CC'), 46, 186, 110) + put(round_tree('#FF9DBD'), 256, 188, 104) + put(CAPITOL, 150, 164, 200))
