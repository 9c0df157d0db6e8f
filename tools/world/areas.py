"""Every area of the stadium, each described once.

Its tuning row, its building with the place where it stands, and its picture in the menus follow from the entry here.
The names are those of the enumeration AreaId (game/rules/areas.h).
"""
from dataclasses import dataclass, field

from world.colours import BLUE, GREEN, ORANGE, PURPLE, RED, TEAL, YELLOW


@dataclass
class Upgrade:
    """What its first level adds, and the price of that level. The further ones follow by the curves of make_tuning."""
    name: str
    gain: float
    cost: float
    # What its picture shows if art/game/emblems.py has no drawing of its own: one of the icons.
    icon: str = ""
    # What the first level adds instead, if a new area has so much to offer at once.
    opening: float = 0


@dataclass
class Area:
    name: str
    kind: str  # of the enumeration AreaClass
    cost: float
    place: tuple  # x, z and, if it is turned, the degrees
    # What the drawings in art/game/emblems.py make its picture of.
    picture: tuple
    # The row class that holds the levels of its upgrades. Areas that share one have levels of their own.
    table: str = ""
    upgrades: list = field(default_factory=list)
    # The stand and the block of seats that must be there first.
    needs: tuple = ()
    scale: float = 1
    # Before all upgrades: money, seconds and how many wait.
    value: float = 0
    rate: float = 1
    capacity: float = 0

    @property
    def building(self):
        """The name of its object in the scene."""
        return self.name.removeprefix("Area_")

    @property
    def turn(self):
        return self.place[2] if len(self.place) > 2 else 0


def stand(side, cost, place, blocks, picture, opening=0):
    """With the opening, so many seats of the first block are there as soon as it is built."""
    table = {"S": "SouthStand", "W": "WestStand", "E": "EastStand", "N": "NorthStand"}[side]
    upgrades = [Upgrade("stand_seats_" + block, seats, price) for block, seats, price in blocks]
    upgrades[0].opening = opening
    return Area("Area_Stand_" + side, "Area_Stand", cost, place, picture, table, upgrades)


STORE_UPGRADES = [Upgrade("store_counter", 4, 400), Upgrade("store_shelves", 10, 2_500),
                  Upgrade("store_staff", 25, 12_000)]


def store(name, cost, value, place, picture, upgrades=(), needs=("Area_Stand_W", "stand_seats_a2")):
    """The value is what it takes in a minute at the opening. The upgrades are those that only it has."""
    return Area("Area_Store_" + name, "Area_Store", cost, place, picture, "WestStores",
                [*STORE_UPGRADES, *upgrades], needs, value=value)


# A vendor costs as much as so many first levels of the block that he serves.
VENDOR_COST = 2


def vendor(name, block, place, picture):
    served = next(area for area in STANDS if area.name == "Area_Stand_" + name[0])
    seats = next(upgrade for upgrade in served.upgrades if upgrade.name == "stand_seats_" + block)
    return Area("Area_Vendor_" + name, "Area_Vendor", VENDOR_COST * seats.cost, place, picture,
                needs=(served.name, seats.name))


# Blocks: their name, the seats of the first level, and the price of that level.
STANDS = [
    stand("S", 0, (0, -12, 180), [("a1", 10, 15), ("b1", 12, 40)], (ORANGE, 2)),
    stand("W", 250, (-8.5, -6.2, -90), [
        ("a1", 14, 120), ("a2", 16, 250), ("a3", 18, 600),
        ("b1", 20, 1_200), ("b2", 22, 2_100), ("b3", 24, 3_500)], (BLUE, 4)),
    stand("E", 8_000, (8.5, -6.2, 90), [
        ("a1", 26, 5_500), ("a2", 28, 8_000), ("a3", 30, 11_000),
        ("b1", 32, 16_000), ("b2", 35, 23_000)], (GREEN, 3), opening=200),
    stand("N", 150_000, (-1.5, 12.6), [("a1", 40, 35_000), ("b1", 45, 50_000)], (RED, 3, "roof"), opening=800),
]

STORES = [
    store("W1", 600, 20, (-9.7, -16.6), (RED, "star")),
    store("W2", 8_000, 100, (-4.7, -16.6), (TEAL, "ball")),
    store("W3", 80_000, 500, (4.7, -16.6), (BLUE, "crown")),
    store("W4", 400_000, 2_500, (9.7, -16.6), (YELLOW, "heart")),
]

# No menu sells the training facility: it is open from the start. The rate is the seconds for a skill point, the
# capacity how many wait; each level of an upgrade adds the same.
TRAINING = Area("Area_Training_01", "Area_Training", 0, (8.8, 23.4, 8), (), "TrainingFacility",
                [Upgrade("training_coaches", -10, 300), Upgrade("training_lockers", 5, 500)],
                scale=.8, rate=300, capacity=10)

# On the path behind the block that he serves.
VENDORS = [
    vendor("SA1", "a1", (-4.6, -20.1), (TEAL, "peanut")),
    vendor("SB1", "b1", (4.6, -20.1), (RED, "lemonade")),
    vendor("WA1", "a1", (-12.95, -14, 90), (ORANGE, "hotdog")),
    vendor("WA2", "a2", (-12.95, -8.6, 90), (PURPLE, "popcorn")),
    vendor("WA3", "a3", (-12.95, -3.2, 90), (GREEN, "pretzel")),
    vendor("WB1", "b1", (-12.95, 2.2, 90), (TEAL, "ice")),
    vendor("WB2", "b2", (-12.95, 7.6, 90), (RED, "floss")),
    vendor("WB3", "b3", (-12.95, 13, 90), (ORANGE, "balloon")),
    vendor("EA1", "a1", (12.95, -14, 90), (PURPLE, "nachos")),
    vendor("EA2", "a2", (12.95, -8.6, 90), (GREEN, "waffle")),
    vendor("EA3", "a3", (12.95, -3.2, 90), (TEAL, "apple")),
    vendor("EB1", "b1", (12.95, 2.2, 90), (RED, "doughnut")),
    vendor("EB2", "b2", (12.95, 7.6, 90), (ORANGE, "shake")),
    vendor("NA1", "a1", (-6.5, 20.5), (PURPLE, "pizza")),
    vendor("NA2", "b1", (6.5, 20.5), (GREEN, "pancakes")),
]

# In the order of the menus.
AREAS = [*STANDS, *STORES, TRAINING, *VENDORS]
