"""The heads of team members: hairstyles, beards, face paint and costumes."""
from world.bodies import LOOKS
from world.colours import BLUE, NAVY, RED, WHITE, YELLOW
from world.figures.faces import EYES, add_face, add_short_hair
from world.figures.parts import SIZE
from world.model import Model


def add_hairstyle(mesh, cut, hair):
    """Adds the hair below the cap. It sticks out at the sides, because it must be visible from the front."""
    if cut == "tail":
        mesh.ball((0.4, 0.3, -0.36), 0.17, hair, (0.9, 1.1, 0.9), sides=8)
        mesh.ball((0.5, 0.08, -0.36), 0.14, hair, (0.9, 1.7, 0.9), (0, 0, 10), sides=8)
    elif cut == "long":
        mesh.ball((0, 0.2, -0.2), 0.42, hair, (1.05, 0.95, 0.75), sides=10)
        for side in (-1, 1):
            mesh.ball((side * 0.41, 0.17, -0.03), 0.13, hair, (0.85, 2, 1.2), (0, 0, side * 6), sides=8)
    elif cut == "braids":
        for side in (-1, 1):
            for step, width in enumerate((0.13, 0.12, 0.09)):
                mesh.ball((side * (0.43 + 0.02 * step), 0.24 - 0.16 * step, 0.02 + 0.03 * step), width, hair, sides=7)
    elif cut == "curls":
        mesh.ball((0, 0.2, -0.3), 0.36, hair, (1.1, 0.9, 0.8), sides=8)
        for side in (-1, 1):
            for x, y, width in ((0.45, 0.46, 0.17), (0.5, 0.26, 0.18), (0.41, 0.1, 0.16)):
                mesh.ball((side * x, y, -0.08), width, hair, sides=7)


def add_beard(mesh, style, colour):
    if style == "full":
        mesh.ball((0, 0.2, 0.12), 0.36, colour, (1.06, 0.62, 0.93), sides=10)
        mesh.ball((0, 0.285, 0.42), 0.05, EYES if colour == WHITE else WHITE, (1.4, 0.5, 0.6), sides=6)
    elif style == "goatee":
        mesh.ball((0, 0.17, 0.32), 0.16, colour, (1, 0.85, 0.75), sides=8)
    elif style == "moustache":
        for side in (-1, 1):
            mesh.ball((side * 0.085, 0.29, 0.425), 0.1, colour, (1.1, 0.55, 0.5), (0, 0, side * -16), sides=7)


def add_paint(mesh, style):
    for side in (-1, 1):
        if style == "bars":
            mesh.block((side * 0.2, 0.305, 0.405), (0.15, 0.05, 0.05), NAVY, 0, (0, side * 24, side * 6))
        else:
            for height in (0.32, 0.25):
                mesh.block((side * 0.3, height, 0.345), (0.14, 0.03, 0.05), BLUE, 0, (0, side * 38, side * 14))


def add_santa(mesh, skin):
    add_face(mesh, skin)
    add_beard(mesh, "full", WHITE)
    mesh.ball((0, 0.62, -0.03), 0.51, WHITE, (1, 0.32, 1), (-14, 0, 0), sides=12)
    mesh.lathe((0, 0.66, -0.04), [(0.42, 0), (0.36, 0.2), (0.2, 0.42), (0.08, 0.55), (0, 0.56)], RED,
               turn=(-14, 0, -12))
    mesh.ball((0.2, 1.18, -0.18), 0.13, WHITE, sides=8)


def add_cupid(mesh, skin):
    gold = "#F2BE5C"
    add_face(mesh, skin)
    add_short_hair(mesh, gold)
    add_hairstyle(mesh, "curls", gold)
    mesh.ball((0, 0.74, 0.3), 0.16, gold, (1.5, 0.8, 0.8), sides=8)
    for side in (-1, 1):  # glasses with two hearts
        mesh.block((side * 0.18, 0.4, 0.45), (0.13, 0.13, 0.06), RED, 0, (0, side * 15, 45))
        for half in (-1, 1):
            mesh.ball((side * 0.18 + half * 0.05, 0.45, 0.45), 0.07, RED, (1, 1, 0.5), sides=7)
    ring = [(0.22, 0), (0.31, 0), (0.31, 0.07), (0.22, 0.07), (0.22, 0)]
    mesh.lathe((0, 1.06, -0.1), ring, YELLOW, turn=(-10, 0, 0), footColour=YELLOW)


def add_hotdog(mesh, skin):
    add_face(mesh, skin)
    mesh.block((0, 0.76, -0.02), (1.1, 0.3, 0.94), "#F0B968", 0.14, (-10, 0, 0))
    mesh.lathe((0.66, 0.95, 0), [(0, 0), (0.15, 0.06), (0.2, 0.2), (0.2, 1.12), (0.15, 1.26), (0, 1.32)], "#D9512F",
               sides=10, turn=(0, 0, 90), footColour="#D9512F")
    for step in range(6):  # mustard
        mesh.block((0.16 * (step - 2.5), 1.14, 0.04), (0.22, 0.05, 0.07), YELLOW, 0, (0, 40 if step % 2 else -40, 0))


def add_reaper(mesh, skin):
    hood, shade = "#4A4E78", "#2B3054"
    mesh.ball((0, 0.46, -0.06), 0.55, hood, (1, 1, 1.05), (-78, 0, 0), cut=0.3, sides=14, footColour=shade)
    mesh.lathe((0, 0.86, -0.2), [(0.3, 0), (0.12, 0.2), (0, 0.26)], hood, turn=(-30, 0, 0), sides=10)
    mesh.lathe((0, -0.14, 0), [(0.4, 0), (0.36, 0.12), (0.2, 0.26)], hood, sides=12)
    mesh.ball((0, 0.46, 0.14), 0.35, skin, (1, 0.95, 0.9), sides=12)
    mesh.block((0, 0.2, 0.3), (0.3, 0.2, 0.22), skin, 0.06)
    for side in (-1, 1):
        mesh.ball((side * 0.14, 0.44, 0.41), 0.1, EYES, (1, 1.15, 0.6), sides=8, footColour=EYES)
    mesh.block((0, 0.31, 0.44), (0.06, 0.07, 0.05), EYES, 0)
    for side in (-1, 0, 1):  # gaps between the teeth
        mesh.block((side * 0.08, 0.17, 0.41), (0.025, 0.1, 0.02), EYES, 0)


COSTUMES = {"Santa": add_santa, "Cupid": add_cupid, "Hotdog": add_hotdog, "Reaper": add_reaper}


def make_head(body):
    """Creates the head without its cap, because caps are separate objects. Costumes include what is worn instead."""
    look = LOOKS[body]
    mesh = Model()
    if look.costume:
        COSTUMES[look.costume](mesh, look.skin)
    else:
        add_face(mesh, look.skin)
        add_short_hair(mesh, look.hair)
        add_hairstyle(mesh, look.cut, look.hair)
        if look.beard:
            add_beard(mesh, look.beard, look.hair)
        if look.paint:
            add_paint(mesh, look.paint)
    return mesh.save("players/head_" + body.lower(), SIZE)
