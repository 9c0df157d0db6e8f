"""The goods that vendors sell. Their names are the ones in the pictures of the areas (tools/world/areas.py).

Each model is about one unit large, with its centre at the origin. It faces the viewer, who looks down on it.
"""
import math

from world.colours import AWAY, CREAM, HOME, LEAF_TOP, PINK, SUN, TEAL, TRUNK, WHITE
from world.model import Model
from world.stadium.goods import hotdog, popcorn
from world.stadium.stand_pieces import ring


def make_peanut():
    nut = Model()
    for y, r in ((-.26, .34), (.26, .29)):
        nut.ball((0, y, 0), r, "#E9B36A", (1, 1.12, 1), sides=12, footColour="#C98A43")
    nut.rod((0, -.15, 0), .23, .3, "#DDA158", 12)
    for at in ((-.12, -.36, -.31), (.1, -.2, -.34), (-.1, -.12, -.31), (.12, -.42, -.29), (-.08, .2, -.29),
               (.1, .34, -.27), (-.1, .42, -.22)):
        nut.ball(at, .045, "#BD7F3C", (1, 1.5, .5), sides=5)
    return Model().add(nut, turn=(18, 0, -32))


def make_lemonade():
    glass = Model().standing("Cylinder", (0, -.5, 0), (.56, .8, .56), "#FFE14A", sides=14, top=1.35, rounding=.04,
                             footColour="#FFC531")
    glass.rod((0, .24, 0), .4, .1, WHITE, 14).rod((-.08, .2, 0), .06, .62, HOME, 8, (0, 0, 16))
    glass.rod((.3, .3, -.12), .27, .1, "#FFF6B0", 14, (-60, 0, 0))
    return glass.rod((.3, .29, -.1), .31, .07, "#F2C21D", 14, (-60, 0, 0))


def make_hotdog():
    roll, lying = Model(), Model()
    hotdog(roll, 0)
    lying.add(roll, (0, -.32, 0), scale=.48)
    return Model().add(lying, turn=(-22, 0, 0))


def make_popcorn():
    tub = Model()
    popcorn(tub, 0)
    return Model().add(tub, (0, -.55, 0), scale=.62)


def make_pretzel():
    dough = Model()
    half = [(.32, -.34), (.09, -.09), (-.08, .08), (-.19, .34), (-.4, .43), (-.56, .22), (-.5, -.1), (-.28, -.35),
            (0, -.45)]
    line = half + [(-x, y) for x, y in half[-2::-1]]
    for (x, y), (x2, y2) in zip(line, line[1:]):
        for part in (0, 1 / 3, 2 / 3):
            dough.ball((x + (x2 - x) * part, y + (y2 - y) * part, 0), .115, "#CE7A2C", (1, 1, .9), sides=6,
                       footColour="#B5621F")
    for x, y in ((-.4, .42), (-.55, .18), (-.48, -.12), (-.2, -.4), (.12, -.43), (.42, -.22), (.56, .1), (.45, .38),
                 (.02, .02)):
        dough.box((x, y - .03, -.13), (.08, .08, .05), WHITE, .01, (0, 0, 30))
    return Model().add(dough, turn=(26, 0, 0), scale=1.12)


def make_ice():
    cone = Model().standing("Cylinder", (0, .05, 0), (.6, .72, .6), "#E8A95A", (180, 0, 0), sides=10, top=.12)
    for at, colour in (((-.18, .12, 0), PINK), ((.18, .12, 0), CREAM), ((0, .4, .02), "#8FE0CF")):
        cone.ball(at, .29, colour, sides=10)
    return cone.ball((.03, .72, 0), .1, HOME, sides=7)


def make_floss():
    floss = Model().rod((0, -.7, 0), .045, .8, WHITE, 6)
    for x, y, z, r in ((0, .12, 0, .36), (-.24, .02, 0, .27), (.24, .04, 0, .27), (.04, .42, 0, .27), (0, .05, -.2, .28)):
        floss.ball((x, y, z), r, "#FFB3D2", sides=9, footColour="#FF86B8")
    return floss


def make_balloon():
    bunch = Model()
    for x, y, z, colour in ((-.36, .02, .05, HOME), (.36, .06, .05, AWAY), (0, .34, 0, SUN)):
        bunch.rod((0, -.75, 0), .018, .8, WHITE, 4, (0, 0, -x * 70)).ball((x, y, z), .32, colour, (1, 1.15, 1), sides=12)
        bunch.ball((x - .1, y + .14, z - .24), .07, WHITE, sides=6)
    return bunch


def make_nachos():
    tray = Model().standing("Cylinder", (0, -.45, 0), (.75, .42, .75), HOME, (0, 45, 0), sides=4, top=1.35, rounding=.03)
    for k, (x, y, turn) in enumerate(((-.26, -.08, 20), (.25, -.06, -18), (0, .02, 4), (-.12, -.1, 44), (.14, -.12, -42))):
        tray.standing("Cylinder", (x, y, .04 * k - .12), (.62, .55, .07), SUN, (-8, 0, turn), sides=4, top=.05,
                      footColour="#F39C2B")
    return tray.ball((0, .06, -.2), .22, "#FFA63A", (1.5, .5, .8), sides=8)


def make_waffle():
    waffle = Model().box((0, -.42, .02), (.96, .84, .16), "#C9822F", .08)
    for place in (-.3, 0, .3):
        waffle.box((place, -.4, -.07), (.1, .8, .1), "#F0B455", .03)
        waffle.box((0, place - .05, -.07), (.9, .1, .1), "#F0B455", .03)
    waffle.ball((0, .2, -.16), .2, WHITE, (1.3, .8, .8), sides=9).ball((.02, .36, -.2), .1, HOME, sides=7)
    return Model().add(waffle, turn=(26, 0, 8))


def make_apple():
    apple = Model()
    for x in (-.13, .13):
        apple.ball((x, -.06, 0), .34, HOME, (1, 1.12, 1), sides=12)
    apple.rod((0, .24, 0), .04, .26, TRUNK, 6, (0, 0, -12))
    return apple.ball((.2, .42, 0), .16, LEAF_TOP, (1.3, .4, .7), (0, 0, 24), 8)


def make_doughnut():
    doughnut = Model().lathe((0, 0, 0), ring(.33, .2), "#E0A052", 16).lathe((0, .06, 0), ring(.33, .19), "#FF8FB8", 16)
    for k in range(11):
        a, radius = k * 2.4, .33 + .066 * (k % 3 - 1)
        doughnut.box((radius * math.cos(a), .2, radius * math.sin(a)), (.12, .06, .05), (WHITE, SUN, AWAY)[k % 3], .01,
                     (0, k * 50, 0))
    return Model().add(doughnut, turn=(-52, 0, 0), scale=1.05)


def make_shake():
    shake = Model().standing("Cylinder", (0, -.6, 0), (.38, .85, .38), "#FFC2D6", sides=12, top=1.6, rounding=.03,
                             footColour="#FF8FB4")
    shake.rod((0, -.66, 0), .24, .08, WHITE, 12).rod((.05, .2, 0), .05, .6, TEAL, 8, (0, 0, -18))
    shake.ball((0, .28, 0), .3, WHITE, (1, .7, 1), sides=10).ball((-.03, .48, 0), .2, WHITE, sides=8)
    return shake.ball((-.05, .68, 0), .1, HOME, sides=7)


def make_pizza():
    pizza = Model().rod((0, 0, 0), .58, .1, "#D98E3F", 20).rod((0, .07, 0), .49, .06, "#FFD257", 18)
    for x, z in ((-.24, .16), (.2, .24), (0, -.06), (.3, -.12), (-.22, -.26), (.08, -.34)):
        pizza.rod((x, .1, z), .1, .06, "#D8402E", 9)
    for k in range(3):
        pizza.box((0, .125, 0), (.96, .012, .03), "#D98E3F", 0, (0, k * 60, 0))
    return Model().add(pizza, turn=(-50, 0, 0))


def make_pancakes():
    stack = Model().rod((0, -.42, 0), .62, .07, WHITE, 18)
    for k in range(4):
        stack.rod((.03 * (-1) ** k, -.35 + k * .15, 0), .49, .13, ("#DE9843", "#F0B765")[k % 2], 16)
    stack.rod((0, .24, 0), .36, .04, "#B5651D", 14).box((0, .27, 0), (.24, .13, .24), "#FFE26A", .04, (0, 30, 0))
    for x in (-.3, .18):
        stack.box((x, -.08, -.44), (.12, .34, .06), "#B5651D", .03)
    return Model().add(stack, turn=(-14, 0, 0))


VENDOR_GOODS = {
    "peanut": make_peanut, "lemonade": make_lemonade, "hotdog": make_hotdog, "popcorn": make_popcorn,
    "pretzel": make_pretzel, "ice": make_ice, "floss": make_floss, "balloon": make_balloon, "nachos": make_nachos,
    "waffle": make_waffle, "apple": make_apple, "doughnut": make_doughnut, "shake": make_shake, "pizza": make_pizza,
    "pancakes": make_pancakes}
