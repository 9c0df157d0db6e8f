"""Poses of a figure, and interpolation between them."""
import math

from world.figures.parts import HIP


def blend(first, second, part_done):
    return tuple(a + (b - a) * part_done for a, b in zip(first, second))


def soft(part_done):
    return part_done * part_done * (3 - 2 * part_done)


def turn_vector(vector, degrees):
    """Rotates a vector about z, then x, then y, like the engine."""
    x, y, z = vector
    a, b, c = (math.radians(value) for value in degrees)
    x, y = x * math.cos(c) - y * math.sin(c), x * math.sin(c) + y * math.cos(c)
    y, z = y * math.cos(a) - z * math.sin(a), y * math.sin(a) + z * math.cos(a)
    return x * math.cos(b) + z * math.sin(b), y, -x * math.sin(b) + z * math.cos(b)


def turn_back(vector, degrees):
    x, y, z = vector
    a, b, c = (math.radians(-value) for value in degrees)
    x, z = x * math.cos(b) + z * math.sin(b), -x * math.sin(b) + z * math.cos(b)
    y, z = y * math.cos(a) - z * math.sin(a), y * math.sin(a) + z * math.cos(a)
    return x * math.cos(c) - y * math.sin(c), x * math.sin(c) + y * math.cos(c), z


def normalised(vector):
    length = math.sqrt(sum(value * value for value in vector)) or 1
    return tuple(value / length for value in vector)


def reach(direction):
    """Returns the angles of an arm that points in the direction. x is to the right, and z is forward."""
    x, y, z = normalised(direction)
    aside = math.asin(max(-1, min(1, x)))
    return math.degrees(math.atan2(-z, -y)), 0, math.degrees(aside)


class Pose(dict):
    """The angles of each joint. Joints that are not given have those of REST. `arm_left` and `arm_right` can also be a
    direction ("to", x, y, z), relative to the body. `bat` is a direction relative to the whole model."""

    REST = {"figure": (0, 0, 0), "body": (0, 0, 0), "head": (-14, 0, 0), "arm_left": (0, 0, -12),
            "arm_right": (0, 0, 12),
            "leg_left": (0, 0, -3), "leg_right": (0, 0, 3), "at": (0, 0, 0), "bat": (0.05, 0.8, -0.6)}

    def get_joint(self, name):
        value = self.get(name, self.REST[name])
        return reach(value[1:]) if value[0] == "to" else value

    def but(self, **changes):
        return Pose(self | changes)


def join(keys, time, length, loops):
    """Returns the pose at a time between two keys. The movement starts and ends softly."""
    if loops:
        keys = keys + [(length, keys[0][1])]
    before = max((key for key in keys if key[0] <= time + 1e-9), key=lambda key: key[0])
    after = next((key for key in keys if key[0] > time + 1e-9), before)
    done = 0 if after is before else soft((time - before[0]) / (after[0] - before[0]))
    pose = {}
    for joint in Pose.REST:
        first, second = before[1].get_joint(joint), after[1].get_joint(joint)
        if joint not in ("at", "bat"):
            # Rotate in the shorter direction.
            second = tuple(a + (b - a + 180) % 360 - 180 if abs(b - a) > 180 else b for a, b in zip(first, second))
        pose[joint] = blend(first, second, done)
    return pose


def lowest_foot(pose):
    """Returns the height of the lowest point of both shoes, relative to the figure."""
    lowest = 9
    for leg, side in (("leg_left", -1), ("leg_right", 1)):
        for z in (-0.14, 0.25):
            foot = turn_vector((0, -HIP, z), pose[leg])
            at = turn_vector((side * 0.17 + foot[0], HIP + foot[1], foot[2]), pose["figure"])
            lowest = min(lowest, at[1])
    return lowest
