"""The objects around the stadium, and their positions."""
import random

from world.colours import AWAY, CREAM, HOME, NAVY, WHITE
from world.model import Model
from world.scene import ground_spot, shown, template, thing
from world.stadium.ground import BACK, ROAD_Z, SHORE
from world.stadium.plants import make_plants
from world.stadium.towns import make_towns


def make_lamp():
    lamp = Model().rod((0, 0, 0), .07, 2.5, NAVY, 6).ball((0, 2.65, 0), .24, "#FFF3B8")
    return lamp.rod((0, 0, 0), .16, .2, NAVY)


def make_bus():
    bus = Model().box((0, .35, 0), (5.2, 1.9, 1.9), AWAY, .25).box((0, 1.25, 0), (5.26, .72, 1.8), "#2B3F66", .12)
    bus.box((0, 2.2, 0), (4.7, .14, 1.5), WHITE, .06).box((0, .62, 0), (5.28, .2, 1.94), WHITE, .05)
    for x in (-1.6, 1.6):
        for z in (-.9, .9):
            bus.rod((x, .42, z - .1), .42, .2, "#2A2F40", 12, (90, 0, 0))
    return bus


def make_water_tower():
    tower, steel = Model(), "#C9D0DE"
    for x in (-.7, .7):
        for z in (-.6, .6):
            tower.rod((x, 0, z), .1, 3.2, steel, 6)
    tower.rod((0, 3.1, 0), 1.15, .16, steel, 14).rod((0, 3.2, 0), 1.1, 1.7, HOME, 16)
    tower.rod((0, 3.75, 0), 1.13, .55, CREAM, 16)
    return tower.standing("Cylinder", (0, 4.9, 0), (2.5, .9, 2.5), AWAY, sides=16, top=.08)


def make_scenery():
    make_plants()
    make_water_tower().save("scenery/water_tower")
    make_lamp().save("scenery/lamp")
    make_bus().save("scenery/bus")
    random.seed(5)
    things, spots = [], []

    def put(kind, x, z, scale, spot=None):
        # Other towns replace woods with boats and houses. Rotate them only a little, so that their sides are visible.
        turn = random.uniform(-16, 16) if "wood" in kind else random.uniform(0, 360)
        things.append(thing(kind.capitalize(), (x, 0, z), (0, turn, 0), scale,
                            [shown("world/scenery/" + kind)]))
        if spot:
            spots.append(ground_spot(x, z, spot * .8, spot * .8, .36, soft_edge=0))

    for x, z in ((-16.6, -16), (-17.3, -10.8), (-17, -2), (-17.2, 6), (-15.8, 12), (-15.4, 18.6), (16.8, -15.6),
                 (17.2, -9), (17, -1), (17.3, 7), (16.9, 12.6), (-15.6, 26), (-10, 28.4), (-6, 29.5),
                 (-3.6, 25.5), (3.6, 27.5), (-3.4, 31.5), (13.8, 23.4), (15.5, 28), (9.5, 30.5),
                 (5.5, 32), (-15, 32), (-8, 34), (3.3, 35.5), (12, 35), (-10.2, -12.9), (10.2, -12.9), (-16, -31.8),
                 (-11, -32.2), (-5, -31.8), (2, -32.2), (8, -31.8), (14, -32),
                 (-21, -13), (-22, -4), (-21, 8), (-22, 16), (-20, 25), (21, -12), (22, -3), (21.5, 9),
                 (20.5, 17), (21, 26), (-20, -22.8), (20, -22.8), (-25, 3), (25, 2), (-26, 20), (26, 20), (-24, 34),
                 (22, 35), (-26, -17), (26, -17)):
        kind = random.choice(["tree1", "tree2", "tree3"])
        scale = random.uniform(.85, 1.25)
        put(kind if SHORE + 2 < z < BACK else kind.replace("tree", "wood"), x, z, scale, 2.8 * scale)
    # A loose wood beyond the road, which is visible on tall screens and when the player zooms out.
    for row in range(5):
        for k in range(8):
            x = (k - 3.5) * 7 + (row % 2) * 3.5 + random.uniform(-1.2, 1.2)
            z = -34.5 - row * 4 + random.uniform(-1, 1)
            scale = random.uniform(.85, 1.25)
            put(random.choice(["wood1", "wood2", "wood3"]), x, z, scale, 2.8 * scale)
    for x, z in ((-7.2, -15.9), (7.2, -15.9), (-2.4, -22.5), (2.4, -22.5), (-3.2, -22.6), (3.2, -22.6), (-9.6, -22.7),
                 (-8.3, -22.4), (8.6, -22.6), (11, -22.4), (-11.2, -22.5), (6.6, -22.3)):
        put("bush", x, z, random.uniform(.9, 1.3))
    # Beside the vendors, whose goods they would hide.
    for x in (-10.4, -4.9, 4.9, 10.4):
        put("lamp", x, -22.4, 1)
    for _ in range(90):
        x, z = random.uniform(-24, 24), random.uniform(-23, BACK - 1)
        if abs(x) > 15 or z > 22.5 and abs(x) > 2:
            put("flowers", x, z, random.uniform(.8, 1.3))
    # Woods on both sides, which are visible in wide windows.
    for row in range(14):
        for k in range(6):
            for side in (-1, 1):
                x = side * (31.5 + k * 7 + (row % 2) * 3.5 + random.uniform(-1.8, 1.8))
                z = -50 + row * 7 + random.uniform(-1.8, 1.8)
                scale = random.uniform(.85, 1.25)
                if not ROAD_Z - 5.5 < z < ROAD_Z + 2.5 and not BACK - 1.5 < z < BACK + 4:
                    kind = random.choice(["tree1", "tree2", "tree3"])
                    put(kind if SHORE + 2 < z < BACK else kind.replace("tree", "wood"), x, z, scale, 2.8 * scale)
    for kind, x, z in (("water_tower", -10.3, 24.2), ("bus", -19, ROAD_Z - 1)):
        things.append(thing(kind.capitalize(), (x, 0, z), components=[shown("world/scenery/" + kind)]))
    template("scenery", thing("Scenery", components=[{"type": "Surroundings", "towns": make_towns()}], children=[
        thing("Ground", components=[shown("world/ground")]), *things, *spots]))
