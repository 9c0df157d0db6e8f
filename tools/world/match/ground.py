"""The grass with its lines and bases, and the fence."""
import math

from world.colours import BLUE, CREAM, LEAF_DARK, RED, SUN, WHITE
from world.match.layout import BASE, FENCE, HOME, arc, fence_panels, ground, span
from world.model import Model


def stripe(left, right, radius):
    """The outline of a stripe of grass from left to right, within the fence and the foul lines."""
    steps = 6
    points = []
    for step in range(steps + 1):
        x = left + (right - left) * step / steps
        points.append((x, HOME[1] + math.sqrt(max(radius ** 2 - x ** 2, 0))))
    return points + [(right, HOME[1] + abs(right)), (left, HOME[1] + abs(left))]


def make_ground():
    grass, light, dirt, edge = "#7CCB50", "#8ED95F", "#EBB47F", "#D79D68"
    field = Model().flat([(-8.4, -10.4), (-8.4, 3), (8.4, 3), (8.4, -10.4)], grass, 0.005)
    field.flat([HOME] + arc(FENCE, -47, 47), dirt, 0.01)
    width = 1.45
    count = 16
    for index in range(count):
        left = (index - count / 2) * width
        field.flat(stripe(left, left + width, FENCE - 0.9), light if index % 2 else grass, 0.015)
    field.flat([HOME] + arc(1.5 * BASE * math.sqrt(2) + 2, -45, 45), dirt, 0.02)
    field.flat([(0, -3.1), (-3.1, 0), (0, 3.1), (3.1, 0)], light, 0.025)
    for centre, radius, colour, height in ((HOME, 2.3, edge, 0.024), (HOME, 2.2, dirt, 0.026),
                                           ((0, 0), 1.15, edge, 0.03), ((0, 0), 1.05, dirt, 0.034)):
        field.flat(arc(radius, 0, 360, 32, centre)[:-1], colour, height)
    for side in (-1, 1):
        end = FENCE / math.sqrt(2)
        thick = 0.06
        field.flat([(0, HOME[1] - thick), (0, HOME[1] + thick), (side * end, HOME[1] + end + thick),
                    (side * end, HOME[1] + end - thick)], WHITE, 0.04)
    field.save("match/ground")


def make_base():
    Model().block((0, 0.05, 0), (0.62, 0.1, 0.62), WHITE, 0.04, (0, 45, 0)).save("match/base")


def make_fence():
    fence = Model()
    colours = [CREAM, BLUE, CREAM, LEAF_DARK, RED, LEAF_DARK]
    for index, (start, end) in enumerate(fence_panels()):
        middle, length, angle = span(start, end)
        fence.part("Cube", ground(middle, 0.45), (length, 0.9, 0.2), colours[index % len(colours)], (0, angle, 0))
        fence.block(ground(middle, 0.95), (length + 0.05, 0.12, 0.3), SUN, 0.04, (0, angle, 0))
    return fence
