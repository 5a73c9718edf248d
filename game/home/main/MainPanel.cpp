/*
 * Keeps the home screen in step with the battle log, the gifts, the tutorial and the season. Its
 * events lead to Refresh, which splits the guild's battles into running and finished ones, fills
 * the lists, plans the next request and picks the state of the list. Enabling also asks for
 * battles whose details are absent. Their answers come back through the battle log and so through
 * Refresh. A change of season takes its own path and only resets values in the local data.
 */
#include "game/home/main/MainPanel.h"

#include "framework/core/engine/ScrollRectExtensions.h"
#include "framework/ui/lists/ListState.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/battle/BattleActions.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/flow/utils/EventThrottler.h"
#include "game/model/battle/BattleActionsBase.h"
#include "game/model/battle/IBattleLogic.h"
#include "game/model/guilds/FindGuild.h"
#include "game/model/guilds/Guilds.h"

namespace Zemlo {

TYPE(MainPanel, GamePanel) {
  Field("_slots", &MainPanel::_slots).ListOf<Component>();
  Field("_finishedBattles", &MainPanel::_finishedBattles).Optional().ListOf<Component>();
  Field("_battleRewards", &MainPanel::_battleRewards).Optional().ListOf<Component>();
  Field("_scroll", &MainPanel::_scroll).Optional();
  Field("_newSeasonBanner", &MainPanel::_newSeasonBanner);
  Field("_listState", &MainPanel::_listState).Optional();
}

namespace {

// The battles of the player's guild that the server has named, but not described.
std::vector<std::int64_t> MissingBattles() {
  std::vector<std::int64_t> missing;
  const auto guild = FindMyGuild();
  if (!guild || !guild->BattleIds) return missing;
  for (const std::int64_t id : guild->BattleIds->Value()) {
    const auto battle = FindBattle(id);
    // A battle that is known but has no positive LiveTimestamp counts as missing too, so it is
    // requested again at the next enabling.
    if (!battle || battle->LiveTimestamp.Value() <= 0) missing.push_back(id);
  }
  return missing;
}

void RequestMissingBattles() {
  for (const std::int64_t id : MissingBattles()) {
    GameServices::Game()->BattleActions->GetBattle(id, /*addObserver=*/false, /*onlyForHomeBanner=*/true, {});
  }
}

}  // namespace

void MainPanel::OnEnable() {
  ListeningWhileEnabled::OnEnable();
  Refresh();
  RequestMissingBattles();
  CheckNewSeason(Live().Season.get());
  // A player who has got this far is not offered to play as a guest again.
  const auto& canPlayAsGuest = GameServices::LocalData()->ShowPlayAsAGuestButton;
  if (canPlayAsGuest->Get()) canPlayAsGuest->Set(false);
}

void MainPanel::OnDisable() {
  // The time 0 has always passed, so this only cancels the planned request and keeps it from
  // firing while the screen is off.
  RequestListAt(0);
  ListeningWhileEnabled::OnDisable();
}

void MainPanel::OnEvent(BattleLog&) {
  // Several changes of the log within one frame cost a single refresh.
  EventThrottler::OncePerFrame<BattleLog>([this] { Refresh(); }, this);
}

void MainPanel::Refresh() {
  IBattleLogic::Battles running, finished;
  GameServices::BattleLogic()->GetHomeBattles(GameServices::GetCurrentTimestamp(), running, finished);
  _slots->Setup(running);
  if (_finishedBattles) _finishedBattles->Setup(finished);
  if (_battleRewards) _battleRewards->Setup();

  BattleActionsBase* first = running.empty() ? nullptr : running.front()->Actions();
  // Asks for a new list when the first running battle ends. Without one the 0 cancels the plan.
  RequestListAt(first == nullptr ? 0 : first->GetEndTimestamp());
  _newSeasonBanner->Setup();
  // The banner decides in its Setup whether it is active, so Setup has to run before this reads
  // the result. A visible banner counts as content, even with no battle running.
  ShowState(!running.empty() || _newSeasonBanner->Host().IsActive());
}

void MainPanel::ScrollToRewards() {
  if (!_scroll) return;
  constexpr float ScrollSeconds = 0.4f;
  const bool hasRewards = _battleRewards && !_battleRewards->SpawnedSlots().empty();
  // In the normalized position 1 is the top.
  const float end =
      hasRewards ? ScrollRectExtensions::GetVerticalCenter(*_scroll, _battleRewards->SpawnedSlots().front()->Host())
                 : 1;
  const auto scroll = [this](float position) {
    // A drag by the player ends the animation, which would otherwise pull the content back under
    // the finger.
    if (_scroll->IsBeingDragged()) {
      _scrolling.Kill();
    } else {
      _scroll->SetVerticalPosition(position);
    }
  };
  _scrolling.Kill();
  _scrolling = Tween::FromTo(this, _scroll->NormalizedPosition().Y, end, ScrollSeconds, scroll);
}

void MainPanel::ShowState(bool hasBattles) {
  // An empty list is called empty only if no battle is missing. As long as one is, the screen
  // shows that it is loading.
  SetStateSafe(_listState, hasBattles                 ? ListState::Rows
                           : MissingBattles().empty() ? ListState::Empty
                                                      : ListState::Loading);
}

// The server's answer changes the battle log, which refreshes the screen.
void MainPanel::RequestListAt(std::int64_t timestamp) {
  // Cancelling comes before the check, so a time that has passed also removes the earlier plan.
  _nextRequest.Cancel();
  if (timestamp <= GameServices::GetCurrentTimestamp()) return;
  _nextRequest.Schedule(timestamp, [] { GameServices::Game()->BattleActions->GetBattlesList(); });
}

void MainPanel::CheckNewSeason(const Season* season) {
  const LocalDataManager* localData = GameServices::LocalData();
  // With 7 saved, a sent 7 changes nothing, while an 8 is saved and resets the progress values
  // below. A null season saves 0 and resets them as well.
  if (season != nullptr && season->No.IsSent() && season->No.Value() == localData->SavedSeasonNo->Get()) return;
  localData->SavedSeasonNo->Set(season == nullptr ? 0 : season->No.Value());
  localData->SeenSeasonPlayerRankingRewards->Set(false);
  localData->SeasonPassNoEnergyForceChance->Set(0);
  localData->SeasonPassLastReachedMilestoneNo->Set(0);
}

}  // namespace Zemlo
