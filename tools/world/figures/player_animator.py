"""The animator of team members: the movement for each parameter, and the effects around them."""
from world.figures.animators import condition, make_layer, parameters
from world.files import write


def make_effect_clip(name, length, path, loops=False, colour=None):
    steps = [[0, True]] if loops else [[0, True], [length - 0.05, False]]
    tracks = [{"path": path, "member": "active", "steps": steps}]
    if colour:
        tracks.append({"path": path, "component": "ParticleSystem", "member": "startColour", "steps": [[0, colour]]})
    return write(name, {"type": "AnimationClip", "length": length, "loops": loops, "tracks": tracks})


def make_player_animator():
    runs = {"sprint": 0.6, "walk": 0.6, "slide": 0.6}
    layer = make_layer("players", [
        ("Slide", "slide"), ("Sprint", "sprint"), ("Walk", "walk"), ("Sitting", "sit"), ("Catcher01", "catcher"),
        ("FieldCatcherReady01", "catch_ready"), ("Bat_Idle01", "bat_idle"),
        (None, "idle")], [
        ("Pitching01", "pitch", {}), ("Throw01", "throw", {}), ("Bat_Hit01", "bat_hit", runs),
        ("Bat_Miss01", "bat_miss", runs),
        ("Bunting", "bunt", runs), ("Step", "step", {"walk": 0, "sprint": 0})])
    off = write("players/clips/aura_off", {"type": "AnimationClip", "length": 0.1, "tracks": [
        {"path": "Aura", "member": "active", "steps": [[0, False]]}]})
    # If several are active, the last one shows. Power-ups of a single team member come after those of the whole team.
    skills = {"ActiveSkill_Fielding": "#FFFFFF", "ActiveSkill_Running": "#FFE066",
              "ActiveSkill_ReducedBatting": "#B48CFF", "ActiveSkill_Pitching": "#5FC6FF",
              "ActiveSkill_FireBat": "#FF8A3D", "ActiveSkill_Bunt": "#FF9EBC"}
    aura = {"states": [{"name": "None", "clip": off}], "transitions": []}
    for name, colour in skills.items():
        shines = make_effect_clip("players/clips/" + name.lower(), 1, "Aura", True, colour)
        for former in aura["states"]:
            aura["transitions"].append({"from": former["name"], "to": name, "conditions": [condition(name)]})
        aura["states"].append({"name": name, "clip": shines})
        aura["transitions"].append({"from": name, "to": "None", "conditions": [condition(name, False)]})
    coins = {"states": [{"name": "None"},
                        {"name": "Coins", "clip": make_effect_clip("players/clips/coins", 2, "Coins")}],
             "transitions": [{"from": "None", "to": "Coins", "conditions": [condition("CoinExplosion")]},
                             {"from": "Coins", "to": "None", "exitTime": 1}]}
    write("players/animator", {"type": "AnimatorController", "parameters": parameters(
        Trigger=["Idle", "Bat_Hit01", "Bat_Miss01", "Pitching01", "Throw01", "Step", "CoinExplosion", "ReleaseBall",
                 "Bunting"],
        Boolean=["Walk", "Sprint", "Bat_Idle01", "Sitting", "Catcher01", "FieldCatcherReady01", "Slide"] + list(skills),
        Float=["Speed"]), "layers": [layer, aura, coins]})
