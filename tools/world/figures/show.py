"""A scene that shows all figures."""
from world.bodies import BODIES
from world.files import RESOURCES, lay_out


def make_scene():
    objects = []

    def show(template, clip_name, x, z, turn=0, override=None):
        objects.append({"template": "world/" + template, "name": clip_name.split("/")[-1],
                        "transform": {"position": [x, 0, z], "rotation": [0, turn, 0]},
                        "components": [{"type": "ClipPlayer", "clip": "world/" + clip_name}],
                        "override": {"Animator.controller": None} | (override or {})})
    moves = ["idle", "walk", "sprint", "step", "bat_idle", "bat_hit", "bat_miss", "bunt", "pitch", "throw",
             "catch_ready", "catcher", "sit",
             "slide"]
    uniformed = ["Figure/Body/ArmLeft", "Figure/Body/ArmRight"] + [
        "Figure/Body/Head/" + hat for hat in ("FielderCap", "BatterHat", "CatcherCap")]
    for number, move in enumerate(moves):
        override = {f"{path}/MeshRenderer.material": f"world/uniforms/team{number + 1}" for path in uniformed}
        override["Figure/Body/MeshRenderer.mesh"] = f"world/uniforms/shirt{number + 1}"
        hat = "CatcherCap" if move == "catcher" else "BatterHat" if move.startswith("b") else "FielderCap"
        for other in ("FielderCap", "BatterHat", "CatcherCap"):
            override[f"Figure/Body/Head/{other}/SceneObject.active"] = other == hat
        override["Figure/Body/ArmRight/Bat/SceneObject.active"] = move.startswith("b")
        override["Figure/Body/ArmLeft/Glove/SceneObject.active"] = not move.startswith("b")
        show("players/" + BODIES[number].lower(), "players/clips/" + move, (number % 8 - 3.5) * 1.9,
             7 - number // 8 * 3.8, 180, override)
    for number, body in enumerate(BODIES):
        show("players/" + body.lower(), "players/clips/idle", (number % 9 - 4) * 1.65, -0.6 - number // 9 * 3.4, 180)
    for number in range(16):
        move = ["idle0", "idle1", "idle2", "idle3", "idle4", "idle5", "walk", "step"][number % 8]
        show(f"fans/fan{number % 8 + 1}", "fans/clips/" + move, (number % 8 - 3.5) * 1.8, -7.4 - number // 8 * 3, 180)
    show("umpire/umpire", "umpire/clips/umpire01", 6.65, 3.2, 180)
    scene = [{"name": "Camera", "tag": "MainCamera", "transform": {"position": [0, 41, -48], "rotation": [42, 0, 0]},
              "components": [
        {"type": "Camera", "fieldOfView": 16, "narrowestAspect": 0.8, "nearClipPlane": 20, "farClipPlane": 120,
         "clearColour": "#BFE6DC"}]},
        {"name": "Sun", "transform": {"rotation": [41, 32, 0]}, "components": [{"type": "Light"}]},
        {"name": "Grass", "transform": {"scale": [60, 1, 60]},
         "components": [{"type": "MeshRenderer", "shape": "Plane", "colour": "#8ED95F"}]}]
    (RESOURCES.parent / "scenes/looks/Figures.json").write_text(lay_out({"objects": scene + objects}) + "\n")
