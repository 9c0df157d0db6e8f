"""Renders the game's pictures: draw.py RESOURCES [PREFIX ...]

Writes the pictures to art/game/ in the resource folder, and the borders at which the game stretches surfaces to
ui/game/sprites/. With prefixes, renders only the pictures whose names start with one of them.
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

resources = Path(sys.argv[1])
prefixes = tuple(sys.argv[2:])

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


wanted = [name for name in pictures if not prefixes or name.startswith(prefixes)]
with ThreadPoolExecutor(os.cpu_count()) as workers:
    list(workers.map(draw, wanted))
