"""The dugouts, where the batting team waits: shelters with benches, and a circle for the next batter."""
from world.colours import BLUE, CREAM, ORANGE, RED, SUN, TRUNK, WHITE
from world.match.layout import DECK, DUGOUT, SEAT, SEATS, arc, ground
from world.model import Model
from world.scene import shown, thing


# The wall behind the last row.
BACK = -3.86


def line_up(name, side):
    """The batters who wait move up from the last seat to the first. Batters who are out take the seats that become free."""
    seats = [ground((side * x, z)) for x, z in SEATS]
    look = "dugout_home" if side < 0 else "dugout_away"
    return thing(name, (side * DUGOUT[0], 0, DUGOUT[1]), turn=(0, side * 22, 0), components=[dict(
        type="BattingLineUp", numSpaces=9, spacing=SEAT, path=f"#Field/{name}Path", onDeckArea=f"#Field/{name}Deck",
        outPos=f"#Field/{name}Bench", animName="Sitting", deckAnim="Bat_Idle01")]), [
        thing(f"{name}Path", components=[dict(type="SplinePath", waypoints=[dict(position=seat) for seat in seats])]),
        thing(f"{name}Deck", ground((side * DECK[0], DECK[1])), components=[shown("world/match/deck")]),
        thing(f"{name}Bench", children=[thing(f"Seat{index + 1}", seat) for index, seat in enumerate(seats[:-4:-1])]),
        thing(f"{name}Dugout", components=[shown(f"world/match/{look}")], children=[
            # People who walk around the dugout must not walk through the awning.
            thing("Back", (side * (DUGOUT[0] - .2), 0, BACK + .3), components=[obstacle(5.35, .7)]),
            thing("End", (side * 8.2, 0, DUGOUT[1]), components=[obstacle(.1, 3.1)])])]


def obstacle(wide, deep):
    return dict(type="NavigationObstacle", centre=[0, .5, 0], size=[wide, 1, deep])


def make_benches(dugout, side):
    wood = "#F0BE78"
    for x, z, wide, deep in ((5.52, -6.38, 4.1, .56), (5.8, -4.48, 3.5, .56), (7.72, -5.43, .56, 2.46)):
        dugout.block((side * x, .34, z), (wide, .13, deep), wood)
    for x, z in ((3.65, -6.38), (5.5, -6.38), (7.6, -6.38), (4.3, -4.48), (5.9, -4.48), (7.6, -4.48)):
        dugout.block((side * x, .15, z), (.16, .28, .42), TRUNK, .02)


def make_shelter(dugout, side, colour):
    """Neither the wall nor the awning may hide the people on the benches: the wall is lower than their heads, and the awning
    ends behind them."""
    middle, back = DUGOUT[0], BACK
    dugout.block((side * middle, .6, back), (4.95, 1.2, .16), "#FFE9C4")
    dugout.block((side * middle, 1.05, back - .1), (4.95, .12, .06), colour, .02)
    dugout.block((side * 8.2, .5, -5.2), (.14, 1, 2.8), colour)
    dugout.block((side * 8.2, 1.02, -5.2), (.24, .12, 2.85), SUN)
    for x in (3.4, middle, 8.16):
        dugout.rod((side * x, 0, back), .07, 2.25, WHITE)
    stripes, wide = 11, 5.2 / 11
    for stripe in range(stripes):
        x = side * (middle + (stripe - (stripes - 1) / 2) * wide)
        paint = CREAM if stripe % 2 else colour
        dugout.block((x, 2.3, back + .06), (wide + .01, .12, 1), paint, .03, (-14, 0, 0))
        dugout.block((x, 2.09, back - .44), (wide + .01, .26, .08), paint, .03)


def make_dugout(name, side, colour):
    middle, deep = side * DUGOUT[0], DUGOUT[1]
    dugout = Model().block((middle, .02, deep), (4.95, .05, 3.5), CREAM, .02)
    dugout.block((middle, .04, deep), (4.75, .05, 3.3), "#C98D5B", .02)
    make_benches(dugout, side)
    make_shelter(dugout, side, colour)
    # Bats that lean on the free end of the wall, and drinks in front of it.
    for bat in range(3):
        dugout.lathe((side * (3.62 + .26 * bat), .2, -4.12),
                     [(0, -.12), (.065, -.1), (.045, .1), (.1, .75), (.1, 1), (0, 1.08)], "#E9B675", 8, (10, 0, 0))
    dugout.rod((side * 3.72, .05, -5), .3, .7, ORANGE, 12).rod((side * 3.72, .73, -5), .33, .15, WHITE, 12)
    dugout.save(f"match/dugout_{name}")


def make_dugouts():
    make_dugout("home", -1, RED)
    make_dugout("away", 1, BLUE)
    deck = Model().flat(arc(.85, 0, 360, 32, (0, 0))[:-1], WHITE, .03)
    deck.flat(arc(.74, 0, 360, 32, (0, 0))[:-1], "#EBB47F", .035).save("match/deck")
