"""The groups that the game reads, one function each: it turns a row of a source into the entry that ships.

The game reads what an entry leaves out as 0, no or nothing, so a function answers None for what a row does not say.
"""
import hashlib
import json
import re

from .sources import QUALITIES, Row
from .texts import text_id

GROUPS = {}    # name -> the functions that make its lines: from the book to (row, key, columns, entry)
ITEM_TYPES = ["Boost", "ChestKey", "Energy", "Gems", "Xp", "LotteryPoints", "JokerCard", "PredefinedItem",
              "CookingRecipe"]


def lines(name):
    def add(make):
        GROUPS.setdefault(name, []).append(make)
        return make
    return add


def group(name, source, key=None, columns=(), spread=()):
    """`key` makes the line's key from the row, where that is not the row's id. `columns` are the entry's values that the
    line repeats in front, for the game to search them unparsed. `spread` are columns in which a row may say 4-10."""
    def add(make_entry):
        @lines(name)
        def make(book):
            for row in book.rows(source, spread):
                with book.collecting():
                    entry = make_entry(row)
                    if entry is not None:
                        yield row, key(row) if key else row.number("id"), [entry[c] for c in columns], entry
        return make_entry
    return add


def joined(*columns):
    return lambda row: "_".join(row.text(column) for column in columns)


def called(kind):
    return lambda row, column: row.named(kind, column)


# Shared by everything

def multipliers(text, row):
    """'x1, x2 from 20' as pairs of multiplier and the energy that it needs."""
    found = [re.fullmatch(r"x(\d+)(?: from (\d+))?", part.strip()) for part in text.split(",")]
    if not all(found):
        raise row.wrong("value", f'"{text}" is no list such as "x1, x2 from 20, x5 from 50"')
    return [[int(each[1]), int(each[2] or 0)] for each in found]


def multipliers_by_tournament(row):
    tables = [table.partition(":") for table in row.text("value").split(";")]
    for tournament, _, _ in tables:
        row.replaced("value", tournament.strip()).named("tournament", "value")
    return [{"Type": tournament.strip(), "Values": multipliers(values, row)} for tournament, _, values in tables]


def crit_bar(row):
    found = re.fullmatch(r"(once|bouncing), ([\d.]+) seconds, ([\d.]+) wide", row.text("value"))
    if not found:
        raise row.wrong("value", 'is written like "bouncing, 1.5 seconds, 0.2 wide"')
    return [found[1] == "bouncing", float(found[2]), float(found[3])]


def list_as_text(read):
    """The game reads these lists from a text that holds JSON."""
    return lambda row: json.dumps(row.many("value", read, []), separators=(",", ":"))


SETTINGS = {kind: names.split() for kind, names in {
    "yes": """friends_tab_enabled rate_us_popup_enabled show_offer_popup_during_skirmish chat_preview_opened_tab
        offer_info_popup_enabled show_energy_shop_banner offer_popup_after_season_pass swap_gems_and_energy_in_shop
        reverse_shop_offers_order season_rank_by_towers division_limits_enabled show_new_trophies division_icons_enabled
        invitation_message_enabled application_message_enabled invitation_gm_only battles_sorting_enabled
        account_deletion_enabled show_national_ranking show_global_ranking show_crown_as_lines_icon
        energy_offer_on_gifts_panel gift_code_button_enabled battle_reward_expiration_claim block_back_button
        enable_smart_formatter tutorial_auto_roll_enabled pre_battle_chat_disabled group_chat_messages
        static_data_runtime_update show_season_pass_badge_on_avatar ranking_button_enabled level_up_stats_add_enabled
        keep_home_popup_index change_sides_in_battle check_notifications_state prevent_form_doubled_logged_in
        multi_offer_shop_banner animated_home_in_tutorial_v2 kicking_ball_indicator show_pinned_message_on_home
        division_in_guild_search_enabled fb_banner_in_guild_panel_enabled new_vuderi_tutorial
        tutorial_without_guild_enabled show_battle_observers_count tournament_obs_rewards_enabled
        auto_action_flow_enabled event_progress_bar_enabled""",
    "number": """season_ranking_rewards_places battle_end_seconds_margin rate_us_required_level rate_us_cancel_minutes
        rate_us_max_repeats season_pass_no_energy_few_gems season_pass_no_energy_cd_hours guild_recommendation_panel_ver
        dice_roll_cooldown timer_on_battle_banner_type use_offer_assets_no chat_players_preview_count
        chat_players_preview_time assets_api_type penalty_seconds_before_end hit_three_required_level
        lottery_key_to_energy""",
    "decimal": "seconds_to_show_crit_aim_tooltip",
    "text": """share_link share_title facebook_app_settings_link keep_screens_android_100 keep_screens_android_50
        keep_screens_ios_100 keep_screens_ios_50""",
    "numbers": "season_pass_no_energy_chances friends_tab_enabled_for",
    "products": "energy_shop_alert_popup",
    "picture": "splash_screen_id",
    "skin": "skin_default skin_bot",
    "multipliers": "roll_multiplier_req_energy_v2 roll_mul_req_energy_rush",
    "multipliers by tournament": "roll_mul_req_energy_tournament",
    "crit bar": "season_crit_game",
}.items()}
SETTING_KINDS = {
    "yes": lambda row: bool(row.yes("value")),
    "number": lambda row: row.number("value"),
    "decimal": lambda row: row.decimal("value"),
    "text": lambda row: row.text("value", ""),
    "numbers": list_as_text(Row.number),
    "products": list_as_text(called("product")),
    "picture": lambda row: row.picture("value"),
    "skin": lambda row: row.named("skin", "value"),
    "multipliers": lambda row: multipliers(row.text("value"), row),
    "multipliers by tournament": multipliers_by_tournament,
    "crit bar": crit_bar,
}


@lines("static_gamesettings")
def settings(book):
    for row in book.rows("settings"):
        with book.collecting():
            name = row.text("name")
            kinds = [kind for kind, names in SETTINGS.items() if name in names]
            if not kinds:
                raise row.wrong("name", f"the game has no setting {name}")
            yield row, name, [], SETTING_KINDS[kinds[0]](row)


@lines("static_clientstrings")
def texts(book):
    for tag, by_language in book.texts.items():
        yield next(iter(by_language.values())), text_id(tag), [tag], {
            language: text.text for language, text in by_language.items()}


@lines("static_clientstrings")
def loot_chances(book):
    """What a chest's help mark says, made from the chances that its preview shows."""
    for chest in book.rows("shop/chests"):
        with book.collecting():
            tag, title = f"Q_LOOT_CHANCES_{chest.number('id')}", chest.title("T_{}")
            chances = [(chest.known_tag(f"T_QUALITY_{quality.upper()}", "chances"), chance)
                       for quality, chance in zip(QUALITIES[1:], chest.many("chances", Row.decimal, [])) if chance]
            yield chest, text_id(tag), [tag], {
                language: f"{name.text}: " + ", ".join(f"{book.texts[quality][language].text} {chance:g}%"
                                                       for quality, chance in chances)
                if chances else "{{Q_LOOT_CHANCES_0}}" for language, name in book.texts[title].items()}


@lines("static_files")
def files(book):
    for row in book.rows("pictures"):
        with book.collecting():
            name, kind = row.text("name"), row.choice("kind", ["png", "bundle", "bank"])
            when = {"with the game": "in", "early": "pre", "": ""}[row.choice("load", ["with the game", "early"], "")]
            yield row, row.number("id"), [name, kind, when], file_versions(book.files and book.files / f"{name}.{kind}")


def file_versions(path):
    """The version row of a finished file; none while there is no such file, and the game then shows its placeholder."""
    if not (path and path.exists()):
        return []
    digest, size = hashlib.md5(path.read_bytes()).hexdigest(), path.stat().st_size
    places = {".png": [(1, 6)], ".bundle": [(2, 7), (3, 8)], ".bank": [(11, 12)]}[path.suffix]
    version = ["0.0"] + [None] * 5 + [0] * 5 + [None, 0]
    for digest_at, size_at in places:
        version[digest_at], version[size_at] = digest, size
    return [version]


@group("static_suppresserrors", "ignored_errors")
def ignored_error(row):
    return row.text("text")


# Items, skins and cards: all of them are items of one table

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
    # Frames are Skin items too: the game looks for everything that a hero can wear among those. It marks a skin as new
    # only when the item that unlocks it has the skin's own id.
    return {"q": row.quality(), "t": "Skin", "fi": row.picture("picture"), "cn": item_title(row),
            "skin": row.number("id")}


@group("static_items", "cards/cards", columns=["q", "t"])
def card(row):
    row.named("card set", "set")
    trade = row.choice("trade", ["any time", "golden days", "diamond days"], "any time")
    return {"q": row.quality(), "t": "Card", "fi": row.picture("picture"), "cn": item_title(row),
            "gc": trade == "golden days" or None, "dc": trade == "diamond days" or None}


@group("static_externalskins", "skins")
def skin(row):
    return {"i": row.picture("picture"), "p": row.picture("picture"),
            "female": {"man": 0, "woman": 1}[row.choice("hero", ["man", "woman"], "man")],
            "is": row.yes("from_start"), "frame": row.yes("frame")}


# Rewards in steps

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


# Season

BACKGROUNDS = {"s": "main", "r": "banner", "h": "home", "bl": "battle", "bp": "battle_preview", "pbg": "start",
               "pt": "start_title", "sp": "pass", "c1": "competitions", "c2": "league"}
SEASON_PICTURES = {"g_tr": "guild_trophy", "p_tr": "player_trophy", "c_key": "key"}


@group("static_seasons", "season/seasons", columns=["no"])
def season(row):
    return {"no": row.number("id"), "nt": row.title("T_SEASON_{}"), "bg": row.pictures("season", BACKGROUNDS),
            "sc": row.text("calendar", None)} | row.pictures("season", SEASON_PICTURES)


MOST_TIERS = 32    # the game remembers in 32 bits which of them were taken


@group("static_seasonpasses", "season/pass", columns=["season_no"], spread=["season"],
       key=lambda row: row.number("season") * 100 + row.number("tier"))
def pass_tier(row):
    if row.number("tier") > MOST_TIERS:
        raise row.wrong("tier", f"a pass has {MOST_TIERS} tiers at most")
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


@group("static_playerrankingrewards", "season/ranking_rewards", key=joined("place", "season"), spread=["place", "season"])
def ranking_reward(row):
    return {"no": row.number("place"), "sno": row.number("season"), "reward": row.reward("reward")}


TOURNAMENT_PICTURES = {"i": "location_1", "i2": "location_2", "i3": "location_3", "i4": "home_icon", "i5": "home_banner",
                       "i6": "preview", "i7": "calendar_icon", "i8": "calendar", "i9": "overtime", "i10": "banner",
                       "i11": "competitions"}


@group("static_tournaments", "season/tournaments")
def tournament(row):
    return {"m": row.text("name"), "id": row.number("id"), "d": row.number("days"), "nt": text_id(row.title("T_TOURNAMENT_{}")),
            "s": row.number("stages"), "ss": 1 if row.yes("play_offs_only") else 0, "lqs": row.number("qualified", None),
            "alp": row.many("places", Row.picture)} | row.pictures("tournament", TOURNAMENT_PICTURES)


@group("static_tournamentrewards", "season/tournament_rewards", spread=["place", "season"],
       key=lambda row: text_id(joined("type", "place", "season")(row)), columns=["m", "no", "sno"])
def tournament_reward(row):
    trophy = row.named("trophy", "trophy", None)
    row.named("tournament", "type")
    return {"m": row.text("type"), "no": row.number("place"), "sno": row.number("season"),
            "reward": row.reward("reward") | ({"trophy": trophy} if trophy else {})}


# Shop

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
    """'3 silver_key, wild_card' as item ids and amounts, in the order written."""
    rewards = row.many(column, Row.reward, [])
    if not all(reward.keys() == {"items", "items_amount"} for reward in rewards):
        raise row.wrong(column, "holds items only")
    return [reward["items"][0] for reward in rewards], [reward["items_amount"][0] for reward in rewards]


@group("static_chests", "shop/chests")
def chest(row):
    items, quantities = amounts(row, "items")
    key, event_key = row.item("opens_with", None), row.number("price_in_event_keys", None)
    entry = {
        "t": row.choice("kind", ["Chest", "CardPack", "Lottery", "EventCardPack"], "Chest"), "n": row.title("T_{}"),
        "lvl": row.number("level", None), "fea": row.many("featured", Row.item),
        "a1": row.picture("picture"), "a2": row.picture("background", None), "a3": row.picture("opening", None),
        "a4": row.picture("panel", None), "a6": row.picture("model", None), "a8": row.picture("home_icon", None),
        "pr1": row.number("gems", None), "pr10": row.number("gems_for_ten", None),
        "is_ev": 1 if event_key else None, "epr1": event_key, "epr10": event_key and event_key * 10,
        "prv_en": row.many("energy", Row.number), "prv_gems": row.many("gems_inside", Row.number),
        "prv_skins": items or None, "prv_quan": quantities or None, "prv_qual": row.many("chances", Row.decimal),
        "q": row.number("cards", None), "ao": bool(key) or None, "key": key,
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
    """For each item how many a chest of stage 1, 2, 3 ... can hold."""
    amounts = [[int(amount) for amount in item.split()] for item in row.text("stage_amounts").split(",")]
    if len(amounts) != items:
        raise row.wrong("stage_amounts", f"{len(amounts)} for {items} items")
    return amounts


@group("static_wheelmilestonerewards", "shop/chests")
def wheel_milestones(row):
    if row.text("milestones", None):
        return {"id": row.number("id"), "s": row.number("id")} | milestones(row, "milestones")


# Cards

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
    return {"d": row.many("sets", called("card set")), "nt": row.title("T_CARD_EVENT_{}"), "a1": row.picture("hub_icon"),
            "s2": row.picture("popup"), "a3": row.picture("cover"), "rew": row.number("id")}


@group("static_cardeventrewards", "cards/events")
def card_event_rewards(row):
    return milestones(row, "milestones")


@group("static_cardexchangeevents", "cards/exchanges")
def card_exchange(row):
    return {"id": row.number("id"), "a1": row.picture("picture"), "nt": text_id(row.title("T_EXCHANGE_{}")),
            "t": row.choice("kind", ["Golden", "Diamond", "GoldenEvent", "DiamondEvent"])}


# Events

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
    } | row.pictures("hunt", {"a_button": "button", "a_banner": "banner", "a_currency": "points", "a_dice": "dice"})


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
        "r": row.number("id"), "g_rew": row.number("id"),
    } | row.pictures("treasure", {"a1": "home_icon", "a2": "background", "a3": "points", "a4": "end", "a5": "opening"})


@group("static_lotteryeventrewards", "events/treasure_hunts")
def treasure_hunt_rewards(row):
    return {"reward_ranking": rewards_by_place(row, "ranking")}


@group("static_lotteryeventglobalrewards", "events/treasure_hunts")
def treasure_hunt_world_rewards(row):
    steps = ladder(row, "world_ranking")
    return {"place": [[step.range("at")[0], step.range("at")[-1]] for step in steps], "reward": reward_columns(steps)}


# Friends

@group("static_friendsrewards", "friends_rewards")
def friends_reward(row):
    return {"no": row.number("id"), "req_cnt": row.number("friends"), "reward": row.reward("reward")}


@group("static_facebookfriendsreward", "facebook_rewards", columns=["for_fb_conn"])
def facebook_reward(row):
    return {"No": row.number("id"), "no": row.number("id"), "required_friends_count": row.number("friends", None),
            "for_fb_conn": bool(row.yes("for_connecting")), "reward": row.reward("reward")}
