"""Buildings have the same shape in all towns, but each town has its own colours."""
from world.colours import AWAY, CREAM, HOME, LEAF_DARK, PINK, PURPLE, SUN, TEAL, WHITE
from world.model import Model

# For each town except the first: the colours that replace the original ones.
PAINTS = {"harbour": {HOME: "#1E8FD5", SUN: "#FF8A5C", AWAY: TEAL, CREAM: WHITE, LEAF_DARK: TEAL},
          "capital": {HOME: PURPLE, AWAY: PINK, CREAM: "#FFF0D6", LEAF_DARK: PINK}}


def repaint(model, paint):
    painted = Model()
    for entry, *place in model.parts:
        colours = {key: paint.get(entry[key], entry[key]) for key in ("colour", "footColour") if key in entry}
        painted.parts.append(({**entry, **colours}, *place))
    return painted


def save_for_towns(model, name):
    """Writes a mesh for each town, and returns the references to them."""
    return [model.save(name), *[repaint(model, paint).save(f"{name}_{town}") for town, paint in PAINTS.items()]]


def town_looks(*things):
    """A component that replaces the meshes below its object in each town. Each argument lists one object's mesh by town."""
    return {"type": "Surroundings", "towns": [{"meshes": list(meshes)} for meshes in zip(*things)]}
