"""Animators, which decide when each animation clip plays."""


def condition(parameter, holds=True):
    """The parameter is the name of a boolean or trigger, or a pair of a name and a value."""
    name, value = parameter if isinstance(parameter, tuple) else (parameter, 1)
    made = {"parameter": name}
    if not holds:
        made["comparison"] = "NotEqual"
    if value != 1:
        made["value"] = value
    return made


def make_layer(folder, stances, actions, speed=None):
    """Creates the states and transitions of an animator's layer.

    Stances are pairs of a condition and a state, with the most urgent first; the last one needs no condition. A trigger
    starts an action, which plays to its end and then changes to the stance whose condition is true. `leave` lists the
    stances that can interrupt an action, and from what time on."""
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
