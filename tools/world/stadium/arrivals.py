"""The places where visitors arrive."""
from world.colours import AWAY, NAVY, WHITE, WOOD, WOOD_DARK
from world.model import Model
from world.scene import template, thing


def make_drops():
    """Writes the bus stop, and the places where fans arrive."""
    stop = Model().rod((0, 0, .8), .07, 2.4, NAVY, 6).box((0, 2.1, .8), (.9, .9, .12), AWAY, .05)
    stop.box((0, 2.35, .72), (.5, .3, .05), WHITE, .02).box((-1.6, .4, .75), (1.6, .12, .4), WOOD, .04)
    for x in (-2.2, -1):
        stop.rod((x, 0, .75), .05, .42, WOOD_DARK, 6)
    stop.save("scenery/bus_stop")
    make_drop("West", (-17.5, -24.1), 90)
    make_drop("East", (17.5, -24.1), -90)


def make_drop(name, at, yaw):
    root = f"Drop{name}"
    points = [thing(str(k + 1), (at[0] + x, 0, at[1] + z), (0, yaw, 0))
              for k, (x, z) in enumerate(((0, -.5), (-.9, .5), (.6, .2), (.1, .9)))]
    template("visitors/drop_" + name.lower(), thing(root, components=[
        {"type": "CharacterSpawner", "numberToSpawn": 48, "spawnDelay": 2,
         "spawnTransforms": [f"#{root}/Points/{point['name']}" for point in points],
         "characterPrefabs": [f"world/visitors/fan{k}" for k in range(1, 9)]},
        {"type": "CharachterDrop", "progressMeter": f"#{root}/Stop/Meter", "waitDelay": 6}],
        children=[thing("Points", children=points),
                  # The meter floats above its parent, the stop.
                  thing("Stop", (at[0], 0, at[1] + .8), children=[
                      {"template": "world/meter", "name": "Meter", "transform": {"position": [0, 3.6, 0]}}])]))
