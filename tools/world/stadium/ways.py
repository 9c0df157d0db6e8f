"""The places where visitors arrive, and the ways that they walk before they leave."""
import math

from world.colours import AWAY, NAVY, WHITE, WOOD, WOOD_DARK
from world.model import Model
from world.scene import template, thing
from world.shapes import rounded


def make_drops():
    """Writes the places where fans arrive, and the ways that they walk before they leave."""
    stop = Model().rod((0, 0, .8), .07, 2.4, NAVY, 6).box((0, 2.1, .8), (.9, .9, .12), AWAY, .05)
    stop.box((0, 2.35, .72), (.5, .3, .05), WHITE, .02).box((-1.6, .4, .75), (1.6, .12, .4), WOOD, .04)
    for x in (-2.2, -1):
        stop.rod((x, 0, .75), .05, .42, WOOD_DARK, 6)
    stop.save("scenery/bus_stop")
    # The middle line of each way, and the distances of its lanes to the right. All ways end at the bus stop in the east.
    # Fans keep to the outer side of the paths around the stadium, and to the stores' side of the path at the gate, because
    # the vendors walk on the other side.
    west, both, outer_right, outer_left = (-17.5, -24.1), (-.65, -.25, .2, .6), (.1, .35, .6), (-.6, -.35, -.1)
    make_drop("West", west, 90, [
        ([west, (-13.6, -23.9), (-12.9, -20.4), (-6, -19.7), (1, -19.7), (8, -19.7), (12.6, -20.4), (13.4, -23.8),
          (20, -24.1)], both),
        ([west, (-8, -24.1), (-1, -23.9), (0, -22), (1.5, -19.9), (7, -19.7), (12.6, -20.4), (13.4, -23.8),
          (20, -24.1)], both)])
    north = [(0, 41), (0, 31), (0, 23)]
    make_drop("North", (0, 41), 180, [
        (north + [(-1.8, 20.7), (-8, 20.5), (-12.2, 17.3), (-13.2, 11), (-13.2, 0), (-13.2, -11), (-12.8, -19), (-8, -19.6),
                  (-1.5, -19.8), (0, -22), (1.5, -23.9), (10, -24.1), (20, -24.1)], outer_right),
        (north + [(1.8, 20.7), (8, 20.5), (12.2, 17.3), (13.2, 11), (13.2, 0), (13.2, -11), (13.2, -22), (15, -24.1),
                  (20, -24.1)],
         outer_left)])


def make_path(name, points, lane):
    """Creates a smooth path to the right of the points. The lane is the distance."""
    count, line = len(points), []
    for k, (x, z) in enumerate(points):
        (x0, z0), (x1, z1) = points[max(k - 1, 0)], points[min(k + 1, count - 1)]
        length = math.hypot(x1 - x0, z1 - z0)
        dx, dz = (x1 - x0) / length, (z1 - z0) / length
        nearest = min(math.dist(points[k], points[other]) for other in (k - 1, k + 1) if 0 <= other < count)
        line.append({"position": rounded([x + dz * lane, 0, z - dx * lane]),
                     "tangent": rounded([dx * nearest / 3, 0, dz * nearest / 3])})
    return thing(name, components=[{"type": "SplinePath", "waypoints": line}])


def make_drop(name, at, yaw, ways):
    root = f"Drop{name}"
    points = [thing(str(k + 1), (at[0] + x, 0, at[1] + z), (0, yaw, 0))
              for k, (x, z) in enumerate(((0, -.5), (-.9, .5), (.6, .2), (.1, .9)))]
    paths = [make_path(f"{number + 1}{'abcd'[k]}", way, lane)
             for number, (way, lanes) in enumerate(ways) for k, lane in enumerate(lanes)]
    template("visitors/drop_" + name.lower(), thing(root, components=[
        {"type": "CharacterSpawner", "numberToSpawn": 48, "spawnDelay": 2,
         "spawnTransforms": [f"#{root}/Points/{point['name']}" for point in points],
         "characterPrefabs": [f"world/visitors/fan{k}" for k in range(1, 9)]},
        {"type": "CharachterDrop", "progressMeter": f"#{root}/Stop/Meter", "waitDelay": 6},
        {"type": "Promenade", "paths": [f"#{root}/Paths/{path['name']}" for path in paths], "fansAtOpening": 54}],
        children=[thing("Points", children=points), thing("Paths", children=paths),
                  # The meter floats above its parent, the stop.
                  thing("Stop", (at[0], 0, at[1] + .8), children=[
                      {"template": "world/meter", "name": "Meter", "transform": {"position": [0, 3.6, 0]}}])]))
