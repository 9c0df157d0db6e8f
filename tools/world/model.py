"""Meshes made of simple shapes."""
import math

from world.files import write
from world.shapes import angles, apply, circle, matrix, multiply, rounded


class Model:
    """A mesh made of parts. The position of a box or a rod is the middle of its foot, that of other parts their centre."""

    def __init__(self):
        self.parts = []       # (part, position, rotation matrix)
        self.free = [[], [], []]  # positions, colours, indices

    def part(self, shape, middle, scale, colour, turn=(0, 0, 0), foot=None, **more):
        entry = {"shape": shape, "scale": rounded(scale), "colour": colour, **more}
        if foot:
            entry["footColour"] = foot
        self.parts.append((entry, list(middle), matrix(turn)))
        return self

    def standing(self, shape, at, scale, colour, turn=(0, 0, 0), **more):
        up = apply(matrix(turn), [0, scale[1] / 2, 0])
        return self.part(shape, [at[k] + up[k] for k in range(3)], scale, colour, turn, **more)

    def box(self, at, size, colour, r=0.08, turn=(0, 0, 0), **more):
        return self.standing("Cube", at, size, colour, turn, rounding=min(r, min(size) * 0.45), **more)

    def block(self, middle, size, colour, r=0.05, turn=(0, 0, 0), **more):
        """A box whose position is its centre."""
        return self.part("Cube", middle, size, colour, turn, rounding=r, **more)

    def rod(self, at, radius, height, colour, sides=8, turn=(0, 0, 0), **more):
        return self.standing("Cylinder", at, [2 * radius, height, 2 * radius], colour, turn, sides=sides,
                             rounding=round(min(radius, height) * 0.25, 3), **more)

    def ball(self, at, radius, colour, scale=(1, 1, 1), turn=(0, 0, 0), sides=10, **more):
        return self.part("Sphere", at, [2 * radius * s for s in scale], colour, turn, sides=sides, **more)

    def lathe(self, at, profile, colour, sides=12, turn=(0, 0, 0), stretch=(1, 1, 1), **more):
        return self.part("Lathe", at, stretch, colour, turn, sides=sides, profile=[list(p) for p in profile], **more)

    def add(self, other, at=(0, 0, 0), turn=(0, 0, 0), scale=1):
        m = matrix(turn)
        for entry, position, own in other.parts:
            entry = dict(entry)
            if scale != 1:
                entry["scale"] = rounded([s * scale for s in entry["scale"]])
                if "rounding" in entry:
                    entry["rounding"] = round(entry["rounding"] * scale, 3)
            p = apply(m, [x * scale for x in position])
            self.parts.append((entry, [p[k] + at[k] for k in range(3)], multiply(m, own)))
        return self

    def flat(self, points, colour, y=0.0):
        """Adds a convex area on the ground, given by (x, z) points. The colour can be a function of x and z."""
        pick = colour if callable(colour) else lambda x, z: colour
        positions, colours, indices = self.free
        first = len(positions)
        middle = [sum(p[k] for p in points) / len(points) for k in (0, 1)]
        for x, z in [middle, *points]:
            positions.append(rounded([x, y, z]))
            colours.append(pick(x, z))
        count = len(points)
        area = sum(points[k][0] * points[(k + 1) % count][1] - points[(k + 1) % count][0] * points[k][1]
                   for k in range(count))
        for k in range(count):
            a, b = first + 1 + k, first + 1 + (k + 1) % count
            indices.extend([first, b, a] if area > 0 else [first, a, b])
        return self

    def strip(self, a, b, width, colour, y):
        dx, dz = b[0] - a[0], b[1] - a[1]
        length = math.hypot(dx, dz)
        ox, oz = -dz / length * width / 2, dx / length * width / 2
        return self.flat([(a[0] + ox, a[1] + oz), (b[0] + ox, b[1] + oz), (b[0] - ox, b[1] - oz),
                          (a[0] - ox, a[1] - oz)],
                         colour, y)

    def road(self, line, width, colour, y):
        for a, b in zip(line, line[1:]):
            self.strip(a, b, width, colour, y)
        for point in line:
            self.flat(circle(point, width / 2, 20), colour, y)
        return self

    def save(self, name, scale=1):
        parts = []
        for entry, position, turn in (self if scale == 1 else Model().add(self, scale=scale)).parts:
            part = dict(entry)
            if any(abs(x) > 1e-4 for x in position):
                part["position"] = rounded(position)
            euler = rounded(angles(turn), 1)
            if any(euler):
                part["rotation"] = euler
            parts.append(part)
        data = {"type": "Mesh"}
        if parts:
            data["parts"] = parts
        if self.free[0]:
            data["positions"], data["colours"], data["indices"] = self.free
        return write(name, data)
