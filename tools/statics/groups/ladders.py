"""Rewards in steps: milestones and places."""


def ladder(row, column, spread=()):
    name = row.text(column)
    steps = [step for step in row.book.rows("ladders", spread) if step.text("ladder") == name]
    if not steps:
        raise row.wrong(column, f"no ladder is called {name}")
    return steps


def reward_columns(steps):
    """One list a kind of reward, each as long as the ladder: the game takes a step's reward by its position."""
    rewards = [step.reward("reward") for step in steps]
    for step, reward in zip(steps, rewards):
        if not reward.keys() <= {"items", "items_amount", "gems", "en", "xp_pct"}:
            raise step.wrong("reward", "a ladder gives items, gems, energy and xp in percent only")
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
            raise step.wrong("at", f"{above} stands above {below}: a ladder rises")
    return {"ths": thresholds, "reward": reward_columns(steps)}


def rewards_by_place(row, column):
    steps = ladder(row, column, ["at"])
    for place, step in enumerate(steps, 1):
        if step.number("at") != place:
            raise step.wrong("at", f"place {place} is left out")
    return reward_columns(steps)
