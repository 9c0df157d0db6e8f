"""What is built looks alike in all towns, but each has its own colours."""
from world.colours import AWAY, CREAM, HOME, LEAF_DARK, PINK, PURPLE, SUN, TEAL, WHITE
from world.model import Model

# By town, after the first one.
PAINTS = {"harbour": {HOME: "#1E8FD5", SUN: "#FF8A5C", AWAY: TEAL, CREAM: WHITE, LEAF_DARK: TEAL},
          "capital": {HOME: PURPLE, AWAY: PINK, CREAM: "#FFF0D6", LEAF_DARK: PINK}}


def repaint(model, paint):
    painted = Model()
    for entry, *place in model.parts:
        colours = {key: paint.get(entry[key], entry[key]) for key in ("colour", "footColour") if key in entry}
        painted.parts.append(({**entry, **colours}, *place))
    return painted


def save_for_towns(model, name):
    """Returns the mesh of each town."""
    return [model.save(name), *[repaint(model, paint).save(f"{name}_{town}") for town, paint in PAINTS.items()]]


def town_looks(*things):
    """Exchanges these things' meshes below an object. Each thing is the list of its meshes, a town each."""
    return {"type": "Surroundings", "towns": [{"meshes": list(meshes)} for meshes in zip(*things)]}
