#include "game/home/main/MainPanel.h"

#include "framework/core/engine/ICoroutineRunner.h"
#include "framework/ui/lists/ListState.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/battle/BattleActions.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/flow/utils/EventThrottler.h"
#include "game/model/battle/BattleActionsBase.h"
#include "game/model/battle/IBattleLogic.h"

namespace Zemlo {

TYPE(MainPanel, GamePanel) {
  Field("_slots", &MainPanel::_slots).ListOf<Component>();
  Field("_finishedBattles", &MainPanel::_finishedBattles).Optional().ListOf<Component>();
  Field("_battleRewards", &MainPanel::_battleRewards).Optional().ListOf<Component>();
  Field("_newSeasonBanner", &MainPanel::_newSeasonBanner);
  Field("_listState", &MainPanel::_listState).Optional();
}

namespace {

// The battles of the player's guild that the server has named, but not described.
std::vector<std::int64_t> MissingBattles() {
  std::vector<std::int64_t> missing;
  const Root& root = Live();
  const auto guild = GetOrDefault(root.Guilds, MyGuildId());
  if (!guild || !guild->BattleIds) return missing;
  for (const std::int64_t id : guild->BattleIds->Value()) {
    const auto battle = GetOrDefault(root.BattleLog, id);
    if (!battle || battle->LiveTimestamp.Value() <= 0) missing.push_back(id);
  }
  return missing;
}

void RequestMissingBattles() {
  const Gameplay* game = GameServices::Game();
  if (game == nullptr) return;
  for (const std::int64_t id : MissingBattles()) {
    game->BattleActions->GetBattle(id, /*addObserver=*/false, /*onlyForHomeBanner=*/true, {});
  }
}

}  // namespace

void MainPanel::OnEnable() {
  GameServices::Subscribe<BattleLog>(this);
  GameServices::Subscribe<Gifts>(this);
  GameServices::Subscribe<TutorialStoppedEventData>(this);
  GameServices::Subscribe<Season>(this);
  Refresh();
  RequestMissingBattles();
  const Root* root = GameServices::Data();
  CheckNewSeason(root == nullptr ? nullptr : root->Season.get());
  // A player who has got this far is not offered to play as a guest again.
  const auto* localData = FindService<LocalDataManager>();
  if (localData != nullptr && localData->ShowPlayAsAGuestButton->Get()) localData->ShowPlayAsAGuestButton->Set(false);
}

void MainPanel::OnDisable() {
  RequestListAt(0);
  GameServices::Unsubscribe<BattleLog>(this);
  GameServices::Unsubscribe<Gifts>(this);
  GameServices::Unsubscribe<TutorialStoppedEventData>(this);
  GameServices::Unsubscribe<Season>(this);
}

void MainPanel::OnEvent(BattleLog&) {
  EventThrottler::OncePerFrame<BattleLog>([this] { Refresh(); }, this);
}

void MainPanel::Refresh() {
  IBattleLogic::Battles running, finished;
  if (auto* logic = FindService<IBattleLogic>()) {
    logic->GetHomeBattles(GameServices::GetCurrentTimestamp(), running, finished);
  }
  _slots->Setup(running);
  if (_finishedBattles) _finishedBattles->Setup(finished);
  if (_battleRewards) _battleRewards->Setup();

  BattleActionsBase* first = running.empty() ? nullptr : running.front()->Actions();
  RequestListAt(first == nullptr ? 0 : first->GetEndTimestamp());
  _newSeasonBanner->Setup();
  ShowState(!running.empty() || _newSeasonBanner->Host().IsActive());
}

void MainPanel::ShowState(bool hasBattles) {
  SetStateSafe(_listState, hasBattles                 ? ListState::Rows
                           : MissingBattles().empty() ? ListState::Empty
                                                      : ListState::Loading);
}

// The server's answer changes the battle log, which refreshes the screen.
void MainPanel::RequestListAt(std::int64_t timestamp) {
  auto* runner = FindService<ICoroutineRunner>();
  if (runner == nullptr) return;
  runner->Stop(_nextRequest);
  if (timestamp <= GameServices::GetCurrentTimestamp()) return;
  const auto request = [] {
    if (const Gameplay* game = GameServices::Game()) game->BattleActions->GetBattlesList();
  };
  _nextRequest = runner->ScheduleWithTimestamp(request, timestamp, GameServices::GetCurrentTimestamp);
}

void MainPanel::CheckNewSeason(const Season* season) {
  const auto* localData = FindService<LocalDataManager>();
  if (localData == nullptr ||
      (season != nullptr && season->No.IsSent() && season->No.Value() == localData->SavedSeasonNo->Get())) {
    return;
  }
  localData->SavedSeasonNo->Set(season == nullptr ? 0 : season->No.Value());
  localData->SeenSeasonPlayerRankingRewards->Set(false);
  localData->SeasonPassNoEnergyForceChance->Set(0);
  localData->SeasonPassLastReachedMilestoneNo->Set(0);
}

}  // namespace Zemlo
