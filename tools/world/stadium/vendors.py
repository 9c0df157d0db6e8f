"""The vendors, who walk near the stands."""
from itertools import cycle

from world.areas import VENDORS
from world.colours import CREAM, HOME, SUN, WHITE
from world.model import Model
from world.scene import TAP_LAYER, shown, template, thing
from world.stadium.buildings import unlock_effect
from world.stadium.money import PITCH, PLATE_DROP, finger_area, takings, towards_camera
from world.stadium.vendor_goods import VENDOR_GOODS

# The looks of vendors: the fan model, the corner where they start, and their speed. The choice depends on the goods, so
# that a new vendor doesn't change the others.
LOOKS = [(7, 2, 1.25), (2, 1, .9), (4, 0, 1.1)]
# How much larger than fans vendors are, so that they stand out.
SIZE = 1.2


def find_corners(reach):
    """Returns the points between which a vendor walks, along the x axis of their area."""
    return [(-reach, 0, -.15), (reach, 0, -.15), (reach, 0, .15), (-reach, 0, .15)]


def make_tray():
    """Creates a vendor's tray, with the string that holds the plate above."""
    m = Model().box((0, .68, .62), (1.08, .16, .66), SUN, .05).box((0, .78, .62), (.96, .08, .54), "#FFF0C8", .03)
    m.box((0, .66, .95), (1.1, .26, .05), HOME, .02)
    for side in (-1, 1):
        m.box((side * .34, .74, .16), (.07, .07, .7), HOME, .02, (-34, 0, 0))
    return m.rod((-.24, .6, -.34), .035, 2.1, WHITE, 5)


def make_vendor(area, tray, goods, look, first, speed):
    """Writes a vendor. The goods are on the tray, and also float above on a plate that always faces the viewer."""
    colour, _ = area.picture
    corners = find_corners(area.reach)
    plate_height = area.coin_height - PLATE_DROP
    # The coin covers the plate with the goods. Its area for taps reaches down to the feet and is wider than a thumb, because
    # a walking vendor is hard to hit.
    thumb = finger_area(4.4, 2.3, area.coin_height * .73 + .6)
    sold = shown(goods, castsShadow=False)
    on_tray = thing("Goods", (0, 1.12, .62), (0, 180, 0), .55, [sold])
    # In front of the crowd, and always facing the viewer.
    balloon = thing("Balloon", turn=(0, -area.turn, 0), components=[{"type": "DontRotate"}], children=[
        thing("Plate", towards_camera(10, (0, plate_height, 0)), (PITCH, 0, 0), components=[
            shown("world/vendors/plate", colour=colour, castsShadow=False)]),
        thing("Goods", towards_camera(12, (0, plate_height, 0)), scale=1.15, components=[sold])])
    name = area.building
    figure = thing("Figure", corners[first], layer=TAP_LAYER, components=[
        {"type": "NavigationAgent", "speed": speed, "acceleration": 6, "stoppingDistance": .1, "radius": .35,
         "height": 2},
        {"type": "BoxCollider", "isTrigger": True, "centre": [0, 1.5, 0], "size": [1.8, 3.6, 1.8]}], children=[
            thing("Body", scale=SIZE, children=[
                {"template": f"world/fans/fan{look}", "name": "Model"},
                thing("Tray", components=[shown(tray, castsShadow=False)]), on_tray]), balloon,
            # Don't rotate the coin with the vendor. Otherwise, the player would sometimes only see its edge.
            {"template": "world/money/takings", **thing("Takings", (0, area.coin_height, 0), (0, -area.turn, 0), components=[
                {"type": "DontRotate"}]), "override": {"Coin/BoxCollider": thumb}},
            unlock_effect((0, 1, 0))])
    template("buildings/" + name.lower(), thing(name, components=[
        {"type": "ConcessionDude", "areaId": area.name, "builtParent": f"#{name}/Built",
         "unlockedParticles": f"#{name}/Built/Figure/Unlocked",
         "walkPoints": [f"#{name}/Points/{(first + k) % 4 + 1}" for k in range(4)],
         "takings": takings(f"#{name}/Built/Figure/Takings")}], children=[
            thing("Built", children=[figure]),
            # Fans can't walk on this kind of ground, so they pass the vendor at a distance.
            thing("Points", components=[{"type": "NavigationSurface", "size": [2 * area.reach + 1.5, 1.5], "area": 2}],
                  children=[thing(str(k + 1), at) for k, at in enumerate(corners)])]))


def make_vendors():
    tray = make_tray().save("vendors/tray")
    # White, so that each vendor can have their own colour.
    plate = Model().rod((0, 0, .2), 1, .12, CREAM, 16, (-90, 0, 0), footColour=CREAM)
    plate.rod((0, 0, .05), .86, .12, WHITE, 16, (-90, 0, 0), footColour=WHITE).save("vendors/plate")
    looks = dict(zip(VENDOR_GOODS, cycle(LOOKS)))
    for area in VENDORS:
        _, goods = area.picture
        make_vendor(area, tray, VENDOR_GOODS[goods]().save("vendors/" + goods), *looks[goods])
