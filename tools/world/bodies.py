"""The looks of team members, both in the world and on their cards."""
from world.colours import BLUE, CREAM, NAVY, ORANGE, PURPLE, RED, WHITE, YELLOW

# All variants, in the order of the enumeration PlayerGender.
BODIES = [f"{sex}{build}{look}" for sex, extra in (("Female", "_Hair"), ("Male", "_Beard"))
          for build in (1, 2, 3) for look in ("", extra, "_Paint")]
# The colour of the skin for each build.
SKINS = {1: "#FBD8B8", 2: "#E0A577", 3: "#8F5E3F"}
HAIRS = ["#5A3A2C", "#E8A33C", "#4E4A78", "#B5532C", "#8A5A3A", "#5E4038"]
# Cloth and trim of each team's uniform. From afar, all cloths are easy to tell apart, and differ from umpire, grass and clay.
UNIFORMS = [
    (RED, WHITE), ("#3A2BC8", YELLOW), (BLUE, WHITE), ("#0E9A3C", WHITE), (YELLOW, NAVY), (PURPLE, YELLOW),
    ("#F08300", WHITE), ("#0A9A92", CREAM), ("#FF9CCB", WHITE), ("#8E1238", "#FFD9A0"), ("#5ADCFF", NAVY),
    ("#14583A", YELLOW), (WHITE, RED), ("#CC1F93", CREAM), ("#6A1B8E", ORANGE), ("#CDBBFF", PURPLE)]
