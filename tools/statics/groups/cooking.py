"""Recipes and their levels."""
from ..sources import Row
from . import group
from .items import item_title


@group("static_items", "cooking/recipes", columns=["q", "t"])
def recipe(row):
    return {"q": row.quality(), "t": "CookingRecipe", "fi": row.picture("name"), "cn": item_title(row),
            "btags": row.many("tags", Row.text), "max_stars": row.many("stars", Row.number),
            "fi3d": row.picture("dish")}


# Only the server reads these. Clients ignore unknown settings, but log unknown groups.
@group("static_gamesettings", "cooking/levels", key=lambda row: f"cooking_levels_{row.quality()}")
def levels(row):
    lists = {key: row.many(column, Row.number)
             for key, column in {"dup": "copies", "sc": "coins", "rwsc": "reward"}.items()}
    if len({len(numbers) for numbers in lists.values()}) != 1:
        raise row.wrong("copies", "copies, coins and reward must have the same number of levels")
    return {"en": row.number("energy"), "sec": row.number("minutes") * 60,
            "levels": {str(level): dict(zip(lists, numbers)) for level, numbers in enumerate(zip(*lists.values()), 1)}}
