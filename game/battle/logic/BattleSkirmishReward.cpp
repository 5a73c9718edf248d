/*
 * Notices when skirmish energy can be claimed and brings up the popup for it. The checker turns
 * battle log and player changes, and a timer for a coming skirmish, into an event. The opener
 * reacts to player changes, a stopped tutorial, opened panels and calls of its registered handler,
 * then waits in a sequence until the popup may appear. Both ask the battle service anew each time
 * instead of passing the battle along.
 */
#include "engine/scene/Event.h"
#include "game/flow/EventData.h"
#include "game/flow/RefreshedOn.h"
#include "game/flow/utils/EventThrottler.h"
#include "game/flow/utils/TimedCall.h"
#include "game/model/battle/BattleActionsBase.h"
#include "game/model/battle/IBattleLogic.h"
#include "game/model/session/Tutorial.h"
#include "game/shell/appearance/AppearanceArbiter.h"
#include "game/shell/contracts/configs/BattleSkirmishRewardPanelConfig.h"
#include "game/shell/homepopups/PopupOpenerManager.h"
#include "game/shell/panels/PanelsManager.h"

// During the skirmish of a battle the player can claim energy once.

namespace Zemlo {

// Raises an event whenever skirmish energy can be claimed, also at the moment at which a skirmish begins.
class BattleSkirmishRewardChecker : public Component, public IEventListener<BattleLog>, public IEventListener<Player> {
 public:
  void OnEvent(BattleLog&) override {
    EventThrottler::OncePerFrame<BattleLog>([this] { Refresh(); }, this);
  }
  void OnEvent(Player&) override { Refresh(); }

 private:
  friend struct BattleSkirmishRewardCheckerType;

  void Start() override {
    GameServices::Subscribe<BattleLog>(this);
    GameServices::Subscribe<Player>(this);
    Refresh();
  }

  void Refresh() {
    // Each refresh drops the old timer first, so that none stays set for a battle that is no
    // longer the next.
    _skirmish.Cancel();
    std::shared_ptr<Battle> battle;
    if (GameServices::BattleLogic()->IsSeasonBattleSkirmishActive(GameServices::GetCurrentTimestamp(), battle)) {
      OnSkirmish();
    } else if (battle) {
      // The service has filled in a battle although no skirmish is running, so its skirmish is
      // awaited. The timer fires one second after the start: for a start at 1000 it is set to
      // 1001.
      _skirmish.Schedule(battle->Actions()->GetStartSkirmishTimestamp() + 1, [this] { OnSkirmish(); });
    }
  }

  void OnSkirmish() {
    // A running skirmish is not enough, so the service is also asked whether there is energy to
    // collect.
    if (GameServices::BattleLogic()->CanSkirmishEnergyBeCollected()) _onRewardCanBeClaimed.Invoke();
  }

  Event<> _onRewardCanBeClaimed;
  TimedCall _skirmish;
};

TYPE(BattleSkirmishRewardChecker, Component) {
  Event("_onRewardCanBeClaimed", &BattleSkirmishRewardChecker::_onRewardCanBeClaimed);
}

// Queues the popup in which the energy is claimed, on the screens where it may appear.
class BattleSkirmishRewardOpener : public ListeningTo<Component, Player, TutorialStoppedEventData> {
 public:
  void OnEvent(Player&) override { OnRewardCanBeClaimed(); }
  void OnEvent(TutorialStoppedEventData&) override { OnRewardCanBeClaimed(); }

 private:
  friend struct BattleSkirmishRewardOpenerType;

  void Start() override {
    if (auto* panels = FindService<IPanelsManager>()) {
      panels->PanelOpenedEvent().Subscribe(this, &BattleSkirmishRewardOpener::OnPanelOpened);
    }
  }

  bool IsAvailable(const Halvik::PanelType& type) const {
    return std::ranges::find(_availablePanels, type.Name()) != _availablePanels.end();
  }

  void OnPanelOpened(GamePanelBase& panel) {
    if (!IsAvailable(panel.Type())) return;
    // The last offer is forgotten before the check below. In the reverse order, this visit to the
    // home screen would still skip a battle that was offered earlier.
    if (panel.Type() == PanelType::Main) _offeredBattleId = 0;
    OnRewardCanBeClaimed();
  }

  bool IsOnAvailablePanel() const {
    const auto* panels = PanelsManager::Instance();
    const std::vector<Halvik::PanelType> stack =
        panels == nullptr ? std::vector<Halvik::PanelType>() : panels->BackStack();
    // Only the panel on top counts. Without a panels manager the stack is empty, and nothing is
    // offered.
    return !stack.empty() && IsAvailable(stack.back());
  }

  void OnRewardCanBeClaimed() {
    if (!IsOnAvailablePanel()) return;
    const auto battleId = GameServices::BattleLogic()->CanSkirmishEnergyBeCollected();
    // The offered battle is recorded only when its popup is queued, so a trigger that comes during
    // the wait passes this check and starts the wait again.
    if (!battleId || *battleId == _offeredBattleId) return;
    // The earlier sequence is stopped so that repeated triggers leave one waiting, not several
    // that would each queue a popup.
    StopSequence(_opening);
    _opening = StartSequence(Open(*battleId));
  }

  // The home screen's own popups come first.
  Sequence Open(std::int64_t battleId) {
    co_await WaitForFrames(2);
    co_await Until([] {
      return !PanelsManager::IsPanelShowed(PanelType::LevelUp) && !PopupOpenerManager::IsOpeningPopups() &&
             AppearanceArbiter::MayAppear(Appearance::Popup);
    });
    // The wait can be long, so both conditions are checked again: the player may have changed the
    // screen or claimed the energy. An empty answer also differs from the id and ends the
    // sequence.
    if (!IsOnAvailablePanel() || GameServices::BattleLogic()->CanSkirmishEnergyBeCollected() != battleId) co_return;
    // A popup that the player has closed returns only with the next visit to the home screen.
    _offeredBattleId = battleId;
    PanelsManager::EnqueuePopup(PanelType::BattleSkirmishRewardPanel,
                                std::make_shared<BattleSkirmishRewardPanelConfig>(battleId));
  }

  std::vector<std::string> _availablePanels = {"Main", "BattlePreview", "Battle", "TournamentBattlePreview",
                                               "TournamentBattle"};
  SequenceHandle _opening;
  std::int64_t _offeredBattleId = 0;
};

TYPE(BattleSkirmishRewardOpener, Component) {
  Field("_availablePanels", &BattleSkirmishRewardOpener::_availablePanels);
  Handler("OnRewardCanBeClaimed", &BattleSkirmishRewardOpener::OnRewardCanBeClaimed);
}

}  // namespace Zemlo
