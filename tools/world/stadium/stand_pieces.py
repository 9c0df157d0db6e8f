"""Decorations that appear on the stands as they grow, each at a certain level of a block's seats.

Keep them slender and low, so that they don't hide the people.
"""
import math

from world.colours import AWAY, CREAM, HOME, NAVY, PINK, SUN, TEAL, WHITE
from world.model import Model
from world.scene import shown, thing
from world.stadium.ornaments import flag

BULB = {"colour": "#FFF3B8", "footColour": "#FFD76A"}


def piece(name, mesh, at=None, turn=None, scale=None, children=None):
    """Creates a decoration. It casts no shadow, because nobody misses the shadows of slender or flat objects."""
    return thing(name, at, turn, scale, [shown(mesh, castsShadow=False)], children)


def add_bulbs(model, count, gap, y, z, radius=.14):
    """Adds a string of bulbs along x."""
    for k in range(count):
        model.ball(((k - (count - 1) / 2) * gap, y, z), radius, sides=7, **BULB)
    return model


def make_star():
    star = Model().rod((0, 0, 0), .09, 1.5, WHITE, 6)
    for k in range(5):
        star.standing("Cylinder", (0, 1.95, 0), (.44, .62, .2), SUN, (0, 0, k * 72), sides=4, top=0,
                      footColour="#FFE07A")
    return star.ball((0, 1.95, 0), .27, "#FFE07A", (1, 1, .6), sides=8)


def make_lantern():
    lantern = Model().rod((0, 0, 0), .06, 1.7, NAVY, 6)
    for x in (-.3, .3):
        lantern.ball((x, 1.62, 0), .2, sides=9, **BULB)
    return lantern.box((0, 1.68, 0), (.7, .07, .07), NAVY, .02)


def make_flower_bed():
    bed = Model().rod((0, 0, 0), 1.62, .04, CREAM, 24).rod((0, .02, 0), 1.5, .05, "#6CC257", 24)
    for k in range(14):
        a = 2 * math.pi * k / 14
        bed.ball((1.25 * math.cos(a), .1, 1.25 * math.sin(a)), .24, (HOME, SUN, PINK, WHITE)[k % 4], (1, .9, 1), sides=7)
    return bed


def make_trophy():
    trophy = Model().box((0, 0, 0), (1.5, .5, 1.3), CREAM, .08).box((0, .5, 0), (1.1, .45, .95), NAVY, .06)
    trophy.box((0, .6, -.5), (.7, .2, .05), SUN, .02)
    trophy.lathe((0, .95, 0), [(0, 0), (.42, 0), (.38, .14), (.13, .3), (.12, .6), (.5, .95), (.72, 1.5), (.78, 1.95),
                               (.66, 1.95), (.6, 1.6), (0, 1.3)], SUN, 18, footColour="#F09A1E")
    handle = Model().lathe((0, 0, 0), ring(.3, .07, 6), "#FFB627", 12)
    for side in (-1, 1):
        trophy.add(handle, (side * .88, 2.4, 0), (90, 0, 0))
    return trophy.ball((0, 3.05, 0), .42, WHITE, sides=14)


def ring(radius, thick, steps=8):
    """Returns the profile for a ring, as a lathe."""
    return [(radius - thick * math.cos(2 * math.pi * k / steps), -thick * math.sin(2 * math.pi * k / steps))
            for k in range(steps + 1)]


def make_parasol():
    parasol = Model().rod((0, 0, 0), .05, 2.3, WHITE, 6).rod((0, .7, 0), .42, .08, CREAM, 12)
    for k in range(8):
        a = math.radians(k * 45)
        parasol.standing("Cylinder", (.36 * math.cos(a), 2.05, .36 * math.sin(a)), (.62, .34, .62), (HOME, CREAM)[k % 2],
                         sides=8, top=.2)
    return parasol


def make_flag(colour):
    pole = Model()
    flag(pole, (0, 0, 0), colour, 2.5)
    return pole.ball((0, 2.55, 0), .12, SUN, sides=7)


def make_tower():
    """Creates a tower for the ends of a stand."""
    tower = Model().box((0, 0, 0), (1.05, 2.5, 1.05), CREAM, .08).box((0, .5, 0), (1.1, .5, 1.1), AWAY, .05)
    tower.box((0, 1.55, -.5), (.42, .6, .1), NAVY, .04).box((0, 1.55, .5), (.42, .6, .1), NAVY, .04)
    tower.box((0, 2.45, 0), (1.25, .16, 1.25), SUN, .05)
    tower.standing("Cylinder", (0, 2.6, 0), (1.5, 1.1, 1.5), HOME, (0, 45, 0), sides=4, top=0)
    return tower.ball((0, 3.75, 0), .16, SUN, sides=8)


def make_golden_roof():
    """Creates a larger roof for a tower, which covers its first one."""
    roof = Model().standing("Cylinder", (0, 2.58, 0), (1.9, 1.5, 1.9), SUN, (0, 45, 0), sides=4, top=0, footColour="#F09A1E")
    for x, z in ((-.62, -.62), (.62, -.62), (-.62, .62), (.62, .62)):
        roof.ball((x, 2.62, z), .17, sides=7, **BULB)
    return roof.ball((0, 4.15, 0), .3, WHITE, sides=10)


def make_balloons():
    balloons = Model()
    for k, (x, y, colour) in enumerate(((-.4, 1.9, HOME), (.4, 2.0, SUN), (0, 2.5, AWAY), (-.75, 2.5, WHITE), (.72, 2.6, PINK),
                                        (0, 3.15, TEAL))):
        balloons.rod((0, 0, 0), .02, y, WHITE, 4, (0, 0, -math.degrees(math.atan2(x, y))))
        balloons.ball((x, y, (.1, -.1)[k % 2]), .4, colour, (1, 1.15, 1), sides=10)
    return balloons


def make_pieces():
    """Writes the meshes that several stands share, and returns them by name."""
    models = {"flag_red": make_flag(HOME), "flag_blue": make_flag(AWAY), "flag_yellow": make_flag(SUN), "star": make_star(),
              "lantern": make_lantern(), "flower_bed": make_flower_bed(), "trophy": make_trophy(),
              "parasol": make_parasol(), "tower": make_tower(), "golden_roof": make_golden_roof(),
              "balloons": make_balloons()}
    return {name: model.save("stands/" + name) for name, model in models.items()}


def side_pieces(meshes, side, width, upper):
    """Returns the decorations of a block in the west (side 1) or east (-1) stand. They are at the ends of the rows, where they
    hide nobody."""
    turn, end = (0, -90 * side, 0), width / 2 * side
    if upper:
        return [(2, piece("Flag", meshes["flag_yellow"], (end * .9, 2.2, 3.52), (0, -90, 0))),
                (40, piece("Star", meshes["star"], (-end * .9, 2.2, 3.52), turn, 1.1))]
    return [(2, piece("Flag", meshes["flag_blue" if side > 0 else "flag_red"], (end * .93, .9, -.12), turn, .72)),
            (6, piece("Lantern", meshes["lantern"], (-end * .93, .9, -.12), turn, .9)),
            (85, piece("Star", meshes["star"], (end * .6, .9, -.12), turn, .8))]


def corner_pieces(meshes, side, middle, flowers, parasols, cup):
    """Returns the decorations north of a side stand: flowers, parasols and a cup, each with its level. They belong to the
    block with this middle."""
    turn, x, z = (0, -90 * side, 0), side * 6.65 - middle, 1.75
    shade = [(parasols, piece(f"Parasol{number}", meshes["parasol"], (x - side * .3, 0, z + side * aside), turn))
             for number, aside in ((1, -.95), (2, .95))]
    return [(flowers, piece("FlowerBed", meshes["flower_bed"], (x, 0, z), turn)), *shade,
            (cup, piece("Trophy", meshes["trophy"], (x, 0, z), turn))]
