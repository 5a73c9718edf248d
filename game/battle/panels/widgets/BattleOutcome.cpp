/*
 * Reveals what follows a finished line only after the player has had time to see its deciding
 * goal. AfterGoalCollectable holds that gate in IsGoalSeen and schedules a moment for when it
 * opens. Behind it, BattleOutcome works out the result of the whole battle and looks for its gift,
 * while BattleNextLine asks the battle logic for a line to play. Both find their answer anew on a
 * refresh or a click and keep no copy that could go stale.
 */
#include "framework/core/util/RomanNumerals.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/battle/logic/PenaltyWindow.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/RefreshedOn.h"
#include "game/flow/gifts/GiftsInventory.h"
#include "game/home/battles/BattleLineCollectable.h"
#include "game/model/battle/BattleActions.h"
#include "game/model/battle/IBattleLogic.h"
#include "game/shell/contracts/configs/BattleSummaryPanelConfig.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

// A view that changes when a line of the player's battle has been counted and its deciding goal has been seen.
class AfterGoalCollectable : public BattleLineCollectable {
 protected:
  virtual void Refresh() = 0;

  bool IsGoalSeen() {
    const BattlePtr& battle = CurrentBattle();
    auto* queries = QueriesOf<BattleActions>(battle);
    if (queries == nullptr || !queries->IsMyBattle() || !LineIndex()) return false;
    const bool isCounted = *LineIndex() < battle->FinishedLinesCount.Value();
    return isCounted && GameServices::GetCurrentTimestamp() >= GoalSeenTimestamp();
  }
  std::int64_t GoalSeenTimestamp() { return LineTimestamps().End + SecondsForGoal; }

  void SetupLine(const BattlePtr&, std::int32_t, bool) override { Refresh(); }
  void OnDisable() override {
    Schedule(_goalSeen, 0);
    BattleLineCollectable::OnDisable();
  }
  void ScheduleMoments() override {
    BattleLineCollectable::ScheduleMoments();
    // IsGoalSeen compares with >=, so it already accepts the second scheduled here. For a line
    // that ends at 1000 this is 1008.
    Schedule(_goalSeen, GoalSeenTimestamp());
  }

 private:
  static constexpr std::int64_t SecondsForGoal = 8;  // after the end of the line

  Moment _goalSeen;
};

// Shows how the battle has ended, and leads to the reward: on the last line, and on the others until it is collected.
class BattleOutcome : public ListeningTo<AfterGoalCollectable, Gifts> {
 public:
  using AfterGoalCollectable::OnEvent;
  void OnEvent(Gifts&) override { Refresh(); }

 private:
  friend struct BattleOutcomeType;

  void Refresh() override {
    const BattleResult result = FindResult();
    // The old state must be read before SetState overwrites it. A later refresh, such as one
    // caused by the gifts, finds the same state and so does not raise the events again.
    const bool isNew = _result->State() != static_cast<int>(result) && HasJustHappened(GoalSeenTimestamp());
    _result->SetState(result);
    _hasReward->SetState(result != BattleResult::None && FindReward() != nullptr);
    if (isNew && result == BattleResult::Won) _onWon.Invoke();
    if (isNew && result == BattleResult::Lost) _onLost.Invoke();
  }

  BattleResult FindResult() {
    if (!IsGoalSeen()) return {};
    auto* queries = CurrentBattle()->GetActions<BattleActions>();
    const bool isOver = CurrentBattle()->FinishedLinesCount.Value() >= queries->GetLinesCount();
    if (!isOver || (LineIndex() != queries->GetLinesCount() - 1 && FindReward() == nullptr)) return {};
    const auto score = queries->GetResult();
    if (score.Team1 == score.Team2) return BattleResult::Draw;
    // Both sides of the comparison ask about the left team. At 3 to 1 with the player's team on
    // the right, true == false gives Lost; at 1 to 3, false == false gives Won.
    return (score.Team1 > score.Team2) == queries->IsMyTeamLeft() ? BattleResult::Won : BattleResult::Lost;
  }

  std::shared_ptr<Gift> FindReward() const {
    if (!BattleId()) return nullptr;
    const auto gifts = GameServices::Game()->GiftsInventory->GetBattleGifts();
    const auto mine = std::ranges::find(gifts, *BattleId(), [](const auto& gift) { return gift->BattleId.Value(); });
    return mine == gifts.end() ? nullptr : *mine;
  }
  void OpenReward() {
    // The gift may be gone since the last refresh; then the click does nothing.
    if (const auto reward = FindReward()) {
      PanelsManager::Show(PanelType::BattleSummary, std::make_shared<BattleSummaryPanelConfig>(reward->Id));
    }
  }

  Ref<MultiSwitch> _result;  // takes a BattleResult
  Ref<MultiSwitch> _hasReward;
  Event<> _onWon;  // only when the player sees it happen
  Event<> _onLost;
};

TYPE(BattleOutcome, BattleLineCollectable) {
  Field("_result", &BattleOutcome::_result);
  Field("_hasReward", &BattleOutcome::_hasReward);
  Event("_onWon", &BattleOutcome::_onWon);
  Event("_onLost", &BattleOutcome::_onLost);
  Handler("OpenReward", &BattleOutcome::OpenReward);
}

// Leads to the line on which the player can go on.
class BattleNextLine : public AfterGoalCollectable {
  friend struct BattleNextLineType;

  std::optional<std::int32_t> FindLine() {
    return IsGoalSeen() ? GameServices::BattleLogic()->GetLineToPlay(CurrentBattle()) : std::nullopt;
  }
  void Refresh() override {
    const std::optional<std::int32_t> line = FindLine();
    _hasNext->SetState(line.has_value());
    if (line) _name->SetText(RomanNumerals::ToRoman(static_cast<std::uint32_t>(*line + 1)));
  }
  void ScheduleMoments() override {
    AfterGoalCollectable::ScheduleMoments();
    const std::optional<std::int32_t> line = FindLine();
    auto* queries = line ? QueriesOf<BattleActions>(CurrentBattle()) : nullptr;
    if (queries != nullptr) {
      // The next line has its own deadline, apart from the moment that the base class schedules
      // for this one.
      Schedule(_rollsEnd, SeasonBattleActionsExtensions::GetLineTimestampForPenalty(*queries, *line));
    }
  }
  void OnDisable() override {
    Schedule(_rollsEnd, 0);
    AfterGoalCollectable::OnDisable();
  }
  void Play() {
    // Asks again on the click, because the line named by the last refresh may no longer be
    // playable.
    if (const auto line = FindLine()) GameServices::BattleLogic()->OpenBattlePanel(CurrentBattle(), *line);
  }

  Ref<MultiSwitch> _hasNext;
  Ref<TextSetter> _name;
  Moment _rollsEnd;  // on the next line
};

TYPE(BattleNextLine, BattleLineCollectable) {
  Field("_hasNext", &BattleNextLine::_hasNext);
  Field("_name", &BattleNextLine::_name);
  Handler("Play", &BattleNextLine::Play);
}

}  // namespace Zemlo
