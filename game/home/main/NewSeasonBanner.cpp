/*
 * Decides whether the season countdown is shown and starts it. Setup runs from the home screen's
 * refresh and from guild events.
 */
#include "game/home/main/NewSeasonBanner.h"

#include "engine/scene/SceneObject.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/battle/BattleActions.h"
#include "game/model/battle/IBattleLogic.h"
#include "game/model/league/Season.h"
#include "game/model/session/Tutorial.h"

namespace Zemlo {

TYPE(NewSeasonBanner, Component) {
  Field("_timer", &NewSeasonBanner::_timer);
}

void NewSeasonBanner::Setup() {
  const auto& season = Live().Season;
  const std::int64_t now = GameServices::GetCurrentTimestamp();
  const bool isShown =
      season && !IsAnyTutorialActive() && GameServices::BattleLogic()->GetActiveSeasonBattles(now).empty();
  Host().SetActive(isShown);
  if (!isShown) return;
  // Guild events are heard only while the banner is shown. Hiding it runs OnDisable, which
  // unsubscribes, so after that another caller of Setup has to bring it back.
  GameServices::Subscribe<Guilds>(this);
  _timer->SetTimer(GameServices::GetCurrentTimestamp, season->EndTimestamp.Value(),
                   [] { GameServices::Game()->BattleActions->GetBattlesList(); });
}

void NewSeasonBanner::OnDisable() {
  GameServices::Unsubscribe<Guilds>(this);
}

}  // namespace Zemlo
