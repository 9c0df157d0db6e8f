"""The parts that all buildings have: effects, the camera for their menu, and the empty lot before they are built."""
import math

from world.areas import AREAS
from world.colours import CREAM, NAVY, SUN, WHITE, WOOD, WOOD_DARK
from world.files import read_tuning
from world.model import Model
from world.scene import TAP_LAYER, shown, tap_area, template, text, thing
from world.shapes import apply, matrix, rectangle


def upgrade_levels(area, upgrade):
    """Returns the rows of an area's upgrade in the tuning data: one for each level, starting with level 0."""
    return [row for row in read_tuning()["MetaDataStorageIdleBaseballArea" + area.table] if row["itemId"] == upgrade]


def sparkle(at, wide):
    """A burst of confetti for each purchase."""
    particles = {"type": "ParticleSystem", "duration": .3, "loops": False, "burst": 40, "lifetime": 1.1, "speed": 6,
                 "spread": 50, "gravity": .9, "startColour": SUN, "startSize": .45, "endSizePart": .3, "fades": False,
                 "radius": wide / 3}
    return thing("Sparkle", at, components=[particles, {"type": "UpgradeParticleHelper"}])


def unlock_effect(at, wide=4.5):
    return thing("Unlocked", at, components=[
        {"type": "ParticleSystem", "duration": .6, "loops": False, "burst": 50, "rate": 40, "lifetime": 1.7,
         "speed": 9,
         "spread": 40, "gravity": 1, "startColour": "#FFFFFF", "startSize": .8, "fades": False, "endSizePart": .3,
         "radius": wide / 3, "sprite": "world/scenery/star"}])


def menu_view(wide, middle, yaw=0):
    """Creates the camera that shows a building below its open menu. It looks in the same direction as the stadium's camera.
    The yaw is the building's rotation."""
    pitch, breadth, distance, down = 43, 3.5 + wide * 1.35, 60, .52
    s, c = math.sin(math.radians(pitch)), math.cos(math.radians(pitch))
    way = apply(matrix((0, -yaw, 0)), [0, s * distance + c * breadth * down, -c * distance + s * breadth * down])
    return thing("MenuView", [a + b for a, b in zip(middle, way)], (pitch, -yaw, 0), active=False, components=[
        {"type": "VirtualCamera", "priority": 20, "orthographicSize": round(breadth * 8 / 9, 2), "nearClipPlane": 1,
         "farClipPlane": 260}])


def place_buildings():
    """Writes the template with all areas at their positions, which the scene places."""
    template("buildings/areas", thing("Areas", children=[
        {"template": "world/buildings/" + area.building.lower(),
         **thing(area.building, (area.place[0], 0, area.place[1]), (0, area.turn, 0), area.scale)} for area in AREAS]))


def make_lot(name, wide, deep, sign_turn=0):
    """Creates an area that is still for sale: an empty lot with a board that shows the area's name."""
    m = Model()
    w, d = wide / 2, deep / 2
    m.flat(rectangle(-w - .3, -d - .3, w + .3, d + .3, .6), "#C98D5B", .03)
    m.flat(rectangle(-w, -d, w, d, .5), "#E0AF7C", .04)
    count = max(2, int(wide / 1.25))
    for k in range(count):
        x = (k - (count - 1) / 2) * wide / count
        for z in (-d + .2, d - .2):
            m.flat(rectangle(x - .35, z - .07, x + .35, z + .07), WHITE, .05)
    things = Model().box((1.6, 0, .2), (1.0, .35, .45), WOOD, .05, (0, 25, 0))
    things.box((1.6, .35, .2), (1.0, .3, .4), "#E9AE70", .05, (0, 60, 0))
    for x, z in ((-1.8, .3), (-1.2, -.4)):
        things.box((x, 0, z), (.5, .08, .5), "#E8663A", .03)
        things.standing("Cylinder", (x, .06, z), (.4, .55, .4), "#F5773F",
                                                                   sides=8, top=.2, rounding=.03)
    m.save(f"lots/{name}_ground")
    things.save("lots/things")
    tools = [thing("Things", (w - 2.5, 0, 0), components=[shown("world/lots/things")])] if wide > 5 else []
    # On a lot beside the field, the board is turned and wider than the lot. Move it away from the dugout, which would cover it.
    board = thing("Board", (0, 0, .45 if abs(sign_turn) == 90 else 0), (0, sign_turn, 0))
    # Keep the area for taps as flat as the lot, so that it doesn't cover objects behind it.
    return thing("Vacant", layer=TAP_LAYER, components=[
        shown(f"world/lots/{name}_ground"), tap_area((0, .1, 0), (wide + .6, .2, deep + .6))],
        children=[*tools, {"template": "world/lots/board", **board}])


def make_board():
    """Writes the board with the building's name, which stands on each empty lot."""
    wide, high = 4.7, 1.3
    # The board leans back, because the camera looks down on it.
    lean = (24, 0, 0)
    model = Model()
    for x in (-1.6, 1.6):
        model.rod((x, 0, .3), .11, 1.2, WOOD_DARK, 6)
    face = Model().box((0, 0, 0), (wide, high, .2), SUN, .12)
    face.box((0, .1, -.1), (wide - .24, high - .2, .06), CREAM, .03)
    model.add(face, (0, .9, -.1), lean).save("lots/sign")
    template("lots/board", thing("Board", layer=TAP_LAYER, components=[
        {"type": "Sign"}, tap_area((0, 1.4, .2), (wide, 1.8, 1)), shown("world/lots/sign")], children=[
            thing("Name", (0, 1.55, -.05), lean, components=[text("", .78, NAVY, room=[wide - .5, .95])])]))
