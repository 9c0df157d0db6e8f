"""The coach who guides the player, and the illustrations of popups."""
from emblems import BURST, DRINK, HOTDOG
from icons import shapes
from pieces import *
from players import SKINS

pictures = {}

SKIN = SKINS[2]
HAIR = '#DCE0EA'


def coach(eyes, mouth, brows='M45 50q6-4 11-1M72 49q5-3 11 1', arm='', board=True):
    """Friendly and grey, with a cap, round glasses and a whistle."""
    dark = darker(SKIN, .4)
    sight = {
        'open': ''.join(f'<ellipse cx="{x}" cy="62" rx="4.800" ry="6" fill="{NAVY}" {SOLID}/><circle cx="{x + 1.7}" cy="59.500" r="1.800" fill="#fff" {SOLID}/>' for x in (51, 77)),
        'happy': '<path d="M45 63q6-8 12 0M71 63q6-8 12 0" fill="none" stroke-width="4.500"/>',
        'wink': f'<ellipse cx="51" cy="62" rx="4.800" ry="6" fill="{NAVY}" {SOLID}/><circle cx="52.700" cy="59.500" r="1.800" fill="#fff" {SOLID}/><path d="M71 63q6-6 12 0" fill="none" stroke-width="4.500"/>',
        'up': ''.join(f'<circle cx="{x}" cy="61" r="7" fill="#fff" stroke-width="3"/><circle cx="{x + 2}" cy="58.500" r="3.800" fill="{NAVY}" {SOLID}/>' for x in (51, 77)),
    }[eyes]
    lips = {
        'smile': '<path d="M54 82q10 9 20 0" fill="none" stroke-width="4"/>',
        'talk': '<path d="M54 82h20q-1 12-10 12t-10-12Z" fill="#A8323E" stroke-width="4"/><path d="M58 90q6-5 12 0-6 5-12 0Z" fill="#FF8570" stroke="none"/>',
        'laugh': '<path d="M50 81h28q-1 16-14 16T50 81Z" fill="#A8323E" stroke-width="4"/><path d="M53 83h22v4H53Z" fill="#fff" stroke="none"/>',
        'oh': '<ellipse cx="64" cy="88" rx="6" ry="7" fill="#A8323E" stroke-width="4"/>',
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


FINGERS = ('M-7 2-11-13', 'M-2.500 0-4-18', 'M2.500 0 4-18', 'M7 2 11-13', 'M8 8 17 1', 'M-6 10H6')


def hand(x, y, turn):
    return (f'<g transform="translate({x} {y}) rotate({turn})"><path d="M-9 14V44H9V14Z" fill="{TEAL}"/><path d="M-11 14H11V22H-11Z" fill="#fff" stroke-width="5"/>'
            + ''.join(f'<path d="{finger}" fill="none" stroke-width="{width}" stroke="{colour}"/>' for width, colour in ((17, NAVY), (7.5, SKIN)) for finger in FINGERS)
            + f'<path d="M-8 10V-2H8V10Z" fill="{SKIN}" stroke="{SKIN}" stroke-width="7"/></g>')


POINT = (f'<g transform="translate(112 84) rotate(-12)"><path d="M-10 16V44H10V16Z" fill="{TEAL}"/><path d="M-12 14H12V22H-12Z" fill="#fff" stroke-width="5"/>'
         f'<path d="M-11 12V-2Q-10-8-4-8V-24Q-3-30 2-30T7-24V-6Q12-4 12 2V12Z" fill="{SKIN}"/></g>')


def person(name, body):
    pictures['coach/' + name] = svg(160, 144, f'<g transform="translate(16 12)" stroke="{NAVY}" stroke-width="6" stroke-linejoin="round" stroke-linecap="round">{body}</g>', 4)


person('Smiling', coach('open', 'smile'))
person('Talking', coach('open', 'talk'))
person('Cheering', coach('happy', 'laugh', 'M44 46q7-6 12-2M72 44q5-4 12 2', hand(14, 66, -14) + hand(118, 66, 14)))
person('Pointing', coach('wink', 'smile', arm=POINT))
person('Surprised', coach('up', 'oh', 'M44 44q7-6 12-2M72 42q5-4 12 2'))
person('Waving', coach('happy', 'talk', arm=hand(118, 70, 18)))


def scene(name, body):
    """A round view with things that stand out of it: 360 x 240."""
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
scene('WelcomeBack', view('#9BE0FF', '#8ED95F', DAY) + put(shapes['build'], 84, 140, 84) + put(HOTDOG, 274, 164, 76)
      + f'<g transform="translate(104 60) scale(1.220)" stroke-width="5"><defs><clipPath id="w"><path d="M-20-60H150V128H-20Z"/></clipPath></defs><g clip-path="url(#w)">{coach("happy", "talk", arm=hand(118, 70, 18))}</g></g>')
scene('OfflineEarnings', view('#2B3F8C', '#4C9A5C', NIGHT) + put(shapes['coins'], 102, 156, 112) + put(shapes['money_bag'], 186, 124, 160) + put(shapes['clock'], 274, 158, 84))
scene('Review', view('#FFE0B5', '#FFC531', '') + ''.join(put(shapes['star'], 68 + k * 56, y, size) for k, (y, size) in enumerate(((122, 60), (102, 70), (92, 84), (102, 70), (122, 60))))
      + put(shapes['heart'], 180, 176, 62))
scene('Video', view('#D6C6FF', '#A987F2', '') + put(shapes['film'], 180, 116, 176) + put(shapes['coin'], 80, 166, 72) + put(shapes['coin'], 282, 166, 72))
scene('CloudSave', view('#9BE0FF', '#8ED95F', DAY) + put(shapes['cloud'], 180, 112, 190))
scene('Friends', view('#C9BDFF', '#8ED95F', '') + put(shapes['fan'], 104, 134, 112) + put(shapes['fan'].replace(RED, TEAL).replace(BLUE, YELLOW), 256, 134, 112) + put(shapes['chat'], 180, 92, 104))
scene('Win', view('#FFE7A6', '#8ED95F', '') + put(BURST, 180, 112, 210) + put(shapes['trophy'], 180, 112, 150))
scene('Lose', view('#C3CCDD', '#9FC78E', cloud(110, 90, 26) + cloud(264, 76, 22)) + put(shapes['ball'], 232, 160, 74) + put(shapes['cap'], 150, 128, 136, -8))
scene('Reminder', view('#9BE0FF', '#8ED95F', DAY) + put('<path d="M18 94Q32 84 32 58 32 24 64 22T96 58Q96 84 110 94Z" fill="#FFC531"/><path d="M64 8V22M50 100Q64 118 78 100" fill="none" stroke-width="9"/><path d="M44 60Q44 38 58 34" fill="none" stroke="#FFF0B8" stroke-width="7"/>', 180, 116, 170, -10) + put(DRINK, 92, 154, 72))
