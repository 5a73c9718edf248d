"""Card sets, their events and exchanges."""
from ..texts import text_id
from . import called, group
from .ladders import milestones


@group("static_carddecks", "cards/sets")
def card_set(row):
    cards = [card for card in row.book.rows("cards/cards") if card.text("set") == row.text("name")]
    if not 1 <= len(cards) <= 9:
        raise row.wrong("name", f"{len(cards)} cards in a set that holds 1 to 9")
    return {
        "n": row.title("T_CARDS_{}"), "i": row.picture("picture"), "c": row.colour("colour"),
        "t": row.choice("kind", ["Campaign", "Event"]), "lvl": row.number("level", None), "reward": row.number("id"),
        "for_ex": row.yes("duplicates"),
        **{f"c{number}": card.number("id") for number, card in enumerate(cards, 1)},
        **{f"l{number}": card.number("level", None) for number, card in enumerate(cards, 1)},
    }


@group("static_carddeckrewards", "cards/sets")
def card_set_reward(row):
    return {"id": row.number("id"), "a1": row.picture("picture"), "reward": row.reward("reward")}


@group("static_cardevents", "cards/events")
def card_event(row):
    return {"d": row.many("sets", called("card set")), "nt": row.title("T_CARD_EVENT_{}"), "rew": row.number("id"),
            "a1": row.picture("hub_icon"), "s2": row.picture("popup"), "a3": row.picture("cover")}


@group("static_cardeventrewards", "cards/events")
def card_event_rewards(row):
    return milestones(row, "milestones")


@group("static_cardexchangeevents", "cards/exchanges")
def card_exchange(row):
    return {"id": row.number("id"), "a1": row.picture("picture"), "nt": text_id(row.title("T_EXCHANGE_{}")),
            "t": row.choice("kind", ["Golden", "Diamond", "GoldenEvent", "DiamondEvent"])}
