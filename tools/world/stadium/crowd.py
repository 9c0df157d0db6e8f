"""People who stay where they are: on the stands, and behind a counter."""
import random

from world.colours import AWAY, HOME, NAVY, PINK, PURPLE, SUN, TEAL, WHITE
from world.model import Model
from world.scene import shown, thing

SKINS = ["#F7C9A0", "#E0A577", "#A9714B", "#FBD8B8", "#7D5138"]
LOOKS = [(HOME, "#37466B", 0, HOME), (AWAY, "#E9E2D4", 1, None), (SUN, "#4A5C8C", 2, NAVY),
         (WHITE, "#4A6FA5", 3, HOME),
         (TEAL, "#394867", 4, None), (HOME, "#EDE6DA", 3, None), (PINK, "#5B5F8C", 1, WHITE),
         (PURPLE, "#E8E0F0", 0, None)]
HAIR = ["#4A3226", "#2B2230", "#C98A3C", "#8A4B2A"]


def make_head(m, at, skin, cap, hair):
    head = Model().ball((0, .42, 0), .46, skin, (1, .94, .96), sides=12)
    for side in (-1, 1):
        head.ball((side * .17, .40, .42), .07, "#2A2D45", (1, 1.35, .6), sides=6)
    if cap:
        head.ball((0, .47, -.01), .49, cap, (1, .98, 1), (-17, 0, 0), 12, cut=.5)
        head.ball((0, .66, .42), .33, cap, (1, .2, .8), (-16, 0, 0), 8)
    else:
        head.ball((0, .48, -.05), .49, hair, (1, .98, 1), (-14, 0, 0), 12, cut=.46)
    m.add(head, at, (-14, 0, 0))


def make_sitters():
    """They look along +z from a seat at their origin."""
    for number, (shirt, trousers, skin, cap) in enumerate(LOOKS):
        m = Model()
        for side in (-1, 1):
            m.box((side * .17, -.04, .22), (.27, .24, .5), trousers, .08)
            up = number % 3 == 0
            m.rod((side * .34, .52 if up else .12, .02 if up else .14), .12, .46, shirt if up else SKINS[skin], 6,
                  (0, 0, -side * 14) if up else (50, 0, 0))
        m.standing("Cylinder", (0, 0, 0), (.66, .66, .56), shirt, sides=9, top=.62, rounding=.1)
        make_head(m, (0, .56, 0), SKINS[skin], cap, HAIR[number % 4])
        m.save(f"crowd/sitter{number + 1}")


def make_crowd(places, turn):
    """They are turned a little towards the player, who would only see their caps."""
    random.shuffle(places)
    fans = []
    for number, (x, y, z) in enumerate(places):
        fans.append(thing(str(number + 1), (x, y, z), (0, 180 + turn + random.uniform(-12, 12), 0), .86,
                          [shown(f"world/crowd/sitter{random.randrange(8) + 1}", material="world/crowd/material")]))
    return fans
