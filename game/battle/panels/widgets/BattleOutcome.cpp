#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/gifts/GiftsInventory.h"
#include "game/home/battles/BattleLineCollectable.h"
#include "game/model/battle/BattleActions.h"
#include "game/shell/contracts/configs/BattleSummaryPanelConfig.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

// On the last line of the player's battle: shows how the battle has ended, once the deciding goal has been seen, and
// leads to the reward.
class BattleOutcome : public BattleLineCollectable, public IEventListener<Gifts> {
 public:
  using BattleLineCollectable::OnEvent;
  void OnEvent(Gifts&) override { Refresh(); }

 private:
  friend struct BattleOutcomeType;

  static constexpr std::int64_t SecondsForGoal = 8;  // after the end of the line

  void OnEnable() override {
    GameServices::Subscribe<Gifts>(this);
    BattleLineCollectable::OnEnable();
  }
  void OnDisable() override {
    GameServices::Unsubscribe<Gifts>(this);
    Schedule(_goalSeen, 0);
    BattleLineCollectable::OnDisable();
  }
  void ScheduleMoments() override {
    BattleLineCollectable::ScheduleMoments();
    Schedule(_goalSeen, LineTimestamps().End + SecondsForGoal);
  }

  void SetupLine(const BattlePtr&, std::int32_t, bool) override { Refresh(); }
  void Refresh() {
    const BattleResult result = FindResult();
    _result->SetState(result);
    _hasReward->SetState(result != BattleResult::None && FindReward() != nullptr);
  }

  BattleResult FindResult() {
    const BattlePtr& battle = CurrentBattle();
    auto* queries = battle ? battle->GetActions<BattleActions>() : nullptr;
    if (queries == nullptr || !queries->IsMyBattle() || LineIndex() != queries->GetLinesCount() - 1) return {};
    const bool isCounted = *LineIndex() < battle->FinishedLinesCount.Value();
    if (!isCounted || GameServices::GetCurrentTimestamp() < LineTimestamps().End + SecondsForGoal) return {};
    const auto score = queries->GetResult();
    if (score.Team1 == score.Team2) return BattleResult::Draw;
    const bool isLeft = queries->GetTeam1Id(true) == queries->GetPlayerTeamId();
    return (score.Team1 > score.Team2) == isLeft ? BattleResult::Won : BattleResult::Lost;
  }

  std::shared_ptr<Gift> FindReward() const {
    const Gameplay* game = GameServices::Game();
    if (game == nullptr || !game->GiftsInventory || !BattleId()) return nullptr;
    const auto gifts = game->GiftsInventory->GetBattleGifts();
    const auto mine = std::ranges::find(gifts, *BattleId(), [](const auto& gift) { return gift->BattleId.Value(); });
    return mine == gifts.end() ? nullptr : *mine;
  }
  void OpenReward() {
    if (const auto reward = FindReward()) {
      PanelsManager::Show(PanelType::BattleSummary, std::make_shared<BattleSummaryPanelConfig>(reward->Id));
    }
  }

  Ref<MultiSwitch> _result;  // takes a BattleResult
  Ref<MultiSwitch> _hasReward;
  Moment _goalSeen;
};

TYPE(BattleOutcome, BattleLineCollectable) {
  Field("_result", &BattleOutcome::_result);
  Field("_hasReward", &BattleOutcome::_hasReward);
  Handler("OpenReward", &BattleOutcome::OpenReward);
}

}  // namespace Zemlo
