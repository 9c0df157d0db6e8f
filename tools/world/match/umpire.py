"""The umpire, with a speech bubble for the calls."""
from world.colours import NAVY
from world.files import write
from world.scene import thing


def make_bubble():
    def scale(curve):
        return [dict(path="Bubble", component="Transform", member=f"scale.{axis}", curve=curve) for axis in "xy"]

    def make_call(name, size, end):
        grown = [[0, 0.2, 0, 0], [0.14, 1.12 * size, 0, 0], [0.22, size, 0, 0], [end - 0.16, size, 0, 0], [end, 0, 0, 0]]
        return write("match/clips/" + name, dict(type="AnimationClip", length=end + 0.04, tracks=scale(grown),
                                                 events=[dict(time=end, method="HideCallout")]))

    # Calls that change the bases, the outs or the score are larger and stay longer.
    pitch, play = make_call("bubble_call", 1, 1.66), make_call("bubble_play", 1.3, 2.8)
    write("match/clips/bubble_hidden", dict(type="AnimationClip", length=1, loops=True, tracks=scale([[0, 0, 0, 0]])))
    calls = ["UmpireOut", "UmpireStrike", "UmpireSafe", "UmpireBall", "UmpireHomerun"]
    write("match/bubble_controller", dict(
        type="AnimatorController", parameters=[dict(name=call, type="Trigger") for call in calls],
        layers=[dict(
            states=[dict(name="Hidden", clip="world/match/clips/bubble_hidden")] +
                   [dict(name=call, clip=pitch if call in ("UmpireStrike", "UmpireBall") else play)
                    for call in calls],
            transitions=[dict(to=call, conditions=[dict(parameter=call)]) for call in calls] +
                        [{"from": call, "to": "Hidden", "exitTime": 1} for call in calls])]))


def umpire():
    canvas = dict(
        name="Speech", transform=dict(type="RectTransform", position=[2.4, 2.7, 0], sizeDelta=[420, 150],
                                      scale=[0.008] * 3, rotation=[43, 0, 0]),
        components=[dict(type="Canvas", renderMode="WorldSpace", sortingOrder=5),
                    dict(type="Animator", controller="world/match/bubble_controller"),
                    dict(type="UmpireAnimationHelper")],
        children=[dict(template="ui/game/speech_bubble", name="Bubble", override={
            "Text/BrumboldSdfText": dict(fontSize=62, fontSizeMinimum=36, fontSizeMaximum=62, wrapping=False,
                                         colour=[1, 1, 1, 1]),
            "Text/SceneObject.components": [dict(type="TextGradient")]})])
    speech = "#Field/Umpire/Speech"
    return thing("Umpire", (1.5, 0, -8.3), turn=(0, -10, 0),
                 components=[dict(type="NavigationObstacle", centre=[0, 0.5, 0], size=[0.7, 1, 0.7]), dict(
        type="Umpire", canvas=speech, speechText=f"{speech}/Bubble/Text", speechController=speech,
        homeColourTop="#FF7A5C", homeColourBottom="#E03A28", awayColourTop="#58A4FF", awayColourBottom="#1E66C8",
        neutralColourTop="#6B7A99", neutralColourBottom=NAVY)],
        children=[dict(template="world/umpire/umpire", name="Model"), canvas])
