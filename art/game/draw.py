"""draw.py FOLDER [PART ...] draws the game's pictures into art/game/ in the folder, and writes what stretches surfaces
into ui/game/sprites/: all of them, or only the pictures whose names begin with one of the parts.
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
parts = tuple(sys.argv[2:])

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


wanted = [name for name in pictures if not parts or name.startswith(parts)]
with ThreadPoolExecutor(os.cpu_count()) as workers:
    list(workers.map(draw, wanted))
