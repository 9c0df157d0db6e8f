"""The stores, which take on the look of what they sell."""
from world.colours import AWAY, HOME, PINK, PURPLE, SUN, TEAL, WHITE, WOOD
from world.model import Model
from world.scene import TAP_LAYER, ground_spot, shown, tap_area, template, thing
from world.stadium.buildings import make_lot, menu_view, sparkle, unlock_effect
from world.stadium.crowd import SKINS, make_head
from world.stadium.goods import cap, cup, foam_finger, hotdog, popcorn, shirt, ticket
from world.stadium.money import takings

STORE_TYPES = {"Food01": ("#FFE9C4", HOME, hotdog), "Food02": ("#D8F1F5", TEAL, cup), "Food03": ("#FCE4D4", "#FF9A2E", popcorn),
               "Kit01": ("#DDE6FB", AWAY, cap), "Kit02": ("#FBE0E6", PINK, shirt), "Kit03": ("#E9E0FA", PURPLE, foam_finger),
               "Ticket": ("#FBE9C8", SUN, ticket)}


def make_stores():
    w, d, h = 4.2, 2.8, 2.1
    for kind, (wall, awning, sign) in STORE_TYPES.items():
        m = Model().box((0, 0, 0), (w + .3, .18, d + .3), "#D9D2C8", .05).box((0, .1, 0), (w, h, d), wall, .12)
        m.box((0, h + .05, 0), (w + .3, .28, d + .3), WHITE, .08).box((0, h + .28, 0), (w - .1, .12, d - .1), awning, .04)
        m.box((0, .95, -d / 2 - .02), (w - .9, .85, .12), "#34476B", .05).box((0, .78, -d / 2 - .18), (w - .6, .16, .5), WOOD, .05)
        for k in range(8):
            stripe = Model().box((0, 0, 0), (w / 8, .12, 1.15), WHITE if k % 2 else awning, .03)
            stripe.box((0, -.2, -.55), (w / 8, .28, .1), WHITE if k % 2 else awning, .05)
            m.add(stripe, ((k - 3.5) * w / 8, 1.86, -d / 2 - .42), (-24, 0, 0))
        sign(m, h + .38)
        m.save("stores/" + kind.lower())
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
    for number in range(1, 5):
        name = f"Store{number}"
        upgrades = []
        for line, at, turn in (("counter", (0, 0, 0), 0), ("shelves", (0, 0, 0), 0), ("staff", (.1, .95, -1.28), 180)):
            part = line.capitalize()
            upgrades.append((line, thing(part, at, (0, turn, 0), .8 if line == "staff" else 1, [shown("world/stores/" + line)],
                                         [sparkle((0, 2, 0), 2)])))
        types = [thing(kind, components=[shown("world/stores/" + kind.lower())], active=kind == "Food01") for kind in STORE_TYPES]
        lot = make_lot("store", 4.2, 2.6)
        template(f"buildings/store{number}", thing(name, layer=TAP_LAYER, components=[
            {"type": "ShopBuilding", "areaId": f"Area_Store_W{number}", "builtParent": f"#{name}/Built",
             "lockedParent": f"#{name}/Vacant", "unlockedParticles": f"#{name}/Unlocked",
             "decorationLevels": [{"objectId": "store_" + line, "buildingLevels":
                                   [{"enableList": [f"#{name}/Built/{part['name']}"]}] * 30} for line, part in upgrades],
             "shopTypes": [{"type": kind, "object": f"#{name}/Built/{kind}"} for kind in STORE_TYPES],
             "takings": takings(f"#{name}/Built/Takings")},
            {"type": "NavigationObstacle", "centre": [0, 1, 0], "size": [4.6, 2, 3.2]}], children=[
                thing("Built", layer=TAP_LAYER, components=[tap_area((0, 1.6, -.2), (4.6, 3.2, 3.6))], children=types + [part for _, part in upgrades] + [
                    {"template": "world/money/takings", "name": "Takings", "transform": {"position": [0, 5.1, 0]}},
                    ground_spot(0, 0, 4.4, 3)]),
                lot, unlock_effect((0, 2, 0)), menu_view(4.6, (0, 1.6, 0))]))
