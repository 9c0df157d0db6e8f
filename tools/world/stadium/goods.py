"""The goods that are sold in the stadium. Each function adds one of them to a model, at the given height."""
import math

from world.colours import AWAY, CREAM, HOME, SUN, TEAL, WHITE
from world.model import Model


def hotdog(m, y):
    m.ball((0, y + .5, 0), .55, "#E8A155", (2.5, .8, 1.15), sides=14)
    m.ball((0, y + .78, 0), .36, "#D8492E", (4.1, 1, 1), sides=12)
    for k in range(9):
        m.ball((-1.1 + k * .275, y + 1.12, .13 * (-1) ** k), .12, SUN, (1.5, .7, 1.2), sides=6)


def cup(m, y):
    m.standing("Cylinder", (0, y, 0), (1.05, 1.35, 1.05), WHITE, sides=14, top=1.4, rounding=.05)
    m.standing("Cylinder", (0, y + .35, 0), (1.22, .5, 1.22), HOME, sides=14, top=1.12)
    m.rod((0, y + 1.32, 0), .8, .2, WHITE, 14).rod((.15, y + 1.4, 0), .09, 1.0, HOME, 8, (0, 0, -16))


def popcorn(m, y):
    for k in range(8):
        a = k * math.pi / 4
        m.box((.5 * math.cos(a), y, .5 * math.sin(a)), (.44, 1.3, .16), HOME if k % 2 else WHITE, .03,
              (12, 90 - math.degrees(a) + 180, 0))
    for x, h, z in ((0, 1.6, 0), (.4, 1.4, .2), (-.4, 1.45, -.1), (.1, 1.45, -.45), (-.15, 1.4, .42), (.5, 1.35, -.3),
                    (-.5, 1.3, .3)):
        m.ball((x, y + h, z), .34, "#FFF0B8", sides=7)


def cap(m, y):
    m.ball((0, y + .1, .2), 1.0, AWAY, sides=16, cut=.5).ball((0, y + .22, -.8), .85, SUN, (1, .14, .95), sides=14)
    m.ball((0, y + 1.12, .2), .13, SUN, sides=8)


def shirt(m, y):
    t = Model().box((0, 0, 0), (1.3, 1.4, .3), HOME, .12)
    for side in (-1, 1):
        t.box((side * .8, .85, 0), (.55, .5, .28), HOME, .1, (0, 0, side * 30))
    t.box((0, .35, -.14), (.16, .75, .08), WHITE, .02).box((-.14, .95, -.14), (.2, .15, .08), WHITE, .02)
    m.add(t, (0, y + .1, .3), (24, 0, 0))


def foam_finger(m, y):
    t = Model().box((0, 0, 0), (1.0, .95, .4), TEAL, .16).box((-.22, .8, 0), (.36, 1.0, .36), TEAL, .15)
    t.box((.6, .25, 0), (.5, .32, .34), TEAL, .13, (0, 0, 25)).box((0, .3, -.2), (.5, .4, .05), WHITE, .02)
    m.add(t, (0, y + .1, .2), (18, 0, 0))


def ticket(m, y):
    for angle, colour, z in ((-10, SUN, .12), (9, CREAM, -.12)):
        t = Model().box((0, 0, 0), (2.3, 1.15, .16), colour, .06).box((.55, .1, -.1), (.1, .95, .05), HOME, .01)
        t.ball((-.3, .58, -.1), .32, HOME, (1, 1, .25))
        m.add(t, (0, y + .12, z), (38, 0, angle))
