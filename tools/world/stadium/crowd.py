"""People who stay in one place: on the stands, and behind the counters of stores."""
import random

from world.colours import AWAY, HOME, PINK, PURPLE, SUN, TEAL, WHITE
from world.model import Model
from world.scene import shown, thing

SKINS = ["#F7C9A0", "#E0A577", "#A9714B", "#FBD8B8", "#7D5138"]
LOOKS = [(HOME, "#37466B", 0, HOME), (AWAY, "#E9E2D4", 1, None), (SUN, "#4A5C8C", 2, AWAY),
         (WHITE, "#4A6FA5", 3, SUN), (TEAL, "#394867", 4, None), (HOME, "#EDE6DA", 3, WHITE),
         (PINK, "#5B5F8C", 1, PINK), (PURPLE, "#E8E0F0", 0, None)]
# Only light colours, because the camera looks down on the hair, and dark hair would make a full stand look dark.
HAIR = ["#7A4B2E", "#8A5430", "#E0A04A", "#C2703C"]
SCARVES = [HOME, SUN, WHITE, TEAL, AWAY]


def make_head(m, at, skin, cap, hair, sides=12):
    head = Model().ball((0, .42, 0), .46, skin, (1, .94, .96), sides=sides)
    for side in (-1, 1):
        head.ball((side * .17, .40, .42), .07, "#2A2D45", (1, 1.35, .6), sides=6)
    if cap:
        head.ball((0, .47, -.01), .49, cap, (1, .98, 1), (-17, 0, 0), 12, cut=.5)
        head.ball((0, .66, .42), .33, cap, (1, .2, .8), (-16, 0, 0), 8)
    else:
        head.ball((0, .48, -.05), .49, hair, (1, .98, 1), (-14, 0, 0), 12, cut=.46)
    m.add(head, at, (-14, 0, 0))


def make_sitters():
    """Creates the people on the stands. The origin is their seat, and they face +z. There are hundreds of them, so save
    triangles where nobody sees it: their arms aren't rounded, and their heads have fewer sides than others."""
    for number, (shirt, trousers, skin, cap) in enumerate(LOOKS):
        m = Model()
        for side in (-1, 1):
            m.box((side * .17, -.04, .22), (.27, .24, .5), trousers, .08)
            up = number % 3 == 0
            m.standing("Cylinder", (side * .34, .52 if up else .12, .02 if up else .14), (.24, .46, .24),
                       shirt if up else SKINS[skin], (0, 0, -side * 14) if up else (50, 0, 0), sides=6)
        m.standing("Cylinder", (0, 0, 0), (.66, .66, .56), shirt, sides=9, top=.62, rounding=.1)
        make_head(m, (0, .56, 0), SKINS[skin], cap, HAIR[number % 4], sides=10)
        m.save(f"crowd/sitter{number + 1}")


def make_scarf():
    """Creates a scarf for the people on the stands. It is white, so that each can have its own colour."""
    scarf = Model().standing("Cylinder", (0, .5, .01), (.7, .17, .64), WHITE, sides=10, rounding=.07)
    scarf.box((.15, .16, .31), (.2, .42, .1), WHITE, .03, (-12, 0, 0)).save("crowd/scarf")


def make_waves():
    """Creates the things that fans wave. The origin is the fan's hand, and they face the viewer."""
    finger = Model().box((0, .1, 0), (.36, .34, .16), TEAL, .07).box((-.06, .38, 0), (.14, .4, .14), TEAL, .06)
    finger.box((.2, .2, 0), (.16, .12, .13), TEAL, .05).save("crowd/finger")
    flag = Model().rod((0, -.2, 0), .025, 1.0, WHITE, 5).box((.25, .45, 0), (.46, .34, .04), SUN, .02)
    flag.box((.25, .57, -.01), (.46, .1, .05), HOME, .01).save("crowd/flag")
    balloon = Model().rod((0, -.2, 0), .015, .9, WHITE, 4).ball((0, .92, 0), .25, PINK, (1, 1.16, 1), sides=9)
    balloon.save("crowd/balloon")


def make_crowd(name, places, turn, levels, first_part):
    """Returns the people on these seats, each with the level at which they appear, and the things that they get later. The
    first of the two levels fills the given share of the seats, and the second one fills them all. All names start with the
    given one. People are tilted towards the camera, which would otherwise only see their caps."""
    random.shuffle(places)
    first = max(2, round(len(places) * first_part))
    later = max(1, len(places) - first)
    people, belongings = [], []
    for number, (x, y, z) in enumerate(places):
        level = levels[0] + max(0, number - first + 1) * (levels[1] - levels[0]) // later
        sitter = shown(f"world/crowd/sitter{random.randrange(len(LOOKS)) + 1}", material="world/crowd/material")
        turned = (0, 180 + turn + random.uniform(-12, 12), 0)
        people.append((level, thing(f"{name}{number + 1}", (x, y, z), turned, .86, [sitter])))
        if number % 4 == 0:
            held = shown(f"world/crowd/{('finger', 'flag', 'balloon')[number // 4 % 3]}", material="world/crowd/material",
                         castsShadow=False)
            belongings.append(thing(f"{name}Waves{number // 4 + 1}", (x + .3, y + .95, z - .1),
                                    (0, turn, (-14, 12)[number // 4 % 2]), 1, [held]))
        scarf = shown("world/crowd/scarf", material="world/crowd/material", castsShadow=False,
                      colour=SCARVES[number % len(SCARVES)])
        belongings.append(thing(f"{name}Scarf{number + 1}", (x, y, z), turned, .86, [scarf]))
    return people, belongings
