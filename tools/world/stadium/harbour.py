"""The second town, by the sea: what it has in place of the first one's trees and ground."""
import math

from world.colours import CREAM, HOME, SUN, TRUNK, WHITE
from world.model import Model
from world.stadium.ground import make_ground


def make_palms():
    palms = []
    for lean, height in ((.16, 3.1), (-.1, 2.6), (.05, 3.6)):
        m = Model()
        for k in range(5):
            m.rod((lean * k * k * .4, k * height / 5, 0), .19 - k * .015, height / 5 + .08, "#B98450", 7)
        top = (lean * 10, height, 0)
        for k in range(7):
            a = 2 * math.pi * k / 7
            m.ball((top[0] + .72 * math.cos(a), top[1] - .05, .72 * math.sin(a)), .8, "#8EDB62", (1, .16, .36),
                   (0, -math.degrees(a), -22), 8, footColour="#2F9A55")
        m.ball(top, .3, "#8EDB62", sides=8).ball((top[0] + .2, top[1] - .25, -.18), .17, "#8A5A33", sides=8)
        palms.append(m)
    return palms


def make_boat():
    boat = Model().box((0, -.2, 0), (2.8, .95, 1.15), WHITE, .4).box((0, .68, 0), (2.1, .12, .75), "#D9985A", .05)
    boat.rod((0, .7, 0), .06, 3, TRUNK, 6)
    boat.part("Cylinder", (.6, 2.25, 0), (1.3, 2.5, .12), HOME, top=0, sides=12)
    boat.part("Cylinder", (-.5, 2, 0), (.9, 1.9, .12), CREAM, top=0, sides=12)
    return boat


def make_rock():
    rock = Model()
    for x, z, size in ((0, 0, .6), (.65, .3, .35), (-.5, .4, .3)):
        rock.ball((x, 0, z), size, "#B9B3C9", (1, .8, 1), sides=7)
        rock.ball((x, .02, z), size * 1.35, WHITE, (1, .05, 1), sides=10)
    return rock


def make_buoy():
    buoy = Model().ball((0, .05, 0), .42, HOME, sides=10).rod((0, .3, 0), .1, .6, WHITE)
    return buoy.ball((0, 1, 0), .14, SUN, sides=8)


def make_harbour():
    """The meshes, in the order of the first town's."""
    make_ground("ground_harbour", sea=True)
    kinds = [*make_palms(), make_boat(), make_rock(), make_buoy()]
    return [kind.save(f"scenery/harbour{number}") for number, kind in enumerate(kinds, 1)] + ["world/ground_harbour"]
