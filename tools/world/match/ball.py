"""The ball, with the flames of the fireball."""
from world.colours import RED, WHITE
from world.figures.animators import condition, parameters
from world.files import write
from world.model import Model
from world.scene import shown, thing

TRAIL = dict(time=0.3, colours=["#FFFFFFC0", "#FFFFFF00"], width=[[0, 0.3, 0, 0], [1, 0.02, 0, 0]])
FIRE_TRAIL = dict(time=0.7, colours=["#FFC531F0", "#FF8A3DD0", "#F0503C00"],
                  width=[[0, 0.7, 0, 0], [0.2, 1.3, 0, 0], [1, 0.2, 0, 0]])


def flames(order, **more):
    """The sorting order draws them after all other transparent objects, so that each kind needs only one draw call."""
    return dict(type="ParticleSystem", playOnAwake=True, speed=0.7, spread=70, gravity=-0.15, endSizePart=0.2,
                sortingOrder=order, **more)


FLAMES = dict(Flames=flames(1, rate=110, lifetime=0.4, radius=0.14, startSize=1.24, startColour="#FF7A2ED0"),
              Glow=flames(2, rate=70, lifetime=0.2, radius=0.05, startSize=1, startColour="#FFE066F0"))


def make_state(name, trail, rates):
    """The rates are those of each kind of flames."""
    tracks = [dict(component="TrailRenderer", member=member, steps=[[0, value]]) for member, value in trail.items()]
    tracks += [dict(path=f"Look/{kind}", component="ParticleSystem", member="rate", steps=[[0, rate]])
               for kind, rate in rates.items()]
    return dict(name=name, clip=write(f"match/clips/ball_{name.lower()}",
                                      dict(type="AnimationClip", length=1, tracks=tracks)))


def make_animator():
    states = [make_state("Plain", TRAIL, {kind: 0 for kind in FLAMES}),
              make_state("Fire", FIRE_TRAIL, {kind: flame["rate"] for kind, flame in FLAMES.items()})]
    transitions = [{"from": "Plain", "to": "Fire", "conditions": [condition("Fire")]},
                   {"from": "Fire", "to": "Plain", "conditions": [condition("Fire", False)]}]
    return write("match/ball_controller", dict(type="AnimatorController", parameters=parameters(Boolean=["Fire"]),
                                               layers=[dict(states=states, transitions=transitions)]))


def make_ball():
    ball = Model().part("Sphere", (0, 0, 0), (0.34, 0.34, 0.34), WHITE, footColour="#E4E4EE")
    ball.part("Cylinder", (0, 0, 0), (0.343, 0.027, 0.343), RED, (0, 0, 70)).save("match/ball_mesh")
    write("match/ball", dict(object=thing(
        "Ball", (0, 0.3, 0), layer=10,
        components=[
            dict(type="Ball", shadow="#Ball/Shadow"),
            dict(type="RigidBody", mass=0.2, isKinematic=True),
            dict(type="SphereCollider", radius=0.17, bounciness=0.45, friction=0.3),
            dict(type="TrailRenderer", **TRAIL), dict(type="Animator", controller=make_animator())],
        children=[
            thing("Look", components=[shown("world/match/ball_mesh")], children=[
                thing(kind, components=[dict(flame, rate=0)]) for kind, flame in FLAMES.items()]),
            thing("Shadow", children=[thing("Spot", scale=0.34, components=[
                shown("world/spot", material="world/spot_material", castsShadow=False, sortingOrder=-1)])])])))
