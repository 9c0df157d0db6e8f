"""The ball, with the flames and trails that show power-ups."""
from world.colours import RED, WHITE
from world.figures.animators import condition, parameters
from world.files import write
from world.model import Model
from world.scene import shown, thing

TRAIL = dict(time=0.3, colours=["#FFFFFFC0", "#FFFFFF00"], width=[[0, 0.3, 0, 0], [1, 0.02, 0, 0]])


def power_trail(*colours):
    """Pitches and throws are short, so this trail is wide and stays for a moment after the catch. Otherwise, nobody would
    notice it while the whole park is in view."""
    return dict(time=0.7, colours=list(colours), width=[[0, 0.7, 0, 0], [0.2, 1.3, 0, 0], [1, 0.2, 0, 0]])


def flames(order, **more):
    """The sorting order draws them after all other transparent objects, so that each kind needs only one draw call."""
    return dict(type="ParticleSystem", playOnAwake=True, speed=0.7, spread=70, gravity=-0.15, endSizePart=0.2,
                sortingOrder=order, **more)


FLAMES = dict(Flames=flames(1, rate=110, lifetime=0.4, radius=0.14, startSize=0.62),
              Glow=flames(2, rate=70, lifetime=0.2, radius=0.05, startSize=0.5))

# The trail, and the colours and size of the flames and the glow, for each power-up that the ball can show.
POWERS = dict(
    Fire=(power_trail("#FFC531F0", "#FF8A3DD0", "#F0503C00"), 2, "#FF7A2ED0", "#FFE066F0"),
    StrongPitch=(power_trail("#FFFFFFFF", "#4DB8FFFF", "#2F8BFF00"), 2, "#2F9BFFE0", "#FFFFFFF0"),
    WeakeningPitch=(power_trail("#FFFFFFFF", "#A070FFFF", "#8A4DFF00"), 2, "#9A5CFFE0", "#FFFFFFF0"),
    # No flames, because fielders may hold the ball for a long time after the throw.
    StrongThrow=(power_trail("#FFFFFFFF", "#2FD6BCFF", "#17A79A00"), 0))


def make_state(name, trail, particles):
    """The particles have a colour and a rate for each kind of flames."""
    tracks = [dict(component="TrailRenderer", member=member, steps=[[0, value]]) for member, value in trail.items()]
    for kind, values in particles.items():
        tracks += [dict(path=f"Look/{kind}", component="ParticleSystem", member=member, steps=[[0, value]])
                   for member, value in values.items()]
    return dict(name=name, clip=write(f"match/clips/ball_{name.lower()}",
                                      dict(type="AnimationClip", length=1, tracks=tracks)))


def make_power_animator():
    no_flames = {kind: dict(rate=0) for kind in FLAMES}
    states = [make_state("Plain", TRAIL, no_flames)]
    transitions = []
    for power, (trail, size, *colours) in POWERS.items():
        particles = {kind: dict(rate=flame["rate"], startColour=colour, startSize=flame["startSize"] * size)
                     for (kind, flame), colour in zip(FLAMES.items(), colours)}
        states.append(make_state(power, trail, particles or no_flames))
        transitions += [{"from": "Plain", "to": power, "conditions": [condition(power)]},
                        {"from": power, "to": "Plain", "conditions": [condition(power, False)]}]
    return write("match/ball_controller", dict(type="AnimatorController", parameters=parameters(Boolean=list(POWERS)),
                                               layers=[dict(states=states, transitions=transitions)]))


def make_ball():
    ball = Model().part("Sphere", (0, 0, 0), (0.34, 0.34, 0.34), WHITE, footColour="#E4E4EE")
    ball.part("Cylinder", (0, 0, 0), (0.343, 0.027, 0.343), RED, (0, 0, 70)).save("match/ball_mesh")
    write("match/ball", dict(object=thing(
        "Ball", (0, 0.3, 0), layer=10,
        components=[
            dict(type="Ball", shadow="#Ball/Shadow", look="#Ball/Look"),
            dict(type="RigidBody", mass=0.2, isKinematic=True),
            dict(type="SphereCollider", radius=0.17, bounciness=0.45, friction=0.3),
            dict(type="TrailRenderer", **TRAIL), dict(type="Animator", controller=make_power_animator())],
        children=[
            thing("Look", components=[shown("world/match/ball_mesh")], children=[
                thing(kind, components=[dict(flame, rate=0)]) for kind, flame in FLAMES.items()]),
            thing("Shadow", children=[thing("Spot", scale=0.34, components=[
                shown("world/spot", material="world/spot_material", castsShadow=False, sortingOrder=-1)])])])))
