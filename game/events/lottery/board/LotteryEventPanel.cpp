/*
 * Drives the board of a lottery event: it lays out the chests of the current stage, sends the
 * request that opens one and plays what the answer brought. OnChestOpened keeps the counter
 * changes in _held and the rewards in _gathered until ShowGatheredRewards hands them over. If the
 * opening completed the stage, the path goes on through the rewards popup and, unless that was the
 * final stage, a transition to the next one. _isOpening spans this whole path and keeps out
 * further openings and refreshes, so each way out of it has to clear the flag.
 */
#include "game/events/lottery/board/LotteryEventPanel.h"

#include "engine/math/Random.h"
#include "framework/core/FindService.h"
#include "framework/ui/base/WhileAlive.h"
#include "game/config/texts/ClientStringsExt.h"
#include "game/events/lottery/LotteryEventsPanelType.h"
#include "game/events/lottery/board/LotteryChestSlot.h"
#include "game/events/lottery/board/LotteryEventItemAnimator.h"
#include "game/events/lottery/board/LotteryTransitionHelper.h"
#include "game/events/lottery/header/LotteryEventBehaviour.h"
#include "game/events/lottery/header/LotteryRewards.h"
#include "game/events/lottery/keys/LotteryEventKeys.h"
#include "game/events/lottery/logic/LotteryEventLogic.h"
#include "game/events/lottery/model/LotteryEventsDataProvider.h"
#include "game/flow/GameServices.h"
#include "game/shell/items/RebuildRewards.h"
#include "game/shell/panels/PanelsManager.h"
#include "game/shell/rewards/RewardsPopup.h"
#include "game/shop/chests/model/ChestResult.h"
#include "game/shop/chests/model/ChestsDataProvider.h"

namespace Zemlo {

TYPE(LotteryEventStageBehaviour, Component) {
  Field("_rewards", &LotteryEventStageBehaviour::_rewards).ListOf<ItemSpawner>();
}
TYPE(LotteryEventPanel, GamePanel) {
  Field("_chests", &LotteryEventPanel::_chests).ListOf<LotteryChestSlot>();
  Field("_header", &LotteryEventPanel::_header);
  Field("_points", &LotteryEventPanel::_points);
  Field("_keys", &LotteryEventPanel::_keys);
  Field("_stageRewards", &LotteryEventPanel::_stageRewards);
  Field("_gatheredRewards", &LotteryEventPanel::_gatheredRewards);
  Field("_itemAnimator", &LotteryEventPanel::_itemAnimator);
  Field("_stageTransition", &LotteryEventPanel::_stageTransition);
  Event("_onChestOpened", &LotteryEventPanel::_onChestOpened);
  Handler("OpenRandomChest", &LotteryEventPanel::OpenRandomChest);
  Handler("SetupCurrentRewards", &LotteryEventPanel::SetupCurrentRewards);
  Handler("OpenRankingPanel", &LotteryEventPanel::OpenRankingPanel);
}

// The rewards of a completed stage. The board takes care of the counters.
class LotteryEventStageRewardsPanel : public RewardsPopup {
 public:
  using Config = LotteryEventStageRewardsPanelConfig;

  void Setup(const PanelConfigPtr& config, int tabIndex) override {
    RewardsPopup::Setup(config, tabIndex);
    if (const auto* own = dynamic_cast<const Config*>(config.get())) _isFinalStage = own->IsFinalStage;
  }

 protected:
  bool DelayAndExecuteRewards() const override { return false; }

 private:
  friend struct LotteryEventStageRewardsPanelType;

  BoolMultiSwitchProperty _isFinalStage;
};

TYPE(LotteryEventStageRewardsPanel, RewardsPopup) {
  Field("_isFinalStage", &LotteryEventStageRewardsPanel::_isFinalStage);
}

void LotteryEventStageBehaviour::Setup(std::uint32_t eventId, std::int32_t stageNo) {
  const auto event = LotteryEventsDataProvider::StaticEvent(eventId);
  const auto stage = event ? event->GetStage(stageNo) : nullptr;
  // A missing event or stage gives an empty list instead of an early return, so the slots are
  // still rebuilt.
  RebuildRewards(*_rewards, UnwrapLotteryEventPoints(stage ? stage->GetRewards() : Configs(), event.get()));
}

// The counter of the keys shows the one that was spent, and nothing else yet.
LotteryEventPanel::HeldOpening::HeldOpening(ServerAnswer answer, std::uint64_t keyId)
    : Items(answer, std::nullopt, InventoryDiff::CreateSingleItemDiff(keyId, -1)), Stats(answer), Gifts(answer) {}

void LotteryEventPanel::HeldOpening::Release(Vector2 from) {
  Items.Release(from);
  Stats.Release(from);
  Gifts.Release();
}

void LotteryEventPanel::OnSetup(const Config& config, int) {
  if (_isOpening) return;  // back from a popup
  // An id of 0 in the config stands for the active event.
  _eventId = config.LotteryEventId != 0 ? config.LotteryEventId : LotteryEventsDataProvider::ActiveEventId();
  Refresh();
}

void LotteryEventPanel::OnDisable() {
  ListeningWhileEnabled::OnDisable();
  // An opening that was under way does not continue on a disabled panel. If the flag stayed set,
  // the next OnSetup would return early and OpenChest would refuse every chest.
  _isOpening = false;
  _held.clear();
  _gathered.Clear();  // another screen counts it
}

void LotteryEventPanel::Refresh() {
  _playerEvent = LotteryEventsDataProvider::PlayerEvent(_eventId);
  _staticEvent = LotteryEventsDataProvider::StaticEvent(_eventId);
  _stageNo = _playerEvent ? _playerEvent->CurrentStage.Value() : 0;
  // The stage is looked up only while the event is active, so an event that has ended closes the
  // board just like an unknown stage number. A null _currentStage also makes OpenChest and
  // OpenRandomChest do nothing.
  _currentStage =
      _staticEvent && LotteryEventsDataProvider::IsActive(_eventId) ? _staticEvent->GetStage(_stageNo) : nullptr;
  if (!_currentStage) {
    Close();
    return;
  }
  _header->Setup(_eventId);
  _stageRewards->Setup(_eventId, _stageNo);
  _itemAnimator->Setup(_staticEvent->KeyId);
  _keys->Setup(_staticEvent->KeyId);
  SetupChests(_stageNo, *_currentStage);
}

void LotteryEventPanel::FollowEvent() {
  // Replaces a wait that is still running, so three updates during one opening lead to a single
  // refresh after it.
  StopSequence(_following);
  _following = StartSequence(RefreshWhenIdle());
}

// Closing would also close the panels above this one.
Sequence LotteryEventPanel::RefreshWhenIdle() {
  // Refresh must not run during an opening: it would set up the chests again while one is being
  // shown, and it would overwrite the _stageNo that OnChestOpened compares.
  co_await Until([this] { return !_isOpening && IsOnTop(); });
  Refresh();
}

void LotteryEventPanel::SetupChests(std::int32_t stageNo, const StaticLotteryEventStage& stage) {
  _chestSlots.clear();
  _chests->RebuildSlots<LotteryChestSlot>(stage.ChestsAmount, [&](LotteryChestSlot& slot, int index) {
    // When the event selects chests at random, the slots ignore clicks and an opening comes
    // through OpenRandomChest instead.
    slot.Setup(_eventId, stageNo, static_cast<std::uint16_t>(index), !_staticEvent->RandomChestSelection,
               [this](std::uint16_t chestIndex) { OpenChest(chestIndex); });
    _chestSlots.emplace_back(&slot);
  });
}

void LotteryEventPanel::OpenChest(std::uint16_t index) {
  // Only one opening runs at a time, and a chest that progress already marks as opened sends no
  // request.
  if (_isOpening || !_currentStage || !_playerEvent->Progress.IsSent() || _playerEvent->Progress.GetValueAt(index))
    return;
  // Checked before _isOpening is set, so a player without keys sees the offers and the board stays
  // usable.
  if (LotteryEventsDataProvider::KeysAmount(_staticEvent->KeyId) <= 0) {
    PanelsManager::Show(LotteryEventsPanelType::LotteryEventKeysOffers);
    return;
  }
  _isOpening = true;
  const auto onAnswered = [this, index](const RequestOutcome& outcome) {
    // The flag stays set only if the request succeeded and the panel still runs. After a failure
    // it is cleared, so the player can try again.
    _isOpening = outcome && IsRunning();
    if (_isOpening) OnChestOpened(index, *outcome.Answer);
  };
  FindService<LotteryEventLogic>()->OpenLotteryChest(_eventId, index).Then(this, onAnswered);
}

void LotteryEventPanel::OpenRandomChest() {
  if (!_currentStage) return;
  std::vector<std::uint16_t> closed;
  for (std::uint16_t index = 0; index < _currentStage->ChestsAmount; ++index) {
    if (!_playerEvent->Progress.GetValueAt(index)) closed.push_back(index);
  }
  if (closed.empty()) return;
  // Draws a position in the list of closed chests, not a chest index: if chests 1 and 3 of 5 are
  // open, closed is {0, 2, 4} and a draw of 1 opens chest 2. The draw has to exclude its upper
  // bound, since closed.size() lies past the end.
  OpenChest(closed[static_cast<std::size_t>(Random::Shared().Integer(0, static_cast<int>(closed.size())))]);
}

Configs LotteryEventPanel::ClaimChestResult() {
  const auto result = ChestsDataProvider::ChestResult();
  // Without a result the list is empty, and OnChestOpened then passes a null reward to the chest.
  return UnwrapLotteryRewards(result ? result->Claim() : Configs(), _staticEvent.get());
}

void LotteryEventPanel::OnChestOpened(std::uint16_t index, ServerAnswer answer) {
  const Configs chestResult = ClaimChestResult();
  for (const auto& reward : chestResult) {
    const auto* item = dynamic_cast<const ItemConfig*>(reward.get());
    // Keys stay out of the gathered rewards, so neither the tooltip nor the closing popup lists
    // them.
    if (item == nullptr || item->Id != _staticEvent->KeyId) _gathered.AddItem(reward);
  }
  _held.emplace_back(answer, _staticEvent->KeyId);
  _onChestOpened.Invoke();

  // An index beyond the slots gives no chest. The promise is then already resolved, so the flow
  // still reaches the popup or clears the flag.
  LotteryChestSlot* chest = index < _chestSlots.size() ? _chestSlots[index].Get() : nullptr;
  const auto first = chestResult.empty() ? nullptr : chestResult.front();
  // _stageNo dates from the last Refresh, while _playerEvent is expected to reflect the answer by
  // now. A _stageNo of 2 against a current stage of 3 means that this chest completed stage 2.
  const bool isStageFinished = _stageNo != _playerEvent->CurrentStage.Value();
  const bool hasPoints = dynamic_cast<const IconConfig*>(first.get()) != nullptr;
  // Held before the chest starts its animation. After a finished stage, OnStageRewardsPopupClosed
  // releases the points.
  if (isStageFinished || hasPoints) _points->HoldPoints();
  const Promise<> shown = chest == nullptr ? Promise<>::Resolved() : chest->ShowReward(first, isStageFinished);
  shown.Then(this, [this, isStageFinished, chestResult] {
    if (isStageFinished) {
      OpenStageRewardsPopup(chestResult);
    } else {
      _isOpening = false;
    }
  });
}

void LotteryEventPanel::OpenStageRewardsPopup(const Configs& chestResult) {
  const bool isFinal = _playerEvent->IsCompleted(_staticEvent.get());
  const auto config = std::make_shared<LotteryEventStageRewardsPanelConfig>(
      ItemConfigs(chestResult.begin(), chestResult.end()),
      WhileAlive(this, [this, isFinal] { OnStageRewardsPopupClosed(isFinal); }), isFinal);
  // A popup that was not shown cannot report its closing, so the step is run directly. Otherwise
  // the points would stay held and _isOpening would stay set.
  if (!PanelsManager::Show(LotteryEventsPanelType::LotteryEventStageRewards, config))
    OnStageRewardsPopupClosed(isFinal);
}

void LotteryEventPanel::OnStageRewardsPopupClosed(bool finalStageFinished) {
  if (!IsRunning()) return;
  Services::Core()->EventsHub->Rise(std::make_shared<LotteryEventKeys::UpdateExecute>());
  _points->ReleasePoints();
  // After the final stage there is no next board to lead to, so the refresh happens without a
  // transition.
  if (finalStageFinished) {
    _isOpening = false;
    Refresh();
    return;
  }
  // The board changes at the stage point of the transition, and the flag is cleared only at its
  // end, so no chest can be opened in between.
  _stageTransition->BeginTransition({[this] { Refresh(); }}, [this] { _isOpening = false; });
}

void LotteryEventPanel::SetupCurrentRewards() {
  // Leaves _gathered untouched, as ShowGatheredRewards still needs it.
  _gatheredRewards->Setup(_gathered.Compose());
}

void LotteryEventPanel::OpenRankingPanel() {
  PanelsManager::Show(LotteryEventsPanelType::LotteryEventRankingPanel,
                      std::make_shared<LotteryEventRankingPanelConfig>(_eventId));
}

void LotteryEventPanel::Close() {
  ConfiguredPanel::Close();
  ShowGatheredRewards();
}

// If the popup is refused, its config releases the counters.
void LotteryEventPanel::ShowGatheredRewards() {
  const Vector2 from = Host().Rect().WorldPosition();
  // Moves the openings into shared ownership, because the popup may call release after this panel
  // is gone. For the same reason the lambda captures the position and not the panel.
  const auto held = std::make_shared<HeldOpenings>(std::exchange(_held, {}));
  const auto release = [held, from] {
    for (HeldOpening& opening : *held) opening.Release(from);
  };
  const Configs rewards = _gathered.Compose();
  _gathered.Clear();
  // With nothing to show, for example when the chests held only keys, no popup would trigger the
  // release, so the counters are released at once.
  if (rewards.empty()) {
    release();
    return;
  }
  PanelsManager::EnqueuePopup(PanelType::RewardsPopup,
                              std::make_shared<RewardsPopupConfig>(
                                  ItemConfigs(rewards.begin(), rewards.end()),
                                  ClientStringsExt::Translate("T_LOTTERY_EVENT_REWARDS_POPUP_TITLE"), release, false));
}

}  // namespace Zemlo
