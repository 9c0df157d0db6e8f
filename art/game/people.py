"""The parts that portraits of team members are made of: heads, faces, hair, shirts, and things in their hands."""
from pieces import *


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


def short_bat():
    """A bat that is held low, so that it doesn't hide a costume."""
    return ('<path d="M92 118 102 74Q105 58 116 60 127 63 124 78L101 121Q91 128 92 118Z" fill="#E8B06A"/>'
            '<path d="M111 70 104 98" stroke="#FFDDA6" stroke-width="4.500" fill="none"/><circle cx="96" cy="122" r="7" fill="#C98845"/>')


def glove(ball):
    held = '<circle cx="104" cy="98" r="11" fill="#fff" stroke-width="5"/><path d="M99 90q5 8 0 16M109 90q-5 8 0 16" fill="none" stroke="#F0503C" stroke-width="2.500"/>' if ball else ''
    return (f'<path d="M84 112q-8-12 2-17 0-11 8-11 4-6 10-2 7-4 11 3 9 2 8 12 4 20-6 27-20 8-33-12Z" fill="#B8703A"/>'
            f'<path d="M95 86v9M104 84v9M114 87v8M90 112q12 8 26 0" fill="none" stroke-width="4"/><path d="M87 101q6 5 5 11" fill="none" stroke="#E0A05E" stroke-width="4"/>' + held)
