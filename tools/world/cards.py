"""The cards of team members: their names, rarities and bodies."""
from world.bodies import BODIES, LOOKS

RARITIES = ["Common", "Rare", "Epic", "Legendary"]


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
    # The costumes belong to the event cards, so other cards get a similar body instead.
    similar = {"Female1_Hair": "Female1", "Female3_Paint": "Female3_Hair", "Male1_Paint": "Male1",
               "Male3": "Male3_Paint"}
    body = BODIES[number * 7 % len(BODIES)]
    return similar.get(body, body)
