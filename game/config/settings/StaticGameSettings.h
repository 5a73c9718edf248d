#pragma once

#include <optional>
#include <string>
#include <vector>

#include "framework/assets/WebRequestApiType.h"
#include "framework/staticdata/LazyContainer.h"
#include "game/config/settings/CritGameSettings.h"
#include "game/config/settings/RollMultiplierSettings.h"

namespace Zemlo {

// Server-controlled settings, global or per A/B test. To add settings, a feature derives a class of LazyObjectOwner
// from ILazyContainerExtension and registers it once in a .cpp file:
//
//   static const SettingsExtension<LotterySettings> lotterySettings;
//
// The settings are then available through GetExtension<LotterySettings>().
class StaticGameSettings : public LazyContainer {
 public:
  explicit StaticGameSettings(std::string groupName);

  LazyObject<std::string> ShareLink{*this, "share_link"};
  LazyObject<std::string> ShareTitle{*this, "share_title"};
  LazyObject<bool> FriendsTabEnabled{*this, "friends_tab_enabled"};
  // The number of top positions that show a reward in the season ranking.
  LazyObject<std::int32_t> SeasonRankingRewardsPlaces{*this, "season_ranking_rewards_places"};
  // Timers are hidden this many seconds before a battle ends.
  LazyObject<std::int32_t> BattleEndSecondsMargin{*this, "battle_end_seconds_margin"};
  LazyObject<bool> RateUsPopupEnabled{*this, "rate_us_popup_enabled"};
  LazyObject<std::int32_t> RateUsRequiredLevel{*this, "rate_us_required_level"};
  LazyObject<std::int32_t> RateUsCancelMinutes{*this, "rate_us_cancel_minutes"};
  LazyObject<std::int32_t> RateUsMaxRepeats{*this, "rate_us_max_repeats"};
  LazyObject<bool> ShowOfferPopupDuringSkirmish{*this, "show_offer_popup_during_skirmish"};
  // The chat button previews the most recently opened tab.
  LazyObject<bool> ChatPreviewOpenedTab{*this, "chat_preview_opened_tab"};
  LazyObject<bool> OfferInfoPopupEnabled{*this, "offer_info_popup_enabled"};
  LazyObject<bool> ShowEnergyShopBanner{*this, "show_energy_shop_banner"};
  // The chances of offering the season pass when energy runs out.
  LazyObject<std::string> SeasonPassNoEnergyChancesData{*this, "season_pass_no_energy_chances"};
  LazyObject<std::int32_t> SeasonPassNoEnergyFewGemsChance{*this, "season_pass_no_energy_few_gems"};
  LazyObject<std::int32_t> SeasonPassNoEnergyCooldownHours{*this, "season_pass_no_energy_cd_hours"};
  LazyObject<bool> ShowOfferPopupAfterSeasonPass{*this, "offer_popup_after_season_pass"};
  LazyObject<bool> SwapGemsAndEnergyInShop{*this, "swap_gems_and_energy_in_shop"};
  LazyObject<bool> ReverseShopOffersOrder{*this, "reverse_shop_offers_order"};
  // Battles won are not counted in the season ranking.
  LazyObject<bool> SeasonRankByTowers{*this, "season_rank_by_towers"};
  LazyObject<bool> DivisionLimitsEnabled{*this, "division_limits_enabled"};
  LazyObject<bool> ShowNewTrophies{*this, "show_new_trophies"};
  LazyObject<bool> DivisionIconsEnabled{*this, "division_icons_enabled"};
  LazyObject<std::int32_t> GuildRecommendationPanelVer{*this, "guild_recommendation_panel_ver"};
  // Guild invitations and applications include a message.
  LazyObject<bool> InvitationMessageEnabled{*this, "invitation_message_enabled"};
  LazyObject<bool> ApplicationMessageEnabled{*this, "application_message_enabled"};
  // Only guild masters can invite players to a closed guild.
  LazyObject<bool> InvitationGmOnly{*this, "invitation_gm_only"};
  LazyObject<bool> BattlesSortingEnabled{*this, "battles_sorting_enabled"};
  // Seconds between rolls.
  LazyObject<std::int32_t> DiceRollCooldown{*this, "dice_roll_cooldown"};
  // Products that need a purchase confirmation.
  LazyObject<std::string> EnergyShopAlertPopupIdsData{*this, "energy_shop_alert_popup"};
  LazyObject<bool> AccountDeletionEnabled{*this, "account_deletion_enabled"};
  LazyObject<std::string> FacebookAppSettingsLink{*this, "facebook_app_settings_link"};
  LazyObject<bool> ShowNationalRanking{*this, "show_national_ranking"};
  LazyObject<bool> ShowGlobalRanking{*this, "show_global_ranking"};
  LazyObject<bool> ShowCrownAsLinesIcon{*this, "show_crown_as_lines_icon"};
  LazyObject<bool> EnergyOfferOnGiftsPanel{*this, "energy_offer_on_gifts_panel"};
  LazyObject<std::int32_t> TimerOnBattleBannerType{*this, "timer_on_battle_banner_type"};
  LazyObject<bool> GiftCodeButtonEnabled{*this, "gift_code_button_enabled"};
  // Roll multipliers for season, tournament and boss battles.
  LazyObject<RollMultiplierRequiredEnergySettings> RollMultiplierReqEnergy{*this, "roll_multiplier_req_energy_v2"};
  LazyObject<RollMultiplierRequiredEnergySettingsTournament> RollMulReqEnergyTournament{
      *this, "roll_mul_req_energy_tournament"};
  LazyObject<RollMultiplierRequiredEnergySettings> RollMulReqEnergyRush{*this, "roll_mul_req_energy_rush"};
  LazyObject<bool> BattleRewardExpirationClaim{*this, "battle_reward_expiration_claim"};
  // Prevents leaving a battle while a move is pending.
  LazyObject<bool> BlockBackButton{*this, "block_back_button"};
  // How the asset loader fetches files.
  LazyObject<WebRequestApiType> AssetsApiType{*this, "assets_api_type"};
  // 1: special offers get a background; 2: they use the new artwork.
  LazyObject<std::int32_t> UseOfferAssetsNo{*this, "use_offer_assets_no"};
  LazyObject<bool> EnableSmartFormatter{*this, "enable_smart_formatter"};
  // Semicolon-separated panels that are kept alive when hidden. The "50" lists apply to low-memory devices.
  LazyObject<std::string> KeepScreensAndroid100Data{*this, "keep_screens_android_100"};
  LazyObject<std::string> KeepScreensAndroid50Data{*this, "keep_screens_android_50"};
  LazyObject<std::string> KeepScreensIos100Data{*this, "keep_screens_ios_100"};
  LazyObject<std::string> KeepScreensIos50Data{*this, "keep_screens_ios_50"};
  LazyObject<bool> TutorialAutoRollEnabled{*this, "tutorial_auto_roll_enabled"};
  LazyObject<std::string> FriendsTabEnabledForPlayersData{*this, "friends_tab_enabled_for"};
  LazyObject<bool> PreBattleChatDisabled{*this, "pre_battle_chat_disabled"};
  LazyObject<bool> GroupChatMessages{*this, "group_chat_messages"};
  // Panels wait for updated static data to download.
  LazyObject<bool> StaticDataRuntimeUpdate{*this, "static_data_runtime_update"};
  LazyObject<bool> ShowSeasonPassBadgeOnAvatar{*this, "show_season_pass_badge_on_avatar"};
  LazyObject<bool> RankingButtonEnabled{*this, "ranking_button_enabled"};
  // Limits for private chats shown as tabs: maximum count, and maximum age in seconds.
  LazyObject<std::int32_t> ChatPlayersPreviewCount{*this, "chat_players_preview_count"};
  LazyObject<std::int64_t> ChatPlayersPreviewTime{*this, "chat_players_preview_time"};
  LazyObject<bool> LevelUpStatsAddEnabled{*this, "level_up_stats_add_enabled"};
  // The home screen's popup queue resumes after the last opened popup.
  LazyObject<bool> KeepHomePopupIndex{*this, "keep_home_popup_index"};
  // The server decides which guild is on the left.
  LazyObject<bool> ChangeSidesInBattle{*this, "change_sides_in_battle"};
  LazyObject<CritGameSettings> SeasonCritGame{*this, "season_crit_game"};
  LazyObject<bool> CheckNotificationsState{*this, "check_notifications_state"};
  // Suppresses the logged-in state change if the player is already logged in.
  LazyObject<bool> PreventFormDoubledLoggedIn{*this, "prevent_form_doubled_logged_in"};

  // Lists parsed from the string settings above. Each is cached on first access.
  const std::vector<std::int32_t>& SeasonPassNoEnergyChances();
  const std::vector<std::int64_t>& EnergyShopAlertPopupIds();
  const std::vector<std::int64_t>& FriendsTabEnabledForPlayers();
  // nullopt while the setting is empty.
  using PanelNames = std::optional<std::vector<std::string>>;
  const PanelNames& KeepScreensAndroid100();
  const PanelNames& KeepScreensAndroid50();
  const PanelNames& KeepScreensIos100();
  const PanelNames& KeepScreensIos50();

  // Returns true if the panel should be kept alive when hidden on this device.
  bool KeepsScreen(std::string_view panelName);

  using MakeExtension = std::shared_ptr<ILazyContainerExtension> (*)();
  static void Register(MakeExtension make);

 private:
  std::optional<std::vector<std::int32_t>> _seasonPassNoEnergyChances;
  std::optional<std::vector<std::int64_t>> _energyShopAlertPopupIds;
  std::optional<std::vector<std::int64_t>> _friendsTabEnabledForPlayers;
  PanelNames _keepScreensAndroid100, _keepScreensAndroid50, _keepScreensIos100, _keepScreensIos50;
};

template <class T>
struct SettingsExtension {
  SettingsExtension() {
    StaticGameSettings::Register([]() -> std::shared_ptr<ILazyContainerExtension> { return std::make_shared<T>(); });
  }
};

}  // namespace Zemlo
