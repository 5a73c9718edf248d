/*
 * Gathers level-ups from the server and shows them in one panel at a time. OnEvent stores the
 * rewards and holds back their energy and gems; OnPlayerXpUpdated starts the panel once the
 * displayed experience has caught up. ShowLevelUp moves everything gathered so far from the
 * waiting members to _shown, so that later arrivals collect for the next panel. When the panel is
 * done, the held amounts are released, and then either the next panel starts or _levelUpFinished
 * resolves. That promise spans all level-ups in a row.
 */
#include "game/home/levelup/PlayerLevelUpManager.h"

#include "framework/ui/base/WhileAlive.h"
#include "game/config/rewards/RewardConfigs.h"
#include "game/flow/GameServices.h"
#include "game/flow/GameStates.h"
#include "game/model/player/Levels.h"
#include "game/shell/contracts/ShellUpdateEvents.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

TYPE(PlayerLevelUpManager, Component) {
  Field("_useOnlyLevelUpRewards", &PlayerLevelUpManager::_useOnlyLevelUpRewards);
}

namespace {

constexpr int LevelUpPriority = -999;       // before all home popups
constexpr std::int32_t TutorialLevels = 4;  // up to here the panel does not wait for the home screen

// Extends the range to include another change.
void Widen(std::optional<StatChange>& range, const std::shared_ptr<LevelUpStatChange>& change) {
  if (!change) return;
  range = range ? StatChange(std::min(range->first, change->Previous), std::max(range->second, change->Current))
                : StatChange(change->Previous, change->Current);
}

}  // namespace

void PlayerLevelUpManager::Awake() {
  // Nothing is subscribed or registered without the services, and the logger stays null.
  if (!Services::Initialized()) return;
  _logger = Services::Log()->GetWrapper("LEVEL_UP");
  _xpUpdatesProcessor = std::make_shared<PlayerXpUpdatesProcessor>(_logger);
  _xpUpdatesProcessor->OnStateUpdatedEvent().Subscribe(this, &PlayerLevelUpManager::OnPlayerXpUpdated);
  GameServices::Subscribe<LevelUpRewards>(this);
  GameServices::Subscribe<GameStateEventData>(this);
  Services::Core()->AddSceneService<PlayerLevelUpManager>(this);
  Services::Core()->AddSceneService<ILevelUps>(this);
}

// Another player may follow. No panel remains, not even in the queue.
void PlayerLevelUpManager::OnEvent(GameStateEventData& state) {
  if (!state.Is<GameStateStartup>()) return;
  _levelUpRewards.Clear();
  _attackValueChange.reset();
  _critValueChange.reset();
  // The held updates move to locals that live until the end of the method, so the members are
  // already empty when these objects are destroyed. Clearing _shown also makes a late call of
  // OnLevelUpPanelClosed do nothing.
  const auto dropped = std::exchange(_delayedUpdates, {});
  const auto closed = std::exchange(_shown, std::nullopt);
  if (_levelUpFinished.IsPending()) _levelUpFinished.Resolve();
}

bool PlayerLevelUpManager::Holds(std::int32_t updateNumber) const {
  LevelUpRewards* last = Live().LevelUpRewards.get();
  // Covers the moment when the rewards are in the game state but their event has not reached this
  // class. Once it has, _lastReceived matches and IsHeld alone decides, so the answer turns false
  // after the release.
  const bool isComing = last != nullptr && last->UpdateNumber() == updateNumber && updateNumber != _lastReceived &&
                        !last->GetAllItems().empty();
  return isComing || IsHeld(updateNumber);
}

bool PlayerLevelUpManager::IsHeld(std::int32_t updateNumber) const {
  const auto isIt = [=](const HeldLevelUp& held) { return held.Energy.UpdateNumber() == updateNumber; };
  return std::ranges::any_of(_delayedUpdates, isIt) || (_shown && std::ranges::any_of(*_shown, isIt));
}

void PlayerLevelUpManager::OnEvent(LevelUpRewards& rewards) {
  const ItemConfigs& items = rewards.GetAllItems();
  // Recorded even if the update is skipped below, so that Holds stops treating it as still to
  // come.
  _lastReceived = rewards.UpdateNumber();
  if (items.empty() || IsHeld(rewards.UpdateNumber())) return;
  _logger->Info(Format("Received new level up rewards, update number: {0}", rewards.UpdateNumber()));
  for (const auto& item : items) {
    if (auto config = std::dynamic_pointer_cast<Config>(item)) _levelUpRewards.AddItem(std::move(config));
  }
  Widen(_attackValueChange, rewards.Attack);
  Widen(_critValueChange, rewards.Crit);
  // A pending promise is kept, so whoever waits for the first level-up also waits for those that
  // join it.
  if (!_levelUpFinished.IsPending()) {
    _logger->Info("Creating new level up promise");
    _levelUpFinished = {};
  }
  // The target level counts all the experience, with nothing delayed. OnPlayerXpUpdated compares
  // it with the displayed level.
  _delayedUpdates.push_back({.Level = LevelWithout(0),
                             .Energy = HeldUpdate<EnergyUpdateDelay, EnergyUpdateExecute>(rewards),
                             .Gems = HeldUpdate<GemsUpdateDelay, GemsUpdateExecute>(rewards)});
  if (_useOnlyLevelUpRewards) ShowLevelUp(LevelUpPriority);
}

// An earlier update can already have counted the experience, before the rewards were known.
void PlayerLevelUpManager::OnPlayerXpUpdated(StateUpdate<NumericalDiff>& update) {
  // If level 5 starts at 1000 and the player has 1010 with 20 delayed, 990 counts and level 4 is
  // displayed. Level 5 is reached when the delay drops to 10 or less.
  const std::int32_t level = LevelWithout(_xpUpdatesProcessor->GetDelayedValue());
  const bool hasChanged = std::exchange(_displayedLevel, level) != level;
  if (hasChanged) _logger->Info(Format("Displayed level changed, diff: {0}", update.Diff.Value));
  const auto isReached = [=](const HeldLevelUp& held) { return held.Level <= level; };
  // The second condition is for a level that was already displayed when its rewards came: no
  // change would follow, and the panel would never start.
  const bool isDue = hasChanged || std::ranges::any_of(_delayedUpdates, isReached);
  if (isDue && _levelUpFinished.IsPending()) StartLevelUp();
}

std::int32_t PlayerLevelUpManager::LevelWithout(std::int64_t delayedXp) const {
  const Root& root = Live();
  if (!root.Player) return 1;
  // Without the level table the delayed experience cannot be taken into account, so the level sent
  // by the server is used, or 1 if there is none.
  if (!root.Levels) return root.Player->Level.IsSent() ? root.Player->Level.Value() : 1;
  return root.Levels->GetLevelForXp(root.Player->Xp.Value() - delayedXp);
}

void PlayerLevelUpManager::StartLevelUp() {
  _logger->Info("Starting level up procedure");
  const PanelsManager* panels = PanelsManager::Instance();
  // Up to level 4, and before any first panel, the level-up opens at once and without a priority.
  // From level 5 on it waits for the first panel.
  if (panels == nullptr || (_displayedLevel <= TutorialLevels && !panels->IsFirstPanelDisplayed())) {
    ShowLevelUp({});
    return;
  }
  panels->WasFirstPanelDisplayed().Then(this, [this] { ShowLevelUp(LevelUpPriority); });
}

// The panel stack refuses a panel that is already open, so later level-ups wait until it closes.
void PlayerLevelUpManager::ShowLevelUp(std::optional<int> priority) {
  // Noted before the early return, so that CheckLevelUpFinishedStatus knows that a request came
  // while a panel was open.
  _isNextDue = _shown.has_value();
  if (_shown || _delayedUpdates.empty()) return;
  _logger->Info("Showing level up panel");
  const auto config = std::make_shared<LevelUpPanelConfig>();
  const Configs rewards = _levelUpRewards.Compose();
  config->Rewards.assign(rewards.begin(), rewards.end());
  config->AttackValueChange = std::exchange(_attackValueChange, {});
  config->CritValueChange = std::exchange(_critValueChange, {});
  _levelUpRewards.Clear();
  // Set before the panel opens, because OnLevelUpPanelClosed gives up when _shown is empty.
  _shown = std::exchange(_delayedUpdates, {});
  PanelsManager::Open(PanelType::LevelUp, config, priority).Then(this, [this, config] {
    const Promise<Vector2>& collected = config->OnLevelUpPanelClose;
    OnLevelUpPanelClosed(collected.IsResolved() ? collected.Get() : Vector2());
  });
}

void PlayerLevelUpManager::OnLevelUpPanelClosed(Vector2 position) {
  if (!_shown || !Services::Initialized()) return;  // the game starts again or is shutting down
  _logger->Info("Finishing level up procedure");
  if (const auto& move = Live().BattleMove) move->WasLevelUp = false;
  Services::Core()->EventsHub->Rise(std::make_shared<PlayerLevelChangedEventData>());
  // Emptied before the release, so that Holds no longer reports these updates while their amounts
  // are paid out. All energy goes before any gems.
  HeldLevelUps held = *std::exchange(_shown, std::nullopt);
  for (HeldLevelUp& one : held) one.Energy.Release(position);
  for (HeldLevelUp& one : held) one.Gems.Release(position);
  CheckLevelUpFinishedStatus();
}

void PlayerLevelUpManager::CheckLevelUpFinishedStatus() {
  // If level-ups wait but none is due, nothing happens here: the promise stays pending until a
  // later experience update starts the panel.
  if (_delayedUpdates.empty()) {
    _logger->Info("All level up procedures finished");
    _levelUpFinished.Resolve();
  } else if (_isNextDue) {
    StartLevelUp();
  }
}

}  // namespace Zemlo
