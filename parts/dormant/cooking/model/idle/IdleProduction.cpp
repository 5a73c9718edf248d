/*
 * Answers what the home and battle slots have produced, collects it, and keeps the slot data
 * fresh. A home collection first holds the soft currency back: HoldSoftCurrency notes the update
 * number in _delayedUpdates, and ReleaseSoftCurrency lets it go, either at once or when a view
 * raises CollectHomeIdlePresented. Battle collections hold and release in one go. New PlayerIdle
 * data restarts a timer that asks the server again when the next dish is due.
 */
#include <algorithm>
#include <limits>

#include "framework/core/FindService.h"
#include "framework/core/ServiceLocator.h"
#include "framework/core/engine/ICoroutineRunner.h"
#include "framework/net/SendRequest.h"
#include "framework/ui/text/ILocalization.h"
#include "parts/core/controller/Events.h"
#include "parts/dormant/cooking/model/CookingRequests.h"
#include "parts/dormant/cooking/model/idle/SoftCurrencyUpdates.h"
#include "parts/dormant/cooking/model/recipes/CookingRecipesController.h"

// The part of the controller that deals with what the recipes produce while the player is away.

namespace Parts {

namespace {

// A missing list or an empty entry counts as nothing produced.
template <class TSlots>
bool HasProduced(const std::shared_ptr<TSlots>& slots) {
  return slots &&
         std::ranges::any_of(slots->Value(), [](const auto& slot) { return slot && slot->RewardCount.Value() > 0; });
}

void ShowAlert(std::string_view tag) {
  Services::Core()->EventsHub->Rise(std::make_shared<AlertEventData>(Localize(tag)));
}

}  // namespace

// Null without a gameplay model or idle data, so callers test the result before they use it.
std::shared_ptr<PlayerIdle> CookingRecipesController::Idle() const {
  const auto* model = GameplayModel();
  return model == nullptr ? nullptr : model->PlayerIdle();
}

bool CookingRecipesController::HasHomeIdleToCollect() const {
  const auto idle = Idle();
  return idle && HasProduced(idle->HomeSlots);
}
bool CookingRecipesController::HasBattleIdleToCollect() const {
  const auto idle = Idle();
  return idle && HasProduced(idle->BattleSlots);
}
std::int64_t CookingRecipesController::GetLastCollectHomeTimestamp() const {
  const auto idle = Idle();
  // Without idle data this gives 0, as the time limit below does.
  return idle ? idle->LastCollectHomeTimestamp.Value() : 0;
}
std::int64_t CookingRecipesController::GetMaxCollectHomeTime() const {
  const auto idle = Idle();
  return idle ? idle->HomeLimit.Value() : 0;
}

std::int32_t CookingRecipesController::GetHomeIdleFullPercent() const {
  if (!HasHomeIdleToCollect()) return 0;
  const std::int64_t limit = GetMaxCollectHomeTime();
  // Something is ready at this point, so a missing limit counts as full; it also keeps the
  // division below from dividing by zero.
  if (limit <= 0) return 100;
  const std::int64_t elapsed =
      std::clamp<std::int64_t>(GetCurrentTimestamp() - GetLastCollectHomeTimestamp(), 0, limit);
  // With a limit of 36000 and 9000 elapsed this gives 25. The cast drops the fraction, so 100
  // appears only when the limit is reached.
  return static_cast<std::int32_t>(static_cast<float>(elapsed) / static_cast<float>(limit) * 100);
}

std::optional<HomeSlotData> CookingRecipesController::GetHomeSlot(std::int32_t slotNumber) const {
  const auto idle = Idle();
  // Slot numbers start at 1 and the list at 0, so slot 3 is read from index 2.
  auto slot = idle ? GetOrDefault(idle->HomeSlots, slotNumber - 1) : nullptr;
  if (!slot) return std::nullopt;
  // Must come before the return, which moves the slot away. The recipe stays empty if its id is
  // not among the static items.
  auto recipe = GetRecipe(slot->RecipeId.Value());
  return HomeSlotData{slotNumber, std::move(slot), std::move(recipe)};
}

std::vector<HomeSlotData> CookingRecipesController::GetAllHomeSlots() const {
  std::vector<HomeSlotData> slots;
  const auto idle = Idle();
  const auto count = idle && idle->HomeSlots ? std::ssize(idle->HomeSlots->Value()) : 0;
  for (std::int32_t number = 1; number <= count; ++number) {
    // Empty entries are left out, so a slot's position in the result may differ from its place in
    // the list; go by Number instead.
    if (auto slot = GetHomeSlot(number)) slots.push_back(std::move(*slot));
  }
  return slots;
}

std::vector<HomeSlotData> CookingRecipesController::GetValidSummaryHomeSlots() const {
  std::vector<HomeSlotData> slots = GetAllHomeSlots();
  // Keeps the unlocked slots whose recipe is known, so users of this list can read Recipe without
  // testing it.
  std::erase_if(slots, [](const HomeSlotData& slot) { return !slot.Recipe || !slot.Enabled(); });
  return slots;
}

bool CookingRecipesController::CanLevelUpHomeSlot(std::int32_t slotNumber) const {
  const auto slot = GetHomeSlot(slotNumber);
  return slot && GetLevelUpRequirements(slot->Recipe).FulfillAllRequirements();
}

Promise<> CookingRecipesController::SetIdleRecipe(std::int32_t slotNumber, const std::optional<RecipeData>& recipe) {
  const std::uint64_t id = RecipeData::TemplateIdOf(recipe);
  // Id 0 stands for no recipe, so an empty slot cannot be requested through this method.
  if (id == 0) return Promise<>::Rejected("recipe is null");
  return SendRequest<CookingSetIdleRecipeMessage>(slotNumber, id);
}

// --- Collecting

Promise<> CookingRecipesController::CollectHomeIdle() {
  constexpr const char* nothing = "HOME_IDLE_NOTHING_TO_COLLECT";
  // Checked before the list is cleared, so a refused collection leaves an earlier list untouched.
  // The player sees the same tag that the promise is rejected with.
  if (!HasHomeIdleToCollect()) {
    ShowAlert(nothing);
    return Promise<>::Rejected(nothing);
  }
  ClearCollected();  // otherwise the answer would be merged into a list that nobody has presented
  // The hold is part of the returned promise, so whoever continues from it finds the update
  // already in _delayedUpdates and has to see to its release.
  return SendRequest<CookingCollectIdleMessage>("home").Then(this,
                                                             [this](ServerAnswer answer) { HoldSoftCurrency(answer); });
}

Promise<> CookingRecipesController::CollectHomeIdleInstant(std::optional<Vector2> currencyAnimationStart) {
  // For callers that present no summary: the currency is released as soon as it has been held.
  return CollectHomeIdle().Then(this, [this, currencyAnimationStart] { ReleaseSoftCurrency(currencyAnimationStart); });
}

Promise<std::optional<IdleClaimSummaryData>> CookingRecipesController::CollectHomeIdleAndReturnSummary() {
  // Read before the request, because the answer can bring a new collection time and the summary
  // needs the previous one.
  const std::int64_t lastCollected = GetLastCollectHomeTimestamp();
  return CollectHomeIdle().Then(this, [this, lastCollected] {
    auto summary = TakeSummary(lastCollected);
    // With no summary there is nothing to present, so no view would raise CollectHomeIdlePresented
    // and the currency would stay held.
    if (!summary) ReleaseSoftCurrency({});
    return summary;
  });
}

void CookingRecipesController::ClearCollected() {
  const auto* model = GameplayModel();
  const auto collect = model == nullptr ? nullptr : model->PlayerIdleCollect();
  if (collect && collect->HomeCollect) collect->HomeCollect->Clear();
}

// Clears the collected list, so that it is not presented again.
std::optional<IdleClaimSummaryData> CookingRecipesController::TakeSummary(std::int64_t lastCollected) {
  const auto* model = GameplayModel();
  const auto collect = model == nullptr ? nullptr : model->PlayerIdleCollect();
  if (!collect) return std::nullopt;
  // The values are read into the summary before ClearCollected empties their source.
  IdleClaimSummaryData summary{.LastCollected = lastCollected,
                               .TotalScore = collect->GetHomeTotalPoints(),
                               .RewardItems = collect->GetHomeAdditionalRewards(),
                               .DishCollected = collect->GetHomeDishCollected(),
                               .TotalDishCollected = collect->GetHomeTotalDishCollected(),
                               .Localization = FindService<ILocalization>(),
                               .CurrentTimestamp = GetCurrentTimestamp(),
                               .HomeLimit = GetMaxCollectHomeTime()};
  // A summary needs at least one score, dish or reward. If all four are empty the list is not
  // cleared here, and the caller gets nothing.
  if (summary.TotalScore == 0 && summary.TotalDishCollected == 0 && summary.RewardItems.empty() &&
      summary.DishCollected.empty()) {
    return std::nullopt;
  }
  ClearCollected();
  return summary;
}

void CookingRecipesController::CollectBattleIdle(std::optional<Vector2> currencyAnimationStart) {
  if (!HasBattleIdleToCollect()) {
    ShowAlert("BATTLE_IDLE_NOTHING_TO_COLLECT");
    return;
  }
  SendRequest<CookingCollectIdleMessage>("battle").Then(this, [currencyAnimationStart](ServerAnswer answer) {
    auto& hub = *Services::Core()->EventsHub;
    // The delay must be raised before the execute for the same update number. The pair lets the
    // currency animation start at the given position without waiting for a view.
    hub.Rise(std::make_shared<SoftCurrencyUpdateDelay>(answer.UpdateNumber()));
    hub.Rise(std::make_shared<SoftCurrencyUpdateExecute>(answer.UpdateNumber(), currencyAnimationStart));
  });
}

void CookingRecipesController::HoldSoftCurrency(ServerAnswer answer) {
  // Several collections may be held at the same time; the next release covers all the numbers
  // gathered here.
  _delayedUpdates.push_back(answer.UpdateNumber());
  Services::Core()->EventsHub->Rise(std::make_shared<SoftCurrencyUpdateDelay>(answer.UpdateNumber()));
}

void CookingRecipesController::ReleaseSoftCurrency(std::optional<Vector2> animationStart) {
  Services::Core()->EventsHub->Rise(
      std::make_shared<SoftCurrencyUpdateExecute>(std::exchange(_delayedUpdates, {}), animationStart));
}

void CookingRecipesController::OnEvent(CollectHomeIdlePresented& presented) {
  ReleaseSoftCurrency(presented.AnimationStartPosition);
}

Promise<> CookingRecipesController::GetStartingItems() {
  // A promise of its own, resolved whether the request succeeds or fails. Callers waiting for it
  // are not stopped by an error, but they cannot tell one from success either.
  Promise<> finished;
  const auto answer = SendRequest<CookingGetStartingItemsMessage>();
  answer.Then(this, [this] {
    const auto* model = GameplayModel();
    const auto rewards = model == nullptr ? nullptr : model->StartingRewardsAdded();
    // Copied before Clear below empties the source.
    const ItemConfigs items = rewards ? rewards->GetAllItems() : ItemConfigs();
    if (rewards) rewards->Clear();  // a later answer without items must not show these again
    if (items.empty()) Log().Warning("starting items not received");
    // Raised after a successful answer even if the list is empty, so listeners must cope with no
    // items.
    _onShowRewards.Raise(items);
  });
  answer.Finally([finished] { finished.Resolve(); });
  return finished;
}

// --- Refreshing

void CookingRecipesController::OnEvent(PlayerIdle& idle) {
  RefreshIdleSchedule(idle);
  _onIdleChanged.Raise();
}

// Asks the server for the slots when the next dish is done. An end that has passed is asked for only once, in case the
// server keeps sending it.
void CookingRecipesController::RefreshIdleSchedule(const PlayerIdle& idle) {
  // Stopped before the early returns, so that a timer based on older slot data never outlives this
  // call.
  CoroutineRunner()->Stop(_idleRefresh);
  if (!idle.HomeSlots) return;
  const std::int64_t now = GetCurrentTimestamp();
  // Past the limit no refresh is scheduled. With a collection at 1000 and a limit of 500, that
  // holds from 1501 on. The remembered ends are dropped, so the next round starts afresh.
  if (now > idle.LastCollectHomeTimestamp.Value() + idle.HomeLimit.Value()) {
    _homeSlotsTimestamps.clear();
    return;
  }
  std::optional<std::int64_t> next;
  for (const auto& slot : idle.HomeSlots->Value()) {
    // Locked slots, slots without a recipe and slots whose end was not sent have no dish to wait
    // for.
    if (!slot || !slot->Unlocked.Value() || slot->RecipeId.Value() == 0 || !slot->EndTimestamp.IsSent()) continue;
    const std::int64_t end = slot->EndTimestamp.Value();
    // The exchange stores the new end and returns the old one. A slot seen for the first time has
    // 0 there, so its end counts as new.
    const bool isNew = std::exchange(_homeSlotsTimestamps[slot->Index], end) != end;
    // At time 100, with ends 90, 130 and 120, the next refresh is at 120 if 90 was seen before. If
    // 90 is new, it wins and the refresh is already due.
    if (isNew || end > now) next = std::min(next.value_or(end), end);
  }
  if (!next) return;
  // The timer may outlast the controller, so both callbacks test this reference. Once the
  // controller is gone, the clock reports the largest possible time, which no end exceeds, and the
  // request is skipped.
  const Ref<CookingRecipesController> self = this;
  _idleRefresh = CoroutineRunner()->ScheduleWithTimestamp(
      [self] {
        if (self) SendRequest<CookingGetIdleMessage>();
      },
      *next, [self] { return self ? self->GetCurrentTimestamp() : std::numeric_limits<std::int64_t>::max(); });
}

}  // namespace Parts
