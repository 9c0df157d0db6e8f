"""The stands, with their blocks of seats."""
from world.colours import AWAY, BOARD, CONCRETE, CREAM, HOME, NAVY, PURPLE, SUN, TEAL, WHITE
from world.model import Model
from world.scene import TAP_LAYER, shown, tap_area, template, text, thing
from world.shapes import rounded
from world.stadium.buildings import make_lot, menu_view, sparkle, unlock_effect
from world.stadium.crowd import make_crowd
from world.stadium.ornaments import flag, floodlight


def make_block(width, rows, first_row, step, deep, seat, second_seat=None, back=True):
    """Rows that open towards -z, the first row of the stand at z = 0. Returns the model and its seats' places."""
    m, places = Model(), []
    for r in range(first_row, first_row + rows):
        top = .55 + r * step
        m.box((0, 0, (r + .5) * deep), (width, top, deep + .02), CONCRETE, .05)
        count = int((width - .3) / .8)
        for k in range(count):
            x = (k - (count - 1) / 2) * .8
            colour = second_seat if second_seat and (k // 4 + r // 2) % 2 else seat
            z = (r + .55) * deep
            m.box((x, top, z), (.62, .16, .5), colour, .05)
            m.box((x, top + .1, z + .24), (.62, .5, .12), colour, .05)
            places.append((x, top + .16, (r + .45) * deep))
    if first_row == 0:
        m.box((0, 0, -.12), (width, 1.0, .22), "#FFF3DC", .06).box((0, .95, -.12), (width + .02, .12, .3), WHITE, .04)
    if back:
        end = first_row + rows
        m.box((0, 0, end * deep + .1), (width, .55 + end * step + .35, .2), CREAM, .06)
    return m, places


def make_stand(name, area, wide, step, deep, blocks, extras=(), sign_turn=0):
    """Blocks: (upgrade, its width, its middle, first row, rows, colours of seats)."""
    rows = max(first + count for _, _, _, first, count, _ in blocks)
    built, decorations, crowds, meshes = [], [], [], {}
    for upgrade, width, middle, first, count, seats in blocks:
        short = upgrade[-2:].upper()
        model, places = make_block(width, count, first, step, deep, *seats)
        # Equal blocks share a mesh.
        look = (width, first, seats)
        if look not in meshes:
            meshes[look] = model.save(f"stands/{name.lower()}_{short.lower()}")
        path = f"#{name}/Built/{short}"
        fans = make_crowd(places, sign_turn / 90 * 40 if abs(sign_turn) == 90 else 0)
        height = .55 + (first + count) * step
        children = [thing("Crowd", children=fans), sparkle((0, height, (first + count / 2) * deep), width)]
        children += [extra for block, extra in extras if block == upgrade]
        built.append(thing(short, (middle, 0, 0), components=[shown(meshes[look])],
                           children=children))
        decorations.append({"objectId": upgrade, "buildingLevels": [{"enableList": [path]}] +
                            [{"enableList": [path]}] * 59})
        crowds.append({"objectId": upgrade, "crowdLevels": [f"{path}/Crowd/{fan['name']}" for fan in fans]})
    height = .55 + rows * step + .6
    middle = [0, height / 2, rows * deep / 2]
    lot = make_lot(name.lower(), wide, max(rows * deep, 2.2), sign_turn)
    lot["transform"] = {"position": [0, 0, round(rows * deep / 2, 3)]}
    # Where seats are still to come, the lot stays to be seen.
    ground = thing("Ground", (0, 0, rows * deep / 2), components=lot["components"][:1])
    template("buildings/" + name.lower(), thing(name, layer=TAP_LAYER, components=[
        {"type": "Stands", "areaId": area, "builtParent": f"#{name}/Built", "lockedParent": f"#{name}/Vacant",
         "unlockedParticles": f"#{name}/Unlocked", "decorationLevels": decorations, "crowds": crowds},
        {"type": "NavigationObstacle", "centre": rounded(middle), "size": rounded([wide, height, rows * deep])}],
        # People rise above the highest seats.
        children=[thing("Built", layer=TAP_LAYER, children=[ground, *built], components=[
            tap_area((0, height / 2 + .5, rows * deep / 2), (wide, height + 1, rows * deep))]),
                  lot, unlock_effect((0, 2, rows * deep / 2), wide),
                  menu_view(wide, (0, 1, rows * deep / 2), -sign_turn)]))


def make_stands():
    make_stand("SouthStand", "Area_Stand_S", 10.8, .34, .8, [
        ("stand_seats_a1", 10.8, 0, 0, 2, (HOME, SUN)), ("stand_seats_b1", 10.8, 0, 2, 1, (HOME, SUN))], sign_turn=180)
    third = 2.9
    west = [(f"stand_seats_a{k + 1}", third, (1 - k) * third, 0, 2, (AWAY,)) for k in range(3)]
    west += [(f"stand_seats_b{k + 1}", third, (1 - k) * third, 2, 2, (SUN,)) for k in range(3)]
    make_stand("WestStand", "Area_Stand_W", 8.7, .5, .85, west, sign_turn=90)
    east = [(f"stand_seats_a{k + 1}", third, (k - 1) * third, 0, 2, (TEAL,)) for k in range(3)]
    east += [(f"stand_seats_b{k + 1}", 4.35, (k - .5) * 4.35, 2, 2, (PURPLE,)) for k in range(2)]
    make_stand("EastStand", "Area_Stand_E", 8.7, .5, .85, east, sign_turn=-90)

    wide, step, deep, rows = 14.6, .52, .95, 5
    top, z = .55 + rows * step, rows * deep
    lights = Model()
    floodlight(lights, (-8.6, 0, 2.2), 8.6, 165)
    floodlight(lights, (8.5, 0, 4.6), 8.6, 195)
    lights.save("stands/north_lights")
    roof = Model().box((0, 0, z + .4), (wide + .7, top + .4, .8), HOME, .08)
    for k in range(7):
        roof.rod(((k - 3) * wide / 6.3, top - .4, z - .1), .12, 3.2, WHITE)
    for k in range(11):
        roof.box(((k - 5) * (wide + 1) / 11, top + 2.75, z - .9), ((wide + 1) / 11 + .01, .2, 2.9), CREAM if k % 2 else HOME,
                 .05, (-9, 0, 0))
    for x in (-8, -4, 4, 8):
        flag(roof, (x * .84, top + 2.9, z + .3), SUN if abs(x) > 5 else AWAY)
    roof.add(Model().box((0, 0, 0), (7.4, 1.9, .4), NAVY, .14).box((0, .16, -.2), (7.0, 1.56, .06), BOARD, .03),
             (0, top + 2.75, z - .3), (22, 0, 0))
    roof.save("stands/north_roof")
    name = thing("Name", (0, top + 3.72, z - .21), (22, 0, 0), components=[{"type": "NameSign"}], children=[
        thing("Text", components=[text("", .76, "#FFE08A", room=[6.7, 1.4])])])
    make_stand("NorthStand", "Area_Stand_N", wide, step, deep, [
        ("stand_seats_a1", wide, 0, 0, 3, (HOME, SUN)), ("stand_seats_b1", wide, 0, 3, 2, (HOME, SUN, False))], extras=[
            ("stand_seats_a1", thing("Lights", components=[shown("world/stands/north_lights")])),
            ("stand_seats_b1", thing("Roof", components=[shown("world/stands/north_roof")], children=[name]))])
