"""The visitors who walk around, and the meter at the place where they arrive."""
from world.colours import NAVY, SUN
from world.scene import VISITORS_GROUND, template, thing


def make_meter():
    image = {"type": "BrumboldImage", "sprite": "ui/game/sprites/pill", "imageType": "Sliced", "autoPixelsPerUnit": True,
             "raycastTarget": False}
    # An image without a sprite is always full. Use the middle of this sprite, because its corners are round.
    plain = {"type": "Sprite", "texture": "art/game/surfaces/fill", "area": [95, 95, 2, 2]}
    fill = {"type": "Image", "sprite": plain, "imageType": "Filled", "fillMethod": "Horizontal", "colour": SUN,
            "raycastTarget": False}

    def element(name, size, **more):
        return {"name": name, "transform": {"type": "RectTransform", "sizeDelta": size}, **more}
    root = element("Meter", [300, 44], components=[
        {"type": "ProgressMeter", "background": "#Meter/Background", "progressImage": "#Meter/Background/Fill"}],
        children=[element("Background", [300, 44], components=[{**image, "colour": NAVY}],
                          children=[element("Fill", [284, 28], components=[fill])])])
    root["transform"].update({"scale": [.01, .01, .01], "rotation": [43, 0, 0]})
    template("meter", root)


def make_fans():
    for number in range(1, 9):
        template(f"visitors/fan{number}", thing(f"Fan{number}", components=[
            {"type": "Character"},
            {"type": "NavigationAgent", "speed": round(1.5 + .08 * number, 2), "acceleration": 6,
             "stoppingDistance": .2,
             "radius": .3, "height": 2, "areaMask": VISITORS_GROUND}], children=[
                 {"template": f"world/fans/fan{number}", "name": "Model"},
                 {"template": "world/meter", "name": "Meter", "transform": {"position": [0, 2.6, 0]}}]))
