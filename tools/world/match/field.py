"""The whole field, with everything that a match needs."""
import math

from world.bodies import BODIES, UNIFORMS
from world.match.boards import result_banner, scoreboard
from world.match.dugouts import line_up
from world.match.ground import make_fence
from world.match.layout import (
    BASE, BATTER, FENCE, HOME, POSITIONS, ZONE_HEIGHT, ZONES, fence_panels, ground, span)
from world.match.umpire import umpire
from world.scene import STANDS_LAYER, shown, template, thing
from world.town_colours import save_for_towns, town_looks


def positions():
    """The positions of the fielders, each with the zones that the fielder is responsible for."""
    places = []
    for position, place in POSITIONS.items():
        boxes = [thing(f"Zone{index}", (-place[0], 0, -place[1]), components=[dict(
            type="BoxCollider", isTrigger=True, enabled=False,
            centre=[(x1 + x2) / 2, ZONE_HEIGHT / 2 - 1, (z1 + z2) / 2], size=[x2 - x1, ZONE_HEIGHT, z2 - z1])])
            for index, (x1, z1, x2, z2) in enumerate(ZONES[position])]
        places.append(thing(position, ground(place), children=boxes))
    return places


def bases():
    places = []
    for name, place in (("Home", HOME), ("First", (BASE, 0)), ("Second", (0, BASE)), ("Third", (-BASE, 0))):
        # The fielder stands behind the base to leave room for the runner.
        behind = [0.4 * (value > 0) - 0.4 * (value < 0) for value in (place[0], abs(place[0]) + place[1])]
        places.append(thing(name, ground(place), children=[
            thing("Plate", components=[shown("world/match/base")]),
            thing("Area", ground(behind, 0.7), tag="Base",
                  # Home plate's area is smaller, so that it doesn't include the batter beside it.
                  components=[dict(type="BoxCollider", isTrigger=True, size=[0.5 if place == HOME else 1.3, 1, 1.3])])]))
    return [*places, thing("BattingPlace", ground(BATTER))]


def barriers():
    """Walls that keep people and the ball on the field."""
    edge = FENCE / math.sqrt(2)
    walls = fence_panels() + [((-edge, edge - BASE), (-8.4, 3.2)), ((-8.4, 3.2), (-8.4, -10.4)),
                              ((-8.4, -10.4), (8.4, -10.4)), ((8.4, -10.4), (8.4, 3.2)),
                              ((8.4, 3.2), (edge, edge - BASE))]
    made = []
    for index, (start, end) in enumerate(walls):
        middle, length, angle = span(start, end)
        size = dict(centre=[0, 0.5, 0], size=[length, 1, 0.2])
        made.append(thing(f"Wall{index}", ground(middle), (0, angle, 0), layer=STANDS_LAYER, components=[
            dict(type="NavigationObstacle", **size), dict(type="BoxCollider", **size, bounciness=0.3)]))
    return made


def make_field():
    fences = save_for_towns(make_fence(), "match/fence")
    home, home_parts = line_up("HomeLineUp", -1)
    away, away_parts = line_up("AwayLineUp", 1)
    manager = dict(
        type="FieldManager",
        fieldPositions={position: f"#Field/Positions/{position}" for position in POSITIONS},
        Bases=[f"#Field/Bases/{name}" for name in ("Home", "First", "Second", "Third")],
        battingPlace="#Field/Bases/BattingPlace", fenceDistance=FENCE, homeTeam="#Field/HomeTeam", awayTeam="#Field/AwayTeam",
        players=dict(playerPrefabs=[f"world/match/players/{body}" for body in BODIES],
                     uniformMaterials={f"Team{number}": [f"world/uniforms/team{number}"] * 6
                                       for number in range(1, len(UNIFORMS) + 1)},
                     uniformShirts={f"Team{number}": f"world/uniforms/shirt{number}"
                                    for number in range(1, len(UNIFORMS) + 1)}),
        homeLineUp="#Field/HomeLineUp", awayLineUp="#Field/AwayLineUp", umpire="#Field/Umpire",
        scoreboard="#Field/Scoreboard", resultBanner="#Field/Result", ballPrefab="world/match/ball",
        exit="#Field/Exit", spawnPos="#Field/Entrance")
    template("match_field", thing("Field", components=[manager], children=[
        thing("Ground", components=[shown("world/match/ground")]),
        thing("Fence", components=[shown(fences[0]), town_looks(fences)]),
        thing("Floor", layer=12, components=[
            dict(type="BoxCollider", centre=[0, -0.5, 0], size=[120, 1, 120], bounciness=0.45, friction=0.5)]),
        thing("Walkway", (0, 0, 1), components=[dict(type="NavigationSurface", size=[25, 24])]),
        thing("Barriers", children=barriers()), thing("Positions", children=positions()),
        thing("Bases", children=bases()),
        # The teams must come before the line-ups, because line-ups react to the players' actions in the same frame.
        thing("HomeTeam", components=[dict(type="HomeTeamManager")]),
        thing("AwayTeam", components=[dict(type="OpponentTeamManager")]),
        home, away, *home_parts, *away_parts,
        thing("Exit", (2.8, 0, -9.7), components=[dict(type="ExitController")]),
        thing("Entrance", (-2.8, 0, -9.7)), umpire(), scoreboard(), result_banner()]))
