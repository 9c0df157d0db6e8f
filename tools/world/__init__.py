"""Code for the scripts that generate the game's world: tools/make_stadium, make_figures and make_match.

The modules here are shared. The packages below contain a file for each kind of object.
"""
