"""Draws the game's pictures into data/resources/art/game/, and writes what stretches surfaces into ui/game/sprites/.

draw.py PART ... draws only the pictures whose names begin with one of the parts.
"""
import json
import os
import subprocess
import sys
from concurrent.futures import ThreadPoolExecutor
from pathlib import Path

import emblems
import icons
import players
import scenes
import surfaces

resources = Path(__file__).resolve().parents[2] / 'data/resources'

pictures = {**surfaces.pictures, **icons.pictures, **players.pictures, **emblems.pictures, **scenes.pictures}
for name, (drawing, border, density) in surfaces.surfaces.items():
    pictures['surfaces/' + name] = drawing
    sprite = {'type': 'Sprite', 'texture': 'art/game/surfaces/' + name, 'border': border, 'pixelsPerUnit': density}
    (resources / 'ui/game/sprites').mkdir(parents=True, exist_ok=True)
    (resources / f'ui/game/sprites/{name}.json').write_text(json.dumps(sprite) + '\n')


def draw(name):
    picture = resources / f'art/game/{name}.png'
    picture.parent.mkdir(parents=True, exist_ok=True)
    subprocess.run(['rsvg-convert', '--output', picture], input=pictures[name].encode(), check=True)


wanted = [name for name in pictures if not sys.argv[1:] or name.startswith(tuple(sys.argv[1:]))]
with ThreadPoolExecutor(os.cpu_count()) as workers:
    list(workers.map(draw, wanted))
