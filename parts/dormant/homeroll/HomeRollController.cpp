/*
 * Sends rolls, raids, sabotages and repairs to the server and turns the answers into events for
 * the views. A roll passes through several steps: Roll sends it, HandleMove stores and announces
 * the answer, DicesShowResultEvent triggers the result event, and HomeRollRewardPresented releases
 * the counters. _isResultDue marks an answer whose result event is still to come, and
 * _delayedUpdates holds the numbers of the updates that wait. Raid and sabotage answers are taken
 * out of the model once, and their numbers join the waiting ones. Awake has to run before Start,
 * which reads the local data.
 */
#include "parts/dormant/homeroll/HomeRollController.h"

#include <algorithm>

#include "engine/base/Type.h"
#include "framework/core/FindService.h"
#include "framework/data/Json.h"
#include "framework/net/SendRequest.h"
#include "framework/ui/panels/IPanelsManager.h"
#include "parts/core/controller/GameBridges.h"
#include "parts/core/controller/PartsContainer.h"
#include "parts/core/counters/InventoryUpdates.h"
#include "parts/core/counters/PlayerStats.h"
#include "parts/dormant/cooking/model/idle/SoftCurrencyUpdates.h"
#include "parts/dormant/cooking/model/recipes/CookingRecipesController.h"
#include "parts/dormant/homeroll/HomeRollRequests.h"
#include "parts/dormant/homeroll/PickyClientMiniGame.h"
#include "parts/dormant/homeroll/RaiseEvent.h"
#include "parts/dormant/homeroll/model/HomeRollExtensions.h"

namespace Parts {

TYPE(HomeRollController, PartControllerBase) {
  // OnPanelClosed compares this with the type name of the closed panel, so it must match that name
  // exactly.
  Field("_mainPanel", &HomeRollController::_mainPanel);
}
TYPE(HomeRollEventsConnector, Component) {
  Field("_controller", &HomeRollEventsConnector::Controller);
}

namespace {

// Entry `number` of a list, counted from 1, or 0.
std::int64_t EntryOf(const auto& list, std::int32_t number) {
  // Without the lower bound, 0 would pass the size test and read outside the list. In a list of
  // three, 3 reads index 2, while 0 and 4 give 0.
  return number < 1 || static_cast<std::size_t>(number) > list.size() ? 0 : list[static_cast<std::size_t>(number - 1)];
}

// Returns a copy of an answer and clears it, so that it is taken only once. Returns null if there is none.
template <class T>
std::shared_ptr<T> TakeAnswer(const std::shared_ptr<T>& live) {
  if (!live || live->IsEmpty()) return nullptr;
  // Copied before Clear, which empties the model's own object. The caller's copy keeps its values.
  std::shared_ptr<T> answer = Json::Clone(*live);
  live->Clear();
  return answer;
}

}  // namespace

void HomeRollController::Awake() {
  _localData = std::make_unique<HomeRollLocalData>(*Services::Core());
}

void HomeRollController::Start() {
  EventsHub& hub = *Services::Core()->EventsHub;
  hub.Subscribe<DicesShowResultEvent>(this);
  hub.Subscribe<HomeRollRewardPresented>(this);
  hub.Subscribe<HomeRollEventData>(this);
  hub.Subscribe<PlayerMiniGames>(this);
  hub.Subscribe<IPlayer>(this);
  _currentMultiplierIndex = _localData->MultiplierIndex.Get();
}

std::shared_ptr<IPlayer> HomeRollController::Player() const {
  return Model()->Gameplay().Player();
}

std::shared_ptr<PlayerMiniGames> HomeRollController::MiniGames() const {
  const IHomeRollGameplayModel* model = GameplayModel();
  return model == nullptr ? nullptr : model->PlayerMiniGames();
}

// --- The multiplier

std::shared_ptr<HomeRollMultiplierRequiredEnergySettings> HomeRollController::MultiplierTable() const {
  auto* settings = Model()->StaticData().GameSettings().GetExtension<HomeRollStaticGameSettingsExtensions>();
  return settings == nullptr ? nullptr : settings->HomeRollMultiplierRequiredEnergy.Value();
}

// Without a table or an entry the multiplier is 1, so a stored index that has no entry still gives
// a valid price.
std::int32_t HomeRollController::MultiplierAt(std::int32_t index) const {
  const auto table = MultiplierTable();
  const auto entry = table ? table->Get(index) : nullptr;
  return entry ? entry->Multiplier : 1;
}

std::int32_t HomeRollController::Multiplier() const {
  return MultiplierAt(_currentMultiplierIndex);
}

// Steps up while the player has the energy that the next entry requires, and back to the first entry otherwise.
std::int32_t HomeRollController::GetNextMultiplierIndex(std::int32_t currentIndex, std::int64_t energy) const {
  const auto table = MultiplierTable();
  const auto next = table ? table->Get(currentIndex + 1) : nullptr;
  // A negative requirement counts as 0. If the entries require 0, 10 and 50 and the player has 20
  // energy, index 0 leads to 1, and index 1 leads back to 0.
  return next && std::max(next->RequiredEnergy, 0) <= energy ? currentIndex + 1 : 0;
}

// Climbs from the first entry until GetNextMultiplierIndex returns 0, which ends the loop. It
// stops at the first entry that the energy does not allow, even if a later one required less.
std::int32_t HomeRollController::GetMaxMultiplier() const {
  const std::int64_t energy = EnergyLeft();
  std::int32_t index = 0;
  while (const std::int32_t next = GetNextMultiplierIndex(index, energy)) index = next;
  return MultiplierAt(index);
}

// The index is saved before listeners hear of the change. They receive the multiplier, not the
// index.
void HomeRollController::NextMultiplier() {
  _currentMultiplierIndex = GetNextMultiplierIndex(_currentMultiplierIndex, EnergyLeft());
  _localData->MultiplierIndex.Set(_currentMultiplierIndex);
  _onMultiplierChanged.Raise(Multiplier());
}

// --- Rolling

std::int64_t HomeRollController::EnergyLeft() const {
  const auto player = Player();
  return player ? player->Energy.Value() : 0;
}

bool HomeRollController::HasEnoughEnergy() {
  // A roll costs as much energy as its multiplier: 5 energy is enough for a multiplier of 5, but
  // not for 10.
  if (EnergyLeft() >= Multiplier()) return true;
  _onMissingEnergy.Raise();
  return false;
}

// Looks only for a recipe in the home slot, not at the energy. Roll does not call this, so a
// caller has to ask first.
bool HomeRollController::CanRoll() const {
  const auto* cooking = PartsContainer::Get<CookingRecipesController>();
  const std::optional<HomeSlotData> slot = cooking == nullptr ? std::nullopt : cooking->GetHomeDishOfDaySlot();
  if (slot && slot->Recipe) return true;
  RaiseEvent<AlertEventData>(Localize("HOME_ROLL_NO_RECIPE"));
  return false;
}

std::int64_t HomeRollController::GetLastSoftCurrencyChange() const {
  const auto player = Player();
  return player ? player->SoftCurrency.Value() - player->SoftCurrency.Previous() : 0;
}

// Returns false without raising an event if there is no player or too little energy. Otherwise the
// state of the previous roll is reset before the request goes out, so that nothing of it is taken
// for the new answer.
bool HomeRollController::Roll(const std::string& forceMove, bool isAuto) {
  const std::int32_t multiplier = Multiplier();
  if (!Player() || EnergyLeft() < multiplier) return false;
  _lastHomeMove = nullptr;
  _lastMultiplier = multiplier;
  // Reset here so that a closing of the home screen during the request is noticed when the answer
  // arrives.
  _isResultDue = _isHomeClosed = false;
  // An answer without a move would otherwise show the last one again.
  const IHomeRollGameplayModel* model = GameplayModel();
  if (const auto live = model == nullptr ? nullptr : model->HomeMove()) live->Clear();
  if (auto* panels = FindService<IPanelsManager>()) {
    panels->PanelClosedEvent().Subscribe(this, &HomeRollController::OnPanelClosed);
  }
  RaiseEvent<DicesStartRollingEvent>();
  const Promise<ServerAnswer> sent = SendRequest<CookingHomeRollMessage>(multiplier, isAuto, forceMove);
  // The multiplier is captured because NextMultiplier may change the current one while the request
  // is under way.
  sent.Then(this, [this, multiplier](ServerAnswer answer) {
    const IHomeRollGameplayModel* answered = GameplayModel();
    const auto live = answered == nullptr ? nullptr : answered->HomeMove();
    // A copy, because the next Roll clears the model's object while _lastHomeMove and listeners
    // may still hold this move.
    const auto move = live && !live->IsEmpty() ? Json::Clone(*live) : nullptr;
    // Must come before HandleMove, whose events may already lead to the release of the counters.
    // If the home screen has closed meanwhile, its release is over, so nothing is held back.
    if (move && !_isHomeClosed) PauseDataUpdates(answer, multiplier);
    HandleMove(move, multiplier);
  });
  // A failed request is handled like an answer without a move, so that views which started on
  // DicesStartRollingEvent still get a result.
  sent.Catch(this, [this, multiplier] { HandleMove(nullptr, multiplier); });
  return true;
}

void HomeRollController::HandleMove(std::shared_ptr<const HomeMove> move, std::int32_t multiplier) {
  _lastHomeMove = move;
  _lastMultiplier = multiplier;
  // Set before the events below, since a listener may show the result at once and raise
  // DicesShowResultEvent, which checks this flag.
  _isResultDue = true;
  _onRollResult.Raise(std::shared_ptr<const HomeMove>(move));
  // Stays empty without a move, and the event is raised all the same.
  std::vector<std::int32_t> symbols;
  if (move && move->Slots) {
    for (const HomeRollResult symbol : move->Slots->Value()) symbols.push_back(static_cast<std::int32_t>(symbol));
  }
  RaiseEvent<DicesShowRollingResultEvent>(std::move(symbols));
  RaiseEvent<HomeRollPreviewResultEventData>(std::move(move), multiplier);
}

// The dice of a battle raise this event too.
void HomeRollController::OnEvent(DicesShowResultEvent&) {
  // The exchange clears the flag before the event goes out, so each answer is announced once. The
  // move may be null here.
  if (std::exchange(_isResultDue, false)) RaiseEvent<HomeRollResultEventData>(_lastHomeMove, _lastMultiplier);
}

// The pots were stopped. They will not show a result that is due, so its reward follows at once.
void HomeRollController::OnEvent(HomeRollEventData& roll) {
  if (roll.Action != HomeRollEventData::ActionType::Error) return;
  // The exchange stands first, so the flag is cleared even if there is no move to announce.
  if (std::exchange(_isResultDue, false) && _lastHomeMove) {
    RaiseEvent<HomeRollResultEventData>(_lastHomeMove, _lastMultiplier);
  }
  ResumeDataUpdates({});
}

void HomeRollController::OnPanelClosed(GamePanelBase& panel) {
  // Other panels may close during a roll without releasing anything.
  if (panel.Type().Name() != _mainPanel) return;
  _isHomeClosed = true;
  ResumeDataUpdates({});
}

// --- The counters

void HomeRollController::PauseDataUpdates(ServerAnswer answer, std::int32_t multiplier) {
  const std::int32_t number = answer.UpdateNumber();
  _delayedUpdates.push_back(number);
  RaiseEvent<SoftCurrencyUpdateDelay>(number);
  // A multiplier of 5 gives a difference of -5.
  RaiseEvent<EnergyUpdateDelay>(number, NumericalDiff{-multiplier});  // the price shows at once
  RaiseEvent<ShieldsUpdateDelay>(number);
  RaiseEvent<XpUpdateDelay>(number);  // a new level would cover the pots
  RaiseEvent<InventoryUpdateDelay>(number);
}

// Winnings of a raid or a sabotage are released with those of the roll that led to it.
void HomeRollController::JoinPausedUpdates(ServerAnswer answer) {
  // With nothing held back, the roll's counters have been released already, and a number added now
  // could wait until after another roll.
  if (_delayedUpdates.empty()) return;
  _delayedUpdates.push_back(answer.UpdateNumber());
  RaiseEvent<SoftCurrencyUpdateDelay>(answer.UpdateNumber());
  RaiseEvent<XpUpdateDelay>(answer.UpdateNumber());
}

void HomeRollController::ResumeDataUpdates(std::optional<Vector2> position) {
  // Emptied before the events go out, so a listener that causes another release finds nothing
  // left. This also makes a second call harmless, as when the home screen closes after the reward
  // was presented.
  const std::vector<std::int32_t> numbers = std::exchange(_delayedUpdates, {});
  if (numbers.empty()) return;
  RaiseEvent<SoftCurrencyUpdateExecute>(numbers, position);
  RaiseEvent<EnergyUpdateExecute>(numbers, position);
  RaiseEvent<ShieldsUpdateExecute>(numbers, position);
  RaiseEvent<XpUpdateExecute>(numbers, position);
  RaiseEvent<InventoryUpdateExecute>(numbers, position);
}

// --- Raids

std::shared_ptr<RaidData> HomeRollController::GetRaidData() const {
  return PlayerMiniGamesExtensions::GetRaidData(MiniGames().get());
}

bool HomeRollController::CanExecuteRaidSlot(std::int32_t slotId) const {
  const auto raid = GetRaidData();
  if (!raid || !raid->Gird || slotId < 1) return false;
  const auto& cells = raid->Gird->Value();
  // A cell that is true is no longer available. With the cells true and false, slot 1 is refused,
  // slot 2 is allowed and slot 3 is outside.
  return static_cast<std::size_t>(slotId) <= cells.size() && !cells[static_cast<std::size_t>(slotId - 1)];
}

bool HomeRollController::CanDoRaidAction() const {
  const auto raid = GetRaidData();
  return raid && raid->Gird && std::ranges::count(raid->Gird->Value(), false) > 0;
}

void HomeRollController::ExecuteRaid(std::int32_t slotId) {
  // A refused slot sends nothing and raises no event, so a caller must not wait for
  // OnChangedRaidState.
  if (!CanExecuteRaidSlot(slotId)) return;
  const Promise<ServerAnswer> sent = SendRequest<ExecuteRaidMessage>(slotId);
  sent.Then(this, [this](ServerAnswer answer) {
    JoinPausedUpdates(answer);
    // This takes the result out of the model, so listeners have to use the value they receive:
    // GetRaidResult returns null to them.
    _onChangedRaidState.Raise(GetRaidResult());
  });
  sent.Catch(this, [this] { _onChangedRaidState.Raise(nullptr); });
}

std::shared_ptr<RaidResult> HomeRollController::GetRaidResult() {
  const IHomeRollGameplayModel* model = GameplayModel();
  return TakeAnswer(model == nullptr ? nullptr : model->RaidResult());
}

// --- Sabotage

std::shared_ptr<SabotageData> HomeRollController::GetSabotageData() const {
  return PlayerMiniGamesExtensions::GetSabotageData(MiniGames().get());
}

bool HomeRollController::CanDoSabotageAction() const {
  const auto sabotage = GetSabotageData();
  // The moment of expiry itself is already too late.
  return sabotage && GetCurrentTimestamp() < sabotage->Expired && sabotage->PlayerId > 0;
}

std::int64_t HomeRollController::GetSabotageExpireTimestamp() const {
  const auto sabotage = GetSabotageData();
  return sabotage ? sabotage->Expired : 0;
}

// Does not check CanDoSabotageAction, which is left to the caller. The result comes through the
// promise, not through an event as for a raid, and is null if the answer brought none.
Promise<std::shared_ptr<SabotageResult>> HomeRollController::ExecuteSabotage(std::int32_t slotId) {
  return SendRequest<ExecuteSabotageMessage>(slotId).Then(this, [this](ServerAnswer answer) {
    JoinPausedUpdates(answer);
    return GetSabotageResult();
  });
}

std::shared_ptr<SabotageResult> HomeRollController::GetSabotageResult() {
  const IHomeRollGameplayModel* model = GameplayModel();
  return TakeAnswer(model == nullptr ? nullptr : model->SabotageResult());
}

bool HomeRollController::IsElementDestroyedInEnemyRestaurant(std::int32_t slotId) const {
  const auto sabotage = GetSabotageData();
  const auto players = Model()->Gameplay().PlayersInfo();
  const auto target = players ? players->GetPlayer(sabotage ? sabotage->PlayerId : 0) : nullptr;
  // A state above 0 means destroyed. A number outside the list reads as 0, hence as intact.
  return EntryOf(PlayerInfoExtensions::GetSabotageStatusSlots(target.get()), slotId) > 0;
}

bool HomeRollController::IsElementDestroyedInPlayerRestaurant(std::int32_t slotId) const {
  return EntryOf(PlayerExtensions::GetSabotageStatusSlots(Player().get()), slotId) > 0;
}

// The vector is indexed from 0, so element 1 of the restaurant is at index 0.
std::vector<bool> HomeRollController::GetElementsStatusInPlayerRestaurant() const {
  std::vector<bool> destroyed;
  for (const std::int32_t state : PlayerExtensions::GetSabotageStatusSlots(Player().get())) {
    destroyed.push_back(state > 0);
  }
  return destroyed;
}

// Also 0 if there is no sabotage data, no cost list or no such element, and
// CanAffordSabotageRepairCost then agrees even for an empty purse.
std::int64_t HomeRollController::GetSabotageRepairCost(std::int32_t slotId) const {
  const auto sabotage = GetSabotageData();
  return sabotage && sabotage->RepairsCost ? EntryOf(sabotage->RepairsCost->Value(), slotId) : 0;
}

bool HomeRollController::CanAffordSabotageRepairCost(std::int32_t slotId) const {
  const auto player = Player();
  return (player ? player->SoftCurrency.Value() : 0) >= GetSabotageRepairCost(slotId);
}

// A resolved promise does not prove a repair: it is also returned for an intact element and, after
// an alert, for a lack of currency.
Promise<> HomeRollController::RepairSabotage(std::int32_t slotId) {
  if (!IsElementDestroyedInPlayerRestaurant(slotId)) return Promise<>::Resolved();
  if (CanAffordSabotageRepairCost(slotId)) return SendRequest<RepairSabotageMessage>(slotId);
  RaiseEvent<AlertEventData>(Localize("NOT_ENOUGH_SABOTAGE_REPAIR_CURRENCY"));
  return Promise<>::Resolved();
}

// --- Picky clients

std::vector<std::pair<std::int32_t, std::shared_ptr<PickySlot>>> HomeRollController::GetValidPickyClients() const {
  std::vector<std::pair<std::int32_t, std::shared_ptr<PickySlot>>> clients;
  const auto miniGames = MiniGames();
  if (!miniGames || !miniGames->PickySlots) return clients;
  const std::int64_t now = GetCurrentTimestamp();
  std::int32_t number = 0;
  for (const auto& slot : miniGames->PickySlots->Value()) {
    // Counted before the test, so empty and expired orders keep their numbers. If only the second
    // of three has expired, the result holds 1 and 3.
    ++number;
    if (slot && slot->ExpireTimestamp > now) clients.emplace_back(number, slot);
  }
  return clients;
}

Promise<PickyClientMiniGameResult> HomeRollController::PickyClientPrepareDish(std::uint64_t recipeId,
                                                                              std::int32_t slotId,
                                                                              std::int32_t multiplier) {
  auto* cooking = PartsContainer::Get<CookingRecipesController>();
  // The caller gets a rejected promise and can treat this like other failures.
  if (cooking == nullptr) return Promise<PickyClientMiniGameResult>::Rejected("the host has no recipes");
  return std::make_shared<PickyClientMiniGamesWrapper>(*cooking, GameplayModel(), recipeId, slotId, multiplier)
      ->PrepareDish();
}

}  // namespace Parts
