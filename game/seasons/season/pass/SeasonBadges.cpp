/*
 * Sets the switches of two season badges from flags saved on the device and the player's season
 * pass. Both classes work everything out again in Refresh when one of their listed events arrives,
 * and remember no earlier result. The badge of the panel tries its states by priority: a running
 * tutorial hides it, news comes next, and rewards are counted only when neither applies.
 */
#include "framework/core/IEventListener.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/flow/EventData.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/RefreshedOn.h"
#include "game/flow/seasons/PlayerSeasonPass.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/model/player/Player.h"
#include "game/model/session/Tutorial.h"
#include "game/seasons/season/SeasonData.h"

namespace Zemlo {

// On until the player has seen the rewards of the season's ranking.
class SeasonPlayerRankingBadge : public RefreshedOn<Component, SeenPlayerRankingRewardsEventData> {
  friend struct SeasonPlayerRankingBadgeType;

  void Refresh() override { _switch->SetState(!GameServices::LocalData()->SeenSeasonPlayerRankingRewards->Get()); }

  Ref<MultiSwitch> _switch;
};

TYPE(SeasonPlayerRankingBadge, Component) {
  Field("_switch", &SeasonPlayerRankingBadge::_switch);
}

// For the button that opens the season pass.
class SeasonPanelBadge
    : public RefreshedOn<Component, Player, SeasonPassPanelSeenEventData, SeasonPointsChangedEventData,
                         SeenPlayerRankingRewardsEventData, TutorialStoppedEventData> {
  friend struct SeasonPanelBadgeType;

  enum class State { None, News, RewardsToCollect };

  void Refresh() override {
    if (IsAnyTutorialActive()) {
      _switch->SetState(State::None);
      return;
    }
    const PlayerSeasonPass& pass = *GameServices::Game()->PlayerSeasonPass;
    // News outranks rewards: with 3 rewards waiting and the ranking rewards still unseen, the
    // badge shows News and the counter keeps its old text.
    if (!GameServices::LocalData()->SeenSeasonPlayerRankingRewards->Get() || pass.ShouldShowBadge()) {
      _switch->SetState(State::News);
      return;
    }
    const auto countRewards = [&](std::optional<bool> hasPass) {
      return pass.GetAllUncollectedRewards(GameServices::GetCurrentTimestamp(), CurrentSeasonNo(), hasPass).size();
    };
    // Counted as if the player had the pass, so that premium rewards also light the badge for a
    // player without it.
    const std::size_t count = countRewards(/*hasPass=*/true);
    _rewardsCounter->SetText(count);
    // An empty hasPass asks for the player's real situation. With 3 rewards for a holder and 0 for
    // this player the switch is 1, with 3 and 1 it is 0. A count of 0 skips the second search.
    SetStateSafe(_needsPass, count > 0 && countRewards(/*hasPass=*/{}) == 0);
    _switch->SetState(count > 0 ? State::RewardsToCollect : State::None);
  }

  Ref<MultiSwitch> _switch;
  Ref<TextSetter> _rewardsCounter;
  Ref<MultiSwitch> _needsPass;  // 1 if only a buyer of the pass could collect the rewards
};

TYPE(SeasonPanelBadge, Component) {
  Field("_switch", &SeasonPanelBadge::_switch);
  Field("_rewardsCounter", &SeasonPanelBadge::_rewardsCounter);
  Field("_needsPass", &SeasonPanelBadge::_needsPass).Optional();
}

}  // namespace Zemlo
