"""The third town, with blossoming trees and old houses."""
from world.colours import CREAM, HOME, LEAF_DARK, LEAF_TOP, NAVY, PURPLE, SUN, TEAL, TRUNK, WHITE
from world.model import Model
from world.shapes import rectangle
from world.stadium.ground import Soil, add_land, add_ways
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
        houses.append(m)
    return houses


def make_clock_tower():
    wall = "#FFF0D6"
    m = Model().box((0, 0, 0), (3, .35, 3), WHITE, .06).box((0, .35, 0), (2.1, 4.6, 2.1), wall, .07)
    for x in (-1.05, 1.05):
        for z in (-1.05, 1.05):
            m.box((x, .3, z), (.34, 5, .34), "#F3D9B4", .05)
    m.box((0, 4.9, 0), (2.7, .3, 2.7), SUN, .05).box((0, 5.2, 0), (2.3, 1.7, 2.3), wall, .06)
    m.rod((0, 6.05, -1.1), .82, .16, SUN, 18, (-90, 0, 0)).rod((0, 6.05, -1.2), .68, .12, WHITE, 18, (-90, 0, 0))
    m.box((0, 6.02, -1.36), (.1, .52, .06), NAVY, .02).box((.17, 5.99, -1.36), (.4, .1, .06), NAVY, .02)
    for y in (1.2, 2.5, 3.7):
        m.box((0, y, -1.06), (.46, .75, .1), NAVY, .05)
    m.box((0, 6.9, 0), (2.8, .26, 2.8), SUN, .05)
    m.standing("Cylinder", (0, 7.1, 0), (3.5, 2.1, 3.5), PURPLE, (0, 45, 0), sides=4, top=.05)
    return Model().add(m.ball((0, 9.3, 0), .2, SUN, sides=8), scale=.78)


# Flower beds between the paths and the stands.
BEDS = [(-11.7, 4, -8.8, 12), (8.8, 4, 11.7, 12), (-11.6, 18.2, -2, 19), (2, 18.2, 11, 19), (-9.5, 22.3, -2.2, 25.5)]


def make_paving():
    soil, m = Soil("#DDD3EA", "#CFC2E0", "#FFF3DF", "#E8BE62", "#FBE3EE"), Model()
    add_land(m, soil)
    for k in range(-11, 12):
        m.flat(rectangle(k * 2.6 - .05, -24, k * 2.6 + .05, 60), soil.far(soil.patch), .004)
    for k in range(-9, 24):
        m.flat(rectangle(-30, k * 2.6 - .05, 30, k * 2.6 + .05), soil.far(soil.patch), .004)
    for x0, z0, x1, z1 in BEDS:
        m.flat(rectangle(x0 - .15, z0 - .15, x1 + .15, z1 + .15, .4), CREAM, .006)
        m.flat(rectangle(x0, z0, x1, z1, .35), "#8FD46C", .008)
    add_ways(m, soil)
    return m


def make_capital():
    """Writes the town's meshes, and returns them in the order of the first town's meshes that they replace."""
    cherries = [make_tree(shape, "#FFC9DC", "#E58BAE") for shape in (0, 1)]
    kinds = [*cherries, make_cypress(), *make_houses()]
    return [kind.save(f"scenery/capital{number}") for number, kind in enumerate(kinds, 1)] + [
        make_paving().save("ground_capital"), make_clock_tower().save("scenery/clock_tower")]
