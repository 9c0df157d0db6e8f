"""Trees, bushes and flowers."""
import math

from world.colours import LEAF, LEAF_DARK, LEAF_TOP, PINK, SUN, TRUNK, WHITE
from world.model import Model

# The balls of leaves of each tree, with their centres and radii.
TREE_SHAPES = [[((0, 1.9, 0), 1.05), ((.55, 1.55, .25), .7), ((-.5, 1.6, -.2), .75), ((.1, 2.6, .05), .68)],
               [((0, 1.75, 0), 1), ((.05, 2.45, 0), .78)]]


def make_tree(shape, colour=LEAF_TOP, foot=LEAF_DARK):
    m = Model().rod((0, 0, 0), .2, 1.3, TRUNK, 7)
    for at, radius in TREE_SHAPES[shape]:
        m.ball(at, radius, colour, sides=12, footColour=foot)
    return m


def make_pine():
    pine = Model().rod((0, 0, 0), .2, .8, TRUNK, 7)
    for y, radius, height in ((.6, 1.15, 1.35), (1.35, .92, 1.25), (2.05, .66, 1.3)):
        pine.standing("Cylinder", (0, y, 0), (radius * 2, height, radius * 2), "#79CF70", sides=12, top=0.1,
                      rounding=.12, footColour=LEAF_DARK)
    return pine


def make_flowers():
    flowers = Model().ball((0, .05, 0), .2, LEAF, (1.4, .6, 1.4), sides=6)
    for j in range(6):
        a = math.radians(j * 60)
        flowers.ball((.22 * math.cos(a), .1, .22 * math.sin(a)), .1, (WHITE, SUN, PINK)[j % 3], sides=6)
    return flowers


def make_plants():
    for number, kind in enumerate([make_tree(0), make_tree(1), make_pine()], 1):
        kind.save(f"scenery/tree{number}")
        kind.save(f"scenery/wood{number}")
    Model().ball((0, 0, 0), .55, LEAF_TOP, (1, .9, 1), cut=.42, footColour=LEAF_DARK).save("scenery/bush")
    make_flowers().save("scenery/flowers")
