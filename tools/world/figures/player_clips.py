"""The movements of team members."""

from world.figures.clips import clip, stride, wave
from world.figures.poses import Pose


def make_player_clips():
    def folder(name):
        return "players/clips/" + name
    both = dict(has_bat=True)
    clip(folder("idle"), 2.4, lambda t: {
        "body": (wave(t, 2.4, 1.5), wave(t, 2.4, 2, .2), 0), "head": (-14 + wave(t, 2.4, 3, .3), wave(t, 2.4, 7), 0),
        "arm_left": (wave(t, 2.4, 4), 0, -14 - wave(t, 2.4, 3)),
        "arm_right": (wave(t, 2.4, -4), 0, 14 + wave(t, 2.4, 3))}, True, **both)
    clip(folder("walk"), 0.72, lambda t: stride(t, 0.72, 30, 32, 3, 0.02), True, **both)
    clip(folder("sprint"), 0.44, lambda t: stride(t, 0.44, 52, 62, 14, 0.09, 12), True, **both)
    clip(folder("step"), 0.5, lambda t: stride(t, 0.5, 16, 12, 2, 0.01), **both)
    clip(folder("sit"), 3, lambda t: {
        "leg_left": (-82, 0, -4), "leg_right": (-82, 0, 4), "arm_left": (-38, 0, -4), "arm_right": (-38, 0, 4),
        "body": (6 + wave(t, 3, 2), 0, 0), "head": (-27 + wave(t, 3, 4, .2), wave(t, 3, 14), 0), "at": (0, -0.1, 0)},
        True, grounded=False, **both)
    clip(folder("slide"), 0.5, [
        (0, {"body": (10, 0, 0), "leg_left": (-40, 0, -3), "leg_right": (30, 0, 3), "arm_left": (-60, 0, -30),
             "arm_right": (40, 0, 30)}),
        (0.2, SLIDE), (0.5, SLIDE)], **both)

    # The batter's root object faces the pitcher, but the body is turned sideways.
    stance = Pose(figure=(0, 78, 0), body=(10, -6, 0), head=(-10, -62, 0), leg_left=(0, 0, -14), leg_right=(0, 0, 14),
                  arm_right=("to", 0.02, -0.3, 0.8), arm_left=("to", 0.62, -0.22, 0.72), bat=(0.1, 0.9, -0.4))
    load = stance.but(body=(8, 22, 0), head=(-8, -84, 0), arm_right=("to", 0.12, -0.02, 0.8),
                      arm_left=("to", 0.72, -0.05, 0.6),
                      bat=(-0.1, 0.8, -0.6), leg_left=(-12, 0, -10))
    drop = load.but(figure=(0, 68, 0), body=(10, 0, 0), head=(-8, -56, 0), arm_right=("to", 0, -0.3, 0.85),
                    bat=(0.5, 0.1, -0.85))
    contact = stance.but(figure=(0, 52, 0), body=(12, -30, 0), head=(-4, -16, 0), leg_left=(0, 0, -20),
                         leg_right=(0, 0, 18),
                         arm_right=("to", -0.2, -0.15, 0.9), arm_left=("to", 0.4, -0.15, 0.85), bat=(0.95, 0.1, 0.25))
    ahead = contact.but(figure=(0, 42, 0), body=(8, -48, 0), arm_right=("to", -0.5, -0.15, 0.8),
                        arm_left=("to", 0.1, -0.15, 0.9),
                        bat=(0.1, 0.15, 0.95))
    through = contact.but(figure=(0, 30, 0), body=(4, -62, 0), head=(-10, 26, 0), arm_right=("to", -0.7, 0.1, 0.7),
                          arm_left=("to", -0.1, 0.2, 0.9), bat=(-0.9, 0.5, -0.2))
    swing = [(0, stance), (0.3, load), (0.44, drop), (0.52, contact), (0.6, ahead), (0.72, through)]
    clip(folder("bat_idle"), 1.2, lambda t: stance.but(
        body=(10 + wave(t, 1.2, 2), -6 + wave(t, 1.2, 3), 0),
        bat=(0.1 + wave(t, 1.2, 0.14), 0.9, -0.4 + wave(t, 1.2, 0.14, .25)),
        leg_left=(wave(t, 1.2, 2), 0, -14)), True, two_hands=True, **both)
    clip(folder("bat_hit"), 1.0, swing + [(1.0, through.but(body=(6, -46, 0), bat=(-0.7, 0.6, -0.4)))],
         two_hands=True, **both)
    spin = through.but(figure=(0, -6, 0), body=(20, -60, 10), head=(-4, 44, 0), leg_left=(10, 0, -6),
                       leg_right=(-20, 0, 14), bat=(-0.6, 0.3, -0.7))
    clip(folder("bat_miss"), 1.3, swing + [(0.9, spin), (1.3, stance)], two_hands=True, **both)
    bunt = stance.but(figure=(0, 20, 0), body=(22, 0, 0), head=(-20, -14, 0), arm_right=("to", -0.1, -0.45, 0.85),
                      arm_left=("to", 0.45, -0.45, 0.8), bat=(0.97, 0.2, 0.1), leg_left=(-8, 0, -16),
                      leg_right=(6, 0, 16))
    clip(folder("bunt"), 1.0, [(0, stance), (0.25, bunt), (0.8, bunt), (1.0, bunt)], two_hands=True, **both)

    # The ball is in the right hand.
    rest = Pose(arm_right=("to", -0.25, -0.5, 0.8), arm_left=("to", 0.35, -0.5, 0.8), figure=(0, 20, 0),
                head=(-14, -18, 0))
    kick = Pose(figure=(-8, 70, 0), body=(-8, 10, 0), head=(-8, -74, 0), leg_left=(-78, 0, -4), leg_right=(4, 0, 4),
                arm_right=("to", 0.2, -0.3, 0.6), arm_left=("to", 0.2, -0.2, 0.8))
    cock = Pose(figure=(0, 62, 0), body=(-4, 12, -6), head=(-10, -66, 0), leg_left=(-30, 0, -34),
                leg_right=(0, 0, 18),
                arm_right=("to", 0.7, 0.55, -0.25), arm_left=("to", -0.8, 0.1, 0.3))
    release = Pose(figure=(0, -6, 0), body=(22, -22, 0), head=(-26, 24, 0), leg_left=(-36, 0, -4),
                   leg_right=(34, 0, 4),
                   arm_right=("to", 0.12, 0.75, 0.7), arm_left=("to", -0.5, -0.6, -0.1))
    after = Pose(figure=(0, -22, 0), body=(40, -26, 0), head=(-34, 30, 0), leg_left=(-30, 0, -4),
                 leg_right=(26, 0, 6),
                 arm_right=("to", -0.5, -0.7, 0.5), arm_left=("to", -0.4, -0.4, -0.5))
    clip(folder("pitch"), 1.6, [(0, rest), (0.25, rest), (0.62, kick), (0.85, cock), (1.0, release), (1.15, after),
                                (1.6, Pose())],
         events=[(0.87, "TriggerBatter"), (1.0, "Pitch")], **both)
    clip(folder("throw"), 0.7, [(0, Pose()), (0.12, cock), (0.22, release), (0.36, after), (0.7, Pose())],
         events=[(0.05, "BallSwitchHands"), (0.22, "Throw"), (0.65, "EndThrow")], **both)

    ready = Pose(body=(24, 0, 0), head=(-34, 0, 0), leg_left=(-14, 0, -16), leg_right=(-14, 0, 16),
                 arm_left=("to", -0.1, -0.15, 0.9), arm_right=("to", 0.1, -0.35, 0.9))
    clip(folder("catch_ready"), 0.9, lambda t: ready.but(
        body=(24 + wave(t, 0.9, 3), 0, wave(t, 0.9, 2)), arm_left=("to", -0.1, 0.1 + wave(t, 0.9, 0.1), 0.9)), True,
        **both)
    crouch = Pose(body=(16, 0, 0), head=(-26, 0, 0), leg_left=(-70, 0, -34), leg_right=(-70, 0, 34), at=(0, -0.2, 0),
                  arm_left=("to", -0.02, -0.35, 0.9), arm_right=("to", 0.5, -0.7, 0.2))
    clip(folder("catcher"), 1.4, lambda t: crouch.but(
        at=(0, -0.27 + wave(t, 1.4, 0.012), 0), arm_left=("to", -0.02 + wave(t, 1.4, 0.08), -0.35, 0.9)), True,
        grounded=False, **both)


SLIDE = Pose(figure=(-58, 0, 0), body=(22, 0, 0), head=(18, 0, 0), leg_left=(-34, 0, -4), leg_right=(-20, 0, 12),
             # Raise the arms sideways. Otherwise, they would circle around the body when a run fades into the slide.
             arm_left=(-34, 0, -114), arm_right=(-34, 0, 114), at=(0, 0, 0.3))
