"""Seasons, divisions, trophies, tournaments, and rewards for friends."""
from ..sources import Row
from ..texts import text_id
from . import group, joined, tournament_type

BACKGROUNDS = {"s": "main", "r": "banner", "h": "home", "bl": "battle", "bp": "battle_preview", "pbg": "start",
               "pt": "start_title", "sp": "pass", "c1": "competitions", "c2": "league"}
SEASON_PICTURES = {"g_tr": "guild_trophy", "p_tr": "player_trophy", "c_key": "key"}


@group("static_seasons", "season/seasons", columns=["no"], spread=["id"])
def season(row):
    return {"no": row.number("id"), "nt": row.title("T_SEASON_{}"), "bg": row.pictures("season", BACKGROUNDS),
            "sc": row.text("calendar", None)} | row.pictures("season", SEASON_PICTURES)


MOST_TIERS = 32    # the game tracks claimed tiers in a 32-bit mask


@group("static_seasonpasses", "season/pass", columns=["season_no"], spread=["season"],
       key=lambda row: row.number("season") * 100 + row.number("tier"))
def pass_tier(row):
    if row.number("tier") > MOST_TIERS:
        raise row.wrong("tier", f"a pass has {MOST_TIERS} tiers at most")
    for column, most in (("free", 1), ("premium", 2)):    # what a row of the screen has room for
        if row.text(column, "").count("+") >= most:
            raise row.wrong(column, f"a tier has room for {most} at most")
    special = {"is_special": 1} if row.yes("special") else {}
    every = row.number("repeat_every", None)
    return {"no": row.number("tier"), "season_no": row.number("season"), "pts": row.number("points"),
            "normal": row.reward("free", None), "premium": row.reward("premium") | special,
            "final": bool(every) or None, "repeat_pts": every}


@group("static_divisionsettings", "season/divisions")
def division(row):
    return {"div_no": row.number("id"), "max_lvl": row.number("highest_level"), "i": row.picture("picture")}


@group("static_divisionbattlerewards", "season/divisions")
def division_battle_reward(row):
    return {"div_no": row.number("id"), "rewards": row.reward("battle_reward")}


@group("static_trophies", "season/trophies", columns=["div_no", "place_no"])
def trophy(row):
    return {"id": row.number("id"), "div_no": row.number("division", 0), "i": row.picture("picture"),
            "t": row.choice("for", ["Guild", "Player", "Tournament"]), "place_no": row.number("place")}


@group("static_leaguerewards", "season/league_rewards", spread=["division", "place", "season"],
       key=joined("division", "place", "season"))
def league_reward(row):
    return {"div": row.number("division"), "no": row.number("place"), "sno": row.number("season"),
            "reward": row.reward("reward")}


@group("static_playerrankingrewards", "season/ranking_rewards", spread=["place", "season"],
       key=joined("place", "season"))
def ranking_reward(row):
    return {"no": row.number("place"), "sno": row.number("season"), "reward": row.reward("reward")}


TOURNAMENT_PICTURES = {"i": "location_1", "i2": "location_2", "i3": "location_3", "i4": "home_icon",
                       "i5": "home_banner", "i6": "preview", "i7": "calendar_icon", "i8": "calendar",
                       "i9": "overtime", "i10": "banner", "i11": "competitions"}


FINAL = 4  # the number of the stage, which decides on its name


@group("static_tournaments", "season/tournaments")
def tournament(row):
    play_offs = row.number("play_offs")
    has_groups = not row.yes("play_offs_only")
    if play_offs not in ([0, FINAL] if has_groups else range(1, FINAL + 1)):
        raise row.wrong("play_offs", f"not 0 or {FINAL} after groups, or 1 to {FINAL} without them")
    return {
        "m": tournament_type(row.text("name")), "id": row.number("id"), "d": row.number("days"),
        "nt": text_id(row.title("T_TOURNAMENT_{}")), "s": play_offs + has_groups, "lqs": 2 ** play_offs,
        "ss": 0 if has_groups else FINAL + 1 - play_offs, "alp": row.many("places", Row.picture),
    } | row.pictures("tournament", TOURNAMENT_PICTURES)


@group("static_tournamentrewards", "season/tournament_rewards", spread=["place", "season"],
       key=lambda row: text_id(joined("type", "place", "season")(row)), columns=["m", "no", "sno"])
def tournament_reward(row):
    trophy = row.named("trophy", "trophy", None)
    row.named("tournament", "type")
    return {"m": tournament_type(row.text("type")), "no": row.number("place"), "sno": row.number("season"),
            "reward": row.reward("reward") | ({"trophy": trophy} if trophy else {})}


@group("static_friendsrewards", "friends_rewards")
def friends_reward(row):
    return {"no": row.number("id"), "req_cnt": row.number("friends"), "reward": row.reward("reward")}


@group("static_facebookfriendsreward", "facebook_rewards", columns=["for_fb_conn"])
def facebook_reward(row):
    return {"No": row.number("id"), "no": row.number("id"), "required_friends_count": row.number("friends", None),
            "for_fb_conn": bool(row.yes("for_connecting")), "reward": row.reward("reward")}
