"""The stores, which take on the look of what they sell."""
from world.colours import AWAY, HOME, ORANGE, PINK, PURPLE, SUN, TEAL, WHITE, WOOD
from world.model import Model
from world.scene import TAP_LAYER, ground_spot, shown, tap_area, template, thing
from world.stadium.buildings import make_lot, menu_view, sparkle, unlock_effect
from world.stadium.crowd import SKINS, make_head
from world.stadium.goods import cap, cup, foam_finger, hotdog, popcorn, shirt, ticket
from world.stadium.money import takings

# What a store sells: its walls, its awning and what stands on its roof.
STORE_TYPES = {
    "Food01": ("#FFE9C4", HOME, hotdog), "Food02": ("#D8F1F5", TEAL, cup), "Food03": ("#FCE4D4", ORANGE, popcorn),
    "Kit01": ("#DDE6FB", AWAY, cap), "Kit02": ("#FBE0E6", PINK, shirt), "Kit03": ("#E9E0FA", PURPLE, foam_finger),
    "Ticket": ("#FBE9C8", SUN, ticket)}
WIDE, DEEP, HIGH = 4.2, 2.8, 2.1


def make_house(kind):
    wall, awning, sign = STORE_TYPES[kind]
    front = -DEEP / 2
    m = Model().box((0, 0, 0), (WIDE + .3, .18, DEEP + .3), "#D9D2C8", .05)
    m.box((0, .1, 0), (WIDE, HIGH, DEEP), wall, .12)
    m.box((0, HIGH + .05, 0), (WIDE + .3, .28, DEEP + .3), WHITE, .08)
    m.box((0, HIGH + .28, 0), (WIDE - .1, .12, DEEP - .1), awning, .04)
    m.box((0, .95, front - .02), (WIDE - .9, .85, .12), "#34476B", .05)
    m.box((0, .78, front - .18), (WIDE - .6, .16, .5), WOOD, .05)
    for k in range(8):
        colour = WHITE if k % 2 else awning
        stripe = Model().box((0, 0, 0), (WIDE / 8, .12, 1.15), colour, .03)
        stripe.box((0, -.2, -.55), (WIDE / 8, .28, .1), colour, .05)
        m.add(stripe, ((k - 3.5) * WIDE / 8, 1.86, front - .42), (-24, 0, 0))
    sign(m, HIGH + .38)
    m.save("stores/" + kind.lower())


def make_upgrades():
    """What the upgrades bring. All stores share the meshes."""
    counter = Model()
    for x, colour in ((-1.15, SUN), (-.4, HOME), (.4, TEAL), (1.15, WHITE)):
        counter.box((x, .94, -1.6), (.24, .26, .24), colour, .05)
    counter.save("stores/counter")
    shelves = Model()
    for x in (-2.45, 2.45):
        shelves.box((x, 0, -.9), (.5, .5, .7), WOOD, .05).box((x, .5, -.9), (.42, .4, .6), "#E9AE70", .05)
    shelves.save("stores/shelves")
    staff = Model()
    staff.standing("Cylinder", (0, 0, 0), (.66, .66, .56), WHITE, sides=9, top=.62, rounding=.1)
    make_head(staff, (0, .56, 0), SKINS[3], HOME, None)
    staff.save("stores/staff")


def place_upgrades():
    return [thing(name, at, (0, turn, 0), scale, [shown("world/stores/" + name.lower())], [sparkle((0, 2, 0), 2)])
            for name, at, turn, scale in (("Counter", None, 0, 1), ("Shelves", None, 0, 1),
                                          ("Staff", (.1, .95, -1.28), 180, .8))]


def make_store(number):
    name = f"Store{number}"
    built = f"#{name}/Built"
    houses = [thing(kind, components=[shown("world/stores/" + kind.lower())], active=kind == "Food01")
              for kind in STORE_TYPES]
    upgrades = place_upgrades()
    decorations = [{"objectId": "store_" + part["name"].lower(),
                    "buildingLevels": [{"enableList": [f"{built}/{part['name']}"]}] * 30} for part in upgrades]
    building = {
        "type": "ShopBuilding", "areaId": f"Area_Store_W{number}", "builtParent": built,
        "lockedParent": f"#{name}/Vacant", "unlockedParticles": f"#{name}/Unlocked",
        "decorationLevels": decorations,
        "shopTypes": [{"type": kind, "object": f"{built}/{kind}"} for kind in STORE_TYPES],
        "takings": takings(built + "/Takings")}
    coin = {"template": "world/money/takings", "name": "Takings", "transform": {"position": [0, 5.1, 0]}}
    template(f"buildings/store{number}", thing(name, layer=TAP_LAYER, components=[
        building, {"type": "NavigationObstacle", "centre": [0, 1, 0], "size": [4.6, 2, 3.2]}], children=[
            thing("Built", layer=TAP_LAYER, components=[tap_area((0, 1.6, -.2), (4.6, 3.2, 3.6))],
                  children=[*houses, *upgrades, coin, ground_spot(0, 0, 4.4, 3)]),
            make_lot("store", 4.2, 2.6), unlock_effect((0, 2, 0)), menu_view(4.6, (0, 1.6, 0))]))


def make_stores():
    for kind in STORE_TYPES:
        make_house(kind)
    make_upgrades()
    for number in range(1, 5):
        make_store(number)
