"""The assets that lead from the rules' enumerations to their pictures."""
import json

import emblems
import players

ART = 'art/game/'
STORE_LINES = ['store_counter', 'store_shelves', 'store_staff']
LINES = {
    'Area_Stand_S': ['stand_seats_a1', 'stand_seats_b1'],
    'Area_Stand_W': [f'stand_seats_{line}' for line in ('a1', 'a2', 'a3', 'b1', 'b2', 'b3')],
    'Area_Stand_E': [f'stand_seats_{line}' for line in ('a1', 'a2', 'a3', 'b1', 'b2')],
    'Area_Stand_N': ['stand_seats_a1', 'stand_seats_b1'],
    **{f'Area_Store_W{number}': STORE_LINES for number in (1, 2, 3, 4)},
    'Area_Training_01': ['training_coaches', 'training_lockers'],
}


def folder(name):
    """Every picture of a folder by its name."""
    return {path.split('/')[1]: ART + path for path in emblems.pictures if path.startswith(name + '/')}


def colour(text):
    return [round(int(text[k:k + 2], 16) / 255, 3) for k in (1, 3, 5)] + [1]


def area(name):
    return {'AreaId': name, 'areaSprite': f'{ART}areas/{name}',
            'activityItemDatas': [{'ItemId': line, 'itemSprite': f'{ART}upgrades/{line}'} for line in LINES.get(name, [])]}


def background(card):
    return 'Event' if '_Event_' in card else players.rarity(card)


buildings = {
    'type': 'BuildingDataUI', 'upgradesTypeWithSprites': folder('upgrade_types'), 'powerUpTypeWithSprites': folder('powerups'),
    'rankSprites': folder('ranks'), 'skillSprites': folder('skills'), 'archetypeTypeWithSprites': folder('archetypes'),
    'storeTypeWithSprites': folder('stores'), 'locked': ART + 'icons/lock',
    'BuildingUiDatas': [area(name) for name in sorted(folder('areas'), key=lambda name: name not in LINES)],
}
customisation = {
    'type': 'CustomisationData',
    'homePlayerInfo': {body: {'cardSprite': f'{ART}faces/{body}', 'faceSprite': f'{ART}faces/{body}'} for body in players.BODIES},
    'playerCardSprites': {card: {'cardSprite': f'{ART}cards/{card}', 'bgSprite': f'{ART}cards/backgrounds/{background(card)}'}
                          for card in players.card_names()},
    'teamHUDColours': {f'Team{number}': {'background': colour(cloth), 'foreground': colour(trim)}
                       for number, (cloth, trim) in enumerate(emblems.TEAMS, 1)},
    'uniformSprites': [{'teamId': f'Team{number}', 'sprite': f'{ART}uniforms/Team{number}'} for number in range(1, 17)],
}


def write(path, asset):
    """A line for each entry of a member."""
    members = []
    for name, value in asset.items():
        if isinstance(value, str):
            members.append(f'  {json.dumps(name)}: {json.dumps(value)}')
        elif isinstance(value, list):
            members.append(f'  {json.dumps(name)}: [\n' + ',\n'.join(f'    {json.dumps(entry)}' for entry in value) + ' ]')
        else:
            members.append(f'  {json.dumps(name)}: {{\n' + ',\n'.join(f'    {json.dumps(key)}: {json.dumps(entry)}' for key, entry in value.items()) + ' }')
    path.parent.mkdir(parents=True, exist_ok=True)
    path.write_text('{\n' + ',\n'.join(members) + ' }\n')


def write_all(resources):
    write(resources / 'pictures/buildings.json', buildings)
    write(resources / 'pictures/customisation.json', customisation)
