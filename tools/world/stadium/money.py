"""The coins that the player taps to collect money."""
import math

from world.colours import NAVY, SUN
from world.files import write
from world.model import Model
from world.scene import TAP_LAYER, shown, tap_area, template, text, thing

# The angle at which the camera looks down.
PITCH = 43


def towards_camera(distance, start=(0, 0, 0)):
    """Returns a place that looks like `start` on the screen, except that an object there is in front of others. The camera is
    orthographic, so the object doesn't look larger."""
    x, y, z = start
    return x, y + distance * math.sin(math.radians(PITCH)), z - distance * math.cos(math.radians(PITCH))


# How far the plate with a vendor's goods is below the coin.
PLATE_DROP = .2
# Makes the coin 1.5 units wide when the camera is close, and 2.2 units in the standard view. On a tall phone, it is 2.4 units
# wide there. Larger coins of the vendors at the sides would be cut off at the edges of the screen.
COIN_SCALE = .6
# Far enough to be in front of all people, trees and buildings.
IN_FRONT = towards_camera(18)


def finger_area(wide, above, below):
    """Returns the area for taps around a coin, as seen on the screen: its width, and how far it reaches up and down."""
    return {"centre": [0, round((above - below) / 2, 3), 0], "size": [wide, above + below, .2]}


def make_money():
    """Creates the coin that bobs while there is money to collect, and the amount that rises when it is collected."""
    write("money/coin", {"type": "Sprite", "texture": "art/game/icons/coin"})
    # The points of a star around a vendor's plate, which mark vendors who earn more for a while.
    boost = Model()
    for turn in (0, 30, 60):
        boost.block((0, 0, 0), (1.8, 1.8, .06), SUN, 0, (0, 0, turn))
    boost.save("money/boost")
    write("money/appear", {"type": "AnimationClip", "length": .25, "tracks": [
        {"path": "Coin", "member": "active", "steps": [[0, True]]}] + [
            {"path": "Coin/Sign", "component": "Transform", "member": f"scale.{axis}",
             "curve": [[0, .2, 0, 6], [.17, 1.2, 0, 0], [.25, 1, 0, 0]]} for axis in "xyz"]})
    write("money/wait", {"type": "AnimationClip", "length": 1.2, "loops": True, "tracks": [
        {"path": "Coin/Sign", "component": "Transform", "member": "position.y",
         "curve": [[0, 0, 0, 0], [.6, .3, 0, 0], [1.2, 0, 0, 0]]},
        {"path": "Coin/Sign", "component": "Transform", "member": "rotation.z",
         "curve": [[0, -8, 0, 0], [.6, 8, 0, 0], [1.2, -8, 0, 0]]}]})
    write("money/hide", {"type": "AnimationClip", "length": .1,
                         "tracks": [{"path": "Coin", "member": "active", "steps": [[0, False]]}]})
    for shows in (False, True):
        write("money/boost_" + ("on" if shows else "off"), {"type": "AnimationClip", "length": .1, "tracks": [
            {"path": "Boost", "member": "active", "steps": [[0, shows]]}]})
    write("money/icon", {"type": "AnimatorController", "parameters": [
        {"name": "MoneyIcon", "type": "Boolean"}, {"name": "FoodEarnings", "type": "Boolean"}], "layers": [{
        "states": [{"name": "Hidden", "clip": "world/money/hide"},
                   {"name": "Appearing", "clip": "world/money/appear"},
                   {"name": "Waiting", "clip": "world/money/wait"}],
        "transitions": [{"from": "Hidden", "to": "Appearing", "conditions": [{"parameter": "MoneyIcon"}]},
                        {"from": "Appearing", "to": "Waiting", "exitTime": 1},
                        {"to": "Hidden", "conditions": [{"parameter": "MoneyIcon", "comparison": "NotEqual"}]}]}, {
        "states": [{"name": "Usual", "clip": "world/money/boost_off"},
                   {"name": "Boosted", "clip": "world/money/boost_on"}],
        "transitions": [{"from": "Usual", "to": "Boosted", "conditions": [{"parameter": "FoodEarnings"}]},
                        {"from": "Boosted", "to": "Usual",
                         "conditions": [{"parameter": "FoodEarnings", "comparison": "NotEqual"}]}]}]})
    rise = [{"component": "Transform", "member": f"scale.{axis}",
             "curve": [[0, .4, 0, 6], [.18, 1.15, 0, 0], [.3, 1, 0, 0], [1.3, 1, 0, 0],
                       [1.5, 0, 0, 0]]} for axis in "xyz"]
    write("money/collect", {"type": "AnimationClip", "length": 1.5, "tracks": rise + [
        {"component": "Transform", "member": "position.y", "curve": [[0, 0, 0, 3], [1.5, 2, 0, 0]]},
        {"member": "active", "steps": [[0, True], [1.49, False]]}]})
    icon = {"type": "Animator", "controller": "world/money/icon"}
    # Enlarge the coin when the camera is far away, but not its area for taps, which would cover its neighbours.
    size = dict(type="ScaleWithCamera", minCamSize=14, maxCamSize=35, maxScale=1.8)
    template("money/takings", thing("Takings", components=[icon], children=[
        # The coin has its own area for taps, in front of everything else, so that a tap near it always collects the money.
        thing("Coin", IN_FRONT, (PITCH, 0, 0), layer=TAP_LAYER, active=False, components=[tap_area((0, 0, 0), (3.4, 3.4, .2))],
              children=[thing("Sign", children=[thing("Size", components=[size], children=[
                  thing("Picture", scale=COIN_SCALE, components=[
                      {"type": "SpriteRenderer", "sprite": "world/money/coin"}])])])]),
        thing("Boost", towards_camera(9, (0, -PLATE_DROP, 0)), (PITCH, 0, 0), components=[
            shown("world/money/boost", castsShadow=False)], active=False),
        thing("Board", IN_FRONT, (PITCH, 0, 0), children=[
            thing("Amount", active=False, components=[
                {"type": "ClipPlayer", "clip": "world/money/collect"},
                {"type": "AudioSource", "clip": "sound/ui/coins", "volume": .5}], children=[
                thing("Shadow", (.05, -.06, .02), components=[text("", 1.1, NAVY)]),
                thing("Text", components=[text("", 1.1, "#FFE08A")])])]),
        thing("Coins", components=[{"type": "ParticleSystem", "duration": .3, "loops": False, "burst": 14,
                                    "lifetime": .9, "speed": 6, "spread": 40, "gravity": 1.2,
                                    "startColour": SUN, "startSize": .34}])]))


def takings(root):
    return {"anim": root, "textAnimation": root + "/Board/Amount", "coins": root + "/Board/Amount/Text",
            "coinsShadow": root + "/Board/Amount/Shadow", "moneyCollect": root + "/Coins"}
