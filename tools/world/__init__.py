"""What the tools share that make the game's world: colours, bodies, models, scene objects, files.

Below stand the stadium, its people and the match, a file for each thing.
"""
