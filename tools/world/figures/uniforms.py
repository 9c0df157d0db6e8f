"""The uniforms of all teams: a material for caps and sleeves, and a shirt with one of four patterns."""
import math

from world.bodies import UNIFORMS
from world.figures.parts import SIZE
from world.files import write
from world.model import Model

# The outline of the shirt: radius and height. Shirts are less deep than wide.
SHIRT = [(0, 0.06), (0.33, 0.06), (0.345, 0.14), (0.33, 0.32), (0.25, 0.54), (0.13, 0.62), (0, 0.64)]
DEPTH = 0.86


def add_stripe(shirt, colour, angle, width):
    """Adds a vertical stripe. At 0 degrees, it is in the middle of the chest."""
    across, along = math.sin(math.radians(angle)), math.cos(math.radians(angle))
    for (low_radius, low), (high_radius, high) in zip(SHIRT[2:4], SHIRT[3:5]):
        radius = (low_radius + high_radius) / 2
        lean = math.degrees(math.atan2(low_radius - high_radius, high - low))
        shirt.block((radius * across, (low + high) / 2, radius * along * DEPTH), (width, high - low + 0.02, 0.03),
                    colour, 0, (-lean, angle, 0), footColour=colour)


def add_ring(shirt, colour, outline):
    shirt.lathe((0, 0, 0), outline, colour, stretch=(1, 1, DEPTH), sides=12, footColour=colour)


def make_shirt(number, cloth, trim):
    shirt = Model().lathe((0, 0, 0), SHIRT, cloth, stretch=(1, 1, DEPTH), sides=12)
    # The same patterns as in the pictures of the uniforms (art/game/emblems.py).
    pattern = number % 4
    if pattern == 0:
        for angle in (0, 180):
            add_stripe(shirt, trim, angle, 0.08)
    elif pattern == 1:
        for angle in range(0, 360, 36):
            add_stripe(shirt, trim, angle, 0.035)
    elif pattern == 2:
        add_ring(shirt, trim, [(0.3, 0.2), (0.355, 0.2), (0.342, 0.33), (0.3, 0.33)])
    else:
        add_ring(shirt, trim, [(0.25, 0.42), (0.305, 0.42), (0.262, 0.54), (0.14, 0.63), (0, 0.65)])
    return shirt


def make_uniforms():
    for number, (cloth, trim) in enumerate(UNIFORMS):
        write(f"uniforms/team{number + 1}", {"type": "Material", "colour": cloth})
        make_shirt(number, cloth, trim).save(f"uniforms/shirt{number + 1}", SIZE)
