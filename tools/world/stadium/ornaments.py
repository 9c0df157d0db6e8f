"""Decorations for buildings."""
import math

from world.colours import WHITE
from world.model import Model


def flag(m, at, colour, height=2.2):
    m.rod(at, .05, height, WHITE, 6)
    for k in range(4):
        m.box((at[0] + .17 + k * .3, at[1] + height - .75 + math.sin(k * 1.3) * .05, at[2]), (.33, .7, .06), colour,
              .02,
              (0, (14, -14)[k % 2], 0))


def floodlight(m, at, height=7.6, yaw=0, tilt=14):
    m.rod(at, .17, height, "#DCE4EE")
    lamps = Model().box((0, 0, 0), (2.3, 1.35, .2), "#51617E", .06)
    for i in range(4):
        for j in range(2):
            lamps.ball((-.81 + i * .54, .35 + j * .62, .13), .23, "#FFF7C9", (1, 1, .4), sides=8,
                       footColour="#FFF7C9")
    m.add(lamps, (at[0], at[1] + height - .5, at[2]), (tilt, yaw, 0))
