"""Vendors, who walk before the stands."""
from world.colours import HOME, PURPLE, SUN, TEAL, WHITE
from world.model import Model
from world.scene import TAP_LAYER, VISITORS_GROUND, shown, template, thing
from world.stadium.buildings import unlock_effect
from world.stadium.money import takings

# Each walks between these, which lie along the x axis of his place.
CORNERS = [(-2.2, 0, -.3), (2.2, 0, -.3), (2.2, 0, .3), (-2.2, 0, .3)]
# Which fan he looks like, his balloon and its middle, the corner where he begins, his speed.
VENDORS = [(4, SUN, HOME, 0, 1.1), (2, TEAL, WHITE, 1, .9), (7, PURPLE, "#FFE08A", 2, 1.25)]


def make_kit(balloon, middle):
    """A tray with what he sells, and a balloon above him."""
    m = Model().box((0, .72, .58), (.95, .16, .6), SUN, .05)
    for x in (-.28, 0, .28):
        m.box((x, .86, .58), (.2, .26, .2), HOME, .04)
    m.rod((-.24, .6, -.34), .04, 2.2, WHITE, 6).ball((-.24, 2.95, -.34), .42, balloon, (1, 1.1, 1), sides=12)
    return m.ball((-.24, 2.95, -.44), .3, middle, (1, 1.1, 1))


def make_vendors():
    for number, (look, balloon, middle, first, speed) in enumerate(VENDORS, 1):
        kit = make_kit(balloon, middle).save(f"vendors/kit{number}")
        figure = thing("Figure", CORNERS[first], layer=TAP_LAYER, components=[
            {"type": "NavigationAgent", "speed": speed, "acceleration": 6, "stoppingDistance": .1, "radius": .35,
             "height": 2, "areaMask": VISITORS_GROUND},
            {"type": "BoxCollider", "isTrigger": True, "centre": [0, 1.5, 0], "size": [1.8, 3.6, 1.8]}], children=[
                {"template": f"world/fans/fan{look}", "name": "Model"},
                thing("Kit", components=[shown(kit, castsShadow=False)]),
                {"template": "world/money/takings", "name": "Takings",
                 "transform": {"position": [0, 4, 0], "scale": [.8, .8, .8]}},
                unlock_effect((0, 1, 0))])
        template(f"buildings/vendor{number}", thing("Vendor", components=[
            {"type": "ConcessionDude", "builtParent": "#Vendor/Built",
             "unlockedParticles": "#Vendor/Built/Figure/Unlocked",
             "walkPoints": [f"#Vendor/Points/{(first + k) % 4 + 1}" for k in range(4)],
             "takings": takings("#Vendor/Built/Figure/Takings")}], children=[
                thing("Built", children=[figure]),
                thing("Points", children=[thing(str(k + 1), at) for k, at in enumerate(CORNERS)])]))
