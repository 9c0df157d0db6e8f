"""The training facility."""
from world.areas import TRAINING
from world.colours import AWAY, BOARD, HOME, NAVY, PURPLE, SUN, WHITE
from world.model import Model
from world.scene import TAP_LAYER, ground_spot, shown, tap_area, template, text, thing
from world.stadium.buildings import menu_view, sparkle, unlock_effect


def make_training():
    m = Model().box((0, 0, 0), (6.6, .2, 4.6), "#D9D2C8", .06).box((0, .1, .4), (6, 2.2, 3.4), "#FFF4E0", .14)
    m.box((0, 2.2, .4), (6.3, .3, 3.7), PURPLE, .1)
    m.part("Cylinder", (0, 2.45, .4), (2.7, 5.8, 2.7), PURPLE, (0, 0, 90), sides=20, rounding=.08, footColour=PURPLE)
    for x in (-1.9, 0, 1.9):
        m.part("Cylinder", (x, 2.45, .4), (2.86, .32, 2.86), WHITE, (0, 0, 90), sides=20, footColour=WHITE)
    m.box((0, .1, -1.32), (1.5, 1.6, .14), "#34476B", .05)
    for x in (-2, 2):
        m.box((x, .95, -1.32), (1.2, .8, .12), "#8FD0F2", .05)
    for side in (-1, 1):
        m.lathe((0, 4.55, .1), [(0, -1.5), (.1, -1.48), (.08, -1.3), (.1, -.6), (.22, .8), (.24, 1.35), (0, 1.5)],
                "#EDB878", 10,
                (0, 0, side * 52))
    m.ball((0, 5.35, -.25), .42, WHITE, sides=12)
    m.save("training/house")
    board = Model().box((0, 0, 0), (4.4, 1.5, .25), NAVY, .12).box((0, .12, -.12), (4.1, 1.26, .06), BOARD, .03)
    board.save("training/board")
    nets = Model()
    for k in range(3):
        nets.box((-2.6 + k * .9, 0, -2.1), (.1, 1.3, .1), WHITE, .03)
    nets.box((-1.7, 1.2, -2.1), (1.9, .1, .1), WHITE, .03).box((-1.7, .1, -2.1), (1.8, 1.1, .03), "#BFE0F5", .01)
    for k in range(5):
        nets.ball((-.4 + k * .18, .12, -2.2 + .12 * (k % 2)), .13, WHITE, sides=7)
    nets.save("training/coaches")
    lockers = Model()
    for k, colour in enumerate((HOME, AWAY, SUN)):
        lockers.box((1.7 + k * .55, 0, -1.75), (.5, 1.3, .4), colour, .05)
        lockers.box((1.7 + k * .55, .9, -1.96), (.3, .06, .04), WHITE, .01)
    lockers.save("training/lockers")
    name = TRAINING.building
    template("buildings/" + name.lower(), thing(name, layer=TAP_LAYER, components=[
        {"type": "TrainingBuilding", "areaId": TRAINING.name, "builtParent": f"#{name}/Built",
         "unlockedParticles": f"#{name}/Unlocked", "skillPoints": f"#{name}/Built/Board/Points",
         "decorationLevels": [{"objectId": "training_" + line, "buildingLevels":
                               [{"enableList": [f"#{name}/Built/{line.capitalize()}"]}] * 18}
                              for line in ("coaches", "lockers")]},
        tap_area((0, 2, 0), (6.6, 4, 4.6)),
        {"type": "NavigationObstacle", "centre": [0, 2, 0], "size": [6.6, 4, 4.6]}], children=[
            thing("Built", components=[shown("world/training/house")], children=[
                thing("Coaches", components=[shown("world/training/coaches")], children=[sparkle((-1.7, 2, -2), 2)]),
                thing("Lockers", components=[shown("world/training/lockers")], children=[sparkle((2.2, 2, -2), 2)]),
                # Hang the board high enough that nobody hides it.
                thing("Board", (0, 2.3, -1.6), (24, 0, 0), components=[shown("world/training/board")], children=[
                    thing("Points", (0, .75, -.17), components=[text("", 1.25, "#FFE08A", room=[3.9, 1.3])])]),
                ground_spot(0, 0, 6.4, 4.4)]),
            unlock_effect((0, 3, 0)), menu_view(6.6, (0, 2.2, 0), TRAINING.turn)]))
