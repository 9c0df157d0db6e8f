"""The ball, and the flames of a fireball."""
from world.colours import RED, WHITE
from world.files import write
from world.model import Model
from world.scene import shown, thing

TRAIL = dict(colours=["#FFFFFFC0", "#FFFFFF00"], width=[[0, 0.3, 0, 0], [1, 0.02, 0, 0]])
BURNING_TRAIL = dict(colours=["#FFC531F0", "#FF8A3DD0", "#F0503C00"],
                     width=[[0, 0.35, 0, 0], [0.3, 0.65, 0, 0], [1, 0.1, 0, 0]])


def flames(colour, order, rate, **more):
    """The sorting order draws them after all other transparent objects, so that each kind needs only one draw call."""
    return dict(type="ParticleSystem", playOnAwake=True, speed=0.7, spread=70, gravity=-0.15, endSizePart=0.2,
                startColour=colour, sortingOrder=order, **more), rate


FLAMES = dict(Flames=flames("#FF7A2ED0", 1, 110, lifetime=0.4, radius=0.14, startSize=0.62),
              Glow=flames("#FFE066F0", 2, 70, lifetime=0.2, radius=0.05, startSize=0.5))


def make_fire():
    def clip(name, trail, part):
        tracks = [dict(component="TrailRenderer", member=member, steps=[[0, value]]) for member, value in trail.items()]
        tracks += [dict(path=f"Look/{kind}", component="ParticleSystem", member="rate", steps=[[0, rate * part]])
                   for kind, (_, rate) in FLAMES.items()]
        return dict(name=name, clip=write(f"match/clips/ball_{name.lower()}",
                                          dict(type="AnimationClip", length=1, tracks=tracks)))

    return write("match/ball_controller", dict(
        type="AnimatorController", parameters=[dict(name="Fire", type="Boolean")],
        layers=[dict(states=[clip("Cold", TRAIL, 0), clip("Burning", BURNING_TRAIL, 1)], transitions=[
            {"from": "Cold", "to": "Burning", "conditions": [dict(parameter="Fire")]},
            {"from": "Burning", "to": "Cold", "conditions": [dict(parameter="Fire", comparison="NotEqual")]}])]))


def make_ball():
    ball = Model().part("Sphere", (0, 0, 0), (0.34, 0.34, 0.34), WHITE, footColour="#E4E4EE")
    ball.part("Cylinder", (0, 0, 0), (0.343, 0.027, 0.343), RED, (0, 0, 70)).save("match/ball_mesh")
    write("match/ball", dict(object=thing(
        "Ball", (0, 0.3, 0), layer=10,
        components=[
            dict(type="Ball", shadow="#Ball/Shadow", look="#Ball/Look"),
            dict(type="RigidBody", mass=0.2, isKinematic=True),
            dict(type="SphereCollider", radius=0.17, bounciness=0.45, friction=0.3),
            dict(type="TrailRenderer", time=0.3, **TRAIL), dict(type="Animator", controller=make_fire())],
        children=[
            thing("Look", components=[shown("world/match/ball_mesh")], children=[
                thing(kind, components=[flame]) for kind, (flame, _) in FLAMES.items()]),
            thing("Shadow", children=[thing("Spot", scale=0.34, components=[
                shown("world/spot", material="world/spot_material", castsShadow=False, sortingOrder=-1)])])])))
