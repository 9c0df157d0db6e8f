"""The face and the hair that all figures share."""
from world.colours import darker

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


def add_short_hair(mesh, hair, sides=12, radius=0.475):
    """Adds hair that a cap covers. Without a cap, it needs a larger radius, because the skin would stick out at its edges."""
    mesh.ball((0, 0.43, -0.03), radius, hair, (1, 0.98, 1), (-34, 0, 0), cut=0.44, sides=sides)
