"""Rotations, and outlines on the ground."""
import math


def matrix(turn):
    """Returns the rotation matrix for the engine's Euler angles: about z, then x, then y."""
    x, y, z = (math.radians(a) for a in turn)
    cx, sx, cy, sy, cz, sz = math.cos(x), math.sin(x), math.cos(y), math.sin(y), math.cos(z), math.sin(z)
    return [[cy * cz + sy * sx * sz, -cy * sz + sy * sx * cz, sy * cx],
            [cx * sz, cx * cz, -sx],
            [-sy * cz + cy * sx * sz, sy * sz + cy * sx * cz, cy * cx]]


def angles(m):
    x = math.asin(max(-1, min(1, -m[1][2])))
    if abs(math.cos(x)) < 1e-6:
        return [math.degrees(x), math.degrees(math.atan2(-m[2][0], m[0][0])), 0]
    return [math.degrees(a) for a in (x, math.atan2(m[0][2], m[2][2]), math.atan2(m[1][0], m[1][1]))]


def apply(m, v):
    return [sum(m[r][k] * v[k] for k in range(3)) for r in range(3)]


def multiply(a, b):
    return [[sum(a[r][k] * b[k][c] for k in range(3)) for c in range(3)] for r in range(3)]


def rounded(values, digits=3):
    return [round(v, digits) + 0 for v in values]


def circle(at, radius, count=32, start=0, end=360):
    steps = count if end - start == 360 else count + 1
    return [(at[0] + radius * math.cos(math.radians(start + (end - start) * k / count)),
             at[1] + radius * math.sin(math.radians(start + (end - start) * k / count))) for k in range(steps)]


def rectangle(x0, z0, x1, z1, r=0, n=5):
    if r == 0:
        return [(x0, z0), (x1, z0), (x1, z1), (x0, z1)]
    corners = ((x1 - r, z1 - r, 0), (x0 + r, z1 - r, 90), (x0 + r, z0 + r, 180), (x1 - r, z0 + r, 270))
    return [p for x, z, s in corners for p in circle((x, z), r, n, s, s + 90)]
