"""The positions of everything on the field, as x and z. The pitcher is at the origin."""
import math

# The diamond, and the positions of the fielders.
BASE = 4.75
FENCE = 16.6
HOME = (0, -BASE)
# Beside the plate, so that pitches don't hit the batter.
BATTER = (-0.95, -BASE)
POSITIONS = dict(Pitcher=(0, 0), Catcher=(0, -6.75), FirstBase=(5.45, 0.7), SecondBase=(2.3, 4.9),
                 ThirdBase=(-5.45, 0.7), ShortStop=(-2.3, 4.9), LeftField=(-5.9, 8.0),
                 CentreField=(0, 10.0), RightField=(5.9, 8.0))
# The middle of the away team's dugout, and the place where its next batter waits. Those of the home team are mirrored.
DUGOUT, DECK = (5.78, -5.45), (3.2, -7.95)
# The distance between neighbours on the benches, and the seats of the batters after the next one: four in front, one at
# the end, and three behind. They are far enough apart that no head hides a face.
SEAT = 1.08
SEATS = [(3.9, -6.5), (4.98, -6.5), (6.06, -6.5), (7.14, -6.5), (7.66, -5.55), (7.14, -4.6), (6.06, -4.6), (4.98, -4.6)]
# The zones of the fielders, as rectangles (x1, z1, x2, z2). Together, they cover the ground inside the fence. They don't
# overlap, because two fielders would run to the same ball.
RIGHT_FIELD = [(3, 6.6, 5.5, 11.2), (5.5, 6.6, 8, 10.3), (8, 6.6, 10, 9.1), (10, 6.6, 11.5, 7.8)]
FIRST_BASE = [(1.8, -2.6, 8.6, 3.2), (3.2, -10.6, 8.6, -2.6)]
# At hits to this side, the second baseman runs to the gap between first base and right field anyway.
SECOND_BASE = [(0, 2.4, 1.8, 3.2), (0, 3.2, 9, 5), (0, 5, 10.6, 6.6)]


def mirrored(zones):
    return [(-x2, z1, -x1, z2) for x1, z1, x2, z2 in zones]


ZONES = dict(
    Pitcher=[(-1.8, -2.6, 1.8, 2.4)], Catcher=[(-3.2, -10.6, 3.2, -2.6)], FirstBase=FIRST_BASE, SecondBase=SECOND_BASE,
    ThirdBase=mirrored(FIRST_BASE), ShortStop=mirrored(SECOND_BASE), LeftField=mirrored(RIGHT_FIELD),
    CentreField=[(-3, 6.6, 3, 12)], RightField=RIGHT_FIELD)
ZONE_HEIGHT = 12


def arc(radius, start, end, steps=24, centre=HOME):
    """Returns points on a circle. Angles are in degrees, clockwise from +z."""
    angles = [math.radians(start + (end - start) * step / steps) for step in range(steps + 1)]
    return [(centre[0] + radius * math.sin(a), centre[1] + radius * math.cos(a)) for a in angles]


def ground(place, height=0):
    return (place[0], height, place[1])


def fence_panels():
    points = arc(FENCE, -45, 45, 18)
    return list(zip(points, points[1:]))


def span(start, end):
    across, along = end[0] - start[0], end[1] - start[1]
    return (((start[0] + end[0]) / 2, (start[1] + end[1]) / 2), math.hypot(across, along),
            -math.degrees(math.atan2(along, across)))
