"""Shared groups: settings, texts, files and ignored errors."""
import json
import re

from ..sources import QUALITIES, Row
from ..texts import text_id
from . import called, group, lines, tournament_type


def multipliers(text, row):
    """Parses 'x1, x2 from 20' into [multiplier, required energy] pairs."""
    found = [re.fullmatch(r"x(\d+)(?: from (\d+))?", part.strip()) for part in text.split(",")]
    if not all(found):
        raise row.wrong("value", f'"{text}" is not a list such as "x1, x2 from 20, x5 from 50"')
    return [[int(each[1]), int(each[2] or 0)] for each in found]


def multipliers_by_tournament(row):
    tables = [table.partition(":") for table in row.text("value").split(";")]
    for tournament, _, _ in tables:
        row.replaced("value", tournament.strip()).named("tournament", "value")
    return [{"Type": tournament_type(tournament.strip()), "Values": multipliers(values, row)} for tournament, _, values in tables]


def crit_bar(row):
    found = re.fullmatch(r"(once|bouncing), ([\d.]+) seconds, ([\d.]+) wide", row.text("value"))
    if not found:
        raise row.wrong("value", 'must look like "bouncing, 1.5 seconds, 0.2 wide"')
    return [found[1] == "bouncing", float(found[2]), float(found[3])]


def list_as_text(read):
    """The game reads these lists from a JSON-encoded string."""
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
        auto_action_flow_enabled event_progress_bar_enabled run_stages_enabled""",
    "number": """season_ranking_rewards_places battle_end_seconds_margin rate_us_required_level rate_us_cancel_minutes
        rate_us_max_repeats season_pass_no_energy_few_gems season_pass_no_energy_cd_hours guild_recommendation_panel_ver
        dice_roll_cooldown timer_on_battle_banner_type use_offer_assets_no chat_players_preview_count
        chat_players_preview_time assets_api_type penalty_seconds_before_end hit_three_required_level
        rush_required_level lottery_key_to_energy run_stages_banner_order""",
    "decimal": "seconds_to_show_crit_aim_tooltip",
    "text": """share_link share_title facebook_app_settings_link keep_screens_android_100 keep_screens_android_50
        keep_screens_ios_100 keep_screens_ios_50""",
    "numbers": """season_pass_no_energy_chances friends_tab_enabled_for run_stages_energy""",
    "products": "energy_shop_alert_popup",
    "picture": "splash_screen_id",
    "skin": "skin_default skin_bot",
    "multipliers": "roll_multiplier_req_energy_v2 roll_mul_req_energy_rush home_roll_multiplier_req_energy",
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
    pictures = {file.name: file for file in book.catalogue if file.kind == "png"}
    for tag, by_language in book.texts.items():
        with book.collecting():
            yield next(iter(by_language.values())), text_id(tag), [tag], {
                language: with_published_pictures(text, pictures) for language, text in by_language.items()}


def with_published_pictures(text, pictures):
    """Replaces the name in each "[file=help_dice]" with the one under which the asset server offers the picture."""
    def published(marker):
        if marker[1] not in pictures:
            raise text.wrong(f'no picture "{marker[1]}"')
        picture = pictures[marker[1]]
        return marker[0] if picture.data is None else f"[file={picture.versioned_name()}]"
    return re.sub(r"\[file=(.*?)\]", published, text.text)


@lines("static_clientstrings")
def loot_chances(book):
    """Generates each chest's help tooltip from the chances in its preview."""
    for chest in book.rows("shop/chests"):
        with book.collecting():
            tag, title = f"Q_LOOT_CHANCES_{chest.number('id')}", chest.title("T_{}")
            chances = [(chest.known_tag(f"T_QUALITY_{quality.upper()}", "chances"), chance)
                       for quality, chance in zip(QUALITIES[1:], chest.many("chances", Row.decimal, [])) if chance]
            yield chest, text_id(tag), [tag], {
                language: f"<b>{name.text}</b>\n" + "\n".join(f"{book.texts[quality][language].text}: {chance:g}%"
                                                       for quality, chance in chances)
                if chances else "{{Q_LOOT_CHANCES_0}}" for language, name in book.texts[title].items()}


@lines("static_files")
def files(book):
    for file in book.catalogue:
        yield file.row, file.id, [file.name, file.kind, file.download_type], file.versions()


@group("static_suppresserrors", "ignored_errors")
def ignored_error(row):
    return row.text("text")
