"""The ground with its paths and the road, and the dark spots below objects."""
import math
from dataclasses import dataclass

from world.colours import FAR, KERB, LAWN, LAWN_DARK, LINE, PATH, PATH_EDGE, ROAD, mix
from world.files import write
from world.model import Model
from world.shapes import circle, rectangle, rounded

ROAD_Z = -24.6
SHORE = -30
# The ground reaches this far to both sides, so that it fills a wide window even when the player has zoomed out.
WIDE = 130
# The z at which the landscape behind the stadium begins: a wood, the sea or the old city, depending on the town.
BACK = 26.4
PATHS = [([(-15.5, -20), (-9, -20.2), (0, -20.2), (9, -20.2), (15.5, -20)], 3.1),
         ([(-12.95, -24), (-12.95, 11), (-12.6, 17), (-9.6, 20.5),
           (9.6, 20.5), (12.6, 17), (12.95, 11), (12.95, -24)], 1.9),
         ([(0, -20), (0, -25)], 3.2), ([(0, 20.5), (0, 60)], 2.4)]
PATCHES = [((-13, 15), 5), ((13, 17), 6), ((-12, -17), 4), ((12, -12), 4.2), ((3, 25), 7), ((-12, 27), 5),
           ((14, -25), 5), ((-20, 2), 6), ((21, 4), 6)]


@dataclass
class Soil:
    """The colours of a town's ground. In the distance, they fade to the haze."""
    ground: str
    patch: str
    path: str
    edge: str
    haze: str

    def far(self, colour):
        return lambda x, z: mix(colour, self.haze, max(0, min(1, (z - 13) / 30)) * .55)


def add_land(m, soil, colour_at=lambda z: None):
    """Adds the ground in strips. colour_at can return another colour for some of them, for example for the sea."""
    for z in range(-60, 100, 2):
        m.flat(rectangle(-WIDE, z, WIDE, z + 2), colour_at(z) or soil.far(soil.ground), 0)


def add_patches(m, soil, nearest=-60, farthest=60):
    for (x, z), radius in PATCHES:
        if nearest < z < farthest:
            m.flat(circle((x, z), radius, 28), soil.far(soil.patch), .008)


def add_ways(m, soil):
    for line, width in PATHS:
        m.road(line, width + 0.35, soil.edge, 0.010)
        m.road(line, width, soil.path, 0.014)
    m.flat(rectangle(-WIDE, ROAD_Z - 0.3, WIDE, ROAD_Z + 1.15), soil.edge, 0.010)
    m.flat(rectangle(-WIDE, ROAD_Z - 0.3, WIDE, ROAD_Z + 1), soil.path, 0.014)
    m.flat(rectangle(-WIDE, ROAD_Z - 3.4, WIDE, ROAD_Z - 0.2), KERB, 0.016)
    m.flat(rectangle(-WIDE, ROAD_Z - 3.1, WIDE, ROAD_Z - 0.5), ROAD, 0.02)
    for k in range(-WIDE // 2, WIDE // 2 + 1):
        m.flat(rectangle(k * 2 - .5, ROAD_Z - 1.87, k * 2 + .5, ROAD_Z - 1.73), LINE, 0.026)
    for k in range(-3, 4):
        m.flat(rectangle(k * .5 - .14, ROAD_Z - 2.9, k * .5 + .14, ROAD_Z - 0.7), LINE, 0.028)


def make_ground():
    """Writes the ground of the first town."""
    soil, m = Soil(LAWN, LAWN_DARK, PATH, PATH_EDGE, FAR), Model()
    add_land(m, soil)
    add_patches(m, soil)
    add_ways(m, soil)
    m.save("ground")


def make_spot():
    """Writes a dark spot with a soft edge, one unit wide."""
    m = Model()
    positions, colours, indices = m.free
    rings = [(0.0, 1.0), (0.62, 1.0), (0.76, 0.55), (0.88, 0.18), (1.0, 0.0)]
    count = 24
    for radius, alpha in rings:
        for k in range(count):
            a = 2 * math.pi * k / count
            c, s = math.cos(a), math.sin(a)
            # The shape is between a circle and a square.
            stretch = 1 / (abs(c) ** 5 + abs(s) ** 5) ** 0.2
            positions.append(rounded([radius * stretch * c / 2, 0, radius * stretch * s / 2]))
            colours.append("#12313A" + f"{round(alpha * 255):02X}")
    for ring in range(len(rings) - 1):
        for k in range(count):
            a, b = ring * count + k, ring * count + (k + 1) % count
            indices.extend([a, b + count, a + count, a, b, b + count])
    data_normals = [[0, 0, 0]] * len(positions)
    write("scenery/spot", {"type": "Mesh", "positions": positions, "normals": data_normals, "colours": colours,
                   "indices": indices})
    write("scenery/star", {"type": "Sprite", "texture": "art/game/icons/star"})
    write("crowd/material", {"type": "Material", "shader": "crowd"})
