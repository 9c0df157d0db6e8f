"""The four stands, with their blocks of seats and the decorations that appear as they grow."""
import math

from world.areas import STANDS
from world.colours import AWAY, BOARD, CREAM, HOME, NAVY, PURPLE, SUN, TEAL, WHITE
from world.model import Model
from world.scene import shown, text, thing
from world.stadium.ornaments import floodlight
from world.stadium.seats import Block, make_planks, make_stand
from world.stadium.stand_pieces import add_bulbs, corner_pieces, make_pieces, piece, side_pieces
from world.town_colours import save_for_towns, town_looks


def pair(level, name, mesh, x, y, z, turn=None, scale=None):
    """Returns the same decoration at both ends."""
    return [(level, piece(name + end, mesh, (at, y, z), turn, scale)) for end, at in (("Left", -x), ("Right", x))]


def make_frame(name, blocks, step, deep, more=None):
    """Creates the planks of all blocks, with further parts, which stand there as soon as the player has bought the stand."""
    frame = Model()
    for block in blocks:
        frame.add(make_planks(block, step, deep), (block.middle, 0, 0))
    return thing("Frame", components=[shown(frame.add(more or Model()).save(f"stands/{name}_frame"))])


def make_rail(wide, panels):
    """Creates a rail with painted panels for the back of the south stand."""
    rail = Model().box((0, 0, 0), (wide, .14, .34), SUN, .05)
    gap = wide / panels
    for k in range(panels):
        rail.box(((k - (panels - 1) / 2) * gap, -.72, .12), (gap - .02, .7, .06), (HOME, CREAM)[k % 2], .02)
    return rail


def make_south_stand(area, meshes):
    """Writes the south stand, which the viewer sees from behind. It starts as a few benches, and grows wider and wider."""
    about = (0, 180, 0)
    middle, inner, outer = 6.75, 2.75, 1.95
    wings = ((8, inner), (18, outer))
    ends = middle / 2 + inner + outer
    rails = save_for_towns(make_rail(middle + 2 * inner, 14), "stands/south_rail")
    end_rails = save_for_towns(make_rail(outer, 2), "stands/south_end_rail")
    make_stand(area, 2 * ends, .34, .8, [
        Block("stand_seats_a1", middle, 0, 0, 2, (HOME, SUN), 12, [
            *pair(5, "Flag", meshes["flag_red"], ends, 0, -.3, about),
            *pair(25, "Tower", meshes["tower"], ends + .7, 0, 1.5),
            *pair(50, "TowerFlag", meshes["flag_blue"], ends + .7, 3.6, 1.5, about),
            *pair(90, "GoldenRoof", meshes["golden_roof"], ends + .7, 0, 1.5)], wings=wings),
        Block("stand_seats_b1", middle, 0, 2, 1, (HOME, SUN), 12, [
            (10, piece("Rail", rails[0], (0, 1.92, 2.5))),
            *pair(20, "EndRail", end_rails[0], ends - outer / 2, 1.92, 2.5),
            *pair(35, "Flag", meshes["flag_yellow"], ends - .2, 1.9, 2.5, about),
            *pair(60, "Lantern", meshes["lantern"], 6.15, 1.9, 2.5),
            *pair(75, "Balloons", meshes["balloons"], ends - .2, 1.9, 2.4, scale=.6),
            *pair(105, "Star", meshes["star"], 3.4, 1.9, 2.5, about)], wings=wings, has_wall=True)],
               full_level=28, first_part=.55, extras=[town_looks(rails, end_rails)], view=10.8)


def make_side_frame(name, blocks, meshes, colour):
    """Creates what the west and the east stand have from the start: all planks, painted walls, and a flag at each end."""
    wide, step, deep = 8.7, .5, .85
    top, back = .55 + 4 * step, 4 * deep
    more = Model().box((0, top + .3, back + .1), (wide + .3, .12, .36), colour, .04)
    for k in range(9):
        more.box(((k - 4) * wide / 9, .12, -.26), (wide / 9 - .08, .72, .06), (colour, CREAM)[k % 2], .02)
    flags = [piece("Flag" + end, meshes["flag_red"], (x, top + .35, back + .1), (0, -90, 0))
             for end, x in (("Left", -wide / 2), ("Right", wide / 2))]
    return [make_frame(name, blocks, step, deep, more), *flags]


def make_west_stand(area, meshes):
    """Writes the west stand, whose first block is wider, so that more people come at once."""
    half, quarter = 4.35, 2.175
    sections = ((half, 2.175), (quarter, -1.0875), (quarter, -3.2625))
    blocks = [Block(f"stand_seats_{deck}{k + 1}", width, middle, row, 2, (colour,), has_wall=row > 0,
                    pieces=side_pieces(meshes, 1, width, row > 0))
              for deck, row, colour in (("a", 0, AWAY), ("b", 2, SUN)) for k, (width, middle) in enumerate(sections)]
    blocks[0].pieces += corner_pieces(meshes, 1, sections[0][1], 4, 18, 60)
    make_stand(area, 8.7, .5, .85, blocks, full_level=8, first_part=.5, frame=make_side_frame("west", blocks, meshes, AWAY))


def make_east_stand(area, meshes):
    """Writes the east stand, whose first block is as wide as the stand, because it is so expensive."""
    wide, half = 8.7, 4.35
    blocks = [Block("stand_seats_a1", wide, 0, 0, 2, (TEAL,), pieces=corner_pieces(meshes, -1, 0, 4, 10, 30), first_part=.7)]
    for names, row, colour in ((("a2", "a3"), 2, TEAL), (("b1", "b2"), 3, PURPLE)):
        blocks += [Block("stand_seats_" + name, half, middle, row, 1, (colour,), has_wall=row == 3,
                         pieces=side_pieces(meshes, -1, half, row == 3)) for name, middle in zip(names, (-half / 2, half / 2))]
    lights = Model()
    floodlight(lights, (-4.75, 0, 3.5), 6.4, 140)
    frame = [*make_side_frame("east", blocks, meshes, PURPLE), piece("Lights", lights.save("stands/east_lights"))]
    make_stand(area, wide, .5, .85, blocks, full_level=8, first_part=.4, frame=frame)


def make_roof(wide, top, z):
    """Creates the roof, with a board for the stadium's name."""
    roof = Model().box((0, 0, z + .4), (wide + .7, top + .4, .8), HOME, .08)
    for k in range(7):
        roof.rod(((k - 3) * wide / 6.3, top - .4, z - .1), .12, 3.2, WHITE)
    for k in range(11):
        roof.box(((k - 5) * (wide + 1) / 11, top + 2.75, z - .9), ((wide + 1) / 11 + .01, .2, 2.9),
                 CREAM if k % 2 else HOME, .05, (-9, 0, 0))
    board = Model().box((0, 0, 0), (7.4, 1.9, .4), NAVY, .14).box((0, .16, -.2), (7.0, 1.56, .06), BOARD, .03)
    return roof.add(board, (0, top + 2.75, z - .3), (22, 0, 0))


def make_front(wide):
    """Creates painted panels along the foot of the stand."""
    front = Model()
    for k in range(12):
        x = (k - 5.5) * wide / 12
        front.box((x, .1, -.27), (wide / 12 - .06, .78, .08), (HOME, CREAM, AWAY, CREAM)[k % 4], .03)
        front.ball((x, .5, -.33), .2, SUN if k % 2 else WHITE, (1, 1, .25), sides=8)
    return front.box((0, .98, -.14), (wide + .1, .14, .42), SUN, .05)


def make_crest():
    """Creates a crest: a ball in front of two crossed bats."""
    crest = Model()
    for side in (-1, 1):
        crest.lathe((0, 0, .2), [(0, -1.35), (.12, -1.3), (.09, -1.05), (.1, -.4), (.22, .75), (.23, 1.2), (0, 1.35)],
                    "#EDB878", 10, (0, 0, side * 48))
    crest.ball((0, 0, -.1), .72, WHITE, sides=16)
    for side in (-1, 1):
        for k in range(7):
            a = math.radians((k - 3) * 19)
            crest.ball((side * (.78 - .42 * math.cos(a)), .62 * math.sin(a), -.1 - .6 * math.cos(a)), .06, HOME,
                       (1.7, .7, 1), sides=6)
    return Model().add(crest, turn=(30, 0, 0))


def make_north_stand(area, meshes):
    wide, step, deep, rows = 14.6, .52, .95, 5
    top, z = .55 + rows * step, rows * deep
    lights = Model()
    floodlight(lights, (-8.6, 0, 2.2), 8.6, 165)
    floodlight(lights, (8.3, 0, 2.2), 8, 195)
    bulbs = add_bulbs(Model(), 23, (wide + .8) / 23, top + 2.5, z - 2.42, .17)
    add_bulbs(bulbs, 12, .62, top + 4.62, z + .32, .13)
    crest = make_crest().save("stands/north_crest")
    roofs = save_for_towns(make_roof(wide, top, z), "stands/north_roof")
    fronts = save_for_towns(make_front(wide), "stands/north_front")
    name = thing("Name", (0, top + 3.72, z - .21), (22, 0, 0), components=[{"type": "NameSign"}], children=[
        thing("Text", components=[text("", .76, "#FFE08A", room=[6.7, 1.4])])])
    blocks = [
        Block("stand_seats_a1", wide, 0, 0, 3, (HOME, SUN), 1, [
            (4, piece("Front", fronts[0])),
            *pair(7, "Flag", meshes["flag_red"], 7.1, 1, -.14),
            (12, piece("Lights", lights.save("stands/north_lights"))),
            *pair(30, "Star", meshes["star"], 5.9, 1, -.14),
            *pair(75, "Balloons", meshes["balloons"], 7.7, .9, -.1)]),
        Block("stand_seats_b1", wide, 0, 3, 2, (HOME, SUN), 1, [
            *pair(5, "OuterFlag", meshes["flag_yellow"], 6.72, top + 2.9, z + .3),
            *pair(5, "InnerFlag", meshes["flag_blue"], 3.36, top + 2.9, z + .3),
            (10, piece("Bulbs", bulbs.save("stands/north_bulbs"))),
            *pair(16, "Crest", crest, 5.4, top + 3.5, z - .8)])]
    roof = thing("Roof", components=[shown(roofs[0])], children=[name])
    make_stand(area, wide, step, deep, blocks, first_part=.75,
               frame=[make_frame("north", blocks, step, deep), roof], extras=[town_looks(roofs, fronts)])


MAKERS = {"Area_Stand_S": make_south_stand, "Area_Stand_W": make_west_stand, "Area_Stand_E": make_east_stand,
          "Area_Stand_N": make_north_stand}


def make_stands():
    meshes = make_pieces()
    for area in STANDS:
        MAKERS[area.name](area, meshes)
