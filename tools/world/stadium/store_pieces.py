"""Objects that appear in front of a store as its upgrades rise. Put them in front of the awning, which would hide them."""
import math
from dataclasses import dataclass

from world.colours import CREAM, HOME, LEAF_DARK, LEAF_TOP, PINK, SUN, TEAL, WHITE, WOOD
from world.model import Model
from world.stadium.crowd import SKINS, make_head
from world.stadium.ornaments import flag
from world.stadium.stand_pieces import BULB, add_bulbs

FRONT = -2.62


@dataclass
class Piece:
    level: int
    name: str
    at: tuple = (0, 0, 0)
    turn: float = 0
    scale: float = 1


# The objects for each upgrade. If possible, the first one stands where visitors in front of the store don't hide it, so that
# the player sees at once what they have bought. An upgrade without an entry changes only the store's earnings.
PIECES = {
    "store_counter": [Piece(1, "flags"), Piece(4, "menu", (-1.75, 0, FRONT)), Piece(8, "bulbs")],
    "store_shelves": [Piece(1, "parasol", (2.5, 0, -1.6)), Piece(2, "plant", (-.85, 0, FRONT), 0, .95),
                      Piece(4, "crates", (1.15, 0, FRONT + .05), 0, .9)],
    "store_staff": [Piece(1, "seller", (.45, 0, FRONT), 180, .92), Piece(3, "cook", (-.2, 0, FRONT), 172, .92)]}


def make_menu():
    board = Model().box((0, 0, 0), (.74, 1.0, .1), WOOD, .04, (14, 0, 0))
    board.box((0, .1, -.05), (.6, .78, .08), "#2B3F66", .02, (14, 0, 0))
    for k, colour in enumerate((WHITE, SUN, PINK)):
        board.box((0, .3 + k * .2, -.04 + k * .05), (.4 - k * .06, .07, .06), colour, .01, (14, 0, 0))
    return board


def make_flags():
    pole = Model()
    flag(pole, (0, 0, 0), SUN, 1.7)
    return Model().add(pole, (-2.05, 2.4, 1.3), scale=.72).add(pole, (2.05, 2.4, 1.3), scale=.72)


def make_bulbs():
    """Creates a string of bulbs around the roof."""
    bulbs = add_bulbs(Model(), 9, .52, 2.5, -1.56, .13)
    for k in range(1, 6):
        for x in (-2.2, 2.2):
            bulbs.ball((x, 2.5, -1.56 + k * .52), .13, sides=7, **BULB)
    return bulbs


def make_crates():
    crates = Model()
    for (x, y, z), colour in (((0, 0, 0), HOME), ((.62, 0, .1), SUN), ((.3, .42, .05), TEAL)):
        crates.box((x, y, z), (.56, .4, .46), WOOD, .04)
        for k in range(3):
            crates.ball((x - .16 + k * .16, y + .42, z - .06 * (k % 2)), .12, colour, sides=7)
    return crates


def make_plant():
    plant = Model().standing("Cylinder", (0, 0, 0), (.42, .42, .42), CREAM, sides=10, top=1.25, rounding=.03)
    plant.ball((0, .62, 0), .34, LEAF_TOP, footColour=LEAF_DARK, sides=9)
    for k in range(4):
        plant.ball((.24 * math.cos(k * 1.6), .78, .24 * math.sin(k * 1.6)), .09, (PINK, SUN)[k % 2], sides=6)
    return plant


def make_worker(shirt, cap, skin):
    m = Model()
    for side in (-1, 1):
        m.rod((side * .15, 0, 0), .14, .5, "#4A5C8C", 7)
        m.rod((side * .36, .62, .04), .11, .5, SKINS[skin], 6, (16, 0, side * 16))
    m.standing("Cylinder", (0, .42, 0), (.7, .7, .58), shirt, sides=10, top=.62, rounding=.1)
    m.box((0, .46, 0), (.5, .42, .62), "#3DBE5B", .08)
    make_head(m, (0, 1.0, 0), SKINS[skin], cap, None)
    return m


def make_store_pieces():
    """Writes the meshes, which all stores share, and returns them by name. The stands have the same parasol."""
    models = {"menu": make_menu(), "flags": make_flags(), "bulbs": make_bulbs(), "crates": make_crates(),
              "plant": make_plant(), "seller": make_worker(WHITE, HOME, 3), "cook": make_worker(SUN, WHITE, 1)}
    return {"parasol": "world/stands/parasol", **{name: model.save("stores/" + name) for name, model in models.items()}}
