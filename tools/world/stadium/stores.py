"""The stores, whose looks depend on the goods that they sell."""
from world.areas import STORES
from world.colours import AWAY, HOME, ORANGE, PINK, PURPLE, SUN, TEAL, WHITE, WOOD
from world.model import Model
from world.scene import TAP_LAYER, ground_spot, shown, tap_area, template, thing
from world.stadium.buildings import make_lot, menu_view, sparkle, unlock_effect, upgrade_levels
from world.stadium.goods import cap, cup, foam_finger, hotdog, popcorn, shirt, ticket
from world.stadium.money import finger_area, takings
from world.stadium.store_pieces import PIECES, make_store_pieces

# For each kind of goods: the colours of the store's walls and awning, and the model on its roof.
STORE_TYPES = {
    "Food01": ("#FFE9C4", HOME, hotdog), "Food02": ("#D8F1F5", TEAL, cup), "Food03": ("#FCE4D4", ORANGE, popcorn),
    "Kit01": ("#DDE6FB", AWAY, cap), "Kit02": ("#FBE0E6", PINK, shirt), "Kit03": ("#E9E0FA", PURPLE, foam_finger),
    "Ticket": ("#FBE9C8", SUN, ticket)}
WIDE, DEEP, HIGH = 4.2, 2.8, 2.1
COIN_HEIGHT = 4.8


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
    m.save("stores/" + kind.lower())
    goods = Model()
    sign(goods, 0)
    goods.save(f"stores/{kind.lower()}_sign")


# The size of the model on the roof, from each of these levels of the first upgrade on.
SIGN_SIZES = ((0, .68), (2, .79), (3, .9), (5, 1.01), (7, 1.12), (10, 1.24))


def grow(area, built, upgrade):
    """Returns the objects that each level of an upgrade shows."""
    levels = [{"enableList": [f"{built}/{upgrade}"]} for _ in upgrade_levels(area, upgrade)[1:]]
    for piece in PIECES[upgrade]:
        levels[piece.level - 1]["enableList"].append(f"{built}/{piece.name}")
    if upgrade == "store_counter":
        for size, (level, _) in enumerate(SIGN_SIZES):
            if level > 0:
                levels[level - 1]["enableList"].append(f"{built}/Sign{size}")
                levels[level - 1]["disableList"] = [f"{built}/Sign{size - 1}"]
    return {"objectId": upgrade, "buildingLevels": levels}


def make_store(area, meshes):
    name = area.building
    built = f"#{name}/Built"
    houses = [thing(kind, components=[shown("world/stores/" + kind.lower())], active=kind == "Food01")
              for kind in STORE_TYPES]
    signs = [thing(f"Sign{number}", (0, HIGH + .38, 0), scale=size, active=number == 0, children=[
        thing(kind, components=[shown(f"world/stores/{kind.lower()}_sign")], active=kind == "Food01")
        for kind in STORE_TYPES]) for number, (_, size) in enumerate(SIGN_SIZES)]
    upgrades = [upgrade.name for upgrade in area.upgrades if upgrade.name in PIECES]
    brought = [thing(upgrade, children=[sparkle((0, 2.4, -1), 2)]) for upgrade in upgrades]
    brought += [thing(piece.name, piece.at, (0, piece.turn, 0), piece.scale,
                      [shown(meshes[piece.name], castsShadow=False)]) for upgrade in upgrades for piece in PIECES[upgrade]]
    building = {
        "type": "ShopBuilding", "areaId": area.name, "builtParent": built,
        "lockedParent": f"#{name}/Vacant", "unlockedParticles": f"#{name}/Unlocked",
        "decorationLevels": [grow(area, built, upgrade) for upgrade in upgrades],
        "shopTypes": [{"type": kind, "object": f"{built}/{place}{kind}"} for kind in STORE_TYPES
                      for place in ("", *[sign["name"] + "/" for sign in signs])],
        "takings": takings(built + "/Takings")}
    coin = {"template": "world/money/takings", **thing("Takings", (0, COIN_HEIGHT, 0)),
            "override": {"Coin/BoxCollider": finger_area(4.9, 2.3, COIN_HEIGHT * .73 + 1.6)}}
    template("buildings/" + name.lower(), thing(name, layer=TAP_LAYER, components=[
        building, {"type": "NavigationObstacle", "centre": [0, 1, 0], "size": [4.6, 2, 3.2]}], children=[
            thing("Built", layer=TAP_LAYER, components=[tap_area((0, 1.6, -.2), (4.6, 3.2, 3.6))],
                  children=[*houses, *signs, *brought, coin, ground_spot(0, 0, 4.4, 3)]),
            make_lot("store", 4.2, 2.6, -area.turn), unlock_effect((0, 2, 0)),
            menu_view(4.6, (0, 1.6, 0), area.turn)]))


def make_stores():
    for kind in STORE_TYPES:
        make_house(kind)
    meshes = make_store_pieces()
    for area in STORES:
        make_store(area, meshes)
