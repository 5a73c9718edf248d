"""Energy, daily rewards, chests and wheels."""
from ..sources import Row
from . import group
from .ladders import milestones


@group("static_shops", "shop/energy")
def energy_product(row):
    replaced = row.named("product", "in_place_of", None)
    return {"id": row.number("id"), "i1": row.picture("picture"), "n": row.title("T_{}"),
            "pr": row.number("gems"), "rewards": {"en": row.number("energy")},
            "is_promo": bool(replaced) or None, "repl": replaced}


@group("static_dailyloginrewards", "shop/daily_rewards")
def daily_reward(row):
    return {"No": row.number("id"), "day": row.number("id"), "reward": row.reward("reward")}


def amounts(row, column):
    """Parses '3 silver_key, wild_card' into item ids and amounts, in the order written."""
    rewards = row.many(column, Row.reward, [])
    if not all(reward.keys() == {"items", "items_amount"} for reward in rewards):
        raise row.wrong(column, "must contain only items")
    return [reward["items"][0] for reward in rewards], [reward["items_amount"][0] for reward in rewards]


@group("static_chests", "shop/chests")
def chest(row):
    items, quantities = amounts(row, "items")
    key, event_key = row.item("opens_with", None), row.number("price_in_event_keys", None)
    model = row.picture("model", None)
    entry = {
        "t": row.choice("kind", ["Chest", "CardPack", "Lottery", "EventCardPack"], "Chest"), "n": row.title("T_{}"),
        "lvl": row.number("level", None), "fea": row.many("featured", Row.item),
        "a1": row.picture("picture"), "a2": row.picture("background", None), "a3": row.picture("opening", model),
        "a4": row.picture("panel", None), "a6": model, "a8": row.picture("home_icon", None),
        "pr1": row.number("gems", None), "pr10": row.number("gems_for_ten", None),
        "is_ev": 1 if event_key else None, "epr1": event_key, "epr10": event_key and event_key * 10,
        "prv_en": row.many("energy", Row.number), "prv_gems": row.many("gems_inside", Row.number),
        "prv_skins": items or None, "prv_quan": quantities or None, "prv_qual": row.many("chances", Row.decimal),
        "q": row.number("cards", None), "pr_sp": row.number("card_points", None), "ao": row.yes("opens_itself"), "key": key,
        "pr_ex": row.number("duplicates", None), "pr_exr": row.number("gems_to_skip_wait", None),
        "ex_cd": row.number("hours_to_wait", None),
    }
    if row.text("slots", None):
        entry |= wheel(row)
    if row.text("stage_amounts", None):
        entry["s_quan"] = stage_amounts(row, len(items))
    return entry


def wheel(row):
    """A wheel is a chest whose preview items are its slots."""
    slots, quantities = amounts(row, "slots")
    rarities = row.many("rarities", Row.quality)
    if len(rarities) != len(slots):
        raise row.wrong("rarities", f"{len(rarities)} for {len(slots)} slots")
    return {"prv_skins": slots, "prv_quan": quantities, "w_qual": rarities, "w_pct": row.many("chances", Row.decimal),
            "w_jack": [number - 1 for number in row.many("jackpots", Row.number, [])],
            "pr_w1": row.many("spin_gems", Row.number), "pr_w10": row.many("ten_spins_gems", Row.number)}


def stage_amounts(row, items):
    """Returns, for each item, the amounts that a chest can hold at stage 1, 2, 3 and so on."""
    def by_stage(item, column):
        return [item.replaced(column, amount).number(column) for amount in item.text(column).split()]
    amounts = row.many("stage_amounts", by_stage)
    if len(amounts) != items:
        raise row.wrong("stage_amounts", f"{len(amounts)} for {items} items")
    return amounts


@group("static_wheelmilestonerewards", "shop/chests")
def wheel_milestones(row):
    if row.text("milestones", None):
        return {"id": row.number("id"), "s": row.number("id")} | milestones(row, "milestones")
