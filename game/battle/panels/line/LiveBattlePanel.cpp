/*
 * Ties a battle screen to live data for as long as it is enabled. An opening drops the old data,
 * waits a frame, asks for the battle and line, subscribes to the two live events and then calls
 * LoadBattle, which the subclass supplies. From then on the OnEvent methods apply a change, hold
 * it back or ask for a refresh. Disabling ends the subscriptions and lets the screen sleep again.
 */
#include "game/battle/panels/line/LiveBattlePanel.h"

#include "engine/controls/Button.h"
#include "engine/ui/Screen.h"
#include "framework/ui/base/WhileAlive.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/battle/BattleActions.h"
#include "game/flow/utils/EventThrottler.h"
#include "game/model/battle/BattleActionsBase.h"

namespace Zemlo {

TYPE(LiveBattlePanel, BattleBasePanel) {
  Field("_backButton", &LiveBattlePanel::_backButton).Optional();
}

void LiveBattlePanel::Setup(const PanelConfigPtr& config, int tabIndex) {
  BattleBasePanel::Setup(config, tabIndex);
  if (IsRunning()) StartOpening();  // it is shown again before it was hidden
}

void LiveBattlePanel::OnEnable() {
  BattleBasePanel::OnEnable();
  GameServices::Subscribe<ScoreUpdateExecute>(this);
  StartOpening();
}

void LiveBattlePanel::OnDisable() {
  GameServices::Unsubscribe<ScoreUpdateExecute>(this);
  Services::Log()->Info("sleep timeout: system settings");
  Screen::SetKeptAwake(false);
  GameServices::Unsubscribe<BattleLog>(this);
  GameServices::Unsubscribe<BattleActionEventData>(this);
  BattleBasePanel::OnDisable();
}

void LiveBattlePanel::KeepScreenAwake() {
  Services::Log()->Info("sleep timeout: never sleep");
  Screen::SetKeptAwake(true);
}

void LiveBattlePanel::StartOpening() {
  HasBattleData = false;
  SetDataUpdate(nullptr);
  // An opening that is still waiting for its frame is dropped, so two quick calls load the battle
  // once.
  StopSequence(_opening);
  _opening = StartSequence(Open());
}

// The child views are enabled first.
Sequence LiveBattlePanel::Open() {
  co_await NextFrame();
  GameServices::Game()->BattleActions->ListenToBattle(BattleId(), LineIndex());
  GameServices::Subscribe<BattleActionEventData>(this);
  GameServices::Subscribe<BattleLog>(this);
  LoadBattle();
}

std::function<void()> LiveBattlePanel::CloseIfUnknown() {
  // The id is taken when the request is made. If the panel has moved from battle 5 to battle 7 by
  // the time of the refusal, the ids differ and it stays open.
  return WhileAlive(this, [this, id = BattleId()] {
    if (IsRunning() && id == BattleId() && !FindBattle()) ForceClose();
  });
}

void LiveBattlePanel::RequestRefreshedData() {
  BattleBasePanel::RequestRefreshedData();
  LoadBattle();
}

void LiveBattlePanel::OnAndroidBackButton() {
  if (!_backButton || _backButton->IsInteractable()) BattleBasePanel::OnAndroidBackButton();
}

void LiveBattlePanel::OnEvent(BattleActionEventData& action) {
  const BattleData& data = *action.Data;
  if (data.BattleId != BattleId() || data.LineIndex != LineIndex() || !data.TryGetLineScoreChange(LineIndex())) return;
  // The player's own change is handed to HoldBack instead of being shown, unless the event forces
  // it. Changes by others are applied at once.
  if (data.IsMyPlayerData && !action.ForceUpdate) {
    HoldBack(action.Data);
    return;
  }
  if (data.IsMyPlayerData) Services::Log()->Info("My player data but is forced move");
  UpdateBattleData(data, true);
}

void LiveBattlePanel::OnEvent(BattleLog&) {
  EventThrottler::OncePerFrame<BattleLog>(
      [this] {
        if (IsRunning()) Refresh();
      },
      this);
}

}  // namespace Zemlo
