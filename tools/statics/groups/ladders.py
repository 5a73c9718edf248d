"""Tiered rewards: milestones and places."""


def ladder(row, column, spread=()):
    name = row.text(column)
    steps = [step for step in row.book.rows("ladders", spread) if step.text("ladder") == name]
    if not steps:
        raise row.wrong(column, f"no ladder is named {name}")
    return steps


def reward_columns(steps):
    """Returns one list per reward kind, each as long as the ladder, because the game indexes rewards by step."""
    rewards = [step.reward("reward") for step in steps]
    for step, reward in zip(steps, rewards):
        if not reward.keys() <= {"items", "items_amount", "gems", "en", "xp_pct"}:
            raise step.wrong("reward", "a ladder can give only items, gems, energy and percent xp")
    columns = {"items": [reward.get("items", []) for reward in rewards],
               "items_amount": [reward.get("items_amount", []) for reward in rewards],
               "assets": [step.picture("picture", 0) for step in steps]}
    for column, key in {"gems": "gems", "energy": "en", "xp_pct": "xp_pct"}.items():
        if any(key in reward for reward in rewards):
            columns[column] = [reward.get(key, 0) for reward in rewards]
    return columns


def milestones(row, column):
    steps = ladder(row, column)
    thresholds = [step.number("at") for step in steps]
    for step, below, above in zip(steps[1:], thresholds, thresholds[1:]):
        if above <= below:
            raise step.wrong("at", f"{above} follows {below}: thresholds must increase")
    return {"ths": thresholds, "reward": reward_columns(steps)}


def rewards_by_place(row, column):
    steps = ladder(row, column, ["at"])
    for place, step in enumerate(steps, 1):
        if step.number("at") != place:
            raise step.wrong("at", f"place {place} is missing")
    return reward_columns(steps)
