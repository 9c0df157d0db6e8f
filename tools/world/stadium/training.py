"""The training facility."""
from world.areas import TRAINING
from world.colours import AWAY, BOARD, CREAM, HOME, NAVY, PURPLE, SUN, TEAL, WHITE
from world.model import Model
from world.scene import TAP_LAYER, ground_spot, shown, tap_area, template, text, thing
from world.stadium.buildings import menu_view, sparkle, unlock_effect, upgrade_levels
from world.stadium.store_pieces import make_worker

# The objects that the upgrades add, each with its level, name and position.
COACHES = [(1, "Coach1", (-3.1, 0, -2.2)), (3, "Coach2", (-.75, 0, -2.5))]
LOCKERS = [(level, f"Locker{k + 1}", (1.15 + k * .56, 0, -1.85)) for k, level in enumerate((1, 2, 4, 7, 10))]


def grow(built, upgrade, pieces):
    """Returns what each level of an upgrade shows. The first level also shows the object with the upgrade's name."""
    upgrade_id = "training_" + upgrade.lower()
    levels = [{"enableList": [built + upgrade]} for _ in upgrade_levels(TRAINING, upgrade_id)[1:]]
    for level, name, _ in pieces:
        levels[level - 1]["enableList"].append(built + name)
    return {"objectId": upgrade_id, "buildingLevels": levels}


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
    # White, so that each locker can have its own colour.
    locker = Model().box((0, 0, 0), (.5, 1.3, .4), WHITE, .05).box((0, .9, -.21), (.3, .06, .04), CREAM, .01)
    locker.save("training/locker")
    trainer = make_worker(SUN, HOME, 2).save("training/trainer")
    name = TRAINING.building
    template("buildings/" + name.lower(), thing(name, layer=TAP_LAYER, components=[
        {"type": "TrainingBuilding", "areaId": TRAINING.name, "builtParent": f"#{name}/Built",
         "unlockedParticles": f"#{name}/Unlocked", "skillPoints": f"#{name}/Built/Board/Points",
         "decorationLevels": [grow(f"#{name}/Built/", "Coaches", COACHES), grow(f"#{name}/Built/", "Lockers", LOCKERS)]},
        tap_area((0, 2, 0), (6.6, 4, 4.6)),
        {"type": "NavigationObstacle", "centre": [0, 2, 0], "size": [6.6, 4, 4.6]}], children=[
            thing("Built", components=[shown("world/training/house")], children=[
                thing("Coaches", components=[shown("world/training/coaches")], children=[sparkle((-1.7, 2, -2), 2)]),
                *[thing(coach, at, (0, 180, 0), 1.1, [shown(trainer, castsShadow=False)]) for _, coach, at in COACHES],
                thing("Lockers", children=[sparkle((2.2, 2, -2), 2)]),
                *[thing(locker, at, scale=1.1, components=[shown("world/training/locker", colour=colour, castsShadow=False)])
                  for (_, locker, at), colour in zip(LOCKERS, (HOME, AWAY, SUN, TEAL, PURPLE))],
                # Hang the board high enough that nobody hides it.
                thing("Board", (0, 2.3, -1.6), (24, 0, 0), components=[shown("world/training/board")], children=[
                    thing("Points", (0, .75, -.17), components=[text("", 1.25, "#FFE08A", room=[3.9, 1.3])])]),
                ground_spot(0, 0, 6.4, 4.4)]),
            unlock_effect((0, 3, 0)), menu_view(6.6, (0, 2.2, 0), TRAINING.turn)]))
