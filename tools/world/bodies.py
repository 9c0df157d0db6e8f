"""The looks of team members, both in the world and on their cards."""
from typing import NamedTuple

from world.colours import BLUE, CREAM, NAVY, ORANGE, RED, WHITE, YELLOW

SKINS = {1: "#FBD8B8", 2: "#E0A577", 3: "#8F5E3F"}
HAIRS = ["#5A3A2C", "#E8A33C", "#4E4A78", "#B5532C", "#8A5A3A", "#5E4038"]


class Look(NamedTuple):
    """A head, which is the same on cards and on the field."""
    skin: str
    hair: str = HAIRS[0]
    cut: str = "short"  # or "long", "tail", "braids", "curls"
    beard: str = ""     # or "full", "goatee", "moustache"
    paint: str = ""     # or "bars", "stripes"
    costume: str = ""   # replaces the cap; only the cards of this costume have the body


# The look of each body, in the order of the enumeration PlayerGender. Many data files use its names, so
# they stay the same even when a body gets a new look.
LOOKS = {
    "Female1": Look(SKINS[1], HAIRS[3], "braids"),
    "Female1_Hair": Look(SKINS[1], costume="Cupid"),
    "Female1_Paint": Look(SKINS[2], "#8A3B2A", costume="Pirate"),
    "Female2": Look(SKINS[2], HAIRS[0], "long"),
    "Female2_Hair": Look("#C3D1E6", costume="Robot"),
    "Female2_Paint": Look(SKINS[1], costume="Dinosaur"),
    "Female3": Look(SKINS[3], HAIRS[2], "curls"),
    "Female3_Hair": Look(SKINS[2], costume="Pharaoh"),
    "Female3_Paint": Look(SKINS[2], costume="Hotdog"),
    "Male1": Look(SKINS[1], costume="Unicorn"),
    "Male1_Beard": Look(SKINS[3], HAIRS[2], costume="Astronaut"),
    "Male1_Paint": Look("#FFFDF6", costume="Reaper"),
    "Male2": Look(SKINS[2], HAIRS[5], beard="moustache"),
    "Male2_Beard": Look(SKINS[3], HAIRS[2], costume="Queen"),
    "Male2_Paint": Look(SKINS[1], costume="Knight"),
    "Male3": Look(SKINS[1], costume="Santa"),
    "Male3_Beard": Look(SKINS[3], HAIRS[5], beard="full"),
    "Male3_Paint": Look(SKINS[1], HAIRS[1], paint="stripes"),
}
BODIES = list(LOOKS)
# Cloth and trim of each team's uniform. Any two teams may meet, so from afar, all cloths are easy to tell apart, and
# differ from grass and clay. Where two of them look similar to colour-blind people, the patterns and trims differ.
UNIFORMS = [
    (RED, WHITE), ("#000097", YELLOW), (BLUE, WHITE), ("#009300", WHITE), ("#FFFA00", NAVY), ("#8000CB", YELLOW),
    ("#FF9100", NAVY), ("#00D6FF", NAVY), ("#FF66BE", WHITE), ("#6E4A00", CREAM), ("#41FFC6", NAVY), ("#12161A", YELLOW),
    (WHITE, RED), ("#830058", WHITE), ("#6B8680", ORANGE), ("#B490FF", WHITE)]
