"""Describes all areas of the stadium.

The scripts use these entries to generate each area's tuning data, its building in the scene, and its picture in the menus.
The names are those of the enumeration AreaId (game/rules/areas.h).
"""
from dataclasses import dataclass, field

from world.colours import BLUE, GREEN, ORANGE, PURPLE, RED, TEAL, YELLOW


@dataclass
class Upgrade:
    """The gain and cost of an upgrade's second level. The curves in make_tuning calculate the later ones."""
    name: str
    gain: float
    cost: float
    # The icon for its picture, unless art/game/emblems.py has a drawing for this upgrade.
    icon: str = ""
    # The gain and cost of the first level. If they are 0, it has the same gain and cost as the second.
    opening: float = 0
    opening_cost: float = 0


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
    # For vendors: how far they walk to both sides of their place, and the height of their coin above the ground.
    reach: float = 1.2
    coin_height: float = 3.9

    @property
    def building(self):
        """The name of the area's object in the scene."""
        return self.name.removeprefix("Area_")

    @property
    def turn(self):
        return self.place[2] if len(self.place) > 2 else 0


# A new block of seats or a new kind of store upgrade is as large as this many of its next levels, and costs as much.
OPENING = 2


def large_opening(name, gain, cost):
    return Upgrade(name, gain / OPENING, cost / OPENING, opening=gain, opening_cost=cost)


def stand(side, cost, place, upgrades, picture):
    table = {"S": "SouthStand", "W": "WestStand", "E": "EastStand", "N": "NorthStand"}[side]
    return Area("Area_Stand_" + side, "Area_Stand", cost, place, picture, table, upgrades)


def blocks(**seats_and_costs):
    """Returns the blocks of a stand that the player must build. The price of the stand includes its first block."""
    return [large_opening("stand_seats_" + block, seats, cost) for block, (seats, cost) in seats_and_costs.items()]


STORE_UPGRADES = [large_opening("store_counter", 45, 180), large_opening("store_shelves", 200, 2_000),
                  large_opening("store_staff", 1_500, 20_000)]


def store(name, cost, value, place, picture, upgrades=(), needs=("Area_Stand_W", "stand_seats_a2")):
    """The value is what the new store earns in a minute. The upgrades are those that only this store has."""
    return Area("Area_Store_" + name, "Area_Store", cost, place, picture, "WestStores",
                [*STORE_UPGRADES, *upgrades], needs, value=value)


def vendor(name, block, cost, place, picture, **walk):
    return Area("Area_Vendor_" + name, "Area_Vendor", cost, place, picture,
                needs=("Area_Stand_" + name[0], "stand_seats_" + block), **walk)


# All new things, whatever their kind, form one staircase of prices, so that the next one is always in sight: a vendor, a block
# of seats, a store, a stand. In the first hour, each block, store or stand costs about twice as much as the one before, and
# adds about a quarter to the income. Later, each costs up to five times as much as the one before.
STANDS = [
    stand("S", 0, (0, -12, 180), [
        Upgrade("stand_seats_a1", 12, 16, opening=10), Upgrade("stand_seats_b1", 20, 40)], (ORANGE, 2)),
    stand("W", 150, (-8.5, -6.2, -90), blocks(
        a1=(150, 150), a2=(120, 300), a3=(200, 900), b1=(300, 2_000), b2=(800, 8_000), b3=(1_800, 20_000)), (BLUE, 4)),
    stand("E", 5_000, (8.5, -6.2, 90), blocks(
        a1=(700, 5_000), a2=(2_800, 30_000), a3=(5_000, 60_000), b1=(9_000, 120_000), b2=(16_000, 220_000)), (GREEN, 3)),
    stand("N", 400_000, (-1.5, 12.6), blocks(a1=(25_000, 400_000), b1=(25_000, 1_000_000)), (RED, 3, "roof")),
]

STORES = [
    store("W1", 800, 250, (-9.7, -16.6), (RED, "star")),
    store("W2", 10_000, 1_500, (-4.7, -16.6), (TEAL, "ball")),
    store("W3", 80_000, 10_000, (4.7, -16.6), (BLUE, "crown")),
    store("W4", 10_000_000, 200_000, (9.7, -16.6), (YELLOW, "heart")),
]

# The player has the training facility from the start. Its rate is the time for a skill point in seconds, and its capacity
# is the number of skill points that it can store. Each level of an upgrade adds the same.
TRAINING = Area("Area_Training_01", "Area_Training", 0, (8.8, 23.4, 8), (), "TrainingFacility",
                [Upgrade("training_coaches", -2, 300), Upgrade("training_lockers", 5, 500)],
                scale=.8, rate=40, capacity=40)

# Each vendor walks on a path near the stand that they serve, on the side where no fan walks in front of them. The first ones
# are at the gate, where no button of the main screen covers them. Their coins must not hide the stores, the signs and the
# buttons of the main screen.
BETWEEN_STORES = dict(reach=.5, coin_height=3.4)
BEHIND_STAND = dict(coin_height=1.6)
VENDORS = [
    vendor("SA1", "a1", 25, (7.2, -21.2), (TEAL, "peanut"), **BETWEEN_STORES),
    vendor("SB1", "b1", 25, (-7.2, -21.2), (RED, "lemonade"), **BETWEEN_STORES),
    vendor("WA1", "a1", 250, (-12.45, -19.2, 90), (ORANGE, "hotdog")),
    vendor("WA2", "a2", 500, (-12.45, -14.6, 90), (PURPLE, "popcorn")),
    vendor("WA3", "a3", 600, (-12.45, -10, 90), (GREEN, "pretzel")),
    vendor("WB1", "b1", 1_000, (-12.45, -5.4, 90), (TEAL, "ice")),
    vendor("EA1", "a1", 2_500, (12.45, -19.2, 90), (PURPLE, "nachos")),
    vendor("WB2", "b2", 4_000, (-12.45, -.8, 90), (RED, "floss")),
    vendor("WB3", "b3", 10_000, (-12.45, 3.8, 90), (ORANGE, "balloon")),
    vendor("EA2", "a2", 15_000, (12.45, -14.6, 90), (GREEN, "waffle")),
    vendor("EA3", "a3", 25_000, (12.45, -10, 90), (TEAL, "apple")),
    vendor("EB1", "b1", 60_000, (12.45, -5.4, 90), (RED, "doughnut")),
    vendor("EB2", "b2", 100_000, (12.45, -.8, 90), (ORANGE, "shake")),
    vendor("NA1", "a1", 300_000, (-6.2, 19.9), (PURPLE, "pizza"), **BEHIND_STAND),
    vendor("NA2", "b1", 2_000_000, (4.2, 19.9), (GREEN, "pancakes"), **BEHIND_STAND),
]

# In the order in which menus list them.
AREAS = [*STANDS, *STORES, TRAINING, *VENDORS]
