"""The heads of team members: hairstyles, beards and face paint."""
from world.bodies import LOOKS
from world.colours import BLUE, NAVY, WHITE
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


def make_head(body):
    """Creates the head without its cap, because caps are separate objects."""
    look = LOOKS[body]
    mesh = Model()
    add_face(mesh, look.skin)
    add_short_hair(mesh, look.hair)
    add_hairstyle(mesh, look.cut, look.hair)
    if look.beard:
        add_beard(mesh, look.beard, look.hair)
    if look.paint:
        add_paint(mesh, look.paint)
    return mesh.save("players/head_" + body.lower(), SIZE)
