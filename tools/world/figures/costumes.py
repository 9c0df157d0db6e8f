"""The heads of team members in costumes, which also appear on their cards (art/game/costumes.py).

A costume adds its parts to two meshes: `mesh` has its own colours, and the white parts of `trim` get the team's colour.
"""
from world.bodies import LOOKS
from world.colours import NAVY, RED, WHITE, YELLOW
from world.figures.faces import EYES, add_face, add_short_hair
from world.figures.heads import add_beard, add_hairstyle
from world.figures.parts import SIZE
from world.model import Model

GOLD, GOLD_LIGHT, GOLD_DARK, RUBY = YELLOW, "#FFE07A", "#E59A1C", "#E8365D"


def add_hood(mesh, colour, radius=0.57, foot=None):
    """Adds a hood that is open in front."""
    mesh.ball((0, 0.45, -0.07), radius, colour, (1, 1, 1.02), (-80, 0, 0), cut=0.36, sides=14,
              footColour=foot or colour)


def add_spike(mesh, at, width, height, colour, turn=(0, 0, 0), sides=5):
    mesh.standing("Cylinder", at, (width, height, width), colour, turn, top=0, sides=sides)


def add_pirate(mesh, skin, trim):
    hat, hair = "#3A3F6B", LOOKS["Female1_Paint"].hair
    add_face(mesh, skin)
    add_hairstyle(mesh, "curls", hair)
    trim.ball((0, 0.47, -0.01), 0.49, WHITE, (1, 0.98, 1), (-17, 0, 0), cut=0.52, sides=12)
    trim.ball((-0.5, 0.5, 0.1), 0.11, WHITE, (1, 1.5, 0.7), (0, 0, -25), sides=6)
    mesh.ball((0, 0.72, -0.04), 0.44, hat, (1, 0.8, 1), cut=0.4, sides=8)
    for front, turn in ((0.3, -12), (-0.34, 12)):  # the brim, which is folded up on both sides
        height, sides = (0.9, 10) if front > 0 else (0.8, 8)
        mesh.ball((0, height, front), 0.5, GOLD, (1.34, 0.56, 0.16), (turn, 0, 0), sides=sides)
        mesh.ball((0, height - 0.03, front * 1.1), 0.5, hat, (1.28, 0.5, 0.2), (turn, 0, 0), sides=sides)
    for side in (-1, 1):
        mesh.block((0, 0.9, 0.43), (0.46, 0.07, 0.05), WHITE, 0, (-12, 0, side * 32))
    mesh.ball((0, 0.9, 0.44), 0.13, WHITE, (1, 1, 0.5), sides=8)
    mesh.ball((-0.17, 0.42, 0.43), 0.13, hat, (1, 1, 0.45), (0, -20, 0), sides=8, footColour=hat)


def add_robot(mesh, skin, trim):
    screen, light = "#2A3A6E", "#62F2FF"
    mesh.block((0, 0.44, 0), (0.96, 0.8, 0.84), skin, 0.16)
    mesh.block((0, 0.43, 0.41), (0.74, 0.52, 0.06), screen, 0.02, footColour=screen)
    for side in (-1, 1):
        mesh.block((side * 0.17, 0.48, 0.45), (0.14, 0.18, 0.04), light, 0, footColour=light)
        trim.block((side * 0.53, 0.44, 0), (0.16, 0.36, 0.36), WHITE, 0.05)
    mesh.block((0, 0.28, 0.45), (0.24, 0.05, 0.04), light, 0, footColour=light)
    mesh.rod((0, 0.82, 0), 0.04, 0.24, skin, sides=6)
    trim.ball((0, 1.12, 0), 0.13, WHITE, sides=8)


def add_dinosaur(mesh, skin, trim):
    green, pale = "#4DBB3A", "#8FE070"
    add_face(mesh, skin)
    add_hood(mesh, green)
    mesh.ball((0, 0.78, 0.24), 0.44, pale, (1.08, 0.4, 1), (-8, 0, 0), sides=12)  # the snout
    for side in (-2, -1, 0, 1, 2):
        add_spike(mesh, (side * 0.16, 0.74, 0.62 - 0.05 * side * side), 0.12, 0.15, WHITE, (180, 0, 0), 4)
    for side in (-1, 1):
        mesh.ball((side * 0.28, 0.97, 0.1), 0.17, green, sides=8)
        mesh.ball((side * 0.28, 1.0, 0.19), 0.12, WHITE, sides=8, footColour=WHITE)
        mesh.ball((side * 0.26, 1.02, 0.28), 0.06, EYES, sides=6, footColour=EYES)
        for height, back in ((0.62, -0.1), (0.3, -0.1)):
            add_spike(trim, (side * 0.5, height, back), 0.26, 0.26, WHITE, (0, 0, side * -90), 4)
    for height, back, turn in ((0.94, -0.2, -20), (0.72, -0.52, -58), (0.36, -0.62, -95)):
        add_spike(trim, (0, height, back), 0.28, 0.28, WHITE, (turn, 0, 0), 4)


def add_astronaut(mesh, skin, trim):
    shell, ring = "#F6F9FF", "#9FB2D0"
    add_face(mesh, skin)
    add_short_hair(mesh, LOOKS["Male1_Beard"].hair, radius=0.51)
    add_hood(mesh, shell, 0.64, "#D6E0F0")
    mesh.lathe((0, 0.46, 0.1), [(0.46, 0), (0.58, 0), (0.53, 0.14), (0.46, 0.14), (0.46, 0)], ring, sides=14,
               turn=(80, 0, 0))
    for side in (-1, 1):
        trim.block((side * 0.64, 0.42, -0.02), (0.14, 0.36, 0.32), WHITE, 0.05)
    trim.ball((0, 0.45, -0.07), 0.67, WHITE, (0.3, 1, 1.02), (-80, 0, 0), cut=0.36, sides=14)
    mesh.rod((-0.42, 0.9, -0.1), 0.03, 0.3, ring, sides=5, turn=(0, 0, 25))
    trim.ball((-0.56, 1.2, -0.1), 0.09, WHITE, sides=6)


def add_knight(mesh, skin, trim):
    add_face(mesh, skin)
    mesh.ball((0, 0.46, -0.03), 0.53, GOLD, (1, 1, 1), (-24, 0, 0), cut=0.38, sides=14, footColour=GOLD_DARK)
    for side in (-1, 1):
        mesh.ball((side * 0.43, 0.3, 0.1), 0.24, GOLD, (0.45, 1.35, 0.9), sides=8, footColour=GOLD_DARK)
    mesh.ball((0, 0.72, 0.2), 0.4, GOLD_LIGHT, (1.24, 0.38, 0.98), (-10, 0, 0), sides=12)
    for side in (-1, 1):
        mesh.block((side * 0.24, 0.74, 0.56), (0.2, 0.05, 0.05), NAVY, 0, (0, side * 24, side * -8))
    mesh.block((0, 0.76, 0.6), (0.13, 0.13, 0.06), RUBY, 0, (0, 0, 45))
    for height, back, width, turn in ((1.12, 0.02, 0.24, -10), (1.16, -0.28, 0.29, 10), (0.92, -0.56, 0.25, 45),
                                      (0.62, -0.7, 0.2, 75)):
        trim.ball((0, height, back), width, WHITE, (0.7, 0.9, 1.2), (turn, 0, 0), sides=8)


def add_queen(mesh, skin, trim):
    hair = LOOKS["Male2_Beard"].hair
    add_face(mesh, skin)
    add_short_hair(mesh, hair, radius=0.51)
    add_hairstyle(mesh, "curls", hair)
    mesh.lathe((0, 0.73, -0.06), [(0.42, 0), (0.45, 0), (0.5, 0.2), (0.42, 0.2)], GOLD, sides=12, turn=(-8, 0, 0))
    trim.ball((0, 0.86, -0.08), 0.38, WHITE, (1, 0.75, 1), sides=10)
    for number in range(6):
        mesh.add(crown_point(RUBY if number % 2 else WHITE), (0, 0.86, -0.08), (-8, 60 * number, 0))
    mesh.block((0, 0.83, 0.42), (0.14, 0.14, 0.06), RUBY, 0, (-8, 0, 45))


def crown_point(jewel):
    point = Model()
    add_spike(point, (0, 0, 0.43), 0.34, 0.36, GOLD, (10, 0, 0), 4)
    return point.ball((0, 0.36, 0.5), 0.075, jewel, sides=6)


def add_unicorn(mesh, skin, trim):
    pink, yellow, teal, purple = "#FF7FB0", YELLOW, "#4FD6C0", "#9B7BF2"
    add_face(mesh, skin)
    add_hood(mesh, WHITE, foot="#DCD3FA")
    add_spike(mesh, (0, 0.88, 0.2), 0.26, 0.62, GOLD, (14, 0, 0), 7)
    for side in (-1, 1):
        add_spike(mesh, (side * 0.33, 0.86, -0.02), 0.26, 0.36, WHITE, (0, 0, side * -18), 5)
        trim.ball((side * 0.2, 0.77, 0.32), 0.22, WHITE, (1.15, 0.7, 0.8), (0, 0, side * -28), sides=8)
    # The mane falls down the back and one side, so that it is visible from all directions.
    for x, y, z, width, colour in (
            (-0.2, 0.96, -0.24, 0.2, pink), (-0.44, 0.76, -0.14, 0.21, yellow), (-0.56, 0.48, -0.1, 0.21, teal),
            (-0.54, 0.2, -0.06, 0.19, purple), (0, 0.84, -0.5, 0.22, yellow), (0, 0.54, -0.64, 0.22, teal),
            (0, 0.24, -0.6, 0.2, purple)):
        mesh.ball((x, y, z), width, colour, (1, 1.15, 1), sides=7)


def add_pharaoh(mesh, skin, trim):
    add_face(mesh, skin)
    mesh.ball((0, 0.46, -0.04), 0.53, GOLD, (1, 1, 1), (-24, 0, 0), cut=0.38, sides=14, footColour=GOLD)
    mesh.ball((0, 0.66, 0.07), 0.45, GOLD_LIGHT, (1.08, 0.2, 1.02), (-14, 0, 0), sides=12)
    for side in (-1, 1):  # the scarf beside the face, with stripes
        mesh.block((side * 0.5, 0.24, 0), (0.2, 0.74, 0.5), GOLD, 0.05, (0, 0, side * 14), footColour=GOLD)
        for step in range(3):
            trim.block((side * (0.46 + 0.05 * step), 0.42 - 0.2 * step, 0), (0.23, 0.1, 0.53), WHITE, 0,
                       (0, 0, side * 14))
    for angle in (-50, -18, 18, 50):
        trim.ball((0, 0.46, -0.04), 0.56, WHITE, (0.2, 1, 1), (-24, 0, angle), cut=0.5, sides=10)
    mesh.ball((0, 0.84, 0.46), 0.13, GOLD, (1, 1.7, 0.8), sides=7)
    mesh.block((0, 0.84, 0.56), (0.1, 0.1, 0.06), RUBY, 0, (0, 0, 45))
    mesh.block((0, 0.06, 0.42), (0.11, 0.26, 0.11), GOLD_DARK, 0.02)


def add_santa(mesh, skin, _):
    add_face(mesh, skin)
    add_beard(mesh, "full", WHITE)
    mesh.ball((0, 0.62, -0.03), 0.51, WHITE, (1, 0.32, 1), (-14, 0, 0), sides=12)
    mesh.lathe((0, 0.66, -0.04), [(0.42, 0), (0.36, 0.2), (0.2, 0.42), (0.08, 0.55), (0, 0.56)], RED,
               turn=(-14, 0, -12))
    mesh.ball((0.2, 1.18, -0.18), 0.13, WHITE, sides=8)


def add_cupid(mesh, skin, _):
    gold = "#F2BE5C"
    add_face(mesh, skin)
    add_short_hair(mesh, gold, radius=0.51)
    add_hairstyle(mesh, "curls", gold)
    mesh.ball((0, 0.74, 0.3), 0.16, gold, (1.5, 0.8, 0.8), sides=8)
    for side in (-1, 1):  # glasses with two hearts
        mesh.block((side * 0.18, 0.4, 0.45), (0.13, 0.13, 0.06), RED, 0, (0, side * 15, 45))
        for half in (-1, 1):
            mesh.ball((side * 0.18 + half * 0.05, 0.45, 0.45), 0.07, RED, (1, 1, 0.5), sides=7)
    ring = [(0.22, 0), (0.31, 0), (0.31, 0.07), (0.22, 0.07), (0.22, 0)]
    mesh.lathe((0, 1.06, -0.1), ring, YELLOW, turn=(-10, 0, 0), footColour=YELLOW)


def add_hotdog(mesh, skin, _):
    add_face(mesh, skin)
    mesh.block((0, 0.76, -0.02), (1.1, 0.3, 0.94), "#F0B968", 0.14, (-10, 0, 0))
    mesh.lathe((0.66, 0.95, 0), [(0, 0), (0.15, 0.06), (0.2, 0.2), (0.2, 1.12), (0.15, 1.26), (0, 1.32)], "#D9512F",
               sides=10, turn=(0, 0, 90), footColour="#D9512F")
    for step in range(6):  # mustard
        mesh.block((0.16 * (step - 2.5), 1.14, 0.04), (0.22, 0.05, 0.07), YELLOW, 0, (0, 40 if step % 2 else -40, 0))


def add_reaper(mesh, skin, _):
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


COSTUMES = {"Santa": add_santa, "Cupid": add_cupid, "Hotdog": add_hotdog, "Reaper": add_reaper, "Pirate": add_pirate,
            "Robot": add_robot, "Dinosaur": add_dinosaur, "Astronaut": add_astronaut, "Knight": add_knight,
            "Queen": add_queen, "Unicorn": add_unicorn, "Pharaoh": add_pharaoh}


def make_costume(body):
    """Creates the head with its costume. Returns the names of both meshes; the second is null if nothing has the team's colour."""
    look = LOOKS[body]
    mesh, trim = Model(), Model()
    COSTUMES[look.costume](mesh, look.skin, trim)
    return (mesh.save("players/head_" + body.lower(), SIZE),
            trim.save("players/trim_" + body.lower(), SIZE) if trim.parts else None)
