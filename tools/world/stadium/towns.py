"""The meshes that replace the first town's trees, ground and landmark in the other towns."""
from world.stadium.capital import make_capital
from world.stadium.harbour import make_harbour


def make_towns():
    """Returns the meshes of each town. In the first town, the "wood" is beyond the road and behind the stadium."""
    hometown = [f"world/scenery/{kind}{number}" for kind in ("tree", "wood") for number in (1, 2, 3)]
    hometown += ["world/ground", "world/scenery/water_tower"]
    return [{"meshes": meshes} for meshes in (hometown, make_harbour(), make_capital())]
