"""The scoreboard, and the banner with the result."""
from world.colours import BLUE, CREAM, NAVY, RED, WHITE
from world.files import write
from world.model import Model
from world.scene import shown, thing


def result_banner():
    """Shows the result above the middle of the field."""
    results = dict(Win="#3DBE5B", Draw="#5B6B8C", Lose="#F0503C")

    def clip(name, length, size, colour):
        tracks = [dict(path="Pill", component="Transform", member=f"scale.{axis}", curve=size) for axis in "xy"]
        tracks.append(dict(path="Pill", component="BrumboldImage", member="colour", steps=[[0, colour]]))
        return write(f"match/clips/{name}", dict(type="AnimationClip", length=length, tracks=tracks))

    shown = [[0, 0, 0, 0], [0.18, 1.15, 0, 0], [0.28, 1, 0, 0], [2.2, 1, 0, 0], [2.4, 0, 0, 0]]
    states = [dict(name="Hidden", clip=clip("result_hidden", 1, [[0, 0, 0, 0]], WHITE))]
    states += [dict(name=result, clip=clip("result_" + result.lower(), 2.4, shown, colour))
               for result, colour in results.items()]
    write("match/result_controller", dict(
        type="AnimatorController", parameters=[dict(name=result, type="Trigger") for result in results],
        layers=[dict(states=states, transitions=[
            dict(to=result, conditions=[dict(parameter=result)]) for result in results] + [
            {"from": result, "to": "Hidden", "exitTime": 1} for result in results])]))
    return dict(
        name="Result", transform=dict(type="RectTransform", position=[0, 4, 2], sizeDelta=[760, 220],
                                      scale=[0.018] * 3,
                                      rotation=[43, 0, 0]),
        components=[dict(type="Canvas", renderMode="WorldSpace", sortingOrder=6),
                    dict(type="Animator", controller="world/match/result_controller"),
                    dict(type="ResultBanner", text="#Field/Result/Pill/Text")],
        children=[dict(template="ui/game/pill", name="Pill", transform=dict(sizeDelta=[760, 200]), override={
            "Text/BrumboldSdfText": dict(fontSize=110, fontSizeMaximum=110)})])


def scoreboard():
    def box(name, at, size, colour, components=()):
        return dict(name=name, transform=dict(type="RectTransform", position=list(at) + [0], sizeDelta=list(size)),
                    components=[dict(type="Image", colour=colour, raycastTarget=False)] + list(components))

    def text(name, x):
        return dict(template="ui/game/text/value", name=name,
                    transform=dict(position=[x, 42, 0], sizeDelta=[120, 110]),
                    override={"BrumboldSdfText": dict(text="0", fontSize=96, fontSizeMaximum=96,
                                                      alignment="MiddleCenter")})

    model = Model().block((0, 1.9, 0), (3.8, 2.2, 0.3), NAVY, 0.12)
    for side in (-1, 1):
        model.block((side * 1.4, 0.5, 0), (0.24, 1.2, 0.24), CREAM)
    model.save("match/board")
    lamps = [box(f"Base{index}", place, (34, 34), WHITE)
             for index, place in enumerate([(36, -60), (0, -34), (-36, -60)], 1)]
    lamps += [box(f"Out{index + 1}", (100 + 40 * index, -60), (28, 28), WHITE) for index in (0, 1)]
    board = "#Field/Scoreboard/Board"
    return thing("Scoreboard", (-10.6, 0, 11.6), turn=(20, 0, 0), components=[shown("world/match/board"), dict(
        type="Scoreboard", homeScore=f"{board}/Home", awayScore=f"{board}/Away",
        lamps=dict(bases=[f"{board}/Base{index}" for index in (1, 2, 3)],
                   outs=[f"{board}/Out{index}" for index in (1, 2)]))],
        children=[dict(name="Board", transform=dict(type="RectTransform", position=[0, 1.9, -0.17],
                                                   sizeDelta=[340, 200], scale=[0.01] * 3),
                       components=[dict(type="Canvas", renderMode="WorldSpace")],
                       children=[box("HomeBox", (-84, 42), (150, 100), RED),
                                 box("AwayBox", (84, 42), (150, 100), BLUE),
                                 text("Home", -84), text("Away", 84)] + lamps)])
