"""The goods that vendors sell, as shapes of 128 x 128 units. Their 3D models in tools/world/stadium/vendor_goods.py have
the same names.
"""
import math

from pieces import *

WHEAT, CRUST, CARAMEL = '#F0B968', '#D98E3F', '#B5651D'


def thick(path, width, colour, line=6):
    """A thick coloured line with an outline."""
    return f'<path d="{path}" fill="none" stroke-width="{width + 2 * line}"/><path d="{path}" fill="none" stroke="{colour}" stroke-width="{width}"/>'


def dots(places, radius, colour):
    return ''.join(f'<circle cx="{x}" cy="{y}" r="{radius}" fill="{colour}" {SOLID}/>' for x, y in places)


def gleam(path, colour=WHITE, width=6):
    return f'<path d="{path}" fill="none" stroke="{colour}" stroke-width="{width}" stroke-opacity=".7"/>'


def scoops(places, radius):
    return ''.join(f'<circle cx="{x}" cy="{y}" r="{radius}" fill="{colour}"/>' for x, y, colour in places)


CHERRY = f'<circle cx="64" cy="{{}}" r="9" fill="{RED}" stroke-width="5"/>'
SPRINKLES = ''.join(f'<path d="M{64 + 36 * math.cos(k * 2.4):.0f} {64 + 36 * math.sin(k * 2.4):.0f}l{7 * math.cos(k):.0f} {7 * math.sin(k):.0f}" stroke="{(WHITE, YELLOW, BLUE)[k % 3]}" stroke-width="6"/>'
                    for k in range(12))
GOODS = {
    'peanut': f'<g transform="rotate(32 64 64)"><path d="M64 6Q94 8 92 38 86 58 94 74 104 120 64 122T34 74Q42 58 36 38 34 8 64 6Z" fill="{WHEAT}"/>'
              + dots(((54, 28), (74, 34), (60, 46), (52, 82), (74, 78), (64, 98), (82, 98), (48, 102)), 4, CRUST) + gleam('M46 40Q44 20 58 16') + '</g>',
    'lemonade': thick('M70 40 62 8', 5, RED) + f'<path d="M26 38H102L92 120H36Z" fill="#fff"/><path d="M30 56H98L91 116H37Z" fill="#FFE14A" {SOLID}/><path d="M26 38H102L92 120H36Z" fill="none"/>'
                '<circle cx="96" cy="40" r="24" fill="#F2C21D"/><circle cx="96" cy="40" r="16" fill="#FFF6B0" stroke="none"/><path d="M96 26V54M84 33 108 47M84 47 108 33" stroke="#F2C21D" stroke-width="4"/>' + gleam('M44 66 48 104'),
    'pretzel': '<g transform="translate(14 8) scale(.78)">' + thick('M92 104 70 74 46 46Q34 14 16 32T22 84Q64 128 106 84T112 32Q94 14 82 46L58 74 36 104', 16, '#CE7A2C', 7)
               + gleam('M17 50Q16 36 24 32', '#F0B968', 5) + dots(((16, 62), (34, 92), (64, 103), (94, 92), (112, 62), (104, 34), (64, 66)), 5, WHITE) + '</g>',
    'ice': f'<path d="M36 62H92L64 124Z" fill="{WHEAT}"/><path d="M48 70 72 102M80 70 56 102" stroke="{CRUST}" stroke-width="4"/>' + scoops(((42, 50, PINK), (86, 50, CREAM), (64, 30, '#8FE0CF')), 23) + CHERRY.format(9) + gleam('M52 28Q54 18 62 17'),
    'floss': thick('M64 82V120', 4, WHITE, 5) + '<path d="M64 6Q88 6 90 26 116 28 114 54 112 78 88 78 78 94 64 92 50 94 40 78 16 78 14 54 12 28 38 26 40 6 64 6Z" fill="#FFB3D2"/>'
             + gleam('M30 52Q30 40 42 40M56 24Q58 18 66 18') + '<path d="M58 60Q70 48 84 58M44 66Q50 58 58 60" fill="none" stroke="#FF86B8" stroke-width="5"/>',
    'balloon': '<path d="M34 66 64 122M94 66 64 122M64 60V122" fill="none" stroke-width="4"/>' + ''.join(
        f'<ellipse cx="{x}" cy="{y}" rx="25" ry="29" fill="{colour}"/>' + gleam(f'M{x - 13} {y - 4}Q{x - 12} {y - 16} {x - 3} {y - 18}') for x, y, colour in ((32, 46, RED), (96, 46, BLUE), (64, 34, YELLOW))),
    'nachos': ''.join(f'<path d="M{x} {y}l{22 + t} 44h-{44}Z" fill="{YELLOW}"/>' for x, y, t in ((34, 28, 0), (94, 26, 0), (64, 8, 0), (48, 36, 0), (80, 36, 0)))
              + '<path d="M26 66Q44 50 64 58T104 64L96 82 84 74 74 90 60 76 46 86 38 76Z" fill="#FF9A2E" stroke-width="5"/>' + f'<path d="M14 74H114L100 120H28Z" fill="{RED}"/><path d="M40 96H88" stroke="#fff" stroke-width="8"/>',
    'waffle': f'<g transform="rotate(-8 64 68)"><rect x="14" y="20" width="100" height="96" rx="16" fill="{WHEAT}"/>' + ''.join(f'<rect x="{x}" y="{y}" width="21" height="20" rx="4" fill="{CRUST}" {SOLID}/>' for x in (25, 54, 82) for y in (30, 58, 86))
              + '</g><path d="M34 52Q32 30 56 30 66 12 80 28 100 32 94 52 88 66 64 64T34 52Z" fill="#fff" stroke-width="5"/>' + CHERRY.format(24),
    'apple': f'<path d="M64 36Q84 20 104 36 122 58 106 92 92 124 64 114 36 124 22 92 6 58 24 36 44 20 64 36Z" fill="{RED}"/>' + thick('M64 38Q62 22 70 12', 4, '#9A6440', 4) + f'<path d="M72 22Q88 4 108 12 98 32 72 22Z" fill="#86D363" stroke-width="5"/>' + gleam('M26 68Q24 48 38 42'),
    'doughnut': f'<circle cx="64" cy="66" r="55" fill="{WHEAT}"/><path d="M64 14Q112 16 114 62 112 76 104 80 104 96 90 98 82 112 66 108 50 116 40 102 22 102 22 84 12 76 14 60 18 16 64 14Z" fill="#FF8FB8" {SOLID}/>{SPRINKLES}<circle cx="64" cy="66" r="18" fill="#fff"/><circle cx="64" cy="66" r="55" fill="none"/>',
    'shake': thick('M76 40 92 8', 5, TEAL) + '<path d="M34 52H94L84 120H44Z" fill="#FFB0CB"/><path d="M24 52Q22 34 42 34 46 16 64 18T86 34Q106 34 104 52 84 62 64 56T24 52Z" fill="#fff"/>' + CHERRY.format(16) + gleam('M50 68 54 104'),
    'pizza': '<path d="M12 28Q64-4 116 28L66 122Q62 126 58 120Z" fill="#FFD257"/><path d="M10 30Q6 14 22 12 64-6 106 12 122 14 118 30 112 40 98 32 64 16 30 32 16 40 10 30Z" fill="#D98E3F"/>'
             + dots(((46, 48), (82, 50), (64, 82)), 11, '#D8402E') + dots(((64, 56), (56, 100)), 4, '#3DBE5B') + gleam('M26 18Q44 8 60 8', '#F0B968', 5),
    'pancakes': '<ellipse cx="64" cy="106" rx="60" ry="15" fill="#fff"/>' + ''.join(f'<rect x="{16 + k % 2 * 4}" y="{84 - k * 18}" width="92" height="22" rx="11" fill="{(WHEAT, "#E3A04C")[k % 2]}"/>' for k in range(3))
                + f'<path d="M18 44Q18 26 64 26T110 44Q108 54 98 54V76Q92 84 86 76V58H50V70Q44 78 38 70V58Q18 56 18 44Z" fill="{CARAMEL}"/><path d="M46 30 64 22 84 30V40L66 48 46 40Z" fill="#FFE26A" stroke-width="5"/>',
}
