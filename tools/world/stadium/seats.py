"""How a stand is put together from blocks of seats."""
import math
import random

from world.colours import CONCRETE, CREAM, WHITE
from world.model import Model
from world.scene import PEOPLE_LAYER, TAP_LAYER, shown, tap_area, template, thing
from world.shapes import rounded
from world.stadium.buildings import make_lot, menu_view, sparkle, unlock_effect
from world.stadium.crowd import make_crowd


def make_block(width, rows, first_row, step, deep, seat, second_seat=None, back=True):
    """Rows that open towards -z, the first row of the stand at z = 0. Returns the model and its seats' places."""
    m, places = Model(), []
    for r in range(first_row, first_row + rows):
        top = .55 + r * step
        m.box((0, 0, (r + .5) * deep), (width, top, deep + .02), CONCRETE, .05)
        count = int((width - .3) / .8)
        for k in range(count):
            x = (k - (count - 1) / 2) * .8
            colour = second_seat if second_seat and (k // 4 + r // 2) % 2 else seat
            z = (r + .55) * deep
            m.box((x, top, z), (.62, .16, .5), colour, .05)
            m.box((x, top + .1, z + .24), (.62, .5, .12), colour, .05)
            places.append((x, top + .16, (r + .45) * deep))
    if first_row == 0:
        m.box((0, 0, -.12), (width, 1.0, .22), "#FFF3DC", .06).box((0, .95, -.12), (width + .02, .12, .3), WHITE, .04)
    if back:
        end = first_row + rows
        m.box((0, 0, end * deep + .1), (width, .55 + end * step + .35, .2), CREAM, .06)
    return m, places


def landing(width, first, count, step, deep):
    """A ball that comes down among the people lands on this, as high as their chests."""
    middle = first + count / 2
    slope = math.atan2(step, deep)
    return thing("Landing", (0, .75 + middle * step, middle * deep), (-math.degrees(slope), 0, 0), layer=PEOPLE_LAYER,
                 components=[{"type": "BoxCollider", "size": rounded([width, .5, count * deep / math.cos(slope)])}])


def make_stand(name, area, wide, step, deep, blocks, extras=(), sign_turn=0):
    """Blocks: (upgrade, its width, its middle, first row, rows, colours of seats)."""
    # Each stand has its own people, whatever changes elsewhere.
    random.seed(name)
    rows = max(first + count for _, _, _, first, count, _ in blocks)
    built, decorations, crowds, meshes = [], [], [], {}
    for upgrade, width, middle, first, count, seats in blocks:
        short = upgrade[-2:].upper()
        model, places = make_block(width, count, first, step, deep, *seats)
        # Equal blocks share a mesh.
        look = (width, first, seats)
        if look not in meshes:
            meshes[look] = model.save(f"stands/{name.lower()}_{short.lower()}")
        path = f"#{name}/Built/{short}"
        fans = make_crowd(places, sign_turn / 90 * 40 if abs(sign_turn) == 90 else 0)
        height = .55 + (first + count) * step
        children = [thing("Crowd", children=fans), landing(width, first, count, step, deep), sparkle((0, height, (first + count / 2) * deep), width)]
        children += [extra for block, extra in extras if block == upgrade]
        built.append(thing(short, (middle, 0, 0), components=[shown(meshes[look])], children=children))
        decorations.append({"objectId": upgrade, "buildingLevels": [{"enableList": [path]}] * 60})
        crowds.append({"objectId": upgrade, "crowdLevels": [f"{path}/Crowd/{fan['name']}" for fan in fans]})
    height = .55 + rows * step + .6
    middle = [0, height / 2, rows * deep / 2]
    lot = make_lot(name.lower(), wide, max(rows * deep, 2.2), sign_turn)
    lot["transform"] = {"position": [0, 0, round(rows * deep / 2, 3)]}
    # Where seats are still to come, the lot stays to be seen.
    ground = thing("Ground", (0, 0, rows * deep / 2), components=lot["components"][:1])
    template("buildings/" + name.lower(), thing(name, layer=TAP_LAYER, components=[
        {"type": "Stands", "areaId": area, "builtParent": f"#{name}/Built", "lockedParent": f"#{name}/Vacant",
         "unlockedParticles": f"#{name}/Unlocked", "decorationLevels": decorations, "crowds": crowds},
        {"type": "NavigationObstacle", "centre": rounded(middle), "size": rounded([wide, height, rows * deep])}],
        # People rise above the highest seats.
        children=[thing("Built", layer=TAP_LAYER, children=[ground, *built], components=[
            tap_area((0, height / 2 + .5, rows * deep / 2), (wide, height + 1, rows * deep))]),
                  lot, unlock_effect((0, 2, rows * deep / 2), wide),
                  menu_view(wide, (0, 1, rows * deep / 2), -sign_turn)]))
