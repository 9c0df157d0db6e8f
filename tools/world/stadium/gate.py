"""The gate with the stadium's name."""
from world.colours import BOARD, CREAM, HOME, NAVY, SUN
from world.model import Model
from world.scene import ground_spot, shown, template, text, thing
from world.stadium.ornaments import flag
from world.town_colours import save_for_towns, town_looks


def make_gate():
    m = Model()
    for side in (-1, 1):
        m.box((side * 2.3, 0, 0), (.8, 3.2, .8), HOME, .12).box((side * 2.3, 3.1, 0), (1, .25, 1), CREAM, .07)
        flag(m, (side * 2.3, 3.3, 0), SUN, 1.6)
    board = Model().box((0, 0, 0), (4.5, 1.15, .4), NAVY, .12).box((0, .12, -.2), (4.1, .9, .06), BOARD, .03)
    m.add(board, (0, 2.45, -.1), (24, 0, 0))
    gates = save_for_towns(m, "gate_model")
    template("gate", thing("Gate", components=[shown(gates[0]), town_looks(gates), {"type": "NameSign"}], children=[
        thing("Name", (0, 3.08, -.1), (24, 0, 0), components=[text("", .47, "#FFE08A", room=[3.9, .8])]),
        ground_spot(-2.3, 0, .8, .8), ground_spot(2.3, 0, .8, .8)]))
