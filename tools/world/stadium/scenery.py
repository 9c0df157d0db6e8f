"""Trees, lamps and flowers, and where they stand."""
import math
import random

from world.colours import AWAY, LEAF, LEAF_DARK, LEAF_TOP, NAVY, PINK, SUN, TRUNK, WHITE
from world.model import Model
from world.scene import shown, template, thing
from world.stadium.ground import ROAD_Z, SHORE
from world.stadium.towns import make_towns


def make_scenery():
    def tree(blobs):
        m = Model().rod((0, 0, 0), .2, 1.3, TRUNK, 7)
        for at, radius in blobs:
            m.ball(at, radius, LEAF_TOP, sides=12, footColour=LEAF_DARK)
        return m
    pine = Model().rod((0, 0, 0), .2, .8, TRUNK, 7)
    for y, radius, height in ((.6, 1.15, 1.35), (1.35, .92, 1.25), (2.05, .66, 1.3)):
        pine.standing("Cylinder", (0, y, 0), (radius * 2, height, radius * 2), "#79CF70", sides=12, top=0.1,
                      rounding=.12, footColour=LEAF_DARK)
    bush = Model().ball((0, 0, 0), .55, LEAF_TOP, (1, .9, 1), cut=.42, footColour=LEAF_DARK)
    kinds = [tree([((0, 1.9, 0), 1.05), ((.55, 1.55, .25), .7), ((-.5, 1.6, -.2), .75), ((.1, 2.6, .05), .68)]),
             tree([((0, 1.75, 0), 1.0), ((.05, 2.45, 0), .78)]), pine]
    for number, kind in enumerate(kinds):
        kind.save(f"scenery/tree{number + 1}")
        kind.save(f"scenery/wood{number + 1}")
    bush.save("scenery/bush")
    lamp = Model().rod((0, 0, 0), .07, 2.5, NAVY, 6).ball((0, 2.65, 0), .24, "#FFF3B8").rod((0, 0, 0), .16, .2, NAVY)
    lamp.save("scenery/lamp")
    flowers = Model().ball((0, .05, 0), .2, LEAF, (1.4, .6, 1.4), sides=6)
    for j in range(6):
        a = math.radians(j * 60)
        flowers.ball((.22 * math.cos(a), .1, .22 * math.sin(a)), .1, (WHITE, SUN, PINK)[j % 3], sides=6)
    flowers.save("scenery/flowers")
    bus = Model().box((0, .35, 0), (5.2, 1.9, 1.9), AWAY, .25).box((0, 1.25, 0), (5.26, .72, 1.8), "#2B3F66", .12)
    bus.box((0, 2.2, 0), (4.7, .14, 1.5), WHITE, .06).box((0, .62, 0), (5.28, .2, 1.94), WHITE, .05)
    for x in (-1.6, 1.6):
        for z in (-.9, .9):
            bus.rod((x, .42, z - .1), .42, .2, "#2A2F40", 12, (90, 0, 0))
    bus.save("scenery/bus")

    random.seed(5)
    things, spots = [], []

    def put(kind, x, z, scale, spot=None):
        things.append(thing(kind.capitalize(), (x, 0, z), (0, random.uniform(0, 360), 0), scale,
                            [shown("world/scenery/" + kind)]))
        if spot:
            spots.append(thing("Spot", (x, .05, z), scale=(spot * .8, 1, spot * .8),
                               components=[shown("world/scenery/spot", material="world/spot_material",
                                                 sortingOrder=-1, colour=[1, 1, 1, .36])]))
    for x, z in ((-16.6, -16), (-17.3, -10.8), (-17, -2), (-17.2, 6), (-15.8, 12), (-15.4, 18.6), (16.8, -15.6),
                 (17.2, -9), (17, -1), (17.3, 7), (16.9, 12.6), (-12.6, 24), (-15.6, 26), (-10, 28.4), (-6, 29.5),
                 (-3.6, 25.5), (3.6, 27.5), (-3.4, 31.5), (13.8, 23.4), (15.5, 28), (9.5, 30.5),
                 (5.5, 32), (-15, 32), (-8, 34), (3.3, 35.5), (12, 35), (-10.2, -12.9), (10.2, -12.9), (-16, -30),
                 (-11, -31), (-5, -30.6), (2, -31), (8, -30.4), (14, -30.6),
                 (-21, -13), (-22, -4), (-21, 8), (-22, 16), (-20, 25), (21, -12), (22, -3), (21.5, 9),
                 (20.5, 17), (21, 26), (-20, -22.8), (20, -22.8), (-25, 3), (25, 2), (-26, 20), (26, 20), (-24, 34),
                 (22, 35), (-26, -17), (26, -17)):
        kind = random.choice(["tree1", "tree2", "tree3"])
        scale = random.uniform(.85, 1.25)
        put(kind if z > SHORE + 2 else kind.replace("tree", "wood"), x, z, scale, 2.8 * scale)
    # A loose wood beyond the road, for tall screens and when the view is wide.
    for row in range(5):
        for k in range(8):
            x = (k - 3.5) * 7 + (row % 2) * 3.5 + random.uniform(-1.2, 1.2)
            z = -34.5 - row * 4 + random.uniform(-1, 1)
            scale = random.uniform(.85, 1.25)
            put(random.choice(["wood1", "wood2", "wood3"]), x, z, scale, 2.8 * scale)
    for x, z in ((-7.2, -15.9), (7.2, -15.9), (-2.4, -22.5), (2.4, -22.5), (-3.2, -22.6), (3.2, -22.6), (-9.6, -22.7),
                 (-8.3, -22.4), (8.6, -22.6), (11, -22.4), (-11.2, -22.5), (6.6, -22.3)):
        put("bush", x, z, random.uniform(.9, 1.3))
    for x in (-10, -5, 5, 10):
        put("lamp", x, -21.8, 1)
    for _ in range(90):
        x, z = random.uniform(-24, 24), random.uniform(-23, 34)
        if abs(x) > 15 or z > 22.5 and abs(x) > 2:
            put("flowers", x, z, random.uniform(.8, 1.3))
    put("bus", -19, ROAD_Z - 1.0, 1)
    things[-1]["transform"].pop("rotation")
    template("scenery", thing("Scenery", components=[{"type": "Surroundings", "towns": make_towns()}], children=[
        thing("Ground", components=[shown("world/ground")]), *things, *spots]))
