"""The third town, with blossoming trees and old houses."""
from world.colours import CREAM, HOME, LEAF_DARK, LEAF_TOP, NAVY, TEAL, TRUNK
from world.model import Model
from world.stadium.plants import make_tree


def make_cypress():
    cypress = Model().rod((0, 0, 0), .16, .5, TRUNK, 7)
    return cypress.ball((0, 2, 0), .72, LEAF_TOP, (1, 2.3, 1), sides=12, footColour=LEAF_DARK)


def make_houses():
    houses = []
    for wall, roof, floors in (("#FFE3B8", HOME, 2), ("#BFE3F5", "#4A6FA5", 3), (CREAM, TEAL, 1)):
        m = Model().box((0, 0, 0), (2.6, 1.25 * floors + .3, 2.2), wall, .08)
        m.part("Cylinder", (0, 1.25 * floors + .8, 0), (4, 1.1, 3.5), roof, (0, 45, 0), sides=4, top=.12)
        for floor in range(floors):
            for x in (-.75, 0, .75):
                for side in (-1, 1):
                    m.box((x, .45 + floor * 1.25, side * 1.08), (.42, .6, .1), NAVY if floor or x else roof, .04)
        houses.append(Model().add(m, scale=.8))
    return houses


def make_capital():
    """The meshes, in the order of the first town's."""
    cherries = [make_tree(shape, "#FFC9DC", "#E58BAE") for shape in (0, 1)]
    kinds = [*cherries, make_cypress(), *make_houses()]
    return [kind.save(f"scenery/capital{number}") for number, kind in enumerate(kinds, 1)] + ["world/ground"]
