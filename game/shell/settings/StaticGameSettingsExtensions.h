/*
 * Binds typed values to keys of the container that holds the game settings. Code gets the
 * container from Find(), checks it for null, and reads a value with Value() or through one of the
 * bool methods that wrap a field.
 */
#pragma once

#include <cstdint>

#include "framework/staticdata/LazyContainer.h"

namespace Zemlo {

// The product's server-tunable settings. An absent setting reads as 0 or false.
class StaticGameSettingsExtensions : public ILazyContainerExtension {
 public:
  // Returns the extension of the running game's settings, or null.
  static StaticGameSettingsExtensions* Find();

  bool MultiOfferShopBanner() { return MultiOfferShopBannerSetting.Value(); }
  bool ShowBattleObserversCount() { return ShowBattleObserversCountSetting.Value(); }
  bool TournamentObsRewardsEnabled() { return TournamentObsRewardsEnabledSetting.Value(); }

  // SplashScreenLoader takes 0 as "no picture" and keeps waiting while the id is 0.
  LazyObject<std::uint64_t> SplashScreenId{*this, "splash_screen_id"};
  LazyObject<std::int64_t> PenaltySecondsBeforeEnd{*this, "penalty_seconds_before_end"};
  LazyObject<bool> MultiOfferShopBannerSetting{*this, "multi_offer_shop_banner"};
  // The string, not the field's name, selects the setting, and here the two differ by a suffix.
  // Renaming the field is harmless, but changing the string reads another setting.
  LazyObject<bool> AnimatedHomeInTutorial{*this, "animated_home_in_tutorial_v2"};
  LazyObject<bool> KickingBallIndicator{*this, "kicking_ball_indicator"};
  LazyObject<float> SecondsToShowAimTooltip{*this, "seconds_to_show_crit_aim_tooltip"};
  LazyObject<bool> ShowPinnedMessageOnHome{*this, "show_pinned_message_on_home"};
  LazyObject<bool> DivisionInGuildSearchEnabled{*this, "division_in_guild_search_enabled"};
  LazyObject<bool> FbBannerInGuildPanel{*this, "fb_banner_in_guild_panel_enabled"};
  // The key shares hardly a word with the field, so a search for one does not find the other.
  LazyObject<bool> TutorialMiniGamesEnabled{*this, "new_vuderi_tutorial"};
  LazyObject<bool> TutorialWithoutGuildEnabled{*this, "tutorial_without_guild_enabled"};
  LazyObject<bool> ShowBattleObserversCountSetting{*this, "show_battle_observers_count"};
  LazyObject<bool> TournamentObsRewardsEnabledSetting{*this, "tournament_obs_rewards_enabled"};
};

}  // namespace Zemlo
