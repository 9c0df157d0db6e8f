"""What each town has in the place of the first one's trees, ground and landmark."""
from world.stadium.capital import make_capital
from world.stadium.harbour import make_harbour


def make_towns():
    """What stands beyond the road and behind the stadium is the first town's "wood"."""
    hometown = [f"world/scenery/{kind}{number}" for kind in ("tree", "wood") for number in (1, 2, 3)]
    hometown += ["world/ground", "world/scenery/water_tower"]
    return [{"meshes": meshes} for meshes in (hometown, make_harbour(), make_capital())]
