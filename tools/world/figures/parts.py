"""The measures that all figures share, and functions to create their objects."""
import math

from world.files import write
from world.scene import shown, thing
from world.shapes import rounded

# The measures below are for a figure that is 2 units tall. These factors scale it to the size of players and fans.
SIZE = 1.1
FAN_SIZE = 0.935
HIP = 0.52
SHOULDER = (0.31, 0.5)  # from the hip
ARM = 0.49  # to the middle of the hand


def make_spot():
    """Creates the dark spot below each figure, which connects it with the ground better than its shadow does."""
    sides = 10
    positions, colours, indices = [[0, 0, 0]], [[0.07, 0.19, 0.23, 0.4]], []
    for ring, (radius, alpha) in enumerate(((0.55, 0.33), (1, 0))):
        for side in range(sides):
            angle = 2 * math.pi * side / sides
            positions.append(rounded([radius * math.cos(angle), 0, radius * math.sin(angle)]))
            colours.append([0.07, 0.19, 0.23, alpha])
            after = (side + 1) % sides
            if ring == 0:
                indices += [0, 1 + after, 1 + side]
            else:
                inner, outer = 1, 1 + sides
                indices += [inner + side, outer + after, outer + side, inner + side, inner + after, outer + after]
    write("spot", {"type": "Mesh", "positions": positions, "colours": colours, "indices": indices,
                   "normals": [[0, 0, 0]] * len(positions)})
    write("spot_material", {"type": "Material", "shader": "transparent"})


def part(name, at=(0, 0, 0), components=(), children=(), size=SIZE, **more):
    """Creates an object of a figure. The size is a factor for the measures above."""
    return thing(name, [value * size for value in at], components=list(components), children=list(children), **more)


def spot(size):
    # Draw all spots first, so that one draw call is enough.
    look = shown("world/spot", material="world/spot_material", castsShadow=False, sortingOrder=-1)
    return part("Spot", (0, 0.03, 0), [look], scale=0.52 * size, size=1)


def make_simple_figure(folder, name, animator, size, look="", leg_mesh="leg"):
    """Creates a figure of six parts, each with its own colours. Small limbs cast no shadows, because nobody misses them."""
    def limb(part_name, mesh, at, children=(), **more):
        return part(part_name, at, [shown(f"world/{folder}/{mesh}", **more)], children, size)
    small = {"castsShadow": False} if look else {}
    arms = [limb(arm, f"arm{look}", (side * SHOULDER[0], SHOULDER[1], 0), **small)
            for side, arm in ((-1, "ArmLeft"), (1, "ArmRight"))]
    body = limb("Body", f"body{look}", (0, HIP, 0), [limb("Head", f"head{look}", (0, 0.5, 0)), *arms])
    legs = [limb(leg, leg_mesh, (side * 0.17, HIP, 0), **small) for side, leg in ((-1, "LegLeft"), (1, "LegRight"))]
    return part(name, components=[dict(type="Animator", controller=animator)],
                children=[part("Figure", children=[body] + legs), spot(size)])
