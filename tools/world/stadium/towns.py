"""What the second and the third town have in place of the first one's trees."""
import math

from world.colours import CREAM, HOME, LEAF_DARK, LEAF_TOP, NAVY, SUN, TEAL, TRUNK, WHITE
from world.model import Model
from world.stadium.ground import make_ground


def make_towns():
    """The meshes of each town, in the same order. What stands beyond the road is the first town's "wood"."""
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
    boat = Model().box((0, -.2, 0), (2.8, .95, 1.15), WHITE, .4).box((0, .68, 0), (2.1, .12, .75), "#D9985A", .05)
    boat.rod((0, .7, 0), .06, 3, TRUNK, 6)
    boat.part("Cylinder", (.6, 2.25, 0), (1.3, 2.5, .12), HOME, top=0, sides=12)
    boat.part("Cylinder", (-.5, 2, 0), (.9, 1.9, .12), CREAM, top=0, sides=12)
    rock = Model()
    for x, z, size in ((0, 0, .6), (.65, .3, .35), (-.5, .4, .3)):
        rock.ball((x, 0, z), size, "#B9B3C9", (1, .8, 1), sides=7)
        rock.ball((x, .02, z), size * 1.35, WHITE, (1, .05, 1), sides=10)
    buoy = Model().ball((0, .05, 0), .42, HOME, sides=10).rod((0, .3, 0), .1, .6, WHITE)
    buoy.ball((0, 1, 0), .14, SUN, sides=8)

    blossom = {"footColour": "#E58BAE"}
    cherry = [Model().rod((0, 0, 0), .2, 1.3, TRUNK, 7) for _ in range(2)]
    for m, blobs in zip(cherry, ([((0, 1.9, 0), 1.05), ((.55, 1.55, .25), .7), ((-.5, 1.6, -.2), .75),
                                  ((.1, 2.6, .05), .68)],
                                 [((0, 1.75, 0), 1), ((.05, 2.45, 0), .78)])):
        for at, radius in blobs:
            m.ball(at, radius, "#FFC9DC", sides=12, **blossom)
    cypress = Model().rod((0, 0, 0), .16, .5, TRUNK, 7)
    cypress.ball((0, 2, 0), .72, LEAF_TOP, (1, 2.3, 1), sides=12, footColour=LEAF_DARK)
    houses = []
    for wall, roof, floors in (("#FFE3B8", HOME, 2), ("#BFE3F5", "#4A6FA5", 3), (CREAM, TEAL, 1)):
        m = Model().box((0, 0, 0), (2.6, 1.25 * floors + .3, 2.2), wall, .08)
        m.part("Cylinder", (0, 1.25 * floors + .8, 0), (4, 1.1, 3.5), roof, (0, 45, 0), sides=4, top=.12)
        for floor in range(floors):
            for x in (-.75, 0, .75):
                for side in (-1, 1):
                    m.box((x, .45 + floor * 1.25, side * 1.08), (.42, .6, .1), NAVY if floor or x else roof, .04)
        houses.append(Model().add(m, scale=.8))
    names = []
    for town, kinds in (("harbour", [*palms, boat, rock, buoy]), ("capital", [*cherry, cypress, *houses])):
        names.append([kind.save(f"scenery/{town}{number + 1}") for number, kind in enumerate(kinds)])
    make_ground("ground_harbour", sea=True)
    first = [f"world/scenery/{kind}{number}" for kind in ("tree", "wood") for number in (1, 2, 3)]
    return [{"meshes": meshes} for meshes in (
        [*first, "world/ground"], [*names[0], "world/ground_harbour"], [*names[1], "world/ground"])]
