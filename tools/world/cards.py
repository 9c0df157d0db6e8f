"""The cards of team members: their names, rarities and bodies."""
from world.bodies import LOOKS

RARITIES = ["Common", "Rare", "Epic", "Legendary"]
# The cards of each body, without "Player_". Cards in the same costume hold different things, such as a bat or a glove.
BODY_CARDS = {
    # Common and rare cards show ordinary people.
    "Female1": ["T1_AllRounder_1", "T2_PowerHitter_1", "T2_Fielder_2", "T2_Fielder_3"],
    "Female2": ["T1_Fielder_2", "T2_AccurateHitter_1", "T2_AllRounder_3", "T2_Pitcher_2"],
    "Female3": ["T1_AllRounder_2", "T1_AccurateHitter_1", "T2_AllRounder_1"],
    "Male2": ["T1_Fielder_1", "T2_AllRounder_2", "T2_Catcher_1"],
    "Male3_Beard": ["T1_Pitcher_1", "T2_Fielder_1", "T2_PowerHitter_2"],
    "Male3_Paint": ["T1_Catcher_1", "T1_PowerHitter_1", "T2_Pitcher_1"],
    # Epic cards
    "Female1_Paint": ["T3_AllRounder_2", "T3_Fielder_1", "T3_PowerHitter_1"],
    "Female2_Hair": ["T3_AllRounder_3", "T3_Catcher_1", "T3_AccurateHitter_1"],
    "Female2_Paint": ["T3_Fielder_3", "T3_PowerHitter_2", "T3_Pitcher_2"],
    "Male1_Beard": ["T3_AllRounder_1", "T3_Fielder_2", "T3_Pitcher_1"],
    # Legendary cards
    "Female3_Hair": ["T4_AllRounder_3", "T4_Fielder_2", "T4_Pitcher_2"],
    "Male1": ["T4_Fielder_3", "T4_PowerHitter_1", "T4_Pitcher_1"],
    "Male2_Beard": ["T4_AllRounder_1", "T4_Fielder_1", "T4_PowerHitter_2"],
    "Male2_Paint": ["T4_AllRounder_2", "T4_Catcher_1", "T4_AccurateHitter_1"],
}


def card_names():
    """Returns the names of all cards, in the order of their numbers."""
    first = ["AllRounder_1", "AllRounder_2", "Fielder_1", "Fielder_2", "Catcher_1", "PowerHitter_1",
             "AccurateHitter_1", "Pitcher_1"]
    names = [f"Player_T{tier}_{card}" for tier in (1, 2, 3, 4) for card in first]
    names += ["Player_T3_Event_" + who for who in ("Santa", "Cupid", "Hotdog", "Reaper")]
    for later in (("AllRounder_3", "Pitcher_2"), ("Fielder_3", "PowerHitter_2")):
        names += [f"Player_T{tier}_{card}" for tier in (2, 3, 4) for card in later]
    return names


def card_rarity(name):
    """Returns the rarity of a card. There are twelve cards of each."""
    if "_Event_" in name:
        return "Rare"
    if name in ("Player_T2_AllRounder_3", "Player_T2_Pitcher_2", "Player_T2_Fielder_3",
                "Player_T2_PowerHitter_2"):
        return "Common"
    return RARITIES[int(name[len("Player_T")]) - 1]


def card_body(number):
    """Returns the body variant of a card, which its portrait and its figure on the field share."""
    name = card_names()[number]
    if "_Event_" in name:
        return next(body for body, look in LOOKS.items() if look.costume and name.endswith(look.costume))
    return next(body for body, cards in BODY_CARDS.items() if name.removeprefix("Player_") in cards)
