"""Faces and hair."""
from world.bodies import BODIES, HAIRS, SKINS
from world.colours import NAVY, WHITE, darker
from world.figures.parts import SIZE
from world.model import Model

EYES = "#2A2D45"


def add_face(mesh, skin, sides=12):
    """Adds a head with a face. Its centre is 0.42 above the neck."""
    small = sides < 12
    mesh.ball((0, 0.42, 0), 0.46, skin, (1, 0.94, 0.96), sides=sides)
    for side in (-1, 1):
        mesh.ball((side * 0.17, 0.41, 0.41), 0.07, EYES, (1, 1.35, 0.6), sides=5 if small else 8, footColour=EYES)
        if not small:
            mesh.ball((side * 0.44, 0.38, 0), 0.09, skin, (0.5, 1, 1), sides=6)
            mesh.ball((side * 0.27, 0.29, 0.345), 0.06, "#F28C78", (1, 0.65, 0.3), (0, side * 38, 0), sides=6)
    if not small:
        mesh.ball((0, 0.265, 0.412), 0.055, darker(skin, 0.45), (1.1, 0.4, 0.35), sides=6)


def add_short_hair(mesh, hair, sides=12):
    mesh.ball((0, 0.43, -0.03), 0.475, hair, (1, 0.98, 1), (-34, 0, 0), cut=0.44, sides=sides)


def make_head(body):
    """Creates the head without its cap, because caps are separate objects."""
    build = int(body[4] if body[0] == "M" else body[6])
    look = body.split("_")[1] if "_" in body else ""
    hair = HAIRS[BODIES.index(body) % 6] if build < 3 else HAIRS[2 + 3 * (len(look) % 2)]
    mesh = Model()
    add_face(mesh, SKINS[build])
    add_short_hair(mesh, hair)
    if body[0] == "F":
        style = (build + len(look)) % 3 if look != "Hair" else 3
        if style == 0:  # a tail
            mesh.ball((0, 0.36, -0.56), 0.17, hair, (0.9, 1.1, 0.9), sides=8)
            mesh.ball((0, 0.14, -0.6), 0.13, hair, (0.9, 1.5, 0.9), (14, 0, 0), sides=8)
        elif style == 1:  # long
            mesh.ball((0, 0.2, -0.2), 0.42, hair, (1.05, 0.95, 0.75), sides=10)
        elif style == 2:  # a bun
            mesh.ball((0, 0.3, -0.55), 0.19, hair, sides=8)
        else:  # two braids
            for side in (-1, 1):
                for step, width in enumerate((0.13, 0.12, 0.09)):
                    mesh.ball((side * (0.43 + 0.02 * step), 0.24 - 0.16 * step, 0.02 + 0.03 * step), width, hair,
                              sides=7)
    if look == "Beard":
        if build == 1:
            mesh.ball((0, 0.2, 0.12), 0.36, hair, (1.06, 0.62, 0.93), sides=10)
            mesh.ball((0, 0.285, 0.42), 0.05, WHITE, (1.4, 0.5, 0.6), sides=6)
        elif build == 2:
            for side in (-1, 1):
                mesh.ball((side * 0.075, 0.3, 0.43), 0.085, hair, (1.1, 0.55, 0.5), (0, 0, side * -16), sides=7)
        else:
            mesh.ball((0, 0.14, 0.33), 0.15, hair, (0.9, 0.8, 0.7), sides=8)
    if look == "Paint":
        for side in (-1, 1):
            mesh.block((side * 0.2, 0.305, 0.405), (0.15, 0.05, 0.05), NAVY, 0, (0, side * 24, side * 6))
    return mesh.save("players/head_" + body.lower(), SIZE)
