"""The second town, by the sea: the meshes that replace the first town's trees, ground and water tower."""
import math
import random

from world.colours import CREAM, HOME, NAVY, SUN, TRUNK, WHITE, mix
from world.model import Model
from world.shapes import circle, rectangle
from world.stadium.ground import BACK, PATHS, SHORE, WIDE, Soil, add_land, add_patches, add_ways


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


def make_lighthouse():
    m = Model().lathe((0, 0, 0), [(0, 0), (1.9, 0), (1.75, .5), (0, .5)], "#B9B3C9", 12)
    for k in range(5):
        width = 2.1 - k * .2
        m.standing("Cylinder", (0, .4 + k * 1.05, 0), (width, 1.06, width), WHITE if k % 2 else HOME, sides=16, top=.9)
    m.rod((0, 5.6, 0), .85, .2, NAVY, 16).rod((0, 5.8, 0), .48, .8, "#FFF3A8", 12, footColour="#FFE06A")
    m.standing("Cylinder", (0, 6.6, 0), (1.35, .8, 1.35), HOME, sides=14, top=.1).ball((0, 7.45, 0), .14, SUN, sides=7)
    for y in (1.3, 3.3):
        m.box((0, y, -.98 + y * .09), (.4, .55, .12), NAVY, .05)
    return m


def add_planks(m, line, width):
    for (x0, z0), (x1, z1) in zip(line, line[1:]):
        length = math.hypot(x1 - x0, z1 - z0)
        ax, az = (z1 - z0) / length * width / 2, -(x1 - x0) / length * width / 2
        for k in range(int(length / .55)):
            x, z = x0 + (x1 - x0) * k * .55 / length, z0 + (z1 - z0) * k * .55 / length
            m.strip((x - ax, z - az), (x + ax, z + az), .05, "#C08E5F", .0155)


def make_beach():
    soil, m = Soil("#F8E3AE", "#F1D596", "#D6A272", "#B98352", "#C9F3F8"), Model()

    def water(z):
        if z < SHORE:
            return mix("#7FDDF0", "#3FA9E0", (SHORE - z) / 30)
        return mix("#6FDDEB", "#2FA3DE", min(1, (z - BACK) / 16)) if z >= BACK else None
    add_land(m, soil, water)
    # Foam along the beach, and waves.
    for k in range(-WIDE * 2 // 3, WIDE * 2 // 3 + 1):
        swing = .35 * math.sin(k * 1.9)
        m.flat(circle((k * 1.5, BACK + 1.5 + swing), 1.25, 14), "#F4FCFD", .004)
        m.flat(circle((k * 1.5, BACK + 1.1 + swing), 1.25, 14), soil.ground, .006)
    random.seed("waves")
    for _ in range(40):
        x, z = random.uniform(-24, 24), random.uniform(BACK + 3.5, 46)
        if abs(x) > 2.5:
            m.flat(rectangle(x - .7, z - .06, x + .7, z + .06, .05, 3), "#E3FAFF", .006)
    add_patches(m, soil, -20, 18)
    add_ways(m, soil)
    for line, width in PATHS:
        add_planks(m, line, width)
    return m


def make_harbour():
    """Writes the town's meshes, and returns them in the order of the first town's meshes that they replace."""
    kinds = [*make_palms(), make_boat(), make_rock(), make_buoy()]
    return [kind.save(f"scenery/harbour{number}") for number, kind in enumerate(kinds, 1)] + [
        make_beach().save("ground_harbour"), make_lighthouse().save("scenery/lighthouse")]
