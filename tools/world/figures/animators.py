"""Animators: which clip plays, and what leads to another."""


def condition(parameter, holds=True):
    """A parameter that is set, or one with its value."""
    name, value = parameter if isinstance(parameter, tuple) else (parameter, 1)
    made = {"parameter": name}
    if not holds:
        made["comparison"] = "NotEqual"
    if value != 1:
        made["value"] = value
    return made


def make_layer(folder, stances, actions, speed=None):
    """The stances are pairs of what asks for one and its state, the most urgent first; the last needs none.
    An action is asked for by its trigger, plays to its end and leads to the stance that is asked for then. `leave`
    names the stances that may cut it short, and from when on."""
    states, transitions = [], []

    def add_state(name):
        state = {"name": name, "clip": f"world/{folder}/clips/{name}"}
        if speed:
            state["speedParameter"] = speed
        states.append(state)

    for _, name in reversed(stances):
        add_state(name)
    for trigger, name, _ in actions:
        add_state(name)
        transitions.append({"to": name, "duration": 0.08, "conditions": [condition(trigger)]})
    for rank, (own, name) in enumerate(stances):
        for other_rank, (other, target) in enumerate(stances):
            if other_rank == rank:
                continue
            asked = [condition(other)] if other else []
            if other_rank > rank:
                asked.append(condition(own, False))
            transitions.append({"from": name, "to": target, "duration": 0.15, "conditions": asked})
    for _, name, leave in actions:
        for other, target in stances:
            asked = [condition(other)] if other else []
            transitions.append({"from": name, "to": target, "duration": 0.15, "conditions": asked,
                                "exitTime": leave.get(target, 1)})
    return {"states": states, "transitions": transitions}


def parameters(**kinds):
    return [{"name": name, "type": kind} for kind, names in kinds.items() for name in names]
