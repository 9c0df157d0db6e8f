"""Creates scene objects and components for templates."""
import re

from world.colours import NAVY
from world.files import ROOT, write
from world.shapes import rounded

TAP_LAYER = int(re.search(r"tapLayer = (\d+)", (ROOT / "game/rules/tap_layer.h").read_text())[1])
# The layer of the stands, and of the walls around the field. A ball that touches them has landed.
STANDS_LAYER = 13
# A mask of the kinds of ground that visitors walk on: only kind 1, the paths. Kind 0 is the field, kind 2 surrounds vendors.
VISITORS_GROUND = 1 << 1


def thing(name, at=None, turn=None, scale=None, components=None, children=None, **more):
    entry = {"name": name}
    transform = {}
    if at and any(at):
        transform["position"] = rounded(at)
    if turn and any(turn):
        transform["rotation"] = rounded(turn, 1)
    if scale and scale != 1:
        transform["scale"] = rounded(scale if isinstance(scale, (list, tuple)) else [scale] * 3)
    if transform:
        entry["transform"] = transform
    entry.update(more)
    if components:
        entry["components"] = components
    if children:
        entry["children"] = children
    return entry


def shown(mesh, **more):
    return {"type": "MeshRenderer", "mesh": mesh, **more}


def text(words, size, colour=NAVY, **more):
    return {"type": "TextRenderer", "text": words, "font": "fonts/title", "fontSize": size, "colour": colour, **more}


def tap_area(centre, size):
    """A collider that receives taps. Its object must be on the tap layer."""
    return {"type": "BoxCollider", "isTrigger": True, "centre": rounded(centre), "size": rounded(size)}


def ground_spot(x, z, wide, deep, strength=0.4, soft_edge=1.6):
    """A soft dark spot below an object, which makes it look as if it stands on the ground."""
    return thing("Spot", (x, 0.06, z), scale=(wide + soft_edge, 1, deep + soft_edge),
                 components=[shown("world/scenery/spot", material="world/spot_material", sortingOrder=-1,
                                   colour=[1, 1, 1, strength])])


def template(name, root):
    write(name, {"object": root})
