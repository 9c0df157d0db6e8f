"""What each town has in the place of the first one's trees and ground."""
from world.stadium.capital import make_capital
from world.stadium.harbour import make_harbour


def make_towns():
    """What stands beyond the road is the first town's "wood"."""
    hometown = [f"world/scenery/{kind}{number}" for kind in ("tree", "wood") for number in (1, 2, 3)] + ["world/ground"]
    return [{"meshes": meshes} for meshes in (hometown, make_harbour(), make_capital())]
