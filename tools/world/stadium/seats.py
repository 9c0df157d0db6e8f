"""Builds stands from blocks of seats."""
import random
from dataclasses import dataclass, field, replace

from world.colours import CONCRETE, CREAM, WHITE, mix
from world.model import Model
from world.scene import STANDS_LAYER, TAP_LAYER, shown, tap_area, template, thing
from world.shapes import rounded
from world.stadium.buildings import make_lot, menu_view, sparkle, unlock_effect, upgrade_levels
from world.stadium.crowd import make_crowd
from world.stadium.stand_pieces import BULB, piece

SEAT = .8
LAMP_GAP = .36


@dataclass
class Block:
    upgrade: str
    width: float
    middle: float
    first_row: int
    rows: int
    # The colours of its seats, which alternate if there are two.
    colours: tuple
    # The level at which seats in these colours replace the bare planks, unless the stand has a frame.
    seats_level: int = 1
    # The decorations, as pairs of the level at which they appear and the object.
    pieces: list = field(default_factory=list)
    has_wall: bool = False
    # The share of the seats that is filled at once; 0 for the stand's.
    first_part: float = 0
    # Steps that extend the block at both ends, as pairs of the level at which they appear and the width of each.
    wings: tuple = ()

    def rows_at(self, step, deep):
        """Returns the height, the front edge and the number of each row."""
        return [(.55 + row * step, row * deep, row) for row in range(self.first_row, self.first_row + self.rows)]

    def columns(self):
        count = int((self.width - .3) / SEAT)
        return [(k, (k - (count - 1) / 2) * SEAT) for k in range(count)]


def make_planks(block, step, deep):
    """Creates the rows of planks. They face -z, and the first row of the stand is at z = 0."""
    m, width = Model(), block.width
    for top, z, _ in block.rows_at(step, deep):
        m.box((0, 0, z + deep / 2), (width, top, deep + .02), CONCRETE, .05)
        m.box((0, top, z + .55 * deep), (width - .24, .14, .4), "#E3AC6C", .03)
    if block.first_row == 0:
        m.box((0, 0, -.12), (width, 1.0, .22), "#FFF3DC", .06).box((0, .95, -.12), (width + .02, .12, .3), WHITE, .04)
    if block.has_wall:
        end = block.first_row + block.rows
        m.box((0, 0, end * deep + .1), (width, .55 + end * step + .35, .2), CREAM, .06)
    return m


def landing(block, step, deep):
    """Creates the colliders that balls land on: a flat step for each row, with an edge that keeps the ball there."""
    edge_height, edge_depth = .35, .1
    boxes = []
    for top, z, _ in block.rows_at(step, deep):
        for height, depth in (top, deep), (top + edge_height, edge_depth):
            boxes.append({"type": "BoxCollider", "centre": rounded([0, height / 2, z + depth / 2]),
                          "size": rounded([block.width, height, depth])})
    return thing("Landing", layer=STANDS_LAYER, components=boxes)


def make_shells(block, step, deep):
    """Creates the coloured seats on the planks, and a strip in their colour below the feet."""
    m = Model()
    for top, z, row in block.rows_at(step, deep):
        m.box((0, top - .02, z + .16 * deep), (block.width - .02, .04, deep * .3), mix(block.colours[0], WHITE, .45), .01)
        for k, x in block.columns():
            colour = block.colours[(k // 4 + row // 2) % len(block.colours)]
            m.box((x, top, z + .55 * deep), (.66, .18, .52), colour, .05)
            m.box((x, top + .1, z + .55 * deep + .24), (.66, .52, .12), colour, .05)
    return m


def make_lamps(block, part, middle, mesh, step, deep):
    """Returns lamps along the outer edge of a block: on the wall in front of its first row, or on the one behind its last."""
    end = block.first_row + block.rows
    height, z = (1.14, -.12) if block.first_row == 0 else (1.0 + end * step, end * deep + .1)
    count = int(block.width / LAMP_GAP) if block.first_row == 0 or block.has_wall else 0
    return [piece(f"{part}Lamp{k + 1}", mesh, (middle + (k - (count - 1) / 2) * LAMP_GAP, height, z)) for k in range(count)]


def spread(things, first, last):
    """Spreads the objects over the levels from the first to the last. The early ones follow each other more quickly."""
    return [(first + int((last - first) * (number / (len(things) - 1)) ** 1.5), one) for number, one in enumerate(things)]


def make_wings(block):
    """Returns the name, first level, middle and shape of each wing, as a block of its own."""
    wings, end = [], block.width / 2
    for number, (level, width) in enumerate(block.wings):
        shape = replace(block, width=width, seats_level=max(level, block.seats_level))
        wings += [(f"{side}{number + 1}", level, way * (end + width / 2), shape)
                  for side, way in (("Left", -1), ("Right", 1))]
        end += width
    return wings


def make_stand(area, wide, step, deep, blocks, full_level=24, first_part=.6, frame=(), extras=(), view=0):
    """Writes a stand. The frame is what stands there as soon as the player has bought the stand, such as all planks, which
    then wait for seats and people. Without a frame, each block brings its own planks, and later its seats.
    Each level of a block brings more people, up to the full level; first_part is the share that comes with its first level.
    Their scarves and the things that they wave keep appearing up to the last level. The view is the width that the menu
    shows; 0 for the whole stand."""
    if missing := {upgrade.name for upgrade in area.upgrades} - {block.upgrade for block in blocks}:
        raise SystemExit(f"stands.py: {area.name} has no place for {', '.join(sorted(missing))}")
    lamp = Model().ball((0, 0, 0), .14, sides=7, **BULB).save("stands/lamp")
    name = area.building
    # Set the seed for each stand, so that changes elsewhere don't change its people.
    random.seed(name)
    rows = max(block.first_row + block.rows for block in blocks)
    turn = -area.turn / 90 * 40 if abs(area.turn) == 90 else 0
    built, decorations, crowds, meshes = [], [], [], {}

    def save(make, shape, ending):
        # Parts that look the same share their meshes.
        look = (make, shape.width, shape.first_row, shape.rows, shape.colours)
        if look not in meshes:
            meshes[look] = make(shape, step, deep).save(f"stands/{name.lower()}_{ending.lower()}")
        return meshes[look]

    for block in blocks:
        short = block.upgrade[-2:].upper()
        seats = [row["totalMisc"] for row in upgrade_levels(area, block.upgrade)]
        last_level = len(seats) - 1
        brought, belongings, lamps = list(block.pieces), [], []
        parts = [("", 1, 0, block), *make_wings(block)]
        for part, level, middle, shape in parts:
            mesh = f"{short}_{part}" if part else short
            if part:
                brought.append((level, thing(part, (middle, 0, 0), components=[shown(save(make_planks, shape, mesh))],
                                             children=[landing(shape, step, deep)])))
            if not frame:
                shells = save(make_shells, shape, mesh + "_seats")
                brought.append((shape.seats_level, piece(part + "Seats", shells, (middle, 0, 0))))
            places = [(middle + x, top + .16, z + .45 * deep)
                      for top, z, _ in shape.rows_at(step, deep) for _, x in shape.columns()]
            # Fill each part before wider steps appear.
            full = min([later for _, later, *_ in parts if later > level], default=full_level)
            people, things = make_crowd(part, places, turn, (level, full), block.first_part or first_part)
            brought += people
            belongings += things
            lamps += make_lamps(shape, part, middle, lamp, step, deep)
        if lamps:
            # Lamps are easy to see, so they start while seats are still empty.
            brought += spread(lamps, 10, 70)
        brought += spread(belongings, full_level + 1, last_level)
        brought.sort(key=lambda entry: entry[0])
        path = f"#{name}/Built/{short}"
        height = .55 + (block.first_row + block.rows) * step
        mesh = save(make_shells, block, short + "_seats") if frame else save(make_planks, block, short)
        built.append(thing(short, (block.middle, 0, 0), components=[shown(mesh)], children=[
            thing("Crowd", children=[one for _, one in brought]), landing(block, step, deep),
            sparkle((0, height, (block.first_row + block.rows / 2) * deep), block.width)]))
        decorations.append({"objectId": block.upgrade, "buildingLevels": [{"enableList": [path]}] * last_level})
        crowds.append({"objectId": block.upgrade,
                       "crowdLevels": [f"{path}/Crowd/{one['name']}" for _, one in brought],
                       "seats": [seats[level] for level, _ in brought]})
    height = .55 + rows * step + .6
    middle = [0, height / 2, rows * deep / 2]
    lot = make_lot(name.lower(), wide, max(rows * deep, 2.2), -area.turn)
    lot["transform"] = {"position": [0, 0, round(rows * deep / 2, 3)]}
    template("buildings/" + name.lower(), thing(name, layer=TAP_LAYER, components=[
        {"type": "Stands", "areaId": area.name, "builtParent": f"#{name}/Built", "lockedParent": f"#{name}/Vacant",
         "unlockedParticles": f"#{name}/Unlocked", "decorationLevels": decorations, "crowds": crowds},
        {"type": "NavigationObstacle", "centre": rounded(middle), "size": rounded([wide, height, rows * deep])},
        *extras],
        # Make the area for taps higher than the seats, to include the people.
        children=[thing("Built", layer=TAP_LAYER, children=[*frame, *built], components=[
            tap_area((0, height / 2 + .5, rows * deep / 2), (wide, height + 1, rows * deep))]),
                  lot, unlock_effect((0, 2, rows * deep / 2), wide),
                  menu_view(view or wide, (0, 1, rows * deep / 2), area.turn)]))
