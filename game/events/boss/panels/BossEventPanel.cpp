/*
 * Drives the live screen of a boss battle. LoadBattle draws what is known locally and draws again
 * when the requested battle arrives. After that, score events, timers and the skirmish wait
 * refresh only the parts they affect. The Battle member is shared by these steps and is renewed by
 * InitialSetup and UpdateBattleState, so methods that read it, such as IsLineFinished and
 * UpdateAttackMultiplier, should run after one of them.
 */
#include "game/events/boss/panels/BossEventPanel.h"

#include <cmath>

#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/switches/SwitchStates.h"
#include "game/battle/roll/button/PlayButton.h"
#include "game/config/StaticData.h"
#include "game/config/settings/StaticGameSettings.h"
#include "game/events/boss/BossEventPanelType.h"
#include "game/events/boss/logic/BossEventActions.h"
#include "game/events/boss/logic/BossEventBattleLogicModule.h"
#include "game/events/boss/logic/BossEventRequests.h"
#include "game/events/boss/model/BossEventDataProvider.h"
#include "game/events/boss/panels/BossEventRankingPanel.h"
#include "game/events/boss/panels/BossEventWidgets.h"
#include "game/events/boss/scene/BossEventLocation.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/battle/BattleActions.h"
#include "game/model/battle/IBattleLogic.h"
#include "game/model/session/Setup.h"
#include "game/shell/panels/PanelsManager.h"
#include "game/shell/widgets/TimerWithThresholdsBehaviour.h"

namespace Zemlo {

TYPE_AS(BossEventPanelTable, BossEventPanel, LiveBattlePanel) {
  Field("_playButton", &BossEventPanel::_playButton);
  Field("_timer", &BossEventPanel::_timer);
  Field("_attackBonusSwitch", &BossEventPanel::_attackBonusSwitch);
  Field("_attackBonusValue", &BossEventPanel::_attackBonusValue);
  Field("_location", &BossEventPanel::_location);
  Field("_nearEndSwitch", &BossEventPanel::_nearEndSwitch);
  Field("_rankingText", &BossEventPanel::_rankingText);
  Field("_streak", &BossEventPanel::_streak);
  Field("_rankingPreview", &BossEventPanel::_rankingPreview);
  Field("_battleStateSwitch", &BossEventPanel::_battleStateSwitch);
  Handler("OpenRanking", &BossEventPanel::OpenRanking);
  Handler("SkirmishStarted", &BossEventPanel::SkirmishStarted);
  Handler("HideTimerNearEnd", &BossEventPanel::HideTimerNearEnd);
}
static const SwitchStates bossEventPanelBattleStateSwitch(typeid(BossEventPanel), "_battleStateSwitch",
                                                          StatesOf<BattleStateForBattlePanel>());

// --- Showing

void BossEventPanel::Setup(const PanelConfigPtr& config, int tabIndex) {
  LiveBattlePanel::Setup(config, tabIndex);
  _playButton->Setup(BattleId(), LineIndex());
  _location->Setup(BattleId(), LineIndex());
}

void BossEventPanel::LoadBattle() {
  InitialSetup();  // with what is known
  const std::int64_t id = BattleId();
  if (id > 0) {
    const auto onLoaded = [this, id] {
      // The panel may have stopped or moved on to another battle while the request was under way,
      // and a late answer must not redraw it.
      if (IsRunning() && id == BattleId()) InitialSetup();
    };
    GameServices::Game()->BattleActions->GetBattle(id, false, false, WhileAlive(this, onLoaded), CloseIfUnknown());
  }
  SendRequest<Messages::GetBossEventPlayersProfileMessage>(id);
}

void BossEventPanel::InitialSetup() {
  // Comes first because IsLineFinished reads Battle for the hero update below.
  Battle = FindBattle();
  BattleActionsBase* queries = Battle ? Battle->Actions() : nullptr;
  UpdateHeroes(Battle, true, IsLineFinished(), true, nullptr);
  UpdateBattleState();
  UpdateAttackMultiplier(false);
  UpdateRanking(true);
  // An empty first team counts as not loaded, which makes Refresh repeat the whole setup instead
  // of updating just the state.
  HasBattleData = queries != nullptr && !queries->GetTeams(LineIndex()).Team1.empty();
  // LoadBattle can run this setup twice. Without the stop, two waits would run side by side and
  // both would call SkirmishStarted.
  StopSequence(_skirmish);
  const std::int64_t skirmish = queries == nullptr ? 0 : queries->GetStartSkirmishTimestamp();
  if (skirmish > GameServices::GetCurrentTimestamp()) _skirmish = StartSequence(WaitForSkirmish(skirmish));
  KeepScreenAwake();
}

// --- Changes of the battle

void BossEventPanel::OnEvent(ScoreUpdateExecute& score) {
  // Takes the pending update and clears it at once, so that a later score event cannot apply it
  // again. The local pointer keeps the data for the rest of the method.
  const BattleDataPtr update = DataUpdate();
  SetDataUpdate(nullptr);
  if (!update || !update->TryGetLineScoreChange(LineIndex())) return;
  UpdateHeroes(FindBattle(), true, IsLineFinished(), false, update.get());
  UpdateAttackMultiplier(true);
  // Points fly only for the player's own gain. Hits by others still update heroes, scores and
  // ranking.
  const bool hasHit = TryGetLinePlayerScoreChange(MyPlayerId(), update.get()) > 0;
  if (hasHit && ScoreAnimator()) ScoreAnimator()->Animate(score.AnimationStart.value_or(Vector2()), {}, score.Amount);
  // Passes false because the heroes were already updated above from the same data.
  UpdateBattleData(*update, false);
}

void BossEventPanel::UpdateBattleData(const BattleData& data, bool updateHeroes) {
  UpdateRanking(false);
  // An update without teams for this line is treated as one with empty teams, so the score is
  // still refreshed.
  const auto teams = data.TryGetFullTeams(LineIndex()).value_or(BattleData::FullTeams());
  BattleActionsBase* queries = Battle ? Battle->Actions() : nullptr;
  const auto score = queries == nullptr ? BattleActionsBase::Score() : queries->GetLineScore(LineIndex());
  UpdateScore(score.Team1, score.Team2, teams.Team1, {}, false);
  if (updateHeroes) UpdateHeroes(true, teams.Team1, {}, false, WinnerOf(score, IsLineFinished()));
}

void BossEventPanel::Refresh() {
  if (HasBattleData) {
    UpdateBattleState();
  } else {
    InitialSetup();
  }
}

bool BossEventPanel::IsLineFinished() const {
  BattleActionsBase* queries = Battle ? Battle->Actions() : nullptr;
  // An unknown battle counts as finished.
  return queries == nullptr || queries->IsLineFinished(LineIndex(), GameServices::GetCurrentTimestamp());
}

// --- The parts of the screen

void BossEventPanel::UpdateBattleState() {
  Battle = FindBattle();
  BattleActionsBase* queries = Battle ? Battle->Actions() : nullptr;
  // An end of 0 stands for an unknown battle: the boss is not shown as beaten and the timer is
  // hidden. With an end of 1000, the timer runs up to 999, and at 1000 the boss is beaten.
  const std::int64_t end = queries == nullptr ? 0 : queries->GetEndTimestamp();
  _location->ShowBeaten(end > 0 && GameServices::GetCurrentTimestamp() >= end);
  if (GameServices::GetCurrentTimestamp() < end) {
    // Takes back what HideTimerNearEnd set, in case the battle now ends later or another one is
    // shown.
    _nearEndSwitch->SetState(0);
    // The callback comes back to this method, which then takes the other branch once the end has
    // been reached.
    _timer->SetTimer(GameServices::GetCurrentTimestamp, end, WhileAlive(this, [this] { UpdateBattleState(); }));
    const std::int32_t margin = GameServices::StaticData()->GameSettings->BattleEndSecondsMargin.Value();
    if (margin > 0) _timer->AddThreshold(margin, WhileAlive(this, [this] { HideTimerNearEnd(); }));
  } else {
    _timer->StopAndHideTimer();
  }
  // Without a state the switch keeps its last position.
  if (const auto state = GetBattleState(true)) _battleStateSwitch->SetState(*state);
}

void BossEventPanel::HideTimerNearEnd() {
  _nearEndSwitch->SetState(1);
}

void BossEventPanel::UpdateAttackMultiplier(bool animateStreak) {
  const auto& setup = Live().Setup;
  float skirmishBonus = 0;
  if (setup && setup->SkirmishBon.IsSent() && GameServices::BattleLogic()->IsSkirmishActive(Battle, LineIndex())) {
    // Turns a factor into per cent, the unit of the streak: 1.5 becomes 50. Rounding removes float
    // noise, as 1.1 would not give exactly 10.
    skirmishBonus = std::round(setup->SkirmishBon.Value() * 100 - 100);
  }
  _streak->Setup(BattleId(), WhileAlive(this, [this] { UpdateAttackMultiplier(false); }), animateStreak);
  const auto streak = BossEventDataProvider::Streak(BattleId());
  // The two bonuses are added, not multiplied: a streak of 20 and a skirmish bonus of 50 show 70.
  // An expired streak is null and adds nothing.
  const float bonus = (streak ? streak->Multiplier.Value() : 0) + skirmishBonus;
  _attackBonusSwitch->SetState(bonus > 0);
  if (bonus > 0) _attackBonusValue->SetText(bonus);
}

// Compares the clock about once a second instead of waiting the whole span at once, so it follows
// a game clock that is adjusted meanwhile. The start may be noticed up to about a second late.
Sequence BossEventPanel::WaitForSkirmish(std::int64_t start) {
  while (GameServices::GetCurrentTimestamp() < start) co_await Seconds(1);
  SkirmishStarted();
}

void BossEventPanel::SkirmishStarted() {
  // Renews Battle before the multiplier asks whether the skirmish is active.
  UpdateBattleState();
  UpdateAttackMultiplier(false);
}

void BossEventPanel::UpdateRanking(bool initialSetup) {
  const BattlePtr battle = FindBattle();
  BossEventActions* queries = BossActionsOf(battle);
  // Place 0 means that the player has no place or that this is not a boss battle, and the text is
  // hidden below.
  const std::int32_t place = queries == nullptr ? 0 : queries->GetPlace(LineIndex(), MyPlayerId(), 0);
  _rankingText->SetText(place, DelayedScore());
  _rankingText->Host().SetActive(place > 0);
  _rankingPreview->Refresh(battle, DelayedScore(), initialSetup);
}

void BossEventPanel::OpenRanking() {
  if (BattleId() == 0) return;
  PanelsManager::Show(BossEventPanelType::BossEventRanking, std::make_shared<BossEventRankingPanelConfig>(BattleId()));
}

}  // namespace Zemlo
