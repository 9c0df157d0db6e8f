"""The four stands, with their blocks of seats and the decorations that appear as they grow."""
import math

from world.areas import STANDS
from world.colours import AWAY, BOARD, CREAM, HOME, NAVY, PURPLE, SUN, TEAL, WHITE
from world.model import Model
from world.scene import shown, text, thing
from world.stadium.ornaments import floodlight
from world.stadium.seats import Block, make_stand
from world.stadium.stand_pieces import add_bulbs, corner_pieces, make_pieces, piece, side_pieces
from world.town_colours import save_for_towns, town_looks


def pair(level, name, mesh, x, y, z, turn=None):
    """Returns the same decoration at both ends."""
    return [(level, piece(name + end, mesh, (at, y, z), turn)) for end, at in (("Left", -x), ("Right", x))]


def make_south_stand(area, meshes):
    """Writes the south stand, which the viewer sees from behind."""
    about = (0, 180, 0)
    rail = Model().box((0, 0, 0), (10.9, .14, .34), SUN, .05)
    for k in range(12):
        rail.box(((k - 5.5) * .9, -.72, .12), (.88, .7, .06), (HOME, CREAM)[k % 2], .02)
    rails = save_for_towns(rail, "stands/south_rail")
    make_stand(area, 10.8, .34, .8, [
        Block("stand_seats_a1", 10.8, 0, 0, 2, (HOME, SUN), 4, [
            *pair(9, "Flag", meshes["flag_red"], 5.3, .9, -.1, about),
            *pair(45, "Star", meshes["star"], 4.5, .9, -.1, about)]),
        Block("stand_seats_b1", 10.8, 0, 2, 1, (HOME, SUN), 4, [
            (8, piece("Rail", rails[0], (0, 1.92, 2.5))),
            *pair(14, "Flag", meshes["flag_yellow"], 5.2, 1.9, 2.5, about)])], extras=[town_looks(rails)])


def make_west_stand(area, meshes):
    third = 2.9
    lower = [Block(f"stand_seats_a{k + 1}", third, (1 - k) * third, 0, 2, (AWAY,),
                   pieces=side_pieces(meshes, 1, third, False)) for k in range(3)]
    upper = [Block(f"stand_seats_b{k + 1}", third, (1 - k) * third, 2, 2, (SUN,),
                   pieces=side_pieces(meshes, 1, third, True)) for k in range(3)]
    lower[0].pieces += corner_pieces(meshes, 1, 6, 20, 60)
    make_stand(area, 8.7, .5, .85, lower + upper)


def make_east_stand(area, meshes):
    third, half = 2.9, 4.35
    lower = [Block(f"stand_seats_a{k + 1}", third, (k - 1) * third, 0, 2, (TEAL,),
                   pieces=side_pieces(meshes, -1, third, False)) for k in range(3)]
    upper = [Block(f"stand_seats_b{k + 1}", half, (k - .5) * half, 2, 2, (PURPLE,),
                   pieces=side_pieces(meshes, -1, half, True)) for k in range(2)]
    lower[0].pieces += corner_pieces(meshes, -1, 3, 10, 30)
    make_stand(area, 8.7, .5, .85, lower + upper)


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
    make_stand(area, wide, step, deep, [
        Block("stand_seats_a1", wide, 0, 0, 3, (HOME, SUN), 1, [
            (4, piece("Front", fronts[0])),
            *pair(7, "Flag", meshes["flag_red"], 7.1, 1, -.14),
            (12, piece("Lights", lights.save("stands/north_lights"))),
            *pair(30, "Star", meshes["star"], 5.9, 1, -.14)]),
        Block("stand_seats_b1", wide, 0, 3, 2, (HOME, SUN), 1, [
            (1, thing("Roof", components=[shown(roofs[0])], children=[name])),
            *pair(5, "OuterFlag", meshes["flag_yellow"], 6.72, top + 2.9, z + .3),
            *pair(5, "InnerFlag", meshes["flag_blue"], 3.36, top + 2.9, z + .3),
            (10, piece("Bulbs", bulbs.save("stands/north_bulbs"))),
            *pair(16, "Crest", crest, 5.4, top + 3.5, z - .8)], has_wall=False)],
               first_part=.75, extras=[town_looks(roofs, fronts)])


MAKERS = {"Area_Stand_S": make_south_stand, "Area_Stand_W": make_west_stand, "Area_Stand_E": make_east_stand,
          "Area_Stand_N": make_north_stand}


def make_stands():
    meshes = make_pieces()
    for area in STANDS:
        MAKERS[area.name](area, meshes)
