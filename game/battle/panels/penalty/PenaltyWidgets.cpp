/*
 * Reacts on screen to the penalty window of a battle line. WaitForLinePenalty finds the moment of
 * opening, and the other components switch the state of the screen, show the line's result early
 * or open the panel for the shot. The event carries no data, so each handler reads the current
 * battle itself. The handlers must bear repeated calls, because the event is raised anew whenever
 * a line with an open window is set up.
 */
#include "engine/scene/SceneObject.h"
#include "framework/core/FindService.h"
#include "game/battle/logic/PenaltyWindow.h"
#include "game/battle/roll/button/PlayButton.h"
#include "game/home/battles/BattleLineResultSwitch.h"
#include "game/model/Live.h"
#include "game/shell/contracts/VuderiPanelType.h"
#include "game/shell/contracts/configs/CritAttackConfig.h"
#include "game/shell/panels/PanelsManager.h"

// Views of a line's penalty window. Wire the WaitForLinePenalty to the others.

namespace Zemlo {

// Raises its event when the window of the line opens, or at once if it is open.
class WaitForLinePenalty : public BattleLineCollectable {
  friend struct WaitForLinePenaltyType;

  void SetupLine(const BattlePtr& battle, std::int32_t lineIndex, bool) override {
    // Stopped before any return, so that a change to a finished line leaves no wait for the
    // previous one.
    StopSequence(_waiting);
    auto* queries = QueriesOf<BattleActions>(battle);
    // A finished line raises nothing, although the start of its window has also passed.
    if (queries == nullptr || queries->IsLineFinished(lineIndex, GameServices::GetCurrentTimestamp())) return;
    const std::int64_t start = SeasonBattleActionsExtensions::GetLineTimestampForPenalty(*queries, lineIndex);
    if (GameServices::GetCurrentTimestamp() >= start) {
      _onPenalty.Invoke();
    } else if (IsRunning()) {
      _waiting = StartSequence(Wait(start));
    }
  }
  // The clock is checked once a second, so the event can come about a second late. The start is
  // fixed for this wait, and a new one takes effect only through SetupLine.
  Sequence Wait(std::int64_t start) {
    while (GameServices::GetCurrentTimestamp() < start) co_await Seconds(1);
    _onPenalty.Invoke();
  }

  Event<> _onPenalty;
  SequenceHandle _waiting;
};

TYPE(WaitForLinePenalty, BattleLineCollectable) {
  Event("_onPenalty", &WaitForLinePenalty::_onPenalty);
}

// Updates the state of the battle screen when the window opens, which also ends the attack bonus.
class BattlePanelPenaltySwitch : public BattleLineCollectable {
  friend struct BattlePanelPenaltySwitchType;

  void SetupLine(const BattlePtr&, std::int32_t, bool) override { Refresh(); }
  void Refresh() {
    const BattlePtr& battle = CurrentBattle();
    const std::int32_t line = LineIndex().value_or(0);
    BattleActionsBase* queries = QueriesOf(battle);
    IBattleLogic& logic = *GameServices::BattleLogic();
    const bool isMine = queries != nullptr && queries->IsMyBattle();
    const auto state = logic.GetBattleStateForBattlePanel(battle, line, isMine);
    // If the logic gives no state, the switch keeps the one it had.
    if (state) _battleStateSwitch->SetState(*state);
    _attackBonusSwitch->SetState(logic.IsSkirmishActive(battle, line));
  }

  Ref<MultiSwitch> _battleStateSwitch;
  Ref<MultiSwitch> _attackBonusSwitch;
};

TYPE(BattlePanelPenaltySwitch, BattleLineCollectable) {
  Field("_battleStateSwitch", &BattlePanelPenaltySwitch::_battleStateSwitch);
  Field("_attackBonusSwitch", &BattlePanelPenaltySwitch::_attackBonusSwitch);
  Handler("OnPenaltyStart", &BattlePanelPenaltySwitch::Refresh);
}

// Shows the result of the line as soon as the window opens.
class VuderiBattleLineResultSwitch : public BattleLineResultSwitch {
  friend struct VuderiBattleLineResultSwitchType;

  // Reports the start of the penalty window as the end of the line. A line whose window runs from
  // 1000 to 1060 gives 1000, and one without queries gives 0.
  std::int64_t GetEndTimestamp(const BattlePtr& battle, std::int32_t lineIndex) override {
    auto* queries = QueriesOf<BattleActions>(battle);
    return queries == nullptr ? 0 : SeasonBattleActionsExtensions::GetLineTimestampForPenalty(*queries, lineIndex);
  }
  void OnPenaltyStart() { Setup(CurrentBattle(), false); }
};

TYPE(VuderiBattleLineResultSwitch, BattleLineResultSwitch) {
  Handler("OnPenaltyStart", &VuderiBattleLineResultSwitch::OnPenaltyStart);
}

// Opens the penalty shot for the player who takes it. It waits until the last roll and its popup have been shown.
class PenaltyShotPanelOpener : public BattleLineCollectable {
  friend struct PenaltyShotPanelOpenerType;

  // The least time that must be left in the line for the panel to open.
  static constexpr std::int64_t SecondsForShot = 2;

  void OnEnable() override {
    BattleLineCollectable::OnEnable();
    if (PanelsManager* panels = PanelsManager::Instance()) {
      // An attempt that was blocked by a popup is repeated when a panel closes.
      panels->PanelClosedEvent().Subscribe(this, &PenaltyShotPanelOpener::OnPanelClosed);
    }
  }
  void OnDisable() override {
    if (PanelsManager* panels = PanelsManager::Instance()) {
      panels->PanelClosedEvent().Unsubscribe(this, &PenaltyShotPanelOpener::OnPanelClosed);
    }
    BattleLineCollectable::OnDisable();
  }

  void SetupLine(const BattlePtr&, std::int32_t, bool) override { TryOpen(); }
  void OnPanelClosed() {
    if (Host().IsActiveInHierarchy()) TryOpen();
  }

  // Runs when a line is set up, when a panel closes and when the penalty starts. Each call goes
  // through all the checks again. A failed check changes nothing, so a later call can still open
  // the shot, for example after a roll has ended.
  void TryOpen() {
    const PanelsManager* panels = PanelsManager::Instance();
    if (!BattleId() || !LineIndex() || panels == nullptr || !panels->IsAvailable(VuderiPanelType::PenaltyShot)) return;
    if (_playButton && _playButton->IsRolling()) return;
    // Closing the shot panel also leads here through OnPanelClosed, and without this check the
    // shot would open again. Only the last battle and line are remembered.
    if (_showedForBattleId == *BattleId() && _showedForLineIndex == *LineIndex()) return;
    const BattlePtr& battle = CurrentBattle();
    auto* queries = QueriesOf<BattleActions>(battle);
    if (queries == nullptr || !queries->IsMyBattle() ||
        !SeasonBattleActionsExtensions::IsPenaltyScoring(*queries, *LineIndex())) {
      return;
    }
    const auto stack = panels->BackStack();
    // Only the top panel counts, compared by name. A listed panel further down the stack does not
    // block the shot.
    if (!stack.empty() && std::ranges::count(_disabledOnPanels, stack.back().Name()) > 0) return;
    // With the line ending at 1060, the panel still opens at 1058 but no longer at 1059.
    if (LineTimestamps().End - GameServices::GetCurrentTimestamp() < SecondsForShot) return;
    const auto scorer = SeasonBattleActionsExtensions::GetGoalScorer(*queries, *LineIndex());
    // The window concerns the whole battle, but only the chosen scorer gets past this point.
    if (!scorer || scorer->Id.Value() != MyPlayerId()) return;

    const auto opponent = SeasonBattleActionsExtensions::GetGoalScorerOpponent(*queries, *LineIndex());
    auto shot = std::make_shared<CritResult>();
    // An id of 0 stands for a shot without an opponent.
    shot->OpponentId = opponent ? opponent->Id.Value() : 0;
    // Remembered before Show, so that a call made while the panel opens already finds the pair.
    _showedForBattleId = *BattleId();
    _showedForLineIndex = *LineIndex();
    PanelsManager::Show(VuderiPanelType::PenaltyShot,
                        std::make_shared<CritAttackConfig>(std::move(shot), false, Live().UpdateNumber(), BattleId(),
                                                           LineIndex(), nullptr));
  }

  Ref<PlayButton> _playButton;
  std::int64_t _showedForBattleId = 0;
  std::int64_t _showedForLineIndex = 0;
  std::vector<std::string> _disabledOnPanels{"CritAttack", "GiftSend"};
};

TYPE(PenaltyShotPanelOpener, BattleLineCollectable) {
  Field("_playButton", &PenaltyShotPanelOpener::_playButton).Optional();
  Field("_disabledOnPanels", &PenaltyShotPanelOpener::_disabledOnPanels);
  Handler("OnPenaltyStarted", &PenaltyShotPanelOpener::TryOpen);
}

}  // namespace Zemlo
