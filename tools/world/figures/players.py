"""The team members: their clothes, the things that they hold, and the model of each body."""
from world.bodies import LOOKS
from world.colours import NAVY, WHITE, darker
from world.figures.costumes import make_costume
from world.figures.heads import make_head
from world.figures.parts import HIP, SHOULDER, SIZE, part, spot
from world.files import write
from world.model import Model
from world.scene import shown

LEATHER, BAT = "#9B5A2E", "#E9B675"
BRIM = "#A4A0AC"  # is multiplied by the team's colour, which it darkens


def make_clothes():
    """Creates all clothes except the shirts. White parts get the team's colour."""
    trousers = Model()
    trousers.lathe((0, 0, 0), [(0, -0.08), (0.23, -0.07), (0.31, -0.01), (0.335, 0.07), (0, 0.07)], WHITE,
                   stretch=(1, 1, 0.86), sides=10)
    trousers.part("Cylinder", (0, 0.055, 0), (0.7, 0.055, 0.605), NAVY, sides=12)
    trousers.save("players/trousers", SIZE)
    Model().lathe((0, 0, 0), [(0, -0.24), (0.12, -0.24), (0.138, -0.19), (0.125, 0.03), (0, 0.09)], WHITE,
                  sides=8).save("players/sleeve", SIZE)
    hand = [(0, -0.6), (0.08, -0.575), (0.12, -0.5), (0.1, -0.41), (0.088, -0.2), (0, -0.2)]
    Model().lathe((0, 0, 0), hand, WHITE, sides=8).save("players/hand", SIZE)
    leg = Model()
    leg.lathe((0, 0, 0), [(0, -0.42), (0.15, -0.42), (0.155, -0.1), (0.13, 0.03), (0, 0.06)], WHITE, sides=8)
    leg.block((0, -0.435, 0.05), (0.27, 0.17, 0.42), NAVY, 0.06)
    leg.save("players/leg", SIZE)

    cap = Model()
    cap.ball((0, 0.47, -0.01), 0.5, WHITE, (1, 0.98, 1), (-17, 0, 0), cut=0.52, sides=14)
    cap.ball((0, 0.67, 0.43), 0.34, BRIM, (1, 0.2, 0.8), (-18, 0, 0), sides=10)
    cap.ball((0, 0.945, -0.14), 0.06, BRIM, sides=6)
    cap.save("players/cap", SIZE)
    helmet = Model()
    helmet.ball((0, 0.46, -0.02), 0.525, WHITE, (1, 1, 1), (-20, 0, 0), cut=0.42, sides=14)
    for side in (-1, 1):
        helmet.ball((side * 0.44, 0.4, 0.03), 0.2, WHITE, (0.5, 1.1, 1), sides=8)
    helmet.ball((0, 0.68, 0.42), 0.33, BRIM, (1, 0.18, 0.65), (-14, 0, 0), sides=10)
    helmet.save("players/helmet", SIZE)
    mask = Model()
    for height, width in ((0.56, 0.5), (0.4, 0.56), (0.22, 0.46)):
        mask.block((0, height, 0.53), (width, 0.045, 0.05), "#DCE6F5", 0)
    for side in (-1, 0, 1):
        mask.block((side * 0.25, 0.39, 0.52 - 0.03 * abs(side)), (0.045, 0.42, 0.05), "#DCE6F5", 0, (0, side * 20, 0))
    mask.save("players/mask", SIZE)

    glove = Model()
    glove.ball((0, 0, 0.04), 0.21, LEATHER, (1, 1.1, 0.62), sides=9)
    glove.ball((0, -0.02, 0.13), 0.13, darker(LEATHER, 0.25), (1, 1.1, 0.5), sides=7)
    glove.ball((0.17, 0.08, 0.08), 0.08, LEATHER, (1, 1.3, 0.9), sides=6)
    glove.save("players/glove", SIZE)
    bat = [(0, -0.12), (0.065, -0.1), (0.045, -0.05), (0.05, 0.25), (0.105, 0.8), (0.105, 1.02), (0, 1.08)]
    Model().lathe((0, 0, 0), bat, BAT, sides=8).save("players/bat", SIZE)


def make_player():
    uniform = "world/uniforms/team1"
    # Small parts beside larger ones cast no shadows, because nobody would see them. Caps cast the shadow of the head.
    small = {"castsShadow": False}

    def cloth(mesh, **more):
        return shown("world/players/" + mesh, material=uniform, **more)

    def limb(name, mesh, at, **more):
        return part(name, at, [shown("world/players/" + mesh, **more)])

    arms = []
    for side, name, held in (
            (-1, "ArmLeft", [part("Glove", (0, -0.5, 0.04), [shown("world/players/glove", **small)]),
                             part("CatchHand", (0, -0.52, 0.2))]),
            (1, "ArmRight", [part("Bat", (0, -0.49, 0), [shown("world/players/bat")], active=False),
                             part("ThrowHand", (0, -0.58, 0.07))])):
        arms.append(part(name, (side * SHOULDER[0], SHOULDER[1], 0), [cloth("sleeve")],
                         [limb("Hand", "hand", (0, 0, 0), **small)] + held))
    head = part("Head", (0, 0.5, 0), turn=(-14, 0, 0), children=[
        part("Face", components=[shown("world/players/head_male1", **small)]),
        part("FielderCap", components=[cloth("cap")]),
        part("BatterHat", components=[cloth("helmet")], active=False),
        part("CatcherCap", components=[cloth("helmet")], active=False,
             children=[part("Mask", components=[shown("world/players/mask", **small)])])])
    body = part("Body", (0, HIP, 0), [shown("world/uniforms/shirt1")],
                [part("Trousers", components=[shown("world/players/trousers")]), head] + arms)
    figure = part("Figure", children=[
        body, limb("LegLeft", "leg", (-0.17, HIP, 0)), limb("LegRight", "leg", (0.17, HIP, 0))])
    smoke = dict(type="ParticleSystem", loops=False, duration=0.3, burst=14, lifetime=0.7, speed=1.6, spread=80,
                 radius=0.3,
                 startSize=0.5, startColour="#FFFFFFD0", endSizePart=1.8)
    # The coins must be visible while the whole park is in view.
    coins = dict(type="ParticleSystem", loops=False, duration=0.5, burst=14, lifetime=1.5, speed=8, spread=30,
                 gravity=1.2,
                 startSize=0.9, startColour="#FFC531", fades=False, playOnAwake=True, sprite="world/players/coin")
    # The aura must be visible from far away, because it confirms the player's tap on the power-up. Its stars shrink
    # instead of fading, because faint stars are hard to see on grass.
    aura = dict(type="ParticleSystem", burst=7, rate=7, lifetime=1, speed=3.4, spread=16, radius=0.9, fades=False,
                startSize=1.7, endSizePart=0.2, playOnAwake=True, sprite="world/players/star")
    model = part("Model", components=[dict(type="Animator", controller="world/players/animator")], children=[
        figure, spot(SIZE),
        part("BallTarget", (0, 1.0, 0.35)),
        part("Smoke1", (0, 0.3, 0), [smoke]), part("Smoke2", (0, 0.3, 0), [smoke]),
        part("Coins", (0, 1.9, 0), [coins], active=False), part("Aura", (0, 0.1, 0), [aura], active=False)])
    write("players/coin", {"type": "Sprite", "texture": "art/game/icons/coin"})
    write("players/star", {"type": "Sprite", "texture": "art/game/icons/star_white"})
    write("players/figure", {"object": model})
    for name, look in LOOKS.items():
        head = "Figure/Body/Head"
        caps = [f"{head}/{cap}/MeshRenderer" for cap in ("FielderCap", "BatterHat", "CatcherCap")]
        override = {}
        if look.costume:
            # The costume replaces the caps. Its parts in the team's colour take their place.
            override[f"{head}/Face/MeshRenderer.mesh"], trim = make_costume(name)
            override[f"{head}/Face/MeshRenderer.castsShadow"] = True
            override.update((f"{cap}.mesh", trim) for cap in caps)
            if trim:
                override.update((f"{cap}.castsShadow", False) for cap in caps)
        else:
            override[f"{head}/Face/MeshRenderer.mesh"] = make_head(name)
        for arm in ("ArmLeft", "ArmRight"):
            override[f"Figure/Body/{arm}/Hand/MeshRenderer.colour"] = look.skin
        write("players/" + name.lower(), {"object": {"template": "world/players/figure", "name": "Model",
                                                     "override": override}})
