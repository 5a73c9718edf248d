#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "framework/core/IEventListener.h"
#include "framework/core/WeakEvent.h"
#include "parts/core/contracts/PlayerContracts.h"
#include "parts/core/controller/Events.h"
#include "parts/core/controller/PartController.h"
#include "parts/dormant/homeroll/HomeRollEvents.h"
#include "parts/dormant/homeroll/HomeRollLocalData.h"
#include "parts/dormant/homeroll/model/HomeRollSettings.h"
#include "parts/dormant/homeroll/model/IHomeRollGameplayModel.h"

namespace Halvik {
class GamePanelBase;
}

namespace Parts {

struct PickyClientMiniGameResult;

// The home roll: the player spends energy to cook, and the server decides what comes of it. Some results are small
// games against another player: a raid on a stash, or the sabotage of a restaurant.
//
// What a roll changes is kept off the counters until its reward has been presented, the roll has failed or the home
// screen has closed. Winnings of a raid or a sabotage join those of their roll.
class HomeRollController : public PartController<IHomeRollGameplayModel, StaticModel>,
                           public IEventListener<DicesShowResultEvent>,
                           public IEventListener<HomeRollRewardPresented>,
                           public IEventListener<HomeRollEventData>,
                           public IEventListener<PlayerMiniGames>,
                           public IEventListener<IPlayer> {
 public:
  static constexpr std::int64_t RollCooldown = 200;  // milliseconds between two rolls

  using PartControllerBase::GetCurrentTimestamp;
  using PartControllerBase::GetCurrentTimestampMilliseconds;

  // --- Rolling
  bool IsAutoModeEnabled() const { return true; }
  std::int64_t EnergyLeft() const;
  bool HasEnoughEnergy();  // otherwise raises OnMissingEnergy
  bool CanRoll() const;    // otherwise tells the player why not
  // Returns true if the roll was sent. `forceMove` is the name of a HomeRollResult, for development servers.
  bool Roll(const std::string& forceMove, bool isAuto);
  std::int64_t GetLastSoftCurrencyChange() const;

  // --- The multiplier
  std::int32_t Multiplier() const;
  std::int32_t GetMaxMultiplier() const;  // with the player's energy
  void NextMultiplier();

  // --- Raids. Cells are numbered from 1.
  std::shared_ptr<RaidData> GetRaidData() const;
  bool CanExecuteRaidSlot(std::int32_t slotId) const;
  bool CanDoRaidAction() const;
  // The result arrives through OnChangedRaidState. It is null if the request failed.
  void ExecuteRaid(std::int32_t slotId);
  // Returns each result once, then null.
  std::shared_ptr<RaidResult> GetRaidResult();

  // --- Sabotage. The elements of a restaurant are numbered from 1.
  std::shared_ptr<SabotageData> GetSabotageData() const;
  bool CanDoSabotageAction() const;
  std::int64_t GetSabotageExpireTimestamp() const;
  Promise<std::shared_ptr<SabotageResult>> ExecuteSabotage(std::int32_t slotId);
  // Returns each result once, then null.
  std::shared_ptr<SabotageResult> GetSabotageResult();
  bool IsElementDestroyedInEnemyRestaurant(std::int32_t slotId) const;
  bool IsElementDestroyedInPlayerRestaurant(std::int32_t slotId) const;
  std::vector<bool> GetElementsStatusInPlayerRestaurant() const;
  std::int64_t GetSabotageRepairCost(std::int32_t slotId) const;
  bool CanAffordSabotageRepairCost(std::int32_t slotId) const;
  Promise<> RepairSabotage(std::int32_t slotId);

  // --- Picky clients
  // The orders that have not expired, with their numbers from 1.
  std::vector<std::pair<std::int32_t, std::shared_ptr<PickySlot>>> GetValidPickyClients() const;
  // Plays the dish's mini-games. Resolves when the server has judged it.
  Promise<PickyClientMiniGameResult> PickyClientPrepareDish(std::uint64_t recipeId, std::int32_t slotId,
                                                            std::int32_t multiplier);

  IWeakObservable<>& OnMissingEnergy() { return _onMissingEnergy; }
  // Null if the server sent no move or refused the roll.
  IWeakObservable<std::shared_ptr<const HomeMove>>& OnRollResult() { return _onRollResult; }
  IWeakObservable<std::int32_t>& OnMultiplierChanged() { return _onMultiplierChanged; }
  IWeakObservable<>& OnChangedPlayerMiniGames() { return _onChangedPlayerMiniGames; }
  IWeakObservable<>& OnChangedPlayerData() { return _onChangedPlayerData; }
  IWeakObservable<std::shared_ptr<const RaidResult>>& OnChangedRaidState() { return _onChangedRaidState; }

  void OnEvent(DicesShowResultEvent&) override;
  void OnEvent(HomeRollRewardPresented& presented) override { ResumeDataUpdates(presented.AnimationStartPosition); }
  void OnEvent(HomeRollEventData& roll) override;
  void OnEvent(PlayerMiniGames&) override { _onChangedPlayerMiniGames.Raise(); }
  void OnEvent(IPlayer&) override { _onChangedPlayerData.Raise(); }

 protected:
  void Awake() override;
  void Start() override;

 private:
  friend struct HomeRollControllerType;

  std::shared_ptr<IPlayer> Player() const;
  std::shared_ptr<PlayerMiniGames> MiniGames() const;
  std::shared_ptr<HomeRollMultiplierRequiredEnergySettings> MultiplierTable() const;
  std::int32_t MultiplierAt(std::int32_t index) const;
  std::int32_t GetNextMultiplierIndex(std::int32_t currentIndex, std::int64_t energy) const;

  void HandleMove(std::shared_ptr<const HomeMove> move, std::int32_t multiplier);
  void OnPanelClosed(GamePanelBase& panel);

  void PauseDataUpdates(ServerAnswer answer, std::int32_t multiplier);
  void JoinPausedUpdates(ServerAnswer answer);
  void ResumeDataUpdates(std::optional<Vector2> position);

  std::string _mainPanel = "Main";  // the host's home screen

  std::unique_ptr<HomeRollLocalData> _localData;
  std::int32_t _currentMultiplierIndex = 0;

  std::shared_ptr<const HomeMove> _lastHomeMove;
  std::int32_t _lastMultiplier = 0;
  bool _isResultDue = false;   // the pots have yet to show the last answer
  bool _isHomeClosed = false;  // since the last roll was sent
  std::vector<std::int32_t> _delayedUpdates;

  WeakEvent<> _onMissingEnergy;
  WeakEvent<std::shared_ptr<const HomeMove>> _onRollResult;
  WeakEvent<std::int32_t> _onMultiplierChanged;
  WeakEvent<> _onChangedPlayerMiniGames;
  WeakEvent<> _onChangedPlayerData;
  WeakEvent<std::shared_ptr<const RaidResult>> _onChangedRaidState;
};

// The host derives from this to react when the player lacks energy for a roll.
class HomeRollEventsConnector : public PartEventsConnector<HomeRollController> {
 protected:
  virtual void OnMissingEnergy() = 0;
  void Setup(HomeRollController& controller) override {
    controller.OnMissingEnergy().Subscribe(this, &HomeRollEventsConnector::OnMissingEnergy);
  }
};

}  // namespace Parts
