"""Code that all drawings use: the palette, and functions that turn shapes into an SVG file."""

import pathlib
import sys

sys.path.append(str(pathlib.Path(__file__).resolve().parents[2] / 'tools'))
from world.colours import (  # noqa: E402
    BLUE, CREAM, GREEN, GREY, NAVY, ORANGE, PINK, PURPLE, RED, TEAL, WHITE, YELLOW)

SOLID = 'stroke="none"'


def mix(colour, other, part):
    """Blends two colours. The part is the share of the other colour, from 0 to 1."""
    ours, theirs = ([int(c[k:k + 2], 16) for k in (1, 3, 5)] for c in (colour, other))
    return '#' + ''.join(f'{round(a + (b - a) * part):02X}' for a, b in zip(ours, theirs))


def darker(colour, part=.2):
    return mix(mix(colour, '#000000', part), '#1B2A55', part / 3)


def lighter(colour, part=.35):
    return mix(colour, WHITE, part)


def svg(width, height, body, scale=1):
    return (f'<svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink" '
            f'width="{width * scale:g}" height="{height * scale:g}" viewBox="0 0 {width} {height}">{body}</svg>')


def icon(body, outline=7, size=256):
    """Returns an SVG file for a drawing of 128 x 128 units. Shapes without an outline of their own get a navy one."""
    return svg(128, 128, f'<g stroke="{NAVY}" stroke-width="{outline}" stroke-linejoin="round" '
               f'stroke-linecap="round">{body}</g>', size / 128)


def put(shape, x, y, size, turn=0, outline=6, mirror=False):
    """Places a shape of 128 x 128 units in another drawing. (x, y) is its centre, and the outline is not scaled."""
    scale = size / 128
    return (f'<g transform="translate({x} {y}) rotate({turn}) scale({-scale if mirror else scale:.3f} {scale:.3f}) translate(-64 -64)" '
            f'stroke-width="{outline / scale:.2f}">{shape}</g>')
