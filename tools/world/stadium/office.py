"""The office, where areas are bought."""
from world.colours import CREAM, SUN, WOOD
from world.files import write
from world.model import Model
from world.scene import TAP_LAYER, ground_spot, shown, tap_area, template, thing
from world.stadium.money import PITCH, towards_camera


def make_office():
    m = Model().box((0, 0, 0), (2.9, .18, 2.5), "#D9D2C8", .05).box((0, .1, 0), (2.5, 1.9, 2.1), CREAM, .12)
    m.box((0, 1.95, 0), (2.9, .3, 2.5), "#3DBE5B", .1).box((0, .1, -1.06), (.8, 1.3, .1), "#34476B", .05)
    for x in (-.85, .85):
        m.box((x, .8, -1.06), (.5, .6, .1), "#8FD0F2", .05)
    t = Model().rod((0, 0, 0), .1, 1.3, WOOD, 8).box((0, 1.15, 0), (.95, .42, .42), "#8C93A8", .1)
    m.add(t, (-1.05, 2.2, 0), (0, 0, -35)).save("office_model")
    # It leans back to face the camera and the light. Yellow, because it is in front of green lawns and roofs.
    arrow = Model().box((0, .55, 0), (.4, .8, .3), SUN, .08)
    head = Model().part("Cylinder", (0, 0, 0), (1.3, .3, 1.3), SUN, (0, 90, 0), sides=3)
    arrow.add(head, (0, .3, 0), (-90, 0, 0))
    Model().add(arrow, turn=(PITCH, 0, 0)).save("arrow")
    write("arrow_bounce", {"type": "AnimationClip", "length": .8, "loops": True, "tracks": [
        {"component": "Transform", "member": "position.y",
         "curve": [[0, 3.9, 0, 0], [.4, 4.4, 0, 0], [.8, 3.9, 0, 0]]}]})
    template("buildings/office", thing("Management", layer=TAP_LAYER, components=[
        shown("world/office_model"), {"type": "Management", "arrow": "#Management/Arrow"},
        tap_area((0, 1.15, 0), (2.9, 2.3, 2.6)),
        {"type": "NavigationObstacle", "centre": [0, 1, 0], "size": [2.9, 2, 2.5]}], children=[
            # In front of the roof. Above it, the arrow would hide the people on the south stand.
            thing("Arrow", towards_camera(3, (.7, -1.7, 0)), active=False, children=[
                thing("Bouncing", components=[shown("world/arrow", castsShadow=False),
                                              {"type": "ClipPlayer", "clip": "world/arrow_bounce"}])]),
            ground_spot(0, 0, 2.8, 2.4)]))
