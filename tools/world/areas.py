"""Describes all areas of the stadium.

The scripts use these entries to generate each area's tuning data, its building in the scene, and its picture in the menus.
The names are those of the enumeration AreaId (game/rules/areas.h).
"""
from dataclasses import dataclass, field

from world.colours import BLUE, GREEN, ORANGE, PURPLE, RED, TEAL, YELLOW


@dataclass
class Upgrade:
    """The gain and cost of an upgrade's first level. The curves in make_tuning calculate the other levels."""
    name: str
    gain: float
    cost: float
    # The icon for its picture, unless art/game/emblems.py has a drawing for this upgrade.
    icon: str = ""
    # If not 0, the first level adds this instead of the gain, so that a new area is worth its price immediately.
    opening: float = 0


@dataclass
class Area:
    name: str
    kind: str  # a name of the enumeration AreaClass
    cost: float
    place: tuple  # x, z and, if it is rotated, the angle in degrees
    # The arguments for its drawing in art/game/emblems.py.
    picture: tuple
    # The table with the levels of its upgrades. Areas can share a table, but each has its own current levels.
    table: str = ""
    upgrades: list = field(default_factory=list)
    # The stand and the block of seats that the player must build first.
    needs: tuple = ()
    scale: float = 1
    # Earnings, time in seconds and capacity without any upgrades.
    value: float = 0
    rate: float = 1
    capacity: float = 0

    @property
    def building(self):
        """The name of the area's object in the scene."""
        return self.name.removeprefix("Area_")

    @property
    def turn(self):
        return self.place[2] if len(self.place) > 2 else 0


# In a stand that the player must build, a new block starts with this many times the normal seats.
BLOCK_OPENING = 3


def stand(side, cost, place, blocks, picture, opening=0):
    """The opening is the number of seats in the first block when the stand is built; 0 if the player has the stand from
    the start."""
    table = {"S": "SouthStand", "W": "WestStand", "E": "EastStand", "N": "NorthStand"}[side]
    upgrades = [Upgrade("stand_seats_" + block, seats, price) for block, seats, price in blocks]
    if opening:
        for upgrade in upgrades:
            upgrade.opening = BLOCK_OPENING * upgrade.gain
        upgrades[0].opening = opening
    return Area("Area_Stand_" + side, "Area_Stand", cost, place, picture, table, upgrades)


STORE_UPGRADES = [Upgrade("store_counter", 40, 180), Upgrade("store_shelves", 100, 2_000),
                  Upgrade("store_staff", 300, 18_000)]


def store(name, cost, value, place, picture, upgrades=(), needs=("Area_Stand_W", "stand_seats_a2")):
    """The value is what the new store earns in a minute. The upgrades are those that only this store has."""
    return Area("Area_Store_" + name, "Area_Store", cost, place, picture, "WestStores",
                [*STORE_UPGRADES, *upgrades], needs, value=value)


# The price of a vendor, as a share of what the seats that they serve at first would cost at the block's first price.
VENDOR_COST = 1 / 3


def vendor(name, block, place, picture):
    served = next(area for area in STANDS if area.name == "Area_Stand_" + name[0])
    seats = next(upgrade for upgrade in served.upgrades if upgrade.name == "stand_seats_" + block)
    # With a lower price, the tutorial would not wait for the pay of the first match before it explains vendors.
    cost = max(25, VENDOR_COST * seats.cost * (seats.opening or seats.gain) / seats.gain)
    return Area("Area_Vendor_" + name, "Area_Vendor", cost, place, picture, needs=(served.name, seats.name))


# For each block: the name, the seats of each early level, and the price of the first level.
STANDS = [
    stand("S", 0, (0, -12, 180), [("a1", 10, 12), ("b1", 12, 40)], (ORANGE, 2)),
    stand("W", 250, (-8.5, -6.2, -90), [
        ("a1", 12, 45), ("a2", 13, 65), ("a3", 14, 95),
        ("b1", 16, 130), ("b2", 18, 180), ("b3", 20, 250)], (BLUE, 4), opening=160),
    stand("E", 5_000, (8.5, -6.2, 90), [
        ("a1", 24, 220), ("a2", 26, 320), ("a3", 28, 480),
        ("b1", 32, 680), ("b2", 36, 1_000)], (GREEN, 3), opening=600),
    stand("N", 400_000, (-1.5, 12.6), [("a1", 80, 5_500), ("b1", 90, 9_000)], (RED, 3, "roof"), opening=3_500),
]

STORES = [
    store("W1", 1_000, 250, (-9.7, -16.6), (RED, "star")),
    store("W2", 15_000, 1_000, (-4.7, -16.6), (TEAL, "ball")),
    store("W3", 80_000, 2_200, (4.7, -16.6), (BLUE, "crown")),
    store("W4", 2_000_000, 9_000, (9.7, -16.6), (YELLOW, "heart")),
]

# The player has the training facility from the start. Its rate is the time for a skill point in seconds, and its capacity
# is the number of skill points that it can store. Each level of an upgrade adds the same.
TRAINING = Area("Area_Training_01", "Area_Training", 0, (8.8, 23.4, 8), (), "TrainingFacility",
                [Upgrade("training_coaches", -6, 300), Upgrade("training_lockers", 5, 500)],
                scale=.8, rate=180, capacity=10)

# Each vendor walks on a path near the stand that they serve, on the side where no fan walks in front of them. The first ones
# are at the gate, where no button of the main screen covers them.
VENDORS = [
    vendor("SA1", "a1", (5.2, -21.2), (TEAL, "peanut")),
    vendor("SB1", "b1", (-5.2, -21.2), (RED, "lemonade")),
    vendor("WA1", "a1", (-10.3, -21.2), (ORANGE, "hotdog")),
    vendor("WA2", "a2", (-12.75, -14, 90), (PURPLE, "popcorn")),
    vendor("WA3", "a3", (-12.75, -8.8, 90), (GREEN, "pretzel")),
    vendor("WB1", "b1", (-12.75, -3.6, 90), (TEAL, "ice")),
    vendor("WB2", "b2", (-12.75, 1.6, 90), (RED, "floss")),
    vendor("WB3", "b3", (-12.75, 6.8, 90), (ORANGE, "balloon")),
    vendor("EA1", "a1", (10.3, -21.2), (PURPLE, "nachos")),
    vendor("EA2", "a2", (12.75, -14, 90), (GREEN, "waffle")),
    vendor("EA3", "a3", (12.75, -8.8, 90), (TEAL, "apple")),
    vendor("EB1", "b1", (12.75, -3.6, 90), (RED, "doughnut")),
    vendor("EB2", "b2", (12.75, 1.6, 90), (ORANGE, "shake")),
    vendor("NA1", "a1", (-6.5, 19.9), (PURPLE, "pizza")),
    vendor("NA2", "b1", (7.6, 19.9), (GREEN, "pancakes")),
]

# In the order in which menus list them.
AREAS = [*STANDS, *STORES, TRAINING, *VENDORS]
