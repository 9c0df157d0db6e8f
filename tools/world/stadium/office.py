"""The office, where areas are bought."""
from world.colours import CREAM, WOOD
from world.files import write
from world.model import Model
from world.scene import TAP_LAYER, ground_spot, shown, tap_area, template, thing


def make_office():
    m = Model().box((0, 0, 0), (2.9, .18, 2.5), "#D9D2C8", .05).box((0, .1, 0), (2.5, 1.9, 2.1), CREAM, .12)
    m.box((0, 1.95, 0), (2.9, .3, 2.5), "#3DBE5B", .1).box((0, .1, -1.06), (.8, 1.3, .1), "#34476B", .05)
    for x in (-.85, .85):
        m.box((x, .8, -1.06), (.5, .6, .1), "#8FD0F2", .05)
    t = Model().rod((0, 0, 0), .1, 1.3, WOOD, 8).box((0, 1.15, 0), (.95, .42, .42), "#8C93A8", .1)
    m.add(t, (-.35, 2.35, 0), (0, 0, -35)).save("office_model")
    arrow = Model().box((0, .55, 0), (.4, .8, .3), "#3DBE5B", .08)
    arrow.standing("Cylinder", (0, .6, 0), (1.2, .7, .5), "#3DBE5B", (180, 0, 0), sides=4, top=0)
    arrow.save("arrow")
    write("arrow_bounce", {"type": "AnimationClip", "length": .8, "loops": True, "tracks": [
        {"component": "Transform", "member": "position.y",
         "curve": [[0, 3.9, 0, 0], [.4, 4.4, 0, 0], [.8, 3.9, 0, 0]]}]})
    template("buildings/office", thing("Management", layer=TAP_LAYER, components=[
        shown("world/office_model"), {"type": "Management", "arrow": "#Management/Arrow"},
        tap_area((0, 1.15, 0), (2.9, 2.3, 2.6)),
        {"type": "NavigationObstacle", "centre": [0, 1, 0], "size": [2.9, 2, 2.5]}], children=[
            thing("Arrow", (0, 3.9, 0), active=False, components=[
                shown("world/arrow"), {"type": "ClipPlayer", "clip": "world/arrow_bounce"}]),
            ground_spot(0, 0, 2.8, 2.4)]))
