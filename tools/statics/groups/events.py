"""Quests, bosses, dice hunts and treasure hunts."""
from ..sources import Row
from ..texts import text_id
from . import called, group, joined
from .ladders import ladder, milestones, reward_columns, rewards_by_place


@group("static_questtypeconfigs", "events/quest_types")
def quest_type(row):
    return {"a1": row.picture("picture"), "n": text_id(row.title("T_QUEST_{}")), "delay": row.yes("after_the_roll")}


@group("static_quests", "events/quests")
def quest(row):
    return {"config": row.named("quest type", "type"), "req": row.number("amount"), "reward": row.reward("reward"),
            "pts": row.number("points", None), "show_completion_state_only": row.yes("done_or_not")}


@group("static_questgroups", "events/quest_groups")
def quest_group(row):
    return {
        "nt": row.title("T_QUESTS_{}"), "reqlvl": row.number("level", None), "d": row.number("days") * 24,
        "a": row.many("quests", called("quest")), "i": row.picture("icon"), "b": row.picture("banner"),
        "p": row.picture("popup", None), "r": row.picture("points_icon", None), "is_newb": row.yes("newcomers"),
        "c": row.colour("colour", None), "reward": row.reward("reward", None),
        "mreward": row.number("id") if row.text("milestones", None) else None,
    }


@group("static_questrewards", "events/quest_groups")
def quest_milestones(row):
    return milestones(row, "milestones") if row.text("milestones", None) else None


BOSS_PICTURES = {"p": "popup", "l": "location", "i2": "home_icon", "i3": "home_banner", "i4": "portrait",
                 "i5": "crit", "i6": "ranking", "i7": "reward"}


@group("static_rushevents", "events/bosses")
def boss(row):
    kind = row.text("type")
    row.known_tag(f"T_{kind.upper()}_EVENT_HEADER", "type")
    return {"d": row.number("hours"), "m": kind, "nt": text_id(row.title("T_BOSS_{}")), "gm": row.number("gold", None),
            "gcm": row.number("gold_for_crit", None)} | row.pictures("boss", BOSS_PICTURES)


@group("static_rusheventrewards", "events/boss_rewards", key=joined("season", "place"), spread=["season", "place"])
def boss_reward(row):
    return {"reward": row.reward("reward")}


@group("static_hitthreeevents", "events/dice_hunts")
def dice_hunt(row):
    return {
        "n": row.title("T_DICE_HUNT_{}"), "d": row.number("hours"), "c": row.colour("colour"),
        "t": row.choice("face", ["Attack", "Crit", "Energy", "Xp", "BigXp", "Shield", "Gift"]),
        "hit_pts": row.many("points", Row.number), "r": row.number("id"),
        "g_rew": row.number("id") if row.text("world_ranking", None) else None,
        "a_dice": row.optional_picture("hunt", "dice"),
    } | row.pictures("hunt", {"a_button": "button", "a_banner": "banner", "a_currency": "points"})


@group("static_hitthreeeventrewards", "events/dice_hunts")
def dice_hunt_rewards(row):
    return milestones(row, "milestones") | {"n": row.title("T_DICE_HUNT_{}"), "c": row.colour("colour"),
                                            "reward_ranking": rewards_by_place(row, "ranking")}


@group("static_hitthreeeventglobalrewards", "events/dice_hunts")
def dice_hunt_world_rewards(row):
    if row.text("world_ranking", None):
        columns = rewards_by_place(row, "world_ranking")
        return {"ths": list(range(1, len(columns["items"]) + 1)), "reward": columns}


@group("static_lotteryevents", "events/treasure_hunts")
def treasure_hunt(row):
    return {
        "nt": row.title("T_TREASURE_{}"), "c": row.named("chest", "chest"), "k": row.item("key"),
        "s": [{"c": stage.number("at"), "reward": stage.reward("reward")} for stage in ladder(row, "stages")],
        "is_un": row.yes("endless"), "rcs": row.yes("random_chest"),
        "r": row.number("id"), "g_rew": row.number("id"), "m": row.number("more_keys"),
        "a5": row.optional_picture("treasure", "opening"),
    } | row.pictures("treasure", {"a1": "home_icon", "a2": "background", "a3": "points", "a4": "end"})


@group("static_lotteryeventrewards", "events/treasure_hunts")
def treasure_hunt_rewards(row):
    return {"reward_ranking": rewards_by_place(row, "ranking")}


@group("static_lotteryeventglobalrewards", "events/treasure_hunts")
def treasure_hunt_world_rewards(row):
    steps = ladder(row, "world_ranking")
    return {"place": [[step.range("at")[0], step.range("at")[-1]] for step in steps], "reward": reward_columns(steps)}
