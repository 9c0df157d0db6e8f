"""Writes movements as animation clips with few keys."""
import math

from world.figures.parts import ARM, SHOULDER, SIZE
from world.figures.poses import join, lowest_foot, normalised, Pose, reach, turn_back, turn_vector
from world.files import write


def simplify(samples, tolerance):
    """Returns as few samples as possible that keep the curve within the tolerance (Ramer-Douglas-Peucker)."""
    keep = {0, len(samples) - 1}
    waiting = [(0, len(samples) - 1)]
    while waiting:
        first, last = waiting.pop()
        (t0, v0), (t1, v1) = samples[first], samples[last]
        worst, place = tolerance, None
        for index in range(first + 1, last):
            t, v = samples[index]
            away = abs(v - (v0 + (v1 - v0) * (t - t0) / (t1 - t0)))
            if away > worst:
                worst, place = away, index
        if place is not None:
            keep.add(place)
            waiting += [(first, place), (place, last)]
    return [samples[index] for index in sorted(keep)]


def curve(samples, tolerance):
    """Returns the keys of a curve. Lines between them are straight, because the keys are dense enough."""
    if max(value for _, value in samples) - min(value for _, value in samples) <= tolerance:
        return [[0, round(samples[0][1], 2), 0, 0]]
    keys = simplify(samples, tolerance)
    slopes = [(b[1] - a[1]) / (b[0] - a[0]) for a, b in zip(keys, keys[1:])]
    return [[round(time, 3), round(value, 3), round(slopes[max(index - 1, 0)], 2),
             round(slopes[min(index, len(slopes) - 1)], 2)]
            for index, (time, value) in enumerate(keys)]


def follow(angles):
    """Removes jumps from -180 to 180 degrees, which would make the joint spin between two keys."""
    followed = []
    for time, angle in angles:
        last = followed[-1][1] if followed else angle
        followed.append((time, angle - 360 * round((angle - last) / 360)))
    return followed


JOINTS = {"body": "Figure/Body", "head": "Figure/Body/Head", "arm_left": "Figure/Body/ArmLeft",
          "arm_right": "Figure/Body/ArmRight", "leg_left": "Figure/LegLeft", "leg_right": "Figure/LegRight",
          "figure": "Figure"}


def hold_bat(pose):
    """Moves the left hand to the bat, which is in the right hand."""
    right = turn_vector((0, -ARM, 0), pose["arm_right"])
    along = turn_back(turn_back(normalised(pose["bat"]), pose["figure"]), pose["body"])
    pose["arm_left"] = reach((2 * SHOULDER[0] + right[0] + 0.12 * along[0], right[1] + 0.12 * along[1],
                              right[2] + 0.12 * along[2]))


def clip(name, length, keys, loops=False, events=(), size=SIZE, has_bat=False, two_hands=False, grounded=True,
         rate=30):
    """Writes an animation clip. It sets all joints, so that no pose remains from another clip. `keys` are pairs of time and
    pose, or a function that returns the pose at a time."""
    if not callable(keys):
        keys = [(time, pose if isinstance(pose, Pose) else Pose(pose)) for time, pose in keys]
    count = max(2, round(length * rate))
    samples = []
    for index in range(count + 1):
        time = length * index / count
        if callable(keys):
            pose = {joint: Pose(keys(time)).get_joint(joint) for joint in Pose.REST}
        else:
            pose = join(keys, time, length, loops)
        if grounded:
            pose["at"] = (pose["at"][0], pose["at"][1] - lowest_foot(pose), pose["at"][2])
        samples.append((time, pose))
        if two_hands:
            hold_bat(pose)
    tracks = []

    def add(path, member, values, tolerance):
        tracks.append({"path": path, "component": "Transform", "member": member, "curve": curve(values, tolerance)})

    for joint, path in JOINTS.items():
        for axis in range(3):
            add(path, "rotation." + "xyz"[axis], follow([(time, pose[joint][axis]) for time, pose in samples]), 1.2)
    for axis in range(3):
        add("Figure", "position." + "xyz"[axis], [(time, pose["at"][axis] * size) for time, pose in samples], 0.008)
    if has_bat:
        angles = []
        for time, pose in samples:
            x, y, z = turn_back(turn_back(turn_back(normalised(pose["bat"]), pose["figure"]), pose["body"]),
                                pose["arm_right"])
            angles.append((time, [math.degrees(math.acos(max(-1, min(1, y)))), math.degrees(math.atan2(x, z)), 0]))
        for axis in range(3):
            add("Figure/Body/ArmRight/Bat", "rotation." + "xyz"[axis],
                follow([(time, angle[axis]) for time, angle in angles]), 1.2)
    return write(name, {"type": "AnimationClip", "length": length, "loops": loops,
                        "events": [{"time": time, "method": method} for time, method in events], "tracks": tracks})


def stride(time, length, legs, arms, lean, hop=0.0, raised=0.0):
    """Returns the pose at a time of a walk, in which each leg makes one step within the length."""
    swing = math.sin(2 * math.pi * time / length)
    return {"leg_left": (legs * swing, 0, -2), "leg_right": (-legs * swing, 0, 2),
            "arm_left": (-arms * swing - raised, 0, -14), "arm_right": (arms * swing - raised, 0, 14),
            "body": (lean, 6 * swing, 2.5 * swing), "head": (-14 - lean * 0.7, -6 * swing, -2.5 * swing),
            "at": (0, hop * abs(math.cos(2 * math.pi * time / length)), 0)}


def wave(time, length, size=1.0, offset=0.0):
    return size * math.sin(2 * math.pi * (time / length + offset))
