"""Items, skins and cards: all are entries of the items table."""
from ..texts import text_id
from . import group

ITEM_TYPES = ["Boost", "ChestKey", "Energy", "Gems", "Xp", "Frame", "LotteryPoints", "JokerCard", "PredefinedItem"]


def item_title(row):
    return text_id(row.title("T_ITEM_{}"))


@group("static_items", "items", columns=["q", "t"])
def item(row):
    boost = row.choice("boost", ["attack", "gifts", "xp"], None)
    return {
        "q": row.quality(), "t": row.choice("type", ITEM_TYPES), "fi": row.picture("picture"), "cn": item_title(row),
        "bon_att": row.decimal("strength") if boost == "attack" else None,
        "bon_gift": row.decimal("strength") if boost == "gifts" else None,
        "bon_xp": row.decimal("strength") if boost == "xp" else None,
        "dur": row.number("hours") * 3600 if boost else None,
    }


@group("static_items", "skins", columns=["q", "t"])
def skin_item(row):
    # Frames are Skin items too: the game looks up all wearables by that type. It marks a skin as new
    # only when the item that unlocks it has the skin's own id.
    icon = "preview" if row.yes("frame") and row.text("preview", "") else "picture"
    return {"q": row.quality(), "t": "Skin", "fi": row.picture(icon), "cn": item_title(row),
            "skin": row.number("id")}


@group("static_items", "cards/cards", columns=["q", "t"])
def card(row):
    row.named("card set", "set")
    trade = row.choice("trade", ["any time", "golden days", "diamond days"], "any time")
    return {"q": row.quality(), "t": "Card", "fi": row.picture("picture"), "cn": item_title(row),
            "gc": trade == "golden days" or None, "dc": trade == "diamond days" or None}


@group("static_externalskins", "skins")
def skin(row):
    return {"i": row.picture("picture"), "p": row.picture("preview", row.picture("picture")),
            "female": {"man": 0, "woman": 1}[row.choice("hero", ["man", "woman"], "man")],
            "is": row.yes("from_start"), "frame": row.yes("frame")}
