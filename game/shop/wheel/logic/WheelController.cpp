/*
 * Finds the wheels that the player can spin now, checks whether a spin can be paid for, sends it
 * and passes the outcome on as events. Roll goes through CanPay and Send to OnAnswered, which
 * holds back the inventory updates and keeps the result in _lastResult. RollAnimationFinished
 * hands that result out again and releases the updates once the promises gathered from listeners
 * have ended. The queries read the model afresh at each call, so callers can ask again after
 * OnPlayerWheelsDataUpdated.
 */
#include "game/shop/wheel/logic/WheelController.h"

#include <algorithm>

#include "framework/net/SendRequest.h"
#include "game/config/StaticData.h"
#include "game/flow/GameServices.h"
#include "game/model/Root.h"
#include "game/model/league/Season.h"
#include "game/model/player/Player.h"
#include "game/model/player/PlayerItems.h"
#include "game/net/Request.h"
#include "game/shop/chests/logic/GemsPayment.h"

namespace Zemlo {

TYPE(WheelController, PartControllerBase) {}

namespace Messages {

struct PlayerOpenWheelMessage
    : BlockingRequest<"player/openwheel", Number<"chest_id">, Number<"ntimes">, Flag<"for_key">> {
  using BlockingRequest::BlockingRequest;
};

}  // namespace Messages

void WheelController::Awake() {
  GameServices::Subscribe<PlayerWheels>(this);
  GameServices::Subscribe<PlayerItems>(this);
  GameServices::Subscribe<Player>(this);
  GameServices::Subscribe<Season>(this);
  GameServices::Subscribe<GameStateEventData>(this);
}

void WheelController::OnEvent(Player& player) {
  const std::int32_t level = player.Level.Value();
  // Player events also come for other changes, so the new level is stored and compared with the
  // old one. Going from 4 to 5 raises the event, while a second event with level 5 does not.
  if (std::exchange(_level, level) != level) OnPlayerWheelsDataUpdated.Raise();
}

void WheelController::OnEvent(GameStateEventData& event) {
  if (!event.Is<GameStateCritical>()) return;
  // No animation may follow that would release the items, so they are released here, before
  // listeners hear of the failure.
  _heldItems.Release();
  OnRollFailed.Raise();
}

std::int64_t WheelController::Now() {
  return GameServices::GetCurrentTimestamp();
}

// The wheels.

std::vector<WheelData> WheelController::GetCurrentWheels() const {
  // The list stays empty while the player's wheels, the season, its chests or the static chests
  // are missing. Without a player the level counts as 0.
  std::vector<WheelData> wheels;
  const Root& root = Live();
  const auto& playerWheels = root.Get<PlayerWheels>();
  const auto season = playerWheels ? Model()->Gameplay().Season() : nullptr;
  const auto seasonChests = season ? season->SeasonChests() : nullptr;
  const IStaticChests* chests = Model()->StaticData().Chests();
  if (!seasonChests || chests == nullptr) return wheels;
  const std::int32_t level = root.Player ? root.Player->Level.Value() : 0;
  const std::int64_t now = GetCurrentTimestamp();
  for (const auto& [id, progress] : playerWheels->Value()) {
    // The progress, the season's chest and the static chest are joined by one id. A wheel that
    // lacks any of them is left out.
    const WheelData wheel{progress, seasonChests->GetChest(id), chests->GetChest(id)};
    if (!progress || !wheel.SeasonChest || !wheel.StaticChest) continue;
    const Primitive<std::int64_t>& start = wheel.SeasonChest->StartTimestamp;
    const Primitive<std::int64_t>& end = wheel.SeasonChest->EndTimestamp;
    // Both ends belong to the period: with a start of 100 and an end of 200, the wheel is open at
    // 100 and at 200 but not at 201. A time that was not sent keeps the wheel closed.
    const bool isOpen = start.IsSent() && end.IsSent() && start.Value() <= now && now <= end.Value();
    if (isOpen && level >= wheel.StaticChest->RequiredPlayerLevel()) wheels.push_back(wheel);
  }
  // Wheels with the same start keep the order of the player's map. Each start was checked above to
  // be sent.
  std::ranges::stable_sort(wheels, {},
                           [](const WheelData& wheel) { return wheel.SeasonChest->StartTimestamp.Value(); });
  return wheels;
}

WheelData WheelController::GetNextWheel() const {
  const auto wheels = GetCurrentWheels();
  // This is the open wheel that started first, not one that is still to come.
  return wheels.empty() ? WheelData() : wheels.front();
}

// A wheel that is closed or above the player's level is not found either, and gives an empty
// WheelData that IsValid rejects.
WheelData WheelController::GetWheel(std::int64_t id) const {
  const auto wheels = GetCurrentWheels();
  const auto found = std::ranges::find(wheels, id, &WheelData::Id);
  return found == wheels.end() ? WheelData() : *found;
}

bool WheelController::ShowWheelsBadge() const {
  return std::ranges::any_of(GetCurrentWheels(), [this](const WheelData& wheel) { return ShowWheelBadge(wheel); });
}

// Keys, prices and milestones.

std::optional<WheelKeyData> WheelController::GetKey(const WheelData& wheel) const {
  // An id of 0 means that the wheel has no key. A key that the player does not own still gives a
  // result, with a null PlayerItem, and GetKeysCount turns that into 0.
  const std::uint64_t id = wheel.SeasonChest ? wheel.SeasonChest->ChestKey.Value() : 0;
  if (id == 0) return {};
  const auto inventory = Model()->Gameplay().PlayerInventory();
  const IStaticItems* items = Model()->StaticData().Items();
  return WheelKeyData{inventory ? inventory->GetItem(id) : nullptr, items == nullptr ? nullptr : items->GetItem(id)};
}

std::int64_t WheelController::GetKeysCount(const WheelData& wheel) const {
  const auto key = GetKey(wheel);
  return key && key->PlayerItem ? key->PlayerItem->ItemAmount() : 0;
}

bool WheelController::OpenForKeysOnly(const WheelData& wheel) const {
  return wheel.StaticChest && wheel.StaticChest->CanBeOpenedOnlyWithKeys();
}

bool WheelController::HasEnoughKeys(const WheelData& wheel, WheelRollAmount amount) const {
  return GetKeysCount(wheel) >= GetRollAmount(amount);
}

bool WheelController::HasEnoughGems(const WheelData& wheel, WheelRollAmount amount) const {
  const auto player = Model()->Gameplay().Player();
  // A missing price is NoPrice, the largest 32-bit number, so any smaller count of gems is not
  // enough for it.
  return player && player->Gems.Value() >= GetPrice(wheel, amount);
}

std::int32_t WheelController::GetPrice(const WheelData& wheel, WheelRollAmount amount) const {
  if (!wheel.PlayerWheel) return NoPrice;
  // Ten spins have a price of their own, which need not be ten times the price of one.
  const auto& price = amount == WheelRollAmount::X10 ? wheel.PlayerWheel->PriceX10 : wheel.PlayerWheel->PriceX1;
  return price.IsSent() ? price.Value() : NoPrice;
}

std::int32_t WheelController::GetOriginalPrice(const WheelData& wheel, WheelRollAmount amount) const {
  const auto prices = wheel.StaticChest ? wheel.StaticChest->WheelPricesX1() : std::vector<std::int32_t>();
  // The last price in the list counts as the full one. With prices of 50, 80 and 100, one spin
  // gives 100 and ten spins give 1000.
  return prices.empty() ? NoPrice : prices.back() * GetRollAmount(amount);
}

std::shared_ptr<StaticMilestoneReward> WheelController::GetMilestone(const WheelData& wheel) const {
  if (!wheel.StaticChest) return nullptr;
  return GameServices::StaticData()->Get<StaticWheelMilestonesRewards>().GetMilestones(wheel.StaticChest->Key());
}

// A spin.

void WheelController::Roll(const WheelData& wheel, WheelRollAmount amount) {
  // The code below and in Send uses PlayerWheel without checking it, so an incomplete wheel has to
  // stop here.
  if (!wheel.IsValid()) {
    Log().Warning("wheel data is not valid");
    return;
  }
  const std::int32_t times = GetRollAmount(amount);
  // A spin is not cut down to what is left: with 7 remaining, X10 is refused as a whole.
  if (times > wheel.PlayerWheel->Remaining.Value()) {
    Log().Info("roll limit reached");
    OnRollLimitReached.Raise(NotEnoughResourcesEvent(times, wheel.PlayerWheel->Remaining.Value()));
    return;
  }
  // A wheel for keys only counts as paid with keys even if there are too few, so that CanPay
  // reports missing keys and not gems. With 3 keys, X10 on another wheel falls back to gems.
  const bool isForKeys = OpenForKeysOnly(wheel) || HasEnoughKeys(wheel, amount);
  if (!CanPay(wheel, amount, isForKeys)) return;
  // A wheel that takes only keys needs no mark in the request.
  Send(wheel, times, isForKeys && !OpenForKeysOnly(wheel), isForKeys ? 0 : GetPrice(wheel, amount));
}

// A refusal raises the event for the missing resource, so this is not a silent query.
bool WheelController::CanPay(const WheelData& wheel, WheelRollAmount amount, bool isForKeys) {
  if (isForKeys) {
    if (HasEnoughKeys(wheel, amount)) return true;
    Log().Info("not enough keys");
    OnNotEnoughKeys.Raise(NotEnoughResourcesEvent(GetRollAmount(amount), GetKeysCount(wheel)));
    return false;
  }
  if (HasEnoughGems(wheel, amount)) return true;
  Log().Info("not enough gems");
  const auto player = Model()->Gameplay().Player();
  OnNotEnoughGems.Raise(NotEnoughResourcesEvent(GetPrice(wheel, amount), player ? player->Gems.Value() : 0));
  return false;
}

void WheelController::Send(const WheelData& wheel, std::int32_t times, bool isForKeys, std::int32_t gems) {
  // The payment is shared with the failure handler below, which undoes it.
  const auto payment = std::make_shared<GemsPayment>(gems);
  OnRollStarted.Raise();
  // The same result as last time would not be noticed otherwise.
  if (const auto result = Model()->Gameplay().ChestResult()) result->Clear();
  // The count is taken before the request, because the answer can change the same PlayerWheel.
  // OnAnswered needs the old value to tell which milestones are new.
  const std::int32_t milestones = wheel.PlayerWheel->MilestonesClaimed.Value();
  const Promise<ServerAnswer> answer =
      SendRequest<Messages::PlayerOpenWheelMessage>(wheel.PlayerWheel->Key, times, isForKeys);
  answer.Then(this, [this, wheel, milestones](ServerAnswer merged) { OnAnswered(wheel, milestones, merged); });
  answer.Catch(this, [this, payment] {
    payment->Undo();
    OnRollFailed.Raise();
  });
}

void WheelController::OnAnswered(const WheelData& wheel, std::int32_t milestonesBefore, ServerAnswer answer) {
  // The updates are held before any event goes out, so that listeners do not see the won items too
  // early.
  _heldItems = HeldUpdate<InventoryUpdateDelay, InventoryUpdateExecute>(answer);
  const auto slots = wheel.GetRewards();
  WheelResult result{.Answer = answer, .SlotsCount = static_cast<std::int32_t>(slots.size())};
  const auto chestResult = Model()->Gameplay().ChestResult();
  for (const auto& reward : chestResult ? chestResult->GetAllRewards() : std::vector<std::shared_ptr<IWheelReward>>()) {
    // A reward names its slot by index, and one that fits no slot of this wheel is dropped.
    if (!reward || reward->Index() < 0 || reward->Index() >= result.SlotsCount) continue;
    const WheelReward& slot = slots[static_cast<std::size_t>(reward->Index())];
    result.Rewards.push_back(
        {.Index = slot.Index, .IsJackpot = slot.IsJackpot, .SlotQuality = slot.Quality, .Reward = reward});
  }
  result.MilestonesReached = CollectMilestoneResult(wheel, milestonesBefore);
  // The result is stored first, so that a listener may call RollAnimationFinished from within the
  // event.
  _lastResult = result;
  OnRollResult.Raise(result);
}

std::optional<WheelMilestoneRewards> WheelController::CollectMilestoneResult(const WheelData& wheel,
                                                                             std::int32_t before) const {
  const std::int32_t now = wheel.PlayerWheel->MilestonesClaimed.Value();
  if (before >= now) return {};
  const auto milestones = GetMilestone(wheel);
  WheelMilestoneRewards reached;
  // Milestones count from 1 and their rewards from 0. Going from 2 to 4 claims 3 and 4 and reads
  // the rewards at 2 and 3. Without static data the numbers are still reported, with no rewards.
  for (std::int32_t number = before + 1; number <= now; ++number) {
    reached.ClaimedMilestones.push_back(number);
    if (!milestones) continue;
    const Configs rewards = milestones->GetMilestoneReward(number - 1);
    reached.Rewards.insert(reached.Rewards.end(), rewards.begin(), rewards.end());
  }
  return reached;
}

void WheelController::RollAnimationFinished() {
  if (!_lastResult) return;
  // The old promises go before the event, because listeners add new ones while it is raised.
  _itemsLocks.clear();
  const WheelResult result = *_lastResult;
  OnRollAnimationFinished.Raise({.Result = result, .SignalInventoryUpdateDelayNeeded = [this](Promise<> promise) {
                                   _itemsLocks.push_back(promise);
                                 }});
  // An earlier release that is still waiting is stopped, so that one sequence at most is left to
  // release the items.
  StopSequence(_releasing);
  _releasing = StartSequence(ReleaseItems());
}

Sequence WheelController::ReleaseItems() {
  // The two frames give listeners time to hand in promises after the event itself.
  co_await WaitForFrames(2);
  // The list is read at each check, so promises added during the wait count too. An empty list
  // ends the wait.
  co_await Until([this] { return std::ranges::none_of(_itemsLocks, &Promise<>::IsPending); });
  _heldItems.Release();
}

}  // namespace Zemlo
