"""Buttons, cards and bars. The game stretches their middle and keeps their borders.

Most are rendered at twice their size, so that they stay sharp.
"""
from pieces import *

# For each name: the drawing, its borders in pixels (left, bottom, right, top), and the sprite's pixelsPerUnit.
surfaces = {}


def add(name, width, height, body, border, scale=2):
    surfaces[name] = (svg(width, height, body, scale), [edge * scale for edge in border], 100 * scale)


def box(x, y, width, height, radius, fill, more=''):
    return f'<rect x="{x}" y="{y}" width="{width}" height="{height}" rx="{radius}" fill="{fill}" {more}/>'


# Between their borders, buttons are only 4 units high. A higher middle would be squeezed in low buttons, and blurred.
BUTTON_HEIGHT = 100


def button(colour, lip, top):
    """From back to front: the rim, the darker lip at the bottom, the light upper edge, and the face."""
    rim = mix(NAVY, colour, .12)
    face = BUTTON_HEIGHT - top - 10 - lip
    return (box(2, top, 108, BUTTON_HEIGHT - 2 - top, 32, rim)
            + box(8, top + 6, 96, BUTTON_HEIGHT - 14 - top, 26, darker(colour, .26))
            + box(8, top + 6, 96, face - 2, 26, lighter(colour, .42))
            + f'<path d="M8 {top + 37}a26 26 0 0 1 26-26h44a26 26 0 0 1 26 26v{face - 59}a26 26 0 0 1-26 26h-44a26 26 0 0 1-26-26Z" '
              f'fill="{colour}"/>')


for name, colour in dict(green=GREEN, blue=BLUE, red=RED, purple=PURPLE, orange=ORANGE, teal=TEAL, pink=PINK,
                         grey=GREY).items():
    add('button_' + name, 112, BUTTON_HEIGHT, button(colour, 12, 2), [40, 52, 40, 44])
    if name != 'grey':  # The colour of disabled buttons
        add('button_' + name + '_pressed', 112, BUTTON_HEIGHT, button(darker(colour, .08), 5, 9), [40, 45, 40, 51])

# These are white, so that the game can tint them. Their darker parts stay darker than the tint.
add('card', 112, 120, box(2, 9, 108, 109, 34, NAVY, 'fill-opacity=".28"') + box(2, 2, 108, 108, 34, '#fff'), [38, 46, 38, 38])
add('tile', 96, 96, box(1, 1, 94, 94, 26, '#fff'), [30, 30, 30, 30])
# The corners around a rounded rectangle. They cover the corners of a square picture, so that it looks rounded.
add('hole', 96, 96, '<path d="M0 0H96V96H0ZM30 0A30 30 0 0 0 0 30V66A30 30 0 0 0 30 96H66A30 30 0 0 0 96 66V30A30 30 0 0 0 66 0Z" fill="#fff" fill-rule="evenodd"/>', [34, 34, 34, 34])
add('ring', 96, 96, box(4, 4, 88, 88, 26, 'none', 'stroke="#fff" stroke-width="7"'), [34, 34, 34, 34])
add('header', 112, 112, f'<path d="M2 36a34 34 0 0 1 34-34h40a34 34 0 0 1 34 34v40a34 34 0 0 1-34 34h-40a34 34 0 0 1-34-34Z" fill="{NAVY}" fill-opacity=".22"/>'
    '<path d="M2 36a34 34 0 0 1 34-34h40a34 34 0 0 1 34 34v32a34 34 0 0 1-34 34h-40a34 34 0 0 1-34-34Z" fill="#fff"/>', [38, 46, 38, 38])
add('bubble', 112, 112, box(5, 5, 102, 102, 38, '#fff', f'stroke="{NAVY}" stroke-width="7"'), [46, 46, 46, 46])
# The ends of these stay round at every height, because `autoPixelsPerUnit` scales the borders to the element.
add('pill', 192, 192, box(1, 1, 190, 190, 95, '#fff'), [95, 95, 95, 95], 1)
add('fill', 192, 192, box(1, 1, 190, 190, 95, '#E6DCD8') + '<path d="M1 96a95 95 0 0 1 190 0c0 34-18 48-46 48H47C19 144 1 130 1 96Z" fill="#fff"/>', [95, 95, 95, 95], 1)


pictures = {
    # Fade out at both ends, so that they don't reach beyond the round corners of the surface below.
    'shapes/stripes': svg(1024, 256, '<defs><linearGradient id="a"><stop offset=".005" stop-color="#fff" stop-opacity="0"/>'
                          '<stop offset=".06" stop-color="#fff" stop-opacity=".09"/><stop offset=".94" stop-color="#fff" stop-opacity=".09"/>'
                          '<stop offset=".995" stop-color="#fff" stop-opacity="0"/></linearGradient><clipPath id="b">' + ''.join(
        f'<path d="M{k} 256 {k + 256} 0H{k + 310}L{k + 54} 256Z"/>' for k in range(-300, 1024, 110)) + '</clipPath></defs><rect width="1024" height="256" fill="url(#a)" clip-path="url(#b)"/>'),
    'shapes/fade': svg(8, 256, '<defs><linearGradient id="a" x2="0" y2="1"><stop stop-color="#fff" stop-opacity="0"/><stop offset="1" stop-color="#fff"/>'
                       '</linearGradient></defs><rect width="8" height="256" fill="url(#a)"/>'),
    'shapes/tail': svg(64, 64, f'<path d="M12-8 8 52 56-8" fill="#fff" stroke="{NAVY}" stroke-width="7" stroke-linejoin="round"/>', 2),
    'shapes/knob': svg(96, 96, f'<circle cx="48" cy="48" r="45" fill="{NAVY}"/><circle cx="48" cy="48" r="38" fill="#CBD5E6"/>'
                       '<circle cx="48" cy="45" r="35" fill="#fff"/>', 2),
    'shapes/checked': svg(84, 84, box(1, 1, 82, 82, 23, GREEN) + f'<path d="M22 43 37 58 63 28" fill="none" stroke="{NAVY}" stroke-width="19" '
                          'stroke-linejoin="round" stroke-linecap="round"/><path d="M22 43 37 58 63 28" fill="none" stroke="#fff" stroke-width="10" '
                          'stroke-linejoin="round" stroke-linecap="round"/>', 2),
    'shapes/badge': svg(64, 64, f'<circle cx="32" cy="34" r="29" fill="{NAVY}" fill-opacity=".25"/><circle cx="32" cy="32" r="30" fill="#fff"/>'
                        f'<circle cx="32" cy="32" r="25" fill="{RED}"/>', 3),
    # The parts of the prize wheel that cover its slices.
    'wheel/rim': svg(640, 640, f'<circle cx="320" cy="320" r="284" fill="none" stroke="{NAVY}" stroke-width="60"/><circle cx="320" cy="320" r="284" fill="none" stroke="{RED}" stroke-width="44"/>'
                     f'<circle cx="320" cy="320" r="298" fill="none" stroke="{lighter(RED)}" stroke-width="6"/>' + ''.join(
                         f'<circle cx="320" cy="36" r="12" fill="{YELLOW if k % 2 else WHITE}" stroke="{NAVY}" stroke-width="6" transform="rotate({k * 22.5} 320 320)"/>' for k in range(16)), 1.5),
    'wheel/hub': svg(160, 160, f'<circle cx="80" cy="80" r="72" fill="{YELLOW}" stroke="{NAVY}" stroke-width="9"/><path d="M16 88a64 64 0 0 0 128 0 66 58 0 0 1-128 0Z" fill="#E8960C"/>'
                     f'<path d="M80 36 93 63 123 67 101 88 107 118 80 104 53 118 59 88 37 67 67 63Z" fill="#fff" stroke="{NAVY}" stroke-width="7" stroke-linejoin="round"/>', 1.5),
    'wheel/pointer': svg(120, 140, f'<path d="M60 132 14 62Q4 10 60 8T106 62Z" fill="#fff" stroke="{NAVY}" stroke-width="9" stroke-linejoin="round"/><circle cx="60" cy="48" r="18" fill="{RED}" stroke="{NAVY}" stroke-width="7"/>', 1.5),
    'shapes/rays': svg(512, 512, '<defs><radialGradient id="a"><stop offset=".1" stop-color="#fff"/><stop offset="1" stop-color="#fff" stop-opacity="0"/>'
                       '</radialGradient></defs><g fill="url(#a)">' + ''.join(
                           f'<path d="M256 256 216 0H296Z" transform="rotate({k * 30} 256 256)"/>' for k in range(12)) + '</g>'),
    'shapes/glow': svg(256, 256, '<defs><radialGradient id="a"><stop stop-color="#fff"/><stop offset="1" stop-color="#fff" stop-opacity="0"/>'
                       '</radialGradient></defs><circle cx="128" cy="128" r="128" fill="url(#a)"/>'),
}
