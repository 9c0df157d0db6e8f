"""The umpire."""
from world.bodies import HAIRS, SKINS
from world.figures.animators import make_layer, parameters
from world.figures.clips import clip, wave
from world.figures.faces import add_face, add_short_hair
from world.figures.parts import SIZE, make_simple_figure
from world.figures.poses import Pose
from world.files import write
from world.model import Model


def make_umpire():
    shirt, dark = "#3B4560", "#2C3448"
    body = Model()
    body.lathe((0, 0, 0), [(0, -0.08), (0.24, -0.07), (0.34, 0.06), (0.345, 0.14), (0.33, 0.32), (0.25, 0.54),
                           (0.13, 0.62), (0, 0.64)], shirt, stretch=(1, 1, 0.86), sides=12)
    body.part("Cylinder", (0, 0.055, 0), (0.71, 0.055, 0.61), dark, sides=12)
    body.save("umpire/body", SIZE)
    arm = Model()
    arm.lathe((0, 0, 0), [(0, -0.24), (0.12, -0.24), (0.138, -0.19), (0.125, 0.03), (0, 0.09)], shirt, sides=8)
    arm.lathe((0, 0, 0), [(0, -0.6), (0.08, -0.575), (0.12, -0.5), (0.1, -0.41), (0.088, -0.2), (0, -0.2)], SKINS[1],
              sides=8)
    arm.save("umpire/arm", SIZE)
    leg = Model()
    leg.lathe((0, 0, 0), [(0, -0.42), (0.15, -0.42), (0.155, -0.1), (0.13, 0.03), (0, 0.06)], dark, sides=8)
    leg.block((0, -0.435, 0.05), (0.27, 0.17, 0.42), "#22283A", 0.06)
    leg.save("umpire/leg", SIZE)
    head = Model()
    add_face(head, SKINS[1])
    add_short_hair(head, HAIRS[0])
    head.ball((0, 0.47, -0.01), 0.5, dark, (1, 0.98, 1), (-17, 0, 0), cut=0.52, sides=14)
    head.ball((0, 0.67, 0.43), 0.34, dark, (1, 0.2, 0.8), (-18, 0, 0), sides=10)
    head.save("umpire/head", SIZE)
    write("umpire/umpire", {"object": make_simple_figure("umpire", "Model", "world/umpire/animator", SIZE)})


def make_umpire_animator():
    folder = "umpire/clips/"
    rest = Pose(arm_left=("to", -0.25, -0.8, 0.35), arm_right=("to", 0.25, -0.8, 0.35), body=(8, 0, 0),
                head=(-20, 0, 0))
    clip(folder + "idle", 2.2, lambda t: rest.but(body=(8 + wave(t, 2.2, 2), 0, 0), head=(-20, wave(t, 2.2, 8), 0)),
         True)
    call = rest.but(arm_right=("to", 0.5, 0.85, 0.2), body=(0, 14, 0), head=(-16, -14, 0))
    clip(folder + "umpire01", 1.2, [(0, rest), (0.3, rest.but(body=(30, 0, 0), head=(-36, 0, 0))),
                                    (0.7, rest.but(body=(30, 0, 0), head=(-36, 0, 0))),
                                    (0.85, call), (1.0, call), (1.2, rest)])
    layer = make_layer("umpire", [(None, "idle")], [("Umpire01", "umpire01", {})])
    write("umpire/animator", {"type": "AnimatorController", "parameters": parameters(Trigger=["Umpire01"]),
                              "layers": [layer]})
