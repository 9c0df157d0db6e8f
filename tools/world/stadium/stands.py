"""The four stands: their blocks of seats, and what adorns them."""
from world.colours import AWAY, BOARD, CREAM, HOME, NAVY, PURPLE, SUN, TEAL, WHITE
from world.model import Model
from world.scene import shown, text, thing
from world.stadium.ornaments import flag, floodlight
from world.stadium.seats import make_stand


def make_south_stand():
    make_stand("SouthStand", "Area_Stand_S", 10.8, .34, .8, [
        ("stand_seats_a1", 10.8, 0, 0, 2, (HOME, SUN)),
        ("stand_seats_b1", 10.8, 0, 2, 1, (HOME, SUN))], sign_turn=180)


def make_side_stands():
    third = 2.9
    west = [(f"stand_seats_a{k + 1}", third, (1 - k) * third, 0, 2, (AWAY,)) for k in range(3)]
    west += [(f"stand_seats_b{k + 1}", third, (1 - k) * third, 2, 2, (SUN,)) for k in range(3)]
    make_stand("WestStand", "Area_Stand_W", 8.7, .5, .85, west, sign_turn=90)
    east = [(f"stand_seats_a{k + 1}", third, (k - 1) * third, 0, 2, (TEAL,)) for k in range(3)]
    east += [(f"stand_seats_b{k + 1}", 4.35, (k - .5) * 4.35, 2, 2, (PURPLE,)) for k in range(2)]
    make_stand("EastStand", "Area_Stand_E", 8.7, .5, .85, east, sign_turn=-90)


def make_roof(wide, top, z):
    """With flags, and the board that bears the stadium's name."""
    roof = Model().box((0, 0, z + .4), (wide + .7, top + .4, .8), HOME, .08)
    for k in range(7):
        roof.rod(((k - 3) * wide / 6.3, top - .4, z - .1), .12, 3.2, WHITE)
    for k in range(11):
        roof.box(((k - 5) * (wide + 1) / 11, top + 2.75, z - .9), ((wide + 1) / 11 + .01, .2, 2.9),
                 CREAM if k % 2 else HOME, .05, (-9, 0, 0))
    for x in (-8, -4, 4, 8):
        flag(roof, (x * .84, top + 2.9, z + .3), SUN if abs(x) > 5 else AWAY)
    board = Model().box((0, 0, 0), (7.4, 1.9, .4), NAVY, .14).box((0, .16, -.2), (7.0, 1.56, .06), BOARD, .03)
    return roof.add(board, (0, top + 2.75, z - .3), (22, 0, 0))


def make_north_stand():
    wide, step, deep, rows = 14.6, .52, .95, 5
    top, z = .55 + rows * step, rows * deep
    lights = Model()
    floodlight(lights, (-8.6, 0, 2.2), 8.6, 165)
    floodlight(lights, (8.5, 0, 4.6), 8.6, 195)
    name = thing("Name", (0, top + 3.72, z - .21), (22, 0, 0), components=[{"type": "NameSign"}], children=[
        thing("Text", components=[text("", .76, "#FFE08A", room=[6.7, 1.4])])])
    make_stand("NorthStand", "Area_Stand_N", wide, step, deep, [
        ("stand_seats_a1", wide, 0, 0, 3, (HOME, SUN)),
        ("stand_seats_b1", wide, 0, 3, 2, (HOME, SUN, False))], extras=[
            ("stand_seats_a1", thing("Lights", components=[shown(lights.save("stands/north_lights"))])),
            ("stand_seats_b1", thing("Roof", components=[shown(make_roof(wide, top, z).save("stands/north_roof"))],
                                     children=[name]))])


def make_stands():
    make_south_stand()
    make_side_stands()
    make_north_stand()
