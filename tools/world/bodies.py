"""What players look like, in the world and on their cards."""
from world.colours import BLUE, CREAM, GREEN, NAVY, ORANGE, PINK, PURPLE, RED, TEAL, WHITE, YELLOW

# All variants, in the order of the enumeration PlayerGender.
BODIES = [f"{sex}{build}{look}" for sex, extra in (("Female", "_Hair"), ("Male", "_Beard"))
          for build in (1, 2, 3) for look in ("", extra, "_Paint")]
# By build.
SKINS = {1: "#FBD8B8", 2: "#E0A577", 3: "#8F5E3F"}
HAIRS = ["#5A3A2C", "#E8A33C", "#4E4A78", "#B5532C", "#8A5A3A", "#5E4038"]
# Cloth and trim of each team's uniform.
UNIFORMS = [
    (RED, WHITE), ("#2B3F8C", YELLOW), (BLUE, WHITE), (GREEN, WHITE), (YELLOW, NAVY), (PURPLE, YELLOW),
    (ORANGE, WHITE), (TEAL, CREAM), (PINK, WHITE), ("#8A2F4A", "#FFD9A0"), ("#4FC3F7", NAVY), ("#2F7A55", YELLOW),
    (WHITE, RED), (WHITE, BLUE), ("#4A4E78", ORANGE), (CREAM, PURPLE)]
