"""The coins that the player taps to collect money."""
from world.colours import NAVY, PURPLE, SUN, WHITE
from world.files import write
from world.model import Model
from world.scene import TAP_LAYER, shown, tap_area, template, text, thing


def make_money():
    """Creates the coin that bobs while there is money to collect, and the amount that rises when it is collected."""
    coin = Model().rod((0, 0, 0), .55, .18, "#FFC531", 18, (-90, 0, 0))
    coin.rod((0, 0, -.16), .42, .06, "#FFDF7A", 18, (-90, 0, 0))
    coin.box((0, -.22, -.24), (.14, .44, .06), "#E59A12", .03).save("money/coin")
    # An upward arrow, which marks vendors who earn more for a while.
    boost = Model().rod((0, 0, 0), .5, .16, PURPLE, 18, (-90, 0, 0)).box((0, -.3, -.2), (.2, .36, .1), WHITE, .03)
    boost.standing("Cylinder", (0, 0, -.2), (.6, .34, .12), WHITE, sides=4, top=0).save("money/boost")
    write("money/appear", {"type": "AnimationClip", "length": .25, "tracks": [
        {"path": "Coin", "member": "active", "steps": [[0, True]]}] + [
            {"path": "Coin", "component": "Transform", "member": f"scale.{axis}",
             "curve": [[0, .2, 0, 6], [.17, 1.2, 0, 0], [.25, 1, 0, 0]]} for axis in "xyz"]})
    write("money/wait", {"type": "AnimationClip", "length": 1.2, "loops": True, "tracks": [
        {"path": "Coin", "component": "Transform", "member": "position.y",
         "curve": [[0, 0, 0, 0], [.6, .35, 0, 0], [1.2, 0, 0, 0]]},
        {"path": "Coin", "component": "Transform", "member": "rotation.y",
         "curve": [[0, -22, 0, 0], [.6, 22, 0, 0], [1.2, -22, 0, 0]]}]})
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
    size = dict(type="ScaleWithCamera", minCamSize=14, maxCamSize=35, maxScale=2)
    template("money/takings", thing("Takings", components=[icon], children=[
        # The coin has its own area for taps, so that a tap on it collects the money, no matter what is behind it.
        thing("Coin", layer=TAP_LAYER, active=False, components=[tap_area((0, 0, 0), (2, 2, 1))], children=[
            thing("Shown", components=[shown("world/money/coin", castsShadow=False), size])]),
        thing("Boost", (.75, .3, -.9), (43, 0, 0), components=[shown("world/money/boost")], active=False),
        thing("Board", turn=(43, 0, 0), children=[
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
