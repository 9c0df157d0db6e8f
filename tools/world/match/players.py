"""The team members on the field."""
from world.files import write
from world.scene import TAP_LAYER, tap_area, thing


def make_player(body):
    """Creates a team member's template. Its model comes from tools/make_figures."""
    figure = "#Player/Model/Figure/Body"
    hats = dict(batterHat=f"{figure}/Head/BatterHat", fielderCap=f"{figure}/Head/FielderCap",
                catcherCap=f"{figure}/Head/CatcherCap")
    player = dict(
        type="Player", gender=body, gloveHandPos=f"{figure}/ArmLeft/CatchHand",
        throwHandPos=f"{figure}/ArmRight/ThrowHand", ballCatchTarget="#Player/Model/BallTarget",
        smoke1="#Player/Model/Smoke1", smoke2="#Player/Model/Smoke2",
        powerUpCanvas="#Player/PowerUp", powerUpIcon="#Player/PowerUp/Size/Icon",
        outfit=dict(hats, bat=f"{figure}/ArmRight/Bat", glove=f"{figure}/ArmLeft/Glove",
                    shirt=figure,
                    uniformChanges=[f"{figure}/ArmLeft", f"{figure}/ArmRight", *hats.values()]))
    icon = dict(name="Icon", transform=dict(type="RectTransform", position=[0, 75, 0], sizeDelta=[150, 150]),
                components=[
                    dict(type="Image"), dict(type="Button", targetGraphic="#Player/PowerUp/Size/Icon"),
                    dict(type="ButtonSoundTrigger", button="#Player/PowerUp/Size/Icon")])
    # Keep the icon's size on the screen when the camera is far away. It grows upwards, away from the head.
    size = dict(name="Size", transform=dict(type="RectTransform", position=[0, -60, 0], sizeDelta=[0, 0]),
                components=[dict(type="ScaleWithCamera", minCamSize=14, maxCamSize=35, maxScale=2.5)],
                children=[icon])
    write(f"match/players/{body}", dict(object=thing(
        "Player",
        components=[
            player,
            dict(type="NavigationAgent", speed=2.5, acceleration=24, stoppingDistance=0.2, radius=0.4, height=2),
            # Keep the collider above the ground, because it would touch the ground all the time.
            dict(type="BoxCollider", centre=[0, 1.2, 0], size=[0.6, 2, 0.6], isTrigger=True)],
        children=[
            dict(template=f"world/players/{body.lower()}", name="Model",
                 components=[dict(type="PlayerAnimationHelper")]),
            # The area for taps, as wide as the figure. The collider above detects bases.
            thing("Reach", layer=TAP_LAYER, components=[tap_area((0, 1.2, 0), (1.2, 2.3, 1.2))]),
            dict(name="PowerUp", active=False,
                 transform=dict(type="RectTransform", position=[0, 3.1, 0], sizeDelta=[200, 200], scale=[0.011] * 3),
                 components=[dict(type="Canvas", renderMode="WorldSpace"), dict(type="CanvasRaycaster")],
                 children=[size])])))
