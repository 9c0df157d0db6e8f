"""The colours of the game's pictures and of its world, and functions to mix them."""

RED, BLUE, YELLOW, GREEN, ORANGE = "#F0503C", "#2F80ED", "#FFC531", "#3DBE5B", "#FF9A2E"
PURPLE, TEAL, PINK, GREY = "#8C63E6", "#23B5A6", "#FF7FA5", "#A9B4C8"
NAVY, CREAM, WHITE = "#22375C", "#FFF6E3", "#FFFFFF"
# The colours of most objects in the stadium.
HOME, AWAY, SUN = RED, BLUE, YELLOW
LAWN, LAWN_DARK, FAR = "#86CB6A", "#74BD5F", "#C9F0D8"
LINE, PATH, PATH_EDGE, ROAD, KERB = "#FFFDF5", "#F2DDB8", "#DDBE8E", "#8C93A8", "#E9E6E0"
BOARD, WOOD, WOOD_DARK, CONCRETE = "#2F4A7A", "#D9985A", "#B2733C", "#F5EFE6"
LEAF, LEAF_DARK, LEAF_TOP, TRUNK = "#4FAF55", "#37924A", "#86D363", "#9A6440"


def channels(colour):
    return [int(colour[k:k + 2], 16) / 255 for k in (1, 3, 5)]


def to_text(rgb):
    return "#" + "".join(f"{round(max(0, min(1, x)) * 255):02X}" for x in rgb)


def mix(first, second, part):
    return to_text([a + (b - a) * part for a, b in zip(channels(first), channels(second))])


def darker(colour, part=0.3):
    return to_text([x * (1 - part) for x in channels(colour)])
