"""The fans who walk around in the stadium."""
from world.bodies import HAIRS
from world.colours import NAVY, WHITE
from world.figures.animators import make_layer, parameters
from world.figures.clips import clip, stride, wave
from world.figures.faces import add_face
from world.figures.parts import FAN_SIZE, make_simple_figure
from world.files import write
from world.model import Model

DENIM, LINEN = "#435780", "#EBE3D6"
FANS = [  # shirt, trousers, skin, cap, brim, hair
    ("#F0503C", DENIM, "#F7C9A0", "#F0503C", NAVY, 0), ("#2F80ED", LINEN, "#E0A577", None, None, 0),
    ("#FFC531", DENIM, "#A9714B", NAVY, "#FFC531", 2), (WHITE, DENIM, "#FBD8B8", "#F0503C", WHITE, 1),
    ("#23B5A6", DENIM, "#7D5138", None, None, 5), ("#F0503C", LINEN, "#FBD8B8", None, None, 1),
    ("#FF7FA5", DENIM, "#E0A577", WHITE, "#FF7FA5", 3), ("#8C63E6", LINEN, "#F7C9A0", None, None, 3)]


def make_fan_parts(look):
    shirt, trousers, skin, cap, brim, hair = FANS[look]
    hair = HAIRS[hair]
    body, head, arm = Model(), Model(), Model()
    body.lathe((0, 0, 0), [(0, -0.08), (0.31, -0.01), (0.335, 0.07)], trousers, stretch=(1, 1, 0.86), sides=8)
    body.lathe((0, 0, 0), [(0.345, 0.07), (0.33, 0.32), (0.25, 0.54), (0, 0.64)], shirt, stretch=(1, 1, 0.86),
               sides=8)
    add_face(head, skin, 10)
    if cap:
        head.ball((0, 0.43, -0.04), 0.47, hair, (1, 0.98, 1), (-40, 0, 0), cut=0.5, sides=8)
        head.ball((0, 0.47, -0.01), 0.5, cap, (1, 0.98, 1), (-17, 0, 0), cut=0.52, sides=10)
        head.ball((0, 0.67, 0.43), 0.34, brim, (1, 0.2, 0.8), (-18, 0, 0), sides=8)
    else:
        head.ball((0, 0.46, -0.05), 0.49, hair, (1, 0.98, 1), (-20, 0, 0), cut=0.46, sides=10)
        if look % 2:
            head.ball((0, 0.26, -0.3), 0.3, hair, (1.1, 1.1, 0.7), sides=8)
    arm.lathe((0, 0, 0), [(0.13, -0.2), (0.12, 0.03), (0, 0.09)], shirt, sides=6)
    arm.lathe((0, 0, 0), [(0, -0.6), (0.12, -0.5), (0.09, -0.2)], skin, sides=6)
    for name, mesh in (("body", body), ("head", head), ("arm", arm)):
        mesh.save(f"fans/{name}{look + 1}", FAN_SIZE)


def make_fans():
    # There are hundreds of fans, so share meshes between them to save draw calls.
    legs = {DENIM: "leg_denim", LINEN: "leg_linen"}
    for trousers, name in legs.items():
        leg = Model()
        leg.lathe((0, 0, 0), [(0.15, -0.4), (0.14, 0.03)], trousers, sides=6)
        leg.block((0, -0.435, 0.05), (0.27, 0.17, 0.42), WHITE, 0)
        leg.save("fans/" + name, FAN_SIZE)
    for look, (_, trousers, *_) in enumerate(FANS):
        make_fan_parts(look)
        model = make_simple_figure("fans", "Model", "world/fans/animator", FAN_SIZE, look + 1, legs[trousers])
        write(f"fans/fan{look + 1}", {"object": model})


def make_fan_clips():
    def make(name, length, keys, loops=True, **more):
        clip("fans/clips/" + name, length, keys, loops, size=FAN_SIZE, rate=20, **more)
    make("walk", 0.7, lambda t: stride(t, 0.7, 30, 34, 2, 0.03))
    make("step", 0.5, lambda t: stride(t, 0.5, 16, 12, 2, 0.01), False)
    # Six different animations for waiting.
    make("idle0", 2.4, lambda t: {"body": (0, wave(t, 2.4, 4), wave(t, 2.4, 2)),
                                  "head": (-14 + wave(t, 2.4, 3, .3), wave(t, 2.4, 14), 0)})
    make("idle1", 1.6, lambda t: {"arm_right": ("to", 0.45 + wave(t, 0.8, 0.28), 0.85, 0.2),
                                  "head": (-18, 8, wave(t, 1.6, 4)),
                                  "body": (0, 0, wave(t, 1.6, 3))})
    make("idle2", 0.6, lambda t: {"arm_left": ("to", 0.28 - wave(t, 0.6, 0.14), -0.25, 0.85),
                                  "arm_right": ("to", -0.28 + wave(t, 0.6, 0.14), -0.25, 0.85),
                                  "head": (-16 + wave(t, 0.6, 2), 0, 0)})
    make("idle3", 1.0, lambda t: {"at": (0, 0.14 * max(0, wave(t, 1.0)), 0),
                                  "arm_left": (-10, 0, -24 - 20 * max(0, wave(t, 1.0))),
                                  "arm_right": (-10, 0, 24 + 20 * max(0, wave(t, 1.0)))})
    make("idle4", 3.0, lambda t: {"arm_left": ("to", -0.6, -0.7, 0.3), "arm_right": ("to", 0.6, -0.7, 0.3),
                                  "body": (-3, 0, 0),
                                  "head": (-16, wave(t, 3.0, 22), 0)})
    make("idle5", 1.2, lambda t: {"body": (0, wave(t, 1.2, 14), wave(t, 1.2, 4)),
                                  "arm_left": (-50 + wave(t, 0.6, 18), 0, -20),
                                  "arm_right": (-50 - wave(t, 0.6, 18), 0, 20), "head": (-14, 0, wave(t, 1.2, -5))})


def make_fan_animator():
    idles = [(("IdleBlend", number), f"idle{number}") for number in range(5, 0, -1)] + [(None, "idle0")]
    layer = make_layer("fans", [("Walk", "walk")] + idles, [("Step", "step", {"walk": 0})], "Speed Multiplier")
    write("fans/animator", {"type": "AnimatorController", "parameters": parameters(
        Trigger=["Idle", "Step"], Boolean=["Walk"], Float=["IdleBlend", "Speed"])
        + [{"name": "Speed Multiplier", "type": "Float", "value": 1}], "layers": [layer]})
